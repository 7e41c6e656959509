#include "JAx/ContextHelp.h"

JAxContextHelpManager& JAxContextHelpManager::GetInstance()
{
    static JAxContextHelpManager manager;
    return manager;
}

void JAxContextHelpManager::AppendContextHelpSection(const QojHelpButtonUnit* table)
{
    m_tables.push_back(table);
}

void JAxContextHelpManager::RemoveContextHelpSection(const QojHelpButtonUnit* table)
{
    std::erase(m_tables, table);
}

std::wstring_view JAxContextHelpManager::FindName(uint32_t resourceId) const
{
    for (auto table = m_tables.rbegin(); table != m_tables.rend(); ++table)
        for (const QojHelpButtonUnit* unit = *table; unit->name; ++unit)
            if (unit->resourceId == resourceId)
                return unit->name;
    return {};
}
