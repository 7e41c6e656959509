/*
 * Makes a window an edit control by translating between messages and m_editor, which holds the
 * text, selection, caret and undo history. SetUp derives the editor's settings and the text area
 * from style, font, margins and client size, and has to run again when one of them changes. The
 * editor reports back through the OnText methods, which redraw, mark the scroll bars as due or
 * notify the parent. As the parent may destroy the control during a notification, code that goes
 * on after one checks the window first. Due scroll bars are brought up to date when painting or
 * scrolling.
 */
#include "Windows/Controls/TextControl.h"

#include "Windows/Controls/ControlClasses.h"
#include "Windows/Controls/Edit.h"
#include "Windows/Drawing/SystemColors.h"
#include "Windows/Input.h"
#include "Windows/Menu.h"
#include "Windows/Question.h"
#include "Windows/Resources.h"
#include "Windows/System/Clipboard.h"
#include "Windows/System/Resource.h"

static const bool s_textIsRegistered = RegisterTextControl<TextControl>(WC_EDIT);

// The editor gets only its listener here. Its settings and first text follow at WM_CREATE.
TextControl::TextControl(HWND window) : Control(window), m_editor(*this) {}

// --- Set-up ---------------------------------------------------------------------------------------------------------

TextEditorSetup TextControl::MakeSetup() const
{
    const DWORD style = Style();
    TextEditorSetup setup;
    setup.font = (Font() ? Font() : static_cast<HFONT>(GetStockObject(DEFAULT_GUI_FONT)))->font;
    setup.isMultiLine = style & ES_MULTILINE;
    // Lines wrap only if the control can't scroll sideways by style.
    setup.wraps = setup.isMultiLine && !(style & (ES_AUTOHSCROLL | WS_HSCROLL));
    setup.align = style & ES_CENTER  ? TextLayout::Align::Center
                  : style & ES_RIGHT ? TextLayout::Align::Right
                                     : TextLayout::Align::Left;
    // L'\0' means that the text is shown as it is. The character itself is remembered even while
    // ES_PASSWORD is off.
    setup.password = style & ES_PASSWORD ? m_passwordCharacter : L'\0';
    setup.isReadOnly = style & ES_READONLY;
    setup.takesOnlyDigits = style & ES_NUMBER;
    setup.scrollsSideways = style & ES_AUTOHSCROLL;
    setup.letterCase = style & ES_UPPERCASE   ? LetterCase::Upper
                       : style & ES_LOWERCASE ? LetterCase::Lower
                                              : LetterCase::Any;
    return setup;
}

void TextControl::SetUp()
{
    // Disabled and read-only fields ask the parent for the colours of a static control, as edit
    // controls do on Windows.
    m_colorMessage = IsEnabled() && !(Style() & ES_READONLY) ? WM_CTLCOLOREDIT : WM_CTLCOLORSTATIC;
    const TextEditorSetup setup = MakeSetup();
    const RECT client = Client();
    // The maximum keeps the width from going negative: with 10 pixels and margins of 8 on both
    // sides, left and right both become 8.
    m_area = {client.left + m_leftMargin, client.top + 1,
              std::max(client.left + m_leftMargin, client.right - m_rightMargin), client.bottom};
    if (!setup.isMultiLine) {
        // One line stands in the middle.
        const int height = MeasureFont(setup.font).tmHeight;
        // A client 23 high and a line of 16 give a top of 3. If the line is taller than the
        // client, it starts at 0 and is cut off below.
        m_area.top = std::max(0, int(client.bottom - height) / 2);
        m_area.bottom = m_area.top + height;
    }
    // The editor learns only the size of the area and counts from its corner. Points must
    // therefore be shifted by m_area on the way in and out.
    m_editor.SetUp(setup, {m_area.right - m_area.left, m_area.bottom - m_area.top});
    m_scrollBarsAreDue = true;
}

