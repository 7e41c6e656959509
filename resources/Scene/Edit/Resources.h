// Commands, cursors and messages of dragging, and the dialog of Select Other.
#pragma once

#include "Windows/Types.h"

enum : UINT {
    ID_EDIT_CANCEL = 24822,
    ID_EDIT_ACCEPT = 24823,

    IDC_DRAG_SEVERAL = 30987,

    IDD_SELECT_OTHER = 9711,
    IDC_SELECT_OTHER_LIST = 9756,

    MSG_DRAG_SEVERAL = 0x60513EB3,
};
