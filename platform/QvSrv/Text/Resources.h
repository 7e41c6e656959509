// Messages of changes to texts.
#pragma once

#include <cstdint>

enum : uint32_t
{
    MSG_QV_EDIT_NOTE = 0x604B3FD0,
    MSG_QV_BROKEN_TEXT = 0x604B3FD1,
};