POINT TextControl::PointInText(LPARAM packed) const
{
    const POINT point = PointOf(packed);
    return {point.x - m_area.left, point.y - m_area.top};
}

void TextControl::UpdateScrollBars()
{
    // Cleared first, so that a SetUp set off by the calls below can mark the bars as due again.
    m_scrollBarsAreDue = false;
    const DWORD style = Style();
    SCROLLINFO info;
    // SIF_DISABLENOSCROLL greys out a bar that is not needed instead of removing it, so the width
    // for the text stays the same as it grows.
    info.fMask = SIF_RANGE | SIF_PAGE | SIF_POS | SIF_DISABLENOSCROLL;
    if (style & WS_VSCROLL) {
        // The maximum is inclusive. With a height of 160 and a page of 64 it is 159, and the last
        // position is 159 - 64 + 1 = 96, where the end of the text meets the lower edge.
        info.nMax = m_editor.Flow().Height() - 1;
        info.nPage = m_area.bottom - m_area.top;
        info.nPos = m_editor.ScrollPosition().y;
        SetScrollInfo(m_window, SB_VERT, info, TRUE);
    }
    if (style & WS_HSCROLL) {
        const RECT extent = m_editor.Flow().Extent();
        info.nMin = extent.left;
        info.nMax = extent.right;
        info.nPage = m_area.right - m_area.left;
        info.nPos = m_editor.ScrollPosition().x;
        SetScrollInfo(m_window, SB_HORZ, info, TRUE);
    }
}

void TextControl::SetStyleBit(DWORD bit, bool on)
{
    // The editor works from the setup it was given, so the style bit has no effect on it until
    // SetUp hands over a new one.
    SetWindowLongPtr(m_window, GWL_STYLE, on ? Style() | bit : Style() & ~bit);
    SetUp();
}

// --- What the editor tells ------------------------------------------------------------------------------------------

void TextControl::OnTextRepaint()
{
    Redraw();
}

void TextControl::OnTextChange(bool text, bool)
{
    m_scrollBarsAreDue = true;
    // Text set while WM_CREATE is handled sends no notification, because m_isCreated is still
    // false then.
    if (!text || !m_isCreated)
        return;
    // The handle is copied because the member can't be read once the control is gone.
    const HWND window = m_window; // the parent may destroy the control
    Tell(EN_UPDATE);
    if (IsWindow(window))
        Tell(EN_CHANGE);
}

void TextControl::OnTextFull()
{
    Tell(EN_MAXTEXT);
}

void TextControl::OnTextRefused()
{
    MessageBeep(0);
}

void TextControl::Paint(HDC dc, const RECT& client, HBRUSH background)
{
    FillRect(dc, client, background);
    const bool hasFocus = HasFocus(), isEmpty = m_editor.Document().Length() == 0;
    // The cue shows only in an empty field and gives way to the focus, unless EM_SETCUEBANNER
    // asked to keep it.
    if (isEmpty && !m_cue.empty() && (!hasFocus || m_cueWithFocus)) {
        RECT place = m_area;
        SetBkMode(dc, TRANSPARENT);
        // The previous colour has to be put back, since the text colour is read from the device
        // context below.
        const COLORREF color = SetTextColor(dc, GetSysColor(COLOR_GRAYTEXT));
        DrawTextW(dc, m_cue, place, DT_SINGLELINE | DT_NOPREFIX);
        SetTextColor(dc, color);
    }
    const COLORREF text = IsEnabled() ? GetTextColor(dc) : GetSysColor(COLOR_GRAYTEXT);
    // Without the focus the selection stays visible only with ES_NOHIDESEL.
    m_editor.Draw(dc, m_area, hasFocus || Style() & ES_NOHIDESEL, hasFocus, text);
}

// --- Messages -------------------------------------------------------------------------------------------------------
//
// Whatever may change the text or the focus is the last thing a branch does with the control: its parent hears of it at
// once and may destroy it.

