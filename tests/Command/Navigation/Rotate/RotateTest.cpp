// Turning the view with the reticle, with F4 and on the glass cube.
#include "Bench.h"
#include "Command/Navigation/Rotate/Resources.h"
#include "Command/Navigation/Rotate/RotateReticle.h"
#include "Command/View/Resources.h"
#include "Jo/ImageDrawTarget.h"
#include "VO/SceneView.h"
#include "VO/ZorloNavTool.h"
#include "ZOSrv/App.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Util.h"

#include <numbers>

namespace {
constexpr double kDegree = std::numbers::pi / 180;

// A box from the front, in a view of 960 by 600 pixels. The reticle's circle has a radius of 210.
class Rotate : public testing::Test
{
protected:
    // `start` is a copy of the camera, not text, so tests can put it back and turn it to get the
    // view they expect.
    Rotate()
    {
        VOxDisplayPreferences::GetDisplayPreferences()->SetCameraTransitionTime(0);
        bench.Play({"part", "box 0 0 0  4 3 2", "size 960 600", "view front"});
        start = Camera();
    }

    VOxSceneView& View() const { return *bench.GetApplication().GetView(); }
    JOxWorldCamera& Camera() const { return *View().GetGraphicsContext()->GetCamera(); }
    bool IsRunning() const { return View().GetDocument()->UI()->IsCommandContext(); }
    // `from` points from the target to the viewer, hence the minus for the view direction. It
    // isn't brought to unit length: {1, -1, 1} puts the viewer about 173 away instead of 100.
    void Look(const PkGeVector3d& from, const PkGeVector3d& up) // from far away
    {
        Camera().SetPosition(Camera().GetTarget() + from * 100);
        Camera().LookAlong(-from, up);
    }

    // Shift is down just around the release, which is what makes the view go on turning. The
    // messages are pumped once, after all three inputs.
    void ReleaseWithShift()
    {
        Input::KeyDown(VK_SHIFT);
        Input::Release();
        Input::KeyUp(VK_SHIFT);
        PumpMessages();
    }

    void ExpectCamera(const JOxWorldCamera& expected)
    {
        EXPECT_TRUE(Camera().ShowsSameAs(expected)) << bench.Print("camera");
    }

