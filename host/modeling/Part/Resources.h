// The command that shows the centre of gravity.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    ID_CENTER_OF_GRAVITY = 20110,
};
