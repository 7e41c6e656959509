/*
 * Implements the list view: its rows and cells, their state, the columns, and the geometry of the
 * report and icon views. OnMessage offers each message to the item, column, place and look
 * handlers before it deals with window messages itself, and what remains goes to HandleRows.
 * Columns live in a child header window, with m_subItems alongside telling which cell each one
 * shows. Changes of rows end in ChangeRows, which marks the layout stale, while changes of
 * columns, scrolling and view type call Arrange at once. State changes go through SetState, where
 * the parent may refuse them and m_focused is kept in step.
 */
#include "Windows/Controls/ListViewControl.h"

#include "Windows/Controls/ControlClasses.h"

#include <algorithm>
#include <numeric>
#include <utility>

namespace {

// The constant exists for its initialiser, which registers the class while the program starts.
const bool s_listViewIsRegistered = RegisterControl<ListViewControl>(WC_LISTVIEW);

constexpr int kHeaderId = 0;
constexpr int kCheckWidth = 18; // a check box and its gap
constexpr int kCheckSize = 13;

// The length is tested first; an empty start matches every text.
bool StartsWith(std::wstring_view text, std::wstring_view start)
{
    return text.size() >= start.size() && CompareText(text.substr(0, start.size()), start) == 0;
}

} // namespace

LRESULT ListViewControl::OnMessage(UINT message, WPARAM wParam, LPARAM lParam)
{
    // A handler returns an empty optional for a message that isn't its own, so an answer of 0
    // still counts as handled and ends the search.
    for (const auto handle : {&ListViewControl::OnItemMessage, &ListViewControl::OnColumnMessage,
                              &ListViewControl::OnPlaceMessage, &ListViewControl::OnLookMessage})
        if (const auto answer = (this->*handle)(message, wParam, lParam))
            return *answer;

    switch (message) {
    case WM_CREATE: {
        const HWND header = CreateWindowEx(0, WC_HEADER, {}, WS_CHILD | FlagIf(!Has(LVS_NOSORTHEADER), HDS_BUTTONS), 0,
                                           0, 0, 0, m_window, kHeaderId);
        // Has to be set before Arrange, which does no layout without a header.
        m_header = static_cast<HeaderControl*>(GetWindowContent(header));
        m_type = Style() & LVS_TYPEMASK;
        MeasureRows();
        Arrange();
        return 0;
    }
    case WM_SETFONT:
    case WM_WINDOWPOSCHANGED: // an owner that comes later sends this to be asked again
        // Breaks instead of returning, so that HandleRows gets these messages as well.
        MeasureRows();
        break;
    case WM_STYLECHANGED:
        // Other style bits can change without effect here. A new view type counts lines
        // differently, so the old scroll position would mean nothing and goes back to 0.
        if (const DWORD type = Style() & LVS_TYPEMASK; std::exchange(m_type, type) != type) {
            m_editor.End(false);
            m_top = m_left = 0;
            Arrange();
        }
        return 0;
    case WM_DESTROY:
        m_editor.End(false);
        // Clearing here, while the window still exists, sends the parent its delete notifications,
        // in which it can release what the items' lParam refers to.
        Clear();
        return 0;
    case WM_LBUTTONDOWN:
    case WM_LBUTTONDBLCLK:
    case WM_RBUTTONDOWN:
        OnMouseDown(message, PointOf(lParam), static_cast<UINT>(wParam));
        return 0;
    case WM_MOUSEMOVE:
        OnMouseMove(PointOf(lParam));
        return 0;
    case WM_LBUTTONUP:
        OnMouseUp(PointOf(lParam));
        return 0;
    case WM_RBUTTONUP:
        Notify(NM_RCLICK, HitTest(PointOf(lParam)).iItem, 0, PointOf(lParam));
        break; // the default makes WM_CONTEXTMENU of it
    case WM_NOTIFY:
        // Only the list's own header is handled here; notifications from other children go on to
        // HandleRows.
        if (auto& header = *reinterpret_cast<NMHDR*>(lParam); header.hwndFrom == GetDlgItem(m_window, kHeaderId))
            return OnHeaderNotify(reinterpret_cast<NMHEADERW&>(header));
        break;
    // The header sends this to its parent, which is the list, but it is the list's listener that
    // draws.
    case WM_DRAWITEM: // of the header
        return SendMessage(Listener(), message, wParam, lParam);
    }
    return HandleRows(message, wParam, lParam);
}

// Reacts to the header first and then passes the same notification on, returning the listener's
// answer so that a refusal such as that of HDN_BEGINTRACK gets back to the header. kFontChanged is
// the exception and stays between the two controls.
LRESULT ListViewControl::OnHeaderNotify(NMHEADERW& header)
{
    switch (header.hdr.code) {
    case HeaderControl::kFontChanged:
        Arrange();
        return 0;
    case HDN_ITEMCHANGED:
        Arrange();
        break;
    case HDN_ITEMCLICK:
        // There is no row in a column click, hence -1; the column travels as iSubItem.
        Notify(LVN_COLUMNCLICK, -1, header.iItem);
        break;
    case HDN_DIVIDERDBLCLICK:
        m_header->SetWidth(header.iItem, FittingWidth(header.iItem, false));
        break;
    }
    return SendMessage(Listener(), WM_NOTIFY, header.hdr.idFrom, LPARAM(&header));
}

