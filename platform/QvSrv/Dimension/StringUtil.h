// Texts of values.
#pragma once

#include <string>

class QVxStringUtil
{
public:
    static std::wstring PrecisionString(int places) // "0", "0.0", "0.00", …
    {
        return places > 0 ? L"0." + std::wstring(places, L'0') : L"0";
    }
};
