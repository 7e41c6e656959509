// Typed coordinates of sketch commands, and the placing of the triad in whose frame they are measured.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    ID_PRECISE_INPUT = 29781,
    ID_FLIP_TRIAD = 31081,

    IDM_FLIP_TRIAD = 2593,

    MSG_FLIP_TRIAD = 0x60513E51,
    MSG_ALIGN_TRIAD_AXIS = 0x60514208,
};