LRESULT TextControl::OnMessage(UINT message, WPARAM wParam, LPARAM lParam)
{
    const bool shift = GetKeyState(VK_SHIFT) < 0, control = GetKeyState(VK_CONTROL) < 0;
    switch (message) {
    case WM_CREATE: {
        // Comes before the first text, which has to be taken in under the right settings.
        SetUp();
        const auto& creation = *reinterpret_cast<const CREATESTRUCT*>(lParam);
        if (!creation.lpszName.empty())
            m_editor.SetText(creation.lpszName);
        m_isCreated = true;
        return 0;
    }
    case WM_SIZE:
    case WM_ENABLE:
    case WM_STYLECHANGED:
        SetUp();
        return HandleCommon(message, wParam, lParam);
    case WM_SETREDRAW:
        // The exchange stands first so that the new state is stored in any case. The caret is
        // followed only when drawing is switched on again after having been off.
        if (std::exchange(m_isFrozen, !wParam) && wParam)
            m_editor.FollowCaret();
        return HandleCommon(message, wParam, lParam);
    case WM_PAINT:
        // May move the scroll position, so it precedes the update of the bars that show it.
        m_editor.FollowCaret();
        if (m_scrollBarsAreDue)
            UpdateScrollBars();
        return HandleCommon(message, wParam, lParam);
    case WM_SETFOCUS:
    case WM_KILLFOCUS:
        return OnFocus(message, wParam, lParam);
    case WM_GETDLGCODE: {
        // Is null when a dialog asks in general and not about a certain key.
        const auto* key = reinterpret_cast<const MSG*>(lParam);
        const DWORD wantsReturn = ES_MULTILINE | ES_WANTRETURN;
        // Return is claimed only if both styles are set. Otherwise the dialog may use it for its
        // default button.
        const bool isReturn = key && key->wParam == VK_RETURN && (Style() & wantsReturn) == wantsReturn;
        return DLGC_WANTCHARS | DLGC_HASSETSEL | DLGC_WANTARROWS | (isReturn ? UINT(DLGC_WANTMESSAGE) : 0u);
    }

    case WM_SETTEXT:
        m_editor.SetText(lParam ? reinterpret_cast<const wchar_t*>(lParam) : L"");
        return TRUE;
    case WM_GETTEXTLENGTH:
        return m_editor.Document().Length();
    case WM_GETTEXT:
        CopyText(m_editor.Document().Text(), reinterpret_cast<wchar_t*>(lParam), int(wParam));
        // Counts the copied characters without the final null: a text of 10 in a buffer of 5 gives
        // 4. A size of 0 is handled apart because wParam - 1 would wrap around.
        return wParam ? std::min<LRESULT>(m_editor.Document().Length(), wParam - 1) : 0;

    case WM_KEYDOWN:
        if (m_editor.OnKey(int(wParam), shift, control))
            return 0;
        return HandleCommon(message, wParam, lParam);
    case WM_CHAR:
        m_editor.OnCharacter(wchar_t(wParam));
        return 0;
    case WM_LBUTTONDOWN: {
        const HWND window = m_window;
        SetFocus(window);
        // The parent hears of the focus during SetFocus and may have destroyed the control or
        // moved the focus on. The mouse must not be captured then.
        if (!IsWindow(window) || GetFocus() != window)
            return 0;
        SetCapture(window);
        m_editor.OnPress(PointInText(lParam), shift);
        return 0;
    }
    case WM_LBUTTONDBLCLK:
        SetCapture(m_window);
        m_editor.OnDoubleClick(PointInText(lParam));
        return 0;
    case WM_MOUSEMOVE:
        // The capture marks a drag that began in this control, and it keeps the moves coming when
        // the mouse leaves the window.
        if (GetCapture() == m_window)
            m_editor.OnDrag(PointInText(lParam));
        return 0;
    case WM_LBUTTONUP:
        if (GetCapture() == m_window)
            ReleaseCapture();
        return 0;
    case WM_MOUSEWHEEL:
        if (!(Style() & ES_MULTILINE))
            return HandleCommon(message, wParam, lParam);
        // Three lines for a full notch. Multiplying first keeps part of smaller steps: a delta of
        // 60 gives 180 / 120 = 1, where dividing first would give 0.
        m_editor.OnWheel(3 * GET_WHEEL_DELTA_WPARAM(wParam) / WHEEL_DELTA);
        UpdateScrollBars();
        return 0;
    case WM_VSCROLL:
        OnScroll(SB_VERT, LOWORD(wParam));
        return 0;
    case WM_HSCROLL:
        OnScroll(SB_HORZ, LOWORD(wParam));
        return 0;
    case WM_CONTEXTMENU:
        ShowContextMenu(PointOf(lParam));
        return 0;

    case WM_CUT:
        m_editor.Cut();
        return 0;
    case WM_COPY:
        m_editor.Copy();
        return 0;
    case WM_PASTE:
        m_editor.Paste();
        return 0;
    case WM_CLEAR:
        m_editor.Clear();
        return 0;
    case WM_UNDO:
        return m_editor.Undo();
    default:
        return OnEditMessage(message, wParam, lParam);
    }
}

