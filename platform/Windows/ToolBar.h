// The messages of tool bars.
#pragma once

#include "Windows/ImageList.h"
#include "Windows/Notify.h"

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
    int iBitmap = 0; // a separator's size
    int idCommand = 0;
    uint8_t fsState = TBSTATE_ENABLED;
    uint8_t fsStyle = TBSTYLE_BUTTON;
    uintptr_t dwData = 0;
};

enum : DWORD // styles of the bar
{
    CCS_TOP = 0x1,
    CCS_NORESIZE = 0x4,
    CCS_VERT = 0x80,
    TBSTYLE_WRAPABLE = 0x200,
    TBSTYLE_FLAT = 0x800,
};

enum : UINT
{
    TB_SETSTATE = 0x0411, // wParam: the command
    TB_GETSTATE = 0x0412,
    TB_ADDBITMAP = 0x0413, // lParam: an HBITMAP whose pictures are added; the answer is the first one's index
    TB_DELETEBUTTON = 0x0416,
    TB_GETBUTTON = 0x0417,
    TB_BUTTONCOUNT = 0x0418,
    TB_GETITEMRECT = 0x041D,
    TB_SETBUTTONSIZE = 0x041F,
    TB_SETBITMAPSIZE = 0x0420,
    TB_SETROWS = 0x0427, // wParam: the rows and whether there may be more; lParam: where the bounds go
    TB_SETIMAGELIST = 0x0430,
    TB_SETMAXTEXTROWS = 0x043C,
    TB_ADDBUTTONS = 0x0444,
    TB_HITTEST = 0x0445, // the button's index; negative: the separator with this index, or nothing near the point
    TB_SETINDENT = 0x042F,
    TB_SETPADDING = 0x0457,
};
