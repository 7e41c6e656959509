// On which side of its place a group of glyphs lies.
#pragma once

struct WAxGlyphTypes
{
    enum ECompassDirection : int
    {
        NoDirection = 0,
        RightBelow = 2,
        RightAbove = 4,
        LeftUnder = 6,
        LeftBelow = 8,
        LeftMiddle = 9,
        RightMiddle = 10,
        LeftRow = 11,
        Right = 12,
    };
};
