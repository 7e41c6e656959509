// Commands and messages of sketches.
#pragma once

#include "Windows/Types.h"

// The fixed UINT type holds the messages, whose values from 0xE00F0171 up exceed a signed int.
enum : UINT
{
    ID_SKETCH_LINE = 29832,
    ID_LINE_PROPERTIES_BAR = 20130,

    MSG_DRAW_LINE = 0xE00F0171,
    MSG_LINE_START = 0xE00F0172,
    MSG_LINE_END = 0xE00F0173,
    MSG_LINE_START_OR_TYPE = 0xE00F0174,
    MSG_LINE_END_OR_TYPE = 0xE00F0175,
    MSG_IMPORTED_POINTS = 0xE00F0176,
};
