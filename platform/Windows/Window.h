// The tree of windows: their classes, handles, places, styles, order, focus and capture, and what they show.
//
// A handle is never given out twice, so one that is kept too long names no window rather than another one. Windows
// belong to the main thread; others may ask IsWindow and GetForegroundWindow, and post messages.
#pragma once

#include "Windows/Message.h"
#include "Windows/Styles.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class Region;

// --- Classes -------------------------------------------------------------------------------------------------------

using WNDPROC = LRESULT (*)(HWND window, UINT message, WPARAM wParam, LPARAM lParam);

enum : UINT
{
    CS_VREDRAW = 0x0001,
    CS_HREDRAW = 0x0002,
    CS_DBLCLKS = 0x0008, // the windows hear of double clicks; others get a second press
    CS_DROPSHADOW = 0x20000,
};

struct WNDCLASS
{
    UINT style = 0;
    WNDPROC lpfnWndProc = nullptr;
    HINSTANCE hInstance = nullptr;
    HICON hIcon = nullptr;
    HCURSOR hCursor = nullptr;      // null: the window sets its cursor itself
    HBRUSH hbrBackground = nullptr; // null: the window erases its background itself
    std::wstring lpszClassName;
};

BOOL RegisterClass(const WNDCLASS& windowClass); // false when the name is taken
BOOL UnregisterClass(std::wstring_view name);    // false while a window of the class exists
const WNDCLASS* GetClassInfo(std::wstring_view name);
std::wstring GetClassName(HWND window);

// The inside of a control: an object that lives as long as its window and handles all of the window's messages.
class WindowContent
{
public:
    explicit WindowContent(HWND window) : m_window(window) {}
    WindowContent(const WindowContent&) = delete;
    virtual ~WindowContent() = default;
    virtual LRESULT OnMessage(UINT message, WPARAM wParam, LPARAM lParam) = 0;

protected:
    HWND const m_window;
};

// Registers a class whose windows each get a Content of their own before their first message.
using WindowContentFactory = std::unique_ptr<WindowContent> (*)(HWND window);
BOOL RegisterContentClass(WNDCLASS windowClass, WindowContentFactory factory);
template <class Content> BOOL RegisterContentClass(const WNDCLASS& windowClass)
{
    return RegisterContentClass(
        windowClass, [](HWND window) -> std::unique_ptr<WindowContent> { return std::make_unique<Content>(window); });
}
WindowContent* GetWindowContent(HWND window); // null for windows of other classes

// --- Life ----------------------------------------------------------------------------------------------------------

struct CREATESTRUCT
{
    void* lpCreateParams = nullptr;
    HWND hwndParent = nullptr;
    int cx = 0, cy = 0, x = 0, y = 0;
    DWORD style = 0;
    DWORD dwExStyle = 0;
    UINT id = 0;
    std::wstring lpszName;
    std::wstring lpszClass;
};

constexpr int CW_USEDEFAULT = int(0x80000000);

// `parent` is the parent of a child window and the owner of any other. `onHandle` hears the handle before the window's
// first message. Null when the class is unknown or the window refuses in WM_NCCREATE or WM_CREATE.
HWND CreateWindowEx(DWORD exStyle, std::wstring_view className, std::wstring_view text, DWORD style, int x, int y,
                    int width, int height, HWND parent, UINT id = 0, void* parameter = nullptr,
                    const std::function<void(HWND)>& onHandle = {});
BOOL DestroyWindow(HWND window);
void DestroyAllWindows(); // between tests
BOOL IsWindow(HWND window);
LRESULT DefWindowProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam);
LRESULT CallWindowProc(WNDPROC procedure, HWND window, UINT message, WPARAM wParam, LPARAM lParam);

enum : int
{
    GWLP_WNDPROC = -4,
    GWLP_ID = -12,
    GWL_STYLE = -16,
    GWL_EXSTYLE = -20,
    GWLP_USERDATA = -21,
    DWLP_MSGRESULT = 0, // what a dialog's handler answers when the class library returns only whether it handled
};
intptr_t GetWindowLongPtr(HWND window, int which);
intptr_t SetWindowLongPtr(HWND window, int which, intptr_t value); // the old value

// The class library's objects for the window; null when there is no such window.
struct HandleObjects* GetWindowObjects(HWND window);

