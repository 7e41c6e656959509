// The base of the modeling dialogs.
#include "WJ/Dialog.h"

#include "MFC/Edit.h"
#include "Windows/Controls/ControlClasses.h"
#include "Windows/Drawing/SystemColors.h"
#include "Workbench.h"

namespace {

// Hears the dialog's reports and keeps their ids in the order in which they come.
class Owner : public CCmdTarget
{
public:
    BOOL OnCmdMsg(UINT id, int code, void*, AFX_CMDHANDLERINFO*) override
    {
        EXPECT_EQ(code, CN_RELAYED_EVENT);
        heard.push_back(id);
        return TRUE;
    }
    std::vector<UINT> heard;
};

// An edit 5 above a divider 6, an edit 7 below it, and OK.
class Dialog : public QVxDialog
{
public:
    using QVxDialog::QVxDialog;

    // Builds the template in memory, so no resource is needed. Tab follows the order of the
    // controls from 5 to 7, as the divider has no tab stop. The divider isn't visible either; it
    // just marks where the dialog folds.
    BOOL Create(CWnd* parent)
    {
        m_templateId = 77;
        DialogTemplate description;
        description.caption = L"Dialog";
        description.style = windowStyle;
        description.cx = 100;
        description.cy = 80;
        const DWORD style = WS_CHILD | WS_VISIBLE | WS_TABSTOP;
        description.controls = {{WC_EDIT, L"", 5, style, 0, 5, 5, 80, 12},
                                {WC_STATIC, L"", 6, WS_CHILD, 0, 0, 40, 80, 1},
                                {WC_EDIT, L"", 7, style, 0, 5, 45, 80, 12},
                                {WC_BUTTON, L"&Go", IDOK, style | BS_DEFPUSHBUTTON, 0, 5, 62, 80, 12}};
        return CreateIndirect(description, parent);
    }

