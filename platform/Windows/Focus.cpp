// Which window the user works in: activation, keyboard focus, mouse capture, and windows that take no input.
#include "Windows/WindowTree.h"

#include "Windows/Controls/ControlClasses.h"
#include "Windows/DialogWindow.h"
#include "Windows/Input.h"
#include "Windows/Message.h"
#include "Windows/ModalInput.h"

// --- Focus ---------------------------------------------------------------------------------------------------------

namespace {

bool TakesInput(const Window* window)
{
    // The window itself counts as well as those around it: a disabled or minimized parent shuts
    // out its children. A null window passes.
    for (; window; window = window->parent)
        if (!window->IsEnabled() || window->IsMinimized())
            return false;
    return true;
}

HWND MoveFocus(HWND next)
{
    // A reference, so the check after WM_KILLFOCUS sees what a handler has changed meanwhile.
    HWND& focus = Windows().focus;
    const HWND old = focus;
    if (old == next)
        return old;
    // Stored before any message goes out, so GetFocus gives the new window inside the handlers.
    focus = next;
    // Each window around the new one remembers it, which is what GetLastFocus and EnableWindow
    // later go back to.
    if (const Window* window = FindWindowData(next))
        for (Window* around = window->parent; around; around = around->parent)
            around->lastFocus = next;
    if (old)
        SendMessage(old, WM_KILLFOCUS, reinterpret_cast<WPARAM>(next), 0);
    if (next && focus == next) // the old one's handler may have moved it on
        SendMessage(next, WM_SETFOCUS, reinterpret_cast<WPARAM>(old), 0);
    return old;
}

} // namespace

HWND GetFocus()
{
    return Windows().focus;
}

HWND GetLastFocus(HWND handle)
{
    const Window* window = FindWindowData(handle);
    // The remembered window may have been destroyed since, so it is tested before it is given out.
    return window && IsWindow(window->lastFocus) ? window->lastFocus : nullptr;
}

HWND SetFocus(HWND handle)
{
    if (!handle)
        return MoveFocus(nullptr);
    Window* window = FindWindowData(handle);
    if (!window || !TakesInput(window))
        return nullptr;
    // Noted before the activation, which may itself move the focus.
    const HWND old = Windows().focus;
    const Window* root = GetRoot(window);
    if (root->handle != Windows().active) {
        ActivateWindow(root->handle, WA_ACTIVE);
        // Handlers run during the activation and may have destroyed the window.
        if (!IsWindow(handle))
            return old;
    }
    // Activation may have put the focus on the top-level window; this moves it on to the one asked
    // for.
    MoveFocus(handle);
    return old;
}

// --- Activation ----------------------------------------------------------------------------------------------------

void ActivateWindow(HWND handle, UINT how)
{
    WindowTree& tree = Windows();
    // Held so that the object outlives a handler that destroys the window.
    const std::shared_ptr<Window> window = HoldWindow(handle);
    const HWND old = tree.active;
    // A null handle is allowed and leaves no window active. A child or hidden window is turned
    // away.
    if (old == handle || (handle && (!window || !window->IsTopLevel() || !window->IsVisible())))
        return;
    // The old window is told while it still counts as active, the new one after the change.
    if (const std::shared_ptr<Window> before = HoldWindow(old)) {
        SendMessage(old, WM_NCACTIVATE, FALSE, 0);
        SendMessage(old, WM_ACTIVATE, MAKEWPARAM(WA_INACTIVE, before->IsMinimized()), reinterpret_cast<LPARAM>(handle));
        if (tree.active != old) // its handler activated another one
            return;
    }
    // Set before the new window hears of it, so an ActivateWindow for the same window from its
    // handlers returns at once.
    tree.active = handle;
    if (IsWindow(old))
        RedrawFrame(old); // its caption is that of an inactive window from now on
    if (!handle) {
        MoveFocus(nullptr);
        return;
    }
    // SWP_NOACTIVATE because the activation is already under way here.
    SetWindowPos(handle, HWND_TOP, 0, 0, 0, 0, SWP_NOSIZE | SWP_NOMOVE | SWP_NOACTIVATE);
    SendMessage(handle, WM_NCACTIVATE, TRUE, 0);
    SendMessage(handle, WM_ACTIVATE, MAKEWPARAM(how, window->IsMinimized()), reinterpret_cast<LPARAM>(old));
    // A handler may have activated another window, closed this one or placed the focus on a child;
    // in those cases the focus is left alone.
    if (tree.active == handle && IsWindow(handle) && !IsInside(FindWindowData(tree.focus), window.get()))
        MoveFocus(TakesInput(window.get()) ? handle : nullptr);
}

HWND GetActiveWindow()
{
    return Windows().active;
}

HWND SetActiveWindow(HWND window)
{
    const HWND old = Windows().active;
    ActivateWindow(window, WA_ACTIVE);
    return old;
}

HWND GetForegroundWindow()
{
    return Windows().active;
}

// --- Capture -------------------------------------------------------------------------------------------------------

HWND GetCapture()
{
    return Windows().capture;
}

HWND SetCapture(HWND window)
{
    HWND& capture = Windows().capture;
    const HWND old = capture;
    // A window that no longer exists leaves the capture as it was; null releases it.
    if (window && !IsWindow(window))
        return old;
    // Changed before the message, so the old window's handler sees the new capture and may set
    // another.
    capture = window;
    if (old)
        SendMessage(old, WM_CAPTURECHANGED, 0, reinterpret_cast<LPARAM>(window));
    return old;
}

BOOL ReleaseCapture()
{
    SetCapture(nullptr);
    return TRUE;
}

// --- Windows that leave --------------------------------------------------------------------------------------------