    Bench bench;
    JOxWorldCamera start;
};

TEST_F(Rotate, ZonesOfTheReticle)
{
    // The unit is half the smaller side of the view, with y upwards. The circle ends at 0.7, so
    // 0.69 and 0.71 lie on either side of it, and so does {0.5, 0.5} lie just outside, at 0.707.
    // The handles on the axes are narrow, as 0.04 hits and 0.06 misses, and they end before 0.9.
    // The corner {0.9, 0.9}, at 1.27, is beyond the ring for rolling.
    const struct
    {
        double x, y; // in the reticle's coordinates
        UINT cursor;
    } cases[] = {
        {0.69, 0, IDC_ROTATE_FREELY},
        {0.71, 0, IDC_ROTATE_ABOUT_VERTICAL},
        {0, -0.71, IDC_ROTATE_ABOUT_HORIZONTAL},
        {0.5, 0.5, IDC_ROLL},
        {0, 0.9, IDC_ROLL},
        {0.04, 0.8, IDC_ROTATE_ABOUT_HORIZONTAL},
        {0.06, 0.8, IDC_ROLL},
        {0.9, 0.9, IDC_ROTATE_END},
    };
    // One view is higher than wide and one wider than high, so the smaller side has to count in
    // both directions. In the first the scale is 500, and 0.69 comes to 345 pixels from the
    // middle.
    for (const CSize size : {CSize(1000, 2000), CSize(3000, 2000)}) {
        JOxImageDrawTarget target(size.cx, size.cy, start);
        const double scale = std::min(size.cx, size.cy) / 2;
        for (const auto& [x, y, cursor] : cases)
            EXPECT_EQ(QVxRotateReticle().CursorShape(CPoint(size.cx / 2 + x * scale, size.cy / 2 - y * scale), target),
                      cursor)
                << x << " " << y;
        // Asking for the cursor must not change the target's transform.
        EXPECT_EQ(target.GetViewTransform().scale, start.GetTransform(size.cx, size.cy).scale);
    }
}

TEST_F(Rotate, DragsTurnTheCamera)
{
    // Short drags turn less than a degree per pixel: 3 pixels give 3 * 0.187, about 0.56 degrees,
    // while 30 pixels give the full 30.
    const double slow = std::sin(3 * std::numbers::pi / 50);
    // The first place decides what turns. {480, 300} is inside the circle and turns freely. {480,
    // 70} and {710, 300} are 230 pixels from the middle, on the handles, where movement across the
    // handle's direction is ignored. {660, 480} is about 255 away and off the axes, so it rolls by
    // the angle around the middle: one quarter to {300, 480}, two to {300, 120}. On the handle, 4
    // pixels are drawn to 0 and 88 to 90 degrees, while 20 stay 20.
    const struct
    {
        std::vector<std::string> drag; // with the left button held
        double horizontal, vertical, roll;
    } cases[] = {
        {{"480 300", "510 300"}, -30, 0, 0},
        {{"480 300", "483 300"}, -3 * slow, 0, 0},
        {{"480 300", "480 260"}, 0, 40, 0},
        {{"480 70", "500 74"}, 0, 0, 0}, // near a quarter turn the view stops at it
        {{"480 70", "480 90"}, 0, -20, 0},
        {{"480 70", "480 120", "480 158"}, 0, -90, 0},
        {{"710 300", "690 320"}, 20, 0, 0},
        {{"660 480", "300 480"}, 0, 0, -90},
        {{"660 480", "300 480", "300 120"}, 0, 0, 180},
    };
    bench.Play({"command ID_ROTATE"});
    for (const auto& [drag, horizontal, vertical, roll] : cases) {
        SCOPED_TRACE(drag.front() + " to " + drag.back());
        Camera() = start;
        // Without the wait, the drag of 3 pixels could pass for a click, which sets the centre
        // instead of turning.
        bench.Play({"press " + drag.front(), "wait 400"}); // a short one is slow
        for (const std::string& place : drag)
            bench.Play({"move " + place});
        bench.Play({"release"});
        JOxWorldCamera expected = start;
        expected.Orbit(horizontal * kDegree, vertical * kDegree);
        expected.Roll(roll * kDegree);
        ExpectCamera(expected);
        EXPECT_FALSE(View().GetGraphicsContext()->GetFlags() & VOxGraphicsContext::Interactive);
    }
    EXPECT_TRUE(IsRunning());
    // Far outside the reticle, where a click ends the command.
    bench.Play({"click 20 20"});
    EXPECT_FALSE(IsRunning());
}

TEST_F(Rotate, ReleasedWithShiftTheViewGoesOnTurning)
{
    // The speed comes from the last real movement of the mouse. In the first case that is 10
    // pixels, although a move without any distance follows. In the second the view has jumped to
    // 90 degrees after 88 pixels, yet the last pixel counts as 1 degree.
    const struct
    {
        std::vector<std::string> drag;
        double step; // degrees
    } cases[] = {
        {{"press 710 300", "move 700 300", "move 700 300"}, 10}, // a mouse that rests doesn't stop it
        {{"press 710 300", "move 622 300", "move 621 300"}, 1},  // not by the quarter turn at which it stops
    };
    bench.Play({"command ID_ROTATE"});
    for (const auto& [drag, step] : cases) {
        SCOPED_TRACE(step);
        Camera() = start;
        bench.Play(drag);
        ReleaseWithShift();
        // Taken after the release and before any waiting, as the turning is measured from here.
        JOxWorldCamera expected = Camera();
        bench.Play({"wait 100", "move 400 300"}); // the mouse doesn't drag
        // A wait of 100 is expected to bring five steps, so 50 degrees in the first case and 5 in
        // the second.
        expected.Orbit(5 * step * kDegree, 0);
        ExpectCamera(expected);

        bench.Play({"click 20 20"}); // stops it, and does nothing else
        ExpectCamera(expected);
        EXPECT_TRUE(IsRunning());
        // The drag and the turning after it are one entry in the history, so a single step leads
        // back to `start`.
        View().ReturnToLastCamera(true);
        ExpectCamera(start);
    }
}

TEST_F(Rotate, ClickSetsTheCentre)
{
    bench.Play({"command ID_ROTATE"});
    for (const auto projection : {JOxCamera::Parallel, JOxCamera::Perspective}) {
        SCOPED_TRACE(projection);
        Camera() = start;
        Camera().SetProjectionType(projection);
        const PkGePoint3d eye = Camera().GetPosition();
        bench.Play({"press at 2.99 0 1.5", "move at 3 0 1.5", "release"}); // the hand trembles
        // The tolerance takes in both ends of the tremble, 2.99 and 3.
        EXPECT_NEAR(Camera().GetTarget().distanceTo({3, 0, 1.5}), 0, 0.02);
        // In a perspective the eye stays and just looks at the new centre. In a parallel view the
        // camera moves along with it.
        EXPECT_EQ(Camera().GetPosition() == eye, projection == JOxCamera::Perspective);

        // Beside the model the place comes to the middle.
        Camera() = start;
        Camera().SetProjectionType(projection);
        bench.Play({"click 480 130"});
        // With no model under the mouse there is no depth to take, so the expected place lies as
        // deep as the old target. {480, 130} is 170 pixels from the middle, still within the
        // circle, so the click doesn't end the command.
        const PkGePoint3d seen = start.GetTransform(960, 600).ToWorld({480, 130, start.GetDistance()});
        EXPECT_NEAR(Camera().GetTarget().distanceTo(seen), 0, 1e-6);
    }
}

TEST_F(Rotate, DragsThatAreCutShortLeaveNothingBehind)
{
    // Letting F4 go keeps the 30 degrees reached so far. Esc and the repeated command restore the
    // camera. The button is released after the cut in each case, and that must change nothing.
    const struct
    {
        std::vector<std::string> steps;
        bool isTakenBack;
    } cases[] = {
        {{"hold F4", "press 480 300", "move 510 300", "let go F4", "release"}, false},
        {{"hold F4", "press 480 300", "move 510 300", "key Esc", "release", "let go F4"}, true},
        {{"command ID_ROTATE", "press 480 300", "move 510 300", "key Esc", "release"}, true},
        {{"command ID_ROTATE", "press 480 300", "move 510 300", "command ID_ROTATE", "release"}, true},
    };
    for (const auto& [steps, isTakenBack] : cases) {
        SCOPED_TRACE(testing::PrintToString(steps));
        Camera() = start;
        bench.Play(steps);
        JOxWorldCamera expected = start;
        if (!isTakenBack)
            expected.Orbit(-30 * kDegree, 0);
        ExpectCamera(expected);
        // The mouse moves on without a button, which would turn the view if the drag were still
        // alive.
        bench.Play({"move 300 200"});
        ExpectCamera(expected);
        EXPECT_EQ(CWnd::GetCapture(), nullptr);
        EXPECT_FALSE(View().GetGraphicsContext()->GetFlags() & VOxGraphicsContext::Interactive);
        EXPECT_FALSE(IsRunning());
        if (!isTakenBack) { // and the history has one entry for it
            View().ReturnToLastCamera(true);
            ExpectCamera(start);
        }
    }
}

// There is nothing to compare here: the test passes if closing and the wait after it go through.
// The first case closes the document while the view turns by itself, the second while the glass
// cube is shown with the mouse over it.
TEST_F(Rotate, ClosedWhileItTurnsOrShowsTheCube)
{
    const std::vector<std::string> cases[] = {
        {"command ID_ROTATE_CONSTRAINED", "press 480 300", "move 510 300", "hold shift", "release", "let go shift",
         "wait 50"},
        {"command ID_ROTATE_FREE", "key Space", "move 480 300"},
    };
    for (const auto& steps : cases) {
        SCOPED_TRACE(testing::PrintToString(steps));
        bench.Play({"part", "box 0 0 0  4 3 2", "size 960 600", "view front"});
        bench.Play(steps);
        ZOxUtil::GetApp()->CloseDocument(View().GetDocument());
        bench.Play({"wait 50"});
    }
}

TEST_F(Rotate, ConstrainedOrbitKeepsUpWhatIsUp)
{
    // The picture's right in world coordinates. While its z is 0 the horizon is level. The size of
    // 1 by 1 doesn't matter for a direction.
    const auto getRight = [&] { return Camera().GetTransform(1, 1).right; };
    Look({1, -1, 1}, {0, 0, 1});
    // The middle button first moves the target, so that the orbit has to keep a centre the user
    // has chosen.
    bench.Play({"drag middle 300 300 to 310 300", "command ID_ROTATE_CONSTRAINED"});
    PkGePoint3d target = Camera().GetTarget();
    bench.Play({"press 400 300", "move 450 320", "release"});
    EXPECT_TRUE(Camera().GetTarget().isEqualTo(target)) << bench.Print("camera");
    EXPECT_NEAR(getRight().z, 0, 1e-9);
    // This is the right at the start, seen from {1, -1, 1}. It must have changed, or the checks
    // above would also pass for a drag that did nothing.
    EXPECT_FALSE(getRight().isEqualTo({std::sqrt(0.5), std::sqrt(0.5), 0}));

    const double height = Camera().GetViewDirection().z;
    // On the right handle, 230 pixels from the middle. The 40 pixels downwards must not count, so
    // the direction keeps its height even while the view goes on turning.
    bench.Play({"press 710 300", "move 690 340"}); // about one axis only
    ReleaseWithShift();
    bench.Play({"wait 100"});
    EXPECT_NEAR(Camera().GetViewDirection().z, height, 1e-9);
    bench.Play({"drag middle 300 300 to 400 300"}); // it goes on about the new middle
    target = Camera().GetTarget();
    const PkGeVector3d direction = Camera().GetViewDirection();
    bench.Play({"wait 100"});
    EXPECT_TRUE(Camera().GetTarget().isEqualTo(target)) << bench.Print("camera");
    EXPECT_FALSE(Camera().GetViewDirection().isEqualTo(direction));
    // Stops the turning, so that `before` is a camera at rest.
    bench.Play({"click 480 300"});

    const JOxWorldCamera before = Camera();
    bench.Play({"press 700 450", "move 500 560", "move 300 500"}); // a roll
    // Rolling may tilt the horizon in the constrained orbit too. Esc has to bring it back level.
    EXPECT_GT(std::abs(getRight().z), 0.1);
    bench.Play({"key Esc", "release"});
    ExpectCamera(before);
    EXPECT_EQ(View().GetZorloNavTool()->GetCurrentOperation(), VOxZorloNavTool::NoOperation);

    // The other way starts anew, the same one ends.
    bench.Play({"command ID_ROTATE_CONSTRAINED", "command ID_ROTATE_FREE"});
    EXPECT_TRUE(IsRunning());
    EXPECT_EQ(bench.Print("command ID_ROTATE_FREE"), "enabled, ticked\n");
    bench.Play({"command ID_ROTATE_FREE"});
    EXPECT_FALSE(IsRunning());
}

TEST_F(Rotate, GlassCubeStandsForViews)
{
    // Components of unit vectors along an edge's and a corner's diagonal, as the view direction
    // they are compared with has unit length.
    const double root = std::sqrt(0.5), third = std::sqrt(1.0 / 3);
    // A click on a face, an edge or a corner brings the viewer there, and one in the middle leads
    // to the opposite side. The arcs lie 19 pixels above and below the middle and keep the
    // direction: after the upper one, x points up instead of right, a quarter turn anticlockwise.
    // Cases without a prompt of their own get the default.
    const struct
    {
        const char* name;
        PkGeVector3d from, up; // where the viewer is
        CPoint click;
        PkGeVector3d newFrom, newUp;
        const char* prompt = "Click an arrow or an edge";
    } cases[] = {
        {"from the right", {0, -1, 0}, {0, 0, 1}, {585, 300}, {1, 0, 0}, {0, 0, 1}},
        {"from above", {0, -1, 0}, {0, 0, 1}, {480, 195}, {0, 0, 1}, {0, 1, 0}},
        {"the other side", {0, -1, 0}, {0, 0, 1}, {480, 300}, {0, 1, 0}, {0, 0, 1}},
        {"an edge", {0, -1, 0}, {0, 0, 1}, {520, 225}, {0, -root, root}, {0, 0, 1}},
        {"an arc", {0, -1, 0}, {0, 0, 1}, {480, 281}, {0, -1, 0}, {1, 0, 0}, "Click to turn the model anticlockwise"},
        {"the other one",
         {0, -1, 0},
         {0, 0, 1},
         {480, 319},
         {0, -1, 0},
         {-1, 0, 0},
         "Click to turn the model clockwise"},
        {"a corner", {0, -1, 0}, {0, 0, 1}, {566, 214}, {third, -third, third}, {0, 0, 1}},
        {"its other side", {1, -1, 1}, {0, 0, 1}, {480, 300}, {-third, third, -third}, {0, 0, 1}},
    };
    bench.Play({"command ID_ROTATE", "key Space"});
    for (const auto& [name, from, up, click, newFrom, newUp, prompt] : cases) {
        SCOPED_TRACE(name);
        Look(from, up);
        const std::string place = std::to_string(click.x) + " " + std::to_string(click.y);
        // The mouse leaves the cube first, so that the prompt belongs to this place and not to the
        // previous click.
        bench.Play({"move 20 20", "move " + place});
        EXPECT_THAT(bench.Print("status"), testing::StartsWith(prompt));
        bench.Play({"click " + place});
        EXPECT_TRUE((-Camera().GetViewDirection()).isEqualTo(newFrom)) << bench.Print("camera");
        // The direction has been checked, so this compares the up vector. `newUp` needn't be at
        // right angles to the view, as for the edge, so the cameras are compared and not the
        // vectors.
        JOxWorldCamera expected = Camera();
        expected.SetUpVector(newUp);
        ExpectCamera(expected);
    }

    // Whoever doesn't want it any more gets the reticle, and keeps it.
    VOxDisplayPreferences::GetDisplayPreferences()->SetEnableGlassCube(false);
    // The first Space leaves the cube. The second would bring it back if the preference didn't
    // count.
    for (int i = 0; i < 2; ++i) {
        bench.Play({"key Space"});
        EXPECT_EQ(bench.Print("status"), "Drag to turn the view\n");
    }
}
} // namespace
