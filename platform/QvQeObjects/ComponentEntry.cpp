#include "QvQeObjects/ComponentEntry.h"

#include "JAx/Message.h"
#include "QE/DocManager.h"
#include "QvQeObjects/Resources.h"
#include "ZOSrv/Representation.h"
#include "ky/Assembly.h"
#include "ky/BrowserUtil.h"
#include "ky/Part.h"

TQU_TRANSIENT_META_IMPL(QIxEndOfComputeEntry, QExEntry)
TQU_TRANSIENT_META_IMPL(QVxComponentEntry, QExEntry)
TQU_TRANSIENT_META_IMPL(QIxPartEntry, QVxComponentEntry)
TQU_TRANSIENT_META_IMPL(QIxPartDocEntry, QIxPartEntry)

namespace {
std::vector<TQuRef<KYxNode>> CollectBodies(const KYxComponent& component)
{
    const auto* part = dynamic_cast<const KYxPart*>(&component);
    std::vector<TQuRef<KYxNode>> bodies;
    for (const TQuRef<KYxBody>& body : part ? part->GetBodies() : std::vector<TQuRef<KYxBody>>())
        if (body->GetGeometry())
            bodies.push_back(body);
    return bodies;
}

std::wstring NameOfEnd(const TQuRef<KYxComponent>& component)
{
    return JAxUtil::LoadJAxMessage(TQuRefCast<KYxAssembly>(component) ? MSG_QV_END_OF_ASSEMBLY : MSG_QV_END_OF_PART);
}
} // namespace

QIxEndOfComputeEntry::QIxEndOfComputeEntry(const TQuRef<KYxComponent>& component)
    : QExEntry(NameOfEnd(component), TQuNew<KYxStopNode>(TQu::DatabaseOf(component)->TransientSegment(), component))
{
}

QVxComponentEntry::QVxComponentEntry(const TQuRef<KYxComponent>& component)
    : QExEntry({}, component), m_component(component)
{
    constexpr uint64_t events =
        TQuEventMask(KYxNodeEvent::Added) | TQuEventMask(KYxNodeEvent::Removed) | TQuEventMask(KYxNodeEvent::Changed);
    TQuNotifier::NotifyOnEventTo(component, *this, events & kAfterChange);
}

TQuRef<QVxComponentEntry> QVxComponentEntry::New(const TQuRef<KYxComponent>& component)
{
    TQuSegment& segment = TQu::DatabaseOf(component)->TransientSegment();
    if (TQuRefCast<KYxPart>(component))
        return TQuNew<QIxPartDocEntry>(segment, component);
    return TQuNew<QVxComponentEntry>(segment, component);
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
    if (!TQuRef<QVxComponentEntry>(this) || !m_component || !IsOpened())
        return;
    const bool haveRepresentationsChanged = ZOxRepresentation::GetChangeCount() != m_seenRepresentations;
    if (std::exchange(m_hasChanged, false) || haveRepresentationsChanged)
        MakeChildren();
}

void QVxComponentEntry::MakeChildren()
{
    if (!m_component)
        return;
    TQuSegment& segment = *GetSegment();
    if (!m_origin) {
        m_modelStates = TQuNew<QVxModelStatesFolderEntry>(segment, m_component);
        m_representations = TQuNew<QVxRepresentationFolderEntry>(segment, m_component);
        m_origin = TQuNew<QVxOriginFolderEntry>(segment, m_component);
        m_bodies = TQuNew<QVxNodeFolderEntry>(segment, MSG_QV_BODIES_FOLDER, m_component, &CollectBodies);
        m_end = TQuNew<QIxEndOfComputeEntry>(segment, m_component);
    }
    m_seenRepresentations = ZOxRepresentation::GetChangeCount();
    for (const TQuRef<QVxFolderEntry>& folder :
         std::initializer_list<TQuRef<QVxFolderEntry>>{m_modelStates, m_representations, m_origin, m_bodies})
        folder->Update();
    if (QExDocManager* browser = QExDocManager::Of(*segment.GetDatabase());
        browser && browser->GetRoot() == TQuRef<QVxComponentEntry>(this)) {
        browser->modelStatesFolder = m_modelStates;
        browser->representationsFolder = m_representations;
    }

    const std::vector<TQuRef<QExEntry>> present = GetMadeChildren();
    std::vector<TQuRef<QExEntry>> children{m_modelStates, m_representations, m_origin};
    const auto append = [&](const auto& nodes) {
        for (const TQuRef<QExEntry>& entry : QVxNodeEntry::ForNodes({nodes.begin(), nodes.end()}, present, segment))
            children.push_back(entry);
    };
    // What a step of the history holds stands below it. Behind the marker nothing is computed.
    std::vector<TQuRef<KYxFeature>> history = m_component->GetAllFeatures();
    std::erase_if(history, [](const TQuRef<KYxFeature>& feature) {
        return bool(KYxBrowserUtil::GetBrowserCollectorParent(*feature));
    });
    const auto end = std::ranges::find_if(history, [](const TQuRef<KYxFeature>& each) { return each->IsTruncated(); });
    append(std::span(history.begin(), end));
    if (end != history.end()) {
        children.push_back(m_end);
        append(std::span(end, history.end()));
    }
    if (!CollectBodies(*m_component).empty())
        children.push_back(m_bodies);
    if (const auto assembly = TQuRefCast<KYxAssembly>(m_component))
        append(assembly->GetInstances());
    if (end == history.end())
        children.push_back(m_end);
    const auto isOfModel = [](const TQuRef<QExEntry>& entry) {
        return !entry || TQuRefCast<QVxFolderEntry>(entry) || TQuRefCast<QVxNodeEntry>(entry) ||
               TQuRefCast<QIxEndOfComputeEntry>(entry);
    };
    for (const TQuRef<QExEntry>& entry : present)
        if (!isOfModel(entry)) // another module has added it
            children.push_back(entry);
    SetChildren(children);
}
