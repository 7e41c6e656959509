// How a dimension style writes a size with its tolerance, in dimensions and in notes: in decimals, in fractions or in
// degrees with minutes and seconds, and behind it in a second unit.
#pragma once

#include "Ze/ToleranceText.h"

struct ZExDimensionStyleData;
struct KYxUnitDisplaySettings;

struct ZExSize
{
    double value = 0; // as inside
    double unit = 1;  // in which it is written
    bool isAngle = false;
    ZExTolerance tolerance{};
    // As the lists offer them: decimals, halvings, or parts of a degree.
    int precision = 0, tolerancePrecision = 0, alternatePrecision = 0, alternateTolerancePrecision = 0;
};

// The settings say which zeros are written. Without a stack everything stands in one line.
std::wstring ZExWriteSize(const ZExSize& size, const ZExDimensionStyleData& style,
                          const KYxUnitDisplaySettings& settings, const ZExToleranceText::Stack& stack = {});
