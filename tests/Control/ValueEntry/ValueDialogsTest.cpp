// The dialogs around values: the list of parameters, and the edit that a tool shows.
#include "Command/Parameters/ParameterEquationCmd.h"
#include "Control/ValueEntry/SelectParamDlg.h"
#include "Control/ValueEntry/VariableEditDlg.h"
#include "MFC/Menu.h"
#include "ValueBench.h"

namespace {

class SelectParamDlg : public ValueBench
{
protected:
    // The function set by a test refers to local variables that are gone by now, so it must not
    // stay behind.
    ~SelectParamDlg() override { SetModalTurn({}); }

    // Opens the list and works it step by step.
    intptr_t Run(QVxSelectParamDlg& dialog, std::vector<std::function<void(CWnd& window)>> steps)
    {
        // Both `next` and `steps` are used by reference in the function below, which is sound as
        // long as DoModal hasn't returned. Each turn of the dialog takes one step, and false says
        // that none are left.
        size_t next = 0;
        SetModalTurn([&](HWND window) {
            if (next == steps.size())
                return false;
            // The counter moves on before the step runs. Steps handle messages themselves, and a
            // turn that came in between would take the following step, not the same one again.
            steps[next++](*CWnd::FromHandle(window));
            PumpMessages();
            return true;
        });
        return dialog.DoModal();
    }
    // Gives back a step that presses the key later, when its turn comes and the dialog has the
    // focus.
    static std::function<void(CWnd&)> Press(int key)
    {
        return [key](CWnd&) { Key(key); };
    }
    static std::function<void(CWnd&)> ClickRow(int row)
    {
        // The row is looked up when the step runs, since the list has no window before. Its place
        // is relative to the list and is converted to the screen for Click.
        return [row](CWnd& window) {
            auto& list = *dynamic_cast<CListBox*>(window.GetDlgItem(4159));
            CRect place;
            list.GetItemRect(row, &place);
            list.ClientToScreen(&place);
            Click(place.CenterPoint());
        };
    }
};

TEST_F(SelectParamDlg, ChoosesAParameter)
{
    // The list holds Length, length2 and Width in this order, with the first one highlighted. Two
    // steps down thus give Width. If the list doesn't stay open, the first arrow key already ends
    // the dialog with the entry it reaches.
    const struct
    {
        const char* what;
        bool staysOpen;
        std::vector<std::function<void(CWnd&)>> steps;
        std::wstring chosen;
    } cases[] = {
        {"the first one is offered", true, {Press(VK_RETURN)}, L"Length"},
        {"arrow keys go through them", true, {Press(VK_DOWN), Press(VK_DOWN), Press(VK_RETURN)}, L"Width"},
        {"a click chooses", true, {ClickRow(1)}, L"length2"},
        {"also that of the highlighted one", true, {ClickRow(0)}, L"Length"},
        {"the first step chooses", false, {Press(VK_DOWN)}, L"length2"},
        {"left", true, {Press(VK_DOWN), Press(VK_ESCAPE)}, L""},
    };
    for (const auto& [what, staysOpen, steps, chosen] : cases) {
        QVxSelectParamDlg dialog(fragment, frame);
        dialog.SetPosRect({100, 100, 200, 120});
        ASSERT_TRUE(dialog.InitializeParameterList(true, staysOpen));
        // After Escape the result isn't IDOK, and the name is left aside whatever the dialog
        // holds.
        const bool isChosen = Run(dialog, steps) == IDOK;
        EXPECT_EQ(isChosen ? dialog.GetParamName() : std::wstring(), chosen) << what;
    }

    // This lookup finds none of the names, so the three parameters of the fragment all drop out.
    // Initializing reports false for an empty list, and the dialog isn't run.
    const KYxExternalVariableLookupFunctionCtx nothing{[](const std::wstring&, void*) -> KYxReal* { return nullptr; }};
    QVxSelectParamDlg dialog(fragment);
    dialog.SetLookupFnCtx(&nothing);
    EXPECT_FALSE(dialog.InitializeParameterList(true, true));
}

TEST_F(SelectParamDlg, DropsFromItsAnchor)
{
    const int screen = GetSystemMetrics(SM_CYSCREEN);
    // Opens the list at the anchor, measures it in the first step and closes it in the second. The
    // rows are the inner height divided by that of one entry.
    const auto place = [&](const CRect& anchor) {
        QVxSelectParamDlg dialog(fragment, frame);
        dialog.SetPosRect(anchor);
        dialog.InitializeParameterList(true, true);
        CRect window;
        int rows = 0;
        Run(dialog, {[&](CWnd& shown) {
                         shown.GetWindowRect(&window);
                         const auto& list = *dynamic_cast<CListBox*>(shown.GetDlgItem(4159));
                         CRect client;
                         list.GetClientRect(&client);
                         rows = client.Height() / list.GetItemHeight(0);
                     },
                     Press(VK_ESCAPE)});
        return std::pair(window, rows);
    };
    // The list hangs from the lower left corner of the anchor, with a row for each of the three
    // parameters. Near the bottom of the screen it stands on the anchor's upper edge instead.
    EXPECT_EQ(place({100, 100, 200, 120}).first.TopLeft(), CPoint(100, 120));
    EXPECT_EQ(place({100, 100, 200, 120}).second, 3);
    EXPECT_EQ(place({100, screen - 40, 200, screen - 20}).first.bottom, screen - 40) << "no room below";

    // With these there are 3 + 1 + 25 = 29 parameters, more than the 20 rows that are shown at
    // most. The name of 200 letters would make the list wider than the quarter of the screen it
    // may take.
    AddLength(std::wstring(200, L'x'), L"1 mm");
    for (int i = 0; i < 25; ++i)
        AddLength(L"Part" + std::to_wstring(i), L"1 mm");
    const auto [window, rows] = place({100, 100, 200, 120});
    EXPECT_EQ(rows, 20);
    EXPECT_EQ(window.Width(), GetSystemMetrics(SM_CXSCREEN) / 4);
}

TEST_F(SelectParamDlg, PutsTheNameIntoTheEditThatAsks)
{
    QVxRealEditCtrl edit(units, Unit(L"mm"));
    edit.SetFragment(fragment);
    edit.SetValue(CString(L"2*x"));
    Show(edit);
    const auto choose = [&] {
        // Selects the x of 2*x. The chosen name replaces the selection and leaves the rest of the
        // expression alone.
        edit.SetSel(2, 3);
        // Menu and list both run inside SendMessage, so their answers have to be prepared before
        // it. The first turn goes down from Length to length2, the next one confirms.
        GiveAnswer(L"List Parameters");
        int keys = 2;
        SetModalTurn([&](HWND) {
            Key(keys == 2 ? VK_DOWN : VK_RETURN);
            return keys-- > 0;
        });
        edit.SendMessage(WM_CONTEXTMENU, 0, MAKELPARAM(100, 100));
    };
    choose();
    EXPECT_EQ(TextOf(edit), L"2*x") << "nobody answers";
    // The menu entry does nothing until this command is there to handle it; the text is therefore
    // still 2*x for the second try.
    UI().AddCommand(std::make_unique<QVxParameterEquationCmd>(part));
    choose();
    EXPECT_EQ(TextOf(edit), L"2*length2");
    EXPECT_EQ(CWnd::GetFocus(), &edit);
}

class VariableEditDlg : public ValueBench
{
protected:
    // Notes the commands that reach it and returns TRUE, which ends their routing here.
    class Tool : public CCmdTarget
    {
    public:
        BOOL OnCmdMsg(UINT id, int, void*, AFX_CMDHANDLERINFO*) override
        {
            heard.push_back(id);
            return TRUE;
        }
        std::vector<UINT> heard;
    };

