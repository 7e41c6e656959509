#include "QvQeObjects/ComponentEntry.h"

#include "JAx/Message.h"
#include "QE/DocManager.h"
#include "QvQeObjects/Resources.h"
#include "ky/Geometry3.h"
#include "ky/Part.h"

#include <unordered_map>

TQU_TRANSIENT_META_IMPL(QVxNodeEntry, QExEntry)
TQU_TRANSIENT_META_IMPL(WOxCompInstanceEntry, QVxNodeEntry)
TQU_TRANSIENT_META_IMPL(QVxNodeFolderEntry, QExEntry)
TQU_TRANSIENT_META_IMPL(QVxComponentEntry, QExEntry)

namespace {
// Entries for the nodes, in their order: those that are there already, and new ones.
std::vector<TQuRef<QExEntry>> EntriesFor(const std::vector<TQuRef<KYxNode>>& nodes,
                                         const std::vector<TQuRef<QExEntry>>& present, TQuSegment& segment)
{
    std::unordered_map<uint64_t, TQuRef<QVxNodeEntry>> known;
    for (const TQuRef<QExEntry>& entry : present)
        if (const auto ofNode = TQuRefCast<QVxNodeEntry>(entry))
            known.emplace(ofNode->GetObject().GetSerial(), ofNode);
    std::vector<TQuRef<QExEntry>> entries;
    for (const TQuRef<KYxNode>& node : nodes) {
        TQuRef<QVxNodeEntry>& entry = known[node.GetSerial()];
        if (!entry) {
            const auto instance = TQuRefCast<KYxComponentInstance>(node);
            entry = instance ? TQuNew<WOxCompInstanceEntry>(segment, instance) : TQuNew<QVxNodeEntry>(segment, node);
        }
        entry->Update();
        entries.push_back(entry);
    }
    return entries;
}
} // namespace

void QVxNodeEntry::Update()
{
    if (const auto node = TQuRefCast<KYxNode>(GetObject()))
        SetLabel(node->GetName());
}

WOxCompInstanceEntry::WOxCompInstanceEntry(const TQuRef<KYxComponentInstance>& instance) : QVxNodeEntry(instance) {}

void WOxCompInstanceEntry::Update()
{
    QVxNodeEntry::Update();
    const TQuRef<KYxComponentInstance> instance = GetInstance();
    ShowChildrenOf(instance && !instance->IsSuppressed() ? QVxComponentEntry::Of(instance->GetComponent()) : nullptr);
}

// --- Folders ---------------------------------------------------------------------------------------------------------

QVxNodeFolderEntry::QVxNodeFolderEntry(uint32_t name, const TQuRef<KYxComponent>& component, Collect collect)
    : QExEntry(JAxUtil::LoadJAxMessage(name)), m_component(component), m_collect(collect)
{
}

bool QVxNodeFolderEntry::MayHaveChildren() const
{
    return m_component && !m_collect(*m_component).empty();
}

void QVxNodeFolderEntry::MakeChildren()
{
    if (m_component)
        SetChildren(EntriesFor(m_collect(*m_component), GetMadeChildren(), *GetSegment()));
}

void QVxNodeFolderEntry::Update()
{
    if (IsOpened())
        MakeChildren();
}

// --- The component ---------------------------------------------------------------------------------------------------

namespace {
std::vector<TQuRef<KYxNode>> CollectOrigin(const KYxComponent& component)
{
    const std::vector<TQuRef<KYxGeometry3>> features = component.GetOriginFeatures();
    return {features.begin(), features.end()};
}

std::vector<TQuRef<KYxNode>> CollectBodies(const KYxComponent& component)
{
    const auto* part = dynamic_cast<const KYxPart*>(&component);
    std::vector<TQuRef<KYxNode>> bodies;
    for (const TQuRef<KYxBody>& body : part ? part->GetBodies() : std::vector<TQuRef<KYxBody>>())
        if (body->GetGeometry())
            bodies.push_back(body);
    return bodies;
}
} // namespace

QVxComponentEntry::QVxComponentEntry(const TQuRef<KYxComponent>& component)
    : QExEntry({}, component), m_component(component)
{
    constexpr uint64_t events =
        TQuEventMask(KYxNodeEvent::Added) | TQuEventMask(KYxNodeEvent::Removed) | TQuEventMask(KYxNodeEvent::Changed);
    TQuNotifier::NotifyOnEventTo(component, *this, events & kAfterChange);
}

TQuRef<QVxComponentEntry> QVxComponentEntry::Of(const TQuRef<KYxComponent>& component)
{
    const TQuDatabase* database = TQu::DatabaseOf(component);
    const QExDocManager* browser = database ? QExDocManager::Of(*database) : nullptr;
    return browser ? TQuRefCast<QVxComponentEntry>(browser->GetRoot()) : nullptr;
}

bool QVxComponentEntry::OnEvent(TQuEvent&)
{
    m_hasChanged = true;
    return false;
}

void QVxComponentEntry::Update()
{
    if (!TQuRef<QVxComponentEntry>(this) || !m_component || !std::exchange(m_hasChanged, false))
        return;
    if (IsOpened())
        MakeChildren();
}

void QVxComponentEntry::MakeChildren()
{
    if (!m_component)
        return;
    TQuSegment& segment = *GetSegment();
    if (!m_origin) {
        m_origin = TQuNew<QVxNodeFolderEntry>(segment, MSG_QV_ORIGIN_FOLDER, m_component, &CollectOrigin);
        m_bodies = TQuNew<QVxNodeFolderEntry>(segment, MSG_QV_BODIES_FOLDER, m_component, &CollectBodies);
        const auto assembly = TQuRefCast<KYxAssembly>(m_component);
        m_end =
            TQuNew<QExEntry>(segment, JAxUtil::LoadJAxMessage(assembly ? MSG_QV_END_OF_ASSEMBLY : MSG_QV_END_OF_PART));
    }
    m_origin->Update();
    m_bodies->Update();

    const std::vector<TQuRef<QExEntry>> present = GetMadeChildren();
    std::vector<TQuRef<QExEntry>> children{m_origin};
    const auto append = [&](const auto& nodes) {
        for (const TQuRef<QExEntry>& entry : EntriesFor({nodes.begin(), nodes.end()}, present, segment))
            children.push_back(entry);
    };
    append(m_component->GetAllFeatures());
    if (!CollectBodies(*m_component).empty())
        children.push_back(m_bodies);
    if (const auto assembly = TQuRefCast<KYxAssembly>(m_component))
        append(assembly->GetInstances());
    children.push_back(m_end);
    SetChildren(children);
}
