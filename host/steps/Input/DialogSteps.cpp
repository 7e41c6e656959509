// Steps that work dialogs, and print what their controls show.
#include "Application.h"
#include "Controls.h"
#include "Grid/GridWnd.h"
#include "MFC/CheckListBox.h"
#include "MFC/DialogBar.h"
#include "MFC/ListCtrl.h"
#include "MFC/TabCtrl.h"
#include "MFC/TreeCtrl.h"
#include "Pravik/Table.h"
#include "Steps.h"
#include "Text.h"
#include "WJ/MenuButton.h"
#include "Windows/Controls/ControlClasses.h"
#include "Windows/MenuTracker.h"
#include "Windows/Message.h"
#include "Windows/Question.h"
#include "Windows/Window.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Frame/PanelManager.h"
#include "steps/Input/TreeListSteps.h"

#include <sstream>

namespace {
// --- Printing --------------------------------------------------------------------------------------------------------

std::ostream& StartLine(std::ostream& output, int depth)
{
    // Two blanks for each level. The stream comes back so that the caller goes on with the same
    // line.
    return output << std::string(depth * 2, ' ');
}

// The index has to be one of the list's entries: for others LB_GETTEXTLEN answers LB_ERR, which is
// -1 and no length for a string.
std::wstring GetEntry(HWND list, LRESULT index)
{
    const auto style = static_cast<DWORD>(GetWindowLongPtr(list, GWL_STYLE));
    // An owner-drawn list without LBS_HASSTRINGS keeps a value for each entry instead of
    // characters, and LB_GETTEXT would copy that value into the string. The empty text makes the
    // overload below ask the combo box.
    if (style & (LBS_OWNERDRAWFIXED | LBS_OWNERDRAWVARIABLE) && !(style & LBS_HASSTRINGS))
        return {};
    // LB_GETTEXTLEN doesn't count the terminating zero that LB_GETTEXT writes too; it lands on the
    // one that std::wstring keeps behind its characters.
    std::wstring text(SendMessage(list, LB_GETTEXTLEN, index, 0), L' ');
    SendMessage(list, LB_GETTEXT, index, reinterpret_cast<LPARAM>(text.data()));
    return text;
}

// Boxes that draw their entries themselves describe them to test tools: the text comes before the first bar.
std::wstring GetEntry(HWND combo, HWND list, LRESULT index)
{
    // The list's own text wins; the combo box is asked only if that is empty. Without a combo box
    // an empty text stays empty.
    std::wstring text = GetEntry(list, index);
    if (!text.empty() || !combo)
        return text;
    // CB_ERR is -1, so the lower limit of 0 turns a refusal into an empty text.
    text.resize(std::max<LRESULT>(SendMessage(combo, CB_GETLBTEXTLEN, index, 0), 0));
    if (!text.empty())
        SendMessage(combo, CB_GETLBTEXT, index, reinterpret_cast<LPARAM>(text.data()));
    // "Red|255" becomes "Red". Without a bar, find returns npos and substr keeps the whole text.
    return text.substr(0, text.find(L'|'));
}

// Without a combo box, as for a plain list box, combo is null; GetEntry then relies on the list
// alone.
void PrintEntries(std::ostream& output, HWND combo, HWND list, int depth)
{
    // Null for a list that has no permanent C++ object or is of another class; its entries are
    // printed without ticks then.
    const auto* checks = dynamic_cast<const CCheckListBox*>(CWnd::FromHandlePermanent(list));
    for (LRESULT i = 0, count = SendMessage(list, LB_GETCOUNT, 0, 0); i < count; ++i)
        StartLine(output, depth) << Quote(GetEntry(combo, list, i))
                                 << (SendMessage(list, LB_GETSEL, i, 0) ? " selected" : "")
                                 << (checks && checks->GetCheck(int(i)) ? " ticked" : "") << "\n";
}

void PrintRows(std::ostream& output, const CListCtrl& list, int depth)
{
    // Only a report view has to have a header. At least one column is printed, so that the rows of
    // other views still show their text.
    const int columns = std::max(1, list.GetHeaderCtrl() ? list.GetHeaderCtrl()->GetItemCount() : 0);
    for (int row = 0; row < list.GetItemCount(); ++row) {
        StartLine(output, depth);
        for (int column = 0; column < columns; ++column)
            output << (column ? " " : "") << Quote(list.GetItemText(row, column));
        output << (list.GetItemState(row, LVIS_SELECTED) ? " selected" : "") << (list.GetCheck(row) ? " ticked" : "")
               << "\n";
    }
}

// Goes through the siblings from first on and calls itself for their children. An empty tree has
// no root item and prints nothing.
void PrintItems(std::ostream& output, const CTreeCtrl& tree, HTREEITEM first, int depth)
{
    for (HTREEITEM item = first; item; item = tree.GetNextSiblingItem(item)) {
        StartLine(output, depth) << Quote(tree.GetItemText(item))
                                 << (tree.GetItemState(item, TVIS_SELECTED) ? " selected" : "")
                                 << (tree.GetCheck(item) ? " ticked" : "") << "\n";
        // What lies below a closed item is left out, so the output follows what the user has
        // opened.
        if (tree.GetItemState(item, TVIS_EXPANDED))
            PrintItems(output, tree, tree.GetChildItem(item), depth + 1);
    }
}

// The header first.
void PrintGrid(std::ostream& output, const CGXGridWnd& grid, int depth)
{
    // Row 0 and column 0 are the headers, and the counts don't include them; hence <= to reach the
    // last row and column.
    for (uint32_t row = 0; row <= grid.GetRowCount(); ++row) {
        StartLine(output, depth);
        for (uint32_t column = 0; column <= grid.GetColCount(); ++column)
            output << (column ? " " : "") << Quote(grid.GetValueRowCol(row, column));
        // Only column 0 is looked at: cells that are selected without it don't mark their row.
        output << (grid.GetSelection().Contains({row, 0}) ? " selected" : "") << "\n";
    }
}

void PrintMenu(std::ostream& output, HMENU menu, int depth)
{
    // A separator is never called disabled, whatever its state. Submenus aren't followed; just the
    // entry that opens them is printed.
    for (const MenuItem& item : menu->items)
        StartLine(output, depth) << (item.IsSeparator() ? "-" : Quote(GetPlainText(item)))
                                 << (item.IsEnabled() || item.IsSeparator() ? "" : " disabled") << "\n";
}

// The list that drops down is a window of its own. The LB_ messages and the clicks for an entry
// have to go there, not to the combo box.
HWND GetListOf(HWND combo)
{
    COMBOBOXINFO info;
    SendMessage(combo, CB_GETCOMBOBOXINFO, 0, reinterpret_cast<LPARAM>(&info));
    return info.hwndList;
}

bool IsComboBox(HWND window)
{
    const std::wstring kind = GetClassName(window);
    return kind == WC_COMBOBOX || kind == WC_COMBOBOXEX;
}

// Declared ahead because tables and windows print each other: a table's cell may be any window,
// with a table in it again.
void PrintWindow(std::ostream& output, HWND window, int depth);

// A line for each row, with its texts and buttons, and below it the cells that are more than that.
void PrintPanelTable(std::ostream& output, const JEVxTable::JEVxTableWnd& table, int depth)
{
    std::string titles;
    for (const JEVxTable::Column& column : table.GetColumns())
        if (column.isShown && !column.title.IsEmpty())
            titles += " " + Quote(column.title);
    if (!titles.empty())
        StartLine(output, depth) << "columns" << titles << "\n";
    for (int i = 0; i < table.GetRowCount(); ++i) {
        const JEVxTableRow& row = *table.GetRow(i);
        StartLine(output, depth) << (row.IsGroupHeader() ? "group" : "row");
        // Cells that need lines of their own wait here until the row's line is finished; printed
        // at once, they would break it apart.
        std::vector<HWND> others;
        for (size_t column = 0; column < table.GetColumns().size(); ++column) {
            // The index counts hidden columns too, as GetCell is asked with the same one. Skipping
            // them here keeps titles and cells in step.
            const JEVxWnd* cell = table.GetColumns()[column].isShown ? row.GetCell(int(column)) : nullptr;
            if (!cell || !(cell->GetStyle() & WS_VISIBLE))
                continue;
            const std::wstring& kind = table.GetColumns()[column].itemClass;
            if (kind == JEVxItemClass::Label || kind == JEVxItemClass::Button)
                output << " " << Quote(GetWindowText(cell->m_hWnd));
            else
                others.push_back(cell->m_hWnd);
        }
        output << (i == table.GetActiveRow() ? " selected" : "") << "\n";
        for (const HWND cell : others)
            PrintWindow(output, cell, depth + 1);
    }
}

void PrintWindow(std::ostream& output, HWND window, int depth)
{
    // Returning here also drops everything below a hidden window, even children that have the
    // visible style themselves.
    if (!IsWindowVisible(window))
        return;
    const std::wstring kind = GetClassName(window);
    // Only buttons are asked for their check state, since the message's number may mean something
    // else to other classes. Any state but 0 counts, so a box in its third, indeterminate state is
    // "ticked" too.
    StartLine(output, depth) << DescribeKind(window) << " " << GetDlgCtrlID(window) << " "
                             << Quote(GetWindowText(window)) << (IsWindowEnabled(window) ? "" : " disabled")
                             << (kind == WC_BUTTON && SendMessage(window, BM_GETCHECK, 0, 0) ? " ticked" : "")
                             << (GetFocus() == window ? " focus" : "") << "\n";
    // Returns early because the table prints its own cells; the loop over the children at the end
    // would print them a second time.
    if (const auto* table = dynamic_cast<const JEVxTable::JEVxTableWnd*>(CWnd::FromHandlePermanent(window)))
        return PrintPanelTable(output, *table, depth + 1);
    // The window's class decides for list and combo boxes, the C++ type for lists, grids and
    // trees. What is left is asked for a menu, which a popup menu's window answers with its
    // handle; a window that answers 0 goes to PrintTreeList.
    if (kind == WC_LISTBOX)
        PrintEntries(output, nullptr, window, depth + 1);
    else if (IsComboBox(window))
        PrintEntries(output, window, GetListOf(window), depth + 1);
    else if (const auto* list = dynamic_cast<const CListCtrl*>(CWnd::FromHandlePermanent(window)))
        PrintRows(output, *list, depth + 1);
    else if (const auto* grid = dynamic_cast<const CGXGridWnd*>(CWnd::FromHandlePermanent(window)))
        PrintGrid(output, *grid, depth + 1);
    else if (const auto* tree = dynamic_cast<const CTreeCtrl*>(CWnd::FromHandlePermanent(window)))
        PrintItems(output, *tree, tree->GetRootItem(), depth + 1);
    else if (const auto menu = reinterpret_cast<HMENU>(SendMessage(window, MN_GETHMENU, 0, 0)))
        PrintMenu(output, menu, depth + 1);
    else
        PrintTreeList(output, window, depth + 1);
    // In z-order, the front one first. This also runs for controls whose entries are already
    // printed, so the edit field in a combo box gets its own line.
    for (HWND child = GetWindow(window, GW_CHILD); child; child = GetWindow(child, GW_HWNDNEXT))
        PrintWindow(output, child, depth + 1);
}

// --- Working ---------------------------------------------------------------------------------------------------------

HWND FindFrontDialog(const Application& application)
{
    // The desktop's children come in z-order, so the first visible one besides the main window is
    // in front. Callers never get null: without such a window the step fails.
    for (HWND window = GetWindow(GetDesktopWindow(), GW_CHILD); window; window = GetWindow(window, GW_HWNDNEXT))
        if (IsWindowVisible(window) && window != application.GetFrame()->GetSafeHwnd())
            return window;
    throw StepError("there is no dialog");
}

// "Box*" means whatever begins so.
bool IsMeant(const std::wstring& entry, const std::wstring& text)
{
    // "Box*" has 4 characters, of which the first 3 are compared. "*" alone fits every entry.
    // Without the star the whole text has to be equal, including case.
    return text.ends_with(L'*') ? entry.starts_with(text.substr(0, text.size() - 1)) : entry == text;
}

// By its text, or as #3 by its number.
LRESULT FindEntry(HWND combo, HWND list, const std::wstring& text)
{
    const LRESULT count = SendMessage(list, LB_GETCOUNT, 0, 0);
    // "#3" gives 3 - 1 = 2, the index of the third entry. "#0", "#x" and numbers beyond the end
    // fail the range check and are looked up as text, so an entry that itself begins with # can
    // still be found.
    if (text.starts_with(L'#'))
        if (const LRESULT index = std::wcstol(text.c_str() + 1, nullptr, 10) - 1; index >= 0 && index < count)
            return index;
    for (LRESULT i = 0; i < count; ++i)
        if (IsMeant(GetEntry(combo, list, i), text))
            return i;
    throw StepError("there is no entry '" + ToUtf8(text) + "'");
}

POINT PlaceOfEntry(HWND list, LRESULT index)
{
    // Scrolls first: the rectangle of an entry outside the visible part would lie outside the
    // list, and the mouse would hit something else.
    SendMessage(list, LB_SETTOPINDEX, index, 0);
    RECT area;
    SendMessage(list, LB_GETITEMRECT, index, reinterpret_cast<LPARAM>(&area));
    // Slightly inside the left edge, at half height: an entry with left 0, top 16 and bottom 32
    // gives (4, 24), still relative to the list.
    POINT place{area.left + 4, (area.top + area.bottom) / 2};
    ClientToScreen(list, &place);
    return place;
}

void ClickEntry(HWND list, LRESULT index)
{
    Click(PlaceOfEntry(list, index), MouseButton::Left);
}

// By the text of its first cell.
POINT PlaceOfRow(CListCtrl& list, const std::wstring& text)
{
    for (int row = 0; row < list.GetItemCount(); ++row) {
        if (!IsMeant(list.GetItemText(row, 0), text))
            continue;
        // Has to come before the rectangle is read, as scrolling moves the rows.
        list.EnsureVisible(row, FALSE);
        CRect label;
        // The label is the text alone, without icon and check box, so a click there selects the
        // row and doesn't tick it.
        list.GetItemRect(row, label, LVIR_LABEL);
        list.ClientToScreen(label);
        return {label.left + 4, label.CenterPoint().y};
    }
    throw StepError("there is no entry '" + ToUtf8(text) + "'");
}

void Hover(Words& words)
{
    // The id comes first, and all the rest of the line is the entry's text, which may contain
    // blanks.
    const HWND window = FindControl(ReadId(words, "list"));
    const std::wstring text = FromUtf8(words.Rest());
    // For a combo box the texts come through the box but the place from its list. Nothing is
    // opened here, so the list has to be down already for the mouse to be over it.
    if (auto* const list = dynamic_cast<CListCtrl*>(CWnd::FromHandlePermanent(window)))
        MoveTo(PlaceOfRow(*list, text));
    else if (IsComboBox(window))
        MoveTo(PlaceOfEntry(GetListOf(window), FindEntry(window, GetListOf(window), text)));
    else
        MoveTo(PlaceOfEntry(window, FindEntry(nullptr, window, text)));
}

void BringToFront(const std::wstring& title)
{
    // Unlike FindFrontDialog, this accepts the main window too. With several fitting titles the
    // foremost window wins.
    for (HWND window = GetWindow(GetDesktopWindow(), GW_CHILD); window; window = GetWindow(window, GW_HWNDNEXT))
        if (IsWindowVisible(window) && GetWindowText(window).starts_with(title)) {
            BringWindowToTop(window);
            SetActiveWindow(window);
            return;
        }
    throw StepError("there is no window '" + ToUtf8(title) + "'");
}

// By its path, such as "Text/Note". The items above it open.
POINT PlaceOfItem(CTreeCtrl& tree, const std::wstring& path)
{
    HTREEITEM item = nullptr;
    // "Text/Note" runs twice: start 0 and end 4 give "Text", then start 5 and end 9 give "Note",
    // and start 10 ends the loop. The <= lets even an empty path run once, so item is never null
    // after the loop.
    for (size_t start = 0; start <= path.size();) {
        const size_t end = std::min(path.find(L'/', start), path.size());
        const std::wstring text = path.substr(start, end - start);
        // Opens the parent before its children are asked for, since a tree may add them only when
        // it expands. TVE_EXPAND leaves an open item open. The last item of the path isn't
        // expanded.
        if (item)
            tree.Expand(item, TVE_EXPAND);
        item = item ? tree.GetChildItem(item) : tree.GetRootItem();
        while (item && !IsMeant(tree.GetItemText(item), text))
            item = tree.GetNextSiblingItem(item);
        if (!item)
            throw StepError("there is no entry '" + ToUtf8(text) + "'");
        start = end + 1;
    }
    tree.EnsureVisible(item);
    CRect label;
    // TRUE asks for the rectangle of the text only, without the button and lines in front of it.
    tree.GetItemRect(item, label, TRUE);
    tree.ClientToScreen(label);
    return {label.left + 4, label.CenterPoint().y};
}

void ClickTab(const CTabCtrl& tabs, const std::wstring& text)
{
    for (int i = 0; i < tabs.GetItemCount(); ++i) {
        // Holds 99 characters and the terminating zero; a longer title is cut and won't be equal
        // to the text.
        std::array<wchar_t, 100> title{};
        TCITEM item;
        item.mask = TCIF_TEXT;
        item.pszText = title.data();
        item.cchTextMax = int(title.size());
        // Compares up to the terminating zero, not the whole array. The text has to be the full
        // title; "*" has no meaning for tabs.
        if (!tabs.GetItem(i, &item) || text != title.data())
            continue;
        CRect tab;
        tabs.GetItemRect(i, tab);
        tabs.ClientToScreen(tab);
        return Click(tab.CenterPoint(), MouseButton::Left);
    }
    throw StepError("there is no tab '" + ToUtf8(text) + "'");
}

void Choose(Words& words)
{
    // In trees and lists.
    const MouseButton mouse = words.Take("right") ? MouseButton::Right : MouseButton::Left;
    // "right" is taken before "double", so a line with both needs them in this order; otherwise
    // the second is read as the list's name.
    const int clicks = words.Take("double") ? 2 : 1;
    const auto click = [&](POINT place) { Click(place, mouse, clicks); };
    const std::string name = words.Next("list");
    const std::wstring text = FromUtf8(words.Rest());
    const auto id = FindId(name);
    // A name that FindId knows is a control; any other is looked up among the toolbar items, whose
    // type is needed below.
    const ToolbarItem item = id ? ToolbarItem{FindControl(*id)} : FindToolbarItem(name);
    if (auto* const tree = dynamic_cast<CTreeCtrl*>(CWnd::FromHandlePermanent(item.window))) {
        click(PlaceOfItem(*tree, text));
        return;
    }
    // Tabs, menus and combo boxes get a single left click, whatever "right" or "double" said; only
    // trees and lists use them.
    if (const auto* tabs = dynamic_cast<CTabCtrl*>(CWnd::FromHandlePermanent(item.window))) {
        ClickTab(*tabs, text);
        return;
    }
    if (auto* const list = dynamic_cast<CListCtrl*>(CWnd::FromHandlePermanent(item.window))) {
        click(PlaceOfRow(*list, text));
        return;
    }
    RECT area;
    GetWindowRect(item.window, &area);
    // Near the right edge at half height, where the arrow is: with right 200, top 10 and bottom 30
    // this is (194, 20).
    const POINT arrow{area.right - 6, (area.top + area.bottom) / 2};
    const CWnd* button = CWnd::FromHandlePermanent(item.window);
    const bool opensMenu = dynamic_cast<const CMFCMenuButton*>(button) || dynamic_cast<const QojMenuButton*>(button) ||
                           (button && std::string_view(button->GetRuntimeClass()->m_lpszClassName) ==
                                          "QVxCharacterPopup"); // a class of the library
    if (opensMenu || item.type == ZOxMiniToolbar::DropDown || item.type == ZOxMiniToolbar::ValueEdit) {
        // The answer has to be waiting before the click, as it is for the next menu that opens.
        GiveAnswer(text); // to the menu behind the arrow
        Click(arrow, MouseButton::Left);
        return;
    }
    // What is none of the kinds above is taken for a list box.
    if (!IsComboBox(item.window)) {
        click(PlaceOfEntry(item.window, FindEntry(nullptr, item.window, text)));
        return;
    }
    // Only a closed list is clicked open; a click on the arrow of an open one would close it
    // again.
    if (!SendMessage(item.window, CB_GETDROPPEDSTATE, 0, 0))
        Click(arrow, MouseButton::Left);
    const HWND list = GetListOf(item.window);
    ClickEntry(list, FindEntry(item.window, list, text));
}

// Of the windows below this one, those into which the user can type.
void CollectFields(HWND parent, std::vector<HWND>& fields)
{
    for (HWND window = GetWindow(parent, GW_CHILD); window; window = GetWindow(window, GW_HWNDNEXT)) {
        // Skips the whole branch: a field in a hidden or disabled parent can't be typed into
        // either.
        if (!IsWindowVisible(window) || !IsWindowEnabled(window))
            continue;
        const std::wstring kind = GetClassName(window);
        if ((kind == WC_EDIT || kind == RICHEDIT_CLASS) && !(GetWindowLongPtr(window, GWL_STYLE) & ES_READONLY))
            fields.push_back(window);
        // Goes on below the fields and other controls too, which is how the edit field inside a
        // combo box is found.
        CollectFields(window, fields);
    }
}

void TouchFields(HWND dialog)
{
    std::vector<HWND> fields; // one may hide another when it is touched
    CollectFields(dialog, fields);
    for (const HWND field : fields) {
        // The handles were collected earlier, and keys in one field may have destroyed, hidden or
        // disabled another since.
        if (!IsWindow(field) || !IsWindowVisible(field) || !IsWindowEnabled(field))
            continue;
        SetFocus(field);
        // "Abc" becomes "AbcX", "Abc", "Abc " and "Abc" again: the text ends as it was, but the
        // dialog has seen changes. End comes first because it drops a selection that the focus may
        // have made; the X would replace the selected text.
        for (const int key : std::initializer_list<int>{VK_END, 'X', VK_BACK, VK_SPACE, VK_BACK}) {
            Input::KeyDown(key);
            PumpMessages();
            Input::KeyUp(key);
            PumpMessages();
        }
    }
}

// The folders of a scenario aren't the same on every machine.
std::string OmitFolders(std::string text, const Folders& folders)
{
    // The order matters if one folder lies in another. With output /s/out and scenario /s,
    // "/s/out/a" becomes "a"; the scenario's folder first would leave "out/a".
    for (const std::filesystem::path& folder : {folders.output, folders.scenario, folders.shared}) {
        // An empty folder equals its own empty root path too, but must get past this check to be
        // treated as the current folder.
        if (folder == folder.root_path() && !folder.empty())
            continue; // every path begins with it
        // A scenario in the current folder names none.
        const std::string start = std::filesystem::absolute(folder.empty() ? "." : folder).lexically_normal() / "";
        // start ends with a separator, so /work/a isn't cut out of /work/abc. The search goes on
        // where the text was erased, so nothing that moved up is missed.
        for (size_t at = 0; (at = text.find(start, at)) != text.npos;)
            text.erase(at, start.size());
    }
    return text;
}

// - `choose 3417 TEXT`: the entry of a list, or of a box whose list drops down, or of a button's menu, or a tab; `#3`
//   is the third one, `Box*` the first that begins so, and in a tree `Text/Note` is the one below `Text`;
//   `choose right 3862 Text/Note` opens its menu, and `choose double` is a double click
// - `hover 20814 Red`: moves the mouse over the entry of a list, which may drop down and be open
// - `front TITLE`: the window whose title begins so comes before the others
// - `touch fields`: types a letter and a blank behind the text of each field of the dialog in front, and takes them
//   back
// - `put dialog 500 20`: moves the dialog in front, whose upper left corner is there then on the screen
// - `resize 50 0`: drags the lower right corner of the dialog in front
// - `print dialog`: the windows that are open, with their controls. Files of the scenario stand there without folder
const StepArea s_dialogSteps([](Scenario& scenario, Application& application, const Folders& folders) {
    // Collected in a buffer first, because the folders can be removed only from the finished text.
    scenario.AddPrint("dialog", [&](std::ostream& all) {
        std::ostringstream output;
        for (HWND window = GetWindow(GetDesktopWindow(), GW_CHILD); window; window = GetWindow(window, GW_HWNDNEXT))
            if (window != application.GetFrame()->GetSafeHwnd())
                PrintWindow(output, window, 0);
        // The main window was left out above with everything in it, so the front panel and the
        // dialog bars at the top of its frame are added one by one.
        if (const ZOxPanelHost* host = ZOxPanelManager::Get().GetFrontHost())
            PrintWindow(output, host->GetPanel().m_hWnd, 0);
        for (CWnd* child = application.GetFrame()->GetWindow(GW_CHILD); child; child = child->GetNextWindow())
            if (const auto* bar = dynamic_cast<const CDialogBar*>(child); bar && bar->IsAtTop())
                PrintWindow(output, bar->m_hWnd, 0);
        all << OmitFolders(output.str(), folders);
    });
    scenario.AddForPlay("choose", Choose);
    scenario.AddForPlay("hover", Hover);
    scenario.AddForPlay("front", [](Words& words) { BringToFront(FromUtf8(words.Rest())); });
    scenario.AddForPlay("touch", [&](Words& words) {
        // The word is there for the reader of a scenario; its result is ignored, and the step does
        // the same without it.
        words.Take("fields");
        TouchFields(FindFrontDialog(application));
    });
    scenario.AddForPlay("put", [&](Words& words) {
        words.Take("dialog");
        const int x = words.Integer("x"), y = words.Integer("y");
        // The flags keep size and z-order, so the null window and the zeros for the size aren't
        // used.
        SetWindowPos(FindFrontDialog(application), nullptr, x, y, 0, 0, SWP_NOSIZE | SWP_NOZORDER);
    });
    // Drags the lower right corner of the dialog in front.
    scenario.AddForPlay("resize", [&](Words& words) {
        RECT area;
        GetWindowRect(FindFrontDialog(application), &area);
        // The right and bottom of a window's rectangle lie just outside it, so 2 less is still on
        // the border that resizes. With right 400 and bottom 300 the drag starts at (398, 298),
        // and `resize 50 0` ends at (448, 298).
        const POINT corner{area.right - 2, area.bottom - 2};
        // Read before the button goes down: a missing number ends the step while the button is
        // still up.
        const int dx = words.Integer("to the right"), dy = words.Integer("down");
        MoveTo(corner);
        Press(MouseButton::Left, true);
        MoveTo({corner.x + dx, corner.y + dy});
        Press(MouseButton::Left, false);
        PumpMessagesFor(kPause);
    });
});
} // namespace