    std::vector<std::pair<UINT, UINT>> focusChanges;
    int savedPlace = SavesPosition;
    // This and savedPlace must be set before the window is created or closed, as they are read
    // then.
    DWORD windowStyle = WS_POPUP | WS_CAPTION | WS_VISIBLE;

protected:
    std::span<const QVxDialogContextualCommandPair> GetContextualCommands() const override
    {
        // The array is static because the span that is returned merely points to it.
        static constexpr QVxDialogContextualCommandPair commands[] = {{IDOK, ZOX_CONTEXTUAL_OK, true, IDOK}};
        return commands;
    }
    void OnActiveControlChange(UINT oldId, UINT newId) override { focusChanges.emplace_back(oldId, newId); }
    WindowSavedPosOption GetWindowSavedPosOptions() const override { return WindowSavedPosOption(savedPlace); }
};

class ModelingDialog : public Workbench
{
protected:
    Owner owner;
    Dialog dialog{0, &owner};
};

TEST_F(ModelingDialog, TellsItsOwnerWhatTheUserDoes)
{
    ASSERT_TRUE(dialog.Create(frame));
    PumpMessages();
    Input::KeyDown(VK_TAB);
    Input::KeyUp(VK_TAB);
    PumpMessages();
    // The focus leaves the dialog altogether. That is no change between its controls, so two pairs
    // are expected and 7 stays the active control.
    view->SetFocus();
    PumpMessages();
    EXPECT_THAT(dialog.focusChanges, testing::ElementsAre(std::pair(0u, 5u), std::pair(5u, 7u)));
    EXPECT_EQ(dialog.GetActiveCtrlID(), 7u) << "it had the focus last";

    // The focus must be back in the dialog, or Escape would go to the view.
    dialog.GetDlgItem(5)->SetFocus();
    Input::KeyDown(VK_ESCAPE);
    Input::KeyUp(VK_ESCAPE);
    PumpMessages();
    EXPECT_THAT(owner.heard, testing::ElementsAre(DIALOG_CANCELLED));
    EXPECT_FALSE(dialog.IsWindowVisible());
}

TEST_F(ModelingDialog, LetsContextualCommandsPressItsButtons)
{
    ASSERT_TRUE(dialog.Create(frame));
    ZOxContextualCommands& commands = ZOxContextualCommands::Get();
    EXPECT_TRUE(commands.IsContextualCommandAvailable(ZOX_CONTEXTUAL_OK));
    EXPECT_FALSE(commands.IsContextualCommandAvailable(ZOX_CONTEXTUAL_APPLY));
    // The command is available just as long as its button can be pressed, so it follows the state
    // of the button at once.
    dialog.GetDlgItem(IDOK)->EnableWindow(FALSE);
    EXPECT_FALSE(commands.IsContextualCommandAvailable(ZOX_CONTEXTUAL_OK));
    dialog.GetDlgItem(IDOK)->EnableWindow(TRUE);
    EXPECT_TRUE(commands.Execute(ZOX_CONTEXTUAL_OK));
    EXPECT_THAT(owner.heard, testing::ElementsAre(DIALOG_CONFIRMED));
    EXPECT_FALSE(commands.IsContextualCommandAvailable(ZOX_CONTEXTUAL_OK)) << "it is closed";
}

TEST_F(ModelingDialog, ComesBackWhereItWas)
{
    // Opens a dialog, notes where it came up, moves it if asked to and closes it. The place
    // returned is the one before the move, so each call shows what the calls before it have left
    // behind.
    const auto open = [&](int savedPlace, CRect moveTo) {
        Dialog next(0, nullptr);
        next.savedPlace = savedPlace;
        next.Create(frame);
        CRect place;
        next.GetWindowRect(&place);
        if (!moveTo.IsRectEmpty())
            next.MoveWindow(moveTo);
        next.DestroyWindow();
        return place;
    };
    // The saved place is now (30, 40). The next dialog ignores it and doesn't overwrite it either,
    // for the third one still comes up there. That one restores the position alone and keeps its
    // own size. The fourth takes position and size from the third, and is then moved off the
    // screen.
    const CRect first = open(ZOxDialog::SavesPosition, {30, 40, 230, 180});
    EXPECT_EQ(open(ZOxDialog::SavesNothing, {}), first);
    EXPECT_EQ(open(ZOxDialog::SavesPosition, {300, 40, 500, 180}), CRect(CPoint(30, 40), first.Size()));
    EXPECT_EQ(open(ZOxDialog::SavesPositionAndSize, {-90, 5000, 110, 5140}), CRect(300, 40, 500, 180));
    const CRect last = open(ZOxDialog::SavesPositionAndSize, {});
    // The saved place began at -90 and lay far below the screen, so the dialog is pushed back to
    // the left and lower borders.
    EXPECT_EQ(last.left, 0) << "all of it is on the screen";
    EXPECT_EQ(last.bottom, GetSystemMetrics(SM_CYSCREEN));

    Dialog page(0, nullptr);
    // A child window has the same template id as the dialogs before, yet it must not take over the
    // place they saved.
    page.windowStyle = WS_CHILD;
    page.Create(frame);
    CRect place;
    page.GetWindowRect(&place);
    frame->ScreenToClient(&place);
    EXPECT_EQ(place.TopLeft(), CPoint(0, 0)) << "a page stands where its parent puts it";
}

TEST_F(ModelingDialog, FoldsWhatIsBelowItsDivider)
{
    ASSERT_TRUE(dialog.Create(frame));
    CRect whole, divider, now;
    dialog.GetWindowRect(&whole);
    dialog.GetDlgItem(6)->GetWindowRect(&divider);
    // The window now ends where the divider begins, while its other three sides stay. All
    // rectangles are in screen coordinates and can be compared directly.
    dialog.ExpandDialog(6, FALSE);
    dialog.GetWindowRect(&now);
    EXPECT_EQ(now, CRect(whole.left, whole.top, whole.right, divider.top));
    // No divider is named here, so the dialog must remember the one it was folded at, and its full
    // height as well.
    dialog.OnMoreLess();
    dialog.GetWindowRect(&now);
    EXPECT_EQ(now, whole);
    EXPECT_TRUE(dialog.IsExpanded());
}

} // namespace
