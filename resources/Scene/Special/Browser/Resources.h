// What is called of the things that only the model browser shows.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    MSG_STOP_NODE = 0x6051417D,
    MSG_USER_FOLDER = 0x6051417E,
    MSG_ORIGIN_FOLDER = 0x60514181,
    MSG_DESIGN_VIEWS = 0x60514182,
    MSG_DESIGN_VIEW = 0x60514183,
    MSG_MODEL_STATES = 0x605141E1,
    MSG_MODEL_STATE = 0x605141E2,
    MSG_REPRESENTATIONS = 0x60513B07,
    MSG_REFERENCE_FEATURE = 0x6051415A,
};
