// Links in texts: the dialog that asks for one, and what the menu of a text offers for them.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    IDD_HYPERLINK = 2866,
    IDC_HYPERLINK_TEXT_LABEL = 5026,
    IDC_HYPERLINK_TEXT = 5027,
    IDC_HYPERLINK_RECENT_LABEL = 5028,
    IDC_HYPERLINK_RECENT = 5029,
    IDC_HYPERLINK_ADDRESS_LABEL = 5030,
    IDC_HYPERLINK_ADDRESS = 5031,

    IDM_HYPERLINK = 2663, // commands: Command/Text/Resources.h
    MSG_HYPERLINK_MENU = 0x60513F83,
    MSG_HYPERLINK_INSERT = 0x60513F92,
};
