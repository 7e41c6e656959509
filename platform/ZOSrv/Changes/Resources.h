// Messages about who owns a component.
#pragma once

#include <cstdint>

enum : uint32_t
{
    MSG_ZO_NO_OWNED_COMPONENT = 0x604B7E01,
    MSG_ZO_STANDS_ELSEWHERE = 0x604B7E02,
    MSG_ZO_STANDS_ONLY_THERE = 0x604B7E03,
};