LRESULT TextControl::OnFocus(UINT message, WPARAM wParam, LPARAM lParam)
{
    HandleCommon(message, wParam, lParam);
    RedrawWindow(m_window, nullptr, nullptr, RDW_INVALIDATE | RDW_FRAME); // the edge shows who has the focus
    // Must stay last, since the parent may destroy the control here. For the same reason a plain 0
    // is returned and no member is read.
    Tell(message == WM_SETFOCUS ? EN_SETFOCUS : EN_KILLFOCUS);
    return 0;
}

// For a negative character it counts the unselected characters on the lines that the selection
// touches. On a line from 0 to 10 with 3 to 6 selected, that is 3 - 0 + 10 - 6 = 7. A character
// beyond the end gives 0.
int TextControl::LineLength(int character) const
{
    const TextFlow& flow = m_editor.Flow();
    const auto length = [&](int line) { return flow.LineEnd(line) - flow.LineStart(line); };
    if (character >= 0)
        return character > m_editor.Document().Length() ? 0 : length(flow.LineAt(character));
    const CHARRANGE selection = m_editor.Selection();
    return selection.cpMin - flow.LineStart(flow.LineAt(selection.cpMin)) + flow.LineEnd(flow.LineAt(selection.cpMax)) -
           selection.cpMax;
}

