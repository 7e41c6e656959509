// Messages of annotations.
#pragma once

#include <cstdint>

// Unscoped, so that the codes pass as plain numbers.
enum : uint32_t
{
    MSG_ZE_NO_SUCH_ANNOTATION = 0x604B8E00,
    MSG_ZE_ANNOTATION_IS_LOOSE = 0x604B8E01,
};
