// What this library offers to modules that don't link to it.
#include "Bench.h"
#include "KU/SceneOptions.h"
#include "KU/SelectionSet.h"
#include "QvSrv/Document/EnvironmentInterfaces.h"
#include "VO/SceneView.h"
#include "Windows/Screen.h"
#include "ZOSrv/SceneDoc.h"

namespace {
template <class T> T& Find(const JAxGUID& guid)
{
    T* found = TQu::StaticInterfaceSet().Find<T>(guid);
    if (!found)
        throw std::runtime_error("nobody offers the interface");
    return *found;
}

TEST(Interfaces, DocumentTellsItsColors)
{
    Bench bench;
    bench.Play({"part"});
    ZOxSceneDoc& document = *bench.GetApplication().GetView()->GetDocument();
    const auto* environment =
        TQu::InterfaceSet(document.GetTQuDb()).Find<QOxDocEnvironment>(JAxGuidForQOxDocEnvironment);
    ASSERT_TRUE(environment);
    EXPECT_EQ(environment->GetHighlightColor(document.GetSceneRoot()), document.GetPreSelectionSet()->GetColor());
    EXPECT_EQ(environment->GetHighlightColor({}), JOxColor::notAColor);
}

TEST(Interfaces, ViewShowsItsStateUntilItIsDrawnAnew)
{
    Bench bench;
    bench.Play({"part"});
    VOxSceneView& view = *bench.GetApplication().GetView();
    const auto look = [&] {
        view.UpdateWindow();
        return GetScreenImage().pixels;
    };
    auto& util = Find<QOxEnvironmentUtil>(JAxGuidForQOxEnvironmentUtil);
    const auto plain = look();
    for (const int state : {0, 3}) {
        util.DrawViewStateText(state);
        EXPECT_EQ(look(), plain);
    }
    util.DrawViewStateText(QOxEnvironmentUtil::ViewIsIncomplete);
    const auto incomplete = look();
    EXPECT_NE(incomplete, plain);
    util.DrawViewStateText(QOxEnvironmentUtil::ViewIsComplete);
    EXPECT_NE(look(), incomplete);
    view.InvalidateView(ZOX_UPDATE_SCENE, false);
    EXPECT_EQ(look(), plain);
}

TEST(Interfaces, GroundPlaneCanBeEditedForOthers)
{
    Bench bench;
    bench.Play({"part"});
    auto& util = Find<QOxGroundPlaneUtil>(JAxGuidForQOxGroundPlaneUtil);
    GroundPlaneSetting settings = KUxSceneOptions().groundPlane;
    for (const int button : {IDOK, IDCANCEL}) {
        const ModalTurn before = SetModalTurn([&](HWND window) {
            SetWindowText(GetDlgItem(window, 15107), L"7");
            SendMessage(GetDlgItem(window, button), BM_CLICK, 0, 0);
            return true;
        });
        EXPECT_EQ(util.EditGroundPlaneSettings(settings, nullptr), button == IDOK);
        SetModalTurn(before);
        EXPECT_EQ(settings.majorPerLines, 7);
    }
}
} // namespace
