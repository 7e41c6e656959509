/*
 * Shows the bodies of a collector as groups, one each for solids, surfaces, wires, points and sick
 * bodies. The bucket entry listens to its collector and rebuilds its children when that changes.
 * Each group decides through Lists whether a body belongs to it, and the bucket shows just the
 * groups that have at least one.
 */
#include "QvQeObjects/CollectorEntry.h"

#include "QvQeObjects/Resources.h"
#include "Vy-Qoj/Topology.h"
#include "tqu/Database.h"

TQU_TRANSIENT_META_IMPL(QVxBucketEntry, QExEntry)
TQU_TRANSIENT_META_IMPL(YOxSubGroupEntry, QExEntry)
TQU_TRANSIENT_META_IMPL(YOxSolidEntry, YOxSubGroupEntry)
TQU_TRANSIENT_META_IMPL(YOxSurfaceEntry, YOxSubGroupEntry)
TQU_TRANSIENT_META_IMPL(YOxWireEntry, YOxSubGroupEntry)
TQU_TRANSIENT_META_IMPL(YOxPointEntry, YOxSubGroupEntry)
TQU_TRANSIENT_META_IMPL(YOxDiagEntry, YOxSubGroupEntry)

QVxBucketEntry::QVxBucketEntry(const std::wstring& label, const TQuRef<QUxCollector>& collector)
    : QExEntry(label, collector)
{
    // The mask asks for the event after the change, so that MakeChildren reads the collector's new
    // contents.
    TQuNotifier::NotifyOnEventTo(collector, *this, TQuEventMask(QUxCollector::Changed) & kAfterChange);
}

bool QVxBucketEntry::OnEvent(TQuEvent&)
{
    // A bucket that isn't open doesn't rebuild its children here, which spares going through the
    // bodies. It is marked as modified either way.
    if (IsOpened())
        MakeChildren();
    SetModified();
    return false;
}

void QVxBucketEntry::MakeChildren()
{
    const TQuRef<QUxCollector> collector = GetCollector();
    // When the collector is gone, the present children stay as they are.
    if (!collector)
        return;
    TQuSegment& segment = *GetSegment();
    // The groups are made once and kept, also while they are hidden, so a group that comes back is
    // the same entry as before. Their order here is the order in which they are shown.
    if (m_groups.empty())
        m_groups = {TQuNew<YOxSolidEntry>(segment, collector), TQuNew<YOxSurfaceEntry>(segment, collector),
                    TQuNew<YOxWireEntry>(segment, collector), TQuNew<YOxPointEntry>(segment, collector),
                    TQuNew<YOxDiagEntry>(segment, collector)};
    // The bodies are fetched once for all groups. With one solid and one healthy wire, the solids
    // and wires groups become children, while those for surfaces and sick bodies are left out.
    const std::vector<VYxBODY> bodies = collector->GetAllGeometries();
    std::vector<TQuRef<QExEntry>> children;
    for (const TQuRef<YOxSubGroupEntry>& group : m_groups)
        if (std::ranges::any_of(bodies, [&](const VYxBODY& body) { return group->Lists(body); }))
            children.push_back(group);
    SetChildren(children);
}

YOxSubGroupEntry::YOxSubGroupEntry(uint32_t name, const TQuRef<QUxCollector>& collector)
    : QExEntry(JAxUtil::LoadJAxMessage(name)), m_collector(collector)
{
}

YOxSolidEntry::YOxSolidEntry(const TQuRef<QUxCollector>& collector) : YOxSubGroupEntry(MSG_QV_SOLIDS, collector) {}

bool YOxSolidEntry::Lists(const VYxBODY& body) const
{
    // The groups for solids, surfaces and wires go by the type of the body alone, so a body is in
    // at most one of these three.
    return vyx::GetBodyType(body) == KUx::SolidBody;
}

YOxSurfaceEntry::YOxSurfaceEntry(const TQuRef<QUxCollector>& collector) : YOxSubGroupEntry(MSG_QV_SURFACES, collector)
{
}

bool YOxSurfaceEntry::Lists(const VYxBODY& body) const
{
    return vyx::GetBodyType(body) == KUx::SurfaceBody;
}

YOxWireEntry::YOxWireEntry(const TQuRef<QUxCollector>& collector) : YOxSubGroupEntry(MSG_QV_WIRES, collector) {}

bool YOxWireEntry::Lists(const VYxBODY& body) const
{
    return vyx::GetBodyType(body) == KUx::WireBody;
}

YOxPointEntry::YOxPointEntry(const TQuRef<QUxCollector>& collector) : YOxSubGroupEntry(MSG_QV_POINTS, collector) {}

YOxDiagEntry::YOxDiagEntry(const TQuRef<QUxCollector>& collector) : YOxSubGroupEntry(MSG_QV_SICK_BODIES, collector) {}

bool YOxDiagEntry::Lists(const VYxBODY& body) const
{
    // Health is asked here instead of the type, so a sick solid is listed twice: among the solids
    // and in this group. Without a collector nothing is listed.
    return GetCollector() && GetCollector()->GetHealth(body) == QUxCollector::Sick;
}
