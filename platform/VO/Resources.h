// The dialogs of the navigation tools.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    IDD_VIEW_CUBE = 380,
    IDC_VIEW_CUBE_CORNER,
    IDC_VIEW_CUBE_SIZE,
    IDD_STEERING_WHEEL = 384,
    IDC_STEERING_WHEEL_IN_ALL_VIEWS,
};
