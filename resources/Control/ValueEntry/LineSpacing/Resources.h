// What the field for the spacing of lines says of values that are too small.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    MSG_LINE_SPACING_FACTOR = 0x60513DA0,
    MSG_LINE_SPACING_INCHES = 0x60513DA1,
    MSG_LINE_SPACING_METRIC = 0x60513DA2,
};
