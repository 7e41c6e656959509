// Names of the changes of welds.
#pragma once

#include <cstdint>

enum : uint32_t
{
    MSG_QV_FILLET_WELD = 0x604B5F21,
    MSG_QV_GROOVE_WELD = 0x604B5F22,
    MSG_QV_COSMETIC_WELD = 0x604B5F23,
    MSG_QV_EDIT_WELD = 0x604B5F24,
    MSG_QV_WELDING_SYMBOL = 0x604B5F25,
};
