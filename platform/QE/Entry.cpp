/*
 * Links entries into a graph in which one can have several parents, makes children on demand, and
 * works out the paths under which an entry shows. Links are kept at both ends, children with
 * parents and sources with twins, so every change has to update both.
 */
#include "QE/Entry.h"
#include "tqu/ValueImpl.h"

TQU_TRANSIENT_META_IMPL(QExEntry, TQuIDed)

uint64_t QExEntry::s_changeCount = 0;

QExEntry::QExEntry(std::wstring label, TQuRef<TQuIDed> object)
    : m_label(this, std::move(label)), m_object(this, std::move(object))
{
}

const std::vector<TQuRef<QExEntry>>& QExEntry::GetChildren() const
{
    if (m_source)
        return m_source->GetChildren();
    if (!m_isOpened) {
        auto* self = const_cast<QExEntry*>(this);
        // Set before the children are made, so that a call of GetChildren from within MakeChildren
        // doesn't start it again.
        self->m_isOpened = true;
        self->MakeChildren();
    }
    return m_children;
}

bool QExEntry::HasChildren() const
{
    if (m_source)
        return m_source->HasChildren();
    // Once opened, or given children by AddChild, the list itself answers; before that
    // MayHaveChildren does, without making any.
    return m_isOpened || !m_children.empty() ? !m_children.empty() : MayHaveChildren();
}

void QExEntry::ShowChildrenOf(const TQuRef<QExEntry>& other)
{
    if (m_source.Get() == other)
        return;
    const TQuRef<QExEntry> self(this);
    // The old source has to forget this entry, or BuildPaths would still give paths through it.
    if (m_source)
        m_source->m_twins.Remove(self);
    m_source = other;
    if (other)
        other->m_twins.push_back(self);
}

void QExEntry::SetChildren(const std::vector<TQuRef<QExEntry>>& children)
{
    if (children == m_children.Get())
        return;
    const TQuRef<QExEntry> self(this);
    // Only the difference is linked anew: children that stay keep their parent link.
    for (const TQuRef<QExEntry>& child : m_children)
        if (child && std::ranges::find(children, child) == children.end())
            child->m_parents.Remove(self);
    for (const TQuRef<QExEntry>& child : children)
        if (m_children.Find(child) == m_children.npos)
            child->m_parents.push_back(self);
    m_children = children;
}

void QExEntry::AddChild(const TQuRef<QExEntry>& child)
{
    child->m_parents.push_back(TQuRef<QExEntry>(this));
    m_children.push_back(child);
}

void QExEntry::RemoveChild(const TQuRef<QExEntry>& child)
{
    if (m_children.Remove(child))
        child->m_parents.Remove(TQuRef<QExEntry>(this));
}

// Climbs through all parents up to entries without any. If A is below C, and D shows the children
// of C, A gets one path through C and one through D. The links must not form a ring, or the climb
// would not end.
std::vector<QExAbsPath> QExEntry::BuildPaths() const
{
    const TQuRef<QExEntry> self(const_cast<QExEntry*>(this));
    std::vector<QExAbsPath> paths;
    const auto addBelow = [&](const TQuRef<QExEntry>& parent) {
        if (parent)
            for (QExAbsPath& path : parent->BuildPaths()) {
                path.Push(self);
                paths.push_back(std::move(path));
            }
    };
    for (const TQuRef<QExEntry>& parent : m_parents) {
        addBelow(parent);
        if (parent)
            std::ranges::for_each(parent->m_twins, addBelow);
    }
    if (paths.empty())
        paths.push_back(QExAbsPath({self}));
    return paths;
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
