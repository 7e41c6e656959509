// What drafting standards say of styles, and how they write lengths.
#pragma once

#include "Ze/StandardStyle.h"

class ZExStyleUtil
{
public:
    static bool IsOnlyReferencedByStandard(const ZOxStyle& style); // standards offer it, and nothing uses it

    // With the name of the standard's unit. Without a standard it is millimetres.
    static std::wstring DoubleToUIText(double length, const TQuRef<ZExStandardStyle>& standard);
    static std::vector<std::wstring> ConvertTextHeights(const std::vector<double>& heights,
                                                        const TQuRef<ZExStandardStyle>& standard);
};
