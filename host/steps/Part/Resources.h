// What undo calls the changes of parts, and what they complain about.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    MSG_MAKE_SOLID = 0xE00F0001,
    MSG_NO_PART = 0xE00F0002,
    MSG_LARGE_SCAN = 0xE00F0003,
    MSG_MAKE_SCAN = 0xE00F0020,
};
