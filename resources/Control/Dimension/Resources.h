// Messages of what is picked and entered in the view for value edits.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    MSG_TOUCH_DIMENSION = 0x60513DE1,
};
