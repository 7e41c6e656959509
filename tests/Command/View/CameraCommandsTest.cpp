// Commands that frame a part of the scene, and those that look at it from its sides.
#include "Bench.h"
#include "Command/View/Resources.h"
#include "KU/LocalStylesManager.h"
#include "KU/SelectionSetMgr.h"
#include "VO/SceneView.h"
#include "Windows/Question.h"
#include "ZOSrv/App.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Util.h"

namespace {
// A box from the front; a centimetre takes 200 pixels.
class CameraCommands : public testing::Test
{
protected:
    CameraCommands()
    {
        VOxDisplayPreferences::GetDisplayPreferences()->SetCameraTransitionTime(0);
        bench.Play({"part", "box 0 0 0  4 3 2", "size 960 600", "command ID_VIEW_FRONT"});
    }

    VOxSceneView& View() const { return *bench.GetApplication().GetView(); }
    JOxWorldCamera& Camera() const { return *View().GetGraphicsContext()->GetCamera(); }

    Bench bench;
};

// What the rectangle framed fills the view, at the depth of the front face.
TEST_F(CameraCommands, PerspectiveZoomsToAWindow)
{
    View().SetCameraType(JOxCamera::Perspective);
    const JOxWorldCamera before = Camera();
    const JOxViewTransform first = before.GetTransform(960, 600);
    // Where the rays through the corners and the middle of the window meet the front.
    const auto onFront = [&](double x, double y) {
        const PkGePoint3d far = first.ToWorld({x, y, 1});
        return first.eye + (far - first.eye) * (-first.eye.y / (far.y - first.eye.y));
    };
    const PkGePoint3d middle = onFront(540, 260), left = onFront(460, 260), right = onFront(620, 260);

    bench.Play({"command ID_ZOOM_WINDOW", "drag 460 210 to 620 310"});
    const JOxViewTransform after = Camera().GetTransform(960, 600);
    EXPECT_NEAR(Camera().GetTarget().distanceTo(middle), 0, 1e-6);
    EXPECT_NEAR(Camera().GetPerspectiveRatio(), before.GetPerspectiveRatio(), 1e-9);
    EXPECT_NEAR(after.ToDevice(left).x, 0, 10); // the view turned a little
    EXPECT_NEAR(after.ToDevice(right).x, 960, 10);

    // With nothing in the middle it only turns there.
    bench.Play({"command ID_VIEW_FRONT"});
    const PkGePoint3d eye = Camera().GetPosition();
    const PkGePoint3d corner = Camera().GetTransform(960, 600).ToWorld({30, 40, 5});
    bench.Play({"command ID_ZOOM_WINDOW", "drag 20 20 to 40 60"});
    EXPECT_TRUE(Camera().GetPosition().isEqualTo(eye));
    EXPECT_TRUE(Camera().GetViewDirection().isCodirectionalTo(corner - eye));
}

TEST_F(CameraCommands, WindowNeedsWidthAndHeight)
{
    const JOxWorldCamera before = Camera();
    bench.Play({"command ID_ZOOM_WINDOW", "click 300 300", "click 300 300"}); // the user has thought better of it
    EXPECT_EQ(Camera(), before);
    bench.Play({"command ID_ZOOM_WINDOW", "click 300 300", "click 300 400", "click 500 300"});
    EXPECT_EQ(Camera(), before);
    bench.Play({"click 500 400"}); // the first corner still holds
    EXPECT_NEAR(Camera().GetTarget().x, 1.6, 1e-9);
}

TEST_F(CameraCommands, SidesFollowTheFrontOfTheDocument)
{
    KUxLocalStylesManager& styles = *KUxStyles::Of(View().GetDocument()->GetTQuDb());
    const struct
    {
        PkGeVector3d front, up;
        PkGeVector3d along[6]; // from the top, bottom, front, back, left, right
    } cases[] = {
        {{1, 0, 0}, {0, 0, 1}, {{0, 0, -1}, {0, 0, 1}, {1, 0, 0}, {-1, 0, 0}, {0, -1, 0}, {0, 1, 0}}},
        {{1, 0, 0}, {}, {{0, -1, 0}, {0, 1, 0}, {0, 0, -1}, {0, 0, 1}, {1, 0, 0}, {-1, 0, 0}}},
    };
    for (const auto& [front, up, along] : cases) {
        styles.SetFrontView(front, up);
        const UINT commands[] = {ID_VIEW_TOP, ID_VIEW_BOTTOM, ID_VIEW_FRONT, ID_VIEW_BACK, ID_VIEW_LEFT, ID_VIEW_RIGHT};
        for (size_t i = 0; i < std::size(commands); ++i) {
            bench.Play({"command " + std::to_string(commands[i])});
            EXPECT_TRUE(Camera().GetViewDirection().isEqualTo(along[i])) << commands[i];
        }
    }
}

TEST_F(CameraCommands, HomeCanDoWithoutAWay)
{
    constexpr double time = 0.3;
    VOxDisplayPreferences::GetDisplayPreferences()->SetCameraTransitionTime(time);
    for (const bool isAtOnce : {false, true}) {
        bench.Play({"command ID_VIEW_FRONT", "wait 1000"});
        bench.Play({isAtOnce ? "command ID_VIEW_ISO_AT_ONCE" : "command ID_VIEW_ISO"});
        const Image first = View().GetPicture();
        bench.Play({"wait 1000"});
        EXPECT_EQ(first.pixels == View().GetPicture().pixels, isAtOnce);
    }
    EXPECT_EQ(VOxDisplayPreferences::GetDisplayPreferences()->GetCameraTransitionTime(), time);
}

// The menu of the running command and the entries that others add to it overlap.
TEST_F(CameraCommands, AreOfferedOnceInAMenu)
{
    bench.Play({"click at 2 0 1", "command ID_ZOOM"});
    TakeQuestions();
    bench.Play({"answer Cancel", "rightclick 20 20"});
    const std::vector<std::wstring> offered{L"Done",          L"Zoom All",  L"Zoom Window", L"Zoom Selected",
                                            L"Previous View", L"Home View", L"Look At"};
    EXPECT_EQ(TakeQuestions().at(0).choices, offered);
}

// Picks for the running command come from the browser too.
TEST_F(CameraCommands, ZoomsToWhatIsSelectedElsewhere)
{
    ZOxSceneDoc& document = *View().GetDocument();
    bench.Play({"click at 4 0 1"});
    const SmartPtr<ZOxSelection> edge = document.GetPreSelectionSet()->GetFirst();
    bench.Play({"click 20 20", "command ID_ZOOM_SELECTED"});
    document.GetSelectionSetMgr()->Get(L"ZoomSelectionSet", false)->Add(edge);
    bench.Play({"wait 0"});
    EXPECT_TRUE(Camera().GetTarget().isEqualTo({4, 0, 1}));
    EXPECT_FALSE(document.UI()->IsCommandContext());
}

// Whatever of these runs, the document can be closed.
TEST_F(CameraCommands, EndWithTheirDocument)
{
    for (const UINT command : std::initializer_list<UINT>{ID_ZOOM, ID_ZOOM_WINDOW, ID_ZOOM_SELECTED, ID_LOOK_AT}) {
        bench.Play({"part", "box 0 0 0  4 3 2", "command " + std::to_string(command), "press 300 300", "move 320 320"});
        ZOxUtil::GetApp()->CloseDocument(View().GetDocument());
        bench.Play({"release 320 320"});
    }
}
} // namespace
