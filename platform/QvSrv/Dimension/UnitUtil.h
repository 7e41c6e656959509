// Values as texts that read back as the same value; lengths in inches and feet.
#pragma once

#include "WyKernel/UnitContext.h"

class QVxUnitUtil
{
public:
    // With the document's precision, and more digits only where the text would differ by more than the resolution.
    static std::wstring WriteExactly(KYxUnitContext units, double value, const KYxUnitComplex& unit, double resolution,
                                     bool withoutUnit = false);

    static bool IsImperialUnit(const KYxUnitComplex& unit); // of length
    static bool IsImperialCurrentUnitSystem(const KYxUnitContext& units);

    // The length, given as it is inside, written in the way that is wanted. The text reads back as the same length, so
    // what is no fraction of 128ths keeps its decimals.
    static std::wstring ConvertValueFormat(const KYxUnitContext& units, double value,
                                           KYxUnit::EnglishLengthDisplay display);
};
