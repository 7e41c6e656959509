// What the requests for debug geometry are called, and why they fail.
#pragma once

#include <cstdint>

enum : uint32_t
{
    MSG_QV_ADD_DEBUG_GEOMETRY = 0x604B4160,
    MSG_QV_DELETE_DEBUG_GEOMETRY = 0x604B4161,
    MSG_QV_NOT_DEBUG_GEOMETRY = 0x604B4162,
    MSG_QV_NO_SUCH_DEBUG_GEOMETRY = 0x604B4163,
};
