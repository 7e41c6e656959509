/*
 * Checks the conversions of a recording target between pixels and units, the number of points it
 * takes for a curve, and moving a plane by pixels. With 800 pixels for 8 units, a unit is 100
 * pixels until another camera or a modeling matrix is set.
 */
#include "Jo/RecordingDrawTarget.h"
#include "Jo/Util.h"

namespace {
// Looks down on 8 by 4 units around the origin.
JOxRecordingDrawTarget MakeTarget()
{
    return {800, 400, JOxWorldCamera(8, 4)};
}
} // namespace

TEST(DrawTarget, ConvertsWithTheCameraThatWasSet)
{
    JOxRecordingDrawTarget target = MakeTarget();
    EXPECT_TRUE(target.DeviceToWorld({400, 0, 100}).isEqualTo({0, 2, 0}));

    target.Push(1, 0);
    target.SetViewport({100, 100, 300, 300});
    target.SetCamera(JOxWorldCamera(2, 2));
    // 200 pixels show 2 units; x = 300 is the right edge of the viewport, since pixels count from
    // the corner of the whole picture.
    EXPECT_TRUE(target.DeviceToWorld({300, 200, 100}).isEqualTo({1, 0, 0}));
    EXPECT_DOUBLE_EQ(target.WorldToDevice(1.0, 0), 100);
    target.SetDeviceCamera(1, -1);
    // With the device camera, units are pixels.
    EXPECT_TRUE(target.WorldToDevice(PkGePoint3d{12, 34, 0}).isEqualTo({12, 34, 1}));
    target.Pop(0);

    EXPECT_TRUE(target.DeviceToWorld({400, 0, 100}).isEqualTo({0, 2, 0}));
    EXPECT_EQ(target.GetViewport(), (RECT{0, 0, 800, 400}));
}

TEST(DrawTarget, CurvesAreAsSmoothAsTheyAreLarge)
{
    JOxRecordingDrawTarget target = MakeTarget();
    const PkGeCircArc3d circle({0, 0, 0}, {0, 0, 1}, 1);
    target.DrawCurve(circle);
    target.SetModelingMatrix(PkGeMatrix3d().setToScaling(0.1));
    target.DrawCurve(circle);
    const auto& entries = target.GetEntries();
    EXPECT_GT(entries[0].points.size(), 2 * entries[1].points.size());
    EXPECT_TRUE(entries[1].points[0].isEqualTo(entries[1].points.back()));
}

TEST(DrawTarget, PlanesMoveByPixels)
{
    const JOxRecordingDrawTarget target = MakeTarget();
    // One pixel is 0.01 units, and minus goes against the normal.
    const PkGePlane moved = JOxUtil::OffsetPlane(PkGePlane({0, 0, 0}, {0, 1, 0}), -1, target);
    EXPECT_TRUE(moved.isOn({3, -0.01, 5}));
}