// --- Items ---------------------------------------------------------------------------------------------------------

std::optional<LRESULT> ListViewControl::OnItemMessage(UINT message, WPARAM wParam, LPARAM lParam)
{
    // Signed, because -1 has a meaning: all items for LVM_SETITEMSTATE, and a start before the
    // first for LVM_GETNEXTITEM and LVM_FINDITEM.
    const int index = static_cast<int>(wParam);
    switch (message) {
    case LVM_GETITEMCOUNT:
        return Count();
    case LVM_SETITEMCOUNT:
        SetCount(index);
        return 0;
    case LVM_INSERTITEM:
        return Insert(*reinterpret_cast<const LVITEMW*>(lParam));
    case LVM_DELETEITEM:
        return Delete(index);
    case LVM_DELETEALLITEMS:
        Clear();
        return TRUE;
    case LVM_GETITEM:
        return Read(*reinterpret_cast<LVITEMW*>(lParam));
    case LVM_SETITEM: {
        const auto& item = *reinterpret_cast<const LVITEMW*>(lParam);
        if (!IsRow(item.iItem))
            return FALSE;
        // Write leaves the state alone; that goes through SetState, which notifies the parent. The
        // answer is TRUE even if the parent refuses the state.
        Write(item, m_rows[item.iItem]);
        if (item.mask & LVIF_STATE)
            SetState(item.iItem, item.state, item.stateMask);
        RedrawRow(item.iItem);
        return TRUE;
    }
    // The item comes from wParam and the mask is set here, so the caller needs to fill in only
    // iSubItem, pszText and cchTextMax. The buffer must be a real one, since the answer is the
    // length of what stands in it afterwards.
    case LVM_GETITEMTEXT: {
        auto& item = *reinterpret_cast<LVITEMW*>(lParam);
        item.iItem = index;
        item.mask = LVIF_TEXT;
        if (!Read(item))
            return 0;
        return std::char_traits<wchar_t>::length(item.pszText);
    }
    case LVM_SETITEMTEXT: {
        LVITEMW item = *reinterpret_cast<const LVITEMW*>(lParam);
        item.mask = LVIF_TEXT;
        if (!IsRow(index))
            return FALSE;
        Write(item, m_rows[index]);
        RedrawRow(index);
        return TRUE;
    }
    case LVM_SETITEMSTATE: {
        const auto& item = *reinterpret_cast<const LVITEMW*>(lParam);
        if (index == -1)
            for (int i = 0; i < Count(); ++i)
                SetState(i, item.state, item.stateMask);
        // For -1 the answer is TRUE even if the parent refused some of the changes.
        return index == -1 || (IsRow(index) && SetState(index, item.state, item.stateMask));
    }
    case LVM_GETITEMSTATE:
        return IsRow(index) ? m_rows[index].state & static_cast<UINT>(lParam) : 0;
    case LVM_GETNEXTITEM:
        return Next(index, static_cast<UINT>(lParam));
    case LVM_GETSELECTEDCOUNT:
        return SelectedCount();
    case LVM_GETSELECTIONMARK:
        return m_anchor;
    case LVM_SETSELECTIONMARK:
        return std::exchange(m_anchor, static_cast<int>(lParam));
    case LVM_FINDITEM:
        return Find(index, *reinterpret_cast<const LVFINDINFOW*>(lParam));
    case LVM_SORTITEMS:
    case LVM_SORTITEMSEX:
        // wParam is the argument that is handed through to each comparison.
        Sort(reinterpret_cast<PFNLVCOMPARE>(lParam), static_cast<LPARAM>(wParam), message == LVM_SORTITEMSEX);
        return TRUE;
    case LVM_EDITLABEL:
        return LRESULT(EditLabel(index));
    case LVM_GETEDITCONTROL:
        return LRESULT(m_editor.Edit());
    }
    return std::nullopt;
}

// Takes whole items only: a sub-item or a negative index gives -1. An index past the end appends,
// and the answer is the place where the row really went.
int ListViewControl::Insert(const LVITEMW& item)
{
    if (item.iSubItem != 0 || item.iItem < 0)
        return -1;
    Row row;
    row.cells.resize(1);
    Write(item, row);
    if (m_exStyle & LVS_EX_CHECKBOXES)
        row.state = INDEXTOSTATEIMAGEMASK(1);
    int at = std::min(item.iItem, Count());
    // With a sorting style the requested index is ignored. upper_bound puts a row after its
    // equals: "b" inserted into "a", "b", "c" lands at 2. This relies on the rows being in order
    // already.
    if (Has(LVS_SORTASCENDING | LVS_SORTDESCENDING)) {
        const int direction = Has(LVS_SORTDESCENDING) ? -1 : 1;
        const auto goesBefore = [&](const Row& a, const Row& b) {
            return CompareText(a.cells[0].text, b.cells[0].text) * direction < 0;
        };
        at = static_cast<int>(std::ranges::upper_bound(m_rows, row, goesBefore) - m_rows.begin());
    }
    m_rows.insert(m_rows.begin() + at, std::move(row));
    // The focus and the anchor belong to rows, not places: with the focus on 2, an insertion at 2
    // moves it to 3.
    for (int* marked : {&m_focused, &m_anchor})
        if (*marked >= at)
            ++*marked;
    // Only now is the row in the list, where SetState needs it. Without a mask, the bits set in
    // `state` serve as the mask, so they are switched on and the others stay.
    if (item.mask & LVIF_STATE)
        SetState(at, item.state, item.stateMask ? item.stateMask : item.state);
    ChangeRows();
    Notify(LVN_INSERTITEM, at);
    return at;
}

