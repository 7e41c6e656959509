// What the placement of stored features is called.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    MSG_PLACEMENT_HINT = 0x60514300,
    IDC_PLACEMENT_PICK_CURSOR = 2941,
    IDC_PLACEMENT_REFUSE_CURSOR = 2932, // shared with measuring
};
