// What is dragged while the plane under the model is edited.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    MSG_GROUND_PLANE_BOUNDARY = 0x60519330,
    MSG_GROUND_PLANE_EDGES,
    MSG_GROUND_PLANE_CORNERS,

    MSG_GROUND_PLANE_MOVE_FREELY,
    MSG_GROUND_PLANE_MOVE_X,
    MSG_GROUND_PLANE_MOVE_Y,
    MSG_GROUND_PLANE_MOVE_Z,
};
