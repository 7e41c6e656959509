// What the placement of stored features says and shows.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    IDC_PLACEMENT_PICK_CURSOR = 2941, // what is under the mouse fits

    MSG_PLACEMENT_PICK_AXIS = 0x60513BDF,
    MSG_PLACEMENT_PICK_SKETCH_AXIS = 0x60513BE1,
    MSG_PLACEMENT_PICK_SIGN = 0x60514301,
    MSG_PLACEMENT_HINT = 0x60514300,
};
