// Messages of making and changing work features.
#pragma once

#include <cstdint>

// Each number is written out, so a message can be added or moved without changing the value of the
// others.
enum : uint32_t
{
    MSG_QV_RESIZE_WORK_PLANE = 0x604B3F13,
    MSG_QV_RESIZE_WORK_AXIS = 0x604B3F14,
    MSG_QV_OTHER_COMPONENT = 0x604B3F21,
    MSG_QV_FLIP = 0x604B3F22,
    MSG_QV_NO_PLANE_VALUE = 0x604B3F25,
    MSG_QV_OBJECT_VISIBILITY = 0x604B3F50,
    MSG_QV_NO_MODEL = 0x604B3F51,
    MSG_QV_MAKE_UCS = 0x604B3F52,
};
