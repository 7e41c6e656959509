/*
 * Accepts a text only if the whole of it is one finite decimal number.
 */
#include "Pravik/EditCtrl.h"

#include <cmath>
#include <cwchar>

bool QVxEditCtrl::ParseString(const CString& text)
{
    constexpr wchar_t kDigits[] = L"0123456789.+-eE"; // neither "inf" nor hexadecimal numbers
    wchar_t* end = nullptr;
    const double value = std::wcstod(text.c_str(), &end);
    // The text "1e999" is refused because it overflows to infinity, and " 5" for the space, which
    // wcstod skips.
    return !text.empty() && *end == 0 && std::isfinite(value) && text.find_first_not_of(kDigits) == text.npos;
}
