// Commands, menus and texts for coordinate systems.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    ID_UCS_EDIT = 31092,
    ID_UCS_CREATE = 31233,

    // While one is being placed.
    ID_UCS_DONE = 29777,
    ID_UCS_CANCEL = 29778,
    ID_UCS_RELOCATE = 29779,

    IDM_UCS_DONE = 2490,
    IDM_UCS_RELOCATE = 2491,
    IDM_UCS_CANCEL = 2492,
};
