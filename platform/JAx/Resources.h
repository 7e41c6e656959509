// Messages of the utility library.
#pragma once

#include <cstdint>

enum JAxMessageId : uint32_t
{
    MSG_JAX_NO_PREFERENCE = 0xE0010F01,
    MSG_JAX_PREFERENCE_NOT_WRITTEN = 0xE0010F02,
    MSG_JAX_NO_PROGRAM = 0xE0010F03,
};
