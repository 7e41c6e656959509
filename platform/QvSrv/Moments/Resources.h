// Messages of sections.
#pragma once

#include <cstdint>

enum : uint32_t
{
    MSG_QV_MEASURE_SECTION = 0x604B3FF8,
    MSG_QV_NO_SECTION = 0x604B3FF9,
};
