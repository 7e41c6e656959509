// A 3D mouse, whose driver is played by the test.
#include "Command/Navigation/MagellanListener.h"
#include "Bench.h"
#include "KU/SelectionSet.h"
#include "VO/SceneView.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "siappdll/Driver.h"

namespace {
using testing::HasSubstr;

// Plays the driver of a 3D mouse and checks how the view's listener moves the camera. Send stores
// an event here and sends the listener's message to the view; the listener then fetches the event
// through SiGetEvent, so it has to be stored before the message goes out. The driver table is
// installed while the program's statics are set up, before a view opens. The count of open handles
// shows that the device is opened and closed with the view.
SiEvent s_input;
int s_opened = 0;

// The entries are plain function pointers, so the lambdas can't capture anything and share their
// state through the variables above. The window itself serves as the handle.
const SiDriver s_driver{
    .SiInitialize = [] { return SiDriver::kNoError; },
    .SiOpenWinInit = [](SiOpenData* data, HWND window) { data->window = window; },
    .SiOpen = [](const char*, int, const void*, int, const SiOpenData* data) -> SiDriver::Handle {
        ++s_opened;
        return data->window;
    },
    .SiClose =
        [](SiDriver::Handle) {
            --s_opened;
            return SiDriver::kNoError;
        },
    .SiGetEventWinInit = [](SiGetEventData* data, UINT message, WPARAM wParam,
                            LPARAM lParam) { *data = {message, wParam, lParam}; },
    .SiGetEvent =
        [](SiDriver::Handle, int, const SiGetEventData*, SiEvent* event) {
            *event = s_input;
            // Each call reports an event, so the listener gets whatever was stored last.
            return SiDriver::kIsEvent;
        },
    .SiSetUiMode = [](SiDriver::Handle, int) { return SiDriver::kNoError; },
};

// The library looks for the device once, when the first view opens.
const bool s_isDriverInstalled = [] {
    // The library is given the address of the table, which is static and so remains valid for the
    // whole run.
    SiDriver::Set(&s_driver);
    return true;
}();

// A box from the front.
class Magellan : public testing::Test
{
protected:
    Magellan()
    {
        // With no transition the camera is at its goal at once, and can be compared right after
        // each event.
        VOxDisplayPreferences::GetDisplayPreferences()->SetCameraTransitionTime(0);
        bench.Play({"part", "box 0 0 0  4 3 2", "size 960 600", "command ID_VIEW_FRONT"});
        EXPECT_EQ(s_opened, 1) << "of the part's view, and not of its browser";
        bench.Play({"command ID_CG_OFFSET_PLANE"}); // a command that goes on meanwhile
    }
    ~Magellan() override
    {
        // The view is closed here, while the bench still exists, so that the closing of the device
        // can be checked.
        View().DestroyWindow();
        EXPECT_EQ(s_opened, 0);
        // The modes are static and would carry over to the next test.
        QVxMagellanListener::SetFlythroughMode(false);
        QVxMagellanListener::SetCameraRollMode(true);
    }

    VOxSceneView& View() const { return *bench.GetApplication().GetView(); }
    JOxWorldCamera& Camera() const { return *View().GetGraphicsContext()->GetCamera(); }
    bool IsInteractive() const { return View().GetGraphicsContext()->GetFlags() & VOxGraphicsContext::Interactive; }

    // SendMessage returns after the window has handled the message, so the camera can be read
    // right away.
    void Send(const SiEvent& input)
    {
        s_input = input;
        View().SendMessage(QVxMagellanListener::GetMessageId());
    }

