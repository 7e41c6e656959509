/*
 * Reads a decimal number and ignores what follows it: "12 mm" gives 12.
 */
#include "JAxShared/Convertor.h"

#include <cwchar>

uint32_t JAxConvertor::AsUint32(const std::wstring& text)
{
    return static_cast<uint32_t>(std::wcstoul(text.c_str(), nullptr, 10));
}
