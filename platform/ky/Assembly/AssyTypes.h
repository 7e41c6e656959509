// How components of an assembly can be held: the numbers are those of commands and dialogs.
#pragma once

#include <cstdint>

struct KYxAssyTypes
{
    enum KYxAssyConstrType : uint32_t
    {
        Mate = 1, // flush too: what differs is the solution
        Flush = 2,
        Angle = 3,
        Tangent = 4,
        Insert = 5,
        RotationRotation = 6,
        RotationTranslation = 7,
        TranslationTranslation = 8,
        Transitional = 9,
        CoordinateSystem = 13,
        Symmetry = 20,
    };

    // Whether its value can have a minimum and a maximum. That of a motion is a ratio.
    static bool IsLimitable(KYxAssyConstrType type) { return type >= Mate && type <= Insert; }
};
