// Messages of the host.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    MSG_MAKE_SOLID = 0xE00F0001,
    MSG_NO_PART = 0xE00F0002,
};
