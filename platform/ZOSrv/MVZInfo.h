// Which ways of working the user takes: marks that the application reports if the user agrees to it.
#pragma once

#include <cstdint>

class WAxMVZInfo
{
public:
    enum EFlags : uint32_t
    {
        Ok = 32,
        Apply = 64,
        DraggedAway = 128, // a triad, along an axis
        DraggedAround = 256,
        DraggedFreely = 512,
        TypedDistance = 1024,
        TypedAngle = 2048,
        RecentValue = 4096,
        Measure = 8192,
        ShowDimensions = 16384,
        NewParameter = 1048576,
    };

    static void Set(uint32_t flags) { s_flags |= flags; }

    // --- For other modules
    static uint32_t Take(); // what was marked since the last time

private:
    static uint32_t s_flags;
};
