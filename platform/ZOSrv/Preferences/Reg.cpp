/*
 * Each key has its own preference group below MRU, with one list for each name. A write reads the
 * list, changes it and stores it whole.
 */
#include "ZOSrv/Preferences/Reg.h"

#include "ZOSrv/Preferences/Preferences.h"

namespace {

constexpr size_t kMaxRecent = 20;

class RecentValues : public ZOxPreferenceGroup
{
public:
    explicit RecentValues(std::wstring_view key) : ZOxPreferenceGroup(L"MRU\\" + std::wstring(key)) {}
    using ZOxPreferenceGroup::GetTexts;
    using ZOxPreferenceGroup::SetTexts;
};

} // namespace

void ZOxReg::SetMRU(std::wstring_view key, std::wstring_view name, std::wstring_view value)
{
    RecentValues recent(key);
    std::vector<std::wstring> values = recent.GetTexts(name);
    // Erased first, so a known value only moves: b set in [a, b, c] gives [b, a, c].
    std::erase(values, value);
    values.insert(values.begin(), std::wstring(value));
    // Without the min, a short list would be filled up with empty texts.
    values.resize(std::min(values.size(), kMaxRecent));
    recent.SetTexts(name, std::move(values));
}

std::vector<std::wstring> ZOxReg::GetMRUs(std::wstring_view key, std::wstring_view name)
{
    return RecentValues(key).GetTexts(name);
}
