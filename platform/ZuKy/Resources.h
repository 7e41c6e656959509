// The names of the collections of sheet-metal styles, and what can be wrong with their values.
#pragma once

#include <cstdint>

enum ZUxMessage : uint32_t
{
    MSG_ZU_RULES = 0xE0280F01,
    MSG_ZU_UNFOLD_RULES,
    MSG_ZU_BROKEN_VALUE,
    MSG_ZU_BROKEN_BEND_TABLE,
    MSG_ZU_CANNOT_WRITE_BEND_TABLE,
};
