/*
 * Builds a combo box out of a list window, which holds the entries, and, except in the drop-down
 * list kind, an edit window for the field. Messages to the control are first tried as CB_
 * messages, which mostly go on to the list, and then as ordinary window messages. What the user
 * does in the list or the edit comes back as WM_COMMAND and is turned into CBN_ notifications.
 * Opening notes the selection and the text, and closing weighs them against what was reached or
 * typed since, to settle the final entry and what the owner hears. The open control and its mouse
 * hook are shared statics, so a second list may open only after the first has closed.
 */
#include "Windows/Controls/ComboBoxControl.h"

#include "Windows/Controls/ClosedList.h"
#include "Windows/Controls/ControlClasses.h"
#include "Windows/Controls/Edit.h"
#include "Windows/Controls/ListBoxControl.h"
#include "Windows/Drawing/SystemColors.h"
#include "Windows/Input.h"

#include <algorithm>

namespace {

// The variable exists for its initializer, which registers the class during static initialization.
const bool s_comboBoxIsRegistered = RegisterControl<ComboBoxControl>(WC_COMBOBOX);

constexpr int kArrowWidth = 17;
constexpr int kEditId = 1001;
constexpr int kListId = 1000;

// The open list closes when the mouse is pressed elsewhere; only one is open at a time.
ComboBoxControl* s_openOne = nullptr;
// Belongs to s_openOne: set when a list opens, and removed when it closes or its control is
// destroyed.
HHOOK s_mouseHook = nullptr;

// Set only around the notifications that OnListCommand sends for a closed list, so an owner can
// ask while it handles them.
bool s_userSteps = false;

// Translates combo box styles into list box styles. The CBS_ and LBS_ bits differ in value and
// need the table, while the WS_ scroll bits mean the same for both windows and are copied.
// CBS_SORT | WS_VSCROLL, for instance, adds LBS_SORT and WS_VSCROLL to the fixed styles.
DWORD ListStyle(DWORD comboStyle)
{
    // LBS_NOTIFY makes the list report to OnListCommand. LBS_NOINTEGRALHEIGHT keeps it at the
    // exact height ListRect works out instead of rounding to whole entries.
    DWORD style = LBS_NOTIFY | LBS_NOINTEGRALHEIGHT | WS_BORDER | (comboStyle & (WS_VSCROLL | WS_HSCROLL));
    constexpr std::pair<DWORD, DWORD> kSame[] = {
        {CBS_SORT, LBS_SORT},
        {CBS_HASSTRINGS, LBS_HASSTRINGS},
        {CBS_OWNERDRAWFIXED, LBS_OWNERDRAWFIXED},
        {CBS_OWNERDRAWVARIABLE, LBS_OWNERDRAWVARIABLE},
        {CBS_DISABLENOSCROLL, LBS_DISABLENOSCROLL},
    };
    for (const auto& [combo, list] : kSame)
        if (comboStyle & combo)
            style |= list;
    return style;
}

} // namespace

bool IsSteppingThroughClosedList()
{
    return s_userSteps;
}

ComboBoxControl::ComboBoxControl(HWND window) : Control(window)
{
    m_colorMessage = WM_CTLCOLORLISTBOX;
}

ComboBoxControl::~ComboBoxControl()
{
    // A control destroyed with its list open has not been through CloseUp. Without this, MouseHook
    // would go on using a dead pointer.
    if (s_openOne == this) {
        UnhookWindowsHookEx(s_mouseHook);
        s_openOne = nullptr;
    }
}