BOOL SetWindowText(HWND window, std::wstring_view text);
std::wstring GetWindowText(HWND window);

// --- Family --------------------------------------------------------------------------------------------------------

HWND GetDesktopWindow();
HWND GetParent(HWND window); // the parent of a child, the owner of a popup
HWND SetParent(HWND window, HWND parent);
BOOL IsChild(HWND ancestor, HWND window); // at any depth
int GetDlgCtrlID(HWND window);
HWND GetDlgItem(HWND dialog, int id);

enum : UINT
{
    GW_HWNDFIRST = 0,
    GW_HWNDLAST = 1,
    GW_HWNDNEXT = 2, // below in the order
    GW_HWNDPREV = 3,
    GW_OWNER = 4,
    GW_CHILD = 5, // the topmost
};
HWND GetWindow(HWND window, UINT which);

enum : UINT
{
    GA_PARENT = 1,
    GA_ROOT = 2,
    GA_ROOTOWNER = 3,
};
HWND GetAncestor(HWND window, UINT which);

std::vector<HWND> GetChildWindows(HWND window); // from the topmost down; null: all top-level windows
HWND FindWindow(std::wstring_view className, std::wstring_view text); // a top-level window; empty: any

// The next control of a dialog in tab order, or of a group of radio buttons for the arrow keys.
HWND GetNextDlgTabItem(HWND dialog, HWND control, BOOL previous);
HWND GetNextDlgGroupItem(HWND dialog, HWND control, BOOL previous);
BOOL IsDialogMessage(HWND dialog, MSG& message); // handles Tab, arrows, Enter, Esc and mnemonics; true when it took it

// Sends the window the command of a key that the list holds.
BOOL TranslateAccelerator(HWND window, const std::vector<struct AcceleratorEntry>& accelerators, const MSG& message);

enum : UINT
{
    DLGC_WANTARROWS = 0x0001,
    DLGC_WANTTAB = 0x0002,
    DLGC_WANTALLKEYS = 0x0004,
    DLGC_WANTMESSAGE = 0x0004,
    DLGC_HASSETSEL = 0x0008,
    DLGC_DEFPUSHBUTTON = 0x0010,
    DLGC_UNDEFPUSHBUTTON = 0x0020,
    DLGC_RADIOBUTTON = 0x0040,
    DLGC_WANTCHARS = 0x0080,
    DLGC_STATIC = 0x0100,
    DLGC_BUTTON = 0x2000,
};
// The messages of a dialog to find its default button: answers MAKELPARAM(id, DC_HASDEFID) or 0.
enum : UINT
{
    DM_GETDEFID = WM_USER + 0,
    DM_SETDEFID = WM_USER + 1,
};
constexpr int DC_HASDEFID = 0x534B;

// --- Place and order -----------------------------------------------------------------------------------------------

BOOL GetWindowRect(HWND window, RECT* rect); // on the screen
BOOL GetClientRect(HWND window, RECT* rect); // from 0, 0
BOOL ClientToScreen(HWND window, POINT* point);
BOOL ScreenToClient(HWND window, POINT* point);
int MapWindowPoints(HWND from, HWND to, POINT* points, UINT count); // null: the screen
int MapWindowPoints(HWND from, HWND to, RECT* rect);
BOOL AdjustWindowRectEx(RECT* rect, DWORD style, BOOL hasMenu, DWORD exStyle); // from client area to window

inline const HWND HWND_TOP = nullptr;
inline const HWND HWND_BOTTOM = reinterpret_cast<HWND>(1);
inline const HWND HWND_TOPMOST = reinterpret_cast<HWND>(-1);
inline const HWND HWND_NOTOPMOST = reinterpret_cast<HWND>(-2);

enum : UINT
{
    SWP_NOSIZE = 0x0001,
    SWP_NOMOVE = 0x0002,
    SWP_NOZORDER = 0x0004,
    SWP_NOREDRAW = 0x0008,
    SWP_NOACTIVATE = 0x0010,
    SWP_FRAMECHANGED = 0x0020,
    SWP_SHOWWINDOW = 0x0040,
    SWP_HIDEWINDOW = 0x0080,
    SWP_NOOWNERZORDER = 0x0200,
    SWP_NOSENDCHANGING = 0x0400,
};

