// Texts that other modules show through this library.
#pragma once

#include <cstdint>

enum : uint32_t
{
    MSG_VIEW_IS_INCOMPLETE = 0x60519311,
    MSG_VIEW_IS_COMPLETE = 0x60519312,

    MSG_MODEL_ANALYSIS = 0x60512B02,
    MSG_LINK_IN_USE = 0x6051418F,
    MSG_LINKED_TWICE = 0x60514190,
};