// Stores the masked members in a row, growing its cells as far as iSubItem. lParam and indent
// belong to the whole row, whichever sub-item is named. State isn't stored here; callers hand it
// to SetState.
void ListViewControl::Write(const LVITEMW& from, Row& row)
{
    if (from.iSubItem < 0)
        return;
    if (row.cells.size() <= static_cast<size_t>(from.iSubItem))
        row.cells.resize(from.iSubItem + 1);
    Cell& cell = row.cells[from.iSubItem];
    if (from.mask & LVIF_TEXT) {
        // LPSTR_TEXTCALLBACK is a marker and not a text, so it is recognised before the pointer is
        // read. A null pointer gives an empty text.
        cell.asksForText = from.pszText == LPSTR_TEXTCALLBACK;
        cell.text = cell.asksForText || !from.pszText ? L"" : from.pszText;
    }
    if (from.mask & LVIF_IMAGE)
        cell.image = from.iImage;
    if (from.mask & LVIF_PARAM)
        row.data = from.lParam;
    if (from.mask & LVIF_INDENT)
        row.indent = from.iIndent;
}

// Fills only the members named in the mask. Texts and images come through Text and ImageOf, so
// reading an item can send LVN_GETDISPINFO to the parent.
bool ListViewControl::Read(LVITEMW& into)
{
    if (!IsRow(into.iItem))
        return false;
    const Row& row = m_rows[into.iItem];
    if (into.mask & LVIF_TEXT)
        CopyText(Text(into.iItem, into.iSubItem), into.pszText, into.cchTextMax);
    if (into.mask & LVIF_IMAGE)
        into.iImage = ImageOf(into.iItem, into.iSubItem);
    // Only the bits asked for in stateMask are returned; a mask of 0 gives 0.
    if (into.mask & LVIF_STATE)
        into.state = row.state & into.stateMask;
    if (into.mask & LVIF_PARAM)
        into.lParam = row.data;
    if (into.mask & LVIF_INDENT)
        into.iIndent = row.indent;
    return true;
}

BOOL ListViewControl::Delete(int index)
{
    if (!IsRow(index))
        return FALSE;
    // Sent before the row goes, because Notify takes the lParam from it.
    Notify(LVN_DELETEITEM, index);
    m_rows.erase(m_rows.begin() + index);
    // Deleting row 2 moves a focus on 5 to 4 and turns a focus on 2 into -1, none.
    for (int* marked : {&m_focused, &m_anchor}) {
        if (*marked == index)
            *marked = -1;
        else if (*marked > index)
            --*marked;
    }
    ChangeRows();
    return TRUE;
}

void ListViewControl::Clear()
{
    // The parent may do without a notification for each item.
    if (!m_rows.empty() && Notify(LVN_DELETEALLITEMS, -1) == 0)
        for (int i = Count() - 1; i >= 0; --i)
            Notify(LVN_DELETEITEM, i);
    // The rows outlast the notifications above, which carry each item's lParam.
    m_rows.clear();
    m_focused = m_anchor = -1;
    m_top = 0;
    ChangeRows();
}

// A list without data of its own asks for everything that it shows.
void ListViewControl::SetCount(int count)
{
    if (!Has(LVS_OWNERDATA) || count < 0)
        return;
    Row row;
    // Each new row gets a cell per column that asks the parent for text and image, and at least
    // one cell even without columns, since other code reads cells[0]. Rows that are already there
    // keep their state.
    row.cells.resize(std::max(1, ColumnCount()), {L"", I_IMAGECALLBACK, true});
    m_rows.resize(count, row);
    if (m_focused >= count)
        m_focused = -1;
    ChangeRows();
}

