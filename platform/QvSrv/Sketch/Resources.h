// Messages of changes to what sketches hold.
#pragma once

#include <cstdint>

enum : uint32_t
{
    MSG_QV_EDIT_HANDLE = 0x604B3F98,
};
