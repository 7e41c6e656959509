// The messages of tabs, sliders, spin buttons, progress bars and tool tips.
#pragma once

#include "Windows/Drawing/ImageList.h"
#include "Windows/Notify.h"

// --- Tabs ----------------------------------------------------------------------------------------------------------

enum : UINT
{
    TCIF_TEXT = 0x1,
    TCIF_IMAGE = 0x2,
    TCIF_PARAM = 0x8,
};
struct TCITEMW
{
    UINT mask = 0;
    wchar_t* pszText = nullptr;
    int cchTextMax = 0;
    int iImage = -1;
    LPARAM lParam = 0;
};
using TCITEM = TCITEMW;

enum : UINT
{
    TCHT_NOWHERE = 0x1,
    TCHT_ONITEM = 0x6,
};
struct TCHITTESTINFO
{
    POINT pt;
    UINT flags = 0;
};

enum : UINT
{
    TCM_GETIMAGELIST = 0x1302,
    TCM_SETIMAGELIST = 0x1303,
    TCM_GETITEMCOUNT = 0x1304,
    TCM_DELETEITEM = 0x1308,
    TCM_DELETEALLITEMS = 0x1309,
    TCM_GETITEMRECT = 0x130A,
    TCM_GETCURSEL = 0x130B,
    TCM_SETCURSEL = 0x130C, // tells nobody
    TCM_HITTEST = 0x130D,
    TCM_ADJUSTRECT = 0x1328, // wParam 0: from the control to the page inside, otherwise back
    TCM_SETITEMSIZE = 0x1329,
    TCM_SETPADDING = 0x132B,
    TCM_GETROWCOUNT = 0x132C,
    TCM_GETCURFOCUS = 0x132F,
    TCM_SETCURFOCUS = 0x1330, // selects, and tells the parent
    TCM_SETMINTABWIDTH = 0x1331,
    TCM_GETITEM = 0x133C,
    TCM_SETITEM = 0x133D,
    TCM_INSERTITEM = 0x133E,
};
enum : int
{
    TCN_SELCHANGE = -551,
    TCN_SELCHANGING = -552, // an answer other than 0 keeps the page
};

// --- Sliders -------------------------------------------------------------------------------------------------------
// They tell their moves with WM_HSCROLL or WM_VSCROLL: one of the codes below, the position, and the control.

enum : UINT
{
    TBM_GETPOS = 0x0400,
    TBM_GETRANGEMIN = 0x0401,
    TBM_GETRANGEMAX = 0x0402,
    TBM_SETTIC = 0x0404,
    TBM_SETPOS = 0x0405,
    TBM_SETRANGE = 0x0406,
    TBM_SETRANGEMIN = 0x0407,
    TBM_SETRANGEMAX = 0x0408,
    TBM_CLEARTICS = 0x0409,
    TBM_SETTICFREQ = 0x0414,
    TBM_SETPAGESIZE = 0x0415,
    TBM_GETPAGESIZE = 0x0416,
    TBM_SETLINESIZE = 0x0417,
    TBM_GETLINESIZE = 0x0418,
    TBM_GETTHUMBRECT = 0x0419,
    TBM_GETCHANNELRECT = 0x041A,
};
enum : UINT
{
    TB_LINEUP = 0,
    TB_LINEDOWN = 1,
    TB_PAGEUP = 2,
    TB_PAGEDOWN = 3,
    TB_THUMBPOSITION = 4,
    TB_THUMBTRACK = 5,
    TB_TOP = 6,
    TB_BOTTOM = 7,
    TB_ENDTRACK = 8,
};

// --- Spin buttons --------------------------------------------------------------------------------------------------

enum : UINT
{
    UDM_SETRANGE = 0x0465,
    UDM_GETRANGE = 0x0466,
    UDM_SETPOS = 0x0467,
    UDM_GETPOS = 0x0468, // the high word isn't 0 when the buddy holds no number
    UDM_SETBUDDY = 0x0469,
    UDM_GETBUDDY = 0x046A,
    UDM_SETBASE = 0x046D,
    UDM_GETBASE = 0x046E,
    UDM_SETRANGE32 = 0x046F,
    UDM_GETRANGE32 = 0x0470,
    UDM_SETPOS32 = 0x0471,
    UDM_GETPOS32 = 0x0472, // lParam: a BOOL that is set when the buddy holds no number
};
enum : int
{
    UDN_DELTAPOS = -722, // an answer other than 0 refuses the step
};
struct NMUPDOWN
{
    NMHDR hdr;
    int iPos = 0;
    int iDelta = 0;
};
constexpr int UD_MAXVAL = 0x7FFF;
constexpr int UD_MINVAL = -UD_MAXVAL;

// --- Progress bars -------------------------------------------------------------------------------------------------

enum : UINT
{
    PBM_SETRANGE = 0x0401,
    PBM_SETPOS = 0x0402,
    PBM_DELTAPOS = 0x0403,
    PBM_SETSTEP = 0x0404,
    PBM_STEPIT = 0x0405,
    PBM_SETRANGE32 = 0x0406,
    PBM_GETRANGE = 0x0407, // wParam 1: the low limit, 0: the high one
    PBM_GETPOS = 0x0408,
};

// --- Tool tips -----------------------------------------------------------------------------------------------------

enum : UINT
{
    TTF_IDISHWND = 0x1,
    TTF_SUBCLASS = 0x10,
    TTF_TRACK = 0x20,
    TTF_TRANSPARENT = 0x100,
};

struct TOOLINFOW
{
    UINT cbSize = sizeof(TOOLINFOW);
    UINT uFlags = 0;
    HWND hwnd = nullptr;
    uintptr_t uId = 0; // a number of the owner's, or with TTF_IDISHWND the window that has the tip
    RECT rect;
    HINSTANCE hinst = nullptr;
    wchar_t* lpszText = nullptr;
    LPARAM lParam = 0;
};
using TOOLINFO = TOOLINFOW;

enum : int
{
    TTDT_AUTOMATIC = 0,
    TTDT_RESHOW = 1,
    TTDT_AUTOPOP = 2,
    TTDT_INITIAL = 3,
};

enum : UINT
{
    TTM_ACTIVATE = 0x0401,
    TTM_SETDELAYTIME = 0x0403,
    TTM_RELAYEVENT = 0x0407,
    TTM_GETTOOLCOUNT = 0x040D,
    TTM_TRACKACTIVATE = 0x0411,
    TTM_TRACKPOSITION = 0x0412,
    TTM_SETMAXTIPWIDTH = 0x0418,
    TTM_GETMAXTIPWIDTH = 0x0419,
    TTM_POP = 0x041C,
    TTM_UPDATE = 0x041D,
    TTM_ADDTOOL = 0x0432,
    TTM_DELTOOL = 0x0433,
    TTM_NEWTOOLRECT = 0x0434,
    TTM_GETTOOLINFO = 0x0435,
    TTM_SETTOOLINFO = 0x0436,
    TTM_GETTEXT = 0x0438,
    TTM_UPDATETIPTEXT = 0x0439,
    TTM_GETCURRENTTOOL = 0x043B,
};

enum : int
{
    TTN_GETDISPINFO = -530,
    TTN_NEEDTEXT = TTN_GETDISPINFO,
};
struct NMTTDISPINFOW
{
    NMHDR hdr;
    wchar_t* lpszText = nullptr;
    wchar_t szText[80] = {};
    HINSTANCE hinst = nullptr;
    UINT uFlags = 0;
    LPARAM lParam = 0;
};
using NMTTDISPINFO = NMTTDISPINFOW;
using TOOLTIPTEXTW = NMTTDISPINFOW;
