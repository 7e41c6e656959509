// Messages of rich edit controls, on top of those of edit controls.
#pragma once

#include "Windows/Edit.h"
#include "Windows/Notify.h"
#include "Windows/TextFormat.h"

enum : UINT
{
    EM_EXGETSEL = WM_USER + 52, // lParam: CHARRANGE*
    EM_EXLIMITTEXT = WM_USER + 53,
    EM_EXLINEFROMCHAR = WM_USER + 54,
    EM_EXSETSEL = WM_USER + 55,
    EM_GETCHARFORMAT =
        WM_USER + 58, // wParam: SCF_..., lParam: CHARFORMATW* or CHARFORMAT2W*; the mask of what is uniform
    EM_GETEVENTMASK = WM_USER + 59,
    EM_GETPARAFORMAT = WM_USER + 61, // lParam: PARAFORMAT2*
    EM_GETSELTEXT = WM_USER + 62,    // lParam: wchar_t*
    EM_SELECTIONTYPE = WM_USER + 66,
    EM_SETBKGNDCOLOR = WM_USER + 67, // wParam: the window colour, lParam: another
    EM_SETCHARFORMAT = WM_USER + 68,
    EM_SETEVENTMASK = WM_USER + 69,
    EM_SETPARAFORMAT = WM_USER + 71,
    EM_GETTEXTRANGE = WM_USER + 75, // lParam: TEXTRANGEW*
    EM_SETUNDOLIMIT = WM_USER + 82,
    EM_REDO = WM_USER + 84,
    EM_CANREDO = WM_USER + 85
};
enum : UINT
{
    SCF_DEFAULT = 0x0,
    SCF_SELECTION = 0x1,
    SCF_ALL = 0x4
};
enum : UINT
{
    SEL_EMPTY = 0x0,
    SEL_TEXT = 0x1,
    SEL_OBJECT = 0x2,
    SEL_MULTICHAR = 0x4
};

struct TEXTRANGEW
{
    CHARRANGE chrg;
    wchar_t* lpstrText = nullptr;
};

// Formats of a range that needn't be selected, so that what is typed next keeps its own.
enum : UINT
{
    EM_GETRANGEFORMAT = WM_USER + 400, // wParam: const CHARRANGE*, lParam: CHARFORMAT2W*; the mask of what is uniform
    EM_SETRANGEFORMAT = WM_USER + 401  // wParam: const CHARRANGE*, lParam: const CHARFORMAT2W*
};

// A rich edit control tells only what the event mask asks for.
enum : UINT
{
    ENM_CHANGE = 0x1,
    ENM_UPDATE = 0x2,
    ENM_SCROLL = 0x4,
    ENM_KEYEVENTS = 0x10000,
    ENM_MOUSEEVENTS = 0x20000,
    ENM_REQUESTRESIZE = 0x40000,
    ENM_SELCHANGE = 0x80000,
    ENM_DROPFILES = 0x100000,
    ENM_PROTECTED = 0x200000,
    ENM_LINK = 0x4000000
};
enum : UINT
{
    EN_MSGFILTER = 0x700,
    EN_SELCHANGE = 0x702,
    EN_PROTECTED = 0x704,
    EN_LINK = 0x70B
};

struct SELCHANGE
{
    NMHDR nmhdr;
    CHARRANGE chrg;
    WORD seltyp = 0;
};

struct ENPROTECTED // the answer 0 allows the change
{
    NMHDR nmhdr;
    UINT msg = 0;
    WPARAM wParam = 0;
    LPARAM lParam = 0;
    CHARRANGE chrg;
};
