// Classes, life, family and text of windows.
#include "Windows/WindowTree.h"

#include "Windows/Drawing/SystemColors.h"
#include "Windows/Screen.h"

#include <cwctype>
#include <mutex>

namespace {

// The main thread alone changes the set of windows; this lock is for other threads that ask IsWindow.
std::mutex s_handlesMutex;

// Serves each class made by RegisterContentClass and hands messages to the window's own content
// object. Without content it answers 0, which WM_NCCREATE takes as a refusal.
LRESULT ContentProcedure(HWND handle, UINT message, WPARAM wParam, LPARAM lParam)
{
    Window* window = FindWindowData(handle);
    return window && window->content ? window->content->OnMessage(message, wParam, lParam) : 0;
}

// Handles are counted up, not taken from addresses, so an old handle fails the lookup instead of
// naming a newer window. The first is 0x10002.
HWND MakeHandle()
{
    static uintptr_t last = 0x10000;
    return reinterpret_cast<HWND>(last += 2);
}

// The map's shared_ptr owns the window; the parent is only a plain pointer. The caller must still
// enter the window in the parent's children.
Window& AddWindow(WindowClass* windowClass, Window* parent)
{
    auto window = std::make_shared<Window>();
    window->handle = MakeHandle();
    window->windowClass = windowClass;
    window->parent = parent;
    const std::lock_guard lock(s_handlesMutex);
    return *(Windows().windows[window->handle] = window);
}

} // namespace

std::wstring ToLower(std::wstring_view text)
{
    std::wstring lower(text);
    std::ranges::transform(lower, lower.begin(), [](wchar_t c) { return wchar_t(std::towlower(c)); });
    return lower;
}

// The first call builds the tree with the desktop as its root. The desktop is given no class and
// no parent, and functions below recognise it by the lack of a parent.
WindowTree& Windows()
{
    // Never destroyed: static objects may still close their windows at the end.
    static WindowTree* tree = [] {
        auto* made = new WindowTree;
        auto desktop = std::make_shared<Window>();
        desktop->handle = MakeHandle();
        desktop->procedure = DefWindowProc;
        desktop->style = WS_VISIBLE | WS_CLIPCHILDREN;
        desktop->rect = desktop->client = {0, 0, GetSystemMetrics(SM_CXSCREEN), GetSystemMetrics(SM_CYSCREEN)};
        desktop->update = desktop->rect;
        desktop->erases = true;
        // Taken before the next line moves the pointer into the map, which leaves desktop empty.
        made->desktop = desktop.get();
        made->windows[desktop->handle] = std::move(desktop);
        return made;
    }();
    return *tree;
}

// The result is borrowed and ends with the window. Code that sends messages and then touches the
// window again needs HoldWindow, as a handler may destroy it. No lock is taken, so this is for the
// main thread.
Window* FindWindowData(HWND handle)
{
    const auto& windows = Windows().windows;
    const auto found = windows.find(handle);
    return found == windows.end() ? nullptr : found->second.get();
}

// Keeps the data alive through nested destruction, but doesn't show that the window still exists;
// ask IsWindow for that.
std::shared_ptr<Window> HoldWindow(HWND handle)
{
    const auto& windows = Windows().windows;
    const auto found = windows.find(handle);
    return found == windows.end() ? nullptr : found->second;
}

// Climbs until the parent is the desktop: for a button in a dialog it gives the dialog. The
// desktop and null come back unchanged.
Window* GetRoot(Window* window)
{
    while (window && window->parent && window->parent->parent)
        window = window->parent;
    return window;
}

// A window counts as inside itself; IsChild excludes that case.
bool IsInside(const Window* window, const Window* ancestor)
{
    while (window && window != ancestor)
        window = window->parent;
    return window;
}

// --- Classes -------------------------------------------------------------------------------------------------------

BOOL RegisterContentClass(WNDCLASS windowClass, WindowContentFactory factory)
{
    windowClass.lpfnWndProc = ContentProcedure;
    // The name is worked out first because the next line moves windowClass away. A name already
    // taken, in whatever case, leaves the old class in place and gives FALSE.
    const std::wstring name = ToLower(windowClass.lpszClassName);
    return Windows().classes.try_emplace(name, WindowClass{std::move(windowClass), factory}).second;
}

