/*
 * Runs a list box, either as a control of its own or as the list that drops down from a combo box.
 * List messages are answered first; the remaining window, mouse and key messages then change the
 * selection, the caret or the scroll position. With single selection the current index and the
 * items' selected flags move together, while multiple selection goes by the flags alone. Places
 * are measured from the first shown item, so scrolling changes just that index. Changes to the
 * items leave the scroll bars stale until the next paint or resize.
 */
#include "Windows/Controls/ListBoxControl.h"

#include "Windows/Controls/ControlClasses.h"
#include "Windows/Drawing/SystemColors.h"
#include "Windows/Input.h"

#include <algorithm>

namespace {

const bool s_classesAreRegistered = RegisterControl<ListBoxControl>(WC_LISTBOX) &&
                                    RegisterControl<ListBoxControl>(kComboListClass, CS_DBLCLKS | CS_DROPSHADOW);

constexpr int kTextMargin = 3;

const wchar_t* TextOf(LPARAM text)
{
    return text ? reinterpret_cast<const wchar_t*>(text) : L"";
}

// A text shorter than the start cannot match, and an empty start matches every text, which is why
// Find turns empty prefixes away.
bool StartsWithNoCase(std::wstring_view text, std::wstring_view start)
{
    return text.size() >= start.size() && CompareText(text.substr(0, start.size()), start) == 0;
}

} // namespace

ListBoxControl::ListBoxControl(HWND window) : Control(window)
{
    m_colorMessage = WM_CTLCOLORLISTBOX;
}

LRESULT ListBoxControl::OnMessage(UINT message, WPARAM wParam, LPARAM lParam)
{
    // An empty result means that the message is not a list message; LB_ERR is an answer too and
    // ends here.
    if (const auto answer = OnListMessage(message, wParam, lParam))
        return *answer;

    switch (message) {
    case WM_CREATE:
        // The creator can pass the window that the list works for. With one, clicks neither
        // activate the list nor give it the focus, and a popup of this kind also selects under the
        // mouse without a press.
        m_listener = static_cast<HWND>(reinterpret_cast<CREATESTRUCT*>(lParam)->lpCreateParams);
        m_dropsDown = m_listener && Has(WS_POPUP);
        OnCreate();
        return 0;
    case WM_DESTROY:
        // Done while the window still exists, so that the owner of an owner-drawn list gets its
        // WM_DELETEITEM for each item left.
        Clear();
        return 0;
    case WM_SIZE:
        FitHeightToItems();
        UpdateScrollBars();
        break;
    case WM_PAINT:
        // Catches up with what ChangeItems put off, before anything is drawn.
        if (!m_isArranged)
            UpdateScrollBars();
        break;
    case WM_GETDLGCODE:
        return DLGC_WANTARROWS | DLGC_WANTCHARS;
    case WM_MOUSEACTIVATE:
        if (m_listener)
            return MA_NOACTIVATE;
        break;
    case WM_LBUTTONDOWN:
    case WM_LBUTTONDBLCLK:
        if (!m_listener)
            SetFocus(m_window);
        OnMouseDown(PointOf(lParam), wParam & MK_SHIFT, wParam & MK_CONTROL);
        // The second click has already acted as a press, whose notification can lead the parent to
        // destroy the window, so that is asked before LBN_DBLCLK.
        if (message == WM_LBUTTONDBLCLK && IsWindow(m_window) && ItemAt(PointOf(lParam)) >= 0)
            Notify(LBN_DBLCLK);
        return 0;
    case WM_MOUSEMOVE:
        OnMouseMove(PointOf(lParam), wParam & MK_LBUTTON);
        return 0;
    case WM_LBUTTONUP:
        OnMouseUp(PointOf(lParam));
        return 0;
    case WM_CAPTURECHANGED:
        // Also reached through the ReleaseCapture in OnMouseUp, which leaves the reset of the
        // press to this place.
        m_pressed = -1;
        return 0;
    case WM_MOUSEWHEEL:
        // One notch of 120 moves three items, from 10 to 7 when turned forward. Multiplying first
        // lets a partial turn of 40 still move one item.
        ScrollTo(m_top - 3 * GET_WHEEL_DELTA_WPARAM(wParam) / WHEEL_DELTA);
        return 0;
    case WM_VSCROLL:
        ScrollTo(ScrolledPosition(SB_VERT, LOWORD(wParam), 1));
        return 0;
    case WM_HSCROLL:
        m_left = ScrolledPosition(SB_HORZ, LOWORD(wParam), m_itemHeight);
        UpdateScrollBars();
        Redraw();
        return 0;
    case WM_KEYDOWN:
        OnKey(static_cast<int>(wParam));
        return 0;
    case WM_CHAR:
        OnCharacter(static_cast<wchar_t>(wParam));
        return 0;
    case WM_SETFOCUS:
    case WM_KILLFOCUS:
        Redraw();
        Notify(message == WM_SETFOCUS ? LBN_SETFOCUS : LBN_KILLFOCUS);
        return 0;
    }
    return HandleCommon(message, wParam, lParam);
}

