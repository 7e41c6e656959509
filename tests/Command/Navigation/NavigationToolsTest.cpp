// View cube, steering wheel, navigation bar and middle button, in the middle of other commands too.
#include "Bench.h"
#include "Command/Navigation/Resources.h"
#include "Command/View/Resources.h"
#include "VO/SceneView.h"
#include "VO/ZorloNavTool.h"
#include "Windows/Window.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"

namespace {
using testing::HasSubstr;

// A box from the front; a centimetre takes 200 pixels. The cube shows its front at 894, 66.
class NavigationTools : public testing::Test
{
protected:
    // The camera is set by Look after the size is known, and the cursor is then parked in the
    // middle, away from the cube.
    NavigationTools()
    {
        VOxDisplayPreferences::GetDisplayPreferences()->SetCameraTransitionTime(0);
        bench.Play({"part", "box 0 0 0  4 3 2", "size 960 600"});
        Look();
        bench.Play({"move 480 300"});
    }

    VOxSceneView& View() const { return *bench.GetApplication().GetView(); }
    VOxZorloNavTool& Tool() const { return *View().GetZorloNavTool(); }
    JOxWorldCamera& Camera() const { return *View().GetGraphicsContext()->GetCamera(); }
    // Uses the same 960 by 600 pixels as the bench, so the results can be compared with the places
    // given to the mouse steps.
    PkGePoint3d PixelOf(const PkGePoint3d& point) const { return Camera().GetTransform(960, 600).ToDevice(point); }

    // Writes the camera straight into the graphics context. That leaves no earlier view behind,
    // which the check for IsPreviousView after a single step back relies on.
    void Look()
    {
        JOxWorldCamera camera(4.8, 2.4);
        camera.SetPositionTargetUpVector({2, -10, 1}, {2, 1.5, 1}, {0, 0, 1});
        camera.SetAspectRatio(960, 600);
        Camera() = camera;
    }

    // A drag that isn't ended properly would show in one of these: the mouse capture, the
    // interactive flag of the graphics context or the operation of the tool.
    void ExpectNothingIsHeld()
    {
        EXPECT_FALSE(GetCapture());
        EXPECT_FALSE(View().GetGraphicsContext()->GetFlags() & VOxGraphicsContext::Interactive);
        EXPECT_EQ(Tool().GetCurrentOperation(), VOxZorloNavTool::NoOperation);
    }

