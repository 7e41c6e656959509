// Turning the view by typed angles.
#include "Bench.h"
#include "Command/Navigation/Resources.h"
#include "VO/SceneView.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"

namespace {
using testing::HasSubstr;

// A box from the front.
class RotateAtAngle : public testing::Test
{
protected:
    // `start` is printed before the dialog opens. Each test begins with the dialog open and
    // nothing turned yet.
    RotateAtAngle()
    {
        VOxDisplayPreferences::GetDisplayPreferences()->SetCameraTransitionTime(0);
        bench.Play({"part", "box 0 0 0  4 3 2", "size 960 600", "command ID_VIEW_FRONT"});
        start = bench.Print("camera");
        bench.Play({"command ID_ROTATE_AT_ANGLE"});
    }

    VOxSceneView& View() const { return *bench.GetApplication().GetView(); }
    bool IsRunning() const { return View().GetDocument()->UI()->IsCommandContext(); }

    Bench bench;
    std::string start;
};

TEST_F(RotateAtAngle, ButtonsTurnByWhatIsTyped)
{
    const struct
    {
        int button;
        const char* camera;
    } cases[] = {
        {IDC_TURN_LEFT, "along -1 0 0, up 0 0 1"}, {IDC_TURN_RIGHT, "along 1 0 0, up 0 0 1"},
        {IDC_TURN_DOWN, "along 0 0 -1, up 0 1 0"}, {IDC_TURN_UP, "along 0 0 1, up 0 -1 0"},
        {IDC_ROLL_LEFT, "along 0 1 0, up 1 0 0"},  {IDC_ROLL_RIGHT, "along 0 1 0, up -1 0 0"},
    };
    for (const auto& [button, camera] : cases) {
        SCOPED_TRACE(button);
        const std::string push = "push " + std::to_string(button);
        // The lone minus leaves the 45 in force, so two pushes make a quarter turn and the
        // expected vectors lie along the axes. The reset then has to give back the very same text,
        // which also prepares the next button.
        bench.Play({"set IDC_ANGLE 45", "set IDC_ANGLE -", push, push}); // what is no number yet counts for nothing
        EXPECT_THAT(bench.Print("camera"), HasSubstr(camera));
        bench.Play({"push IDC_ANGLE_RESET"});
        EXPECT_EQ(bench.Print("camera"), start);
    }
}

TEST_F(RotateAtAngle, HoweverItEndsTheViewGoesBackInOneStep)
{
    const struct
    {
        const char* end;
        bool isTakenBack;
    } cases[] = {{"push IDOK", false}, {"push IDCANCEL", true}, {"command ID_CG_OFFSET_PLANE", false}};
    for (const auto& [end, isTakenBack] : cases) {
        SCOPED_TRACE(end);
        // The constructor has started the command for the first case. After that it is started
        // again if the previous ending has left none running.
        if (!IsRunning())
            bench.Play({"command ID_ROTATE_AT_ANGLE"});
        // Two turns about different axes, yet a single step back has to undo both. After IDCANCEL
        // the camera is already back, so no step is taken.
        bench.Play({"push IDC_TURN_LEFT", "push IDC_TURN_DOWN", end});
        EXPECT_EQ(bench.Print("camera") == start, isTakenBack);
        if (!isTakenBack)
            View().ReturnToLastCamera(true);
        EXPECT_EQ(bench.Print("camera"), start);
    }
}

TEST_F(RotateAtAngle, DocumentMayCloseBeforeTheDialog)
{
    // The view has been turned and the dialog is still open when its document goes. The new part
    // must not inherit a running command.
    bench.Play({"push IDC_TURN_LEFT", "unload", "load", "part"});
    EXPECT_FALSE(IsRunning());
}
} // namespace
