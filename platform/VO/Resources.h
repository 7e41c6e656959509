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

    MSG_VO_TOP_RIGHT = 0x60031C00, // corners of the view, as the preferences count them
    MSG_VO_BOTTOM_RIGHT,
    MSG_VO_BOTTOM_LEFT,
    MSG_VO_TOP_LEFT,
    MSG_VO_SMALL,
    MSG_VO_NORMAL,
    MSG_VO_LARGE,
};
