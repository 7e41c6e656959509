// Pictures of the select buttons, the progress dialog, and what checks of values say.
#pragma once

#include "Windows/Types.h"

enum : UINT {
    IDB_SELECT_BUTTON = 2816,      // filled and empty, side by side
    IDB_SELECT_BUTTON_DOWN = 27919, // its background while it picks
    IDI_SELECT_MENU = 3257,

    IDD_PROGRESS = 2789,
    IDC_PROGRESS_ACTIVITY = 3662,
    IDC_PROGRESS_BAR = 3663,
    IDC_PROGRESS_TEXT = 3664,

    MSG_PROGRESS = 0x60513D69, // position, size of the range, percentage
    MSG_DATA_ANALYSIS = 0x60513D68,

    MSG_DOUBLE_NOT_ABOVE = 0x60514191,
    MSG_DOUBLE_TOO_SMALL = 0x60514192,
    MSG_DOUBLE_NOT_BELOW = 0x60514193,
    MSG_DOUBLE_TOO_LARGE = 0x60514194,

    // Tips with pictures to choose from
    IDM_ACTIVE_TIP = 2523,
    ID_ERASE_TIP_ITEM = 34667,
    MSG_ACTIVE_TIP = 0x60513BB1,

    // Turns a direction round
    IDI_FLIP_DIRECTION = 9846,
};