std::optional<LRESULT> ListBoxControl::OnListMessage(UINT message, WPARAM wParam, LPARAM lParam)
{
    const int index = static_cast<int>(wParam);
    switch (message) {
    case LB_ADDSTRING:
        // Only this message sorts. LB_INSERTSTRING puts the item where it is told, even into a
        // sorted list.
        return Insert(Has(LBS_SORT) ? SortedIndex(lParam) : Count(), lParam);
    case LB_INSERTSTRING:
        return Insert(index == -1 ? Count() : index, lParam);
    case LB_DELETESTRING:
        return Delete(index);
    case LB_RESETCONTENT:
        Clear();
        return LB_OKAY;
    case LB_GETCOUNT:
        return Count();

    case LB_GETTEXTLEN:
        return IsItem(index) ? static_cast<LRESULT>(m_items[index].text.size()) : LB_ERR;
    case LB_GETTEXT:
        if (!IsItem(index))
            return LB_ERR;
        // Without strings the caller gets the item's data instead of a text, so its buffer must
        // hold a uintptr_t.
        if (!HasStrings()) {
            *reinterpret_cast<uintptr_t*>(lParam) = m_items[index].data;
            return sizeof(uintptr_t);
        }
        // The copy ends behind the last character, where the terminator goes; the buffer needs
        // room for one character more than LB_GETTEXTLEN answers.
        std::ranges::copy(m_items[index].text, reinterpret_cast<wchar_t*>(lParam)).out[0] = 0;
        return m_items[index].text.size();
    case LB_GETITEMDATA:
        return IsItem(index) ? static_cast<LRESULT>(m_items[index].data) : LB_ERR;
    case LB_SETITEMDATA:
        for (Item& item : m_items)
            if (index == -1 || &item == &m_items[0] + index)
                item.data = lParam;
        return index == -1 || IsItem(index) ? LB_OKAY : LB_ERR;

    case LB_FINDSTRING:
        return Find(index, lParam, Match::Prefix);
    case LB_FINDSTRINGEXACT:
        return Find(index, lParam, Match::Exact);
    case LB_SELECTSTRING: {
        const int found = Find(index, lParam, Match::Prefix);
        // With multiple selection the found item joins those already selected and the caret stays;
        // otherwise it replaces the current one.
        if (found >= 0)
            IsMultiple() ? Select(found, true) : void(SetCurrent(found));
        return found;
    }

    case LB_SETCURSEL:
        return IsMultiple() ? LB_ERR : SetCurrent(index);
    case LB_GETCURSEL:
        // With multiple selection this is the caret's item, whether it is selected or not.
        return IsMultiple() ? (m_items.empty() ? LB_ERR : m_caret) : m_current;
    case LB_GETSEL:
        return IsItem(index) ? m_items[index].isSelected : LB_ERR;
    case LB_SETSEL: {
        // Here wParam is the new state and lParam the item. For -1 the loop covers the whole list,
        // for 4 it runs from 4 to below 5.
        const int which = static_cast<int>(lParam);
        if (!IsMultiple() || (which != -1 && !IsItem(which)))
            return LB_ERR;
        for (int i = which == -1 ? 0 : which; i < (which == -1 ? Count() : which + 1); ++i)
            Select(i, wParam != 0);
        return LB_OKAY;
    }
    case LB_SELITEMRANGE:
        if (!IsMultiple())
            return LB_ERR;
        // Both ends belong to the range, and an end past the last item is cut off.
        for (int i = LOWORD(lParam); i <= HIWORD(lParam) && i < Count(); ++i)
            Select(i, wParam != 0);
        return LB_OKAY;
    case LB_GETSELCOUNT:
        return IsMultiple() ? std::ranges::count(m_items, true, &Item::isSelected) : LB_ERR;
    case LB_GETSELITEMS: {
        if (!IsMultiple())
            return LB_ERR;
        int count = 0;
        // wParam is the room in the caller's array, in items; selected items beyond it are left
        // out.
        for (int i = 0; i < Count() && count < index; ++i)
            if (m_items[i].isSelected)
                reinterpret_cast<int*>(lParam)[count++] = i;
        return count;
    }
    case LB_SETCARETINDEX:
        if (!IsItem(index))
            return LB_ERR;
        MoveCaret(index);
        return LB_OKAY;
    case LB_GETCARETINDEX:
        return m_caret;
    case LB_SETANCHORINDEX:
        m_anchor = index;
        return LB_OKAY;
    case LB_GETANCHORINDEX:
        return m_anchor;

    case LB_GETTOPINDEX:
        return m_top;
    case LB_SETTOPINDEX:
        if (!IsItem(index))
            return LB_ERR;
        ScrollTo(index);
        return LB_OKAY;
    case LB_GETITEMHEIGHT:
        // A height of 0 in an item means that it has none of its own and uses the common one.
        return IsItem(index) && m_items[index].height ? m_items[index].height : m_itemHeight;
    case LB_SETITEMHEIGHT:
        if (Has(LBS_OWNERDRAWVARIABLE) && IsItem(index))
            m_items[index].height = static_cast<int>(lParam);
        else
            m_itemHeight = static_cast<int>(lParam);
        UpdateScrollBars();
        Redraw();
        return LB_OKAY;
    case LB_GETITEMRECT:
        *reinterpret_cast<RECT*>(lParam) = IsItem(index) ? ItemRect(index) : RECT{};
        return IsItem(index) ? LB_OKAY : LB_ERR;
    case LB_ITEMFROMPOINT: {
        const POINT point = PointOf(lParam);
        const RECT client = Client();
        const bool isOutside = point.x < 0 || point.y < 0 || point.x >= client.right || point.y >= client.bottom;
        const int item = ItemAt(point);
        // The high word tells whether the point is outside the client area. In the empty space
        // below three items it stays 0 and the answer is the last item, 2; an empty list answers
        // 0.
        return MAKELPARAM(item >= 0 ? item : std::max(0, Count() - 1), isOutside);
    }
    case LB_GETHORIZONTALEXTENT:
        return m_extent;
    case LB_SETHORIZONTALEXTENT:
        m_extent = index;
        UpdateScrollBars();
        return LB_OKAY;
    }
    return std::nullopt;
}