BOOL RegisterClass(const WNDCLASS& windowClass)
{
    return Windows().classes.try_emplace(ToLower(windowClass.lpszClassName), WindowClass{windowClass}).second;
}

BOOL UnregisterClass(std::wstring_view name)
{
    auto& classes = Windows().classes;
    const auto found = classes.find(ToLower(name));
    // Windows point to their class, so it must stay while one of them is left. CreateWindowEx and
    // Bury keep the count.
    if (found == classes.end() || found->second.windows > 0)
        return FALSE;
    classes.erase(found);
    return TRUE;
}

const WNDCLASS* GetClassInfo(std::wstring_view name)
{
    const auto& classes = Windows().classes;
    const auto found = classes.find(ToLower(name));
    return found == classes.end() ? nullptr : &found->second.info;
}

std::wstring GetClassName(HWND handle)
{
    const Window* window = FindWindowData(handle);
    return window && window->windowClass ? window->windowClass->info.lpszClassName : std::wstring();
}

WindowContent* GetWindowContent(HWND handle)
{
    const Window* window = FindWindowData(handle);
    return window ? window->content.get() : nullptr;
}

// --- Life ----------------------------------------------------------------------------------------------------------

namespace {

// Leaves window.parent as it was; the caller replaces it or ends the window.
void Unlink(Window& window)
{
    if (window.parent)
        std::erase(window.parent->children, &window);
}

// Ends the window and what is in it, the children first.
void Bury(HWND handle)
{
    // Held to the end, since the map's reference goes in the last line. The lock, declared later,
    // is released first, so if this is the last reference, the content's destructor can call
    // IsWindow without a deadlock.
    const std::shared_ptr<Window> window = HoldWindow(handle);
    if (!window)
        return;
    // GetChildWindows returns a copy, which is needed because each call takes a child out of the
    // list.
    for (const HWND child : GetChildWindows(handle))
        Bury(child);
    // The handle can still be looked up during this message, but the children are already gone.
    SendMessage(handle, WM_NCDESTROY, 0, 0);
    ForgetWindowMessages(handle);
    WindowTree& tree = Windows();
    if (tree.focus == handle)
        tree.focus = nullptr;
    if (tree.active == handle)
        tree.active = nullptr;
    if (tree.capture == handle)
        tree.capture = nullptr;
    Unlink(*window);
    --window->windowClass->windows;
    const std::lock_guard lock(s_handlesMutex);
    tree.windows.erase(handle);
}

// The first of two passes: parents hear WM_DESTROY before their children, while the whole family
// still exists. Bury then goes the other way. For a dialog with a button: WM_DESTROY to the
// dialog, then the button, WM_NCDESTROY to the button, then the dialog.
void TellOfDestruction(HWND handle)
{
    Window* window = FindWindowData(handle);
    if (!window)
        return;
    // Makes DestroyWindow refuse this window if a handler calls it during the pass.
    window->isDestroying = true;
    SendMessage(handle, WM_DESTROY, 0, 0);
    if (!IsWindow(handle))
        return;
    for (const HWND child : GetChildWindows(handle))
        TellOfDestruction(child);
}

// The messages by which a window learns that it is made. False: it refuses.
bool SetUp(const std::shared_ptr<Window>& window, CREATESTRUCT& creation)
{
    const HWND handle = window->handle;
    const LPARAM parameter = reinterpret_cast<LPARAM>(&creation);
    // The two messages refuse differently: WM_NCCREATE with 0, WM_CREATE with -1. After each, the
    // handler may also have destroyed the window.
    if (!SendMessage(handle, WM_NCCREATE, 0, parameter) || !IsWindow(handle))
        return false;
    // Done before WM_CREATE so that its handler finds the real client area, not the provisional
    // one that covers the whole window.
    UpdateClientArea(*window);
    if (SendMessage(handle, WM_CREATE, 0, parameter) == -1 || !IsWindow(handle))
        return false;
    const RECT& client = window->client;
    SendMessage(handle, WM_SIZE, SIZE_RESTORED, MAKELPARAM(client.right - client.left, client.bottom - client.top));
    // The position is that of the client area within the parent: a window at 100 whose client area
    // starts 4 further in reports 104.
    if (IsWindow(handle))
        SendMessage(handle, WM_MOVE, 0, MAKELPARAM(window->rect.left + client.left, window->rect.top + client.top));
    return IsWindow(handle);
}

} // namespace

