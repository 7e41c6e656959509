/*
 * Hands out small numbers by which developers can refer to objects, and writes a transform as rows
 * of text. GetAddress and IsAddressOf share one table, from which neither removes anything.
 */
#include "VOData/SceneNodeUtil.h"

#include "Windows/Text/Format.h"

#include <cwchar>
#include <unordered_map>

static std::unordered_map<uint64_t, uint32_t>& TheAddresses() // by the objects' serial numbers
{
    static std::unordered_map<uint64_t, uint32_t> addresses;
    return addresses;
}

uint32_t VOxSceneNodeUtil::GetAddress(const TQuIDed& object)
{
    auto& addresses = TheAddresses();
    // The size is read before the insertion, so the first object gets 1 and the third 3; one
    // already in the table keeps its number.
    return addresses.try_emplace(TQuRef<const TQuIDed>(&object).GetSerial(), uint32_t(addresses.size() + 1))
        .first->second;
}

bool VOxSceneNodeUtil::IsAddressOf(const TQuIDed& object, const std::wstring& text)
{
    wchar_t* end = nullptr;
    const unsigned long long number = std::wcstoull(text.c_str(), &end, 16);
    const auto found = TheAddresses().find(TQuRef<const TQuIDed>(&object).GetSerial());
    // The text 1A matches the object numbered 26, while 1G fails because the parse stops before
    // its end. Asking gives out no number.
    return !text.empty() && !*end && found != TheAddresses().end() && found->second == number;
}

void VOxSceneNodeUtil::AddToDump(const PkGeMatrix3d& place, std::vector<std::pair<std::wstring, std::wstring>>& values)
{
    for (int row = 0; row < 3; ++row)
        values.emplace_back(row ? L".." : L"Transform", FormatText(L"%f, %f, %f, %f", {place(row, 0), place(row, 1),
                                                                                       place(row, 2), place(row, 3)}));
}
