// The message WM_NOTIFY with which controls tell their parent what happened, and the codes that many of them share.
#pragma once

#include "Windows/Types.h"

struct NMHDR
{
    HWND hwndFrom = nullptr;
    uintptr_t idFrom = 0;
    int code = 0;
};

enum : int
{
    NM_CLICK = -2,
    NM_DBLCLK = -3,
    NM_RETURN = -4,
    NM_RCLICK = -5,
    NM_SETFOCUS = -7,
    NM_KILLFOCUS = -8,
    NM_CUSTOMDRAW = -12,
    NM_RELEASEDCAPTURE = -16,
};

// Stands for a text that the parent is asked for whenever it is shown: LVN_GETDISPINFO, TVN_GETDISPINFO,
// TTN_GETDISPINFO.
inline wchar_t* const LPSTR_TEXTCALLBACK = reinterpret_cast<wchar_t*>(-1);

// Sent while a control draws. The parent may change colours and font, draw itself, or ask to hear of every item.
struct NMCUSTOMDRAW
{
    NMHDR hdr;
    DWORD dwDrawStage = 0;
    HDC hdc = nullptr;
    RECT rc;
    uintptr_t dwItemSpec = 0;
    UINT uItemState = 0;
    LPARAM lItemlParam = 0;
};

enum : DWORD
{
    CDDS_PREPAINT = 0x1,
    CDDS_POSTPAINT = 0x2,
    CDDS_PREERASE = 0x3,
    CDDS_ITEM = 0x10000,
    CDDS_ITEMPREPAINT = CDDS_ITEM | CDDS_PREPAINT,
    CDDS_ITEMPOSTPAINT = CDDS_ITEM | CDDS_POSTPAINT,
    CDDS_SUBITEM = 0x20000,
};
enum : UINT
{
    CDIS_SELECTED = 0x1,
    CDIS_GRAYED = 0x2,
    CDIS_DISABLED = 0x4,
    CDIS_CHECKED = 0x8,
    CDIS_FOCUS = 0x10,
    CDIS_HOT = 0x40,
};
enum : LRESULT
{
    CDRF_DODEFAULT = 0x0,
    CDRF_NEWFONT = 0x2,
    CDRF_SKIPDEFAULT = 0x4,
    CDRF_NOTIFYPOSTPAINT = 0x10,
    CDRF_NOTIFYITEMDRAW = 0x20,
    CDRF_NOTIFYSUBITEMDRAW = 0x20,
};
