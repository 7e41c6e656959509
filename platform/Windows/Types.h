// The basic types and window messages of the user interface. Blocks with a fixed layout use fixed-width members.
#pragma once

#include <cstddef>
#include <cstdint>

using BOOL = int;
using BYTE = uint8_t;
using WORD = uint16_t;
using DWORD = uint32_t;
using UINT = uint32_t;
using LONG = int32_t;
using WPARAM = uintptr_t;
using LPARAM = intptr_t;
using LRESULT = intptr_t;
using COLORREF = uint32_t; // 0x00BBGGRR
using HWND = struct WindowHandle*;
using HDC = struct DeviceContextHandle*;
using HMENU = struct MenuHandle*;
using HMODULE = struct ModuleHandle*;
using HINSTANCE = HMODULE;
using HCURSOR = struct CursorHandle*;
using HICON = HCURSOR;
using HFONT = struct FontHandle*;
using HBITMAP = struct BitmapHandle*;
using HBRUSH = struct BrushHandle*;

constexpr BOOL TRUE = 1;
constexpr BOOL FALSE = 0;

// The default member values still leave this an aggregate, so braces such as {3, 4} fill it in
// order. SIZE and RECT work the same way.
struct POINT
{
    LONG x = 0, y = 0;
    bool operator==(const POINT&) const = default;
};

struct SIZE
{
    LONG cx = 0, cy = 0;
    bool operator==(const SIZE&) const = default;
};

// Right and bottom lie just outside the area, so the width is right - left. The default is an
// empty rectangle at the origin.
struct RECT
{
    LONG left = 0, top = 0, right = 0, bottom = 0;
    bool operator==(const RECT&) const = default;
};

// The parameter has 64 bits so that a whole WPARAM or LPARAM fits. A negative LPARAM is
// sign-extended on the way in, which leaves the low bits as they were.
constexpr WORD LOWORD(uint64_t value)
{
    return static_cast<WORD>(value);
}
// Yields bits 16 to 31 and drops those above: 0x12345678 gives 0x1234.
constexpr WORD HIWORD(uint64_t value)
{
    return static_cast<WORD>(value >> 16);
}
// Each half is cut to 16 bits before joining, or the sign bits of a negative low half would
// overwrite the high one: (-1, 2) gives 0x0002FFFF. Values beyond 16 bits wrap, so 70000 is stored
// as 4464.
constexpr LPARAM MAKELPARAM(int low, int high)
{
    return static_cast<LPARAM>(static_cast<uint32_t>(WORD(high)) << 16 | WORD(low));
}
constexpr WPARAM MAKEWPARAM(int low, int high)
{
    return static_cast<WPARAM>(static_cast<uint32_t>(WORD(high)) << 16 | WORD(low));
}
// Nothing is masked here, so each part must be within 0 to 255; a larger one would spill into its
// neighbour. RGB(255, 128, 0) gives 0x000080FF, with red in the lowest byte.
constexpr COLORREF RGB(int red, int green, int blue)
{
    return uint32_t(red) | uint32_t(green) << 8 | uint32_t(blue) << 16;
}

