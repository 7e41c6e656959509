// The messages of list views and of their column header.
#pragma once

#include "Windows/Drawing/ImageList.h"
#include "Windows/Notify.h"

// These bits in LVITEMW::mask name the members in use. The list control tests them one at a time,
// so a member without its bit is neither stored nor filled in.
enum : UINT
{
    LVIF_TEXT = 0x1,
    LVIF_IMAGE = 0x2,
    LVIF_PARAM = 0x4,
    LVIF_STATE = 0x8,
    LVIF_INDENT = 0x10,
};
// Focus and selection are single bits, while bits 12 to 15 together hold one number, the state
// image. Compare that number under its mask instead of testing single bits.
enum : UINT
{
    LVIS_FOCUSED = 0x1,
    LVIS_SELECTED = 0x2,
    LVIS_STATEIMAGEMASK = 0xF000, // 1: unchecked, 2: checked
};
// Puts a state image number into its four bits: 1 gives 0x1000 and 2 gives 0x2000. Numbers above
// 15 would leave LVIS_STATEIMAGEMASK.
constexpr UINT INDEXTOSTATEIMAGEMASK(UINT index)
{
    return index << 12;
}

// An image that the parent is asked for when it is shown (LVN_GETDISPINFO).
constexpr int I_IMAGECALLBACK = -1;
// Negative like I_IMAGECALLBACK, so a test for >= 0 tells a real image from both.
constexpr int I_IMAGENONE = -2;

// Serves both directions: when an item is set, pszText is the text to take, and when it is read,
// pszText is the caller's buffer of cchTextMax characters. The list control fills this struct by
// position, so the order of the members matters.
struct LVITEMW
{
    UINT mask = 0; // LVIF_...: the members that hold something
    int iItem = 0;
    int iSubItem = 0;
    UINT state = 0;
    // Only the bits set here count in `state`; a change leaves the others as they were.
    UINT stateMask = 0;
    wchar_t* pszText = nullptr;
    int cchTextMax = 0;
    int iImage = 0;
    LPARAM lParam = 0;
    int iIndent = 0;
};
using LVITEM = LVITEMW;

enum : UINT
{
    LVCF_FMT = 0x1,
    LVCF_WIDTH = 0x2,
    LVCF_TEXT = 0x4,
    LVCF_SUBITEM = 0x8,
    LVCF_IMAGE = 0x10,
};
// The same values as HDF_LEFT, HDF_RIGHT and HDF_CENTER, so a column's alignment goes to the
// header and back by masking alone.
enum : int
{
    LVCFMT_LEFT = 0,
    LVCFMT_RIGHT = 1,
    LVCFMT_CENTER = 2,
    LVCFMT_JUSTIFYMASK = 3,
};
// Negative, so that they can't be mistaken for a width in pixels.
enum : int
{
    LVSCW_AUTOSIZE = -1,           // as wide as the widest text
    LVSCW_AUTOSIZE_USEHEADER = -2, // and as the title; the last column fills the rest
};

struct LVCOLUMNW
{
    UINT mask = 0;
    int fmt = 0;
    int cx = 0;
    wchar_t* pszText = nullptr;
    int cchTextMax = 0;
    // The cell of each row that the column shows, which needn't be the column's position.
    int iSubItem = 0;
    int iImage = 0;
};
using LVCOLUMN = LVCOLUMNW;

// LVFI_PARAM takes precedence: with it the list compares lParam and ignores the text.
enum : UINT
{
    LVFI_PARAM = 0x1,
    LVFI_STRING = 0x2,
    LVFI_PARTIAL = 0x8,
    LVFI_WRAP = 0x20,
};
struct LVFINDINFOW
{
    UINT flags = 0;
    const wchar_t* psz = nullptr;
    LPARAM lParam = 0;
};
using LVFINDINFO = LVFINDINFOW;

enum : UINT
{
    LVHT_NOWHERE = 0x1,
    LVHT_ONITEMICON = 0x2,
    LVHT_ONITEMLABEL = 0x4,
    LVHT_ONITEMSTATEICON = 0x8,
    // The three item bits together: 0x2 | 0x4 | 0x8.
    LVHT_ONITEM = 0xE,
};
// The caller fills in pt and the rest is the answer; iItem stays -1 where no item is hit.
struct LVHITTESTINFO
{
    POINT pt;
    UINT flags = 0;
    int iItem = -1;
    int iSubItem = 0;
};

