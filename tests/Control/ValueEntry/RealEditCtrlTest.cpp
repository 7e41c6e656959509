// The value edit of dialogs: what the user types, sees and chooses from its menu.
#include "Control/ValueEntry/IntEditCtrl.h"
#include "MFC/DC.h"
#include "MFC/Menu.h"
#include "QvSrv/Dimension/DimFormatOverrideReq.h"
#include "QvSrv/Dimension/ModifyToleranceReq.h"
#include "ValueBench.h"
#include "Windows/Question.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Preferences/Reg.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Uia.h"

#include <ranges>

namespace {

// Read once by the library.
[[maybe_unused]] const int s_hasAssistivePrograms = setenv("MRVQ_UIA_SUPPORT", "1", true);

// Hears what an edit tells.
class Listener : public CCmdTarget
{
public:
    // MFC passes asksOnly when it wants to know whether a command has a handler, for instance to
    // enable a menu entry. The answer is yes, and nothing is written down because nothing has
    // happened.
    BOOL OnCmdMsg(UINT id, int, void* data, AFX_CMDHANDLERINFO* asksOnly) override
    {
        if (asksOnly)
            return TRUE;
        heard.push_back(id);
        // data may be read as a QVxValueTextChange only for this id. What is written into state
        // goes back to the edit, which takes it over as its own.
        if (id == RVEC_TEXT_CHANGED && refuses)
            static_cast<QVxValueTextChange*>(data)->state = QVxRealEditCtrlBase::Invalid;
        return TRUE;
    }

    std::vector<UINT> heard;
    bool refuses = false;
};

class RealEditCtrl : public ValueBench
{
protected:
    // Sends the frame the message with which an edit asks its parent for colors, and reads what
    // was put into the device context. The edit needs its window for this, so Show has to come
    // first.
    COLORREF TextColor()
    {
        CDC dc;
        dc.CreateCompatibleDC(nullptr);
        frame->SendMessage(WM_CTLCOLOREDIT, WPARAM(dc.m_hDC), LPARAM(edit.m_hWnd));
        return dc.GetTextColor();
    }
    // Chooses an entry of the edit's menu; without one, only looks.
    std::vector<std::wstring> OpenMenu(const wchar_t* entry = L"Cancel")
    {
        // The menu is modal, so the answer has to be there before the click.
        GiveAnswer(entry);
        CRect button;
        edit.GetWindowRect(&button);
        Click({button.right - 8, button.CenterPoint().y});
        const std::vector<Question> asked = TakeQuestions();
        return asked.empty() ? std::vector<std::wstring>() : asked[0].choices;
    }

