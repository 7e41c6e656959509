// Names of the folders of the model browser.
#pragma once

#include <cstdint>

enum : uint32_t
{
    MSG_QV_ORIGIN_FOLDER = 0x604B6F01,
    MSG_QV_BODIES_FOLDER = 0x604B6F02,
    MSG_QV_END_OF_PART = 0x604B6F03,
    MSG_QV_END_OF_ASSEMBLY = 0x604B6F04,
};
