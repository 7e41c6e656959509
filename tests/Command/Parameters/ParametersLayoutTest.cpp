// Where the Parameters dialog has its controls.
#include "Bench.h"
#include "Command/Parameters/EquationParamDlg.h"
#include "Windows/Screen.h"

namespace {

// The first two that lie on each other, by their ids.
std::string FindOverlap(CWnd& dialog)
{
    std::vector<std::pair<int, CRect>> controls;
    // Goes through the dialog's direct children and compares each with those before it, so every
    // pair is looked at once. An empty string means that no two overlap.
    for (HWND control = GetWindow(dialog.m_hWnd, GW_CHILD); control; control = GetWindow(control, GW_HWNDNEXT)) {
        CRect rect;
        GetWindowRect(control, &rect);
        // Hidden controls may share their place with visible ones, so they don't count.
        if (!IsWindowVisible(control))
            continue;
        const int id = GetDlgCtrlID(control);
        for (const auto& [other, place] : controls)
            if (CRect common; common.IntersectRect(rect, place))
                return std::to_string(id) + " and " + std::to_string(other);
        controls.emplace_back(id, rect);
    }
    return {};
}

} // namespace

TEST(ParametersLayout, ControlsStandBesideEachOtherInTheNarrowestWindow)
{
    Bench bench{testing::TempDir()};
    // Far more than the window can give up, so it ends at its smallest width, whatever that is.
    bench.Play({"part", "box 0 0 0  4 3 2", "command ID_PARAMETERS", "put dialog 20 20", "resize -900 0"});
    EXPECT_EQ(FindOverlap(*EquationParamDlg::GetDlg()), "");
    bench.Play({"push IDC_PARAM_COMPACT", "resize -900 0"});
    EXPECT_EQ(FindOverlap(*EquationParamDlg::GetDlg()), "") << "in the compact view";
    // The dialog opens in the compact view it was closed in, so this push leads back to the full
    // one, which is then narrowed too.
    bench.Play({"push IDOK", "command ID_PARAMETERS", "push IDC_PARAM_COMPACT", "resize -900 0"});
    EXPECT_EQ(FindOverlap(*EquationParamDlg::GetDlg()), "") << "after it was closed like that";
    bench.Play({"drawing"});
    EXPECT_EQ(FindOverlap(*EquationParamDlg::GetDlg()), "") << "of a drawing";
}

TEST(ParametersLayout, TheCompactViewIsAlwaysTheNarrowerOne)
{
    Bench bench{testing::TempDir()};
    bench.Play({"part", "box 0 0 0  4 3 2", "command ID_PARAMETERS", "put dialog 20 20"});
    const auto getWidth = [] {
        CRect window;
        EquationParamDlg::GetDlg()->GetWindowRect(&window);
        return window.Width();
    };
    const int full = getWidth();
    bench.Play({"push IDC_PARAM_COMPACT"});
    EXPECT_LT(getWidth(), full);
    bench.Play({"resize 700 0"});
    const int widened = getWidth();
    // The check after the next push means something only if the window is already wider than the
    // full view needs.
    ASSERT_GT(widened, full);
    bench.Play({"push IDC_PARAM_COMPACT"});
    EXPECT_EQ(getWidth(), widened) << "there is room for all columns";
    // Even from a width with room for all columns, the compact view has to become narrower.
    bench.Play({"push IDC_PARAM_COMPACT"});
    EXPECT_LT(getWidth(), widened);
    bench.Play({"push IDC_PARAM_COMPACT"}); // the next dialog opens like this one
}

TEST(ParametersLayout, ASmallScreenNarrowsTheWindowOnlyThere)
{
    Bench bench{testing::TempDir()};
    // Opens the dialog on a screen of the given size, measures it and closes it again, so each
    // call gets a fresh window.
    const auto open = [&](int width, int height) {
        SetScreenSize(width, height);
        bench.Play({"command ID_PARAMETERS"});
        CRect window;
        EquationParamDlg::GetDlg()->GetWindowRect(&window);
        bench.Play({"push IDOK"});
        return window.Width();
    };
    // Read before the first change of the screen size, as the second call needs the real values to
    // put it back.
    const CSize screen(GetSystemMetrics(SM_CXSCREEN), GetSystemMetrics(SM_CYSCREEN));
    bench.Play({"part", "box 0 0 0  4 3 2"});
    const int narrow = open(800, 600);
    // The narrow width from the small screen may not be kept for the next dialog.
    EXPECT_GT(open(screen.cx, screen.cy), narrow);
}

TEST(ParametersLayout, TheOtherViewTakesWhatWasTyped)
{
    Bench bench{testing::TempDir()};
    // No Enter follows the typed text, so switching the view has to take it over: 5 * 3 * 2 = 30.
    bench.Play({"part", "box 0 0 0  4 3 2", "command ID_PARAMETERS", "click cell d0 Equation", "key ctrl A",
                "type 5 cm", "push IDC_PARAM_COMPACT", "push IDC_PARAM_COMPACT"});
    EXPECT_THAT(bench.Print("model"), testing::HasSubstr("volume 30 "));
}

TEST(ParametersLayout, ADrawingLeavesTheFoldersOfPartsAsTheyWere)
{
    Bench bench{testing::TempDir()};
    bench.Play({"part", "box 0 0 0  4 3 2", "command ID_PARAMETERS", "choose IDC_PARAM_ADD Add Numeric", "type A",
                "key Enter"});
    QVxTreeListControl& tree = EquationParamDlg::GetDlg()->GetTree();
    // Collapses the last folder, that of the user parameters, while the part is active.
    tree.ExpandNode(tree.GetFolders().back().node, false);
    bench.Play({"drawing", "choose IDC_PARAM_ADD Add Numeric", "type B", "key Enter"});
    // Sets the drawing's document once more, which makes the dialog fill its tree again. The
    // folder is open in the drawing, while the collapsed state remembered for parts must still
    // hold its key.
    EquationParamDlg::GetDlg()->SetDocument(EquationParamDlg::GetDlg()->GetSceneDoc());
    EXPECT_TRUE(tree.IsNodeExpanded(tree.GetFolders().back().node));
    EXPECT_TRUE(tree.GetCollapsedFolderKeys().contains(ParamTreeFolder::UserParameters));
}
