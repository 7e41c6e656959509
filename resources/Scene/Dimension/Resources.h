// Dimensions in the scene: what they are called, and how they are dragged.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    ID_EDIT_DIMENSION = 29622,

    MSG_FEATURE_DIMENSIONS = 0x60513C7A,
    MSG_FEATURE_DIMENSION = 0x6051416D,
};
