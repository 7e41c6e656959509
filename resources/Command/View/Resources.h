// What all commands that move the camera have in common.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    ID_PAN = 24747,
    ID_ROTATE = 24777,
    ID_ZOOM = 24870,
    ID_VIEW_BEGIN_INTERACTIVE = 24824, // the user starts to move the camera; goes to the running command
    ID_VIEW_END_INTERACTIVE = 24825,

    IDC_ZOOM_REVERSED = 9863,
    IDC_PAN = 9868,
    IDC_ROTATE_FREELY = 9869,
    IDC_ZOOM = 9874,

    MSG_PAN = 0x605002F4,
    MSG_ROTATE = 0x605002F5,
    MSG_ZOOM = 0x605002F6,
};