// Sorts a list of indexes first and moves the rows afterwards, so that comparisons by index refer
// to places that hold still meanwhile. Rows that compare equal keep their order.
void ListViewControl::Sort(PFNLVCOMPARE compare, LPARAM argument, bool byIndex)
{
    std::vector<int> order(m_rows.size());
    std::iota(order.begin(), order.end(), 0);
    std::ranges::stable_sort(order, [&](int a, int b) {
        return byIndex ? compare(a, b, argument) < 0 : compare(m_rows[a].data, m_rows[b].data, argument) < 0;
    });
    std::vector<Row> sorted;
    sorted.reserve(m_rows.size());
    for (const int index : order)
        sorted.push_back(std::move(m_rows[index]));
    m_rows = std::move(sorted);
    // order[new] is the old place, so finding the old index in it gives the new one: with order
    // {2, 0, 1}, a focus on 2 moves to 0.
    for (int* marked : {&m_focused, &m_anchor})
        if (*marked >= 0)
            *marked = static_cast<int>(std::ranges::find(order, *marked) - order.begin());
    Redraw();
}

// Returns the first match after startAfter, or -1. An lParam search asks the parent nothing, while
// a text search may ask it for the text of each row.
int ListViewControl::Find(int startAfter, const LVFINDINFOW& find)
{
    const auto matches = [&](int index) {
        if (find.flags & LVFI_PARAM)
            return m_rows[index].data == find.lParam;
        const std::wstring text = Text(index, 0);
        return find.flags & LVFI_PARTIAL ? StartsWith(text, find.psz) : CompareText(text, find.psz) == 0;
    };
    const int start = startAfter + 1;
    // With wrapping, the loop runs on past the end and the remainder brings it back: of 5 rows, a
    // start after 3 visits 4, 0, 1, 2, 3, and so the starting row last. An empty list searched
    // from -1 never enters the loop, so nothing is divided by 0.
    const int last = find.flags & LVFI_WRAP ? start + Count() : Count();
    for (int i = start; i < last; ++i)
        if (matches(i % Count()))
            return i % Count();
    return -1;
}

// Here `column` is the sub-item, not the position of a column. A cell that the row doesn't have
// reads as empty, but the row itself must exist. Text supplied by the parent isn't kept, so each
// call asks again.
std::wstring ListViewControl::Text(int row, int column)
{
    const auto& cells = m_rows[row].cells;
    if (column < 0 || static_cast<size_t>(column) >= cells.size())
        return {};
    if (!cells[column].asksForText)
        return cells[column].text;
    wchar_t buffer[260] = {};
    NMLVDISPINFOW info;
    info.item = {LVIF_TEXT, row, column, 0, 0, buffer, int(std::size(buffer)), 0, m_rows[row].data, 0};
    SendNotify(info.hdr, LVN_GETDISPINFO);
    // The parent may have replaced the pointer, so the text is taken from there and not from the
    // buffer. If it wrote nothing, the zeroed buffer gives an empty text.
    return info.item.pszText ? info.item.pszText : L"";
}

int ListViewControl::ImageOf(int row, int column)
{
    const auto& cells = m_rows[row].cells;
    const int image = column >= 0 && static_cast<size_t>(column) < cells.size() ? cells[column].image : I_IMAGENONE;
    if (image != I_IMAGECALLBACK)
        return image;
    NMLVDISPINFOW info;
    // Starts with I_IMAGENONE, so a parent that doesn't answer leaves the cell without an image.
    info.item = {LVIF_IMAGE, row, column, 0, 0, nullptr, 0, I_IMAGENONE, m_rows[row].data, 0};
    SendNotify(info.hdr, LVN_GETDISPINFO);
    return info.item.iImage;
}

// The row may be -1 for notifications about no single item; lParam is then 0. Returns the parent's
// answer.
LRESULT ListViewControl::Notify(int code, int row, int column, POINT point)
{
    NMLISTVIEW info;
    info.iItem = row;
    info.iSubItem = column;
    info.ptAction = point;
    info.lParam = IsRow(row) ? m_rows[row].data : 0;
    return SendNotify(info.hdr, code);
}

// --- State ---------------------------------------------------------------------------------------------------------

bool ListViewControl::SetState(int index, UINT state, UINT mask)
{
    // Only the masked bits change: old 0x1002 with state 0x1 and mask 0x1 becomes 0x1003.
    const UINT old = m_rows[index].state;
    const UINT changed = (old & ~mask) | (state & mask);
    // No notification when nothing changes. This also makes it cheap for SelectOnly to run over
    // all the rows.
    if (changed == old)
        return true;

    NMLISTVIEW info;
    info.iItem = index;
    info.uOldState = old;
    info.uNewState = changed;
    info.uChanged = LVIF_STATE;
    info.lParam = m_rows[index].data;
    if (SendNotify(info.hdr, LVN_ITEMCHANGING) != 0)
        return false;
    // The parent may have deleted rows while it handled the notification, so the index is checked
    // again before it is used.
    if (!IsRow(index))
        return true;

    const bool isSelected = changed & LVIS_SELECTED;
    const bool isFocused = changed & LVIS_FOCUSED;
    // Stored before the other rows are changed, so that the nested calls and the handlers they
    // reach already see the new state.
    m_rows[index].state = changed;
    if (isFocused && m_focused != index) {
        // m_focused moves on before the old row loses its bit. The other way round, the nested
        // call would find itself still the focused row and set m_focused to -1.
        const int before = std::exchange(m_focused, index);
        if (IsRow(before))
            SetState(before, 0, LVIS_FOCUSED);
    } else if (!isFocused && m_focused == index) {
        m_focused = -1;
    }
    // A row newly selected in a single selection deselects the others. Those nested calls only
    // clear the bit, so they don't come back here.
    if (isSelected && Has(LVS_SINGLESEL) && !(old & LVIS_SELECTED))
        for (int i = 0; i < Count(); ++i)
            if (i != index)
                SetState(i, 0, LVIS_SELECTED);
    // The nested calls have notified the parent too, so the row may be gone by now.
    if (!IsRow(index))
        return true;
    RedrawRow(index);
    SendNotify(info.hdr, LVN_ITEMCHANGED);
    return true;
}

