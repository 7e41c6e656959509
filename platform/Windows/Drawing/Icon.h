// Icons and cursors: pictures with transparency, a cursor with its hot spot.
#pragma once

#include "Windows/Drawing/Gdi.h"

struct CursorHandle : GdiObject
{
    Image image;
    POINT hotSpot;
    UINT id = 0; // of the resource or system cursor that it was made from
};

enum SystemCursor : UINT
{
    IDC_ARROW = 32512,
    IDC_IBEAM = 32513,
    IDC_WAIT = 32514,
    IDC_CROSS = 32515,
    IDC_UPARROW = 32516,
    IDC_SIZENWSE = 32642,
    IDC_SIZENESW = 32643,
    IDC_SIZEWE = 32644,
    IDC_SIZENS = 32645,
    IDC_SIZEALL = 32646,
    IDC_NO = 32648,
    IDC_HAND = 32649,
    IDC_APPSTARTING = 32650
};
enum SystemIcon : UINT
{
    IDI_APPLICATION = 32512,
    IDI_HAND = 32513,
    IDI_QUESTION = 32514,
    IDI_EXCLAMATION = 32515,
    IDI_ASTERISK = 32516
};

HCURSOR LoadCursorW(HINSTANCE module, UINT id); // without a module: a SystemCursor
HICON LoadIconW(HINSTANCE module, UINT id);     // without a module: a SystemIcon
HICON CreateIconFromImage(Image image);
BOOL DestroyIcon(HICON icon);
BOOL DrawIconEx(HDC dc, int x, int y, HICON icon, int width = 0, int height = 0); // 0: as large as it is

HCURSOR SetCursor(HCURSOR cursor);
HCURSOR GetCursor();
