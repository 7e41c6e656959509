// Names of the folders and filters of the model browser.
#pragma once

#include <cstdint>

enum : uint32_t
{
    MSG_QV_ORIGIN_FOLDER = 0x604B6F01,
    MSG_QV_BODIES_FOLDER = 0x604B6F02,
    MSG_QV_END_OF_PART = 0x604B6F03,
    MSG_QV_END_OF_ASSEMBLY = 0x604B6F04,
    MSG_QV_MODEL_STATES_FOLDER = 0x604B6F05,
    MSG_QV_REPRESENTATIONS_FOLDER = 0x604B6F06,
    MSG_QV_DESIGN_VIEWS_FOLDER = 0x604B6F07,
    MSG_QV_BLOCKS_FOLDER = 0x604B6F08,

    // Filters of the browser. Other modules know them by these numbers.
    MSG_QV_FILTER_WORK_FEATURES = 0x604B2BC8,
    MSG_QV_FILTER_COORDINATE_SYSTEMS = 0x604B2C03,
};