// Takes the ends in either order, both included, and deselects the rest. -1 for both clears the
// selection.
void ListViewControl::SelectOnly(int first, int last)
{
    if (first > last)
        std::swap(first, last);
    for (int i = 0; i < Count(); ++i)
        SetState(i, FlagIf(first <= i && i <= last, LVIS_SELECTED), LVIS_SELECTED);
}

// Searches after the given index, so -1 begins at the first row. With both flags a row must be
// selected and focused.
int ListViewControl::Next(int after, UINT flags) const
{
    const UINT wanted = FlagIf(flags & LVNI_SELECTED, LVIS_SELECTED) | FlagIf(flags & LVNI_FOCUSED, LVIS_FOCUSED);
    for (int i = after + 1; i < Count(); ++i)
        if ((m_rows[i].state & wanted) == wanted)
            return i;
    return -1;
}

int ListViewControl::SelectedCount() const
{
    return static_cast<int>(std::ranges::count_if(m_rows, [](const Row& row) { return row.state & LVIS_SELECTED; }));
}

// 0x2000, checked, becomes 0x1000, and any other state image becomes 0x2000. The mask keeps
// selection and focus, and the parent can refuse the change as with others.
void ListViewControl::ToggleCheck(int index)
{
    const bool isChecked = (m_rows[index].state & LVIS_STATEIMAGEMASK) == INDEXTOSTATEIMAGEMASK(2);
    SetState(index, INDEXTOSTATEIMAGEMASK(isChecked ? 1 : 2), LVIS_STATEIMAGEMASK);
}

// Shift selects from the anchor and leaves it in place, so the range can be drawn anew: with the
// anchor on 2, shift on 5 selects 2 to 5 and shift on 3 then selects 2 to 3. Control turns a
// single row over and needs an existing one; the plain case also accepts -1, which deselects
// everything.
void ListViewControl::Choose(int index, bool isShiftHeld, bool isControlHeld)
{
    const bool isSingle = Has(LVS_SINGLESEL);
    if (isShiftHeld && !isSingle && IsRow(m_anchor)) {
        SelectOnly(m_anchor, index);
    } else if (isControlHeld && !isSingle) {
        m_anchor = index;
        SetState(index, m_rows[index].state ^ LVIS_SELECTED, LVIS_SELECTED);
    } else {
        m_anchor = index;
        SelectOnly(index, index);
    }
    // Checked only now, since the index may be -1 or the notifications may have removed the row.
    if (IsRow(index))
        SetState(index, LVIS_FOCUSED, LVIS_FOCUSED);
}

// --- Columns -------------------------------------------------------------------------------------------------------

std::optional<LRESULT> ListViewControl::OnColumnMessage(UINT message, WPARAM wParam, LPARAM lParam)
{
    const int index = static_cast<int>(wParam);
    switch (message) {
    case LVM_INSERTCOLUMN: {
        // An index out of range is brought to the nearest end, and the answer tells where the
        // column went.
        const int at = std::clamp(index, 0, ColumnCount());
        InsertColumn(at, *reinterpret_cast<const LVCOLUMNW*>(lParam));
        return at;
    }
    case LVM_DELETECOLUMN: {
        if (!IsColumn(index))
            return FALSE;
        // Remembered before the erasing, because the cells to remove are found by sub-item.
        // Sub-item 0 is the item itself, so its cells stay even when its column goes.
        const auto subItem = static_cast<size_t>(m_subItems[index]);
        m_header->Items().erase(m_header->Items().begin() + index);
        m_subItems.erase(m_subItems.begin() + index);
        for (Row& row : m_rows)
            if (subItem > 0 && subItem < row.cells.size())
                row.cells.erase(row.cells.begin() + subItem);
        // The cells behind the removed one have moved down, and the columns must follow: {0, 1, 2}
        // without column 1 becomes {0, 1}.
        for (int& other : m_subItems)
            if (subItem > 0 && static_cast<size_t>(other) > subItem)
                --other;
        Arrange();
        return TRUE;
    }
    case LVM_GETCOLUMN:
        if (IsColumn(index))
            ReadColumn(index, *reinterpret_cast<LVCOLUMNW*>(lParam));
        return IsColumn(index);
    case LVM_SETCOLUMN:
        if (IsColumn(index))
            WriteColumn(*reinterpret_cast<const LVCOLUMNW*>(lParam), index);
        return IsColumn(index);
    case LVM_GETCOLUMNWIDTH:
        return IsColumn(index) ? m_header->Items()[index].width : 0;
    case LVM_SETCOLUMNWIDTH: {
        const int width = static_cast<int>(lParam);
        if (!IsColumn(index))
            return FALSE;
        // Negative widths ask for a fitting one, with the title only for LVSCW_AUTOSIZE_USEHEADER.
        m_header->SetWidth(index, width < 0 ? FittingWidth(index, width == LVSCW_AUTOSIZE_USEHEADER) : width);
        return TRUE;
    }
    case LVM_GETHEADER:
        return LRESULT(GetDlgItem(m_window, kHeaderId));
    }
    return std::nullopt;
}

