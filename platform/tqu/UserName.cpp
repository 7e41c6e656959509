#include "tqu/UserName.h"

#include <algorithm>

bool TQu::IsSuitableUserName(std::wstring_view name)
{
    constexpr std::wstring_view kForbidden = L"\\/:*?\"<>|";
    return !name.empty() && name.front() != L' ' && name.back() != L' ' &&
           std::ranges::none_of(name, [&](wchar_t c) { return c < L' ' || kForbidden.find(c) != kForbidden.npos; });
}
