// Work planes, axes and points in the scene: what filters call them, and how they are dragged.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    IDC_MOVE_WORK_PLANE = 4120,
    IDC_STRETCH = 4196,

    MSG_STRETCH = 0x60513EE3,

    MSG_CENTER_OF_GRAVITY = 0x6051417F,
    MSG_CENTER_LABEL = 0x60513DFC, // its coordinates follow

    MSG_WORK_PLANES = 0x60513C47,
    MSG_CENTER_POINTS = 0x60513C48,
    MSG_WORK_POINTS = 0x60513CA6,
    MSG_SINGLE_WORK_POINT = 0x60513C4C,
};
