/*
 * Checks how a camera turns world points into pixels and back, frames a box, orbits, pans and
 * zooms. The camera is set up first; GetTransform then gives the conversion for a picture of a
 * certain size, and a test asks for it anew once the camera has moved. Several tests share the box
 * and MakeCamera and go through both projections.
 */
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

constexpr JOxCamera::EProjection kProjections[] = {JOxCamera::Parallel, JOxCamera::Perspective};
} // namespace

TEST(WorldCamera, PixelsLeadBackToTheirPoints)
{
    for (const auto projection : kProjections) {
        const JOxViewTransform view = MakeCamera(projection).GetTransform(900, 600);
        for (const PkGePoint3d& point : {kBox.Min(), kBox.Max(), PkGePoint3d{2, 1.5, 2}}) {
            const PkGePoint3d device = view.ToDevice(point);
            EXPECT_LT(view.ToWorld(device).distanceTo(point), 1e-12);
            EXPECT_LT(view.GetRay(device.x, device.y).distanceTo(point), 1e-12);
            // Nearness to the ray does not show which way it points, so this checks that it leads
            // away from the eye. Between unit vectors 0.9 allows about 26 degrees, room for the
            // spread of rays in perspective.
            EXPECT_GT(view.GetRay(device.x, device.y).direction().dotProduct(view.direction), 0.9);
        }
    }
}

TEST(WorldCamera, FramedBoxFillsThePicture)
{
    for (const auto projection : kProjections) {
        JOxWorldCamera camera = MakeCamera(projection);
        camera.FrameExtent(kBox, 1);
        const JOxViewTransform view = camera.GetTransform(900, 600);
        BBox seen;
        // Each bit picks the lower or upper end on one axis: corner 5, binary 101, is (4, 0, 2).
        for (int corner = 0; corner < 8; ++corner)
            seen.Extend(view.ToDevice({corner & 1 ? 4. : 0, corner & 2 ? 3. : 0, corner & 4 ? 2. : 0}));
        EXPECT_GE(seen.Min().x, 0);
        EXPECT_LE(seen.Max().x, 900);
        // The height limits this view, so no gap may remain at the top or else at the bottom.
        EXPECT_NEAR(std::min(seen.Min().y, 600 - seen.Max().y), 0, 1e-9);
    }
}

// The mouse goes to the right and down; the model follows it.
TEST(WorldCamera, TurnsSoThatTheModelFollowsTheMouse)
{
    // Both lie on the line of sight from y = -20. The nearer one is watched, since an orbit about
    // the target would leave the target itself in place.
    const PkGePoint3d nearTarget{2, 0, 1}, target{2, 1.5, 1};
    const double right = 0.1, down = 0.1;
    const struct
    {
        const char* name;
        void (JOxEyepointCamera::*turn)(double, double);
        double horizontal, vertical;
    } cases[] = {{"orbit", &JOxEyepointCamera::Orbit, -right, -down}, {"pan", &JOxEyepointCamera::Pan, right, down}};
    for (const auto& [name, turn, horizontal, vertical] : cases) {
        JOxWorldCamera camera;
        camera.SetPositionTargetUpVector({2, -20, 1}, target, {0, 0, 1});
        const PkGePoint3d before = camera.GetTransform(900, 600).ToDevice(nearTarget);
        (camera.*turn)(horizontal, vertical);
        const PkGePoint3d after = camera.GetTransform(900, 600).ToDevice(nearTarget);
        EXPECT_GT(after.x, before.x) << name;
        EXPECT_GT(after.y, before.y) << name;
        // The way from y = -20 to 1.5, which neither movement may change.
        EXPECT_NEAR(camera.GetDistance(), 21.5, 1e-9) << name;
    }
}

TEST(WorldCamera, PerspectiveZoomsByItsFieldOrByItsEye)
{
    JOxWorldCamera camera(8, 6);
    camera.SetPositionTargetUpVector({0, 0, 20}, {0, 0, 0}, {0, 1, 0});
    camera.SetProjectionType(JOxCamera::Perspective);
    // A field half as wide at the same angle brings the eye from 20 to 10, whereas SetFieldOfView
    // below leaves the eye there and opens the angle.
    camera.SetPerspectiveFieldOfView(4, 3);
    EXPECT_TRUE(camera.GetPosition().isEqualTo({0, 0, 10}));
    camera.SetFieldOfView(8, 6);
    EXPECT_TRUE(camera.GetPosition().isEqualTo({0, 0, 10}));
    // Halves the distance from 10 to 5 at the same angle, so 8 by 6 shrinks to 4 by 3.
    camera.SetTarget({0, 0, 5}, true);
    double width, height;
    camera.GetNominalFieldOfView(width, height);
    EXPECT_DOUBLE_EQ(width, 4);
    EXPECT_DOUBLE_EQ(height, 3);
}

TEST(WorldCamera, WiderPictureShowsMoreAtItsSides)
{
    JOxWorldCamera camera(2, 2);
    camera.SetAspectRatio(800, 400);
    double width, height;
    camera.GetFieldOfView(width, height);
    // The height stays 2 and the width becomes 2 × 800 / 400 = 4.
    EXPECT_EQ(width, 4);
    EXPECT_EQ(height, 2);
    EXPECT_TRUE(camera.GetTransform(800, 400).ToWorld({800, 0, 0}).isEqualTo({2, 1, 100}));
}

TEST(DirectCamera, ViewingMatrixPutsTheEyeAtTheOrigin)
{
    const JOxWorldCamera camera = MakeCamera(JOxCamera::Perspective);
    const PkGeMatrix3d back = JOxDirectCamera(camera.GetTransform(900, 600)).GetViewingMatrix().inverse();
    EXPECT_TRUE((back * PkGePoint3d()).isEqualTo(camera.GetPosition()));
    EXPECT_TRUE((back * PkGeVector3d{0, 0, -1}).isEqualTo(camera.GetViewDirection()));
    // The eye looks along negative z, so the target lies at minus its distance.
    EXPECT_NEAR(camera.FromWorld({camera.GetTarget(), camera.GetTarget()}).Min().z, -camera.GetDistance(), 1e-9);
}
