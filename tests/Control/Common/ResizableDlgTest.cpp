// Dialogs whose controls follow their size, and the pages of their tab controls.
#include "Control/Common/ResizableDlg.h"
#include "Control/Common/ResizableTabCtrl.h"
#include "Hands.h"
#include "JAx/PrefReg.h"
#include "MFC/ComboBox.h"
#include "Windows/Controls/ControlClasses.h"
#include "Windows/Drawing/SystemColors.h"
#include "Workbench.h"
#include "ZOSrv/Preferences/Reg.h"

namespace {

constexpr UINT kBox = 5, kNotes = 6, kField = 7;

// A box that stretches, above a divider; notes below it that do, too. As a page it has one field.
class Dialog : public QVxResizableDlg
{
public:
    // The resource number is 0 because Create builds the template itself.
    explicit Dialog(bool hasFixedHeight = false) : QVxResizableDlg(0, nullptr, nullptr, hasFixedHeight)
    {
        m_registryName = L"Test";
    }

    bool isMeasured = true; // knows its smallest size
    bool hasMore = true;    // has the button for the lower part
    int number = 1;         // must be 1 to 5
    WindowSavedPosOption savedPlace = SavesPosition;

    // Ignores the resource number and describes the dialog in memory. One class serves as dialog
    // and as page: a tab control as parent makes it a child window with one field, and other
    // parents get the popup with box, divider and notes.
    BOOL Create(UINT, CWnd* parent) override
    {
        DialogTemplate description;
        description.caption = L"Caption";
        const bool isPage = dynamic_cast<CTabCtrl*>(parent);
        description.style = isPage ? WS_CHILD : WS_POPUP | WS_CAPTION | WS_THICKFRAME | WS_VISIBLE;
        description.cx = 120;
        description.cy = 100;
        const DWORD style = WS_CHILD | WS_VISIBLE | WS_TABSTOP;
        if (isPage)
            description.controls = {{WC_EDIT, L"", kField, style, 0, 5, 5, 80, 12}};
        else
            description.controls = {{WC_COMBOBOX, L"", kBox, style | CBS_DROPDOWN, 0, 5, 5, 80, 60},
                                    {WC_STATIC, L"", kDivider, WS_CHILD, 0, 0, 40, 120, 1},
                                    {WC_EDIT, L"", kNotes, style, 0, 5, 45, 80, 50}};
        if (!isPage && hasMore)
            description.controls.push_back({WC_BUTTON, L"More", kMoreLessButton, style, 0, 90, 5, 25, 12});
        return CreateIndirect(description, parent);
    }
    BOOL OnInitDialog() override
    {
        // No control has the number 999, so the map must cope with an entry that finds nothing.
        // The 100 in the third place lets the width follow and the one in the fourth the height:
        // 30 more each way gives the box 30 in width and the notes 30 in both. The row of zeros
        // ends the map.
        static constexpr Control kControls[] = {
            {kBox, 0, 0, 100, 0}, {999, 0, 0, 100, 0}, {kNotes, 0, 0, 100, 100}, {0, 0, 0, 0, 0}};
        // The divider has to be known before the base class sets up the dialog, while the control
        // map is registered after that.
        if (isMeasured)
            EnableMinSizeCheck(kDivider, true);
        const BOOL result = QVxResizableDlg::OnInitDialog();
        RegisterControlMap(kControls);
        return result;
    }

    // No control is read here; tests set the number directly. MFC reports a number outside 1 to 5
    // only when data is saved, so opening the dialog with a wrong one shows no message.
    void DoDataExchange(CDataExchange* exchange) override { DDV_MinMaxInt(exchange, number, 1, 5); }
    WindowSavedPosOption GetWindowSavedPosOptions() const override { return savedPlace; }
    void ForgetName() { m_registryName.clear(); }

