// Messages of changing the values of models.
#pragma once

#include <cstdint>

enum : uint32_t
{
    MSG_QV_DIMENSION_FORMAT = 0x604B3F10,
    MSG_QV_TOLERANCE = 0x604B3F11,
    MSG_QV_NO_PARAMETER = 0x604B3F12,
    MSG_QV_EDIT_DIMENSION = 0x604B3F23,
    MSG_QV_UPDATE = 0x604B3F24,
    MSG_QV_MOVE_DIMENSION = 0x604B3FA0,
    MSG_QV_NO_DIMENSION = 0x604B3FA1,
};
