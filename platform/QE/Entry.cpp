#include "QE/Entry.h"
#include "tqu/ValueImpl.h"

TQU_TRANSIENT_META_IMPL(QExEntry, TQuIDed)

uint64_t QExEntry::s_changeCount = 0;

QExEntry::QExEntry(std::wstring label, TQuRef<TQuIDed> object)
    : m_label(this, std::move(label)), m_object(this, std::move(object))
{
}

void QExEntry::AddChild(const TQuRef<QExEntry>& child)
{
    child->m_parent = TQuRef<QExEntry>(this);
    m_children.push_back(child);
}

void QExEntry::RemoveChild(const TQuRef<QExEntry>& child)
{
    if (m_children.Remove(child))
        child->m_parent = TQuRef<QExEntry>();
}

std::vector<QExAbsPath> QExEntry::BuildPaths() const
{
    std::vector<TQuRef<QExEntry>> entries{TQuRef<QExEntry>(const_cast<QExEntry*>(this))};
    while (const TQuRef<QExEntry> parent = entries.back()->m_parent)
        entries.push_back(parent);
    std::ranges::reverse(entries);
    return {QExAbsPath(std::move(entries))};
}

// --- Paths -----------------------------------------------------------------------------------------------------------

bool QExAbsPath::IsValid() const
{
    return !IsEmpty() && std::ranges::all_of(m_entries, [](const TQuRef<QExEntry>& entry) { return bool(entry); });
}

bool QExAbsPath::IsOnlyStartOf(const QExAbsPath& longer) const
{
    return m_entries.size() < longer.m_entries.size() &&
           std::equal(m_entries.begin(), m_entries.end(), longer.m_entries.begin());
}
