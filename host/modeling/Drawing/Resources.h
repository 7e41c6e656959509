// The command that opens the drawing of a part.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    ID_OPEN_DRAWING = 20120,
};
