// Panels at the side of the main window, and what their items do.
#include "Hands.h"
#include "Pravik/RealEditWnd.h"
#include "Pravik/SelectButton.h"
#include "Pravik/Table.h"
#include "Resources.h"
#include "TestResources.h"
#include "Workbench.h"
#include "ZOUI/Frame/PanelManager.h"

namespace {

// Shows a dialog panel beside the views of the main window and checks what its items report when
// they are clicked, typed into or changed by the program. BlockPanel describes the items, two
// factories supply the logging select buttons and the number parser, and notifications come back
// through the panel's message map. The handlers write to this one log, which the tests empty with
// TakeLog between steps. PanelTest creates the panel before each test and clears what its creation
// logged.
std::string s_log;

std::string TakeLog()
{
    return std::exchange(s_log, {});
}

void Note(const std::string& what)
{
    // Entries are joined by single blanks, so the expectations can list several events in the
    // order they came.
    s_log += (s_log.empty() ? "" : " ") + what;
}

// Reads whole numbers.
class NumberParser : public JEVxRealParser
{
public:
    explicit NumberParser(JEVxRealEditWnd& window) : m_window(window) {}

    int OnChange() override
    {
        // The state follows the text at each change: "1x" turns the field to Error, and replacing
        // the x by 2 brings it back to Normal.
        m_window.SetState(IsContentParseable() ? JEVxEdit::Normal : JEVxEdit::Error);
        return 1;
    }
    int OnContextMenu() override
    {
        // The first string of an entry is what OnContextMenuItemSelected gets, the second what the
        // user picks: choosing "Seven" reports "7".
        m_window.SetContextMenu({{L"7", L"Seven"}, {}, {L"8", L"Eight", {}, {}, false}});
        return 1;
    }
    int OnContextMenuItemSelected(const std::wstring& item) override
    {
        // A cancelled menu is reported too, as item "0", which gives "menu0".
        Note("menu" + ToUtf8(item));
        return 1;
    }
    int OnMouseLeftButtonDown() override { return 1; }
    bool GetValueAsReal(double& value) override
    {
        CString text;
        m_window.GetWindowText(text);
        // wcstol leaves end at the first character it can't use. For "1x" that is the x, so the
        // text is refused although value is already 1; for "12" it is the terminator. Empty text
        // also ends at the terminator and needs its own check.
        wchar_t* end = nullptr;
        value = double(std::wcstol(text.c_str(), &end, 10));
        return !text.IsEmpty() && !*end;
    }
    bool GetValueAsString(CString& text) override
    {
        m_window.GetWindowText(text);
        return true;
    }
    void SetValue(const CString& text) override { m_window.SetWindowTextW(text, true); }
    // The conversion to int cuts the fraction off, so 5.9 is shown as "5".
    void SetValue(double value) override { SetValue(CString(std::to_wstring(int(value)))); }
    CString GetFullValue() override { return {}; }
    bool IsContentParseable() override
    {
        // The number itself is dropped; only whether it could be read counts.
        double value = 0;
        return GetValueAsReal(value);
    }
    bool IsRangeValid() override { return true; }
    bool AreUnitsValid(CString&) override { return true; }
    bool AllowEmptyValue() override { return false; }
    bool IsEmptyValue() override { return false; }
    void SetUpperRange(double, bool) override {}
    void SetLowerRange(double, bool) override {}
    // The state is kept in the window alone, so it can't differ from what OnChange set there.
    bool IsNormalState() override { return m_window.GetState() == JEVxEdit::Normal; }
    bool IsWarningState() override { return false; }
    bool IsErrorState() override { return m_window.GetState() == JEVxEdit::Error; }
    // The text is written in both cases, so a message from an earlier error doesn't stay.
    void GetToolTipText(CString& text) override { text = IsErrorState() ? L"No number" : L""; }
    void SetToolTipFormat(const CString&) override {}
    void SetValidRangeToolTip(const CString&) override {}
    void FormatWindowText(CString&) override {}
    uint32_t GetRangeDlgMessage() override { return 0; }
    uint32_t GetParsingDlgMessage() override { return 0; }
    void SetDisplayText(const CString&, bool) override {}
    void CacheDisplayText(const CString&) override {}
    void ClearDisplayText(bool) override {}
    CString GetDisplayText() override { return {}; }
    bool HasDisplayText() override { return false; }
    CString GetParameterName() override { return {}; }
    // AFieldAsksItsParser answers with the second of these names in the field's popup editor, and
    // the name becomes the field's text.
    void GetParameterNames(std::vector<std::wstring>& names) override { names = {L"d0", L"d1"}; }
    void SetAllowParamRename(bool) override {}
    void SetParameter(JEVxParameterContextBase*) override {}
    void SetLookupFnCtx(JEVxLookupFnContextBase*) override {}
    void SetToleranceRequest(JEVxToleranceRequestContextBase*) override {}
    bool GetHasToleranceValue() override { return false; }
    void SetHasToleranceValue(bool) override {}
    void GetToleranceValues(std::vector<std::wstring>&) override {}
    void SetToleranceValues(const std::vector<std::wstring>&) override {}
    void SetAllowMeasureCommand(bool) override {}
    void SetAllowShowDimsCommand(bool) override {}
    void SetAllowListParamCommand(bool) override {}
    bool UseMRU() override { return false; }
    void SetMRU(const CString&) override {}
    void SetMRUNames(const CString&, const CString&) override {}
    bool GetDrawingDimEdit() override { return false; }
    void SetNotifyTarget(CCmdTarget*) override {}
    void NotifyForFlyout(bool) override {}

private:
    // Only a reference: the window has to outlive its parser.
    JEVxRealEditWnd& m_window;
};

class NumberParserFactory : public JEVxRealParserFactory
{
public:
    // A context picks its factory by this number. Init therefore succeeds with a context of 77 and
    // fails with one of 78.
    NumberParserFactory() : JEVxRealParserFactory(77) {}
    std::unique_ptr<JEVxRealParser> Create(JEVxRealEditWnd* window, JEVxRealEditContextBase*) override
    {
        // The window is dereferenced at once and must not be null.
        return std::make_unique<NumberParser>(*window);
    }
};

// A select button that says what it is told.
class LoggingButton : public JEVxSelectButton
{
public:
    using JEVxSelectButton::JEVxSelectButton;

protected:
    void OnClear() override { Note("clear"); }
    void OnActivateFilter(const std::wstring& name) override { Note("filter " + ToUtf8(name)); }
    void OnActivateDefaultFilter() override { Note("all"); }
};

class LoggingButtonFactory : public JEVxWndFactoryBase
{
public:
    std::unique_ptr<JEVxWnd> Create(const std::wstring& className, JEVxWndContainer* container,
                                    const std::wstring& name) const override
    {
        // A null answer passes the class on, so the panel's field and table are still created as
        // usual.
        return IsClassSelectButton(className) ? std::make_unique<LoggingButton>(container, name) : nullptr;
    }
};

class BlockPanel : public JEVxDialog
{
    DECLARE_MESSAGE_MAP()

public:
    BlockPanel() : JEVxDialog(L"Block", IDD_BLOCK_PANEL)
    {
        // Has to come before Create, which makes the items. The member is already built here,
        // because members are constructed before the constructor's body runs.
        RegisterFactory(&m_factory);
        // The name serves for finding the item with GetItem and stands in the log, as in "Face+!".
        DescribeItem(IDC_PANEL_FACE, JEVxItemClass::SelectButton, L"Face");
        DescribeItem(IDC_PANEL_EDGE, JEVxItemClass::SelectButton, L"Edge");
        DescribeItem(IDC_PANEL_HEIGHT, JEVxItemClass::RealEdit, L"Height");
        DescribeItem(IDC_PANEL_ROWS, JEVxItemClass::Table, L"Rows");
    }
    // Closes while this class is still whole; in the base destructor the overrides and m_factory
    // would already be gone.
    ~BlockPanel() override { Close(); }

