// Messages of parts and their features.
#pragma once

#include <cstdint>

// Numbers the messages consecutively from 0xE0140F01 to 0xE0140F08, each value written out so that
// a new entry shifts none.
enum KYxFeatureMessage : uint32_t
{
    MSG_KY_NO_SUCH_SHAPE = 0xE0140F01,
    MSG_KY_NOTHING_LEFT = 0xE0140F02,
    MSG_KY_NO_TARGET_BODY = 0xE0140F03,
    MSG_KY_DIMENSION_COUNT = 0xE0140F04,
    MSG_KY_NO_WORK_FEATURE = 0xE0140F05,
    MSG_KY_FOREIGN_GEOMETRY = 0xE0140F06,
    MSG_KY_NOT_SOLID = 0xE0140F07,
    MSG_KY_OF_ORIGIN = 0xE0140F08,
};