void ListBoxControl::OnCreate()
{
    // UpdateScrollBars goes by the styles the list was created with, not by those it has later.
    m_scrollStyle = Style() & (WS_VSCROLL | WS_HSCROLL);
    m_itemHeight = LineHeight();
    // The owner is asked once for all items, with the line height filled in, which stays if the
    // owner does not change it. Lists with variable heights ask for each item in Insert.
    if (Has(LBS_OWNERDRAWFIXED)) {
        MEASUREITEMSTRUCT measure{ODT_LISTBOX, UINT(Id()), 0, UINT(Client().right), UINT(m_itemHeight), 0};
        SendMessage(Listener(), WM_MEASUREITEM, measure.CtlID, LPARAM(&measure));
        m_itemHeight = static_cast<int>(measure.itemHeight);
    }
    FitHeightToItems();
}

void ListBoxControl::OnFontChanged()
{
    // An owner-drawn list keeps the height that its owner chose.
    if (!IsOwnerDrawn())
        m_itemHeight = LineHeight();
    FitHeightToItems();
    UpdateScrollBars();
}

// --- Items ---------------------------------------------------------------------------------------------------------

int ListBoxControl::Insert(int index, LPARAM textOrData)
{
    if (index < 0 || index > Count())
        return LB_ERR;
    Item item;
    if (HasStrings())
        item.text = TextOf(textOrData);
    else
        item.data = textOrData;
    // The owner is asked before the item is in the list, under the index that it is about to get.
    if (Has(LBS_OWNERDRAWVARIABLE)) {
        MEASUREITEMSTRUCT measure{ODT_LISTBOX,          UINT(Id()),         UINT(index),
                                  UINT(Client().right), UINT(m_itemHeight), uintptr_t(textOrData)};
        SendMessage(Listener(), WM_MEASUREITEM, measure.CtlID, LPARAM(&measure));
        item.height = static_cast<int>(measure.itemHeight);
    }
    m_items.insert(m_items.begin() + index, std::move(item));
    // The current item and the caret stay with their items when these move down. In a list that
    // was empty the caret already stands at 0, where the new item goes, and must not move.
    if (m_current >= index)
        ++m_current;
    if (m_caret >= index && Count() > 1)
        ++m_caret;
    ChangeItems();
    return index;
}

