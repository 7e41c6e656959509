// Texts of the triad with which a coordinate system is placed, and of its values beside the cursor.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    MSG_UCS_TRIAD = 0x60519320,
    MSG_UCS_TRIAD_POINTS,

    MSG_UCS_MOVE,
    MSG_UCS_ROTATE_X,
    MSG_UCS_ROTATE_Y,
    MSG_UCS_ROTATE_Z,
    MSG_UCS_FROM_REFERENCE,
    MSG_UCS_FROM_HERE,
    MSG_UCS_SELECT_PART,
    MSG_UCS_SELECT_X_POINT,
    MSG_UCS_SELECT_Y_POINT,
    MSG_UCS_SELECT_Z_POINT,
};
