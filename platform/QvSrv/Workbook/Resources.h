// Messages of reading workbooks.
#pragma once

#include <cstdint>

enum : uint32_t
{
    MSG_QV_CELL_WITHOUT_VALUE = 0x604B3E27,
};
