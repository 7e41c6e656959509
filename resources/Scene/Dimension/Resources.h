// Dimensions in the scene: what they are called, and how they are dragged.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    IDC_MOVE_DIMENSION = 4176,

    ID_EDIT_DIMENSION = 29622,

    MSG_MOVE_DIMENSION = 0x60519C6F,
    MSG_FEATURE_DIMENSIONS = 0x60513C7A,
    MSG_FEATURE_DIMENSION = 0x6051416D,
};
