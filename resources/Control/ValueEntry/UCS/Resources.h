// Messages of the list of coordinate systems.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    MSG_NO_UCS = 31096,
};
