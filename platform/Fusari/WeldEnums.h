// How welds are described, by the numbers that files and dialogs hold.
#pragma once

struct KYxWeldContourEnum
{
    enum KYxWeldContourEnumValue : int
    {
        Blank = 0,
        Flat = 1,
        Concave = 2,
        Convex = 3,
    };
    friend constexpr KYxWeldContourEnumValue TQuLast(KYxWeldContourEnumValue) { return Convex; }
};

struct KYxStandardTypeEnum
{
    enum EStandardType : int // in the order of their names, but for the youngest
    {
        Ansi = 0,
        Bsi = 1,
        Din = 2,
        Gb = 3,
        Iso = 4,
        Jis = 5,
        Gost = 6,
    };
};
