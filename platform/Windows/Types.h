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
using COLORREF = uint32_t;   // 0x00BBGGRR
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

struct RECT
{
    LONG left = 0, top = 0, right = 0, bottom = 0;
    bool operator==(const RECT&) const = default;
};

constexpr WORD LOWORD(uint64_t value) { return static_cast<WORD>(value); }
constexpr WORD HIWORD(uint64_t value) { return static_cast<WORD>(value >> 16); }
constexpr LPARAM MAKELPARAM(int low, int high) { return static_cast<LPARAM>(static_cast<uint32_t>(WORD(high)) << 16 | WORD(low)); }
constexpr WPARAM MAKEWPARAM(int low, int high) { return static_cast<WPARAM>(static_cast<uint32_t>(WORD(high)) << 16 | WORD(low)); }
constexpr COLORREF RGB(int red, int green, int blue) { return uint32_t(red) | uint32_t(green) << 8 | uint32_t(blue) << 16; }

enum : UINT {
    WM_SETFOCUS = 0x0007,
    WM_KILLFOCUS = 0x0008,
    WM_CANCELMODE = 0x001F,
    WM_KEYDOWN = 0x0100,
    WM_KEYUP = 0x0101,
    WM_CHAR = 0x0102,
    WM_COMMAND = 0x0111,
    WM_TIMER = 0x0113,
    WM_MOUSEMOVE = 0x0200,
    WM_LBUTTONDOWN = 0x0201,
    WM_LBUTTONUP = 0x0202,
    WM_LBUTTONDBLCLK = 0x0203,
    WM_RBUTTONDOWN = 0x0204,
    WM_RBUTTONUP = 0x0205,
    WM_MOUSEWHEEL = 0x020A,
    WM_CAPTURECHANGED = 0x0215,
    WM_MOUSEHOVER = 0x02A1,
    WM_MOUSELEAVE = 0x02A3,
    WM_USER = 0x0400,
};
