// What the prompts say.
#pragma once

#include <cstdint>

enum : uint32_t
{
    MSG_COLOR_WRONG = 0x60514197,
};