HWND CreateWindowEx(DWORD exStyle, std::wstring_view className, std::wstring_view text, DWORD style, int x, int y,
                    int width, int height, HWND parent, UINT id, void* parameter,
                    const std::function<void(HWND)>& onHandle)
{
    WindowTree& tree = Windows();
    const auto found = tree.classes.find(ToLower(className));
    Window* above = FindWindowData(parent);
    const bool isChild = style & WS_CHILD;
    if (found == tree.classes.end() || (parent && !above) || (isChild && !above))
        return nullptr;
    if (x == CW_USEDEFAULT)
        x = y = 0;
    // The default width decides for the height too, whose own value is then ignored. On a screen
    // of 1920 x 1080 an ordinary window gets 1440 x 810; a child or popup gets nothing.
    if (width == CW_USEDEFAULT) {
        width = isChild || (style & WS_POPUP) ? 0 : GetSystemMetrics(SM_CXSCREEN) * 3 / 4;
        height = isChild || (style & WS_POPUP) ? 0 : GetSystemMetrics(SM_CYSCREEN) * 3 / 4;
    }
    if (!isChild) {
        style |= WS_CLIPSIBLINGS;
        if (!(style & WS_POPUP))
            style |= WS_CAPTION;
    }

    WindowClass& windowClass = found->second;
    Window& made = AddWindow(&windowClass, isChild ? above : tree.desktop);
    // Counted before the first message, so a handler can't unregister the class under the window.
    ++windowClass.windows;
    const std::shared_ptr<Window> window = HoldWindow(made.handle);
    const HWND handle = window->handle;
    window->procedure = windowClass.info.lpfnWndProc;
    // A window that isn't a child hangs below the desktop, and the given parent only supplies the
    // owner. That is always a root: naming a button makes its dialog the owner.
    window->owner = isChild || !above ? nullptr : GetRoot(above)->handle;
    // WS_VISIBLE is held back until the setup is done; ShowWindow comes at the end. The
    // CREATESTRUCT still carries it.
    window->style = style & ~WS_VISIBLE;
    window->exStyle = exStyle;
    window->id = id;
    window->rect = {x, y, x + std::max(width, 0), y + std::max(height, 0)};
    window->client = {0, 0, window->rect.right - x, window->rect.bottom - y};
    // A new child lies below its siblings: the first one made is the first in the tab order.
    if (isChild)
        window->parent->children.push_back(window.get());
    else
        window->parent->children.insert(window->parent->children.begin(), window.get());
    // Must come before SetUp, as the content itself has to answer WM_NCCREATE. onHandle follows,
    // so the caller can know the handle before the first message arrives.
    if (windowClass.makeContent)
        window->content = windowClass.makeContent(handle);
    if (onHandle)
        onHandle(handle);

    CREATESTRUCT creation{
        parameter, parent, width, height, x, y, style, exStyle, id, std::wstring(text), std::wstring(className)};
    // A refused window that still exists goes through the normal destruction, so it hears
    // WM_DESTROY and WM_NCDESTROY as well.
    if (!SetUp(window, creation)) {
        if (IsWindow(handle))
            DestroyWindow(handle);
        return nullptr;
    }
    if (!isChild)
        SetWindowPos(handle, exStyle & WS_EX_TOPMOST ? HWND_TOPMOST : HWND_TOP, 0, 0, 0, 0,
                     SWP_NOSIZE | SWP_NOMOVE | SWP_NOACTIVATE | SWP_NOREDRAW | SWP_NOSENDCHANGING);
    if (style & WS_VISIBLE)
        ShowWindow(handle, isChild ? SW_SHOWNA : SW_SHOW);
    // Showing the window runs handlers too, and they may have destroyed it.
    return IsWindow(handle) ? handle : nullptr;
}