// Behind the items that are not greater, so that equal ones keep the order in which they came.
int ListBoxControl::SortedIndex(LPARAM textOrData) const
{
    // A binary search, which needs the items to be in order already. For b in a, b, b, d it
    // compares index 2, goes on to 3, finds d greater and answers 3.
    int first = 0, last = Count();
    while (first < last) {
        const int middle = (first + last) / 2;
        if (Compare(m_items[middle], middle, textOrData) <= 0)
            first = middle + 1;
        else
            last = middle;
    }
    return first;
}

int ListBoxControl::Compare(const Item& item, int index, LPARAM textOrData) const
{
    if (HasStrings())
        return CompareText(item.text, TextOf(textOrData));
    // The owner decides the order of items without strings. The new one has no index yet, so -1
    // stands for it.
    COMPAREITEMSTRUCT compare{ODT_LISTBOX, UINT(Id()),           m_window, UINT(index), item.data,
                              UINT(-1),    uintptr_t(textOrData)};
    return static_cast<int>(SendMessage(Listener(), WM_COMPAREITEM, compare.CtlID, LPARAM(&compare)));
}

int ListBoxControl::Delete(int index)
{
    if (!IsItem(index))
        return LB_ERR;
    // The item is taken out and the indexes are put right before the owner hears of it, so a
    // handler that sends messages back finds the shorter list.
    const Item item = std::move(m_items[index]);
    m_items.erase(m_items.begin() + index);
    if (m_current == index)
        m_current = -1;
    else if (m_current > index)
        --m_current;
    // Of three items with the caret on 2, deleting 0 or 2 moves it to 1. If the caret's own item
    // goes and another follows, the caret stays and is then on that one.
    if (m_caret > index || m_caret >= Count())
        m_caret = std::max(0, m_caret - 1);
    ChangeItems();
    if (IsOwnerDrawn()) {
        DELETEITEMSTRUCT deleted{ODT_LISTBOX, UINT(Id()), UINT(index), m_window, item.data};
        SendMessage(Listener(), WM_DELETEITEM, deleted.CtlID, LPARAM(&deleted));
    }
    return Count();
}