enum : UINT
{
    WM_NULL = 0x0000,
    WM_CREATE = 0x0001,
    WM_DESTROY = 0x0002,
    WM_MOVE = 0x0003,
    WM_SIZE = 0x0005,
    WM_ACTIVATE = 0x0006,
    WM_SETFOCUS = 0x0007,
    WM_KILLFOCUS = 0x0008,
    WM_ENABLE = 0x000A,
    WM_SETREDRAW = 0x000B,
    WM_SETTEXT = 0x000C, // lParam: const wchar_t*
    WM_GETTEXT = 0x000D, // wParam: size of the buffer with the final zero, lParam: wchar_t*
    WM_GETTEXTLENGTH = 0x000E,
    WM_PAINT = 0x000F,
    WM_CLOSE = 0x0010,
    WM_ERASEBKGND = 0x0014,
    WM_SYSCOLORCHANGE = 0x0015,
    WM_SHOWWINDOW = 0x0018,
    WM_CTLCOLOR = 0x0019, // what the class library's map entry for all the messages WM_CTLCOLORxxx is made with
    WM_SETCURSOR = 0x0020,
    WM_MOUSEACTIVATE = 0x0021,
    WM_CANCELMODE = 0x001F,
    WM_GETMINMAXINFO = 0x0024,
    WM_NEXTDLGCTL = 0x0028,
    WM_DRAWITEM = 0x002B,
    WM_MEASUREITEM = 0x002C,
    WM_DELETEITEM = 0x002D,
    WM_SETFONT = 0x0030,
    WM_GETFONT = 0x0031,
    WM_COMPAREITEM = 0x0039,
    WM_WINDOWPOSCHANGING = 0x0046,
    WM_WINDOWPOSCHANGED = 0x0047,
    WM_NOTIFY = 0x004E,
    WM_HELP = 0x0053,
    WM_CONTEXTMENU = 0x007B,
    WM_STYLECHANGING = 0x007C,
    WM_STYLECHANGED = 0x007D,
    WM_GETICON = 0x007F,
    WM_SETICON = 0x0080,
    WM_NCCREATE = 0x0081,
    WM_NCDESTROY = 0x0082,
    WM_NCCALCSIZE = 0x0083,
    WM_NCHITTEST = 0x0084,
    WM_NCPAINT = 0x0085,
    WM_NCACTIVATE = 0x0086,
    WM_GETDLGCODE = 0x0087,
    // The messages from here to WM_NCMBUTTONDBLCLK keep the order of WM_MOUSEMOVE to
    // WM_MBUTTONDBLCLK, each 0x160 lower. Keep both runs in step.
    WM_NCMOUSEMOVE = 0x00A0,
    WM_NCLBUTTONDOWN = 0x00A1,
    WM_NCLBUTTONUP = 0x00A2,
    WM_NCLBUTTONDBLCLK = 0x00A3,
    WM_NCRBUTTONDOWN = 0x00A4,
    WM_NCRBUTTONUP = 0x00A5,
    WM_NCRBUTTONDBLCLK = 0x00A6,
    WM_NCMBUTTONDOWN = 0x00A7,
    WM_NCMBUTTONUP = 0x00A8,
    WM_NCMBUTTONDBLCLK = 0x00A9,

    // The FIRST and LAST names bound a range for filters and share their values with real messages
    // or lie past them, so a switch can't list both WM_KEYFIRST and WM_KEYDOWN.
    WM_KEYFIRST = 0x0100,
    WM_KEYDOWN = 0x0100,
    WM_KEYUP = 0x0101,
    WM_CHAR = 0x0102,
    WM_SYSKEYDOWN = 0x0104,
    WM_SYSKEYUP = 0x0105,
    WM_SYSCHAR = 0x0106,
    WM_KEYLAST = 0x0109,

    WM_INITDIALOG = 0x0110,
    WM_COMMAND = 0x0111,
    WM_SYSCOMMAND = 0x0112,
    WM_TIMER = 0x0113,
    WM_HSCROLL = 0x0114,
    WM_VSCROLL = 0x0115,
    WM_INITMENU = 0x0116,
    WM_INITMENUPOPUP = 0x0117,
    WM_MENUSELECT = 0x011F,
    WM_ENTERIDLE = 0x0121,
    WM_UNINITMENUPOPUP = 0x0125,
    WM_CTLCOLORMSGBOX = 0x0132,
    WM_CTLCOLOREDIT = 0x0133,
    WM_CTLCOLORLISTBOX = 0x0134,
    WM_CTLCOLORBTN = 0x0135,
    WM_CTLCOLORDLG = 0x0136,
    WM_CTLCOLORSCROLLBAR = 0x0137,
    WM_CTLCOLORSTATIC = 0x0138,

    // The range up to WM_MOUSELAST includes the wheel, but not the messages of the nonclient area,
    // WM_MOUSEHOVER or WM_MOUSELEAVE.
    WM_MOUSEFIRST = 0x0200,
    WM_MOUSEMOVE = 0x0200,
    WM_LBUTTONDOWN = 0x0201,
    WM_LBUTTONUP = 0x0202,
    WM_LBUTTONDBLCLK = 0x0203,
    WM_RBUTTONDOWN = 0x0204,
    WM_RBUTTONUP = 0x0205,
    WM_RBUTTONDBLCLK = 0x0206,
    WM_MBUTTONDOWN = 0x0207,
    WM_MBUTTONUP = 0x0208,
    WM_MBUTTONDBLCLK = 0x0209,
    WM_MOUSEWHEEL = 0x020A,
    WM_MOUSELAST = 0x020E,

