// Commands that tell where the centre of gravity lies, and what all weighs, and that match interfaces.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    ID_CENTER_OF_GRAVITY = 20110,
    ID_PROPERTIES = 20171,

    ID_MATCH_INTERFACES = 20978,
    MSG_PICK_RESTING = 0xE00F0978,
    MSG_PICK_MATCHED = 0xE00F0979,
};