// The header's items and m_subItems run in parallel, so both need their entry before WriteColumn
// uses the index. A column shows the sub-item of its own position unless LVCF_SUBITEM says
// otherwise.
void ListViewControl::InsertColumn(int index, const LVCOLUMNW& column)
{
    m_header->Items().insert(m_header->Items().begin() + index, HeaderItem());
    m_subItems.insert(m_subItems.begin() + index, index);
    WriteColumn(column, index);
}

void ListViewControl::WriteColumn(const LVCOLUMNW& from, int index)
{
    HeaderItem& item = m_header->Items()[index];
    if (from.mask & LVCF_TEXT)
        item.title = from.pszText ? from.pszText : L"";
    // Replaces the whole format, so a sort arrow or image flag is lost with it. LVCF_IMAGE is
    // handled further down so that its flag survives when both come together.
    if (from.mask & LVCF_FMT)
        item.format = HDF_STRING | (from.fmt & LVCFMT_JUSTIFYMASK);
    if (from.mask & LVCF_WIDTH)
        item.width = from.cx;
    if (from.mask & LVCF_SUBITEM)
        m_subItems[index] = from.iSubItem;
    if (from.mask & LVCF_IMAGE) {
        item.image = from.iImage;
        item.format |= HDF_IMAGE;
    }
    Arrange();
}

// Only the text depends on the mask, since it needs a buffer; the other members are filled in
// whether asked for or not.
void ListViewControl::ReadColumn(int index, LVCOLUMNW& into) const
{
    const HeaderItem& item = m_header->Items()[index];
    if (into.mask & LVCF_TEXT)
        CopyText(item.title, into.pszText, into.cchTextMax);
    into.fmt = item.format & LVCFMT_JUSTIFYMASK;
    into.cx = item.width;
    into.iSubItem = m_subItems[index];
    into.iImage = item.image;
}

// The widest label counts together with what stands before it, such as indent, check box and icon.
// Each row is measured, and cells that ask for their text send a notification each.
int ListViewControl::FittingWidth(int column, bool withTitle)
{
    int width = 0;
    for (int row = 0; row < Count(); ++row) {
        const RECT cell = CellRect(row, column);
        const RECT label = PartRect(row, column, LVIR_LABEL);
        width =
            std::max<int>(width, label.left - cell.left + MeasureText(Text(row, m_subItems[column])).cx + 2 * kMargin);
    }
    if (!withTitle)
        return width;
    width = std::max<int>(width, MeasureText(m_header->Items()[column].title).cx + 2 * kMargin + 12);
    // The last column takes at least what the others leave: with a client width of 500 and 300 for
    // the others, that is 200.
    const int others = m_header->Width() - m_header->Items()[column].width;
    return column == ColumnCount() - 1 ? std::max<int>(width, Client().right - others) : width;
}

// --- Places --------------------------------------------------------------------------------------------------------

std::optional<LRESULT> ListViewControl::OnPlaceMessage(UINT message, WPARAM wParam, LPARAM lParam)
{
    const int index = static_cast<int>(wParam);
    switch (message) {
    case LVM_GETITEMRECT: {
        auto& rect = *reinterpret_cast<RECT*>(lParam);
        // `left` carries the question and is overwritten by the answer, so it is read first.
        const int part = rect.left;
        if (!IsRow(index))
            return FALSE;
        rect = part == LVIR_BOUNDS ? RowRect(index) : PartRect(index, 0, part);
        return TRUE;
    }
    case LVM_GETSUBITEMRECT: {
        auto& rect = *reinterpret_cast<RECT*>(lParam);
        const int column = rect.top, part = rect.left;
        if (!IsRow(index) || !IsColumn(column))
            return FALSE;
        rect = part == LVIR_BOUNDS ? CellRect(index, column) : PartRect(index, column, part);
        return TRUE;
    }
    case LVM_HITTEST:
    case LVM_SUBITEMHITTEST: {
        auto& test = *reinterpret_cast<LVHITTESTINFO*>(lParam);
        test = HitTest(test.pt);
        // Without full row selection only the first column counts as the item, except for
        // LVM_SUBITEMHITTEST, which wants the cell.
        if (message == LVM_HITTEST && test.iSubItem > 0 && !(m_exStyle & LVS_EX_FULLROWSELECT))
            test.iItem = -1;
        return test.iItem;
    }
    case LVM_ENSUREVISIBLE:
        if (IsRow(index))
            ShowItem(index);
        return IsRow(index);
    case LVM_SCROLL:
        // The vertical distance comes in pixels but the list scrolls by whole lines: with rows of
        // 20, 50 moves two lines and 15 none. Sideways it stays in pixels.
        ScrollTo(m_top + static_cast<int>(lParam) / std::max(1, m_rowHeight), m_left + index);
        return TRUE;
    case LVM_GETTOPINDEX:
        // m_top counts lines, and in the icon view a line holds several items.
        return m_top * m_itemsPerLine;
    case LVM_GETCOUNTPERPAGE:
        return RowsPerPage() * m_itemsPerLine;
    case LVM_GETSTRINGWIDTH:
        return MeasureText(reinterpret_cast<const wchar_t*>(lParam)).cx;
    case LVM_REDRAWITEMS:
    case LVM_UPDATE:
        Redraw();
        return TRUE;
    }
    return std::nullopt;
}