    CRect Place() const
    {
        CRect rect;
        GetWindowRect(&rect);
        return rect;
    }
    CSize Size() const { return Place().Size(); }
    CSize SizeOf(UINT id) const
    {
        CRect rect;
        GetDlgItem(int(id))->GetWindowRect(&rect);
        return rect.Size();
    }
    // Changes the height by the same amount as the width; a negative number shrinks both.
    void Widen(int by) { MoveWindow(CRect(Place().TopLeft(), Size() + CSize(by, by))); }

    // Writes under the name that the constructor puts into m_registryName, so a Dialog created
    // afterwards finds the value.
    static void Keep(const wchar_t* name, const wchar_t* value) // null: there is none
    {
        const HKEY key = GetRegistryKey(L"Test");
        if (value)
            ZOxReg::Write(key, name, value);
        else
            JAxPref_Reg::DeleteValue(key, name);
        JAxPref_Reg::CloseKey(key);
    }
};

class ResizableDialog : public Workbench
{
};

TEST_F(ResizableDialog, BoxesKeepTheirTextAndWhatIsSelectedOfIt)
{
    Dialog dialog;
    dialog.hasMore = false;
    ASSERT_TRUE(dialog.Create(0, frame));
    auto* box = dynamic_cast<CComboBox*>(dialog.GetDlgItem(kBox));
    // This entry begins with the text set below, so a box that completed its text from the list
    // while being resized would show it.
    box->AddString(L"12 mm wide");
    box->SetWindowText(L"12 mm");
    box->SetEditSel(1, 3);
    const CSize size = dialog.SizeOf(kBox), notes = dialog.SizeOf(kNotes);
    dialog.Widen(30);
    EXPECT_EQ(dialog.SizeOf(kBox).cx, size.cx + 30);
    EXPECT_EQ(dialog.SizeOf(kNotes), notes + CSize(30, 30));
    CString text;
    box->GetWindowText(text);
    EXPECT_EQ(text, L"12 mm");
    // The selection comes back as one number with the start, 1, in the low word and the end, 3, in
    // the high word.
    EXPECT_EQ(box->GetEditSel(), DWORD(MAKELPARAM(1, 3)));
}

TEST_F(ResizableDialog, RefusesWhatIsWrongWithOneMessage)
{
    Dialog dialog;
    dialog.Create(0, frame);
    dialog.number = 6;
    // The answer must be ready before the command is sent, because SendMessage doesn't return
    // until the message box is closed.
    GiveAnswer(L"OK");
    dialog.SendMessage(WM_COMMAND, IDOK);
    EXPECT_EQ(TakeQuestions().size(), 1u);
    EXPECT_TRUE(dialog.IsWindowVisible());
    dialog.number = 5;
    dialog.SendMessage(WM_COMMAND, IDOK);
    EXPECT_FALSE(dialog.IsWindowVisible());
}

TEST_F(ResizableDialog, ControlsFollowTheSizeThatTheFrameworkKeeps)
{
    // Opens a dialog, notes the size of its notes, changes the dialog's size and destroys it. The
    // returned size is the one before the change, so it shows what the preceding call left behind.
    const auto open = [&](int widerBy) {
        Dialog dialog;
        dialog.hasMore = false;
        dialog.savedPlace = Dialog::SavesPositionAndSize;
        dialog.ForgetName();
        dialog.Create(0, frame);
        const CSize size = dialog.SizeOf(kNotes);
        dialog.Widen(widerBy);
        dialog.DestroyWindow();
        return size;
    };
    const CSize first = open(30);
    // The first dialog ends 30 larger, which is where the second starts. That one shrinks by 20,
    // so the third starts 30 - 20 = 10 above the first.
    EXPECT_EQ(open(-20), first + CSize(30, 30));
    EXPECT_EQ(open(0), first + CSize(10, 10));
}

TEST_F(ResizableDialog, ComesBackInTheFormThatIsKept)
{
    CSize whole;
    {
        Dialog first;
        first.hasMore = false;
        first.Create(0, frame);
        whole = first.Size();
    }
    // The last two numbers of the kept size are the width and the height. With only three numbers
    // the kept form doesn't count either: even TRUE then opens just the upper part, in the usual
    // width.
    const struct
    {
        const wchar_t *form, *size;
        bool isExpanded;
        CSize expected; // the height 0: only the upper part
    } cases[] = {
        {nullptr, nullptr, false, {whole.cx, 0}},         {L"TRUE", nullptr, true, whole},
        {L"TRUE", L"10, 20, 300, 290", true, {300, 290}}, {L"FALSE", L"10, 20, 300, 170", false, {300, 170}},
        {L"TRUE", L"10, 20, 300", false, {whole.cx, 0}},  {L"FALSE", L"10, 20, 300", false, {whole.cx, 0}},
    };
    for (const bool isMeasured : {true, false})
        for (const auto& each : cases) {
            const auto& [form, size, isExpanded, expected] = each;
            SCOPED_TRACE(testing::Message() << &each - cases << (isMeasured ? " measured" : ""));
            // Null deletes the value, so nothing from the case before is left over.
            Dialog::Keep(L"DlgExpanded", form);
            Dialog::Keep(L"DlgSize", size);
            Dialog dialog;
            dialog.isMeasured = isMeasured;
            dialog.Create(0, frame);
            CRect divider;
            dialog.GetDlgItem(Dialog::kDivider)->GetWindowRect(&divider);
            EXPECT_EQ(dialog.IsExpanded() != 0, isExpanded);
            // A height of 0 stands for the distance from the dialog's upper edge, caption
            // included, to the divider.
            EXPECT_EQ(dialog.Size(), CSize(expected.cx, expected.cy ? expected.cy : divider.top - dialog.Place().top));
            // The rest is for dialogs that opened with only the upper part and without a kept
            // size. For these the button must bring back the whole height, measured at the start
            // from a dialog without the button.
            if (isExpanded || expected.cy)
                continue;
            dialog.SetWindowPos(nullptr, 50, 60, 0, 0, SWP_NOSIZE | SWP_NOZORDER);
            dialog.SendDlgItemMessage(Dialog::kMoreLessButton, BM_CLICK);
            EXPECT_EQ(dialog.Place(), CRect(CPoint(50, 60), whole)) << "it stays where it is";
        }
}

TEST_F(ResizableDialog, GetsNoSmallerThanItsFormNeeds)
{
    // Asks the dialog as Windows does before a resize, and returns the smallest size and the
    // greatest height.
    const auto limits = [](Dialog& dialog) {
        MINMAXINFO info{};
        dialog.SendMessage(WM_GETMINMAXINFO, 0, LPARAM(&info));
        return std::pair(CSize(info.ptMinTrackSize.x, info.ptMinTrackSize.y), int(info.ptMaxTrackSize.y));
    };
    for (const bool isFixed : {false, true}) {
        // Both rounds start with the lower part shown, so the first click hides it and the second
        // brings it back.
        Dialog::Keep(L"DlgExpanded", L"TRUE");
        Dialog dialog(isFixed);
        dialog.Create(0, frame);
        const CSize whole = dialog.Size();
        dialog.Widen(40);
        // The smallest size stays the one the dialog was created with, although it is 40 larger by
        // now.
        EXPECT_EQ(limits(dialog), std::pair(whole, GetSystemMetrics(SM_CYMAXTRACK)));
        dialog.SendDlgItemMessage(Dialog::kMoreLessButton, BM_CLICK);
        const auto [smallest, highest] = limits(dialog);
        EXPECT_EQ(smallest.cx, whole.cx);
        EXPECT_LT(smallest.cy, whole.cy);
        // With a fixed height and only the upper part, the smallest and greatest height are the
        // same, so only the width can change.
        EXPECT_EQ(highest, isFixed ? smallest.cy : GetSystemMetrics(SM_CYMAXTRACK));
        // The extra 40 in height stay with the upper part unless its height is fixed. In both
        // cases they are back once the lower part is shown again.
        EXPECT_EQ(dialog.Size(), CSize(whole.cx + 40, smallest.cy + (isFixed ? 0 : 40)));
        dialog.SendDlgItemMessage(Dialog::kMoreLessButton, BM_CLICK);
        EXPECT_EQ(dialog.Size(), whole + CSize(40, 40));
    }
}

// --- Pages -----------------------------------------------------------------------------------------------------------

TEST_F(ResizableDialog, CtrlTabGoesThroughThePagesAndBackToTheirFields)
{
    Dialog dialog;
    dialog.hasMore = false;
    QVxResizableTabCtrl tabs;
    // Locals are destroyed in reverse order: the pages first, then the tab control, then the
    // dialog that holds it.
    Dialog pages[3];
    ASSERT_TRUE(dialog.Create(0, frame));
    tabs.Create(WS_CHILD | WS_VISIBLE | WS_TABSTOP, {10, 10, 210, 130}, &dialog, 50);
    // The dialog's own box lies in the same corner and would otherwise get in the way of clicks on
    // the tabs.
    tabs.BringWindowToTop();
    // A missing page is refused and takes no number, so the first real page still becomes 0.
    EXPECT_EQ(tabs.AddPage(nullptr, 0, L""), -1);
    for (int i = 0; i < 3; ++i)
        ASSERT_EQ(tabs.AddPage(&pages[i], 0, i ? L"Title" : nullptr), i);

    CRect tab, page;
    tabs.GetItemRect(0, &tab);
    pages[0].GetWindowRect(&page);
    tabs.ScreenToClient(&page);
    // The tab control is 200 by 120. A margin of 4 on the left and right leaves 192 for the page;
    // in height the row of tabs and 12 more are taken off.
    EXPECT_EQ(page, CRect(CPoint(4, 4 + tab.Height()), CSize(192, 108 - tab.Height())));
    for (CWnd* child = pages[0].GetWindow(GW_CHILD); child; child = child->GetWindow(GW_HWNDNEXT))
        EXPECT_EQ(child->IsWindowVisible() != 0, child->GetDlgCtrlID() == int(kField)) << "a page has no gripper";

    // Presses Tab while the given keys are held and returns the page that is selected then. On the
    // way it checks that this page is the only one visible and that its field has the focus.
    const auto go = [&](std::initializer_list<int> held) {
        for (const int key : held)
            Input::KeyDown(key);
        Press({VK_TAB});
        for (const int key : held)
            Input::KeyUp(key);
        std::vector<int> visible;
        for (int i = 0; i < 3; ++i)
            if (pages[i].IsWindowVisible())
                visible.push_back(i);
        EXPECT_EQ(visible, std::vector{tabs.GetCurSel()});
        EXPECT_EQ(CWnd::GetFocus(), pages[tabs.GetCurSel()].GetDlgItem(kField));
        return tabs.GetCurSel();
    };
    // The keys go to the focused window, so the walk has to start in a field of the first page.
    pages[0].GetDlgItem(kField)->SetFocus();
    EXPECT_EQ(go({VK_CONTROL}), 1);
    EXPECT_EQ(go({VK_CONTROL}), 2);
    EXPECT_EQ(go({VK_CONTROL}), 0);
    // Backwards from page 0 wraps around to the last one, as forwards from page 2 led to 0.
    EXPECT_EQ(go({VK_CONTROL, VK_SHIFT}), 2);
    tabs.GetItemRect(1, &tab);
    Click(tabs, tab.CenterPoint());
    EXPECT_TRUE(pages[1].IsWindowVisible());
    EXPECT_FALSE(pages[2].IsWindowVisible());
    EXPECT_EQ(CWnd::GetFocus(), pages[1].GetDlgItem(kField));
    // Page 0 is hidden at this point, yet must get its new width at once: 300 less the two margins
    // of 4.
    tabs.MoveWindow(10, 10, 300, 200);
    pages[0].GetWindowRect(&page);
    EXPECT_EQ(page.Width(), 292) << "also those that aren't shown";
    // The focus is in the field of page 1, so the key reaches the page first and has to be passed
    // on to the dialog.
    Press({VK_ESCAPE});
    EXPECT_FALSE(dialog.IsWindowVisible()) << "not only the page";
}

} // namespace
