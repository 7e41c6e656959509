/*
 * Builds dialogs from templates and gives them their common behaviour. CreateDialogWindow first
 * creates an empty, hidden window and sets its font, because the size of a dialog unit in pixels
 * comes from that font; only then can it place the window and its controls. Afterwards
 * DialogWindow answers the messages about default button, focus and position and leaves the rest
 * to HandleCommon. FocusDialogControl also scrolls a dialog that is higher than the screen, so
 * that the control with the focus can be seen.
 */
#include "Windows/DialogWindow.h"

#include "Windows/Controls/Button.h"
#include "Windows/Controls/Control.h"
#include "Windows/Controls/ControlClasses.h"
#include "Windows/Controls/Edit.h"
#include "Windows/Controls/Static.h"
#include "Windows/Drawing/Icon.h"
#include "Windows/Drawing/SystemColors.h"
#include "Windows/WindowTree.h"

#include <algorithm>
#include <utility>

namespace {

// A top-level dialog 1000 pixels high on a screen of 768 gives 232. The result is 0 for one that
// fits, for a child and for an unknown window, so callers also use it as a yes or no.
int GetExcessHeight(HWND dialog)
{
    const Window* window = FindWindowData(dialog);
    return window && window->IsTopLevel()
               ? std::max(0, window->rect.bottom - window->rect.top - GetSystemMetrics(SM_CYSCREEN))
               : 0;
}

// A dialog that is higher than the screen shows another part of itself.
void ScrollDialog(HWND dialog, int down)
{
    // Scrolling moves the whole window, and a positive distance moves it up. With an excess of
    // 232, a top of 0 and a distance of 300, the top stops at -232, where the lower edge meets
    // that of the screen. Callers check for an excess first, since without one the window would
    // jump to the top.
    RECT place;
    GetWindowRect(dialog, &place);
    SetWindowPos(dialog, nullptr, place.left, std::clamp(place.top - down, -GetExcessHeight(dialog), 0), 0, 0,
                 SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
}

void ScrollIntoScreen(HWND control)
{
    const HWND dialog = GetAncestor(control, GA_ROOT);
    if (!GetExcessHeight(dialog))
        return;
    constexpr int kMargin = 12;
    RECT place;
    GetWindowRect(control, &place);
    // A control at -30 gives a distance of -42, which moves the dialog down until the control lies
    // 12 below the edge. The top is tested first, so it wins when both ends are hidden.
    if (place.top < 0)
        ScrollDialog(dialog, place.top - kMargin);
    else if (const int hidden = place.bottom - GetSystemMetrics(SM_CYSCREEN); hidden > 0)
        ScrollDialog(dialog, hidden + kMargin);
}

// A dialog that unfolds keeps its buttons in reach.
void StayOnScreen(HWND dialog, WINDOWPOS& next)
{
    // Changes the planned position before it takes effect. Only a visible dialog that keeps its
    // corner is corrected, so one that is being moved can still go partly off the screen.
    const Window* window = FindWindowData(dialog);
    const bool staysInPlace = next.x == window->rect.left && next.y == window->rect.top;
    if (!window->IsTopLevel() || !window->IsVisible() || !staysInPlace)
        return;
    const int right = next.x + next.cx - GetSystemMetrics(SM_CXSCREEN);
    const int below = next.y + next.cy - GetSystemMetrics(SM_CYSCREEN);
    if (next.cx > window->rect.right - window->rect.left && right > 0)
        next.x = std::max(0, next.x - right);
    // Growing from 300 to 500 at 400 on a screen of 768 leaves 132 below the edge, so the dialog
    // moves up to 268. The limit of 0 keeps its title in reach when it is too high to fit.
    if (next.cy > window->rect.bottom - window->rect.top && below > 0)
        next.y = std::max(0, next.y - below);
}

// What a dialog does by itself: it knows its default button and where the focus was, and closes as if cancelled.
class DialogWindow : public Control
{
public:
    explicit DialogWindow(HWND window) : Control(window)
    {
        m_listener = window; // it decides about its own colours
        m_colorMessage = WM_CTLCOLORDLG;
    }
    // The font was made for this dialog alone in UseFont, so it goes with it.
    ~DialogWindow() override { DeleteObject(m_ownFont); }

    LRESULT OnMessage(UINT message, WPARAM wParam, LPARAM lParam) override;
    void UseFont(const DialogTemplate& dialog);
    RECT ToPixels(const RECT& units) const;

private:
    void Paint(HDC dc, const RECT& client, HBRUSH background) override { FillRect(dc, client, background); }
    void SetDefault(UINT id);
    void RestoreFocus();

    HFONT m_ownFont = nullptr;
    // Set by UseFont, which must therefore run before ToPixels.
    SIZE m_base; // what 4 units across and 8 units down are in pixels
    // 0 means that there is no default button.
    UINT m_defaultId = 0;
};

// Initializing this constant registers the class, so that windows created as kDialogClass get a
// DialogWindow as their content.
const bool s_dialogWindowIsRegistered = RegisterControl<DialogWindow>(kDialogClass);

// Cases that break go on to HandleCommon below, while those that return keep the message from it.
LRESULT DialogWindow::OnMessage(UINT message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case DM_GETDEFID:
        return m_defaultId ? MAKELPARAM(m_defaultId, DC_HASDEFID) : 0;
    case DM_SETDEFID:
        SetDefault(static_cast<UINT>(wParam));
        return TRUE;
    case WM_NEXTDLGCTL: {
        // The low word of lParam tells how to read wParam: as the handle of a control, or as the
        // direction in which to search from the focus.
        const HWND next = LOWORD(lParam) ? reinterpret_cast<HWND>(wParam)
                                         : GetNextDlgTabItem(m_window, GetFocus(), static_cast<BOOL>(wParam));
        FocusDialogControl(next);
        return 0;
    }
    case WM_ACTIVATE:
        if (LOWORD(wParam) != WA_INACTIVE)
            RestoreFocus();
        return 0;
    case WM_SETFOCUS:
        RestoreFocus();
        return 0;
    case WM_WINDOWPOSCHANGING:
        // The correction is written into the sender's structure, and HandleCommon then sees the
        // corrected position.
        StayOnScreen(m_window, *reinterpret_cast<WINDOWPOS*>(lParam));
        break;
    case WM_MOUSEWHEEL:
        if (!GetExcessHeight(m_window))
            break;
        // Turning the wheel away from the user gives a positive delta and should show the upper
        // part, hence the minus. One notch of 120 scrolls by 120 pixels.
        ScrollDialog(m_window, -GET_WHEEL_DELTA_WPARAM(wParam));
        return 0;
    case WM_NCHITTEST: {
        // The title alone could be dragged no further than the edge of the screen.
        const LRESULT hit = HandleCommon(message, wParam, lParam);
        // A dialog that is too high can be dragged by its empty client area, which poses as the
        // title here.
        return hit == HTCLIENT && GetExcessHeight(m_window) ? LRESULT(HTCAPTION) : hit;
    }
    case WM_CLOSE:
        // A disabled Cancel button keeps the dialog open.
        if (const HWND cancel = GetDlgItem(m_window, IDCANCEL); !cancel || IsWindowEnabled(cancel))
            PostMessage(m_window, WM_COMMAND, IDCANCEL, LPARAM(cancel));
        return 0;
    }
    return HandleCommon(message, wParam, lParam);
}

// The dialog itself never keeps the focus.
void DialogWindow::RestoreFocus()
{
    if (IsChild(m_window, GetFocus()))
        return;
    // The remembered window may have been hidden or removed from the dialog since, so it is
    // checked before it gets the focus.
    if (const HWND last = FindWindowData(m_window)->lastFocus; IsChild(m_window, last) && IsWindowVisible(last))
        SetFocus(last);                 // with the selection that it had
    if (!IsChild(m_window, GetFocus())) // that one may be disabled by now
        FocusDialogControl(GetNextDlgTabItem(m_window, nullptr, FALSE));
}

void DialogWindow::SetDefault(UINT id)
{
    // The old button becomes plain before the new one becomes the default, so a button that is
    // both ends as the default. Only buttons that report themselves as push buttons are changed;
    // setting the type would turn a check box or an owner-drawn button into something else.
    for (const auto& [button, style] : {std::pair(m_defaultId, BS_PUSHBUTTON), std::pair(id, BS_DEFPUSHBUTTON)})
        if (const HWND window = button ? GetDlgItem(m_window, static_cast<int>(button)) : nullptr;
            window && SendMessage(window, WM_GETDLGCODE, 0, 0) & (DLGC_DEFPUSHBUTTON | DLGC_UNDEFPUSHBUTTON))
            SendMessage(window, BM_SETSTYLE,
                        (static_cast<DWORD>(GetWindowLongPtr(window, GWL_STYLE)) & ~DWORD(BS_TYPEMASK)) | style, TRUE);
    m_defaultId = id;
}

void DialogWindow::UseFont(const DialogTemplate& dialog)
{
    if (dialog.fontSize) {
        LOGFONTW font = static_cast<HFONT>(GetStockObject(DEFAULT_GUI_FONT))->font;
        // Converts points to pixels at 96 per inch: 9 points give -12. The negative sign asks for
        // the height of the characters without the extra space above them.
        font.lfHeight = -dialog.fontSize * 96 / 72;
        if (!dialog.fontName.empty())
            SetFaceName(font, dialog.fontName);
        m_ownFont = CreateFontIndirectW(font);
    }
    HandleCommon(WM_SETFONT, WPARAM(m_ownFont), FALSE);
    constexpr std::wstring_view kLetters = L"ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz";
    // The font must be set before this measures it. The width is the rounded average of the 52
    // letters: 338 pixels divided by 26 are 13, twice the average, and (13 + 1) / 2 gives 7.
    m_base = {(MeasureText(kLetters).cx / 26 + 1) / 2, LineHeight()};
}

RECT DialogWindow::ToPixels(const RECT& units) const
{
    // Adding half the divisor rounds to the nearest pixel: with a base of 7, 50 units give 352 / 4
    // = 88. The edges are converted and not the widths, so controls that share an edge in units
    // share it in pixels too.
    const auto across = [this](int x) { return (x * m_base.cx + 2) / 4; };
    const auto down = [this](int y) { return (y * m_base.cy + 4) / 8; };
    return {across(units.left), down(units.top), across(units.right), down(units.bottom)};
}

// Statics and buttons whose text is "#123" show the picture 123.
void ShowPicture(HWND window, const DialogControl& control, HMODULE module)
{
    const bool isButton = control.className == WC_BUTTON;
    // For statics the picture kind is a number within the type bits and has to be compared as a
    // whole, while for buttons it is a separate flag.
    const DWORD type = control.style & SS_TYPEMASK;
    const bool isIcon = isButton ? (control.style & BS_ICON) != 0 : type == SS_ICON;
    const bool isBitmap = isButton ? (control.style & BS_BITMAP) != 0 : type == SS_BITMAP;
    if (control.text.size() < 2 || control.text[0] != L'#' || (!isIcon && !isBitmap))
        return;
    const auto id = static_cast<UINT>(std::wcstoul(control.text.c_str() + 1, nullptr, 10));
    const LPARAM picture = isIcon ? LPARAM(LoadIconW(module, id)) : LPARAM(LoadBitmapW(module, id));
    const UINT message = isButton ? UINT(BM_SETIMAGE) : UINT(STM_SETIMAGE);
    SendMessage(window, message, isIcon ? IMAGE_ICON : IMAGE_BITMAP, picture);
}

} // namespace