struct WINDOWPOS
{
    HWND hwnd = nullptr;
    HWND hwndInsertAfter = nullptr;
    int x = 0, y = 0, cx = 0, cy = 0;
    UINT flags = 0;
};

BOOL SetWindowPos(HWND window, HWND insertAfter, int x, int y, int width, int height, UINT flags);
BOOL MoveWindow(HWND window, int x, int y, int width, int height, BOOL repaint = TRUE);
BOOL BringWindowToTop(HWND window);

struct NCCALCSIZE_PARAMS
{
    RECT rgrc[3];
    WINDOWPOS* lppos = nullptr;
};

struct MINMAXINFO
{
    POINT ptReserved;
    POINT ptMaxSize;
    POINT ptMaxPosition;
    POINT ptMinTrackSize;
    POINT ptMaxTrackSize;
};

enum : UINT // wParam of WM_SIZE
{
    SIZE_RESTORED = 0,
    SIZE_MINIMIZED = 1,
    SIZE_MAXIMIZED = 2,
};
enum : UINT // wParam of WM_SIZING: the edge that is dragged
{
    WMSZ_LEFT = 1,
    WMSZ_RIGHT = 2,
    WMSZ_TOP = 3,
    WMSZ_TOPLEFT = 4,
    WMSZ_TOPRIGHT = 5,
    WMSZ_BOTTOM = 6,
    WMSZ_BOTTOMLEFT = 7,
    WMSZ_BOTTOMRIGHT = 8,
};

// The window's outline, in coordinates of the whole window; null: the whole rectangle. The window takes the region over
// unless the answer is 0.
int SetWindowRgn(HWND window, struct RegionHandle* region, BOOL redraw);
int GetWindowRgn(HWND window, struct RegionHandle* copy); // 0: the whole rectangle; else NULLREGION to COMPLEXREGION

// What lies at a point. WM_NCHITTEST answers one of these; HTTRANSPARENT hands the point to the window below.
enum : int
{
    HTTRANSPARENT = -1,
    HTNOWHERE = 0,
    HTCLIENT = 1,
    HTCAPTION = 2,
    HTSYSMENU = 3,
    HTMENU = 5,
    HTHSCROLL = 6,
    HTVSCROLL = 7,
    HTMINBUTTON = 8,
    HTMAXBUTTON = 9,
    HTLEFT = 10,
    HTRIGHT = 11,
    HTTOP = 12,
    HTTOPLEFT = 13,
    HTTOPRIGHT = 14,
    HTBOTTOM = 15,
    HTBOTTOMLEFT = 16,
    HTBOTTOMRIGHT = 17,
    HTBORDER = 18,
    HTCLOSE = 20,
};
HWND WindowFromPoint(POINT screen);

// --- Shown and enabled ---------------------------------------------------------------------------------------------

enum : int
{
    SW_HIDE = 0,
    SW_SHOWNORMAL = 1,
    SW_SHOWMINIMIZED = 2,
    SW_SHOWMAXIMIZED = 3,
    SW_SHOWNOACTIVATE = 4,
    SW_SHOW = 5,
    SW_MINIMIZE = 6,
    SW_SHOWNA = 8,
    SW_RESTORE = 9,
};
BOOL ShowWindow(HWND window, int command);   // whether it was visible before
BOOL IsWindowVisible(HWND window);           // with all its parents
BOOL EnableWindow(HWND window, BOOL enable); // whether it was disabled before
BOOL IsWindowEnabled(HWND window);
BOOL IsIconic(HWND window);
BOOL IsZoomed(HWND window);

// --- Focus, activation, capture ------------------------------------------------------------------------------------

HWND GetFocus();
HWND GetLastFocus(HWND window); // where the user is inside it, or was when he left it; null: he was never there
HWND SetFocus(HWND window);     // the window that had it
HWND GetActiveWindow();         // the top-level window that the user works in
HWND SetActiveWindow(HWND window);
HWND GetForegroundWindow();

enum : UINT // wParam of WM_ACTIVATE
{
    WA_INACTIVE = 0,
    WA_ACTIVE = 1,
    WA_CLICKACTIVE = 2,
};
enum : int // answers to WM_MOUSEACTIVATE
{
    MA_ACTIVATE = 1,
    MA_ACTIVATEANDEAT = 2,
    MA_NOACTIVATE = 3,
    MA_NOACTIVATEANDEAT = 4,
};

