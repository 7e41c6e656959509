// Commands for the appearance of the model.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    ID_ADJUST_APPEARANCE = 20180,
    ID_CLEAR_OVERRIDES = 20181,
};
