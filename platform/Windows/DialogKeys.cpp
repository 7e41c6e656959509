// The keys of dialogs: Tab and the arrows move the focus, Enter and Esc press buttons, letters find their control.
#include "Windows/WindowTree.h"

#include "Windows/Accelerator.h"
#include "Windows/Controls/Button.h"
#include "Windows/Controls/ControlClasses.h"
#include "Windows/DialogWindow.h"
#include "Windows/Input.h"

#include <cwctype>

namespace {

// Goes by the class name alone, so a window of another class that draws tabs doesn't count.
bool HasTabs(const Window& window)
{
    return GetClassName(window.handle) == WC_TABCONTROL;
}

// The controls in tab order, with those of pages and other containers in their place. Pages lie above their tabs, but
// come after them.
void AddControls(const Window& parent, std::vector<HWND>& controls)
{
    // The index where the present run of containers starts in the list; tabs that follow the run
    // are inserted there. For a button A, a page with X and Y, and then tabs T, it stays 1 while X
    // and Y are added, so T goes in at 1 and the order is A, T, X, Y.
    size_t pages = controls.size();
    for (const Window* child : parent.children) {
        const bool isContainer = HoldsControls(*child);
        if (HasTabs(*child))
            controls.insert(controls.begin() + ptrdiff_t(pages), child->handle);
        else if (!isContainer)
            controls.push_back(child->handle);
        // The controls of a hidden page or a disabled container are left out as a whole, whatever
        // their own state.
        if (isContainer && child->IsVisible() && child->IsEnabled())
            AddControls(*child, controls);
        // A plain control or a tab control ends the run, so later tabs can't move ahead of it.
        if (!isContainer || HasTabs(*child))
            pages = controls.size();
    }
}

// A style of 0 asks for nothing beyond visible and enabled, as the arrow keys and mnemonics need
// it; Tab asks for WS_TABSTOP.
bool IsFit(HWND control, DWORD style)
{
    const Window* window = FindWindowData(control);
    return window && window->IsVisible() && window->IsEnabled() && (window->style & style) == style;
}

// The next fitting control behind the given one, from the start again after the last; the given one when none fits.
HWND FindNext(std::vector<HWND> controls, HWND control, bool previous, DWORD style)
{
    if (previous)
        std::ranges::reverse(controls);
    // Rotating puts the given control last, so it is tried only after the others. From B in A, B,
    // C, D the order becomes C, D, A, B, or A, D, C, B when going back. A control that isn't in
    // the list leaves the order alone, and the search starts at its first entry.
    const auto self = std::ranges::find(controls, control);
    if (self != controls.end())
        std::ranges::rotate(controls, self + 1);
    const auto next = std::ranges::find_if(controls, [&](HWND each) { return IsFit(each, style); });
    return next == controls.end() ? control : *next;
}

// With a message, the control can decide about that very key; without one, it describes its kind
// in general.
LRESULT GetDialogCode(HWND control, const MSG* message)
{
    return SendMessage(control, WM_GETDLGCODE, message ? message->wParam : 0, reinterpret_cast<LPARAM>(message));
}

// A missing button still sends its command, so Enter and Esc work in dialogs without OK or Cancel.
// A disabled button blocks the command.
void PressButton(HWND dialog, int id)
{
    const HWND button = GetDlgItem(dialog, id);
    if (!button || IsWindowEnabled(button))
        SendMessage(dialog, WM_COMMAND, MAKEWPARAM(id, BN_CLICKED), reinterpret_cast<LPARAM>(button));
}

// The id is valid only with DC_HASDEFID in the high word. Without that mark, as in the 0 of a
// dialog that has no default, IDOK is used.
int GetDefaultButton(HWND dialog)
{
    const LRESULT standard = SendMessage(dialog, DM_GETDEFID, 0, 0);
    return HIWORD(standard) == DC_HASDEFID ? LOWORD(standard) : int(IDOK);
}

// True means that the key is used up and must not reach the control as well. DLGC_WANTMESSAGE is
// tested first, because it claims the key whatever it is.
bool HandleKeyDown(HWND dialog, const MSG& message)
{
    const LRESULT code = GetDialogCode(message.hwnd, &message);
    if (code & DLGC_WANTMESSAGE)
        return false;
    const bool isShiftHeld = GetKeyState(VK_SHIFT) < 0;
    switch (message.wParam) {
    case VK_TAB: {
        // Ctrl+Tab isn't used here, so that others can act on it.
        if (code & DLGC_WANTTAB || GetKeyState(VK_CONTROL) < 0)
            return false;
        // A control that takes all keys may hand this one on to the dialog.
        const HWND from = message.hwnd == dialog ? GetFocus() : message.hwnd;
        FocusDialogControl(GetNextDlgTabItem(dialog, from, isShiftHeld));
        return true;
    }
    case VK_LEFT:
    case VK_UP:
    case VK_RIGHT:
    case VK_DOWN: {
        if (code & DLGC_WANTARROWS)
            return false;
        const bool isBack = message.wParam == VK_LEFT || message.wParam == VK_UP;
        const HWND next = GetNextDlgGroupItem(dialog, message.hwnd, isBack);
        FocusDialogControl(next);
        // Among radio buttons the choice follows the focus, so the new one is clicked too. If no
        // other control fits, the search returns the same one, and it isn't clicked again.
        if (next != message.hwnd && GetDialogCode(next, nullptr) & DLGC_RADIOBUTTON)
            SendMessage(next, BM_CLICK, 0, 0);
        return true;
    }
    case VK_RETURN:
        // Enter presses the push button that has the focus and turns to the default button only
        // from other controls.
        if (IsPushButton(message.hwnd))
            SendMessage(message.hwnd, BM_CLICK, 0, 0);
        else
            PressButton(dialog, GetDefaultButton(dialog));
        return true;
    case VK_ESCAPE:
        PressButton(dialog, IDCANCEL);
        return true;
    default:
        return false;
    }
}

// Only the first mnemonic counts, and "&&" is a plain ampersand: in "Save && &Close" the inner
// increment skips the pair and the letter found is C. The loop ends one short of the text, so a
// lone "&" at its end reads nothing behind it.
bool HasMnemonic(HWND control, wchar_t character)
{
    const std::wstring text = GetWindowText(control);
    for (size_t i = 0; i + 1 < text.size(); ++i)
        if (text[i] == L'&' && text[++i] != L'&')
            return std::towlower(text[i]) == std::towlower(character);
    return false;
}

bool HandleMnemonic(HWND dialog, HWND focus, wchar_t character)
{
    std::vector<HWND> controls;
    AddControls(*FindWindowData(dialog), controls);
    // Starting behind the focus makes repeated presses walk through the controls that share a
    // letter. This must come before the filter, which may remove the focused control itself.
    if (const auto self = std::ranges::find(controls, focus); self != controls.end())
        std::ranges::rotate(controls, self + 1);
    std::erase_if(controls, [&](HWND control) { return !IsFit(control, 0) || !HasMnemonic(control, character); });
    // The loop never gets past its first control; it only serves to do nothing when the list is
    // empty.
    for (const HWND control : controls) {
        const LRESULT code = GetDialogCode(control, nullptr);
        if (code & DLGC_BUTTON) {
            FocusDialogControl(control);
            if (controls.size() == 1) // otherwise the next press goes on to the next one
                SendMessage(control, BM_CLICK, 0, 0);
        } else {
            // A label stands for the control behind it.
            FocusDialogControl(code & DLGC_STATIC ? GetNextDlgTabItem(dialog, control, FALSE) : control);
        }
        return true;
    }
    return false;
}

} // namespace