LRESULT TextControl::OnEditMessage(UINT message, WPARAM wParam, LPARAM lParam)
{
    const TextFlow& flow = m_editor.Flow();
    // Length and selection are taken before the message is carried out and don't follow a change
    // made by it.
    const int length = m_editor.Document().Length();
    const CHARRANGE selection = m_editor.Selection();
    const int number = static_cast<int>(wParam);
    switch (message) {
    case EM_GETSEL:
        if (wParam)
            *reinterpret_cast<int32_t*>(wParam) = selection.cpMin;
        if (lParam)
            *reinterpret_cast<int32_t*>(lParam) = selection.cpMax;
        // The packed answer has 16 bits for each end. A selection that ends beyond 65535 gives -1,
        // and the caller has to use the two pointers.
        return selection.cpMax > 0xFFFF ? -1 : MAKELPARAM(selection.cpMin, selection.cpMax);
    case EM_SETSEL:
        // A negative start removes the selection and puts the caret at its end.
        if (number < 0)
            m_editor.Select(selection.cpMax, selection.cpMax);
        else
            m_editor.Select(number, static_cast<int>(lParam));
        return TRUE;
    case EM_REPLACESEL:
        m_editor.ReplaceSelection(lParam ? reinterpret_cast<const wchar_t*>(lParam) : L"", wParam);
        return 0;
    case EM_SCROLLCARET:
        m_editor.ScrollToCaret();
        UpdateScrollBars();
        Redraw();
        return TRUE;

    case EM_GETLINECOUNT:
        return flow.LineCount();
    case EM_LINEINDEX:
        if (number >= flow.LineCount())
            return -1;
        // A negative number asks for the line with the caret.
        return flow.LineStart(number < 0 ? flow.LineAt(m_editor.Caret()) : number);
    case EM_LINELENGTH:
        return LineLength(number);
    case EM_LINEFROMCHAR:
        return flow.LineAt(number < 0 ? selection.cpMin : std::min(number, length));
    case EM_GETLINE: {
        if (number < 0 || number >= flow.LineCount())
            return 0;
        auto* buffer = reinterpret_cast<wchar_t*>(lParam);
        // The buffer's first 16 bits hold its size in characters and must be read before the text
        // overwrites them.
        const int size = *reinterpret_cast<const uint16_t*>(buffer);
        const std::wstring line = m_editor.GetText({flow.LineStart(number), flow.LineEnd(number)}).substr(0, size);
        std::ranges::copy(line, buffer);
        // A line that fills the buffer gets no final null, so callers have to go by the returned
        // length.
        if (int(line.size()) < size)
            buffer[line.size()] = 0;
        return line.size();
    }
    case EM_GETFIRSTVISIBLELINE:
        return m_editor.FirstVisibleLine();
    case EM_LINESCROLL: {
        const POINT position = m_editor.ScrollPosition();
        // Sideways, half the line height stands for the width of a character: 3 characters at a
        // line height of 16 move by 24 pixels.
        m_editor.ScrollTo({position.x + number * flow.LineHeight() / 2, position.y + LONG(lParam) * flow.LineHeight()});
        UpdateScrollBars();
        return TRUE;
    }
    case EM_SCROLL:
        OnScroll(SB_VERT, UINT(wParam));
        return TRUE;
    case EM_POSFROMCHAR: {
        // The position just after the last character is valid too.
        if (number < 0 || number > length)
            return -1;
        const POINT point = m_editor.PointOf(number);
        return MAKELPARAM(point.x + m_area.left, point.y + m_area.top);
    }
    case EM_CHARFROMPOS: {
        const int character = m_editor.CharAt(PointInText(lParam));
        return MAKELPARAM(character, flow.LineAt(character));
    }
    case EM_GETRECT:
        *reinterpret_cast<RECT*>(lParam) = m_area;
        return 0;

    case EM_LIMITTEXT:
        // 0 and values that are too large both select the greatest limit.
        m_editor.SetLimit(wParam && wParam < 0x7FFFFFFE ? number : 0x7FFFFFFE);
        return 0;
    case EM_GETLIMITTEXT:
        return m_editor.GetLimit();
    case EM_SETREADONLY:
        SetStyleBit(ES_READONLY, wParam);
        return TRUE;
    case EM_SETPASSWORDCHAR:
        // 0 switches the masking off through the style below but leaves the remembered character
        // alone.
        if (wParam)
            m_passwordCharacter = wchar_t(wParam);
        SetStyleBit(ES_PASSWORD, wParam);
        return 0;
    case EM_GETPASSWORDCHAR:
        return Style() & ES_PASSWORD ? m_passwordCharacter : 0;
    case EM_SETMARGINS:
        // A margin not named in wParam keeps its value.
        if (wParam & EC_LEFTMARGIN)
            m_leftMargin = LOWORD(lParam);
        if (wParam & EC_RIGHTMARGIN)
            m_rightMargin = HIWORD(lParam);
        SetUp();
        return 0;
    case EM_GETMARGINS:
        return MAKELPARAM(m_leftMargin, m_rightMargin);
    case EM_SETCUEBANNER:
        m_cueWithFocus = wParam;
        m_cue = lParam ? reinterpret_cast<const wchar_t*>(lParam) : L"";
        Redraw();
        return TRUE;
    case EM_GETMODIFY:
        return m_editor.IsModified();
    case EM_SETMODIFY:
        m_editor.SetModified(wParam);
        return 0;

    case EM_CANUNDO:
        return m_editor.CanUndo();
    case EM_UNDO:
        return m_editor.Undo();
    case EM_EMPTYUNDOBUFFER:
        m_editor.ClearHistory();
        return 0;
    default:
        return HandleCommon(message, wParam, lParam);
    }
}

