// Sizes and plain numbers in the texts of dialogs that print.
#pragma once

#include <string>
#include <string_view>

class QVxStrUtils
{
public:
    // With that many decimals, zeros too. What would look like 0 has more of them.
    static std::wstring FormatDouble2String(double value, int decimals);
    static double FormatString2Double(std::wstring_view text); // with a point or a comma; 0 when it is no number

    static std::wstring ExtractUnitString(std::wstring_view text); // "mm" of "20 mm"; empty without one
    static std::wstring ConvertDoubleCM2DocUnitStr(double centimetres, std::wstring_view unit, int decimals);
};
