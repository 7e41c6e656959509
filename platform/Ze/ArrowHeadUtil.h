// The arrowheads of leaders and dimensions: their names and pictures.
#pragma once

#include "Windows/Types.h"

#include <string>

class ZExArrowHeadUtil
{
public:
    enum ArrowType : uint32_t
    {
        Filled,
        Closed,
        Open,
        RightAngle,
        Slash,
        FilledPair, // not offered in lists
        OpenPair,   // not offered in lists
        Dot,
        SmallDot,
        Circle,
        SmallCircle,
        FilledSquare,
        UserDefined, // not offered in lists
        Square,
        FilledTriangle,
        Triangle,
        Wave, // only where a leader ends on a line
        Integral,
        ByStandard, // not offered in lists
        None,
        Narrow,
        NarrowOpen,
        Wide,
        WideOpen,
        HalfFilled,
        Count,
    };
    friend constexpr ArrowType TQuLast(ArrowType) { return HalfFilled; }

    static UINT GetArrowId(ArrowType type); // of the string with its name
    static UINT GetBitmap(ArrowType type);  // of its picture, 32 × 16, in the resources of facility 44
    static bool HasHeight(ArrowType type);  // otherwise only its length can be chosen
};

class ZExResourceUtil
{
public:
    static std::wstring LoadStringW(UINT id, HMODULE module = nullptr); // without a module, those of drawing standards
};