    Bench bench;
};

TEST_F(Magellan, ModelFollowsTheCap)
{
    // A thousand units of shift are 100 pixels, or 0.5 cm: the target goes from 2 to 1.5 and the
    // model appears to go the other way. A hundred units along the third axis enlarge the field by
    // a tenth, 4.8 to 5.28. A thousand units of turn are one radian, hence 0.841471 and 0.540302,
    // its sine and cosine.
    const struct
    {
        SiEvent input;
        const char* camera;
    } cases[] = {
        // 200 pixels are a centimetre.
        {{SiEvent::Motion, {}, {1000, 0, 0}, {}}, "along 0 1 0, up 0 0 1, target 1.5 1.5 1, field 4.8 2.4"},
        {{SiEvent::Motion, {}, {0, 1000, 0}, {}}, "along 0 1 0, up 0 0 1, target 2 1.5 0.5, field 4.8 2.4"},
        {{SiEvent::Motion, {}, {0, 0, 100}, {}}, "along 0 1 0, up 0 0 1, target 2 1.5 1, field 5.28 2.64"},
        // The view turns about the face in its middle.
        {{SiEvent::Motion, {}, {}, {0, 0, 1000}}, "along 0 1 0, up -0.841471 0 0.540302, target 2 0 1"},
        {{SiEvent::Motion, {}, {}, {0, 1000, 0}}, "along 0.841471 0.540302 0, up 0 0 1, target 2 0 1"},
    };
    for (const auto& [input, camera] : cases) {
        Send(input);
        EXPECT_TRUE(IsInteractive());
        EXPECT_THAT(bench.Print("camera"), HasSubstr(camera));
        // The zero event, sent when the cap is at rest, ends the motion. One step back then
        // restores the first camera, so a motion is kept as a single view.
        Send({SiEvent::Zero});
        EXPECT_FALSE(IsInteractive());
        View().ReturnToLastCamera(true);
        EXPECT_FALSE(View().IsPreviousView() && View().GetCameraType() != 0);
        EXPECT_THAT(bench.Print("camera"), HasSubstr("along 0 1 0, up 0 0 1, target 2 1.5 1, field 4.8 2.4"));
    }
}

TEST_F(Magellan, ZoomsPerspectivesAtTheSameAngle)
{
    View().SetCameraType(JOxCamera::Perspective);
    const double ratio = Camera().GetPerspectiveRatio(), distance = Camera().GetDistance();
    // The same push that enlarges a parallel field by a tenth moves a perspective camera back by a
    // tenth, and the angle is kept.
    Send({SiEvent::Motion, {}, {0, 0, 100}, {}});
    EXPECT_NEAR(Camera().GetPerspectiveRatio(), ratio, 1e-9);
    EXPECT_NEAR(Camera().GetDistance(), distance * 1.1, 1e-9);
}

TEST_F(Magellan, UpStaysUpWhenRollIsLocked)
{
    QVxMagellanListener::SetCameraRollMode(false);
    Send({SiEvent::Motion, {}, {}, {300, 0, 500}});
    // A horizontal right vector means a level horizon, although the event asks for roll as well.
    const PkGeVector3d right = Camera().GetViewDirection().crossProduct(Camera().GetUpVector());
    EXPECT_NEAR(right.z, 0, 1e-9);
}

TEST_F(Magellan, FliesThroughTheModel)
{
    QVxMagellanListener::SetFlythroughMode(true);
    EXPECT_EQ(View().GetCameraType(), JOxCamera::Perspective);
    // Read after the mode is set, since that also changes the camera to perspective.
    const PkGePoint3d eye = Camera().GetPosition();
    Send({SiEvent::Motion, {}, {}, {0, 500, 0}});
    // In flight the camera turns about its own eye, and not about a point of the model.
    EXPECT_TRUE(Camera().GetPosition().isEqualTo(eye));
    EXPECT_FALSE(Camera().GetViewDirection().isParallelTo({0, 1, 0}));
}

TEST_F(Magellan, LosingTheFocusEndsTheMotion)
{
    Send({SiEvent::Motion, {}, {1000, 0, 0}, {}});
    // No zero event comes here; the loss of focus has to end the motion by itself and still leave
    // a view to return to.
    View().SendMessage(WM_KILLFOCUS);
    EXPECT_FALSE(IsInteractive());
    View().ReturnToLastCamera(true);
    EXPECT_THAT(bench.Print("camera"), HasSubstr("target 2 1.5 1"));
}
} // namespace
