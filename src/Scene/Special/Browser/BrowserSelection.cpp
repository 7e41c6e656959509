/*
 * Compares browser selections by type number and path, unless a derived class overrides it.
 */
#include "Scene/Special/Browser/BrowserSelection.h"

bool QVxBrowserSelection::IsEqual(const SmartPtr<ZOxSelection>& other) const
{
    const auto selection = DynamicCast<QVxBrowserSelection>(other);
    return selection && selection->m_type == m_type && selection->GetPath() == GetPath();
}
