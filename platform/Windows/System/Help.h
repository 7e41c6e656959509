// What help buttons send to their dialog.
#pragma once

#include "Windows/Types.h"

constexpr UINT WM_KEYF1 = 0x004D; // asks for help, as the key does
