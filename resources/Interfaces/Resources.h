// Texts that other modules show through this library.
#pragma once

#include <cstdint>

enum : uint32_t
{
    MSG_VIEW_IS_INCOMPLETE = 0x60519311,
    MSG_VIEW_IS_COMPLETE = 0x60519312,
};