HWND GetCapture();
HWND SetCapture(HWND window);
BOOL ReleaseCapture();

// Gives the window all keys while the focus stays where it is, as long as a menu is open; null ends it.
void SetKeyboardWindow(HWND window);

// --- Painting ------------------------------------------------------------------------------------------------------
//
// All windows draw on one screen. Each has an update region, and hears WM_PAINT once nothing else is waiting.

BOOL InvalidateRect(HWND window, const RECT* client, BOOL erase);
BOOL UpdateWindow(HWND window); // paints now

enum : UINT
{
    RDW_INVALIDATE = 0x0001,
    RDW_ERASE = 0x0004,
    RDW_VALIDATE = 0x0008,
    RDW_NOCHILDREN = 0x0040,
    RDW_ALLCHILDREN = 0x0080,
    RDW_UPDATENOW = 0x0100,
    RDW_ERASENOW = 0x0200,
    RDW_FRAME = 0x0400,
};
BOOL RedrawWindow(HWND window, const RECT* client, const Region* region, UINT flags);

struct PAINTSTRUCT
{
    HDC hdc = nullptr; // draws only where something is to be painted
    BOOL fErase = FALSE;
    RECT rcPaint;
};
HDC BeginPaint(HWND window, PAINTSTRUCT* paint);
BOOL EndPaint(HWND window, const PAINTSTRUCT* paint);

// Where a device context of the window may draw: the pixels of the screen that show its client area, or all of it.
Region GetVisibleRegion(HWND window, bool withFrame);

// --- Scroll bars of a window ---------------------------------------------------------------------------------------

enum : int
{
    SB_HORZ = 0,
    SB_VERT = 1,
    SB_CTL = 2,
    SB_BOTH = 3,
};
enum : UINT // low word of wParam in WM_HSCROLL and WM_VSCROLL
{
    SB_LINEUP = 0,
    SB_LINELEFT = 0,
    SB_LINEDOWN = 1,
    SB_LINERIGHT = 1,
    SB_PAGEUP = 2,
    SB_PAGELEFT = 2,
    SB_PAGEDOWN = 3,
    SB_PAGERIGHT = 3,
    SB_THUMBPOSITION = 4,
    SB_THUMBTRACK = 5,
    SB_TOP = 6,
    SB_LEFT = 6,
    SB_BOTTOM = 7,
    SB_RIGHT = 7,
    SB_ENDSCROLL = 8,
};
enum : UINT
{
    SIF_RANGE = 0x1,
    SIF_PAGE = 0x2,
    SIF_POS = 0x4,
    SIF_DISABLENOSCROLL = 0x8,
    SIF_TRACKPOS = 0x10,
    SIF_ALL = 0x17,
};
struct SCROLLINFO
{
    UINT fMask = SIF_ALL;
    int nMin = 0, nMax = 0;
    UINT nPage = 0;
    int nPos = 0;
    int nTrackPos = 0;
};
// A bar whose page holds the whole range disappears, or is disabled with SIF_DISABLENOSCROLL. Answers the position.
int SetScrollInfo(HWND window, int bar, const SCROLLINFO& info, BOOL redraw);
BOOL GetScrollInfo(HWND window, int bar, SCROLLINFO* info);
BOOL ShowScrollBar(HWND window, int bar, BOOL show);

// --- Commands of the window's frame --------------------------------------------------------------------------------

enum : UINT // wParam of WM_SYSCOMMAND
{
    SC_SIZE = 0xF000,
    SC_MOVE = 0xF010,
    SC_MINIMIZE = 0xF020,
    SC_MAXIMIZE = 0xF030,
    SC_CLOSE = 0xF060,
    SC_KEYMENU = 0xF100,
    SC_RESTORE = 0xF120,
    SC_CONTEXTHELP = 0xF180,
};

struct HELPINFO // lParam of WM_HELP
{
    int iContextType = 1; // 1: a window, 2: a menu
    int iCtrlId = 0;
    HWND hItemHandle = nullptr;
    uintptr_t dwContextId = 0;
    POINT MousePos;
};
