// What the selections of models, and the changes of their values, are called.
#pragma once

#include <cstdint>

enum QVxSelectionMessage : uint32_t
{
    MSG_QV_FACE = 0x604B3F01,
    MSG_QV_FACE_POINT = 0x604B3F02,
    MSG_QV_EDGE = 0x604B3F03,
    MSG_QV_EDGE_MIDPOINT = 0x604B3F04,
    MSG_QV_EDGE_POINT = 0x604B3F05,
    MSG_QV_VERTEX = 0x604B3F06,
    MSG_QV_LOOP = 0x604B3F07,
    MSG_QV_BODY = 0x604B3F08,
    MSG_QV_FEATURE = 0x604B3F09,
    MSG_QV_SILHOUETTE = 0x604B3F0A,

    MSG_QV_DIMENSION_FORMAT = 0x604B3F10,
    MSG_QV_TOLERANCE = 0x604B3F11,
    MSG_QV_NO_PARAMETER = 0x604B3F12,
};
