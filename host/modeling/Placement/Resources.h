// Placing members of families, and feature templates.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    ID_PLACE_MEMBER = 20191,
    ID_OPEN_MEMBER = 20192,

    MSG_PLACE_MEMBER = 0xE00F0401,
};