void ListBoxControl::Clear()
{
    // Deleting from the end moves no other item and tells the owner about each one.
    if (IsOwnerDrawn())
        while (!m_items.empty())
            Delete(Count() - 1);
    m_items.clear();
    m_current = m_anchor = -1;
    m_caret = m_top = m_left = 0;
    ChangeItems();
}

int ListBoxControl::Find(int startAfter, LPARAM textOrData, Match match) const
{
    const std::wstring_view text = HasStrings() ? TextOf(textOrData) : L"";
    // An empty prefix would match the first item tried. An exact search for an empty text is
    // allowed and finds an empty item.
    if (HasStrings() && text.empty() && match == Match::Prefix)
        return LB_ERR;
    const auto matches = [&](int index) {
        const Item& item = m_items[index];
        if (!HasStrings())
            return item.data == uintptr_t(textOrData);
        return match == Match::Exact ? CompareText(item.text, text) == 0 : StartsWithNoCase(item.text, text);
    };
    // The search wraps around and tries the starting item last: of five items, starting after 3
    // gives 4, 0, 1, 2, 3. An invalid start such as -1 begins at 0.
    const int start = IsItem(startAfter) ? startAfter + 1 : 0;
    for (int i = 0; i < Count(); ++i)
        if (const int index = (start + i) % Count(); matches(index))
            return index;
    return LB_ERR;
}

// --- Selection -----------------------------------------------------------------------------------------------------

int ListBoxControl::SetCurrent(int index)
{
    // Tells nobody; Choose adds the notification when the user made the change. The old item is
    // deselected even if the new index is invalid, which is how a selection is taken away.
    const bool isItem = IsItem(index);
    if (m_current >= 0)
        Select(m_current, false);
    m_current = isItem ? index : -1;
    if (!isItem)
        return LB_ERR; // also when -1 was asked for, which takes the selection away
    Select(index, true);
    MoveCaret(index);
    return index;
}

void ListBoxControl::Select(int index, bool isSelected)
{
    // Items whose state stays are not redrawn, so SelectOnly can go over the whole list and
    // repaint just the differences. The index must be valid.
    if (m_items[index].isSelected == isSelected)
        return;
    m_items[index].isSelected = isSelected;
    Redraw(ItemRect(index));
}

void ListBoxControl::SelectOnly(int first, int last)
{
    if (first > last)
        std::swap(first, last);
    for (int i = 0; i < Count(); ++i)
        Select(i, first <= i && i <= last);
}

void ListBoxControl::MoveCaret(int index)
{
    // The focus mark leaves one item and appears on another, so both places need drawing.
    Redraw(ItemRect(m_caret));
    m_caret = index;
    Redraw(ItemRect(m_caret));
    if (index != m_pressed) // that one stays where the next click is to find it
        EnsureVisible(index);
}

void ListBoxControl::Choose(int index, bool isShiftHeld, bool isControlHeld)
{
    // What a click or key does to the selection; the index must be valid. A single selection
    // reports only a real change. In an extended one Shift selects from the anchor, which stays:
    // with anchor 2, choosing 5 gives 2 to 5 and then choosing 1 gives 1 to 2. Otherwise the
    // anchor moves here, and the item is selected alone or, with Control or LBS_MULTIPLESEL,
    // toggled.
    if (!IsMultiple()) {
        if (index == m_current)
            return;
        SetCurrent(index);
    } else if (Has(LBS_EXTENDEDSEL) && isShiftHeld && IsItem(m_anchor)) {
        SelectOnly(m_anchor, index);
        MoveCaret(index);
    } else {
        m_anchor = index;
        if (Has(LBS_EXTENDEDSEL) && !isControlHeld)
            SelectOnly(index, index);
        else
            Select(index, !m_items[index].isSelected);
        MoveCaret(index);
    }
    Notify(LBN_SELCHANGE);
}

// --- Places --------------------------------------------------------------------------------------------------------