enum : int
{
    LVIR_BOUNDS = 0,
    LVIR_ICON = 1,
    LVIR_LABEL = 2,
};
enum : UINT
{
    // Asks for no state at all, so every item qualifies.
    LVNI_ALL = 0x0,
    LVNI_FOCUSED = 0x1,
    LVNI_SELECTED = 0x2,
};
// Used as indexes into the control's array of image lists.
enum : int
{
    LVSIL_NORMAL = 0,
    LVSIL_SMALL = 1,
    LVSIL_STATE = 2,
};
enum : DWORD
{
    LVS_EX_GRIDLINES = 0x1,
    LVS_EX_SUBITEMIMAGES = 0x2,
    LVS_EX_CHECKBOXES = 0x4,
    LVS_EX_FULLROWSELECT = 0x20,
};

enum : UINT
{
    LVM_GETBKCOLOR = 0x1000,
    LVM_SETBKCOLOR = 0x1001,
    LVM_GETIMAGELIST = 0x1002,
    LVM_SETIMAGELIST = 0x1003,
    LVM_GETITEMCOUNT = 0x1004,
    LVM_DELETEITEM = 0x1008,
    LVM_DELETEALLITEMS = 0x1009,
    LVM_GETNEXTITEM = 0x100C,
    LVM_GETITEMRECT = 0x100E, // the rectangle's `left` tells which part is asked for
    LVM_HITTEST = 0x1012,
    LVM_ENSUREVISIBLE = 0x1013,
    LVM_SCROLL = 0x1014,
    LVM_REDRAWITEMS = 0x1015,
    LVM_GETEDITCONTROL = 0x1018,
    LVM_DELETECOLUMN = 0x101C,
    LVM_GETCOLUMNWIDTH = 0x101D,
    LVM_SETCOLUMNWIDTH = 0x101E,
    LVM_GETHEADER = 0x101F,
    LVM_GETTEXTCOLOR = 0x1023,
    LVM_SETTEXTCOLOR = 0x1024,
    LVM_GETTEXTBKCOLOR = 0x1025,
    LVM_SETTEXTBKCOLOR = 0x1026,
    LVM_GETTOPINDEX = 0x1027,
    LVM_GETCOUNTPERPAGE = 0x1028,
    LVM_UPDATE = 0x102A,
    LVM_SETITEMSTATE = 0x102B,
    LVM_GETITEMSTATE = 0x102C,
    LVM_SETITEMCOUNT = 0x102F,
    LVM_SORTITEMS = 0x1030,
    LVM_GETSELECTEDCOUNT = 0x1032,
    LVM_SETEXTENDEDLISTVIEWSTYLE = 0x1036,
    LVM_GETEXTENDEDLISTVIEWSTYLE = 0x1037,
    LVM_GETSUBITEMRECT = 0x1038, // `top` tells the column, `left` the part
    LVM_SUBITEMHITTEST = 0x1039,
    LVM_GETSELECTIONMARK = 0x1042,
    LVM_SETSELECTIONMARK = 0x1043,
    LVM_GETITEM = 0x104B,
    LVM_SETITEM = 0x104C,
    LVM_INSERTITEM = 0x104D,
    LVM_SORTITEMSEX = 0x1051,
    LVM_FINDITEM = 0x1053,
    LVM_GETSTRINGWIDTH = 0x1057,
    LVM_GETCOLUMN = 0x105F,
    LVM_SETCOLUMN = 0x1060,
    LVM_INSERTCOLUMN = 0x1061,
    LVM_GETITEMTEXT = 0x1073,
    LVM_SETITEMTEXT = 0x1074,
    LVM_EDITLABEL = 0x1076,
};

// Compares two items by their lParam (LVM_SORTITEMS) or by their index (LVM_SORTITEMSEX).
using PFNLVCOMPARE = int (*)(LPARAM, LPARAM, LPARAM argument);