// A tab control counts only when it has children; otherwise its pages are its siblings and there
// is nothing inside to walk through.
bool HoldsControls(const Window& window)
{
    return window.exStyle & WS_EX_CONTROLPARENT || (HasTabs(window) && !window.children.empty());
}

// An owner-drawn button may not report itself as a push button, so its style is checked as well.
// Button types are numbers and not flags, hence the comparison under the mask.
bool IsPushButton(HWND control)
{
    const LRESULT code = GetDialogCode(control, nullptr);
    const bool isDrawn = code & DLGC_BUTTON && (GetWindowLongPtr(control, GWL_STYLE) & BS_TYPEMASK) == BS_OWNERDRAW;
    return isDrawn || code & (DLGC_DEFPUSHBUTTON | DLGC_UNDEFPUSHBUTTON);
}

// The control is asked with the key itself, so it can claim one key and leave another to the
// dialog.
bool IsForControl(const MSG& key)
{
    return key.message == WM_KEYDOWN &&
           (GetDialogCode(key.hwnd, &key) & DLGC_WANTMESSAGE || (key.wParam == VK_RETURN && IsPushButton(key.hwnd)));
}

HWND GetNextDlgTabItem(HWND dialog, HWND control, BOOL previous)
{
    const Window* window = FindWindowData(dialog);
    if (!window)
        return nullptr;
    std::vector<HWND> controls;
    AddControls(*window, controls);
    // The focus may be in a part of a control, as in the edit of a combo box.
    while (control && std::ranges::find(controls, control) == controls.end())
        control = control == dialog ? nullptr : GetParent(control);
    // A null control, also the outcome when the walk up ends at the dialog, starts the search at
    // the first control, or at the last when going back. If there is no tab stop at all, the
    // result is then null, which FocusDialogControl ignores.
    return FindNext(std::move(controls), control, previous, WS_TABSTOP);
}

