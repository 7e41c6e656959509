/*
 * Judges from the stored neighbours of a record whether its number can be roman; a number without
 * a record gives false.
 */
#include "Control/MTextEditor/RTFNumberingParseResult.h"

#include <algorithm>

namespace {

bool IsRoman(const CRTFNumberingParseResult::Record& record)
{
    return record.kind == NumberingKind::LowerRoman || record.kind == NumberingKind::UpperRoman;
}

} // namespace

const CRTFNumberingParseResult::Record* CRTFNumberingParseResult::Find(int number) const
{
    const auto found = m_records.find(number);
    return found != m_records.end() ? &found->second : nullptr;
}

bool CRTFNumberingParseResult::IsSoleItem(int number) const
{
    const Record* record = Find(number);
    // Other roman records at the same indent do no harm; one of another kind there does.
    return record && std::ranges::none_of(m_records, [&](const auto& other) {
               return other.first != number && other.second.leftIndent == record->leftIndent && !IsRoman(other.second);
           });
}

bool CRTFNumberingParseResult::IsUnbrokenRun(int number) const
{
    auto record = m_records.find(number);
    if (record == m_records.end())
        return false;
    // Goes back to the start of the list or to the first record that isn't roman, which the loop
    // below rejects. Asked for 5 in a roman list from 3, it checks from 3 onwards.
    for (; IsRoman(record->second); --record)
        if (record->second.startsList || record == m_records.begin())
            break;
    do {
        if (!IsRoman(record->second))
            return false;
    } while (++record != m_records.end() && !record->second.startsList);
    return true;
}