void TextControl::OnScroll(int bar, UINT code)
{
    // ScrolledPosition is given the bar and not the editor's position, so the bar has to be
    // current first.
    if (m_scrollBarsAreDue)
        UpdateScrollBars();
    POINT position = m_editor.ScrollPosition();
    (bar == SB_VERT ? position.y : position.x) = ScrolledPosition(bar, code, m_editor.Flow().LineHeight());
    m_editor.ScrollTo(position);
    // Reads the position back from the editor, so the bar shows where the text really stands.
    UpdateScrollBars();
    // SB_ENDSCROLL just marks the end of the action and is not reported to the parent.
    if (code != SB_ENDSCROLL)
        Tell(bar == SB_VERT ? EN_VSCROLL : EN_HSCROLL);
}

// --- The menu of the right button -----------------------------------------------------------------------------------

void TextControl::ShowContextMenu(POINT screen)
{
    const HWND window = m_window;
    if (GetFocus() != window)
        SetFocus(window);
    // Taking the focus notifies the parent, which may have destroyed the control.
    if (!IsWindow(window))
        return;
    if (screen == POINT{-1, -1}) { // asked for by a key
        screen = m_editor.PointOf(m_editor.Caret());
        screen.y += m_editor.Flow().LineHeight();
        ClientToScreen(window, &screen);
    }

    // Owned by the pointer, so the menu is released on the early return below as well.
    const std::unique_ptr<MenuHandle> menu(LoadMenuW(GetPlatformResources(), IDR_TEXT_MENU));
    const CHARRANGE selection = m_editor.Selection();
    const bool isWritable = !m_editor.Setup().isReadOnly, hasSelection = selection.cpMin != selection.cpMax;
    const auto enable = [&](UINT id, bool on) { EnableMenuItem(menu.get(), id, on ? MF_ENABLED : MF_GRAYED); };
    enable(ID_TEXT_UNDO, isWritable && m_editor.CanUndo());
    // Masked text can't be cut or copied, though it can still be deleted.
    enable(ID_TEXT_CUT, isWritable && hasSelection && !m_editor.Setup().password);
    enable(ID_TEXT_COPY, hasSelection && !m_editor.Setup().password);
    enable(ID_TEXT_PASTE, isWritable && IsClipboardFormatAvailable(CF_UNICODETEXT));
    enable(ID_TEXT_DELETE, isWritable && hasSelection);
    // Greyed when everything is selected already, which includes an empty text, where both ranges
    // are {0, 0}.
    enable(ID_TEXT_SELECT_ALL, selection != CHARRANGE{0, m_editor.Document().Length()});

    // TPM_RETURNCMD makes the choice the return value instead of a command message. 0 means that
    // the menu was closed without one, and no case below matches it. Messages are handled while
    // the menu is open, so the window is checked again afterwards.
    const int command = TrackPopupMenu(menu.get(), TPM_RETURNCMD | TPM_NONOTIFY, screen.x, screen.y, window);
    if (!IsWindow(window))
        return;
    switch (command) {
    case ID_TEXT_UNDO:
        m_editor.Undo();
        return;
    case ID_TEXT_CUT:
        return m_editor.Cut();
    case ID_TEXT_COPY:
        return m_editor.Copy();
    case ID_TEXT_PASTE:
        return m_editor.Paste();
    case ID_TEXT_DELETE:
        return m_editor.Clear();
    case ID_TEXT_SELECT_ALL:
        return m_editor.Select(0, m_editor.Document().Length());
    }
}