RECT ListBoxControl::ItemRect(int index) const
{
    const RECT client = Client();
    // An index without an item gets the common height, so the caret's place can be asked for in an
    // empty list too.
    const auto heightOf = [this](int i) { return IsItem(i) && m_items[i].height ? m_items[i].height : m_itemHeight; };
    int top = 0;
    // Variable heights have to be added up from the first shown item, downwards or upwards; one of
    // the two loops does nothing. With a common height of 20 and 3 at the top, item 5 starts at 40
    // and item 1 at -40.
    if (Has(LBS_OWNERDRAWVARIABLE)) {
        for (int i = m_top; i < index; ++i)
            top += heightOf(i);
        for (int i = index; i < m_top; ++i)
            top -= heightOf(i);
    } else {
        top = (index - m_top) * m_itemHeight;
    }
    return {-m_left, top, std::max<LONG>(client.right, m_extent - m_left), top + heightOf(index)};
}

int ListBoxControl::ItemAt(POINT client) const
{
    const RECT area = Client();
    if (client.x < 0 || client.y < 0 || client.x >= area.right || client.y >= area.bottom)
        return -1;
    for (int i = m_top; i < Count(); ++i) {
        const RECT rect = ItemRect(i);
        if (rect.top > client.y)
            return -1;
        if (client.y < rect.bottom)
            return i;
    }
    return -1;
}

int ListBoxControl::ItemsPerPage() const
{
    // Counts whole items of the common height, even if items have their own: 50 pixels with 20
    // each give 2. The inner limit prevents a division by zero, the outer one a page without
    // items.
    return std::max(1, static_cast<int>(Client().bottom) / std::max(1, m_itemHeight));
}

void ListBoxControl::ScrollTo(int top)
{
    // The last page stays full: with ten items and four to a page the first shown item is at most
    // 6.
    top = std::clamp(top, 0, std::max(0, Count() - ItemsPerPage()));
    if (top == m_top)
        return;
    m_top = top;
    UpdateScrollBars();
    Redraw();
}

void ListBoxControl::EnsureVisible(int index)
{
    if (index < m_top) {
        ScrollTo(index);
        return;
    }
    // Drops items at the top until the hidden part fits. With 20 pixels each, 60 to show and item
    // 4 wanted, 40 are missing, so the top goes from 0 to 2. It stops at the item itself, which
    // shows its start if it is taller than the list.
    int top = m_top;
    for (int below = ItemRect(index).bottom - Client().bottom; below > 0 && top < index; ++top)
        below -= m_items[top].height ? m_items[top].height : m_itemHeight;
    ScrollTo(top);
}

void ListBoxControl::ChangeItems()
{
    // The scroll bars wait for the next paint, so adding many items in a row sets them once. The
    // first shown item cannot wait, since places are measured from it.
    m_top = std::clamp(m_top, 0, std::max(0, Count() - ItemsPerPage()));
    m_isArranged = false;
    Redraw();
}

void ListBoxControl::UpdateScrollBars()
{
    m_isArranged = true;
    m_top = std::clamp(m_top, 0, std::max(0, Count() - ItemsPerPage()));
    const UINT mask = SIF_RANGE | SIF_PAGE | SIF_POS | FlagIf(Has(LBS_DISABLENOSCROLL), SIF_DISABLENOSCROLL);
    // The range includes its end: ten items, 0 to 9, with a page of 4 let the bar reach 9 - 4 + 1
    // = 6, the same limit as above.
    if (m_scrollStyle & WS_VSCROLL)
        SetScrollInfo(m_window, SB_VERT, {mask, 0, Count() - 1, UINT(ItemsPerPage()), m_top}, TRUE);
    if (m_scrollStyle & WS_HSCROLL) {
        const int width = Client().right;
        m_left = std::clamp(m_left, 0, std::max(0, m_extent - width));
        SetScrollInfo(m_window, SB_HORZ, {mask, 0, m_extent - 1, UINT(width), m_left}, TRUE);
    }
}