    // Relative to the dialog, so that places can be compared wherever the dialog stands on the
    // screen.
    CRect PlaceOf(int control)
    {
        CRect place;
        dialog.GetDlgItem(control)->GetWindowRect(&place);
        dialog.ScreenToClient(&place);
        return place;
    }

    // The dialog is given the tool and both strings and writes what is typed back into `text`.
    // They are declared before it, so they also outlive it.
    Tool tool;
    CString name = L"Offset", text = L"10 mm";
    QVxVariableEditDlg dialog{fragment, name, text, frame, &tool, units, Unit(L"mm")};
};

TEST_F(VariableEditDlg, EditsOneValue)
{
    ASSERT_TRUE(dialog.Create());
    dialog.ShowWindow(SW_SHOW);
    PumpMessages();
    EXPECT_EQ(TextOf(dialog), L"Edit : Offset");
    // No click is needed: the edit has the focus and its text is selected, so this replaces 10 mm.
    // The string outside follows while typing, before anything is confirmed.
    Type(L"Length*2");
    EXPECT_EQ(text, L"Length*2");
    CString tip;
    dialog.GetToolTip().GetText(tip, &dialog.GetValueEdit());
    // Length is 25 mm and held as 2.5, so twice that reads 5 here, without a unit.
    EXPECT_EQ(tip, L"Offset = 5");
    dialog.SetValue(1.25);
    Type(L"7");
    EXPECT_EQ(text, L"7") << "it was selected";
    Key(VK_RETURN);
    // The one command comes from Return; the typing before it sent none. Return also hides the
    // dialog.
    EXPECT_THAT(tool.heard, testing::ElementsAre(24823));
    EXPECT_FALSE(dialog.IsWindowVisible());
}

TEST_F(VariableEditDlg, StretchesSideways)
{
    ASSERT_TRUE(dialog.Create());
    CRect window;
    dialog.GetWindowRect(&window);
    const CRect edit = PlaceOf(4220), button = PlaceOf(1);
    // Both sizes are measured from the first one, so going back to 0 shows that nothing drifts.
    // The edit takes up the whole growth, while the button moves along and keeps its size.
    for (const int growth : {40, 0}) {
        dialog.SetWindowPos(nullptr, 0, 0, window.Width() + growth, window.Height(), SWP_NOMOVE | SWP_NOZORDER);
        EXPECT_EQ(PlaceOf(4220).Width(), edit.Width() + growth);
        EXPECT_EQ(PlaceOf(1).left, button.left + growth);
        EXPECT_EQ(PlaceOf(1).Size(), button.Size());
    }
    MINMAXINFO info;
    dialog.SendMessage(WM_GETMINMAXINFO, 0, reinterpret_cast<LPARAM>(&info));
    // The dialog can't get smaller than it was created, and as its greatest height is the same, it
    // can be stretched in width alone.
    EXPECT_EQ(info.ptMinTrackSize, (POINT{window.Width(), window.Height()}));
    EXPECT_EQ(info.ptMaxTrackSize.y, window.Height());
    for (const UINT command : {SC_RESTORE, SC_MINIMIZE, SC_MAXIMIZE})
        EXPECT_TRUE(dialog.GetSystemMenu()->GetMenuState(command, MF_BYCOMMAND) & MF_GRAYED) << command;
}

} // namespace
