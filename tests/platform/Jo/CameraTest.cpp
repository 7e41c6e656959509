#include "Jo/Camera.h"

namespace {
const BBox kBox({0, 0, 0}, {4, 3, 2});

JOxWorldCamera MakeCamera(JOxCamera::EProjection projection)
{
    JOxWorldCamera camera;
    camera.LookAlong({-1, 1, -0.8}, PkGeVector3d::kZAxis);
    camera.FrameExtent(kBox);
    camera.SetProjectionType(projection);
    return camera;
}
} // namespace

TEST(WorldCamera, PixelsLeadBackToTheirPoints)
{
    for (const auto projection : {JOxCamera::Parallel, JOxCamera::Perspective}) {
        const JOxViewTransform view = MakeCamera(projection).GetTransform(900, 600);
        for (const PkGePoint3d& point : {kBox.Min(), kBox.Max(), PkGePoint3d{2, 1.5, 2}})
            EXPECT_LT(view.ToWorld(view.ToDevice(point)).distanceTo(point), 1e-12);
    }
}

TEST(WorldCamera, FramedBoxFillsThePicture)
{
    const JOxViewTransform view = MakeCamera(JOxCamera::Parallel).GetTransform(900, 600);
    BBox seen;
    for (int corner = 0; corner < 8; ++corner)
        seen.Extend(view.ToDevice({corner & 1 ? 4. : 0, corner & 2 ? 3. : 0, corner & 4 ? 2. : 0}));
    EXPECT_GT(seen.Min().x, 0);
    EXPECT_LT(seen.Max().x, 900);
    EXPECT_NEAR((seen.Min().x + seen.Max().x) / 2, 450, 1e-9);
    EXPECT_NEAR((seen.Max().y - seen.Min().y) * 1.1, 600, 1e-9);
}

TEST(WorldCamera, OrbitKeepsTheTargetAndItsDistance)
{
    JOxWorldCamera camera = MakeCamera(JOxCamera::Parallel);
    const PkGePoint3d target = camera.GetTarget();
    const double distance = camera.GetDistance();
    camera.Orbit(0.7, -0.3);
    EXPECT_LT(camera.GetTarget().distanceTo(target), 1e-9);
    EXPECT_NEAR(camera.GetDistance(), distance, 1e-9);
    EXPECT_NEAR(camera.GetUpVector().length(), 1, 1e-12);
}
