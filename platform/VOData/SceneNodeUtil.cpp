#include "VOData/SceneNodeUtil.h"

#include "Windows/Format.h"

#include <unordered_map>

uint32_t VOxSceneNodeUtil::GetAddress(const TQuIDed& object)
{
    static std::unordered_map<uint64_t, uint32_t> addresses; // by the objects' serial numbers
    return addresses.try_emplace(TQuRef<const TQuIDed>(&object).GetSerial(), uint32_t(addresses.size() + 1))
        .first->second;
}

void VOxSceneNodeUtil::AddToDump(const PkGeMatrix3d& place, std::vector<std::pair<std::wstring, std::wstring>>& values)
{
    for (int row = 0; row < 3; ++row)
        values.emplace_back(row ? L".." : L"Transform", FormatText(L"%f, %f, %f, %f", {place(row, 0), place(row, 1),
                                                                                       place(row, 2), place(row, 3)}));
}
