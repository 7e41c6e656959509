/*
 * Fills the folders of the browser and keeps them in step with the model. Update passes through
 * MakeChildren to the Collect of the class, which returns the complete new list of children and
 * takes over entries that already stand for the same object. Collect may rely on a component,
 * because MakeChildren tests for it first. Labels are set again on reused entries of model states
 * and design views, as these may have been renamed.
 */
#include "QvQeObjects/FolderEntry.h"

#include "JAx/Message.h"
#include "QvQeObjects/ModelStateEntry.h"
#include "QvQeObjects/NodeEntry.h"
#include "QvQeObjects/Resources.h"
#include "QvQeObjects/ViewRepEntry.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Sketch3d/Geometry3.h"

TQU_TRANSIENT_META_IMPL(QVxFolderEntry, QExEntry)
TQU_TRANSIENT_META_IMPL(QVxNodeFolderEntry, QVxFolderEntry)
TQU_TRANSIENT_META_IMPL(QVxOriginFolderEntry, QVxNodeFolderEntry)
TQU_TRANSIENT_META_IMPL(QVxModelStatesFolderEntry, QVxFolderEntry)
TQU_TRANSIENT_META_IMPL(QVxRepresentationFolderEntry, QVxFolderEntry)
TQU_TRANSIENT_META_IMPL(QIxViewRepFolderEntry, QVxFolderEntry)

QVxFolderEntry::QVxFolderEntry(uint32_t name, const TQuRef<KYxComponent>& component)
    : QExEntry(JAxUtil::LoadJAxMessage(name)), m_component(component)
{
}

// A closed folder is left alone; its content is made from the current model when it is opened.
void QVxFolderEntry::Update()
{
    if (IsOpened())
        MakeChildren();
}

void QVxFolderEntry::MakeChildren()
{
    if (m_component)
        SetChildren(Collect());
}

// --- Nodes -----------------------------------------------------------------------------------------------------------

QVxNodeFolderEntry::QVxNodeFolderEntry(uint32_t name, const TQuRef<KYxComponent>& component, CollectNodes collect)
    : QVxFolderEntry(name, component), m_collect(collect)
{
}

// The objects are collected anew at each call, so the answer is current even while the folder is
// closed. The collecting function should therefore be cheap and change nothing.
bool QVxNodeFolderEntry::MayHaveChildren() const
{
    return GetComponent() && !m_collect(*GetComponent()).empty();
}

std::vector<TQuRef<QExEntry>> QVxNodeFolderEntry::Collect()
{
    return QVxNodeEntry::ForNodes(m_collect(*GetComponent()), GetMadeChildren(), *GetSegment());
}

// A free function, since the folder keeps a plain function pointer. The copy turns references to
// geometry into references to nodes, which a vector does not do by itself.
static std::vector<TQuRef<KYxNode>> CollectOrigin(const KYxComponent& component)
{
    const std::vector<TQuRef<KYxGeometry3>> features = component.GetOriginFeatures();
    return {features.begin(), features.end()};
}

QVxOriginFolderEntry::QVxOriginFolderEntry(const TQuRef<KYxComponent>& component)
    : QVxNodeFolderEntry(MSG_QV_ORIGIN_FOLDER, component, &CollectOrigin)
{
}

JAxStringResource QVxOriginFolderEntry::GetFilter() const
{
    return MSG_QV_FILTER_WORK_FEATURES;
}

// --- Representations -------------------------------------------------------------------------------------------------

namespace {
// The entry that stands for the object already, or a new one.
template <class Entry, class Object, class... Arguments>
TQuRef<QExEntry> EntryFor(const TQuRef<Object>& object, const std::vector<TQuRef<QExEntry>>& present,
                          TQuSegment& segment, Arguments&&... arguments)
{
    // The same object must keep its entry across rebuilds. The further arguments are used only for
    // a new entry, so a caller has to refresh on a reused one whatever may have changed.
    for (const TQuRef<QExEntry>& entry : present)
        if (entry && entry->GetObject() == object)
            return entry;
    return TQuNew<Entry>(segment, std::forward<Arguments>(arguments)..., object);
}
} // namespace

