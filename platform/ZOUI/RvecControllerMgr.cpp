#include "ZOUI/RvecControllerMgr.h"

#include <algorithm>

ZOxSynchronizedRvecs* ZOxRvecControllerMgr::RegisterRvec(const std::wstring& item)
{
    auto& value = m_values[item];
    if (!value)
        value = m_makeValue(item);
    return value.get();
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
