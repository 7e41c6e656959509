// Conversions between texts and values.
#pragma once

#include <cstdint>
#include <string>

class JAxConvertor
{
public:
    static uint32_t AsUint32(const std::wstring& text); // the number that the text begins with; 0 when there is none
};
