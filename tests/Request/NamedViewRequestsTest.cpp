// Home, front and top view: undone, recorded and replayed.
#include "Request/NamedViewRequests.h"
#include "Bench.h"
#include "QvSrv/Document/Resources.h"
#include "VO/SceneView.h"
#include "VO/ZorloNavTool.h"
#include "ZOSrv/SceneDoc.h"

namespace {
using testing::HasSubstr;

class NamedViews : public testing::Test
{
protected:
    NamedViews() { bench.Play({"part", "box 0 0 0  4 3 2", "size 960 600"}); }

    VOxSceneView& View() const { return *bench.GetApplication().GetView(); }
    std::string PrintHome()
    {
        View().GetZorloNavTool()->OnHomeCmd();
        return bench.Print("camera");
    }

    Bench bench;
};

TEST_F(NamedViews, HomeKeepsTheCameraOrItsDirection)
{
    const std::string standard = PrintHome();
    const struct
    {
        bool isFloating;
        // The camera is moved by 5 along x before it becomes home. A fixed home keeps the target
        // at 2 + 5 = 7; a floating one keeps the direction and aims at the centre of the box
        // again.
        const char* home;
    } cases[] = {{false, "along 0 0 -1, up 0 1 0, target 7 1.5 1"}, {true, "along 0 0 -1, up 0 1 0, target 2 1.5 1"}};
    for (const auto& [isFloating, home] : cases) {
        bench.Play({"view top"});
        View().GetGraphicsContext()->GetCamera()->Dolly({5, 0, 0});
        const auto request = MakeCounted<QVxSetViewHomeReq>(View().GetGraphicsContext()->GetCamera(), isFloating);
        ASSERT_FALSE(View().GetDocument()->ProcessChangeRequest(*request).IsError());
        // Turned away first, so that home has to bring back the direction as well.
        bench.Play({"view front"});
        EXPECT_THAT(PrintHome(), HasSubstr(home));
        bench.Play({"undo"});
        EXPECT_EQ(PrintHome(), standard);
    }
}

// The line tells nothing of the camera: the active view's is taken.
TEST_F(NamedViews, ReplayTakesTheActiveView)
{
    bench.Play({"record views.txt", "view right"});
    // The requests have different types, so the list is spelled out with their common base.
    for (const SmartPtr<ZOxChangeRequest>& request : std::initializer_list<SmartPtr<ZOxChangeRequest>>{
             MakeCounted<QVxSetViewFrontReq>(&View()), MakeCounted<QVxSetViewTopReq>(&View()),
             MakeCounted<QVxResetViewFrontReq>(&View()), MakeCounted<QVxSetViewFrontReq>(&View())})
        ASSERT_FALSE(View().GetDocument()->ProcessChangeRequest(*request).IsError());
    EXPECT_THAT(bench.Print("transcript"), HasSubstr("SetFrontView"));
    const std::string fromRight = PrintHome();
    // Four undos for the four requests. The view is then from the back where it was from the
    // right, so the same lines lead to another home.
    bench.Play({"undo", "undo", "undo", "undo", "view back", "replay views.txt"});
    EXPECT_NE(PrintHome(), fromRight);
}

TEST_F(NamedViews, NeedAView)
{
    // Made without a view, each of them is turned down when its inputs are checked and isn't
    // carried out.
    for (const SmartPtr<ZOxChangeRequest>& request : std::initializer_list<SmartPtr<ZOxChangeRequest>>{
             MakeCounted<QVxSetViewHomeReq>(), MakeCounted<QVxSetViewFrontReq>(), MakeCounted<QVxSetViewTopReq>(),
             MakeCounted<QVxResetViewFrontReq>()})
        EXPECT_EQ(request->ValidateInputs(View().GetDocument()), JAxResult(MSG_QV_NOT_THERE));
}
} // namespace
