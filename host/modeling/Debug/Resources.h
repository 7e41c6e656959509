// The menu of the developer tools.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    IDR_DEBUG_TOOLS = 20430, // its parts are those of the tools
};
