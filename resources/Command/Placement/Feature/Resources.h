// What the placement of stored features is called.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    MSG_PLACEMENT_HINT = 0x60514300,
};