void ListViewControl::MeasureRows()
{
    if (!Has(LVS_OWNERDRAWFIXED))
        return;
    // The line height goes in as a proposal, which stands if the listener doesn't answer.
    MEASUREITEMSTRUCT measure{ODT_LISTVIEW, UINT(Id()), 0, UINT(Client().right), UINT(LineHeight()), 0};
    SendMessage(Listener(), WM_MEASUREITEM, measure.CtlID, LPARAM(&measure));
    m_ownerRowHeight = static_cast<int>(measure.itemHeight);
    m_isArranged = false;
}

// 0 when there is no header to show, so the rows begin at the top. Until the header exists or has
// a height of its own, one is derived from the font.
int ListViewControl::HeaderHeight() const
{
    if (!IsReport() || Has(LVS_NOCOLUMNHEADER))
        return 0;
    const int own = m_header ? m_header->OwnHeight() : 0;
    return own ? own : LineHeight() + 8;
}

// Counts rows that fit completely, but at least one: a client height of 210 with a header of 24
// and rows of 20 gives 9. The inner max guards against a row height not yet set.
int ListViewControl::RowsPerPage() const
{
    return std::max(1, (static_cast<int>(Client().bottom) - HeaderHeight()) / std::max(1, m_rowHeight));
}

RECT ListViewControl::RowRect(int index) const
{
    const int top = HeaderHeight() + (index / m_itemsPerLine - m_top) * m_rowHeight;
    if (ShowsIcons()) {
        const int itemWidth = static_cast<int>(Client().right) / m_itemsPerLine;
        const int left = index % m_itemsPerLine * itemWidth;
        return {left, top, left + itemWidth, top + m_rowHeight};
    }
    const int width = IsReport() ? m_header->Width() : static_cast<int>(Client().right);
    return {-m_left, top, width - m_left, top + m_rowHeight};
}

RECT ListViewControl::CellRect(int row, int column) const
{
    const RECT rect = RowRect(row);
    if (!IsReport() || !IsColumn(column))
        return rect;
    const RECT title = m_header->ItemRect(column);
    // The header's coordinates don't include scrolling, because Arrange moves its window instead;
    // the cells have to subtract m_left.
    return {title.left - m_left, rect.top, title.right - m_left, rect.bottom};
}

RECT ListViewControl::CheckRect(int row) const
{
    const RECT cell = CellRect(row, 0);
    const int top = cell.top + (m_rowHeight - kCheckSize) / 2;
    // The indent of 16 pixels a step must match PartRect, or the box and the label drift apart.
    const int left = cell.left + kMargin / 2 + m_rows[row].indent * 16;
    return {left, top, left + kCheckSize, top + kCheckSize};
}

// 0 by 0 without an image list, so that row heights then follow from the font.
SIZE ListViewControl::IconSize() const
{
    int width = 0, height = 0;
    if (const HIMAGELIST images = m_images[ShowsIcons() ? LVSIL_NORMAL : LVSIL_SMALL])
        ImageList_GetIconSize(images, &width, &height);
    return {width, height};
}

