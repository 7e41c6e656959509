// The names of the collections of styles.
#pragma once

#include <cstdint>

enum KYxStyleMessage : uint32_t
{
    MSG_KY_MARKING_STYLES = 0xE0280F21,
};
