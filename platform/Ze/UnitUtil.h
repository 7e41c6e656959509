// The units in which a drawing standard writes lengths, and those of the fields in dialogs.
#pragma once

#include "WyKernel/UnitManager.h"

#include <optional>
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
    friend constexpr ELengthUnit TQuLast(ELengthUnit) { return Kilometer; }

    static std::wstring GetUnitString(ELengthUnit unit); // as a person reads it
    static KYxUnitPtr GetTransientDefaultLengthUnit(ELengthUnit unit);
};

// Fields show lengths in the unit of the active drawing's standard; models have units of their own.
class ZExUIUnitUtil
{
public:
    static ZExUnitUtil::ELengthUnit GetUIDisplayUnits();
    static std::optional<KYxUnitDisplaySettings> GetUIDisplaySettings(); // none without a document
};