RECT ListViewControl::PartRect(int row, int column, int part)
{
    RECT rect = CellRect(row, column);
    if (ShowsIcons()) {
        const SIZE icon = IconSize();
        const LONG middle = (rect.left + rect.right) / 2, below = rect.top + kMargin + icon.cy;
        if (part == LVIR_ICON)
            return {middle - icon.cx / 2, rect.top + kMargin, middle - icon.cx / 2 + icon.cx, below};
        return part == LVIR_LABEL ? RECT{rect.left, below, rect.right, below + LineHeight() + 4} : rect;
    }
    if (column == 0) {
        rect.left += m_rows[row].indent * 16;
        if (m_exStyle & LVS_EX_CHECKBOXES)
            rect.left += kCheckWidth;
    }
    // Taken after indent and check box, so for the first column even LVIR_BOUNDS leaves these out.
    const RECT bounds = rect;
    int width = 0, height = 0;
    const bool canHaveImage = column == 0 || m_exStyle & LVS_EX_SUBITEMIMAGES;
    const int subItem = IsColumn(column) ? m_subItems[column] : 0;
    // The first column keeps room for an icon whenever there is a small image list, so labels line
    // up even where an item has none. Other columns do so only for a cell with a real image, and
    // finding that out may ask the parent.
    if (canHaveImage && m_images[LVSIL_SMALL] && (column == 0 || ImageOf(row, subItem) >= 0))
        ImageList_GetIconSize(m_images[LVSIL_SMALL], &width, &height);
    const int iconRight = rect.left + (width ? width + kMargin / 2 : 0);
    if (part == LVIR_ICON)
        return {rect.left + (width ? kMargin / 2 : 0), rect.top, iconRight, rect.bottom};
    // The limit keeps `left` from passing `right` when a column is narrower than its icon.
    return {std::min<LONG>(part == LVIR_LABEL ? iconRight : bounds.left, rect.right), rect.top, rect.right,
            rect.bottom};
}

LVHITTESTINFO ListViewControl::HitTest(POINT client)
{
    LVHITTESTINFO test{client, LVHT_NOWHERE, -1, 0};
    // Gives the first item of the line that was hit; in the icon view the loop then walks right to
    // the one under the point.
    int row = m_rowHeight > 0 ? ((client.y - HeaderHeight()) / m_rowHeight + m_top) * m_itemsPerLine : -1;
    while (ShowsIcons() && IsRow(row) && client.x >= RowRect(row).right && (row + 1) % m_itemsPerLine)
        ++row;
    // The test against the header is needed because division rounds toward 0: 4 pixels above the
    // rows would otherwise still hit the top one.
    if (client.y < HeaderHeight() || !IsRow(row) || client.x >= RowRect(row).right || client.x < 0)
        return test;
    int column = 0;
    while (IsReport() && column < ColumnCount() - 1 && client.x >= CellRect(row, column).right)
        ++column;
    test.iItem = row;
    test.iSubItem = column;
    const auto contains = [&](const RECT& rect) { return client.x >= rect.left && client.x < rect.right; };
    // Only the horizontal position is compared, so the check box reacts over the full row height.
    // Whatever is neither box nor icon counts as the label, including the empty space after the
    // text.
    if (column == 0 && m_exStyle & LVS_EX_CHECKBOXES && contains(CheckRect(row)))
        test.flags = LVHT_ONITEMSTATEICON;
    else if (contains(PartRect(row, column, LVIR_ICON)))
        test.flags = LVHT_ONITEMICON;
    else
        test.flags = LVHT_ONITEMLABEL;
    return test;
}

void ListViewControl::ScrollTo(int top, int left)
{
    const int oldTop = m_top, oldLeft = m_left;
    m_top = top;
    m_left = left;
    Arrange();
    // Compared after Arrange, so that an editor is ended only if the position really differs in
    // the end.
    if (m_top == oldTop && m_left == oldLeft)
        return;
    if (m_editor.Edit())
        m_editor.End(true);
}

// Only marks the layout as stale, so that adding many rows doesn't run Arrange for each.
void ListViewControl::ChangeRows()
{
    m_isArranged = false;
    Redraw();
}

// Works out row height, items per line and scroll bars, then places the header to match. Before
// the header exists there is nothing to lay out.
void ListViewControl::Arrange()
{
    m_isArranged = true;
    if (!m_header)
        return;
    const SIZE icon = IconSize();
    if (ShowsIcons()) {
        constexpr int kNarrowest = 75; // so that names have room
        const int itemWidth = std::max<int>(kNarrowest, icon.cx + 4 * kMargin);
        m_rowHeight = icon.cy + LineHeight() + 3 * kMargin;
        for (int pass = 0; pass < 2; ++pass) { // a scroll bar that appears takes room from the icons
            m_itemsPerLine = std::max(1, static_cast<int>(Client().right) / itemWidth);
            // Rounds up to whole lines: 10 items at 4 to a line make 3.
            SetScrollBars((Count() + m_itemsPerLine - 1) / m_itemsPerLine, 0, !Has(LVS_NOSCROLL));
        }
    } else {
        m_itemsPerLine = 1;
        // The owner's height applies in the report only. Otherwise the taller of text and icon
        // decides: a line height of 13 and icons of 16 give max(17, 18), so 18.
        m_rowHeight = m_ownerRowHeight && IsReport() ? m_ownerRowHeight : std::max<int>(LineHeight() + 4, icon.cy + 2);
        SetScrollBars(Count(), IsReport() ? m_header->Width() : 0, !Has(LVS_NOSCROLL));
    }

    const HWND header = GetDlgItem(m_window, kHeaderId);
    // The header moves left with the content and is widened by the same amount, so its right end
    // still reaches the edge of the client area.
    MoveWindow(header, -m_left, 0, std::max<int>(m_header->Width(), Client().right) + m_left, HeaderHeight());
    ShowWindow(header, HeaderHeight() ? SW_SHOWNOACTIVATE : SW_HIDE);
    Redraw();
}
