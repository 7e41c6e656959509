// Commands that tell where the centre of gravity lies, and what all weighs.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    ID_CENTER_OF_GRAVITY = 20110,
    ID_PROPERTIES = 20171,
};
