// Pictures of the static helpers.
#pragma once

#include "Windows/Types.h"

enum : UINT {
    IDB_BY_LAYER = 13152,
};