// No item is cut at the lower edge unless the style allows it.
void ListBoxControl::FitHeightToItems()
{
    if (Has(LBS_NOINTEGRALHEIGHT | LBS_OWNERDRAWVARIABLE) || m_itemHeight <= 0)
        return;
    // With items of 20, a client height of 103 makes the window 3 smaller. The resize comes back
    // here through WM_SIZE and ends, as nothing is left over. A list lower than one item keeps its
    // size.
    const int excess = Client().bottom % m_itemHeight;
    if (excess == 0 || Client().bottom < m_itemHeight)
        return;
    RECT window;
    GetWindowRect(m_window, &window);
    SetWindowPos(m_window, nullptr, 0, 0, window.right - window.left, window.bottom - window.top - excess,
                 SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
}

// --- Input ---------------------------------------------------------------------------------------------------------

void ListBoxControl::OnMouseDown(POINT client, bool isShiftHeld, bool isControlHeld)
{
    const int index = ItemAt(client);
    if (index < 0)
        return;
    // The list of a combo box only marks the item now; the choice is reported when the button is
    // released.
    if (m_dropsDown) {
        SetCurrent(index);
        return;
    }
    SetCapture(m_window);
    // Set before Choose, because MoveCaret does not scroll to the pressed item.
    m_pressed = index;
    Choose(index, isShiftHeld, isControlHeld);
}

void ListBoxControl::OnMouseMove(POINT client, bool isLeftDown)
{
    if (m_dropsDown) {
        // The open list of a combo box follows the mouse.
        if (const int index = ItemAt(client); index >= 0 && index != m_current)
            SetCurrent(index);
        return;
    }
    if (m_pressed < 0 || !isLeftDown || Has(LBS_MULTIPLESEL) || m_items.empty())
        return;
    const RECT area = Client();
    // The height is held inside the client area to find the nearest row. Above the list the drag
    // goes to the item before the first shown one; below it, with 8 in the last row, to 9. Empty
    // space under the items means the last item.
    int index = ItemAt({area.left, std::clamp(client.y, area.top, area.bottom - 1)});
    if (client.y < area.top)
        index = std::max(0, m_top - 1);
    else if (index < 0 || client.y >= area.bottom)
        index = std::min(Count() - 1, index < 0 ? Count() - 1 : index + 1);
    if (index == m_caret)
        return;
    // Passing Shift as held makes an extended selection grow from the anchor; a single one just
    // follows the mouse.
    Choose(index, true, false);
    // Choose leaves the pressed item where it is, so dragging back to it when it is cut off needs
    // this scroll.
    EnsureVisible(index);
}

void ListBoxControl::OnMouseUp(POINT client)
{
    if (m_dropsDown) {
        // Releasing the button outside the items chooses nothing.
        if (ItemAt(client) >= 0)
            Notify(kListItemChosen);
    } else if (m_pressed >= 0) {
        ReleaseCapture();
    }
}

void ListBoxControl::OnKey(int key)
{
    const bool isShiftHeld = GetKeyState(VK_SHIFT) < 0;
    const bool isControlHeld = GetKeyState(VK_CONTROL) < 0;
    // A single selection without a current item starts from -1, so Down goes to item 0; Up gives
    // -2, which the limit below turns into 0 as well.
    const int from = IsMultiple() || m_current >= 0 ? m_caret : -1;
    int to = from;
    switch (key) {
    case VK_UP:
    case VK_LEFT:
        --to;
        break;
    case VK_DOWN:
    case VK_RIGHT:
        ++to;
        break;
    case VK_PRIOR:
        // One item less than a page, so that one from the old page stays in view.
        to -= std::max(1, ItemsPerPage() - 1);
        break;
    case VK_NEXT:
        to += std::max(1, ItemsPerPage() - 1);
        break;
    case VK_HOME:
        to = 0;
        break;
    case VK_END:
        to = Count() - 1;
        break;
    case VK_SPACE:
        // Counts as held Control, so in an extended selection the caret's item is toggled and the
        // others are kept.
        if (IsMultiple() && IsItem(m_caret))
            Choose(m_caret, isShiftHeld, true);
        return;
    default:
        return;
    }
    if (m_items.empty())
        return;
    to = std::clamp(to, 0, Count() - 1);
    // Here the keys move only the caret, and Space then toggles the item it is on.
    if (Has(LBS_MULTIPLESEL) || (Has(LBS_EXTENDEDSEL) && isControlHeld))
        MoveCaret(to);
    else
        Choose(to, isShiftHeld, false);
}

// A letter goes to the next item that starts with it.
void ListBoxControl::OnCharacter(wchar_t character)
{
    // Control characters and the space are no search text; OnKey deals with Space.
    if (character <= L' ')
        return;
    const wchar_t text[] = {character, 0};
    // Starting behind the caret makes the same letter go from one match to the next and around.
    // Items without strings have nothing to compare.
    const int found = HasStrings() ? Find(m_items.empty() ? -1 : m_caret, LPARAM(text), Match::Prefix) : LB_ERR;
    if (found < 0)
        return;
    if (Has(LBS_MULTIPLESEL))
        MoveCaret(found);
    else
        Choose(found, false, false);
}

// --- Drawing -------------------------------------------------------------------------------------------------------

void ListBoxControl::Paint(HDC dc, const RECT& client, HBRUSH background)
{
    FillRect(dc, client, background);
    for (int i = m_top; i < Count(); ++i) {
        const RECT rect = ItemRect(i);
        if (rect.top >= client.bottom)
            break;
        // The text colour of a selected item must not carry over to the next one.
        const int saved = SaveDC(dc);
        DrawItem(dc, i, rect);
        RestoreDC(dc, saved);
    }
    // An empty list has no caret item to mark, so the focus is shown where the first item would
    // be.
    if (m_items.empty() && HasFocus())
        DrawFocusRect(dc, {0, 0, client.right, std::min<LONG>(m_itemHeight, client.bottom)});
}

void ListBoxControl::DrawItem(HDC dc, int index, const RECT& rect)
{
    const Item& item = m_items[index];
    const bool hasCaret = HasFocus() && index == m_caret;
    // The owner draws everything, the selection and the focus mark included, and learns from the
    // state what to show.
    if (IsOwnerDrawn()) {
        const UINT state =
            FlagIf(item.isSelected, ODS_SELECTED) | FlagIf(hasCaret, ODS_FOCUS) | FlagIf(!IsEnabled(), ODS_DISABLED);
        DRAWITEMSTRUCT draw{ODT_LISTBOX, UINT(Id()), UINT(index), ODA_DRAWENTIRE, state, m_window, dc, rect, item.data};
        SendMessage(Listener(), WM_DRAWITEM, draw.CtlID, LPARAM(&draw));
        return;
    }
    // A disabled list shows no highlight; its selected items are gray text like the rest.
    if (item.isSelected && IsEnabled()) {
        FillRect(dc, rect, GetSysColorBrush(COLOR_HIGHLIGHT));
        SetTextColor(dc, GetSysColor(COLOR_HIGHLIGHTTEXT));
    } else if (!IsEnabled()) {
        SetTextColor(dc, GetSysColor(COLOR_GRAYTEXT));
    }
    SetBkMode(dc, TRANSPARENT);
    RECT text{rect.left + kTextMargin, rect.top, rect.right, rect.bottom};
    DrawTextW(dc, item.text, text,
              DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX | FlagIf(Has(LBS_USETABSTOPS), DT_EXPANDTABS));
    if (hasCaret)
        DrawFocusRect(dc, rect);
}

void ListBoxControl::Notify(int notification) const
{
    // Without LBS_NOTIFY the parent hears of no selection, focus or double click, and a combo box
    // of no chosen item.
    if (Has(LBS_NOTIFY))
        SendCommand(notification);
}
