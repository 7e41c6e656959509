#include "VOData/SceneNodeUtil.h"

#include "Windows/Format.h"

#include <unordered_map>

static std::unordered_map<uint64_t, uint32_t>& GivenAddresses() // by the objects' serial numbers
{
    static std::unordered_map<uint64_t, uint32_t> addresses;
    return addresses;
}

uint32_t VOxSceneNodeUtil::GetAddress(const TQuIDed& object)
{
    std::unordered_map<uint64_t, uint32_t>& addresses = GivenAddresses();
    return addresses.try_emplace(TQuRef<const TQuIDed>(&object).GetSerial(), uint32_t(addresses.size() + 1))
        .first->second;
}

bool VOxSceneNodeUtil::IsAt(const TQuIDed& object, uint64_t address)
{
    const auto found = GivenAddresses().find(TQuRef<const TQuIDed>(&object).GetSerial());
    return found != GivenAddresses().end() && found->second == address;
}

void VOxSceneNodeUtil::AddToDump(const PkGeMatrix3d& place, std::vector<std::pair<std::wstring, std::wstring>>& values)
{
    for (int row = 0; row < 3; ++row)
        values.emplace_back(row ? L".." : L"Transform", FormatText(L"%f, %f, %f, %f", {place(row, 0), place(row, 1),
                                                                                       place(row, 2), place(row, 3)}));
}
