// What the selections and filters of space sketches are called. They share names with those of plane sketches.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    MSG_SKETCH3D_CURVES = 0x60513C4A,
    MSG_NOT_PROJECTED_IN_SPACE = 0x60513C53,
    MSG_SKETCHES_3D = 0x60513C3E,

    MSG_SKETCH3D_DIMENSION = 0x60514174,
    MSG_SKETCH3D_BEND = 0x60514175,

    MSG_SPLINE_HANDLE = 0x6051417C,
    MSG_SPLINE_HANDLES = 0x60513C94,
    IDC_DRAG_SPLINE_HANDLE = 4197,
    MSG_SKETCH_AXES = 0x60514178,
    MSG_SKETCH_AXIS_X = 0x60513BCB,
    MSG_SKETCH_AXIS_Y = 0x60513BCC,
};
