// The pictures of the model browser.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    IDI_WELD_BEADS = 340,
};
