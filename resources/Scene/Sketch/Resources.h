// Sketches in the scene: what their selections and filters are called, and how their objects are dragged.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    ID_EDIT_SKETCH_TEXT = 30993,
    ID_EDIT_GEOMETRY_TEXT = 31030,

    IDC_RESIZE_FALLING = 30983, // from the upper left to the lower right
    IDC_RESIZE_RISING = 30984,
    IDC_RESIZE_VERTICAL = 30985,
    IDC_RESIZE_HORIZONTAL = 30986,

    MSG_SKETCH_IMAGE = 0x60514176,
    MSG_BLOCKS = 0x6051417A,
    MSG_BLOCK_DEFINITION = 0x6051417B,
    MSG_INVALID_BLOCK_NAME = 0x60513CD2,
};
