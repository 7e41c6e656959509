// What sketches and features show of their constraints and dimensions, and how that is dragged.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    IDC_MOVE_ANNOTATION = 4176,

    MSG_MOVE_ANNOTATION = 0x60519C6F,
    MSG_CONSTRAINT = 0x60514170,
};
