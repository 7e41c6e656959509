#include "Scene/Special/Browser/BrowserSelection.h"

const JAxHierPath* QVxBrowserSelection::GetHierPath(const std::type_info& type, bool)
{
    return type == typeid(QExAbsPath) ? &m_path : nullptr;
}

bool QVxBrowserSelection::IsEqual(const SmartPtr<ZOxSelection>& other) const
{
    const auto selection = DynamicCast<QVxBrowserSelection>(other);
    return selection && selection->m_type == m_type && selection->m_path == m_path;
}
