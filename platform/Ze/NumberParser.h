// Reads what people type for sizes and scales.
#pragma once

#include <string>
#include <string_view>

class ZExNumberParser
{
public:
    // "2.5 mm" is 2.5 and "mm", "1 1/2 in" is 1.5 and "in". False, with nothing changed, when the text doesn't begin
    // with a number. A decimal comma is read like a point.
    static bool ExtractNumberFromString(std::wstring_view text, double& number, std::wstring& rest);
};

class ZExScaleUtil
{
public:
    // "3:8", "3/8", "0.375": how large something is drawn. False, with nothing changed, for everything else.
    static bool ScaleStringToDouble(std::wstring_view text, double& scale);
};
