// Messages of measuring.
#pragma once

#include <cstdint>

// Unscoped, so the identifiers pass as uint32_t without a cast.
enum : uint32_t
{
    MSG_QV_MEASURE = 0x604B3FF0,
    MSG_QV_NOT_MEASURED = 0x604B3FF1,
    MSG_QV_NOT_LOADED = 0x604B3FF2,
};