BOOL DestroyWindow(HWND handle)
{
    const std::shared_ptr<Window> window = HoldWindow(handle);
    if (!window || !window->parent || window->isDestroying)
        return FALSE;
    // Set before hiding, because the messages sent by that may lead back here; the second call
    // then returns FALSE.
    window->isDestroying = true;
    if (window->IsVisible())
        ShowWindow(handle, SW_HIDE);
    // Owned windows go first, and theirs before them by recursion. Each handle is looked up anew,
    // since destroying one window may have ended others in the copied list.
    for (const HWND other : GetChildWindows(nullptr))
        if (const Window* popup = FindWindowData(other); popup && popup->owner == handle)
            DestroyWindow(other);
    TellOfDestruction(handle);
    Bury(handle);
    return TRUE;
}

void DestroyAllWindows()
{
    // Windows that went with their owner are still in this copy; for them DestroyWindow just
    // returns FALSE.
    for (const HWND window : GetChildWindows(nullptr))
        DestroyWindow(window);
}

BOOL IsWindow(HWND handle)
{
    const std::lock_guard lock(s_handlesMutex);
    return Windows().windows.contains(handle);
}

LRESULT CallWindowProc(WNDPROC procedure, HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    return procedure(window, message, wParam, lParam);
}

intptr_t GetWindowLongPtr(HWND handle, int which)
{
    const Window* window = FindWindowData(handle);
    if (!window)
        return 0;
    switch (which) {
    case GWLP_WNDPROC:
        return reinterpret_cast<intptr_t>(window->procedure);
    case GWLP_ID:
        return window->id;
    case GWL_STYLE:
        return window->style;
    case GWL_EXSTYLE:
        return window->exStyle;
    case GWLP_USERDATA:
        return window->userData;
    case DWLP_MSGRESULT:
        return window->messageResult;
    default:
        return 0;
    }
}

// Returns the old value, so 0 can mean an unknown window or a value that was 0. A style is
// replaced whole: to add one bit, pass the old style with it. WM_STYLECHANGED follows once the new
// style is stored.
intptr_t SetWindowLongPtr(HWND handle, int which, intptr_t value)
{
    const std::shared_ptr<Window> window = HoldWindow(handle);
    if (!window)
        return 0;
    const intptr_t old = GetWindowLongPtr(handle, which);
    switch (which) {
    case GWLP_WNDPROC:
        window->procedure = reinterpret_cast<WNDPROC>(value);
        break;
    case GWLP_ID:
        window->id = UINT(value);
        break;
    case GWL_STYLE:
        window->style = DWORD(value);
        SendMessage(handle, WM_STYLECHANGED, WPARAM(GWL_STYLE), LPARAM(value));
        break;
    case GWL_EXSTYLE:
        window->exStyle = DWORD(value);
        SendMessage(handle, WM_STYLECHANGED, WPARAM(GWL_EXSTYLE), LPARAM(value));
        break;
    case GWLP_USERDATA:
        window->userData = value;
        break;
    case DWLP_MSGRESULT:
        window->messageResult = value;
        break;
    }
    return old;
}

HandleObjects* GetWindowObjects(HWND handle)
{
    Window* window = FindWindowData(handle);
    return window ? &window->objects : nullptr;
}

BOOL SetWindowText(HWND window, std::wstring_view text)
{
    // The copy adds the final zero that a view may lack. It lives until SendMessage returns, so
    // the receiver must copy the text to keep it.
    return SendMessage(window, WM_SETTEXT, 0, reinterpret_cast<LPARAM>(std::wstring(text).c_str())) != 0;
}

std::wstring GetWindowText(HWND window)
{
    // One more place for the final zero, cut off again by the answer of WM_GETTEXT: "Open" needs a
    // buffer of 5 and ends with 4 characters.
    std::wstring text(SendMessage(window, WM_GETTEXTLENGTH, 0, 0) + 1, L'\0');
    text.resize(SendMessage(window, WM_GETTEXT, text.size(), reinterpret_cast<LPARAM>(text.data())));
    return text;
}

// --- Family --------------------------------------------------------------------------------------------------------

HWND GetDesktopWindow()
{
    return Windows().desktop->handle;
}

