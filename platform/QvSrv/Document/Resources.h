// Messages of changes to whole objects.
#pragma once

#include <cstdint>

enum : uint32_t
{
    MSG_QV_DELETE = 0x604B3F30,
    MSG_QV_NO_WORK_FEATURE = 0x604B3F20,
    MSG_QV_RENAME = 0x604B3F90,
    MSG_QV_RESIZE_TEXT = 0x604B3F91,
    MSG_QV_OBJECT_GONE = 0x604B3F92,
    MSG_QV_ROLL_BACK = 0x604B3F93,
    MSG_QV_NOT_THERE = 0xE04B29D4, // the answer of whoever has nothing to work on
};
