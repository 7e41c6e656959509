// What the library's own change requests are called, and why they fail.
#pragma once

#include <cstdint>

enum : uint32_t
{
    MSG_SET_HOME_VIEW = 0x604B29D0,
    MSG_SET_FRONT_VIEW = 0x604B29D1,
    MSG_SET_TOP_VIEW = 0x604B29D2,
    MSG_RESET_FRONT_VIEW = 0x604B29D3,
    MSG_GROUND_PLANE_SETTINGS = 0x604B29D5,
    MSG_GROUND_PLANE_SHOW = 0x604B29D6,
};