    CString name = L"Depth", text = L"12 mm";
    // The edit stays bound to text: it starts with what is in there and writes back what is typed.
    // So text is declared before it and outlives it. Depth and Value at the end name the list of
    // recent values in ZOxReg.
    QVxRealEditCtrl edit{fragment, name, text, units, Unit(L"mm"), QVxRealEditCtrlBase::Length, 0, L"Depth", L"Value"};
};

TEST_F(RealEditCtrl, FollowsWhatIsTyped)
{
    Show(edit);
    EXPECT_EQ(TextOf(edit), L"12 mm");
    edit.SetSel(0, -1);
    Type(L"Length*");
    EXPECT_EQ(edit.GetCtrlState(), QVxRealEditCtrlBase::Invalid);
    EXPECT_EQ(TextColor(), RGB(255, 0, 0));
    Type(L"2");
    EXPECT_EQ(edit.GetCtrlState(), QVxRealEditCtrlBase::Valid);
    EXPECT_EQ(TextColor(), RGB(0, 0, 0));
    EXPECT_EQ(text, L"Length*2") << "the caller's text";
    double value = 0;
    EXPECT_TRUE(edit.GetValueAsReal(value));
    // Length is 25 mm, so twice that is 50 mm, or 5 in the unit of the code.
    EXPECT_DOUBLE_EQ(value, 5);

    edit.SetValue(CString(L"50 deg"));
    EXPECT_EQ(edit.GetCtrlState(), QVxRealEditCtrlBase::Invalid);
    EXPECT_FALSE(edit.GetValueAsReal(value)) << "an angle is no length";

    edit.SetValue(CString());
    EXPECT_EQ(edit.GetCtrlState(), QVxRealEditCtrlBase::Invalid);
    // From now on an empty text stands for 0.7; blanks count as empty.
    edit.SetAllowEmptyValue(true, 0.7);
    edit.SetValue(CString(L"  "));
    EXPECT_EQ(edit.GetCtrlState(), QVxRealEditCtrlBase::Valid);
    EXPECT_TRUE(edit.GetValueAsReal(value));
    EXPECT_DOUBLE_EQ(value, 0.7);
}

TEST_F(RealEditCtrl, ShowsItsArrowsWhereverItComesToTheFront)
{
    constexpr UINT kSpinId = 3417;
    QVxRealEditCtrl stepped{units, Unit(L"mm"), QVxRealEditCtrlBase::Length, kSpinId};
    Show(stepped);
    CWnd* const arrows = frame->GetDlgItem(kSpinId);
    CRect area;
    arrows->GetClientRect(&area);
    CDC* const dc = arrows->GetDC();
    // The corner shows the background. One row whose middle pixel has another color is enough to
    // show that an arrow was painted.
    const auto isDrawn = [&](int y) { return dc->GetPixel(area.CenterPoint().x, y) != dc->GetPixel(0, 0); };
    const auto rows = std::views::iota(0, area.Height());
    EXPECT_TRUE(std::ranges::any_of(rows, isDrawn));
    arrows->ReleaseDC(dc);
}

TEST_F(RealEditCtrl, RepeatsWhatWasTypedWhileARecordingRan)
{
    Show(edit);
    ZOxUia::Get()->StartRecording();
    edit.SetSel(0, -1);
    Type(L"15 mm");
    const std::vector<ZOxUia::Action> actions = ZOxUia::Get()->StopRecording();
    // Brings in another text, so that 15 mm at the end can only come from the replay.
    edit.SetValue(CString(L"1 mm"));
    EXPECT_TRUE(ZOxUia::Get()->Replay(actions));
    EXPECT_EQ(TextOf(edit), L"15 mm");
}

TEST_F(RealEditCtrl, AsksItsTargetAboutEveryText)
{
    Listener listener;
    Show(edit);
    edit.SetNotifyTarget(&listener);
    listener.refuses = true;
    edit.SetValue(CString(L"5 mm"));
    EXPECT_EQ(edit.GetCtrlState(), QVxRealEditCtrlBase::Invalid);
    edit.SetDisplayText(L"*Varies*", false);
    EXPECT_THAT(listener.heard, testing::ElementsAre(RVEC_TEXT_CHANGED)) << "a display text is no value";
    listener.heard.clear();
    {
        // The inner block ends the edit's life while the listener is still there to hear of it.
        QVxRealEditCtrl gone(units, Unit(L"mm"));
        gone.SetNotifyTarget(&listener);
    }
    EXPECT_THAT(listener.heard, testing::ElementsAre(RVEC_DESTROYED));
    // listener is a local and goes before the fixture's edit, which would otherwise tell a dead
    // target about its end.
    edit.SetNotifyTarget(nullptr);
}

TEST_F(RealEditCtrl, HidesItsValueBehindADisplayText)
{
    Show(edit);
    edit.SetDisplayText(L"*Varies*", true);
    EXPECT_TRUE(edit.FullySelected());
    EXPECT_EQ(edit.GetValueText(), L"12 mm");
    EXPECT_EQ(edit.GetToolTipText(), L"Depth = *Varies*");
    EXPECT_EQ(TextColor(), RGB(0, 0, 0));
    edit.ClearDisplayText(false);
    EXPECT_EQ(TextOf(edit), L"12 mm");

    edit.SetDisplayText(L"*Varies*", true);
    // The display text is fully selected, so the typing replaces it and becomes the value.
    // ClearDisplayText then has nothing left to bring back.
    Type(L"7 mm");
    EXPECT_EQ(edit.GetValueText(), L"7 mm") << "typed over";
    edit.ClearDisplayText(false);
    EXPECT_EQ(TextOf(edit), L"7 mm");
}

TEST_F(RealEditCtrl, ShowsFullExpressionsWhereTheDocumentDoes)
{
    edit.SetParameter(width);
    units->SetParameterDisplay(KYxUnitManager::Expression);
    Show(edit);
    EXPECT_EQ(TextOf(edit), L"Width=12 mm");
    EXPECT_EQ(edit.GetCtrlState(), QVxRealEditCtrlBase::Valid);
    // A text that begins with = gets the name in front, one that has the name already is left as
    // typed, and an empty one stays empty.
    const std::pair<const wchar_t*, const wchar_t*> cases[] = {
        {L"=5", L"Width=5"}, {L"Width = 5", L"Width = 5"}, {L"", L""}};
    for (const auto& [set, shown] : cases) {
        edit.SetWindowText(set);
        EXPECT_EQ(TextOf(edit), shown);
    }
}

TEST_F(RealEditCtrl, HasAMenu)
{
    using testing::ElementsAre;
    Listener listener;
    edit.SetNotifyTarget(&listener);
    edit.SetAllowCopyPaste(true);
    Show(edit);
    EXPECT_THAT(OpenMenu(), ElementsAre(L"Measure", L"Show Dimensions", L"List Parameters"))
        << "nothing to copy or paste, and no command makes parameters";
    EXPECT_THAT(listener.heard, ElementsAre(RVEC_MENU_CLOSED));

    listener.heard.clear();
    // Choosing a command tells the target that command in place of RVEC_MENU_CLOSED.
    OpenMenu(L"Measure");
    EXPECT_EQ(QVxRealEditCtrl::m_sSendRVECData.kind, QVxRealEditCtrlBase::Length);
    OpenMenu(L"Show Dimensions");
    EXPECT_THAT(listener.heard, ElementsAre(RVEC_MEASURE, RVEC_SHOW_DIMENSIONS));

    edit.SelectFully();
    OpenMenu(L"Copy");
    edit.SetSel(0, 0);
    OpenMenu(L"Paste");
    EXPECT_EQ(TextOf(edit), L"12 mm12 mm");
    edit.SetOptionalParam(L"As before", L"3 mm");
    OpenMenu(L"As before");
    EXPECT_EQ(TextOf(edit), L"3 mm");

    edit.SetNotifyTarget(nullptr);
    EXPECT_THAT(OpenMenu(), ElementsAre(L"Paste", L"List Parameters", L"As before"))
        << "nobody measures or shows dimensions";
    edit.SetReadOnly();
    EXPECT_TRUE(OpenMenu().empty()) << "its button is dead";
}

// A dialog that offers recent values of its own.
class Owner : public CWnd
{
    DECLARE_MESSAGE_MAP()

public:
    std::vector<std::wstring> values;

private:
    // The edit asks its owner for values with this notification. The header is the first part of
    // the larger structure, so the cast leads to the list to fill in; a result other than 0 says
    // that there are values.
    void OnRecentValues(NMHDR* header, LRESULT* result)
    {
        reinterpret_cast<NM_QVMRUVALUEINFO*>(header)->values = values;
        *result = !values.empty();
    }
};
BEGIN_MESSAGE_MAP(Owner, CWnd)
ON_NOTIFY_RANGE(RVECN_RECENT_VALUES, 0, UINT_MAX, OnRecentValues)
END_MESSAGE_MAP()

TEST_F(RealEditCtrl, OffersTenRecentValues)
{
    using testing::ElementsAre;
    // An angle, a text with the edit's own name and a value below the limit of 0 set later: all
    // three are stored but must not be offered.
    for (const wchar_t* unfit : {L"50 deg", L"Depth + 1", L"-3 mm"})
        ZOxReg::SetMRU(L"Depth", L"Value", unfit);
    // The last one stored is the most recent. The owner's four values come first and leave six
    // places, taken by 7 mm down to 2 mm; 1 mm would be the eleventh and drops out.
    for (int i = 1; i <= 7; ++i)
        ZOxReg::SetMRU(L"Depth", L"Value", std::to_wstring(i) + L" mm");
    Owner owner;
    owner.Create({}, {}, WS_CHILD, {}, frame, 1);
    owner.values = {L"10", L"Length", L"20 mm", L"30 mm"};
    edit.SetLowerRange(0, true);
    edit.SetDrawingDimEdit(true);
    // Without these commands the menu holds just the recent values, and the whole list can be
    // compared.
    edit.SetAllowMeasureCommand(false);
    edit.SetAllowShowDimsCommand(false);
    edit.SetAllowParams(false);
    edit.SetAllowListParamCommand(false);
    Show(edit);
    edit.SetOwner(&owner);

    Listener listener;
    edit.SetNotifyTarget(&listener);
    EXPECT_THAT(OpenMenu(L"6 mm"), ElementsAre(L"10", L"Length", L"20 mm", L"30 mm", L"7 mm", L"6 mm", L"5 mm", L"4 mm",
                                               L"3 mm", L"2 mm"));
    EXPECT_EQ(TextOf(edit), L"6 mm");
    EXPECT_TRUE(edit.FullySelected());
    EXPECT_THAT(listener.heard, ElementsAre(RVEC_TEXT_CHANGED, RVEC_RECENT_VALUE_CHOSEN));
    EXPECT_EQ(ZOxReg::GetMRUs(L"Depth", L"Value")[0], L"6 mm");
    // Blanks and case don't matter when these are compared with the owner's values, and 20 counts
    // as 20 mm. A blank text isn't stored either.
    for (const wchar_t* each : {L" length ", L"  ", L"10", L"20"})
        edit.SetMRU(each);
    EXPECT_EQ(ZOxReg::GetMRUs(L"Depth", L"Value")[0], L"6 mm") << "the dialog lists it already";
    edit.SetNotifyTarget(nullptr);
}

// The menu of a button beside the edit, with a place for recent values.
TEST_F(RealEditCtrl, ShowsARecentValueWhileItIsHighlighted)
{
    KAxUtil::GetPreferences()->GetMostRecentValuePreferences()->SetLinearMRV({L"1 mm", L"2 mm"});
    Show(edit);
    const auto run = [&](std::vector<int> keys, std::vector<std::wstring>& shown) {
        CMenu menu;
        menu.CreatePopupMenu();
        menu.AppendMenu(MF_STRING, 1, L"Other");
        // The entry with this id is the place where the recent values appear, here 1 mm and 2 mm
        // from the preferences.
        menu.AppendMenu(MF_STRING, 34732, L"Recent");
        const ModalTurn before = SetModalTurn([&](HWND) {
            if (keys.empty())
                return false;
            // The text is noted before the next key is pressed. So the list begins with 12 mm for
            // the menu without a highlight, then has 12 mm at Other, 1 mm and 2 mm.
            shown.push_back(TextOf(edit));
            Key(keys.front());
            keys.erase(keys.begin());
            return true;
        });
        // The edit is the menu's owner and so gets the messages about what is highlighted.
        menu.TrackPopupMenu(0, 300, 100, &edit);
        // The callback holds references to this call's keys, so it must not stay installed after
        // the call.
        SetModalTurn(before);
        PumpMessages();
    };
    std::vector<std::wstring> shown;
    run({VK_DOWN, VK_DOWN, VK_DOWN, VK_ESCAPE}, shown);
    EXPECT_THAT(shown, testing::ElementsAre(L"12 mm", L"12 mm", L"1 mm", L"2 mm"));
    EXPECT_EQ(TextOf(edit), L"12 mm") << "nothing was chosen";
    run({VK_DOWN, VK_DOWN, VK_RETURN}, shown);
    EXPECT_EQ(TextOf(edit), L"1 mm");

    edit.SetDisplayText(L"*Varies*", false);
    run({VK_DOWN, VK_DOWN, VK_ESCAPE}, shown);
    EXPECT_EQ(TextOf(edit), L"*Varies*");
    EXPECT_EQ(edit.GetValueText(), L"1 mm");
}

TEST_F(RealEditCtrl, RewritesLengthsInInches)
{
    SetLengthUnit(L"in");
    DimFormatOverrideReq request;
    edit.SetDimFormatOverrideRequest(&request);
    text = L"14.5 in";
    Show(edit);
    EXPECT_THAT(OpenMenu(L"Fractional"), testing::Contains(L"As in the Document (Decimal)"));
    EXPECT_EQ(TextOf(edit), L"14 1/2 in");
    EXPECT_EQ(request.GetDimFormatOverride(), KYxUnit::Fractional);
    OpenMenu(L"As in the Document (Fractional)");
    EXPECT_FALSE(request.HasDimFormatOverride());
    EXPECT_EQ(TextOf(edit), L"14 1/2 in");
}

TEST_F(RealEditCtrl, PreparesItsToleranceRequest)
{
    Listener listener;
    RVECModifyToleranceReq request;
    edit.SetToleranceRequest(&request);
    Show(edit);
    edit.SetNotifyTarget(&listener);
    OpenMenu(L"Tolerance...");
    EXPECT_THAT(listener.heard, testing::ElementsAre(RVEC_TOLERANCE));
    EXPECT_DOUBLE_EQ(request.GetNominalValue(), 1.2);
    EXPECT_EQ(request.GetUnit(), Unit(L"mm"));
    EXPECT_EQ(request.GetTolerance().upper, L"0");
    EXPECT_EQ(request.GetTolerance().precision, 3);

    edit.SetValue(CString(L"5*"));
    // The unfinished text is refused, and the request keeps the 1.2 from before.
    EXPECT_FALSE(edit.SetupForToleranceCmd());
    EXPECT_DOUBLE_EQ(request.GetNominalValue(), 1.2);
    edit.SetNotifyTarget(nullptr);
}

// The edit gets no window here. It works on the bound text alone, which is why each case only
// assigns to it.
TEST(IntEditCtrl, TakesWholeNumbers)
{
    CString text;
    ZOxApp app;
    TQuDatabase database;
    const TQuRef<KYxFragment> fragment = KYxPart::Create(database)->GetFragment();
    QVxIntEditCtrl edit(fragment, text, text, fragment->GetUnitManager(), KYxUnitSimple::Constant,
                        QVxRealEditCtrlBase::Number);
    // An expression counts by its result. 2147483647 is the largest int; 3000000000 lies beyond it
    // and is refused rather than cut off.
    const std::tuple<const wchar_t*, bool, int> cases[] = {
        {L"3", true, 3},   {L"0.1*30", true, 3},      {L"2.5", false, 0},
        {L"-7", true, -7}, {L"3000000000", false, 0}, {L"2147483647", true, 2147483647},
    };
    for (const auto& [typed, isWhole, expected] : cases) {
        text = typed;
        int value = 0;
        EXPECT_EQ(edit.GetValueAsInt(value), isWhole) << ToUtf8(typed);
        EXPECT_EQ(value, expected);
        EXPECT_EQ(edit.IsContentParseable(), isWhole);
    }
}

// --- In a dialog

class TestDialog : public CDialog
{
public:
    TestDialog(QVxRealEditCtrl& edit, bool quiet) : m_edit(edit), m_isQuiet(quiet) {}

