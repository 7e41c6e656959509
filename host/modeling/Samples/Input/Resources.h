// The dialog that asks for a direction, and the prompts for an origin.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    IDD_DIRECTION = 20091,
    IDC_DIRECTION_BUTTON = 20092,

    MSG_PICK_ORIGIN = 0xE00F0161,
    MSG_MOVE_ORIGIN = 0xE00F0162,
};