// Sent to the parent in WM_NOTIFY. The answer counts for some of them: other than 0 for
// LVN_DELETEALLITEMS, for instance, spares the parent an LVN_DELETEITEM for each item.
enum : int
{
    LVN_ITEMCHANGING = -100, // an answer other than 0 refuses the change
    LVN_ITEMCHANGED = -101,
    LVN_INSERTITEM = -102,
    LVN_DELETEITEM = -103,
    LVN_DELETEALLITEMS = -104,
    LVN_COLUMNCLICK = -108,
    LVN_BEGINDRAG = -109,
    LVN_ITEMACTIVATE = -114,
    LVN_KEYDOWN = -155,
    LVN_BEGINLABELEDIT = -175, // an answer other than 0 refuses
    LVN_ENDLABELEDIT = -176,   // the item takes the text when the answer isn't 0
    LVN_GETDISPINFO = -177,
};

// The NMHDR comes first here and in the other notifications, because the receiver gets a pointer
// to it and casts that to the full struct once it knows the code.
struct NMLISTVIEW
{
    NMHDR hdr;
    int iItem = -1;
    int iSubItem = 0;
    UINT uNewState = 0;
    UINT uOldState = 0;
    UINT uChanged = 0;
    POINT ptAction;
    LPARAM lParam = 0;
};
using NMITEMACTIVATE = NMLISTVIEW;

// The parent answers in `item`: it may write into the buffer at pszText or point pszText at a text
// of its own.
struct NMLVDISPINFOW
{
    NMHDR hdr;
    LVITEMW item;
};
using NMLVDISPINFO = NMLVDISPINFOW;

struct NMLVKEYDOWN
{
    NMHDR hdr;
    WORD wVKey = 0;
};

struct NMLVCUSTOMDRAW
{
    NMCUSTOMDRAW nmcd;
    COLORREF clrText = 0;
    COLORREF clrTextBk = 0;
    int iSubItem = 0;
};

// --- Header --------------------------------------------------------------------------------------------------------

enum : UINT
{
    HDI_WIDTH = 0x1,
    HDI_TEXT = 0x2,
    HDI_FORMAT = 0x4,
    HDI_LPARAM = 0x8,
    HDI_IMAGE = 0x20,
};
enum : int
{
    HDF_LEFT = 0x0,
    HDF_RIGHT = 0x1,
    HDF_CENTER = 0x2,
    HDF_JUSTIFYMASK = 0x3,
    HDF_SORTDOWN = 0x200,
    HDF_SORTUP = 0x400,
    HDF_IMAGE = 0x800,
    HDF_STRING = 0x4000,
    HDF_OWNERDRAW = 0x8000,
};
struct HDITEMW
{
    UINT mask = 0;
    int cxy = 0;
    wchar_t* pszText = nullptr;
    int cchTextMax = 0;
    int fmt = 0;
    LPARAM lParam = 0;
    int iImage = 0;
};
using HDITEM = HDITEMW;

struct HDHITTESTINFO
{
    POINT pt;
    UINT flags = 0; // HHT_...
    int iItem = -1;
};
enum : UINT
{
    HHT_NOWHERE = 0x1,
    HHT_ONHEADER = 0x2,
    HHT_ONDIVIDER = 0x4,
};

// Begins at 0x1200, clear of the list view's messages from 0x1000 on.
enum : UINT
{
    HDM_GETITEMCOUNT = 0x1200,
    HDM_DELETEITEM = 0x1202,
    HDM_HITTEST = 0x1206,
    HDM_GETITEMRECT = 0x1207,
    HDM_SETIMAGELIST = 0x1208,
    HDM_GETIMAGELIST = 0x1209,
    HDM_INSERTITEM = 0x120A,
    HDM_GETITEM = 0x120B,
    HDM_SETITEM = 0x120C,
};

enum : int
{
    HDN_ITEMCHANGED = -321,
    HDN_ITEMCLICK = -322,
    HDN_DIVIDERDBLCLICK = -325,
    HDN_BEGINTRACK = -326, // an answer other than 0 keeps the divider where it is
    HDN_ENDTRACK = -327,
};
struct NMHEADERW
{
    NMHDR hdr;
    int iItem = -1;
    int iButton = 0;
    HDITEMW* pitem = nullptr;
};
using NMHEADER = NMHEADERW;