LRESULT ComboBoxControl::OnMessage(UINT message, WPARAM wParam, LPARAM lParam)
{
    // An empty optional means the message is not for the combo box part; 0 is a real answer and
    // ends the handling here.
    if (const auto answer = OnComboMessage(message, wParam, lParam))
        return *answer;

    switch (message) {
    case WM_NCCREATE: {
        // The scroll bars of the style are the list's.
        m_style = Style();
        // m_style keeps the full style, because Create still needs the scroll bits for the list.
        // The window itself loses them, and its border too, as Paint draws the frame.
        SetWindowLongPtr(m_window, GWL_STYLE, m_style & ~(WS_VSCROLL | WS_HSCROLL | WS_BORDER));
        break;
    }
    case WM_CREATE:
        Create(*reinterpret_cast<CREATESTRUCT*>(lParam));
        return 0;
    case WM_DESTROY:
        // The simple kind's list is a child and goes with its parent. The popup list is no child
        // of this window, so it is destroyed here.
        if (Kind() != CBS_SIMPLE)
            DestroyWindow(m_list);
        break;
    case WM_WINDOWPOSCHANGING: {
        // A closed combo box keeps the height of its field; the one it is given is that of the open list.
        auto& position = *reinterpret_cast<WINDOWPOS*>(lParam);
        // While the window is being created there is no list yet, and the size passes unchanged.
        if (m_list && Kind() != CBS_SIMPLE && !(position.flags & SWP_NOSIZE)) {
            // With a closed height of 24, a request for 200 stores 200 as the open height and
            // leaves the window 24 high. A request for 24 stores nothing, so the control's own
            // resizing does not overwrite the open height.
            if (position.cy != ClosedHeight())
                m_openHeight = position.cy;
            position.cy = ClosedHeight();
        }
        break;
    }
    case WM_SIZE:
        Arrange();
        break;
    case WM_ENABLE:
        if (m_edit)
            EnableWindow(m_edit, wParam != 0);
        break;

    case WM_GETTEXT:
    case WM_GETTEXTLENGTH: {
        if (m_edit)
            return SendMessage(m_edit, message, wParam, lParam);
        const std::wstring text = ItemText(Current());
        if (message == WM_GETTEXTLENGTH)
            return text.size();
        CopyText(text, reinterpret_cast<wchar_t*>(lParam), static_cast<int>(wParam));
        // The count leaves out the terminating null: 8 characters into a buffer of 5 give 4. The
        // max keeps a buffer size of 0 from wrapping around, and the answer is then 0.
        return std::min<size_t>(text.size(), std::max<size_t>(wParam, 1) - 1);
    }
    case WM_SETTEXT:
        return m_edit ? SendMessage(m_edit, message, wParam, lParam) : CB_ERR;
    case WM_CUT:
    case WM_COPY:
    case WM_PASTE:
    case WM_CLEAR:
        return m_edit ? SendMessage(m_edit, message, wParam, lParam) : 0;

    case WM_COMMAND:
        if (HWND(lParam) == m_list)
            return OnListCommand(HIWORD(wParam));
        if (HWND(lParam) == m_edit)
            return OnEditCommand(HIWORD(wParam));
        break;
    case WM_DRAWITEM:
    case WM_MEASUREITEM:
    case WM_DELETEITEM:
    case WM_COMPAREITEM:
        return OnOwnerDraw(message, lParam);
    case WM_CTLCOLOREDIT:
    case WM_CTLCOLORSTATIC:
    case WM_CTLCOLORLISTBOX:
        return SendMessage(Listener(), message, wParam, lParam);

    case WM_SETFOCUS:
        // The edit takes the focus over, and its EN_SETFOCUS leads to CBN_SETFOCUS. Sending that
        // here as well would tell the owner twice.
        if (m_edit) {
            SetFocus(m_edit);
            SendMessage(m_edit, EM_SETSEL, 0, -1);
            return 0;
        }
        Redraw();
        SendCommand(CBN_SETFOCUS);
        return 0;
    case WM_KILLFOCUS:
        // With an edit this is usually just the focus moving on to it. The real loss is reported
        // through EN_KILLFOCUS.
        if (m_edit)
            return 0;
        // Closing comes first, so the owner hears of the final selection before it hears that the
        // focus is gone.
        CloseUp(Ending::Left);
        Redraw();
        SendCommand(CBN_KILLFOCUS);
        return 0;
    case WM_GETDLGCODE: {
        const auto* key = reinterpret_cast<const MSG*>(lParam);
        // While the list is open, Enter and Escape must end it and not reach the dialog's default
        // or cancel button. The MSG pointer is null when the dialog asks in general and not about
        // one key.
        const bool closes = m_isOpen && key && (key->wParam == VK_RETURN || key->wParam == VK_ESCAPE);
        const bool opens = key && key->wParam == VK_F4 && !m_isExtended;
        return closes || opens ? DLGC_WANTMESSAGE : DLGC_WANTARROWS | DLGC_WANTCHARS;
    }

    case WM_LBUTTONDOWN:
    case WM_LBUTTONDBLCLK:
        if (!HasFocus() && GetFocus() != m_edit)
            SetFocus(m_window);
        // MouseHook leaves presses on the combo box alone. If it closed the list for them, this
        // line would open it again at once.
        if (Kind() != CBS_SIMPLE)
            m_isOpen ? CloseUp(Ending::Left) : DropDown();
        return 0;
    case WM_MOUSEWHEEL:
        if (m_isOpen || Kind() == CBS_SIMPLE)
            return SendList(message, wParam, lParam);
        // One wheel message counts as one key press, whatever its size: deltas of 120 and 240 both
        // give a single VK_UP.
        OnKey(WM_KEYDOWN, GET_WHEEL_DELTA_WPARAM(wParam) > 0 ? VK_UP : VK_DOWN);
        return 0;
    case WM_KEYDOWN:
    case WM_SYSKEYDOWN:
        if (OnKey(message, static_cast<int>(wParam)))
            return 0;
        break;
    case WM_CHAR:
        return SendList(message, wParam, lParam);
    }
    return HandleCommon(message, wParam, lParam);
}

