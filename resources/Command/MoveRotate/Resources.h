// Commands, menus, cursors and texts of what is moved and turned with a triad.
#pragma once

#include "Windows/Types.h"

// Those without a menu come from the mini-toolbar and the keyboard.
enum QVx3dXfmCommandId : UINT
{
    ID_XFM_REDEFINE = 24621,
    ID_XFM_UNDO = 24831,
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

// What the triad's parts are good for, and what they can be aligned with.
enum : UINT
{
    IDC_XFM_ALONG_AXIS = 4780,
    IDC_XFM_ABOUT_AXIS = 4781,
    IDC_XFM_IN_PLANE = 4782,
    IDC_XFM_FREELY = 4783,

    MSG_XFM_PICK_SEGMENT = 0x60519210,
    MSG_XFM_DRAG_FREELY,
    MSG_XFM_DRAG_ALONG_AXIS,
    MSG_XFM_DRAG_ABOUT_AXIS,
    MSG_XFM_DRAG_IN_PLANE,
    MSG_XFM_PICK_POINT,
    MSG_XFM_PICK_LINE,
    MSG_XFM_PICK_PLANE,

    MSG_XFM_ORIGIN = 0x60519220, // under the cursor
    MSG_XFM_X_AXIS,
    MSG_XFM_Y_AXIS,
    MSG_XFM_Z_AXIS,
    MSG_XFM_ABOUT_X,
    MSG_XFM_ABOUT_Y,
    MSG_XFM_ABOUT_Z,
    MSG_XFM_YZ_PLANE,
    MSG_XFM_XZ_PLANE,
    MSG_XFM_XY_PLANE,
};
