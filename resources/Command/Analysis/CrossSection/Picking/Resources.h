// Picking the plane of a cross-section analysis.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    IDC_PICK_SECTION_PLANE = 4223,

    MSG_PICK_SECTION_PLANE = 0x60513D7A,
};
