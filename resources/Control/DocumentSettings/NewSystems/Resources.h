// What new coordinate systems are like.
#pragma once

#include "Windows/Types.h"

// Ids of a dialog's controls and, below, of texts for the three planes. The planes form no range:
// 4239, between XZ and YZ, is the Y axis.
enum : UINT
{
    IDD_UCS_SETTINGS = 2812,
    IDC_UCS_PREFIX = 4233,
    IDC_UCS_DEFAULT_PLANE = 4232,
    IDC_UCS_TRIAD = 4235,
    IDC_UCS_POINT = 4234,
    IDC_UCS_XY_PLANE = 4237,
    IDC_UCS_XZ_PLANE = 4238,
    IDC_UCS_YZ_PLANE = 4240,
    IDC_UCS_X_AXIS = 4236,
    IDC_UCS_Y_AXIS = 4239,
    IDC_UCS_Z_AXIS = 4241,
};

enum : uint32_t
{
    MSG_UCS_XY_PLANE = 0x60513F2B,
    MSG_UCS_XZ_PLANE = 0x60513F2C,
    MSG_UCS_YZ_PLANE = 0x60513F2D,
};
