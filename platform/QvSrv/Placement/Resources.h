// Messages about feature templates.
#pragma once

#include <cstdint>

// Message numbers for template requests and their failures, consecutive except for the top bit.
enum : uint32_t
{
    MSG_QV_PLACE_TEMPLATE = 0x604B7F50,
    MSG_QV_EDIT_TEMPLATE = 0x604B7F51,
    MSG_QV_NO_TEMPLATE = 0xE04B7F52,
    MSG_QV_TEMPLATE_IS_OPEN = 0xE04B7F53,
    MSG_QV_NO_CENTER_POINTS = 0xE04B7F54,
    MSG_QV_NO_TEMPLATE_SIZE = 0xE04B7F55,
};
