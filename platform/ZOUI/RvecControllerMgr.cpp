#include "ZOUI/RvecControllerMgr.h"

#include <algorithm>

ZOxSynchronizedRvecs* ZOxRvecControllerMgr::RegisterRvec(const std::wstring& item)
{
    if (ZOxSynchronizedRvecs* value = GetRvecByControlId(item))
        return value;
    std::unique_ptr<ZOxSynchronizedRvecs> value = m_makeValue(item);
    return value ? (m_values[item] = std::move(value)).get() : nullptr;
}

ZOxSynchronizedRvecs* ZOxRvecControllerMgr::GetRvecByControlId(const std::wstring& item) const
{
    const auto found = m_values.find(item);
    return found == m_values.end() ? nullptr : found->second.get();
}

void ZOxRvecControllerMgr::UpdateRvecStates()
{
    for (const auto& [item, value] : m_values)
        value->UpdateMtbEditCtrl();
}

bool ZOxRvecControllerMgr::IsEditInProgress() const
{
    return std::ranges::any_of(m_values, [](const auto& each) { return each.second->IsEditInProgress(); });
}

void ZOxRvecControllerMgr::CommitEditingValues()
{
    for (const auto& [item, value] : m_values)
        value->CommitEditing();
}

void ZOxRvecControllerMgr::CommitMRUValues()
{
    for (const auto& [item, value] : m_values)
        value->CommitValueToMRU();
}

void ZOxRvecControllerMgr::CancelEditing()
{
    for (const auto& [item, value] : m_values)
        value->CancelEditing();
}
