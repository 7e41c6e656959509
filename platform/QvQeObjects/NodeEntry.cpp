#include "QvQeObjects/NodeEntry.h"

#include "QvQeObjects/ComponentEntry.h"
#include "QvQeObjects/Resources.h"
#include "ky/UCS.h"

#include <unordered_map>

TQU_TRANSIENT_META_IMPL(QVxNodeEntry, QExEntry)
TQU_TRANSIENT_META_IMPL(QVxBrowserCollectorEntry, QVxNodeEntry)
TQU_TRANSIENT_META_IMPL(QVxCGEntry, QVxNodeEntry)
TQU_TRANSIENT_META_IMPL(QVxUCSEntry, QVxNodeEntry)
TQU_TRANSIENT_META_IMPL(WOxCompInstanceEntry, QVxNodeEntry)
TQU_TRANSIENT_META_IMPL(QVxReferenceFeatureEntry, QVxNodeEntry)

static TQuRef<QVxNodeEntry> NewEntry(const TQuRef<KYxNode>& node, TQuSegment& segment)
{
    if (TQuRefCast<KYxComponentInstance>(node))
        return TQuNew<WOxCompInstanceEntry>(segment, node);
    if (TQuRefCast<KYxBrowserCollector>(node))
        return TQuNew<QVxBrowserCollectorEntry>(segment, node);
    if (TQuRefCast<KYxGeometry3>(node))
        return TQuNew<QVxCGEntry>(segment, node);
    if (TQuRefCast<KYxUCS>(node))
        return TQuNew<QVxUCSEntry>(segment, node);
    return TQuNew<QVxNodeEntry>(segment, node);
}

std::vector<TQuRef<QExEntry>> QVxNodeEntry::ForNodes(const std::vector<TQuRef<KYxNode>>& nodes,
                                                     const std::vector<TQuRef<QExEntry>>& present, TQuSegment& segment)
{
    std::unordered_map<uint64_t, TQuRef<QVxNodeEntry>> known;
    for (const TQuRef<QExEntry>& entry : present)
        if (const auto ofNode = TQuRefCast<QVxNodeEntry>(entry))
            known.emplace(ofNode->GetObject().GetSerial(), ofNode);
    std::vector<TQuRef<QExEntry>> entries;
    for (const TQuRef<KYxNode>& node : nodes) {
        TQuRef<QVxNodeEntry>& entry = known[node.GetSerial()];
        if (!entry)
            entry = NewEntry(node, segment);
        entry->Update();
        entries.push_back(entry);
    }
    return entries;
}

void QVxNodeEntry::Update()
{
    if (const TQuRef<KYxNode> node = GetNode())
        SetLabel(node->GetName());
}

void QVxBrowserCollectorEntry::Update()
{
    QVxNodeEntry::Update();
    if (IsOpened())
        MakeChildren();
}

void QVxBrowserCollectorEntry::MakeChildren()
{
    if (const TQuRef<KYxBrowserCollector> collector = GetCollector())
        SetChildren(ForNodes(collector->GetChildren(), GetMadeChildren(), *GetSegment()));
}

JAxStringResource QVxCGEntry::GetFilter() const
{
    return MSG_QV_FILTER_WORK_FEATURES;
}

JAxStringResource QVxUCSEntry::GetFilter() const
{
    return MSG_QV_FILTER_COORDINATE_SYSTEMS;
}

void WOxCompInstanceEntry::Update()
{
    QVxNodeEntry::Update();
    const TQuRef<KYxComponentInstance> instance = GetInstance();
    ShowChildrenOf(instance && !instance->IsSuppressed() ? QVxComponentEntry::Of(instance->GetComponent()) : nullptr);
}