    // The id must belong to an existing item, since the pointer is dereferenced. An item of
    // another class throws std::bad_cast.
    template <class Item> Item& Get(int id) const { return dynamic_cast<Item&>(*GetItem(id)); }

    int OnInitChildControl(JEVxWndContainer*, JEVxWnd* control) override
    {
        // Other controls pass without a note, so a row with two cells is still logged as one
        // "row+".
        if (dynamic_cast<JEVxTableRow*>(control))
            Note("row+");
        return 1;
    }
    int OnRemoveChildControl(JEVxWndContainer*, JEVxWnd* control) override
    {
        if (dynamic_cast<JEVxTableRow*>(control))
            Note("row-");
        return 1;
    }
    int OnActivateChildControl(JEVxWndContainer*, JEVxWnd* row) override
    {
        // The index is looked up at the time of the call, so a row that moved up after a deletion
        // reports its new place.
        Note("row" + std::to_string(Get<JEVxTable::JEVxTableWnd>(IDC_PANEL_ROWS).IndexOfRow(row)));
        return 1;
    }
    void OnApply() override { Note("apply"); }
    void OnPreCommitByEnter() override { Note("enter"); }
    void OnPreCancelByESC() override { Note("esc"); }

private:
    void OnSelectButton(NMHDR* header, LRESULT*)
    {
        // The map sends only JEVXN_SELECTBUTTON here, whose header is the start of the larger
        // structure.
        const auto& button = *reinterpret_cast<JEVxSelectButtonNotification*>(header);
        // Writes the name, + or - for pressed or released, and ! if the user did it: a click on
        // Face gives "Face+!", SetDownState(false) on Edge gives "Edge-".
        Note(ToUtf8(GetItem(int(header->idFrom))->GetName()) + (button.isPressed ? "+" : "-") +
             (button.byUser ? "!" : ""));
    }
    void OnCell(NMHDR* header, LRESULT*)
    {
        const auto& cell = *reinterpret_cast<JEVxTableNotification*>(header);
        // Serves two codes and tells them apart by the word: "cell1,1" for a cell, "button0,0" for
        // a button in one.
        Note((header->code == JEVXN_TABLE_CELL ? "cell" : "button") + std::to_string(cell.row) + "," +
             std::to_string(cell.column));
    }