HWND GetParent(HWND handle)
{
    const Window* window = FindWindowData(handle);
    if (!window || !window->parent)
        return nullptr;
    // A window that isn't a child gives its owner or null, not the desktop; GetAncestor with
    // GA_PARENT does give the desktop.
    return window->IsChild() ? window->parent->handle : window->owner;
}

HWND SetParent(HWND handle, HWND parent)
{
    const std::shared_ptr<Window> window = HoldWindow(handle);
    Window* next = parent ? FindWindowData(parent) : Windows().desktop;
    // A window can't move into itself or its descendants: the loop of parents would keep GetRoot
    // and IsInside running forever.
    if (!window || !window->parent || !next || IsInside(next, window.get()))
        return nullptr;
    const HWND old = window->parent->handle;
    const bool wasVisible = ShowWindow(handle, SW_HIDE);
    Unlink(*window);
    window->parent = next;
    // The window becomes the top sibling, unlike a new child, which goes to the bottom. Its style
    // stays as it is, WS_CHILD included.
    next->children.insert(next->children.begin(), window.get());
    if (wasVisible)
        ShowWindow(handle, SW_SHOWNA);
    return old;
}

BOOL IsChild(HWND ancestor, HWND handle)
{
    const Window* window = FindWindowData(handle);
    const Window* above = FindWindowData(ancestor);
    return above && window != above && IsInside(window, above);
}

int GetDlgCtrlID(HWND handle)
{
    const Window* window = FindWindowData(handle);
    return window ? int(window->id) : 0;
}

// Looks at direct children only; if several share the id, the topmost wins.
HWND GetDlgItem(HWND dialog, int id)
{
    if (const Window* window = FindWindowData(dialog))
        for (const Window* child : window->children)
            if (int(child->id) == id)
                return child->handle;
    return nullptr;
}

HWND GetWindow(HWND handle, UINT which)
{
    const Window* window = FindWindowData(handle);
    if (!window)
        return nullptr;
    if (which == GW_OWNER)
        return window->owner;
    if (which == GW_CHILD)
        return window->children.empty() ? nullptr : window->children.front()->handle;
    if (!window->parent)
        return nullptr;
    // The list runs from top to bottom, so GW_HWNDNEXT is the window just below. Past either end
    // the answer is null.
    const std::vector<Window*>& siblings = window->parent->children;
    const auto self = std::ranges::find(siblings, window);
    switch (which) {
    case GW_HWNDFIRST:
        return siblings.front()->handle;
    case GW_HWNDLAST:
        return siblings.back()->handle;
    case GW_HWNDNEXT:
        return self + 1 < siblings.end() ? self[1]->handle : nullptr;
    case GW_HWNDPREV:
        return self > siblings.begin() ? self[-1]->handle : nullptr;
    default:
        return nullptr;
    }
}

HWND GetAncestor(HWND handle, UINT which)
{
    Window* window = FindWindowData(handle);
    if (!window || !window->parent)
        return nullptr;
    if (which == GA_PARENT)
        return window->parent->handle;
    window = GetRoot(window);
    // Goes from owner to owner: for a button in a dialog owned by a main window it ends at the
    // main window, where GA_ROOT stops at the dialog.
    while (which == GA_ROOTOWNER && FindWindowData(window->owner))
        window = GetRoot(FindWindowData(window->owner));
    return window->handle;
}

// Null stands for the desktop and so lists the top-level windows. The copy stays valid while
// handlers change the family, but its handles may go stale.
std::vector<HWND> GetChildWindows(HWND handle)
{
    const Window* window = handle ? FindWindowData(handle) : Windows().desktop;
    std::vector<HWND> handles;
    if (window)
        for (const Window* child : window->children)
            handles.push_back(child->handle);
    return handles;
}

HWND FindWindow(std::wstring_view className, std::wstring_view text)
{
    // Searches top-level windows from the top. An empty argument matches anything; the class
    // ignores case, the text must be equal. The text is asked for last, since that sends messages.
    for (const HWND window : GetChildWindows(nullptr))
        if ((className.empty() || ToLower(GetClassName(window)) == ToLower(className)) &&
            (text.empty() || GetWindowText(window) == text))
            return window;
    return nullptr;
}