    WM_ENTERMENULOOP = 0x0211,
    WM_EXITMENULOOP = 0x0212,
    WM_SIZING = 0x0214,
    WM_CAPTURECHANGED = 0x0215,
    WM_MOVING = 0x0216,
    WM_ENTERSIZEMOVE = 0x0231,
    WM_EXITSIZEMOVE = 0x0232,
    WM_DROPFILES = 0x0233,
    WM_MOUSEHOVER = 0x02A1,
    WM_NCMOUSELEAVE = 0x02A2,
    WM_MOUSELEAVE = 0x02A3,
    WM_CUT = 0x0300,
    WM_COPY = 0x0301,
    WM_PASTE = 0x0302,
    WM_CLEAR = 0x0303,
    WM_UNDO = 0x0304,
    WM_THEMECHANGED = 0x031A,

    // From here on a number has a meaning only together with the window's class: TB_SETSTATE, for
    // one, is WM_USER + 0x11.
    WM_USER = 0x0400,
    WM_APP = 0x8000,
    // The sum stays above WM_APP: WM_NOTIFY, for example, is reflected as 0xBC4E.
    WM_REFLECT_BASE = 0xBC00, // added to a notification that a control hears before its parent does
};

// Virtual keys. Letters and digits are their characters 'A' to 'Z' and '0' to '9'.
enum : int
{
    VK_LBUTTON = 0x01,
    VK_RBUTTON = 0x02,
    VK_MBUTTON = 0x04,
    VK_BACK = 0x08,
    VK_TAB = 0x09,
    VK_RETURN = 0x0D,
    VK_SHIFT = 0x10,
    VK_CONTROL = 0x11,
    VK_MENU = 0x12, // Alt
    VK_PAUSE = 0x13,
    VK_CAPITAL = 0x14,
    VK_ESCAPE = 0x1B,
    VK_SPACE = 0x20,
    VK_PRIOR = 0x21,
    VK_NEXT = 0x22,
    VK_END = 0x23,
    VK_HOME = 0x24,
    VK_LEFT = 0x25,
    VK_UP = 0x26,
    VK_RIGHT = 0x27,
    VK_DOWN = 0x28,
    VK_INSERT = 0x2D,
    VK_DELETE = 0x2E,
    VK_APPS = 0x5D,
    VK_NUMPAD0 = 0x60,
    VK_MULTIPLY = 0x6A,
    VK_ADD = 0x6B,
    VK_SUBTRACT = 0x6D,
    VK_DECIMAL = 0x6E,
    VK_DIVIDE = 0x6F,
    VK_F1 = 0x70,
    // The values count on from VK_F1 up to 0x7B for VK_F12, so key n is VK_F1 + n - 1. A name
    // inserted between them would shift the rest.
    VK_F2,
    VK_F3,
    VK_F4,
    VK_F5,
    VK_F6,
    VK_F7,
    VK_F8,
    VK_F9,
    VK_F10,
    VK_F11,
    VK_F12,
    VK_NUMLOCK = 0x90,
    VK_OEM_1 = 0xBA,
    VK_OEM_PLUS = 0xBB,
    VK_OEM_COMMA = 0xBC,
    VK_OEM_MINUS = 0xBD,
    VK_OEM_PERIOD = 0xBE,
    VK_OEM_2 = 0xBF,
    VK_OEM_3 = 0xC0,
};

// What is held down during a mouse message, in its wParam.
enum : UINT
{
    // These are single bits that combine: a drag with the left button and Shift held has 0x0005.
    MK_LBUTTON = 0x0001,
    MK_RBUTTON = 0x0002,
    MK_SHIFT = 0x0004,
    MK_CONTROL = 0x0008,
    MK_MBUTTON = 0x0010,
};
// One notch of a common wheel. Finer wheels send smaller steps, which a handler has to add up
// before it scrolls by whole notches.
constexpr int WHEEL_DELTA = 120;

// The cast to int16_t brings back the sign that LOWORD loses. Coordinates are negative left of or
// above the origin, as during capture: 0xFFF6 means -10, not 65526.
constexpr int GET_X_LPARAM(LPARAM position)
{
    return int16_t(LOWORD(position));
}
constexpr int GET_Y_LPARAM(LPARAM position)
{
    return int16_t(HIWORD(position));
}
// Undoes MAKELPARAM for coordinates from -32768 to 32767.
constexpr POINT PointOf(LPARAM position)
{
    return {GET_X_LPARAM(position), GET_Y_LPARAM(position)};
}
// The high word is signed, the low one holds the MK_ bits: 0xFF880004 is one notch back, -120,
// with Shift held.
constexpr int GET_WHEEL_DELTA_WPARAM(WPARAM wParam)
{
    return int16_t(HIWORD(wParam));
}
