// How lines are drawn: pattern, width in pixels, colour.
#pragma once

struct JOxLineStyle
{
    enum ELinePattern : int
    {
        kNoPattern = 0,
        kSolid = 1,
        kDashed = 2,
        kShortDashed = 3,
        kDotted = 4,
        kDashDotted = 5,
        kDashDoubleDotted = 6,
        kLongDashed = 7,
    };

    ELinePattern pattern = kSolid;
    float width = 1;
    bool isHandDrawn = false; // by a hand that isn't quite steady

    bool operator==(const JOxLineStyle&) const = default;
};
