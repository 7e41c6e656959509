// The messages of tool bars.
#pragma once

#include "Windows/Drawing/Gdi.h"

enum : uint8_t // states of a button
{
    TBSTATE_CHECKED = 0x01,
    TBSTATE_PRESSED = 0x02,
    TBSTATE_ENABLED = 0x04,
    TBSTATE_HIDDEN = 0x08,
    TBSTATE_WRAP = 0x20, // the next button begins a new row
};
enum : uint8_t // kinds
{
    TBSTYLE_BUTTON = 0x00,
    TBSTYLE_SEP = 0x01,
    TBSTYLE_CHECK = 0x02,
};

struct TBBUTTON
{
    int iBitmap = 0;   // a picture of the bar; a separator's width, 0: the usual one
    int idCommand = 0; // 0: the button sends none
    uint8_t fsState = TBSTATE_ENABLED;
    uint8_t fsStyle = TBSTYLE_BUTTON;
    uintptr_t dwData = 0;
};

enum : DWORD // styles of the bar
{
    CCS_TOP = 0x1,
    CCS_NORESIZE = 0x4,
    CCS_VERT = 0x80,
    TBSTYLE_WRAPABLE = 0x200, // in rows that fit its width
    TBSTYLE_FLAT = 0x800,
};

enum : UINT
{
    TB_SETSTATE = 0x0411,  // wParam: the command
    TB_GETSTATE = 0x0412,  // -1: there is no such button
    TB_ADDBITMAP = 0x0413, // lParam: an HBITMAP with wParam pictures, which are copied; the answer is the first's index
    TB_DELETEBUTTON = 0x0416,
    TB_GETBUTTON = 0x0417,
    TB_BUTTONCOUNT = 0x0418,
    TB_GETITEMRECT = 0x041D, // false for a hidden button
    TB_SETBUTTONSIZE = 0x041F,
    TB_SETBITMAPSIZE = 0x0420,
    TB_SETROWS = 0x0427, // wParam: how many, and whether there may be more; lParam: the RECT that tells their place
    TB_SETINDENT = 0x042F,
    TB_ADDBUTTONS = 0x0444,
    TB_HITTEST = 0x0445,    // lParam: the POINT; the button's index, negative for separators and beside the buttons
    TB_SETPADDING = 0x0457, // between a button's edge and its picture
};