// The list is the only store of entries. Its results can be returned as they are, since LB_ERR and
// LB_ERRSPACE have the same values as CB_ERR and CB_ERRSPACE.
std::optional<LRESULT> ComboBoxControl::OnComboMessage(UINT message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case CB_ADDSTRING:
        return SendList(LB_ADDSTRING, wParam, lParam);
    case CB_INSERTSTRING:
        return SendList(LB_INSERTSTRING, wParam, lParam);
    case CB_DELETESTRING: {
        const LRESULT left = SendList(LB_DELETESTRING, wParam);
        Redraw();
        return left;
    }
    case CB_RESETCONTENT:
        SendList(LB_RESETCONTENT);
        // Nothing is selected any more, so this empties the edit too.
        ShowCurrentInField();
        return CB_OKAY;
    case CB_GETCOUNT:
        return SendList(LB_GETCOUNT);
    case CB_GETLBTEXT:
        return SendList(LB_GETTEXT, wParam, lParam);
    case CB_GETLBTEXTLEN:
        return SendList(LB_GETTEXTLEN, wParam);
    case CB_GETITEMDATA:
        return SendList(LB_GETITEMDATA, wParam);
    case CB_SETITEMDATA:
        return SendList(LB_SETITEMDATA, wParam, lParam);
    case CB_FINDSTRING:
        return SendList(LB_FINDSTRING, wParam, lParam);
    case CB_FINDSTRINGEXACT:
        return SendList(LB_FINDSTRINGEXACT, wParam, lParam);
    case CB_GETTOPINDEX:
        return SendList(LB_GETTOPINDEX);
    case CB_SETTOPINDEX:
        return SendList(LB_SETTOPINDEX, wParam);

    case CB_GETCURSEL:
        return Current();
    case CB_SETCURSEL:
    case CB_SELECTSTRING: {
        const LRESULT selected = SendList(message == CB_SETCURSEL ? LB_SETCURSEL : LB_SELECTSTRING, wParam, lParam);
        // CB_SETCURSEL with -1 clears the selection and yields LB_ERR though it did its work, so
        // the field is refreshed regardless. A CB_SELECTSTRING that finds nothing leaves the field
        // alone.
        if (selected >= 0 || message == CB_SETCURSEL)
            ShowCurrentInField();
        // Both marks move together, so a choice made by the program while the list is open does
        // not count as the user's when it closes.
        m_before = m_reached = Current();
        m_isTyped = false;
        return selected;
    }

    case CB_GETEDITSEL:
        return m_edit ? SendMessage(m_edit, EM_GETSEL, wParam, lParam) : CB_ERR;
    case CB_SETEDITSEL:
        if (!m_edit)
            return CB_ERR;
        // The casts keep the sign: a high word of 0xFFFF becomes -1, which EM_SETSEL takes as the
        // end of the text, and not 65535.
        SendMessage(m_edit, EM_SETSEL, int16_t(LOWORD(lParam)), int16_t(HIWORD(lParam)));
        return TRUE;
    case CB_LIMITTEXT:
        if (m_edit)
            SendMessage(m_edit, EM_LIMITTEXT, wParam, 0);
        return TRUE;
    case CB_SETCUEBANNER:
        m_cue = reinterpret_cast<const wchar_t*>(lParam);
        if (m_edit)
            SendMessage(m_edit, EM_SETCUEBANNER, TRUE, lParam);
        Redraw();
        return TRUE;

    case CB_SHOWDROPDOWN:
        if (Kind() != CBS_SIMPLE)
            wParam ? DropDown() : CloseUp(Ending::Left);
        return TRUE;
    case CB_GETDROPPEDSTATE:
        return m_isOpen;
    // The rectangle spans field and list on whichever side the list opens. It is worked out for a
    // closed list as well.
    case CB_GETDROPPEDCONTROLRECT: {
        RECT rect, list = ListRect();
        GetWindowRect(m_window, &rect);
        *reinterpret_cast<RECT*>(lParam) = {rect.left, std::min(rect.top, list.top), std::max(rect.right, list.right),
                                            std::max(rect.bottom, list.bottom)};
        return TRUE;
    }
    case CB_GETDROPPEDWIDTH: {
        const RECT list = ListRect();
        return list.right - list.left;
    }
    case CB_SETDROPPEDWIDTH:
        m_openWidth = static_cast<int>(wParam);
        return m_openWidth;
    case CB_GETITEMHEIGHT:
        // Index -1 stands for the field; other indexes are entries of the list.
        return int(wParam) == -1 ? m_fieldHeight : SendList(LB_GETITEMHEIGHT, wParam);
    case CB_SETITEMHEIGHT: {
        if (int(wParam) != -1)
            return SendList(LB_SETITEMHEIGHT, wParam, lParam);
        // This must come before the resizing. ClosedHeight depends on it, and WM_WINDOWPOSCHANGING
        // would otherwise compare with the old height.
        m_fieldHeight = static_cast<int>(lParam);
        RECT rect;
        GetWindowRect(m_window, &rect);
        SetWindowPos(m_window, nullptr, 0, 0, rect.right - rect.left, ClosedHeight(),
                     SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
        return CB_OKAY;
    }
    case CB_SETEXTENDEDUI:
        m_isExtended = wParam != 0;
        return CB_OKAY;
    case CB_GETEXTENDEDUI:
        return m_isExtended;
    case CB_SETMINVISIBLE:
        m_minVisible = static_cast<int>(wParam);
        return TRUE;
    case CB_GETMINVISIBLE:
        return m_minVisible;
    case CB_GETCOMBOBOXINFO:
        *reinterpret_cast<COMBOBOXINFO*>(lParam) = {FieldRect(), ArrowRect(), m_window, m_edit, m_list};
        return TRUE;
    }
    return std::nullopt;
}

