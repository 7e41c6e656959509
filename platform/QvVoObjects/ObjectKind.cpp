/*
 * Keeps the table from classes to the records that describe them, filled and emptied by the
 * records themselves as they come and go. Find knows only the exact class; the walk up to the base
 * classes is in QVxObjectKinds::Get.
 */
#include "QvVoObjects/ObjectKind.h"

namespace {
std::unordered_map<const TQuMetaType*, const QVxObjectKind*>& ObjectKinds()
{
    // Made at the first call, so static records of other files can register in whatever order they
    // are initialized, and the table outlives them.
    static std::unordered_map<const TQuMetaType*, const QVxObjectKind*> kinds;
    return kinds;
}
} // namespace

const QVxObjectKind* QVxObjectKinds::Find(const TQuMetaType* type)
{
    const auto found = ObjectKinds().find(type);
    return found == ObjectKinds().end() ? nullptr : found->second;
}

std::vector<const QVxObjectKind*> QVxObjectKinds::GetListed()
{
    std::vector<std::pair<const TQuMetaType*, const QVxObjectKind*>> listed;
    for (const auto& each : ObjectKinds())
        if (each.second->list)
            listed.push_back(each);
    // Kinds of one rank need an order too, whatever the one in which they were registered.
    std::ranges::sort(listed, {}, [](const auto& each) { return std::pair(each.second->rank, each.first->GetName()); });
    std::vector<const QVxObjectKind*> kinds;
    for (const auto& [type, kind] : listed)
        kinds.push_back(kind);
    return kinds;
}

QVxObjectKindRecord::QVxObjectKindRecord(const TQuMetaType* type, const QVxObjectKind& kind)
    : m_type(type), m_kind(kind)
{
    // The table points into this record, which therefore can't be copied. A class may have only
    // one: a second would take over the entry.
    ObjectKinds()[m_type] = &m_kind;
}

QVxObjectKindRecord::~QVxObjectKindRecord()
{
    ObjectKinds().erase(m_type);
}
