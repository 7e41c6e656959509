// The names of analyses, and messages of changes to them.
#pragma once

#include <cstdint>

enum : uint32_t
{
    MSG_QV_ZEBRA = 0x604B4340, // and a number: the name of a new one
    MSG_QV_DRAFT = 0x604B4341,
    MSG_QV_CURVATURE = 0x604B4342,
    MSG_QV_GAUSSIAN = 0x604B4343,
    MSG_QV_CROSS_SECTION = 0x604B4344,
    MSG_QV_STORE_ANALYSIS = 0x604B4345,
    MSG_QV_COPY_ANALYSIS = 0x604B4346,
    MSG_QV_ACTIVATE_ANALYSIS = 0x604B4347,
    MSG_QV_SHOW_ANALYSES = 0x604B4348,
    MSG_QV_DELETE_ANALYSIS = 0x604B4349,
    MSG_QV_READ_ANALYSIS = 0x604B434A,
    MSG_QV_NO_ANALYSIS = 0xE04B434B,
};
