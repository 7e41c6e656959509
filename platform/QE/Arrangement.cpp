/*
 * Keeps the list of filters that leave groups of entries out, and gives an entry's children
 * without those groups. Real changes of the list raise the entries' change count.
 */
#include "QE/Arrangement.h"

TQU_TRANSIENT_META_IMPL(QExArrangement, TQuIDed)

bool QExArrangement::Filtered(const JAxStringResource& filter) const
{
    return std::ranges::find(m_filters, filter) != m_filters.end();
}

void QExArrangement::AddFilter(const JAxStringResource& filter)
{
    if (Filtered(filter))
        return;
    m_filters.push_back(filter);
    m_root->SetModified();
}

void QExArrangement::RemoveFilter(const JAxStringResource& filter)
{
    if (std::erase(m_filters, filter))
        m_root->SetModified();
}

std::vector<TQuRef<QExEntry>> QExArrangement::GetChildren(const QExEntry& entry) const
{
    // A copy, so that the erasing leaves the entry's own list whole.
    std::vector<TQuRef<QExEntry>> children = entry.GetChildren();
    if (!m_filters.empty())
        std::erase_if(children, [this](const TQuRef<QExEntry>& child) {
            // An empty reference gets an empty filter and stays in the result.
            const JAxStringResource filter = child ? child->GetFilter() : JAxStringResource();
            return !filter.IsEmpty() && Filtered(filter);
        });
    return children;
}
