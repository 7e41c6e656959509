// Pictures of the select buttons.
#pragma once

#include "Windows/Types.h"

enum : UINT {
    IDB_SELECT_BUTTON = 2816,      // filled and empty, side by side
    IDB_SELECT_BUTTON_DOWN = 27919, // its background while it picks
    IDI_SELECT_MENU = 3257,
};
