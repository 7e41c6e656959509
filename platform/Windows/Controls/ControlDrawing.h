// The parts that every control is drawn from, in one theme: edges, buttons, check marks, arrows, focus marks.
#pragma once

#include "Windows/Drawing/SystemColors.h"

enum : UINT
{
    BDR_RAISEDOUTER = 0x1,
    BDR_SUNKENOUTER = 0x2,
    BDR_RAISEDINNER = 0x4,
    BDR_SUNKENINNER = 0x8,
    EDGE_RAISED = BDR_RAISEDOUTER | BDR_RAISEDINNER,
    EDGE_SUNKEN = BDR_SUNKENOUTER | BDR_SUNKENINNER,
    EDGE_ETCHED = BDR_SUNKENOUTER | BDR_RAISEDINNER,
    EDGE_BUMP = BDR_RAISEDOUTER | BDR_SUNKENINNER
};
enum : UINT
{
    BF_LEFT = 0x1,
    BF_TOP = 0x2,
    BF_RIGHT = 0x4,
    BF_BOTTOM = 0x8,
    BF_RECT = 0xF,
    BF_MIDDLE = 0x800,
    BF_ADJUST = 0x2000,
    BF_FLAT = 0x4000
};
BOOL DrawEdge(HDC dc, RECT& rect, UINT edge, UINT flags); // BF_ADJUST leaves the inside in the rectangle

enum : UINT
{
    DFC_CAPTION = 1,
    DFC_MENU = 2,
    DFC_SCROLL = 3,
    DFC_BUTTON = 4
};
enum : UINT
{
    DFCS_BUTTONCHECK = 0x0,
    DFCS_BUTTONRADIO = 0x4,
    DFCS_BUTTON3STATE = 0x8,
    DFCS_BUTTONPUSH = 0x10,
    DFCS_SCROLLUP = 0x0,
    DFCS_SCROLLDOWN = 0x1,
    DFCS_SCROLLLEFT = 0x2,
    DFCS_SCROLLRIGHT = 0x3,
    DFCS_SCROLLCOMBOBOX = 0x5,
    DFCS_SCROLLSIZEGRIP = 0x8,
    DFCS_CAPTIONCLOSE = 0x0,
    DFCS_MENUARROW = 0x0,
    DFCS_MENUCHECK = 0x1,
    DFCS_MENUBULLET = 0x2,
    DFCS_INACTIVE = 0x100,
    DFCS_PUSHED = 0x200,
    DFCS_CHECKED = 0x400,
    DFCS_HOT = 0x1000,
    DFCS_ADJUSTRECT = 0x2000,
    DFCS_FLAT = 0x4000,
    DFCS_DEFAULT = 0x10000 // the button that Enter pushes
};
BOOL DrawFrameControl(HDC dc, const RECT& rect, UINT type, UINT state);
BOOL DrawFocusRect(HDC dc, const RECT& rect);

// A picture or text as it looks in that state; text without a size starts at the corner.
enum : UINT
{
    DSS_NORMAL = 0x0,
    DSS_DISABLED = 0x20
};
BOOL DrawIconState(HDC dc, const RECT& rect, HICON icon, UINT state);
BOOL DrawTextState(HDC dc, const RECT& rect, std::wstring_view text, UINT state);
Image MakeDisabledImage(const Image& image);

// What an owner is asked and told when it draws a control itself.
enum : UINT
{
    ODT_MENU = 1,
    ODT_LISTBOX = 2,
    ODT_COMBOBOX = 3,
    ODT_BUTTON = 4,
    ODT_STATIC = 5,
    ODT_HEADER = 100,
    ODT_TAB = 101,
    ODT_LISTVIEW = 102
};
enum : UINT
{
    ODA_DRAWENTIRE = 1,
    ODA_SELECT = 2,
    ODA_FOCUS = 4
};
enum : UINT
{
    ODS_SELECTED = 0x1,
    ODS_GRAYED = 0x2,
    ODS_DISABLED = 0x4,
    ODS_CHECKED = 0x8,
    ODS_FOCUS = 0x10,
    ODS_DEFAULT = 0x20,
    ODS_HOTLIGHT = 0x40,
    ODS_NOACCEL = 0x100,
    ODS_NOFOCUSRECT = 0x200,
    ODS_COMBOBOXEDIT = 0x1000
};

struct DRAWITEMSTRUCT
{
    UINT CtlType = 0;
    UINT CtlID = 0;
    UINT itemID = 0;
    UINT itemAction = 0;
    UINT itemState = 0;
    HWND hwndItem = nullptr;
    HDC hDC = nullptr;
    RECT rcItem;
    uintptr_t itemData = 0;
};

struct MEASUREITEMSTRUCT
{
    UINT CtlType = 0;
    UINT CtlID = 0;
    UINT itemID = 0;
    UINT itemWidth = 0;
    UINT itemHeight = 0;
    uintptr_t itemData = 0;
};

struct DELETEITEMSTRUCT
{
    UINT CtlType = 0;
    UINT CtlID = 0;
    UINT itemID = 0;
    HWND hwndItem = nullptr;
    uintptr_t itemData = 0;
};

struct COMPAREITEMSTRUCT
{
    UINT CtlType = 0;
    UINT CtlID = 0;
    HWND hwndItem = nullptr;
    UINT itemID1 = 0;
    uintptr_t itemData1 = 0;
    UINT itemID2 = 0;
    uintptr_t itemData2 = 0;
};