QVxModelStatesFolderEntry::QVxModelStatesFolderEntry(const TQuRef<KYxComponent>& component)
    : QVxFolderEntry(MSG_QV_MODEL_STATES_FOLDER, component)
{
}

// The primary state always comes first, followed by the others in the order of GetAll. Two further
// states thus give three entries.
std::vector<TQuRef<QExEntry>> QVxModelStatesFolderEntry::Collect()
{
    const ZOxSceneDoc* document = KAxDocUtil::DocumentOf(GetComponent());
    std::vector<TQuRef<QExEntry>> entries;
    if (!document)
        return entries;
    const std::wstring primary = ZOxModelState::GetPrimaryName(*document);
    // The primary entry is made without a state object, so EntryFor could not find it. It is known
    // by its place at the front instead, which is why nothing may be put before it.
    entries.push_back(GetMadeChildren().empty()
                          ? TQuNew<QVxModelStateEntry>(*GetSegment(), primary, document->GetYAZxRep()->RepID())
                          : GetMadeChildren().front());
    entries.back()->SetLabel(primary);
    entries.back()->SetModified(); // it may no longer be the active one
    for (const TQuRef<ZOxModelState>& state : ZOxModelState::GetAll(*document)) {
        entries.push_back(
            EntryFor<QVxModelStateEntry>(state, GetMadeChildren(), *GetSegment(), state->GetName(), state->GetRepID()));
        entries.back()->SetLabel(state->GetName());
    }
    return entries;
}

QVxRepresentationFolderEntry::QVxRepresentationFolderEntry(const TQuRef<KYxComponent>& component)
    : QVxFolderEntry(MSG_QV_REPRESENTATIONS_FOLDER, component)
{
}

// The folder of design views is made once. After that the same children are returned, and only the
// folders among them are updated, each of which rebuilds itself if it is opened.
std::vector<TQuRef<QExEntry>> QVxRepresentationFolderEntry::Collect()
{
    if (GetMadeChildren().empty())
        return {TQuNew<QIxViewRepFolderEntry>(*GetSegment(), GetComponent())};
    for (const TQuRef<QExEntry>& child : GetMadeChildren())
        if (const auto folder = TQuRefCast<QVxFolderEntry>(child))
            folder->Update();
    return GetMadeChildren();
}

QIxViewRepFolderEntry::QIxViewRepFolderEntry(const TQuRef<KYxComponent>& component)
    : QVxFolderEntry(MSG_QV_DESIGN_VIEWS_FOLDER, component)
{
}

// Used both to tell whether there are children and to make them, so the two cannot disagree. A
// component without a document counts as having no views.
static std::vector<TQuRef<ZOxDesignView>> DesignViewsOf(const TQuRef<KYxComponent>& component)
{
    const ZOxSceneDoc* document = KAxDocUtil::DocumentOf(component);
    return document ? ZOxDesignView::GetAll(*document) : std::vector<TQuRef<ZOxDesignView>>();
}

bool QIxViewRepFolderEntry::MayHaveChildren() const
{
    return !DesignViewsOf(GetComponent()).empty();
}

std::vector<TQuRef<QExEntry>> QIxViewRepFolderEntry::Collect()
{
    std::vector<TQuRef<QExEntry>> entries;
    for (const TQuRef<ZOxDesignView>& view : DesignViewsOf(GetComponent())) {
        entries.push_back(EntryFor<QIxViewRepEntry>(view, GetMadeChildren(), *GetSegment()));
        // Needed for a reused entry, which would otherwise still show the name the view had
        // before.
        entries.back()->SetLabel(view->GetName());
    }
    return entries;
}
