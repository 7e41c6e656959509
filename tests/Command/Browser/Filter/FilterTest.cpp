/*
 * Works the buttons in the caption of the browser pane with clicks and menu keys and reads the
 * effect from the printed tree or the folder's state, then checks which pane actions are offered.
 */
#include "Bench.h"
#include "Command/Browser/Filter/SupportActions.h"
#include "Hands.h"
#include "QE/DocManager.h"
#include "Util/BrowserFolderUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Browser/BrowserView.h"
#include "ZOUI/Frame/DockableWindowManager.h"
#include "ZOUI/MenuContext.h"

using testing::HasSubstr;
using testing::Not;

TEST(BrowserFilters, AreInTheMenuOfThePane)
{
    Bench bench{testing::TempDir()};
    bench.Play({"part", "box 0 0 0  4 3 2", "browse Box1"});
    QojDockablePane* pane = ZOxDockableWindowManager::GetDockableWindowByInternalName(L"model");
    ASSERT_TRUE(pane);
    CRect place;
    pane->GetClientRect(place);
    const auto choose = [&](int button, int key) { // counted from the right
        // The key has to be waiting before the click, because a modal menu does not return until
        // something is chosen.
        const ModalActions menu{key};
        // A button is taken to be as wide as the caption is high: button 2 begins two such widths
        // from the right edge, and 10 pixels more fall inside it.
        Click(*pane, {place.right - QojDockablePane::kCaptionHeight * button + 10, 10});
    };
    choose(2, 'W');
    EXPECT_THAT(bench.Print("browser"), Not(HasSubstr("Origin")));
    // Choosing W a second time brings the origin back, so the menu item is a toggle.
    choose(2, 'W');
    EXPECT_THAT(bench.Print("browser"), HasSubstr("Origin"));
    choose(2, 'E');
    EXPECT_THAT(bench.Print("browser"), HasSubstr("Box1 (40 mm"));
    choose(2, 'E');

    const ZOxSceneDoc* document = bench.GetApplication().GetActiveDocument();
    const TQuRef<QExEntry> folder = QExDocManager::Of(document->GetTQuDb())->modelStatesFolder;
    const auto isOpen = [&] {
        return QVxBrowserFolderUtil::GetBrowserView(document)->IsExpanded(folder->BuildPaths().front());
    };
    choose(1, 'E');
    EXPECT_TRUE(isOpen());
    choose(1, 'C');
    EXPECT_FALSE(isOpen());
}

TEST(BrowserFilters, OfferWhatProgramsAllow)
{
    QVxBrowserSupportActions actions(L"test");
    const auto isOffered = [&](EDockPaneActions action) {
        QojDockPaneCmdUI ui(action);
        actions.UpdateUI(&ui);
        return ui.m_isEnabled;
    };
    EXPECT_TRUE(isOffered(DockPaneMenu) && !isOffered(DockPaneSearch));
    // An override wins in both directions: it takes away the menu offered by default and adds the
    // search that was not.
    actions.OverrideActionbyAPI(DockPaneMenu, false);
    actions.OverrideActionbyAPI(DockPaneSearch, true);
    EXPECT_TRUE(!isOffered(DockPaneMenu) && isOffered(DockPaneSearch));
}
