// Moving the view: with its command, with F2, with the middle button and with the arrow keys.
#include "Bench.h"
#include "Command/Navigation/PanListener.h"
#include "Command/View/Resources.h"
#include "VO/SceneView.h"
#include "Windows/Window.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZrkYU/EventContext.h"

namespace {
using testing::HasSubstr;

// A box from the front; a centimetre takes 200 pixels.
class Pan : public testing::Test
{
protected:
    // Transitions take no time, so a camera printed right after a step is already the final one.
    // `start` is taken after Look(), as the tests that expect a view to be taken back compare with
    // that text.
    Pan()
    {
        VOxDisplayPreferences::GetDisplayPreferences()->SetCameraTransitionTime(0);
        bench.Play({"part", "box 0 0 0  4 3 2", "size 960 600"});
        Look(JOxCamera::Parallel);
        start = bench.Print("camera");
    }

    VOxSceneView& View() const { return *bench.GetApplication().GetView(); }
    JOxWorldCamera& Camera() const { return *View().GetGraphicsContext()->GetCamera(); }
    bool IsRunning() const { return View().GetDocument()->UI()->IsCommandContext(); }

    void Look(JOxCamera::EProjection projection)
    {
        // A width of 4.8 over 960 pixels makes 0.005 per pixel. The aspect ratio of 960 by 600
        // then goes with a height of 3, which the arrow key test relies on. The view runs along
        // +y, so a drag to the right changes x and a drag upwards changes z.
        JOxWorldCamera camera(4.8, 2.4);
        camera.SetPositionTargetUpVector({2, -10, 1}, {2, 1.5, 1}, {0, 0, 1});
        camera.SetAspectRatio(960, 600);
        camera.SetProjectionType(projection);
        Camera() = camera;
    }

    // Checks that a drag has let go of both things it takes: the mouse capture and the context's
    // Interactive flag. It says nothing about whether the command still runs, so tests check that
    // on its own.
    void ExpectNothingIsHeld()
    {
        EXPECT_FALSE(GetCapture());
        EXPECT_FALSE(View().GetGraphicsContext()->GetFlags() & VOxGraphicsContext::Interactive);
    }