// Returns null if the dialog or one of its controls can't be created. WS_VISIBLE is held back, so
// nobody sees the dialog half built, and showing it is left to the caller. WS_EX_CONTROLPARENT
// lets Tab reach the controls when this dialog is a page within another.
HWND CreateDialogWindow(const DialogTemplate& dialog, HMODULE module, HWND parent,
                        const std::function<void(HWND)>& onHandle)
{
    const HWND window = CreateWindowEx(dialog.exStyle | WS_EX_CONTROLPARENT, kDialogClass, dialog.caption,
                                       dialog.style & ~WS_VISIBLE, 0, 0, 0, 0, parent, 0, nullptr, onHandle);
    if (!window)
        return nullptr;
    // The cast relies on kDialogClass being registered for DialogWindow above.
    auto& content = *static_cast<DialogWindow*>(GetWindowContent(window));
    content.UseFont(dialog);

    RECT rect = content.ToPixels({dialog.x, dialog.y, dialog.x + dialog.cx, dialog.y + dialog.cy});
    // Template positions are relative to the parent's client area. A child keeps them that way,
    // and DS_ABSALIGN means that they are screen positions already; the others are converted here.
    if (parent && !(dialog.style & (WS_CHILD | DS_ABSALIGN)))
        MapWindowPoints(parent, nullptr, &rect);
    // The template gives the size of the client area, so the frame is added around it, which also
    // moves the corner outwards.
    AdjustWindowRectEx(&rect, dialog.style, dialog.menu != 0, dialog.exStyle);
    MoveWindow(window, rect.left, rect.top, rect.right - rect.left, rect.bottom - rect.top, FALSE);

    UINT defaultButton = 0;
    for (const DialogControl& control : dialog.controls) {
        const RECT place = content.ToPixels({control.x, control.y, control.x + control.cx, control.y + control.cy});
        // The text of a picture only names a resource, so the static is created without it and
        // ShowPicture reads it from the template.
        const bool isPicture = control.text.starts_with(L'#') && control.className == WC_STATIC;
        const HWND child =
            CreateWindowEx(control.exStyle | WS_EX_NOPARENTNOTIFY, control.className,
                           isPicture ? std::wstring() : control.text, control.style | WS_CHILD, place.left, place.top,
                           place.right - place.left, place.bottom - place.top, window, control.id);
        // A dialog that lacks a control is given up as a whole; destroying it takes the controls
        // made so far with it.
        if (!child) {
            DestroyWindow(window);
            return nullptr;
        }
        SendMessage(child, WM_SETFONT, SendMessage(window, WM_GETFONT, 0, 0), FALSE);
        ShowPicture(child, control, module);
        // The first button marked as default in the template wins.
        if (!defaultButton && control.className == WC_BUTTON && (control.style & BS_TYPEMASK) == BS_DEFPUSHBUTTON)
            defaultButton = control.id;
    }
    // Without a default button this sets 0, and Enter then falls back on IDOK.
    SendMessage(window, DM_SETDEFID, defaultButton, 0);
    return window;
}

// Null is allowed, because the search for the next control may find none.
void FocusDialogControl(HWND control)
{
    if (!control)
        return;
    SetFocus(control);
    ScrollIntoScreen(control);
    // Text fields get all their text selected, so that typing replaces it.
    if (SendMessage(control, WM_GETDLGCODE, 0, 0) & DLGC_HASSETSEL)
        SendMessage(control, EM_SETSEL, 0, -1);
}

// The checked cast makes this return FALSE and leave the rectangle alone for a window that isn't a
// dialog of this kind.
BOOL MapDialogRect(HWND dialog, RECT* rect)
{
    const auto* content = dynamic_cast<DialogWindow*>(GetWindowContent(dialog));
    if (content)
        *rect = content->ToPixels(*rect);
    return content != nullptr;
}