// A group runs from the nearest WS_GROUP sibling at or before the control up to the next one. With
// A and D marked among A, B, C, D, the group of B is A, B, C.
HWND GetNextDlgGroupItem(HWND, HWND control, BOOL previous)
{
    const Window* window = FindWindowData(control);
    if (!window || !window->parent)
        return nullptr;
    const std::vector<Window*>& siblings = window->parent->children;
    const auto startsGroup = [](const Window* each) { return bool(each->style & WS_GROUP); };
    const auto self = std::ranges::find(siblings, window);
    auto first = self;
    while (first != siblings.begin() && !startsGroup(*first))
        --first;
    std::vector<HWND> group;
    // The first window usually carries WS_GROUP itself, so it is exempt from the test that ends
    // the group.
    for (auto each = first; each != siblings.end() && (each == first || !startsGroup(*each)); ++each)
        if (!(GetDialogCode((*each)->handle, nullptr) & DLGC_STATIC)) // labels have no use for the keys
            group.push_back((*each)->handle);
    // No style is required, because within a group often only one radio button is a tab stop.
    return FindNext(std::move(group), control, previous, 0);
}

// FALSE leaves the message to the caller, who still has to deliver it; TRUE means that it is done.
BOOL IsDialogMessage(HWND dialog, MSG& message)
{
    if (!IsWindow(dialog) || (message.hwnd != dialog && !IsChild(dialog, message.hwnd)))
        return FALSE;
    switch (message.message) {
    case WM_KEYDOWN:
        return HandleKeyDown(dialog, message);
    case WM_CHAR:
        // Where letters are typed, they belong to the control. WM_SYSCHAR below skips this
        // question, so Alt with a letter works from there too.
        if (GetDialogCode(message.hwnd, &message) & (DLGC_WANTCHARS | DLGC_WANTMESSAGE))
            return FALSE;
        // Space, Tab, Enter and Esc also arrive as characters; the comparison keeps them out of
        // the search for mnemonics.
        return message.wParam > L' ' && HandleMnemonic(dialog, message.hwnd, wchar_t(message.wParam));
    case WM_SYSCHAR:
        return HandleMnemonic(dialog, message.hwnd, wchar_t(message.wParam));
    default:
        return FALSE;
    }
}

// --- Accelerators --------------------------------------------------------------------------------------------------

const AcceleratorEntry* FindAccelerator(const std::vector<AcceleratorEntry>& accelerators, const MSG& message)
{
    const bool isKey = message.message == WM_KEYDOWN || message.message == WM_SYSKEYDOWN;
    if (!isKey && message.message != WM_CHAR)
        return nullptr;
    const auto flagIf = [](int key, UINT flag) { return GetKeyState(key) < 0 ? flag : 0; };
    const UINT held = flagIf(VK_SHIFT, FSHIFT) | flagIf(VK_CONTROL, FCONTROL) | flagIf(VK_MENU, FALT);
    for (const AcceleratorEntry& each : accelerators) {
        // Key entries need exactly the held modifiers, so one for Ctrl+S doesn't fit Ctrl+Shift+S.
        // Character entries fit only WM_CHAR and ignore the modifiers, which have already shaped
        // the character.
        const bool fits = each.flags & FVIRTKEY ? isKey && (each.flags & (FSHIFT | FCONTROL | FALT)) == held : !isKey;
        if (fits && each.key == message.wParam)
            return &each;
    }
    return nullptr;
}

// The 1 in the high word tells the receiver that the command came from an accelerator and not from
// a menu. On TRUE the caller should drop the message, or the key would act twice.
BOOL TranslateAccelerator(HWND window, const std::vector<AcceleratorEntry>& accelerators, const MSG& message)
{
    const AcceleratorEntry* entry = FindAccelerator(accelerators, message);
    if (entry)
        SendMessage(window, WM_COMMAND, MAKEWPARAM(int(entry->command), 1), 0);
    return entry != nullptr;
}
