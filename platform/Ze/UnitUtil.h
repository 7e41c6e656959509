// The units in which a drawing standard writes lengths.
#pragma once

#include <string>

class ZExUnitUtil
{
public:
    enum ELengthUnit : int
    {
        Centimeter,
        Millimeter,
        Meter,
        Inch,
        Foot,
        Yard,
        Mile,
        Micron,
        Kilometer,
    };

    static std::wstring GetUnitString(ELengthUnit unit); // as a person reads it
};