namespace {

// The focus of a child that can't keep it: the next control of its dialog gets it, or the window around it.
void PassFocusOn(const Window& child)
{
    const Window* around = child.parent;
    HWND dialog = nullptr;
    // Climbs while the windows hold controls, so dialog ends up as the outermost of an unbroken
    // chain, and Tab order is taken from there rather than from a nested page.
    for (; around && HoldsControls(*around); around = around->parent)
        dialog = around->handle;
    HWND next = dialog ? GetNextDlgTabItem(dialog, child.handle, FALSE) : nullptr;
    if (GetClassName(next) == WC_TABCONTROL) // the user goes on in the page
        next = GetNextDlgTabItem(dialog, next, FALSE);
    // The search can come back to the child itself when there is no other stop; then the focus
    // goes to a window around it.
    if (next && next != child.handle)
        return FocusDialogControl(next);
    // The climb reached the top of the tree, where no ordinary window is left to take the focus.
    if (!around || !around->parent) // the dialog still hears Esc and Enter
        around = FindWindowData(dialog);
    MoveFocus(around && TakesInput(around) ? around->handle : nullptr);
}

// Who is active after a window has gone: its owner, or the topmost one that takes input.
HWND FindNextActive(const Window& gone)
{
    const auto isFit = [&](const Window* window) {
        return window && window != &gone && window->IsVisible() && window->IsEnabled() &&
               !(window->exStyle & WS_EX_NOACTIVATE);
    };
    // The owner comes first, even if it is a tool window; the search below skips those.
    if (const Window* owner = FindWindowData(gone.owner); isFit(owner))
        return owner->handle;
    for (const Window* window : Windows().desktop->children)
        if (isFit(window) && !(window->exStyle & WS_EX_TOOLWINDOW))
            return window->handle;
    return nullptr;
}

} // namespace

void LeaveWindow(HWND handle)
{
    WindowTree& tree = Windows();
    const std::shared_ptr<Window> window = HoldWindow(handle);
    if (!window)
        return;
    // Comes first, because the cursor is looked at below only when nothing holds the capture.
    if (IsInside(FindWindowData(tree.capture), window.get()))
        ReleaseCapture();
    POINT mouse;
    GetCursorPos(&mouse);
    // The mouse may now be over another window. The message is posted, not sent, so that window
    // sets its cursor later, from its queue.
    if (const HWND next = window->IsTopLevel() && !tree.capture ? HitTest(mouse, true).window : nullptr)
        PostMessage(next, WM_SETCURSOR, WPARAM(next), MAKELPARAM(HTCLIENT, WM_MOUSEMOVE));
    // Before the focus, since activating the next window normally takes the focus along and leaves
    // nothing for the step below.
    if (tree.active == handle)
        ActivateWindow(FindNextActive(*window), WA_ACTIVE);
    if (IsInside(FindWindowData(tree.focus), window.get())) {
        // If the window is still the active one, it can't receive the focus, so nobody gets it.
        const Window* active = tree.active == handle ? nullptr : FindWindowData(tree.active);
        if (window->IsChild())
            PassFocusOn(*window);
        else // a dialog that was never activated
            MoveFocus(active && TakesInput(active) ? active->handle : nullptr);
    }
}

BOOL EnableWindow(HWND handle, BOOL enable)
{
    const std::shared_ptr<Window> window = HoldWindow(handle);
    if (!window)
        return FALSE;
    const bool wasEnabled = window->IsEnabled();
    // The answer tells whether the window was disabled before, not whether the call worked.
    if (wasEnabled == bool(enable))
        return !wasEnabled;
    if (enable) {
        window->style &= ~WS_DISABLED;
    } else {
        // Sent while the window is still enabled, so it can end a drag or a menu in its usual
        // state.
        SendMessage(handle, WM_CANCELMODE, 0, 0);
        if (const HWND capture = GetCapture(); capture != handle && IsInside(FindWindowData(capture), window.get()))
            SendMessage(capture, WM_CANCELMODE, 0, 0); // a drag ends when a question comes up
        // Set before the focus moves, so handlers called on the way already find the window
        // disabled.
        window->style |= WS_DISABLED;
        if (const HWND focus = Windows().focus; IsInside(FindWindowData(focus), window.get())) {
            if (window->IsChild())
                PassFocusOn(*window);
            else
                MoveFocus(nullptr);
        }
    }
    // Sent after the style and the focus have changed, but before the focus is given back below.
    SendMessage(handle, WM_ENABLE, enable, 0);
    // Activated while it was disabled, it couldn't take the keyboard.
    if (enable && GetActiveWindow() == handle && !GetFocus())
        SetFocus(IsChild(handle, window->lastFocus) && IsWindowVisible(window->lastFocus) ? window->lastFocus : handle);
    return !wasEnabled;
}

BOOL IsWindowEnabled(HWND handle)
{
    const Window* window = FindWindowData(handle);
    return window && window->IsEnabled();
}

// --- Modal windows --------------------------------------------------------------------------------------------------

ModalInput::ModalInput() : m_active(GetActiveWindow()), m_focus(GetFocus())
{
    CancelMenus();
    for (const HWND window : GetChildWindows(nullptr))
        if (IsWindowEnabled(window)) {
            // Windows that were disabled already aren't noted, so a nested ModalInput doesn't
            // enable what the outer one has shut off.
            EnableWindow(window, FALSE);
            m_disabled.push_back(window);
        }
}

ModalInput::~ModalInput()
{
    // Enabling comes first, because SetFocus refuses a window that takes no input.
    for (const HWND window : m_disabled)
        EnableWindow(window, TRUE);
    // If the focused window is gone or hidden, at least the window that was active comes back.
    if (IsWindowVisible(m_focus))
        SetFocus(m_focus);
    else
        SetActiveWindow(m_active);
}
