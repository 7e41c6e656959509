// Messages of changing a document's hatch patterns and line types.
#pragma once

#include <cstdint>

enum : uint32_t
{
    MSG_QV_HATCH_PATTERN = 0x604B3F40,
    MSG_QV_LOAD_HATCH_PATTERNS = 0x604B3F41,
    MSG_QV_OFFERED_HATCH_PATTERNS = 0x604B3F42,
    MSG_QV_LINE_TYPE = 0x604B3F43,
    MSG_QV_LOAD_LINE_TYPES = 0x604B3F44,
    MSG_QV_FIXED_LINE_TYPE = 0x604B3F45,
};