    // MFC calls this when the dialog is set up and at each UpdateData. The first call puts the
    // edit in the place of the template's item 5. Dialog and Depth name the list of recent values.
    void DoDataExchange(CDataExchange* exchange) override
    {
        DDX_RealEditCtrl(exchange, 5, m_edit, L"Dialog", L"Depth", m_isQuiet);
    }

private:
    QVxRealEditCtrl& m_edit;
    bool m_isQuiet;
};

TEST_F(RealEditCtrl, ExchangesItsValueWithADialog)
{
    DialogTemplate description;
    description.cx = 100;
    description.cy = 60;
    const DWORD style = WS_CHILD | WS_VISIBLE | WS_TABSTOP;
    description.controls = {{L"Edit", L"", 4, style, 0, 5, 5, 80, 12},
                            {L"Edit", L"", 5, style | ES_AUTOHSCROLL, WS_EX_CLIENTEDGE, 5, 20, 80, 12},
                            {L"Edit", L"", 6, style, 0, 5, 35, 80, 12}};
    edit.SetUpperRange(10, true);
    TestDialog dialog(edit, false), quiet(edit, true);
    ASSERT_TRUE(dialog.CreateIndirect(description, frame));
    dialog.ShowWindow(SW_SHOW);
    EXPECT_EQ(dialog.GetDlgItem(5), &edit);
    EXPECT_EQ(dialog.GetNextDlgTabItem(dialog.GetDlgItem(4)), &edit);
    EXPECT_EQ(edit.GetNextWindow(), dialog.GetDlgItem(6)) << "the template's item is gone";
    CRect place;
    edit.GetWindowRect(&place);
    dialog.ScreenToClient(&place);
    // 5 + 80 and 20 + 12 from the template, in dialog units, which MapDialogRect turns into
    // pixels.
    CRect expected(5, 20, 85, 32);
    dialog.MapDialogRect(&expected);
    EXPECT_EQ(place, expected);

    const std::pair<const wchar_t*, const wchar_t*> cases[] = {
        {L"Length*2", L""},
        {L"5*", L"This isn't a valid value. Enter a number, or an expression with units and parameters."},
        {L"101", L"The value is out of range. Enter another one."},
        {L"50 deg", L"The unit of the value doesn't fit. The value must be in mm, not in deg."},
    };
    for (const auto& [typed, message] : cases) {
        edit.SetValue(CString(typed));
        const bool isValid = !*message;
        if (!isValid)
            GiveAnswer(L"OK");
        EXPECT_EQ(dialog.UpdateData(TRUE), isValid) << ToUtf8(typed);
        std::wstring shown;
        for (const Question& question : TakeQuestions())
            shown += question.text;
        EXPECT_EQ(shown, message);
    }
    EXPECT_EQ(CWnd::GetFocus(), &edit);
    // The edit still holds 50 deg, but the quiet exchange succeeds. The handle is taken back
    // afterwards, because the destructor of a CDialog destroys the window it still has.
    quiet.SetHandle(dialog.m_hWnd);
    EXPECT_TRUE(quiet.UpdateData(TRUE));
    quiet.SetHandle(nullptr);
    // Of the four texts only the valid one was stored.
    EXPECT_THAT(ZOxReg::GetMRUs(L"Dialog", L"Depth"), testing::ElementsAre(L"Length*2"));
    edit.EnableWindow(FALSE);
    EXPECT_TRUE(dialog.UpdateData(TRUE)) << "a disabled value isn't asked for";
}

} // namespace