    Bench bench;
    std::string start;
};

TEST_F(Pan, DragsTakeTheModelAlong)
{
    const std::vector<std::string> withCommand{"command ID_PAN"}, withKey{"hold F2"};
    // The command is ended by giving it a second time, the key by letting it go.
    const struct
    {
        std::vector<std::string> begin, end;
    } ways[] = {{withCommand, withCommand}, {withKey, {"let go F2"}}};
    for (const auto& way : ways)
        for (const JOxCamera::EProjection projection : {JOxCamera::Parallel, JOxCamera::Perspective}) {
            SCOPED_TRACE(way.begin.front() + (projection ? " in a perspective" : ""));
            Look(projection);
            bench.Play(way.begin);
            bench.Play({"drag 500 300 to 600 260"});
            // 100 pixels to the right are 0.5 and 40 upwards are 0.2. The model follows the mouse,
            // so the target goes the opposite way, from 2 to 1.5 and from 1 to 0.8. A perspective
            // must give the same numbers at the target's distance.
            EXPECT_THAT(bench.Print("camera"), HasSubstr("along 0 1 0, up 0 0 1, target 1.5 1.5 0.8"));
            ExpectNothingIsHeld();
            bench.Play(way.end);
            EXPECT_FALSE(IsRunning());
            // One step back must undo the whole drag and leave no earlier view, so a drag makes
            // exactly one entry in the history.
            View().ReturnToLastCamera(true);
            EXPECT_THAT(bench.Print("camera"), HasSubstr("target 2 1.5 1"));
            EXPECT_FALSE(View().IsPreviousView());
        }
}

TEST_F(Pan, ShiftLooksAround)
{
    const PkGePoint3d eye = Camera().GetPosition();
    bench.Play({"command ID_PAN", "hold shift", "drag 400 300 to 500 300", "let go shift"});
    EXPECT_TRUE(Camera().GetPosition().isEqualTo(eye));
    // The eye stays where it is and the direction turns by 7 degrees for 100 pixels. The angle has
    // no sign, so this doesn't tell left from right.
    EXPECT_NEAR(Camera().GetViewDirection().angleTo({0, 1, 0}), 7 * std::numbers::pi / 180, 1e-9);
}

TEST_F(Pan, ClickEndsTheCommand)
{
    for (const char* command : {"command ID_PAN", "command ID_ZOOM"}) {
        SCOPED_TRACE(command);
        // Time tells a drag from a click here, not distance: one pixel after a wait of 400 moves
        // the camera and the command goes on, while two pixels after a wait of 100 end it and
        // leave the camera alone.
        bench.Play({command, "press 500 300", "wait 400", "move 500 301", "release"});
        EXPECT_TRUE(IsRunning()) << "a slow drag";
        const std::string camera = bench.Print("camera");
        EXPECT_NE(camera, start);
        bench.Play({"press 500 300", "wait 100", "move 502 301", "release"});
        EXPECT_FALSE(IsRunning()) << "the hand has trembled";
        EXPECT_EQ(bench.Print("camera"), camera);
        bench.Play({command, "click 500 300"});
        EXPECT_FALSE(IsRunning());
    }
}

TEST_F(Pan, DragsThatAreCutShortHoldNothing)
{
    // Letting the key go or pressing another one keeps what the drag has reached. Esc, or the same
    // command again, takes it back.
    const struct
    {
        const char *begin, *cut;
        bool isTakenBack;
    } cases[] = {
        {"hold F2", "let go F2", false},
        {"hold F2", "hold ctrl", false},
        {"hold F2", "key Esc", true},
        {"command ID_PAN", "key Esc", true},
        {"command ID_PAN", "command ID_PAN", true},
    };
    for (const auto& [begin, cut, isTakenBack] : cases) {
        SCOPED_TRACE(std::string(begin) + ", " + cut);
        Look(JOxCamera::Parallel);
        // The last move comes after the cut and must do nothing. 100 pixels bring the target from
        // 2 to 1.5; one more that still counted would shift it by another 0.005.
        bench.Play({begin, "press 500 300", "move 600 300", cut, "move 601 300"});
        ExpectNothingIsHeld();
        if (isTakenBack)
            EXPECT_EQ(bench.Print("camera"), start);
        else
            EXPECT_THAT(bench.Print("camera"), HasSubstr("target 1.5 1.5 1"));
        bench.Play({"release"});
        // Lets go whatever the case still holds, so that it doesn't reach into the next one. After
        // "hold F2" and "hold ctrl" that is both keys, after "let go F2" neither.
        for (const char* key : {"F2", "ctrl"})
            if (std::string("hold ") + key == begin || std::string("hold ") + key == cut)
                if (std::string("let go ") + key != cut)
                    bench.Play({std::string("let go ") + key});
        EXPECT_FALSE(IsRunning());
    }
}

TEST_F(Pan, CommandsMayStartInTheMiddleOfAnyDrag)
{
    for (const std::string key : {"F2", "F3", "F4"}) {
        SCOPED_TRACE(key);
        // The new command comes while both the key and the button are down. Their releases arrive
        // later, when the drag is gone, and the one Esc must then be enough to leave no command
        // running.
        bench.Play({"hold " + key, "press 500 300", "move 600 320", "command ID_CG_OFFSET_PLANE"});
        ExpectNothingIsHeld();
        bench.Play({"release", "let go " + key, "key Esc"});
        EXPECT_FALSE(IsRunning());
    }
}

TEST_F(Pan, RunningCommandGoesOnAfterwards)
{
    bench.Play({"command ID_CG_OFFSET_PLANE"});
    const std::string prompt = bench.Print("status");
    for (const char* end : {"let go F2", "key Esc"}) {
        bench.Play({"hold F2"});
        // The prompt shows who has control: it changes while F2 is held and must come back
        // afterwards. Esc therefore ends the panning alone, not the command beneath it.
        EXPECT_NE(bench.Print("status"), prompt);
        bench.Play({end});
        EXPECT_EQ(bench.Print("status"), prompt) << end;
    }
}

TEST_F(Pan, KeyMayBeReleasedInADialog)
{
    bench.Play({"command ID_ROTATE_AT_ANGLE"});
    for (const char* key : {"F2", "F3", "F4"}) {
        const std::string name = key;
        // The key goes down in the view and comes up after a click on the dialog's field. If the
        // view still took it for held, the left drag that follows would move the camera.
        bench.Play(
            {"click 100 500", "hold " + name, "click on IDC_ANGLE", "let go " + name, "drag 100 400 to 200 500"});
        EXPECT_EQ(bench.Print("camera"), start) << key;
    }
}

// Where no navigation tool is there to take it.
TEST_F(Pan, MiddleButton)
{
    struct : YUxEventContext
    {
        void Finish(int64_t) override {}
    } context;
    QVxPanListener listener;
    context.AddListener(&listener);
    // Events go straight to the context with its one listener, past the window's own handling. The
    // height is fixed at 300, so x alone can change.
    const auto send = [&](UINT message, int x) {
        YUxEvent event(&View(), message, 0, MAKELPARAM(x, 300));
        context.ProcessEvent(event);
    };
    send(WM_MBUTTONDOWN, 500);
    send(WM_MOUSEMOVE, 600);
    send(WM_MBUTTONUP, 600);
    // A move after the button is up. If it counted, the target would be at 1 instead of 1.5.
    send(WM_MOUSEMOVE, 700);
    EXPECT_THAT(bench.Print("camera"), HasSubstr("target 1.5 1.5 1"));
    ExpectNothingIsHeld();
}

// Along the picture, from whichever side it shows the model.
TEST_F(Pan, ArrowKeysMoveByAFifteenth)
{
    // Seen along -x with z up, the right of the picture is +y. A fifteenth of the width is 4.8 /
    // 15 = 0.32 and of the height 3 / 15 = 0.2. Each case starts where the one before it ended, so
    // their order matters.
    Camera().LookAlong({-1, 0, 0}, {0, 0, 1});
    const struct
    {
        const char *key, *camera;
    } cases[] = {{"key Right", "target 2 1.82 1,"},
                 {"key Down", "target 2 1.82 0.8,"},
                 {"key Left", "target 2 1.5 0.8,"},
                 {"key Up", "target 2 1.5 1,"}};
    for (const auto& [key, camera] : cases) {
        bench.Play({key});
        EXPECT_THAT(bench.Print("camera"), HasSubstr(camera)) << key;
    }
    // Takes back the last key alone: from 1, where Up had brought it, to 0.8.
    View().ReturnToLastCamera(true);
    EXPECT_THAT(bench.Print("camera"), HasSubstr("target 2 1.5 0.8,"));
}
} // namespace
