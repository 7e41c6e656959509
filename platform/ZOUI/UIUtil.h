// Static helpers for commands' user interface.
#pragma once

#include "Windows/Types.h"

class ZOxUIUtil
{
public:
    static bool IsCommandEnabled(UINT id); // as its button would show it now
};