    LoggingButtonFactory m_factory;
};

// The range relies on the ids of Face and Edge, 201 and 202, being neighbors.
BEGIN_MESSAGE_MAP(BlockPanel, JEVxDialog)
ON_NOTIFY_RANGE(JEVXN_SELECTBUTTON, IDC_PANEL_FACE, IDC_PANEL_EDGE, OnSelectButton)
ON_NOTIFY(JEVXN_TABLE_CELL, IDC_PANEL_ROWS, OnCell)
ON_NOTIFY(JEVXN_TABLE_BUTTON, IDC_PANEL_ROWS, OnCell)
END_MESSAGE_MAP()

class PanelTest : public Workbench
{
protected:
    PanelTest()
    {
        EXPECT_TRUE(panel.Create());
        PumpMessages();
        // Drops what creating the panel logged, so each test starts from an empty log.
        TakeLog();
    }

    static void ClickOn(const CWnd& window)
    {
        CRect area;
        window.GetClientRect(area);
        Click(window, area.CenterPoint());
    }
    static std::wstring TextOf(const CWnd& window)
    {
        CString text;
        window.GetWindowText(text);
        return text;
    }

    // The order matters: resources and parsers are built before the panel and destroyed after it,
    // so they still exist while it closes.
    TestResources resources;
    NumberParserFactory parsers;
    BlockPanel panel;
};

TEST_F(PanelTest, StandsBesideTheViewsUntilItIsClosed)
{
    const auto right = [](const CWnd& window) {
        CRect area;
        window.GetWindowRect(area);
        return area.right;
    };
    const int whole = right(*frame);
    EXPECT_EQ(right(panel), whole);
    EXPECT_LT(right(*view), whole);
    // The host asks for exactly the strip that the views gave up.
    EXPECT_EQ(ZOxPanelManager::Get().GetHost(&panel)->GetWantedWidth(), whole - right(*view));

    ClickOn(panel.Get<JEVxWnd>(ID_PANEL_APPLY));
    EXPECT_EQ(TakeLog(), "apply");
    // Keys go to the window with the focus, so an item of the panel needs it before Escape can
    // close the panel.
    panel.GetItem(IDC_PANEL_NOTE)->SetFocus();
    Press({VK_ESCAPE});
    EXPECT_EQ(TakeLog(), "esc");
    // Closing ends the window but not the object, which is why Create works again below.
    EXPECT_FALSE(panel.m_hWnd);
    EXPECT_EQ(right(*view), whole);
    EXPECT_TRUE(panel.Create()) << "it can be shown again";
    ClickOn(panel.Get<JEVxWnd>(IDOK));
    EXPECT_FALSE(panel.m_hWnd);

    BlockPanel other;
    EXPECT_TRUE(panel.Create());
    EXPECT_TRUE(other.Create());
    EXPECT_FALSE(panel.IsWindowVisible()) << "the newest is in front";
    other.Close();
    EXPECT_TRUE(panel.IsWindowVisible());
}

TEST_F(PanelTest, OneSelectButtonIsPressedAtATime)
{
    auto& face = panel.Get<JEVxSelectButton>(IDC_PANEL_FACE);
    auto& edge = panel.Get<JEVxSelectButton>(IDC_PANEL_EDGE);
    EXPECT_EQ(panel.GetItem(L"Edge"), &edge);
    ClickOn(face);
    EXPECT_EQ(TakeLog(), "Face+!");
    ClickOn(edge);
    // Face is released by the program as Edge goes down, so its entry has no "!".
    EXPECT_EQ(TakeLog(), "Face- Edge+!");
    edge.SetDownState(false);
    EXPECT_EQ(TakeLog(), "Edge-");

    face.UpdateButtonLabelCount(2);
    EXPECT_EQ(TextOf(face), L"Face (2)");
    face.AddFilter(L"Planes");
    // Adding the same filter again must do no harm: choosing it below still logs one "filter
    // Planes".
    face.AddFilter(L"Planes");
    // Four answers give three entries, as Cancel calls no handler. Each is set before the message,
    // because SendMessage returns only when the handling is over.
    for (const wchar_t* answer : {L"Clear the selection", L"All kinds", L"Planes", L"Cancel"}) {
        GiveAnswer(answer);
        face.SendMessage(WM_CONTEXTMENU, WPARAM(face.m_hWnd), 0);
    }
    EXPECT_EQ(TakeLog(), "clear all filter Planes");
}

TEST_F(PanelTest, AFieldAsksItsParser)
{
    auto& height = panel.Get<JEVxRealEditWnd>(IDC_PANEL_HEIGHT);
    JEVxRealEditContextBase unknown(78), numbers(77);
    EXPECT_FALSE(height.Init(unknown));
    ASSERT_TRUE(height.Init(numbers));

    height.SetFocus();
    Type(L"1x");
    EXPECT_EQ(height.GetState(), JEVxEdit::Error);
    EXPECT_EQ(height.GetToolTip(), L"No number");
    // Selects the second character alone, so that replacing it turns "1x" into "12".
    height.SetSel(1, 2);
    EXPECT_EQ(height.GetSelText(), L"x");
    height.ReplaceSel(L"2", true);
    EXPECT_EQ(height.GetState(), JEVxEdit::Normal);
    double value = 0;
    EXPECT_TRUE(height.GetRealParser()->GetValueAsReal(value));
    EXPECT_EQ(value, 12);

    for (const wchar_t* answer : {L"Seven", L"Cancel"}) {
        GiveAnswer(answer);
        height.SendMessage(WM_CONTEXTMENU, WPARAM(height.m_hWnd), 0);
    }
    EXPECT_EQ(TakeLog(), "menu7 menu0");
    // Selects the whole text, so that the chosen name replaces "12" instead of joining it.
    height.SetSel(0, -1);
    GiveAnswer(L"d1");
    height.PopupEditor();
    EXPECT_EQ(TextOf(height), L"d1");
}

TEST_F(PanelTest, ATableHasAControlInEveryCell)
{
    auto& table = panel.Get<JEVxTable::JEVxTableWnd>(IDC_PANEL_ROWS);
    table.SetColumns({{L"Face", JEVxItemClass::SelectButton, 60}, {L"Height", JEVxItemClass::RealEdit, 0}});
    table.InsertRow(0, {L"Pick", L"10"});
    // Also inserted at 0, so "5" ends up above "10".
    table.InsertRow(0, {L"Pick", L"5"});
    // With two rows, place 3 lies past the end: no row is made and no "row+" is logged.
    EXPECT_EQ(table.InsertRow(3), nullptr);
    EXPECT_EQ(TakeLog(), "row+ row+");
    EXPECT_EQ(TextOf(*table.GetControl(0, 1)), L"5");
    EXPECT_EQ(table.GetControl(0, 2), nullptr);

    ClickOn(*table.GetControl(1, 1));
    // The row is activated before its cell reports the click.
    EXPECT_EQ(TakeLog(), "row1 cell1,1");
    Type(L"7");
    // Looks for the digit anywhere, since where the click put the caret in "10" doesn't matter.
    EXPECT_NE(TextOf(*table.GetControl(1, 1)).find(L'7'), std::wstring::npos);
    ClickOn(*table.GetControl(0, 0));
    // A select button in a cell reports twice, first as a cell, then as a button.
    EXPECT_EQ(TakeLog(), "row0 cell0,0 button0,0");

    table.DeleteRow(0);
    EXPECT_EQ(TakeLog(), "row- row0"); // the user goes on in the next one
    EXPECT_EQ(table.GetRowCount(), 1);
}

} // namespace
