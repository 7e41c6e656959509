// Messages of changes to how a view shows the model.
#pragma once

#include <cstdint>

enum : uint32_t
{
    MSG_VIEW_PROPERTIES = 0x60500161,
    MSG_VISUAL_STYLE_SETTINGS = 0x604B2983,
    MSG_VIEW_PROPERTIES_NOT_SET = 0xE00500CC,
};
