// Commands, menus, cursors and texts of what is moved and turned with a triad.
#pragma once

#include "Windows/Types.h"

// Those without a menu come from the mini-toolbar and the keyboard.
enum QVx3dXfmCommandId : UINT
{
    ID_XFM_REDEFINE = 24621,
    ID_XFM_CANCEL = 24822,
    ID_XFM_OK = 24823,
    ID_XFM_UNDO = 24831,
    ID_XFM_APPLY = 34701,
    ID_XFM_MENU_OK = 29577,
    ID_XFM_MENU_REDEFINE = 29578,
    ID_XFM_MENU_KEEP_PENDING = 29579,
    ID_XFM_MENU_TRIAD_ONLY = 29580,
};

enum : UINT
{
    // Menus whose entries are added to the context menu.
    IDM_XFM_REDEFINE = 2485,
    IDM_XFM_TRIAD_ONLY,
    IDM_XFM_KEEP_PENDING,

    // Prompts
    MSG_XFM_TYPE_ORIGIN = 0x60519200,
};
