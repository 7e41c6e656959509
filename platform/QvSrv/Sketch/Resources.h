// Messages of changes to what sketches hold.
#pragma once

#include <cstdint>

enum : uint32_t
{
    MSG_QV_EDIT_HANDLE = 0x604B3F98,
    MSG_QV_PASTE = 0x604B3F99,
    MSG_QV_NO_SKETCH_FOR_BLOCKS = 0x604B3F9A,
    MSG_QV_SKETCH_SETTINGS = 0x604B3F9B,
    MSG_QV_NAME_TAKEN = 0x604B3F9C,
};
