// Messages of the releases that a document is marked with.
#pragma once

#include <cstdint>

enum : uint32_t
{
    MSG_ZO_SET_VERSION = 0x60031A00,
    MSG_ZO_UNKNOWN_VERSION = 0xE0031A01,
};
