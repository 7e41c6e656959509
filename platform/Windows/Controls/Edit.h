// Messages of edit controls and what they tell their parents. Rich edit controls know them too.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    EM_GETSEL = 0xB0, // wParam, lParam: int32_t* for start and end, or null; the answer packs both
    EM_SETSEL = 0xB1, // 0, -1: everything; -1: nothing
    EM_GETRECT = 0xB2,
    EM_SCROLL = 0xB5,
    EM_LINESCROLL = 0xB6, // wParam: characters sideways, lParam: lines
    EM_SCROLLCARET = 0xB7,
    EM_GETMODIFY = 0xB8,
    EM_SETMODIFY = 0xB9,
    EM_GETLINECOUNT = 0xBA,
    EM_LINEINDEX = 0xBB,  // wParam: a line, -1: the caret's
    EM_LINELENGTH = 0xC1, // wParam: a character of the line, -1: what lines with a selection hold besides it
    EM_REPLACESEL = 0xC2, // wParam: whether it can be undone, lParam: const wchar_t*
    EM_GETLINE = 0xC4,    // lParam: wchar_t*, whose first character holds the room there is
    EM_LIMITTEXT = 0xC5,
    EM_SETLIMITTEXT = 0xC5,
    EM_CANUNDO = 0xC6,
    EM_UNDO = 0xC7,
    EM_LINEFROMCHAR = 0xC9, // wParam: -1: the line where the selection starts
    EM_SETPASSWORDCHAR = 0xCC,
    EM_EMPTYUNDOBUFFER = 0xCD,
    EM_GETFIRSTVISIBLELINE = 0xCE,
    EM_SETREADONLY = 0xCF,
    EM_GETPASSWORDCHAR = 0xD2,
    EM_SETMARGINS = 0xD3, // wParam: EC_..., lParam: left and right margin
    EM_GETMARGINS = 0xD4,
    EM_GETLIMITTEXT = 0xD5,
    EM_POSFROMCHAR = 0xD6,    // wParam: a character; packed point, -1 when there is none
    EM_CHARFROMPOS = 0xD7,    // lParam: a packed point; packed character and line
    EM_SETCUEBANNER = 0x1501, // wParam: also with the focus, lParam: const wchar_t*
};
enum : UINT
{
    EC_LEFTMARGIN = 1,
    EC_RIGHTMARGIN = 2
};

// Notifications, in the high word of WM_COMMAND's wParam.
enum : UINT
{
    EN_SETFOCUS = 0x100,
    EN_KILLFOCUS = 0x200,
    EN_CHANGE = 0x300,
    EN_UPDATE = 0x400,
    EN_ERRSPACE = 0x500,
    EN_MAXTEXT = 0x501,
    EN_HSCROLL = 0x601,
    EN_VSCROLL = 0x602
};
