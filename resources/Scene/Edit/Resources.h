// Commands, cursors and messages of dragging.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    IDC_DRAG_SEVERAL = 30987,

    MSG_DRAG = 0x60513EB3,
    MSG_PREVIEW_DIMENSION = 0x60514171,
    MSG_CLICK_PREVIEW_DIMENSION = 0x60514231,
};
