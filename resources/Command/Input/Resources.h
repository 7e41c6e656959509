// What is called that commands put into the scene.
#pragma once

#include "Windows/Types.h"

enum : UINT {
    MSG_INPUT_HANDLE = 0x60514160,
};
