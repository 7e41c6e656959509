// Commands, messages and the dialog of the steps that ask for a point or a direction.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    ID_POINT_AGAIN = 34705,
    ID_DIRECTION_BY_OBJECT = 34708,
    ID_DIRECTION_BY_POINTS = 34709,
    ID_FLIP_DIRECTION = 4073, // the button of the dialog too

    IDM_PICK_POINT = 2594,
    IDD_FLIP_DIRECTION = 2768,

    MSG_PICK_POINT = 0x60513E54,
    MSG_PICK_DIRECTION = 0x60513E58,
    MSG_TYPE_ALL_VALUES = 0x60513EF1,
};
