// The texts of panels.
#pragma once

#include <cstdint>

enum JEVxMessage : uint32_t
{
    MSG_PANEL_CLEAR_SELECTION = 0xE0260F01,
    MSG_PANEL_ALL_KINDS,
    MSG_PANEL_SELECT_ONE,
    MSG_PANEL_SELECT_SEVERAL,
};
