// The one screen that all windows draw on, and the frames that they have there.
#pragma once

#include "Windows/Drawing/Gdi.h"

struct SCROLLINFO;

// The desktop with the windows on it, as they last painted.
Image& GetScreenImage();
const Image& TakeScreenPicture(); // after every window has painted what it still had to

// Makes the desktop that large. Maximised windows go with it, the others are moved into it.
void SetScreenSize(int width, int height);
Region TakeScreenChanges(); // where windows have drawn since the last call

// A device context of the window that reaches only these pixels of the screen. GetDC and GetWindowDC take all that show
// the window, BeginPaint those that are to be painted. ReleaseDC ends it.
HDC CreateWindowDC(HWND window, bool withFrame, const Region& visible);

// How far border and caption reach into the window on each side; scroll bars and menu come on top.
RECT GetFrameMargins(DWORD style, DWORD exStyle);
RECT GetCloseButton(HWND window); // on the screen; empty when there is none
inline bool IsIn(const RECT& rect, POINT point)
{
    return point.x >= rect.left && point.x < rect.right && point.y >= rect.top && point.y < rect.bottom;
}

// The default answer to WM_NCPAINT: border, caption and scroll bars.
void DrawWindowFrame(HWND window);

// Where the parts of a scroll bar lie. The rest of the bar, in front of the thumb and behind it, scrolls by pages.
struct ScrollBarParts
{
    RECT back;    // arrow up or left
    RECT forward; // arrow down or right
    RECT thumb;   // empty when there is nothing to scroll
};
ScrollBarParts GetScrollBarParts(const RECT& bar, bool isVertical, const SCROLLINFO& info);
void DrawScrollBar(HDC dc, const RECT& bar, bool isVertical, const SCROLLINFO& info, bool isEnabled);
