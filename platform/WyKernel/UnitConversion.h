// Values between what is shown in a unit and what is inside. Temperatures count from a zero of their own: 20 degC are
// 293.15 K. Within a larger unit, such as W/degC, only differences count.
#pragma once

#include "WyKernel/Unit.h"

namespace KYxUnitConversion {

double ZeroOf(const KYxUnitComplex& unit); // what 0 of it is inside

inline double ToInternal(const KYxUnitComplex& unit, double value)
{
    return value * unit.InternalFactor() + ZeroOf(unit);
}

inline double FromInternal(const KYxUnitComplex& unit, double value)
{
    return (value - ZeroOf(unit)) / unit.InternalFactor();
}

} // namespace KYxUnitConversion
