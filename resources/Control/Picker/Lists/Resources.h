// Pictures and messages of lists with ticks and of the picker of special characters.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    IDI_LIST_CHECKED = 3068,
    IDI_LIST_UNCHECKED = 3104,

    IDB_CHARACTER_MAP = 2765,
    IDB_DROP_ARROW = 27921,

    MSG_CHARACTER_MAP = 0x60513D9E,
    MSG_PROGRAM_NOT_STARTED = 0x60513D9F, // its name
};
