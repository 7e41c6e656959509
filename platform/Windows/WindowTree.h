// The inside of the windows, for the files that keep and move them.
#pragma once

#include "Windows/Drawing/Gdi.h"
#include "Windows/Drawing/Region.h"
#include "Windows/Menu.h"
#include "Windows/Window.h"

#include <atomic>
#include <map>
#include <optional>

struct WindowClass
{
    WNDCLASS info;
    WindowContentFactory makeContent = nullptr;
    int windows = 0;
};

struct Window
{
    HWND handle = nullptr;
    WindowClass* windowClass = nullptr;
    WNDPROC procedure = nullptr;
    std::unique_ptr<WindowContent> content;

    Window* parent = nullptr; // the desktop for top-level windows, null for the desktop
    HWND owner = nullptr;
    std::vector<Window*> children; // from the topmost down

    RECT rect;   // in the parent's client area
    RECT client; // in the window's own rectangle
    std::optional<Region> shape;
    RECT restored; // where it was before it was maximised

    DWORD style = 0;
    DWORD exStyle = 0;
    UINT id = 0;
    intptr_t userData = 0;
    intptr_t messageResult = 0;
    std::wstring text;
    HICON icons[2] = {};
    std::unique_ptr<MenuHandle> systemMenu; // once somebody has asked for it
    SCROLLINFO bars[2];                     // SB_HORZ, SB_VERT

    Region update; // what is to be painted, in the window's own rectangle
    bool erases = false;
    bool updatesFrame = false;
    bool paints = false;   // BeginPaint was called for the current WM_PAINT
    bool isFrozen = false; // WM_SETREDRAW FALSE

    HandleObjects objects;
    HWND lastFocus = nullptr; // the window inside that has the focus, or had it last
    bool isDestroying = false;

    bool IsTopLevel() const { return parent && !parent->parent; }
    bool IsChild() const { return style & WS_CHILD; }
    bool IsVisible() const { return style & WS_VISIBLE; }
    bool IsEnabled() const { return !(style & WS_DISABLED); }
    bool IsMinimized() const { return style & WS_MINIMIZE; }
};

struct WindowTree
{
    std::map<std::wstring, WindowClass> classes; // by name in lower case
    std::map<HWND, std::shared_ptr<Window>> windows;
    Window* desktop = nullptr;
    HWND focus = nullptr;
    std::atomic<HWND> active = nullptr;
    HWND capture = nullptr;
    bool mayNeedPaint = true;
};
WindowTree& Windows();

Window* FindWindowData(HWND handle);                         // null when there is no such window
std::shared_ptr<Window> HoldWindow(HWND handle);             // keeps its data while a message is in it
Window* GetRoot(Window* window);                             // the top-level window that it belongs to
bool IsInside(const Window* window, const Window* ancestor); // the ancestor itself counts

POINT GetCorner(const Window& window);       // of its whole rectangle, on the screen
POINT GetClientCorner(const Window& window); // of its client area
RECT GetScreenRect(const Window& window);
RECT GetClientOnScreen(const Window& window);

// What the files of the tree ask of each other.
void UpdateClientArea(Window& window); // WM_NCCALCSIZE
void ExposeScreen(const Region& area); // something else lies there now: everything in it paints again
void LeaveWindow(HWND window);         // it is hidden: focus, activation and capture go elsewhere
HWND FindWindowToPaint();              // the next one that wants WM_PAINT, or null
void SendPaint(HWND window);
bool HoldsControls(const Window& window);   // through which Tab leads, as those of a page
void ForgetWindowMessages(HWND window);     // it is gone: posted messages, timers, tracking
void ActivateWindow(HWND window, UINT how); // how: WA_ACTIVE or WA_CLICKACTIVE

// The window at a point of the screen and what lies there. For input, a disabled child leaves the point to its parent.
struct WindowHit
{
    HWND window = nullptr;
    int code = HTNOWHERE;
};
WindowHit HitTest(POINT screen, bool forInput);

std::wstring ToLower(std::wstring_view text);

// Takes all mouse input until the left button is up: while a frame, a scroll bar or a close button is dragged.
using MouseTracker = std::function<void(POINT screen, bool isReleased)>;
void SetMouseTracker(MouseTracker tracker);

// A press on the frame, its scroll bars included.
void PressFrame(HWND window, int hitCode, POINT screen);
void DragFrame(HWND window, UINT edge, POINT start);  // edge: WMSZ_..., 0 moves the window
RECT GetScrollBarRect(const Window& window, int bar); // on the screen
void RedrawFrame(HWND window);
