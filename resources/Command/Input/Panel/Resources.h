// What previews tell the user.
#pragma once

#include <cstdint>

enum : uint32_t
{
    MSG_PREVIEW_NO_DOCUMENT = 0x200402F1,
};
