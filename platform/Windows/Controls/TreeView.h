// The messages of tree controls.
#pragma once

#include "Windows/Drawing/ImageList.h"
#include "Windows/Notify.h"

using HTREEITEM = struct TreeItem*;

// Places for a new item among its brothers, and the root as a parent.
inline const HTREEITEM TVI_ROOT = reinterpret_cast<HTREEITEM>(-0x10000);
inline const HTREEITEM TVI_FIRST = reinterpret_cast<HTREEITEM>(-0x0FFFF);
inline const HTREEITEM TVI_LAST = reinterpret_cast<HTREEITEM>(-0x0FFFE);
inline const HTREEITEM TVI_SORT = reinterpret_cast<HTREEITEM>(-0x0FFFD);

enum : UINT
{
    TVIF_TEXT = 0x1,
    TVIF_IMAGE = 0x2,
    TVIF_PARAM = 0x4,
    TVIF_STATE = 0x8,
    TVIF_HANDLE = 0x10,
    TVIF_SELECTEDIMAGE = 0x20,
    TVIF_CHILDREN = 0x40,
};
enum : UINT
{
    TVIS_SELECTED = 0x2,
    TVIS_BOLD = 0x10,
    TVIS_EXPANDED = 0x20,
    TVIS_EXPANDEDONCE = 0x40,
    TVIS_STATEIMAGEMASK = 0xF000, // 1: unchecked, 2: checked
};

struct TVITEMW
{
    UINT mask = 0;
    HTREEITEM hItem = nullptr;
    UINT state = 0;
    UINT stateMask = 0;
    wchar_t* pszText = nullptr;
    int cchTextMax = 0;
    int iImage = 0;
    int iSelectedImage = 0;
    int cChildren = 0; // shows the button before there are any
    LPARAM lParam = 0;
};
using TVITEM = TVITEMW;

struct TVINSERTSTRUCTW
{
    HTREEITEM hParent = nullptr;
    HTREEITEM hInsertAfter = nullptr;
    TVITEMW item;
};
using TVINSERTSTRUCT = TVINSERTSTRUCTW;

using PFNTVCOMPARE = int (*)(LPARAM, LPARAM, LPARAM argument);
struct TVSORTCB
{
    HTREEITEM hParent = nullptr;
    PFNTVCOMPARE lpfnCompare = nullptr;
    LPARAM lParam = 0;
};

enum : UINT
{
    TVE_COLLAPSE = 0x1,
    TVE_EXPAND = 0x2,
    TVE_TOGGLE = 0x3,
    TVE_COLLAPSERESET = 0x8000,
};
enum : UINT
{
    TVGN_ROOT = 0x0,
    TVGN_NEXT = 0x1,
    TVGN_PREVIOUS = 0x2,
    TVGN_PARENT = 0x3,
    TVGN_CHILD = 0x4,
    TVGN_FIRSTVISIBLE = 0x5,
    TVGN_NEXTVISIBLE = 0x6,
    TVGN_PREVIOUSVISIBLE = 0x7,
    TVGN_DROPHILITE = 0x8,
    TVGN_CARET = 0x9,
};
enum : UINT
{
    TVHT_NOWHERE = 0x1,
    TVHT_ONITEMICON = 0x2,
    TVHT_ONITEMLABEL = 0x4,
    TVHT_ONITEMINDENT = 0x8,
    TVHT_ONITEMBUTTON = 0x10,
    TVHT_ONITEMRIGHT = 0x20,
    TVHT_ONITEMSTATEICON = 0x40,
    TVHT_ONITEM = TVHT_ONITEMICON | TVHT_ONITEMLABEL | TVHT_ONITEMSTATEICON,
};
struct TVHITTESTINFO
{
    POINT pt;
    UINT flags = 0;
    HTREEITEM hItem = nullptr;
};

enum : int
{
    TVSIL_NORMAL = 0,
    TVSIL_STATE = 2,
};

enum : UINT
{
    TVM_DELETEITEM = 0x1101,
    TVM_EXPAND = 0x1102,
    TVM_GETITEMRECT = 0x1104, // lParam: a RECT whose first pointer-sized bytes hold the item
    TVM_GETCOUNT = 0x1105,
    TVM_GETINDENT = 0x1106,
    TVM_SETINDENT = 0x1107,
    TVM_GETIMAGELIST = 0x1108,
    TVM_SETIMAGELIST = 0x1109,
    TVM_GETNEXTITEM = 0x110A,
    TVM_SELECTITEM = 0x110B,
    TVM_GETEDITCONTROL = 0x110F,
    TVM_GETVISIBLECOUNT = 0x1110,
    TVM_HITTEST = 0x1111,
    TVM_SORTCHILDREN = 0x1113,
    TVM_ENSUREVISIBLE = 0x1114,
    TVM_SORTCHILDRENCB = 0x1115,
    TVM_ENDEDITLABELNOW = 0x1116,
    TVM_SETITEMHEIGHT = 0x111B,
    TVM_GETITEMHEIGHT = 0x111C,
    TVM_SETBKCOLOR = 0x111D,
    TVM_SETTEXTCOLOR = 0x111E,
    TVM_GETBKCOLOR = 0x111F,
    TVM_GETTEXTCOLOR = 0x1120,
    TVM_GETITEMSTATE = 0x1127,
    TVM_INSERTITEM = 0x1132,
    TVM_GETITEM = 0x113E,
    TVM_SETITEM = 0x113F,
    TVM_EDITLABEL = 0x1141,
};

enum : int
{
    TVN_KEYDOWN = -412,
    TVN_SELCHANGING = -450, // an answer other than 0 refuses
    TVN_SELCHANGED = -451,
    TVN_GETDISPINFO = -452,
    TVN_ITEMEXPANDING = -454, // an answer other than 0 refuses
    TVN_ITEMEXPANDED = -455,
    TVN_BEGINDRAG = -456,
    TVN_BEGINRDRAG = -457,
    TVN_DELETEITEM = -458,
    TVN_BEGINLABELEDIT = -459, // an answer other than 0 refuses
    TVN_ENDLABELEDIT = -460,   // the item takes the text when the answer isn't 0
};
enum : UINT
{
    TVC_UNKNOWN = 0,
    TVC_BYMOUSE = 1,
    TVC_BYKEYBOARD = 2,
};

struct NMTREEVIEWW
{
    NMHDR hdr;
    UINT action = 0; // TVC_... or TVE_...
    TVITEMW itemOld;
    TVITEMW itemNew;
    POINT ptDrag;
};
using NMTREEVIEW = NMTREEVIEWW;

struct NMTVDISPINFOW
{
    NMHDR hdr;
    TVITEMW item;
};
using NMTVDISPINFO = NMTVDISPINFOW;

struct NMTVKEYDOWN
{
    NMHDR hdr;
    WORD wVKey = 0;
};

struct NMTVCUSTOMDRAW
{
    NMCUSTOMDRAW nmcd; // dwItemSpec: the item
    COLORREF clrText = 0;
    COLORREF clrTextBk = 0;
    int iLevel = 0;
    int iStateImage = 0; // which is drawn; the item's place for it is as wide as without a change
};
