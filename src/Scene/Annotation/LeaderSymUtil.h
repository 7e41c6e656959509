// The user's preference for how leaders of symbols are drawn.
#pragma once

#include <cstdint>

class QVx3daLeaderSymUtil
{
public:
    enum ESymbolType : uint32_t; // one or more bits, that each kind of symbol says itself

    // Whether the leader has one segment, without a landing line.
    static bool ReadLeaderSingleSegment(ESymbolType type);
    static void WriteLeaderSingleSegment(bool on, ESymbolType type);
};
