// Messages of changes to sketches.
#pragma once

#include <cstdint>

enum : uint32_t
{
    MSG_QV_DELETE_CONSTRAINT = 0x604B4010,
    MSG_QV_BREAK_LINK = 0x604B4011,
    MSG_QV_CLOSE_BAR = 0x604B4012,
    MSG_QV_NO_CONSTRAINT = 0x604B4013,
    MSG_QV_NO_GEOMETRY = 0x604B4014,
};