LRESULT ComboBoxControl::SendList(UINT message, WPARAM wParam, LPARAM lParam) const
{
    return SendMessage(m_list, message, wParam, lParam);
}

int ComboBoxControl::Current() const
{
    return static_cast<int>(SendList(LB_GETCURSEL));
}

// A negative index gives an empty text; any other must be that of an existing entry. Owner-drawn
// entries without CBS_HASSTRINGS hold only a data value, which must not be read as text.
std::wstring ComboBoxControl::ItemText(int index) const
{
    if (index < 0 || (IsOwnerDrawn() && !(m_style & CBS_HASSTRINGS)))
        return {};
    std::wstring text(SendList(LB_GETTEXTLEN, index), L'\0');
    SendList(LB_GETTEXT, index, LPARAM(text.data()));
    return text;
}

// --- Making and arranging ------------------------------------------------------------------------------------------

void ComboBoxControl::Create(const CREATESTRUCT& creation)
{
    // The height given at creation is that of the opened control, as in later size requests.
    m_openHeight = creation.cy;
    m_fieldHeight = LineHeight() + 2;
    if (IsOwnerDrawn()) {
        // Item -1 asks the owner for the height of the field. The default goes in, so an owner
        // that changes nothing keeps it.
        MEASUREITEMSTRUCT measure{ODT_COMBOBOX, UINT(Id()), UINT(-1), UINT(creation.cx), UINT(m_fieldHeight), 0};
        AskOwner(WM_MEASUREITEM, LPARAM(&measure));
        m_fieldHeight = static_cast<int>(measure.itemHeight);
    }

    const bool isSimple = Kind() == CBS_SIMPLE;
    const DWORD listStyle = ListStyle(m_style) | (isSimple ? WS_CHILD | WS_VISIBLE : WS_POPUP);
    // The popup must not take the activation from the window the user works in. It gets no id,
    // because for a popup that parameter means a menu.
    m_list = CreateWindowEx(isSimple ? 0 : WS_EX_TOOLWINDOW | WS_EX_TOPMOST | WS_EX_NOACTIVATE, kComboListClass, {},
                            listStyle, 0, 0, creation.cx, creation.cy, m_window, isSimple ? kListId : 0, m_window);
    if (Kind() != CBS_DROPDOWNLIST) {
        m_edit = CreateWindowEx(0, WC_EDIT, creation.lpszName, WS_CHILD | WS_VISIBLE | ES_AUTOHSCROLL, 0, 0, 0, 0,
                                m_window, kEditId);
        // The pointer has to be in place before the procedure is replaced, as EditProcedure
        // dereferences it on every message.
        SetWindowLongPtr(m_edit, GWLP_USERDATA, intptr_t(this));
        m_editProcedure = WNDPROC(SetWindowLongPtr(m_edit, GWLP_WNDPROC, intptr_t(&EditProcedure)));
    }
    const int height = isSimple ? creation.cy : ClosedHeight();
    SetWindowPos(m_window, nullptr, 0, 0, creation.cx, height, SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
    Arrange();
}

void ComboBoxControl::OnFontChanged()
{
    // An owner-drawn field keeps the height its owner gave, whatever the font.
    if (!IsOwnerDrawn())
        m_fieldHeight = LineHeight() + 2;
    SendList(WM_SETFONT, WPARAM(Font()));
    if (m_edit)
        SendMessage(m_edit, WM_SETFONT, WPARAM(Font()), FALSE);
    if (Kind() != CBS_SIMPLE) {
        RECT rect;
        GetWindowRect(m_window, &rect);
        SetWindowPos(m_window, nullptr, 0, 0, rect.right - rect.left, ClosedHeight(),
                     SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
    }
    Arrange();
}

// Leaves three pixels above and below the field: a field of 18 gives 24, with FieldRect running
// from 3 to 21.
int ComboBoxControl::ClosedHeight() const
{
    return m_fieldHeight + 6;
}

RECT ComboBoxControl::FieldRect() const
{
    const RECT client = Client();
    // In a client area 100 wide the field ends at 82, exactly where ArrowRect begins; the simple
    // kind has no arrow and ends at 97.
    return {3, 3, client.right - (Kind() == CBS_SIMPLE ? 3 : kArrowWidth + 1), m_fieldHeight + 3};
}

RECT ComboBoxControl::ArrowRect() const
{
    const RECT client = Client();
    return Kind() == CBS_SIMPLE ? RECT{} : RECT{client.right - kArrowWidth - 1, 1, client.right - 1, client.bottom - 1};
}

// Works out where the list belongs, in screen coordinates. Entries are measured one by one since
// their heights may differ, and m_minVisible caps how many are counted.
RECT ComboBoxControl::ListRect() const
{
    RECT combo;
    GetWindowRect(m_window, &combo);
    if (Kind() == CBS_SIMPLE)
        return {combo.left, combo.top + ClosedHeight(), combo.right, combo.bottom};

    // An empty list still gets the height of one entry.
    const int count = std::max(1, static_cast<int>(SendList(LB_GETCOUNT)));
    int height = 0;
    for (int i = 0; i < count && i < m_minVisible; ++i)
        height += static_cast<int>(SendList(LB_GETITEMHEIGHT, i));
    // Only with this style does the program's open height set a limit. With 200 open and 24 closed
    // the entries get 174 at most; the border adds 2, and 24 + 176 is 200 again.
    if (m_style & CBS_NOINTEGRALHEIGHT)
        height = std::min(height, std::max(0, m_openHeight - ClosedHeight() - 2));
    height += 2;

    const int width = std::max<int>(m_openWidth, combo.right - combo.left);
    const int below = GetSystemMetrics(SM_CYSCREEN) - combo.bottom;
    // The list goes above only when it does not fit below and there is more room above. On a
    // screen 1080 high, a combo box from 900 to 924 has 156 below, so a list of 300 opens upwards
    // from 600.
    const bool isBelow = height <= below || below >= combo.top;
    height = std::min<int>(height, isBelow ? below : combo.top); // the rest is scrolled
    const int top = isBelow ? combo.bottom : combo.top - height;
    return {combo.left, top, combo.left + width, top + height};
}

void ComboBoxControl::Arrange()
{
    if (m_edit) {
        const RECT field = FieldRect();
        MoveWindow(m_edit, field.left, field.top + 1, field.right - field.left, field.bottom - field.top - 1);
    }
    // Only the child list is placed here. The popup gets its place in DropDown each time it opens.
    if (m_list && Kind() == CBS_SIMPLE) {
        const RECT client = Client();
        MoveWindow(m_list, 0, ClosedHeight(), client.right, client.bottom - ClosedHeight());
    }
    Redraw();
}

// --- Opening and choosing ------------------------------------------------------------------------------------------

void ComboBoxControl::DropDown()
{
    if (m_isOpen)
        return;
    SendCommand(CBN_DROPDOWN); // the program may fill the list only now
    if (!IsWindow(m_window))
        return;
    // There is one hook handle for all combo boxes. Opening without closing the other first would
    // overwrite it and leave that hook installed.
    if (s_openOne)
        s_openOne->CloseUp(Ending::Left);
    // Taken after CBN_DROPDOWN, because the owner may have changed entries and selection in its
    // handler.
    m_before = m_reached = Current();
    m_textBefore = GetWindowText(m_window);
    m_isTyped = false;
    // Highlights the entry that begins with the field's text but leaves m_before and m_reached at
    // -1. With "Ar" in the field and "Arial" in the list, Enter takes "Arial", while clicking
    // elsewhere keeps "Ar".
    if (m_edit && m_before < 0)
        SendList(LB_SETCURSEL, SendList(LB_FINDSTRING, -1, LPARAM(m_textBefore.c_str())));
    m_isOpen = true;
    s_openOne = this;
    s_mouseHook = SetWindowsHookEx(WH_MOUSE, &MouseHook, nullptr, GetCurrentThreadId());
    const RECT rect = ListRect();
    SetWindowPos(m_list, HWND_TOPMOST, rect.left, rect.top, rect.right - rect.left, rect.bottom - rect.top,
                 SWP_NOACTIVATE | SWP_SHOWWINDOW);
    // Scrolls the selected entry into view, which needs the list to have its final size.
    if (const int current = Current(); current >= 0)
        SendList(LB_SETCARETINDEX, current);
    Redraw();
}

// Does nothing unless the list is open, so callers need not check. Say it opened on entry 2, the
// arrows reached 4 and the mouse hovers over 6. Escape returns to 2 with CBN_SELENDCANCEL. Leaving
// settles on 4 with CBN_SELENDOK, CBN_CLOSEUP and CBN_SELCHANGE. A click takes 6.
void ComboBoxControl::CloseUp(Ending ending)
{
    if (!m_isOpen)
        return;
    // Cleared before anything is hidden or sent, so a focus change caused by a handler finds the
    // list closed and does not end it twice.
    m_isOpen = false;
    s_openOne = nullptr;
    UnhookWindowsHookEx(s_mouseHook);
    ShowWindow(m_list, SW_HIDE);
    const bool wasTyped = std::exchange(m_isTyped, false);
    const bool isTextKept = wasTyped && (ending == Ending::Accepted || ending == Ending::Left);
    // Accepted and Clicked keep whatever the list has selected now.
    if (ending == Ending::Cancelled || ending == Ending::Left)
        SendList(LB_SETCURSEL, ending == Ending::Left ? m_reached : m_before);
    if (isTextKept)
        SendList(LB_SETCURSEL, -1); // whatever the mouse was over
    else if (Current() >= 0)
        ShowCurrentInField();
    else if (m_edit && GetWindowText(m_edit) != m_textBefore)
        SetFieldText(m_textBefore);
    Redraw();
    // SetFieldText put the old text back without a notification, so the owner would still believe
    // in the typed text.
    if (wasTyped && ending == Ending::Cancelled)
        SendCommand(CBN_EDITCHANGE); // the owner has heard of what was typed
    // Text that was typed stays the user's until he leaves the field, as beside a closed list.
    const bool isAccepted = isTextKept
                                ? ending == Ending::Accepted
                                : ending != Ending::Cancelled && (ending != Ending::Left || m_reached != m_before);
    // A handler may destroy the window, so it is tested anew before each further notification.
    if (IsWindow(m_window))
        SendCommand(isAccepted ? CBN_SELENDOK : CBN_SELENDCANCEL);
    if (IsWindow(m_window))
        SendCommand(CBN_CLOSEUP);
    // A click is reported even on the entry that was already selected; other endings report only a
    // change.
    if (IsWindow(m_window) && !isTextKept && (Current() != m_before || ending == Ending::Clicked))
        SendCommand(CBN_SELCHANGE);
}

void ComboBoxControl::ShowCurrentInField()
{
    if (m_edit)
        SetFieldText(ItemText(Current()));
    Redraw();
}

void ComboBoxControl::SetFieldText(const std::wstring& text)
{
    // The edit sends EN_UPDATE and EN_CHANGE while its text is being set. Without the flag they
    // would pass for typing, and OnEditCommand would clear the selection just shown.
    m_isFillingEdit = true;
    SetWindowText(m_edit, text);
    m_isFillingEdit = false;
    if (GetFocus() == m_edit)
        SendMessage(m_edit, EM_SETSEL, 0, -1);
}

LRESULT ComboBoxControl::OnListCommand(int notification)
{
    switch (notification) {
    case LBN_SELCHANGE:
        m_reached = Current();
        m_isTyped = false;
        ShowCurrentInField();
        if (m_isOpen)
            return 0; // told when it closes
        // The simple kind's list is always in view, so moving in it is not stepping through a
        // closed one.
        s_userSteps = Kind() != CBS_SIMPLE;
        SendCommand(CBN_SELENDOK);
        if (IsWindow(m_window))
            SendCommand(CBN_SELCHANGE);
        s_userSteps = false;
        return 0;
    case kListItemChosen:
        CloseUp(Ending::Clicked);
        return 0;
    case LBN_DBLCLK:
        SendCommand(CBN_DBLCLK);
        return 0;
    }
    return 0;
}

LRESULT ComboBoxControl::OnEditCommand(int notification)
{
    switch (notification) {
    case EN_SETFOCUS:
        Redraw();
        SendCommand(CBN_SETFOCUS);
        return 0;
    case EN_KILLFOCUS:
        CloseUp(Ending::Left);
        Redraw();
        if (IsWindow(m_window))
            SendCommand(CBN_KILLFOCUS);
        return 0;
    case EN_UPDATE:
        if (!m_isFillingEdit)
            SendCommand(CBN_EDITUPDATE);
        return 0;
    case EN_CHANGE:
        // What was typed is no chosen item, even when it reads the same.
        if (!m_isFillingEdit) {
            // Selection and marks change before CBN_EDITCHANGE, so an owner that asks for the
            // selection in its handler already gets -1.
            SendList(LB_SETCURSEL, -1);
            m_reached = -1;
            m_isTyped = true;
            SendCommand(CBN_EDITCHANGE);
        }
        return 0;
    }
    return 0;
}

// Returns whether the key was used up. Key presses in the window or the edit and turns of the
// wheel over a closed list all come through here.
bool ComboBoxControl::OnKey(UINT message, int key)
{
    const bool isAltHeld = message == WM_SYSKEYDOWN;
    const bool isArrow = key == VK_UP || key == VK_DOWN;
    const bool opens = (key == VK_F4 && !isAltHeld && !m_isExtended) || (isArrow && isAltHeld) ||
                       (key == VK_DOWN && m_isExtended && !m_isOpen);
    if (opens && Kind() != CBS_SIMPLE) {
        // F4 and Alt with an arrow also close an open list, and then accept the entry like Enter.
        m_isOpen ? CloseUp(Ending::Accepted) : DropDown();
        return true;
    }
    // Other keys with Alt, such as Alt+F4, are left to the system.
    if (isAltHeld)
        return false;
    if (m_isOpen && (key == VK_RETURN || key == VK_ESCAPE)) {
        CloseUp(key == VK_RETURN ? Ending::Accepted : Ending::Cancelled);
        return true;
    }
    // With an edit, Home and End move its caret and are not for the list.
    const bool isForList =
        isArrow || key == VK_PRIOR || key == VK_NEXT || (!m_edit && (key == VK_HOME || key == VK_END));
    if (isForList)
        SendList(WM_KEYDOWN, key);
    return isForList;
}

LRESULT ComboBoxControl::EditProcedure(HWND edit, UINT message, WPARAM wParam, LPARAM lParam)
{
    auto& combo = *reinterpret_cast<ComboBoxControl*>(GetWindowLongPtr(edit, GWLP_USERDATA));
    // The combo box sees keys before the edit, as the edit has the focus and would otherwise use
    // the arrows for its caret.
    if ((message == WM_KEYDOWN || message == WM_SYSKEYDOWN) && combo.OnKey(message, static_cast<int>(wParam)))
        return 0;
    // Dialogs get the combo box's answer, so Enter and Escape are claimed here too while the list
    // is open. DLGC_HASSETSEL lets the dialog select the text when the user tabs into the field.
    if (message == WM_GETDLGCODE)
        return SendMessage(combo.m_window, message, wParam, lParam) | DLGC_HASSETSEL;
    return CallWindowProc(combo.m_editProcedure, edit, message, wParam, lParam);
}

LRESULT ComboBoxControl::MouseHook(int code, WPARAM wParam, LPARAM lParam)
{
    const auto& event = *reinterpret_cast<const MOUSEHOOKSTRUCT*>(lParam);
    const bool isPress = wParam == WM_LBUTTONDOWN || wParam == WM_RBUTTONDOWN || wParam == WM_NCLBUTTONDOWN;
    if (isPress && s_openOne) {
        const HWND combo = s_openOne->m_window;
        // Presses on the combo box, its edit or its list are handled by those windows; any other
        // press closes the list.
        if (event.hwnd != combo && event.hwnd != s_openOne->m_list && !IsChild(combo, event.hwnd))
            s_openOne->CloseUp(Ending::Left);
    }
    // The press is passed on even after closing the list, so it still reaches the window under the
    // mouse.
    return CallNextHookEx(s_mouseHook, code, wParam, lParam);
}

// --- Drawing -------------------------------------------------------------------------------------------------------

// The list's questions and orders go on to the owner as the combo box's.
LRESULT ComboBoxControl::OnOwnerDraw(UINT message, LPARAM lParam)
{
    // Rewrites the list's structure in place, so the owner sees the combo box's type, id and
    // window. MEASUREITEMSTRUCT has no window member, hence the test at compile time.
    const auto pass = [&](auto& item) {
        item.CtlType = ODT_COMBOBOX;
        item.CtlID = Id();
        if constexpr (requires { item.hwndItem; })
            item.hwndItem = m_window;
        return AskOwner(message, LPARAM(&item));
    };
    switch (message) {
    case WM_DRAWITEM:
        return pass(*reinterpret_cast<DRAWITEMSTRUCT*>(lParam));
    case WM_MEASUREITEM:
        return pass(*reinterpret_cast<MEASUREITEMSTRUCT*>(lParam));
    case WM_DELETEITEM:
        return pass(*reinterpret_cast<DELETEITEMSTRUCT*>(lParam));
    default:
        return pass(*reinterpret_cast<COMPAREITEMSTRUCT*>(lParam));
    }
}

void ComboBoxControl::Paint(HDC dc, const RECT& client, HBRUSH background)
{
    const bool isEnabled = IsEnabled();
    const bool hasFocus = HasFocus();
    const RECT field = FieldRect();
    // Stops at the closed height, since the simple kind has its list below.
    const RECT frame{0, 0, client.right, ClosedHeight()};
    FillRect(dc, frame, isEnabled ? background : GetSysColorBrush(COLOR_3DFACE));
    FrameRect(dc, frame, GetSysColorBrush(COLOR_3DSHADOW));
    if (Kind() != CBS_SIMPLE)
        DrawFrameControl(dc, ArrowRect(), DFC_SCROLL, DFCS_SCROLLCOMBOBOX | FlagIf(!isEnabled, DFCS_INACTIVE));
    if (m_edit)
        return;

    const int current = Current();
    if (IsOwnerDrawn()) {
        // While the list is open the highlight is shown there, so the field is drawn without
        // selection and focus.
        const UINT state = ODS_COMBOBOXEDIT | FlagIf(hasFocus && !m_isOpen, ODS_SELECTED | ODS_FOCUS) |
                           FlagIf(!isEnabled, ODS_DISABLED);
        const uintptr_t data = current < 0 ? 0 : SendList(LB_GETITEMDATA, current);
        DRAWITEMSTRUCT draw{ODT_COMBOBOX, UINT(Id()), UINT(current), ODA_DRAWENTIRE, state, m_window, dc, field, data};
        // Keeps the owner's drawing off the frame and the arrow.
        IntersectClipRect(dc, field.left, field.top, field.right, field.bottom);
        AskOwner(WM_DRAWITEM, LPARAM(&draw));
        return;
    }
    if (hasFocus && !m_isOpen) {
        FillRect(dc, field, GetSysColorBrush(COLOR_HIGHLIGHT));
        SetTextColor(dc, GetSysColor(COLOR_HIGHLIGHTTEXT));
    } else if (!isEnabled || current < 0) {
        // Grey serves both for a disabled control and for the cue shown when nothing is selected.
        SetTextColor(dc, GetSysColor(COLOR_GRAYTEXT));
    }
    SetBkMode(dc, TRANSPARENT);
    RECT text{field.left + 2, field.top, field.right, field.bottom};
    DrawTextW(dc, current < 0 ? m_cue : ItemText(current), text,
              DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX | DT_END_ELLIPSIS);
    if (hasFocus && !m_isOpen)
        DrawFocusRect(dc, field);
}