    Bench bench;
};

TEST_F(NavigationTools, MiddleButtonMovesTheCamera)
{
    // A shift of 100 pixels is 0.5 cm, so the target goes from 2 to 1.5. With shift held, the same
    // 100 pixels turn by 50 degrees, which gives 0.766044 and 0.642788, its sine and cosine.
    const struct
    {
        std::string key;
        const char* camera;
    } cases[] = {
        {"", "along 0 1 0, up 0 0 1, target 1.5 1.5 1, field 4.8 2.4"},
        // Half a turn in 360 pixels, about the point of the front under the cursor.
        {"shift", "along 0.766044 0.642788 0"},
        {"ctrl", "field 4.8 2.4"}, // only up and down change the size
    };
    for (const auto& [key, camera] : cases) {
        SCOPED_TRACE(key);
        Look();
        Tool().SetSteeringWheelShown(false);
        if (!key.empty())
            bench.Play({"hold " + key});
        // The drag starts at pixel 500, 20 to the right of the middle, which is 0.1 cm: the point
        // 2.1 on the front face. It is the pivot of the turn, so its pixel must not move sideways.
        const PkGePoint3d start = PixelOf({2.1, 0, 1});
        bench.Play({"drag middle 500 300 to 600 300"});
        if (!key.empty())
            bench.Play({"let go " + key});
        EXPECT_THAT(bench.Print("camera"), HasSubstr(camera));
        if (key == "shift") {
            EXPECT_NEAR(PixelOf({2.1, 0, 1}).x, start.x, 1e-6);
        }
        ExpectNothingIsHeld();
        // One step back undoes the whole drag, and nothing older is left after it.
        View().ReturnToLastCamera(true);
        EXPECT_THAT(bench.Print("camera"), HasSubstr("along 0 1 0, up 0 0 1, target 2 1.5 1, field 4.8 2.4"));
        EXPECT_FALSE(View().IsPreviousView());
    }
}

TEST_F(NavigationTools, MiddleDragsEndWhenTheyAreCutShort)
{
    bench.Play({"hold shift"});
    // Sent as raw messages because the button must stay down: no release comes before the drag is
    // cancelled.
    View().SendMessage(WM_MBUTTONDOWN, 0, MAKELPARAM(500, 300));
    View().SendMessage(WM_MOUSEMOVE, 0, MAKELPARAM(520, 300));
    EXPECT_EQ(Tool().GetCurrentOperation(), VOxZorloNavTool::Orbit);
    View().SendMessage(WM_CANCELMODE);
    ExpectNothingIsHeld();
    // Taken after the cancelling, so that the later move shows whether the mouse still turns the
    // camera.
    const std::string camera = bench.Print("camera");
    bench.Play({"let go shift", "move 700 300"});
    EXPECT_EQ(bench.Print("camera"), camera);
}

TEST_F(NavigationTools, MiddleClickTogglesTheWheel)
{
    VOxZorloPreferences& preferences = *VOxZorloPreferences::GetZorloPreferences();
    preferences.SetClickToggle(true);
    preferences.SetSteeringWheelPreferences({.isShownInAllViews = false});
    for (const bool wasShown : {false, true}) {
        SCOPED_TRACE(wasShown);
        Tool().SetSteeringWheelShown(wasShown);
        // Twenty pixels are a drag, which leaves the wheel as it was; the single pixel below still
        // counts as a click.
        bench.Play({"drag middle 500 300 to 520 300"});
        EXPECT_EQ(Tool().SteeringWheelShown(), wasShown);
        bench.Play({"drag middle 500 300 to 501 300"});
        // The click leaves the wheel shown in both rounds, even where it was shown before.
        EXPECT_TRUE(Tool().SteeringWheelShown());
    }
}

// What lies behind the cube is neither picked nor dragged, and the command goes on.
TEST_F(NavigationTools, CubeWorksInTheMiddleOfACommand)
{
    // The click on the front face and the typed distance belong to the offset plane, the last
    // click to the cube.
    bench.Play({"command ID_VIEW_CUBE", "command ID_CG_OFFSET_PLANE", "click at 2 0 1", "type 10 mm", "click 894 66"});
    EXPECT_THAT(bench.Print("camera"), HasSubstr("along 0 1 0"));
    // The 90 pixels across the cube turn the view by 45 degrees. The waits separate the drag from
    // the click before it and from the check after it.
    bench.Play({"wait 600", "drag 894 66 to 984 66", "wait 1000", "move 480 300"});
    EXPECT_THAT(bench.Print("camera"), HasSubstr("along 0.707107 0.707107 0"));
    ExpectNothingIsHeld();
    bench.Play({"key Enter"});
    // The front face lies at y = 0, so 10 mm put the plane at y = -1. Another value would mean
    // that the clicks on the cube had reached the command.
    EXPECT_THAT(bench.Print("model"), HasSubstr("origin 2 -1 1"));
}

TEST_F(NavigationTools, CubeTurnsAboutWhatItIsLockedTo)
{
    bench.Play({"command ID_VIEW_CUBE"});
    // Nothing is selected yet, so there is nothing to lock to.
    EXPECT_THAT(bench.Print("command ID_CUBE_LOCK_TO_SELECTION"), HasSubstr("disabled"));
    bench.Play(
        {"click at 2 0 1", "command ID_CUBE_LOCK_TO_SELECTION", "click 924 66"}); // the edge between front and right
    EXPECT_TRUE(Tool().GetLockToCurrentSelection());
    // The direction is halfway between the front view (0,1,0) and the right one (-1,0,0). The
    // target is the middle of the selected front face, and not that of the box.
    EXPECT_THAT(bench.Print("camera"), HasSubstr("along -0.707107 0.707107 0, up 0 0 1, target 2 0 1"));
}

// The listener of the interrupted command is suspended with it.
TEST_F(NavigationTools, CubeWorksWhenACommandInterruptsAnother)
{
    bench.Play({"command ID_VIEW_CUBE", "move 894 66", "command ID_PIVOT_POINT", "click 924 66"});
    EXPECT_THAT(bench.Print("camera"), HasSubstr("along -0.707107 0.707107 0"));
    // The answer is given before the right click that asks for it. The cube must work again once
    // the interrupting command is done.
    bench.Play({"answer Done", "rightclick 300 300", "click 870 70"});
    EXPECT_THAT(bench.Print("camera"), HasSubstr("along 0 1 0"));
    bench.Play({"hold F3", "drag 300 300 to 300 320", "let go F3"});
    // Dragging down by 20 pixels makes the field larger than the 4.8 it started with, so the box
    // gets smaller.
    EXPECT_THAT(bench.Print("camera"), HasSubstr("field 5.84778"));
    ExpectNothingIsHeld();
    ExpectNothingIsHeld();
}

TEST_F(NavigationTools, SidesAreSeenWithoutPerspective)
{
    bench.Play({"command ID_VIEW_CUBE", "command ID_CUBE_PERSPECTIVE_ORTHO"});
    EXPECT_EQ(Tool().GetCameraProjectionMode(), VOxZorloNavTool::PerspectiveWithOrthoFaces);
    // The view is from the front, so it stays parallel although the mode has changed.
    EXPECT_EQ(View().GetCameraType(), JOxCamera::Parallel);
    // The view between two sides needs perspective, and the click after it on a side takes it away
    // again. The isometric command follows the same rule without the cube.
    bench.Play({"click 924 66"});
    EXPECT_EQ(View().GetCameraType(), JOxCamera::Perspective);
    bench.Play({"click 870 70"});
    EXPECT_THAT(bench.Print("camera"), HasSubstr("along 0 1 0"));
    EXPECT_EQ(View().GetCameraType(), JOxCamera::Parallel);
    bench.Play({"command ID_VIEW_ISO"});
    EXPECT_EQ(View().GetCameraType(), JOxCamera::Perspective);
}

TEST_F(NavigationTools, KeysOverTheCubeAreForOthers)
{
    bench.Play({"command ID_VIEW_CUBE", "command ID_CG_OFFSET_PLANE", "move 894 66"});
    EXPECT_TRUE(Tool().CursorOverViewCube());
    ZOxSceneDocUI& ui = *View().GetDocument()->UI();
    EXPECT_TRUE(ui.IsCommandContext());
    // The key goes to the window with the focus, so the view needs it for the cursor over the cube
    // to matter at all.
    View().SetFocus();
    bench.Play({"key Esc"});
    // Esc has ended the command, so the tool didn't keep the key for itself.
    EXPECT_FALSE(ui.IsCommandContext());
}

TEST_F(NavigationTools, WheelKindsShowChangeAndHideIt)
{
    for (const bool isForAll : {false, true}) {
        SCOPED_TRACE(isForAll);
        VOxZorloPreferences::GetZorloPreferences()->SetSteeringWheelPreferences({isForAll});
        // Choosing another kind shows the wheel, and choosing the kind in use hides it. That is
        // why the two object wheels are each listed twice.
        const struct
        {
            UINT command;
            bool isShown;
        } steps[] = {{ID_WHEEL_FULL, true},         {ID_WHEEL_MINI_OBJECT, true},   {ID_WHEEL_MINI_OBJECT, false},
                     {ID_WHEEL_BASIC_OBJECT, true}, {ID_WHEEL_BASIC_OBJECT, false}, {ID_WHEEL_MINI_FULL, true}};
        // Begins each round with a kind that isn't among the steps; the second round would
        // otherwise start with the one that the first left behind.
        Tool().OnChooseWheelCmd(VOxZorloNavTool::BasicBuildingWheel);
        for (const auto& [command, isShown] : steps) {
            bench.Play({"command " + std::to_string(command)});
            EXPECT_EQ(Tool().SteeringWheelShown(), isShown) << command;
            // Printing a command tells the state of its button: ticked while the wheel of that
            // kind is shown.
            EXPECT_THAT(bench.Print("command " + std::to_string(command)), HasSubstr(isShown ? "ticked" : "enabled"));
        }
        View().SetFocus();
        bench.Play({"key Esc"});
        EXPECT_FALSE(Tool().SteeringWheelShown());
        // Esc has to take back the wish for all views too, or views opened later would show the
        // wheel again.
        EXPECT_FALSE(VOxZorloNavTool::SteeringWheelShownAllViews());
    }
}

// What the button says of the wheel holds for each view, whenever the view or the wish came.
TEST_F(NavigationTools, WheelIsInAllViewsOrInNone)
{
    // Checks the tools of all views as well as the button, as they must agree.
    const auto expectShown = [&](bool isShown) {
        for (const VOxZorloNavTool* tool : VOxZorloNavTool::GetAllNavToolsForDoc())
            EXPECT_EQ(tool->SteeringWheelShown(), isShown);
        EXPECT_THAT(bench.Print("command ID_WHEEL_FULL"), HasSubstr(isShown ? "ticked" : "enabled"));
    };
    VOxZorloPreferences::GetZorloPreferences()->SetSteeringWheelPreferences({.isShownInAllViews = true});
    bench.Play({"command ID_PAN", "command ID_WHEEL"});
    EXPECT_FALSE(View().GetDocument()->UI()->IsCommandContext()); // the wheel pans too
    // This view is opened after the wheel was switched on, and has to show it nevertheless.
    bench.Play({"part"});
    expectShown(true);

    VOxZorloPreferences::GetZorloPreferences()->SetSteeringWheelPreferences({.isShownInAllViews = false});
    // Asking for the wheel in all views doesn't bring it up; that takes the command below, which
    // then shows it in both documents.
    bench.Play({"command ID_WHEEL", "command ID_WHEEL_OPTIONS", "push IDC_STEERING_WHEEL_IN_ALL_VIEWS", "push IDOK"});
    expectShown(false);
    bench.Play({"command ID_WHEEL"});
    expectShown(true);
}

TEST_F(NavigationTools, WheelDragsTheCamera)
{
    bench.Play({"command ID_WHEEL_BASIC_OBJECT", "move 480 300", "move 480 301"});
    // The wedges of a basic object wheel: zoom at the top, then orbit, pan and rewind.
    bench.Play({"move 480 400", "drag 480 400 to 480 500"});
    // The drag starts 100 pixels below the middle, in the wedge that pans. Its 100 pixels down are
    // 0.5 cm, so the target rises from 1 to 1.5 and stays at 2 in X.
    EXPECT_THAT(bench.Print("camera"), HasSubstr("target 2 1.5 1.5"));
    ExpectNothingIsHeld();
    EXPECT_TRUE(View().IsPreviousView());

    // The wheel is still shown when the typing starts; Esc must hide it without losing the text.
    bench.Play({"command ID_COMMAND_LINE", "type view", "key Esc"});
    EXPECT_FALSE(Tool().SteeringWheelShown());
    EXPECT_THAT(bench.Print("answers"), HasSubstr("view")) << "who types there goes on";
}

TEST_F(NavigationTools, PivotPointIsClicked)
{
    bench.Play({"command ID_WHEEL", "command ID_PIVOT_POINT"});
    // Picking the pivot needs clicks in the model, and the wheel makes way for them.
    EXPECT_FALSE(Tool().SteeringWheelShown());
    bench.Play({"click at 4 0 2", "answer Done", "rightclick 300 300"});
    EXPECT_FALSE(View().GetDocument()->UI()->IsCommandContext());
    // The pixel is taken after the pivot is set and before the drag, as the corner must be found
    // there again.
    const PkGePoint3d corner{4, 0, 2}, before = PixelOf(corner);
    bench.Play({"hold shift", "drag middle 300 300 to 400 350", "let go shift"});
    EXPECT_NEAR(PixelOf(corner).x, before.x, 1e-6);
    EXPECT_NEAR(PixelOf(corner).y, before.y, 1e-6);
    // In the first view the origin was at 80, 500: two centimetres left of the middle and one
    // below. It has to move away from there, or a camera that never turned would pass the checks
    // above.
    EXPECT_GT(PixelOf({0, 0, 0}).distanceTo({80, 500, 10}), 10);
}

TEST_F(NavigationTools, PivotPointEndsBehindAnotherDocument)
{
    // Both are fetched before the second part opens, since View() would answer with the view of
    // the new document afterwards.
    const VOxSceneView& view = View();
    VOxZorloNavTool& tool = Tool();
    bench.Play({"command ID_PIVOT_POINT", "part"});
    view.GetDocument()->UI()->TerminateActiveContext(yux::kCancel);
    // False means that the tool leaves the click to others; it would take it if the pivot were
    // still being asked for.
    EXPECT_FALSE(tool.OnMouseLButtonDown(0, {480, 300})); // the click is for picking again
}

TEST_F(NavigationTools, BarSendsCommands)
{
    bench.Play({"command ID_NAVIGATION_BAR", "move 940 230", "click 940 230"}); // the first button
    EXPECT_TRUE(Tool().SteeringWheelShown());
    // Hides the wheel again, so that the next check can't pass on what the first click did.
    VOxZorloNavTool::SetSteeringWheelShownAllViews(false);
    // With the cube shown and the window only 300 pixels high, the bar has moved inwards: its
    // first button is now at 822 and no longer at 940.
    bench.Play({"command ID_VIEW_CUBE", "size 960 300", "click 822 80"}); // the cube needs the place at the edge
    EXPECT_TRUE(Tool().SteeringWheelShown());
    VOxZorloNavTool::SetSteeringWheelShownAllViews(false);
    bench.Play({"command ID_NAVIGATION_BAR_CLOSE"});
    EXPECT_FALSE(Tool().NavigationBarShown());
}
} // namespace
