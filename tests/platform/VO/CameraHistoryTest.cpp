/*
 * Checks how cameras are remembered, blended and fitted to a box. The history tests store the
 * current camera before they move it, or enclose a whole drag between BeginChange() and
 * EndChange(), and then walk back and forth through the places. The transition test blends pairs
 * of cameras, and the zoom test fits a parallel and a perspective camera to the same box.
 */
#include "VO/CameraHistory.h"

#include "VO/CameraTransition.h"
#include "VO/ZoomSceneUtil.h"
#include "VOData/GraphicsContext.h"

namespace {
// The target's x is the place by which the history tests tell cameras apart; direction, distance
// and size are the same for all.
JOxWorldCamera CameraAt(double x)
{
    JOxWorldCamera camera(8, 6);
    camera.SetPositionTargetUpVector({x, 0, 20}, {x, 0, 0}, {0, 1, 0});
    camera.SetAspectRatio(8, 6);
    return camera;
}

// Goes back or on as far as it leads: `<` and `>` are steps that found a camera.
std::string Walk(VOxCameraHistory& history, JOxWorldCamera& current, std::string_view steps)
{
    // One character for each step: the place it led to, or a dash if there was no camera. The
    // places must be single digits for the result to be readable. The current camera moves along
    // with the steps.
    std::string places;
    for (const char step : steps)
        if (step == '<' ? history.StepBack(current) : history.StepForward(current))
            places += std::to_string(int(current.GetTarget().x));
        else
            places += '-';
    return places;
}

TEST(CameraHistory, LeadsBackAndOnAgain)
{
    VOxCameraHistory history;
    JOxWorldCamera current = CameraAt(0);
    for (const int place : {1, 1, 2, 3}) { // the second change moves nothing
        history.Remember(current);
        current = CameraAt(place);
    }
    // From 3 the steps lead to 2, 1 and 0, then nowhere, then on to 1 and 2. Had the change that
    // moved nothing counted, 1 would appear twice on the way back.
    EXPECT_EQ(Walk(history, current, "<<<<>>"), "210-12");
    history.Remember(current);
    EXPECT_TRUE(history.HasNext(current)); // nothing has moved yet
    // The move away from 2 is what drops the 3 that lay ahead; remembering alone did not. The 5
    // takes its place, so the way on from 0 is 1, 2, 5.
    current = CameraAt(5);
    EXPECT_FALSE(history.HasNext(current));
    EXPECT_EQ(Walk(history, current, "><<<>>>>"), "-210125-");
}

TEST(CameraHistory, ADragIsOneChange)
{
    VOxCameraHistory history;
    JOxWorldCamera current = CameraAt(0);
    const auto drag = [&](std::initializer_list<int> places) {
        history.BeginChange(current);
        for (const int place : places) {
            history.Remember(current); // the wheel was turned in between
            current = CameraAt(place);
        }
        history.EndChange(current);
    };
    drag({1, 2, 3});
    // This drag ends where it began, at 3, and so leaves no step: one step back leads straight to
    // 0, where the first drag started.
    drag({4, 3}); // taken back
    EXPECT_EQ(Walk(history, current, "<<>"), "0-3");
}

// The window may have another shape by then.
TEST(CameraHistory, KeepsTheShapeOfThePicture)
{
    VOxCameraHistory history;
    JOxWorldCamera current = CameraAt(0);
    history.Remember(current);
    current = CameraAt(1);
    current.SetAspectRatio(3);
    ASSERT_TRUE(history.StepBack(current));
    // The step restores the place but not the ratio of 8 / 6 that the camera had when it was
    // remembered.
    EXPECT_EQ(current.GetAspectRatio(), 3);
}

TEST(CameraTransition, TurnsTheShortestWay)
{
    // The pairs include equal directions and opposite ones, such as down and up, where the
    // shortest way isn't unique. The fourth up vector isn't square to its direction.
    const std::pair<PkGeVector3d, PkGeVector3d> sides[] = {{{0, 0, -1}, {0, 1, 0}},
                                                           {{0, 1, 0}, {0, 0, 1}},
                                                           {{0, -1, 0}, {0, 0, 1}},
                                                           {{1, 1, 1}, {0, 0, 1}},
                                                           {{0, 0, 1}, {0, 1, 0}}};
    for (const auto& [fromDirection, fromUp] : sides)
        for (const auto& [toDirection, toUp] : sides) {
            JOxWorldCamera start = CameraAt(0), end = CameraAt(2);
            start.LookAlong(fromDirection, fromUp);
            end.LookAlong(toDirection, toUp);
            EXPECT_TRUE(CameraBetween(start, end, 0).ShowsSameAs(start));
            EXPECT_TRUE(CameraBetween(start, end, 1).ShowsSameAs(end));
            const JOxWorldCamera middle = CameraBetween(start, end, 0.5);
            // Halfway, the view must be turned equally far from both ends.
            EXPECT_NEAR(middle.GetViewDirection().angleTo(start.GetViewDirection()),
                        middle.GetViewDirection().angleTo(end.GetViewDirection()), 1e-6);
            EXPECT_NEAR(middle.GetTarget().x, 1, 1e-9);
        }
}

TEST(ZoomSceneUtil, ShowsABoxFromTheSameSide)
{
    const BBox box({0, 0, 0}, {4, 3, 2});
    for (const auto projection : {JOxCamera::Parallel, JOxCamera::Perspective}) {
        VOxGraphicsContext context;
        context.SetSize(960, 600);
        JOxWorldCamera& camera = *context.GetCamera();
        camera.SetPositionTargetUpVector({50, 0, 1}, {50, 20, 1}, {0, 0, 1});
        camera.SetFieldOfView(10, 10);
        camera.SetProjectionType(projection);
        const double ratio = camera.GetPerspectiveRatio();

        JOxWorldCamera before;
        PkGePoint3d target;
        ASSERT_EQ(VOxZoomSceneUtil::ComputeZoomAllCamera(&context, box, before, target), &camera);
        // The old camera is handed out, while the context's own is changed in place.
        EXPECT_EQ(before.GetTarget().x, 50);
        EXPECT_TRUE(target.isEqualTo({2, 1.5, 1}));
        EXPECT_TRUE(camera.GetViewDirection().isEqualTo({0, 1, 0}));
        double width, height, unused;
        camera.GetNominalFieldOfView(width, height);
        // Seen along y, the box is 4 wide and 2 high. The field keeps this ratio of 2, not the
        // window's 960 / 600 = 1.6, so the width is what fills the window.
        EXPECT_NEAR(width / height, 2, 1e-9);
        if (projection == JOxCamera::Perspective) {
            EXPECT_NEAR(camera.GetPerspectiveRatio(), ratio, 1e-9);
            // The near side, which looks larger, with its margin
            const JOxViewTransform view = camera.GetTransform(960, 600);
            // The margin is a tenth of the box on each side, 0.4 in x and 0.3 in y. The front of
            // the widened box lies at y -0.3, and its edges, x -0.4 and 4.4, fall on the window's
            // edges.
            EXPECT_NEAR(view.ToDevice({-0.4, -0.3, 1}).x, 0, 1e-6);
            EXPECT_NEAR(view.ToDevice({4.4, -0.3, 1}).x, 960, 1e-6);
        } else {
            // The width of 4 with 0.4 on both sides.
            EXPECT_NEAR(width, 4.8, 1e-9);
        }

        EXPECT_FALSE(VOxZoomSceneUtil::ComputeZoomAllCamera(&context, {}, before, target));
        VOxZoomSceneUtil::SetFOV(camera, BBox({1, 0, 1}, {1, 5, 1})); // a line seen from its end
        // The variable named height receives the new width here. It must equal the width from
        // before: neither the empty box nor a line without extent across the view may change the
        // field.
        camera.GetNominalFieldOfView(height, unused);
        EXPECT_EQ(height, width);
    }
}
} // namespace
