// Messages of changes to annotations.
#pragma once

#include <cstdint>

// Numbers the annotation messages in sequence; a request passes one to its base class.
enum : uint32_t
{
    MSG_QV_ADD_ANNOTATION = 0x604B8E10,
    MSG_QV_CHANGE_ANNOTATION = 0x604B8E11,
    MSG_QV_BROKEN_ANNOTATION = 0x604B8E12,
    MSG_QV_MOVE_ANNOTATION = 0x604B8E13,
    MSG_QV_COMPOSE_ANNOTATIONS = 0x604B8E14,
};
