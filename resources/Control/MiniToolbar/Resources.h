// Messages of the mini-toolbars.
#pragma once

#include "Windows/Types.h"

enum : UINT {
    MSG_MTB_FADE = 0x60513EB5,
    MSG_MTB_MEASURE = 0x60513EB6,
    MSG_MTB_PIN = 0x60513EB7,
};
