// How a dimension style writes a size with its tolerance, in dimensions and in notes: in decimals, in fractions or in
// degrees with minutes and seconds, and behind it in a second unit.
#pragma once

#include "Ze/ToleranceText.h"

struct ZExDimensionStyleData;
struct KYxUnitDisplaySettings;

// As its list offers it: decimals, halvings, or parts of a degree.
struct ZExPrecision
{
    int number = 0;
    // Chosen as halvings. Decimals don't say how fine a fraction has to be: it is to be as true as they are.
    bool isFraction = false;

    // In halvings; −1: no fraction is as true as these decimals.
    int GetFraction(double value, double unit) const;

    // How fine fractions of inches are doesn't say how fine the part's millimetres are to be.
    ZExPrecision InOtherUnit() const;
};

struct ZExSize
{
    double value = 0; // as inside
    double unit = 1;  // in which it is written
    bool isAngle = false;
    ZExTolerance tolerance{};
    ZExPrecision precision{};
    int tolerancePrecision = 0; // finer where the tolerance needs it
    ZExPrecision alternatePrecision{};
    int alternateTolerancePrecision = 0;
};

// The settings say which zeros are written. Without a stack everything stands in one line.
std::wstring ZExWriteSize(const ZExSize& size, const ZExDimensionStyleData& style,
                          const KYxUnitDisplaySettings& settings, const ZExToleranceText::Stack& stack = {});
