/*
 * Lets callers walk through the loaded documents, from a document to its representations, from the
 * loaded one to its component, and from there to instances and states. The wrappers look their
 * answers up in the model and return empty values where a link is missing, such as an instance
 * without a document behind it. References between states are attributes on design views, which
 * name a view in the document of an instance's component. SaveAllToXml takes the same path and
 * writes down what it meets. A few methods also change the model, most of them by way of
 * ZOxDocumentChanges.
 */
#include "QvSrv/Debug/LoadedRep.h"

#include "JAx/String.h"
#include "JAxShared/XmlElement.h"
#include "QvSrv/Assembly/ComponentRequests.h"
#include "QvSrv/Document/ModelStateRequests.h"
#include "ZOSrv/App.h"
#include "ZOSrv/Changes/Resources.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/SceneDocDump.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Util.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Family/FamilyMember.h"
#include "tqu/ValueImpl.h"

// Hangs on a design view.
class ZOxStateReference : public TQuIDed
{
    TQU_META(ZOxStateReference)

public:
    ZOxStateReference();

    // The view that carries the attribute. RefingStates gets from a reference back to its view
    // through it.
    TQuValue<TQuRef<ZOxDesignView>> m_owner{this, {}, "owner"};
    // Leads to the document in which the named view is looked up. While it is empty, RefdState has
    // no result.
    TQuValue<TQuRef<KYxComponentInstance>> m_instance{this, {}, "instance"};
    // Only a name, not a link: RefdState searches for it at each call, so the reference leads
    // nowhere once no view is called that.
    TQuValue<std::wstring> m_name{this, {}, "name"};
};

TQU_META_IMPL(ZOxStateReference, TQuIDed)

ZOxStateReference::ZOxStateReference() = default;

// --- Components ------------------------------------------------------------------------------------------------------

std::vector<YAZxInstance> YAZxComponent::Instances() const
{
    std::vector<YAZxInstance> instances;
    // A component that isn't an assembly fails the cast and yields an empty list.
    if (const auto assembly = TQuRefCast<KYxAssembly>(m_component))
        for (const TQuRef<KYxComponentInstance>& each : assembly->GetInstances())
            instances.emplace_back(each);
    return instances;
}

std::vector<YAZxState> YAZxComponent::States() const
{
    std::vector<YAZxState> states;
    // Asks for the views of the whole document in which the component lies. The pointer is
    // dereferenced without a test, so there has to be one.
    for (const TQuRef<ZOxDesignView>& view : ZOxDesignView::GetAll(*KAxDocUtil::DocumentOf(m_component)))
        states.emplace_back(view);
    return states;
}

namespace {
// Goes down depth first and lists an occurrence before those inside it: if A contains B, the
// result is A, then A/B. A suppressed instance is left out together with everything below it.
void CollectOccurrences(const TQuRef<KYxComponent>& component, KYxOccurrencePath& path,
                        std::vector<KYxOccurrencePath>& occurrences)
{
    if (const auto assembly = TQuRefCast<KYxAssembly>(component))
        for (const TQuRef<KYxComponentInstance>& each : assembly->GetInstances())
            if (!each->IsSuppressed()) {
                path.Push(each);
                // Stores a copy, since the one path is changed all along the recursion.
                occurrences.push_back(path);
                CollectOccurrences(each->GetComponent(), path, occurrences);
                // Undoes the push, so that the next sibling starts from the path of its parent
                // again.
                path.Pop();
            }
}
} // namespace

std::vector<KYxOccurrencePath> YAZxComponent::ActiveOccurrences() const
{
    std::vector<KYxOccurrencePath> occurrences;
    // Starts empty, so paths are relative to this component, which isn't listed itself.
    KYxOccurrencePath path;
    CollectOccurrences(m_component, path, occurrences);
    return occurrences;
}

YAZxNotificationRecord YAZxComponent::Notfn_NotificationRecord() const
{
    return {*m_component, ZOxDocumentChanges::Of(m_component)->GetCounts()};
}

// --- States ----------------------------------------------------------------------------------------------------------

std::vector<YAZxStateRef> YAZxState::StateRefs() const
{
    std::vector<YAZxStateRef> references;
    // Other attributes may hang on the view as well; the cast skips them.
    for (const TQuRef<TQuIDed>& attribute : TQu::GetAttributes(*m_view))
        if (const auto reference = TQuRefCast<ZOxStateReference>(attribute))
            references.emplace_back(reference);
    return references;
}

// Doesn't check whether a view of that name exists, nor whether the same reference is there
// already. The first shows as an empty RefdState, the second gives two entries in StateRefs.
void YAZxState::AddStateRef(const TQuRef<KYxComponentInstance>& instance, const std::wstring& name)
{
    // Made in the segment of the view, so that the attribute is kept where its owner is.
    const auto reference = TQuNew<ZOxStateReference>(*m_view->GetSegment());
    reference->m_owner = m_view;
    reference->m_instance = instance;
    reference->m_name = name;
    // Attached last, when all three values are set, so StateRefs can't come upon a half-filled
    // reference.
    TQu::AddAttribute(*m_view, *reference);
}

YAZxNotificationRecord YAZxState::Notfn_NotificationRecord() const
{
    return {*m_view, ZOxDocumentChanges::Of(m_view)->GetCounts()};
}

const std::wstring& YAZxStateRef::Name() const
{
    return m_reference->m_name;
}

TQuRef<KYxComponentInstance> YAZxStateRef::Instance() const
{
    return m_reference->m_instance;
}

TQuRef<ZOxDesignView> YAZxStateRef::Owner() const
{
    return m_reference->m_owner;
}

// Follows the chain from instance to document to view. If a link is missing, the result is empty,
// which RefdStates uses to drop references that lead nowhere.
std::optional<YAZxState> YAZxStateRef::RefdState() const
{
    const TQuRef<KYxComponentInstance> instance = Instance();
    const ZOxSceneDoc* document = instance ? KAxDocUtil::OriginalOf(instance->GetComponent()) : nullptr;
    const TQuRef<ZOxDesignView> view = document ? ZOxDesignView::Find(*document, Name()) : nullptr;
    return view ? std::optional<YAZxState>(view) : std::nullopt;
}

std::optional<YAZxNotificationRecord> YAZxStateRef::RefdNotificationRecord() const
{
    const std::optional<YAZxState> state = RefdState();
    return state ? std::optional(state->Notfn_NotificationRecord()) : std::nullopt;
}

// --- Instances -------------------------------------------------------------------------------------------------------

uint32_t YAZxInstance::NameSuffix() const
{
    // Searches from the end, because the name may contain colons itself: "Bolt:M8:12" gives 12.
    // Without a colon, or without digits after it, the result is 0.
    const size_t colon = Name().rfind(L':');
    return colon == std::wstring::npos ? 0 : uint32_t(std::wcstoul(Name().c_str() + colon + 1, nullptr, 10));
}

std::optional<YAZxComponent> YAZxInstance::RefdComponent() const
{
    const TQuRef<KYxComponent>& component = m_instance->GetComponent();
    return component ? std::optional<YAZxComponent>(component) : std::nullopt;
}

std::wstring YAZxInstance::RefdRepName() const
{
    const ZOxSceneDoc* document = KAxDocUtil::OriginalOf(m_instance->GetComponent());
    if (!document)
        return {};
    // An instance that overrides nothing shows the primary, whose name is taken from the
    // component's own document.
    return Overridden() ? m_instance->GetModelState() : ZOxModelState::GetPrimaryName(*document);
}

bool YAZxInstance::IsInstanceToFactory() const
{
    const ZOxSceneDoc* document = KAxDocUtil::OriginalOf(m_instance->GetComponent());
    // The pointer to the factory serves as the answer: null means that the document has none.
    return document && document->GetYAZxRep()->Document()->GetFactory();
}

bool YAZxInstance::IsInstanceToMember() const
{
    const ZOxSceneDoc* document = KAxDocUtil::OriginalOf(m_instance->GetComponent());
    return document && KYxFamilyMember::Of(document->GetTQuDb());
}

// Looks through all views of the assembly that owns the instance and keeps the references to this
// instance. If its component is loaded, those whose view can't be found there are dropped.
std::vector<YAZxStateRef> YAZxInstance::RefdStates() const
{
    std::vector<YAZxStateRef> references;
    for (const YAZxState& state : YAZxComponent(m_instance->GetOwner()).States())
        for (const YAZxStateRef& reference : state.StateRefs())
            // Of a component that isn't loaded nobody knows which views it has.
            if (reference.Instance() == m_instance && (m_instance->IsUnresolved() || reference.RefdState()))
                references.push_back(reference);
    return references;
}

// Gives one entry per reference, so a view with two references to this instance comes up twice.
std::vector<YAZxState> YAZxInstance::RefingStates() const
{
    std::vector<YAZxState> states;
    for (const YAZxStateRef& reference : RefdStates())
        states.emplace_back(reference.Owner());
    return states;
}

std::optional<YAZxNotificationRecord> YAZxInstance::Notfn_RefdNotificationRecord() const
{
    const std::optional<YAZxComponent> component = RefdComponent();
    return component ? std::optional(component->Notfn_NotificationRecord()) : std::nullopt;
}

// Passes a missing count on as a missing record, so "nothing known" stays distinct from counts of
// zero.
std::optional<YAZxNotificationRecord> YAZxInstance::MakeRecord(const std::optional<YAZxChangeCounts>& counts) const
{
    return counts ? std::optional<YAZxNotificationRecord>({*m_instance, *counts}) : std::nullopt;
}

std::optional<YAZxNotificationRecord> YAZxInstance::GetCachedPropagationRecord() const
{
    // Takes the counts that were saved for the instance, whereas GetCachedReactionRecord takes the
    // computed ones. SaveAllToXml writes both side by side for comparison.
    return MakeRecord(ZOxDocumentChanges::Of(m_instance)->GetSaved(*m_instance));
}

std::optional<YAZxNotificationRecord> YAZxInstance::GetCachedReactionRecord() const
{
    return MakeRecord(ZOxDocumentChanges::Of(m_instance)->GetComputed(*m_instance));
}

JAxResult YAZxInstance::SetOwnership(KYxComponentInstance::EOwnership ownership) const
{
    const ZOxSceneDoc* shown = KAxDocUtil::OriginalOf(m_instance->GetComponent()); // not its copy in a model state
    // The changes asked here are those of the component's document, not of the assembly in which
    // the instance lies, as in Rename and Suppress. Without such a document the call fails with a
    // message that names the instance.
    ZOxDocumentChanges* changes = shown ? ZOxDocumentChanges::Of(shown->GetTQuDb()) : nullptr;
    return changes ? changes->SetOwnership(m_instance, ownership) : JAxResult(MSG_ZO_NO_OWNED_COMPONENT, {Name()});
}

JAxResult YAZxInstance::Rename(const std::wstring& name) const
{
    return ZOxDocumentChanges::Of(m_instance)->ChangeWithoutStep([&] { return m_instance->Rename(name); });
}

JAxResult YAZxInstance::Suppress(bool isSuppressed) const
{
    // The request is executed directly inside ChangeWithoutStep and doesn't pass through
    // ProcessChangeRequest, as it does in YAZxLoadedRep::Open.
    return ZOxDocumentChanges::Of(m_instance)->ChangeWithoutStep([&] {
        return QVxSuppressComponentReq(m_instance, isSuppressed)._Execute(KAxDocUtil::DocumentOf(m_instance));
    });
}

// --- Documents -------------------------------------------------------------------------------------------------------

YAZxLoadedDocument::YAZxLoadedDocument(const ZOxSceneDoc& document) : m_document(document.GetDump()) {}

std::vector<YAZxLoadedDocument> YAZxLoadedDocument::GetAllDocuments()
{
    std::vector<YAZxLoadedDocument> documents;
    // Without an application object the list is empty.
    if (const ZOxApp* app = ZOxApp::Get())
        for (const ZOxSceneDoc* document : app->GetAllDocuments())
            documents.emplace_back(*document);
    return documents;
}

ZOxSceneDoc* YAZxLoadedDocument::SceneDoc() const
{
    return m_document->GetDocument();
}

const std::wstring& YAZxLoadedDocument::Path() const
{
    // A document that has no path yet is known by its title.
    return SceneDoc()->GetPathName().empty() ? SceneDoc()->GetTitle() : SceneDoc()->GetPathName();
}

std::vector<YAZxLoadedRep> YAZxLoadedDocument::Reps() const
{
    // The primary comes first and has no model state. Methods of YAZxLoadedRep therefore have to
    // test m_isPrimary before they touch m_state.
    std::vector<YAZxLoadedRep> reps{YAZxLoadedRep(*this, {}, true)};
    for (const TQuRef<ZOxModelState>& state : ZOxModelState::GetAll(*SceneDoc()))
        reps.emplace_back(*this, state, false);
    return reps;
}

const YAZxFactory* YAZxLoadedDocument::GetFactory() const
{
    return SceneDoc()->GetYAZxRep()->Document()->GetFactory();
}

bool YAZxLoadedDocument::IsSaveUnit() const
{
    const TQuRef<KYxComponentInstance> owner = ZOxDocumentChanges::Of(SceneDoc()->GetTQuDb())->FindOwner();
    // A document without an owner isn't a save unit.
    return owner && owner->GetOwnership() == KYxComponentInstance::SaveUnitOwnership;
}

bool YAZxLoadedDocument::IsExclusivelyOwned() const
{
    return ZOxDocumentChanges::Of(SceneDoc()->GetTQuDb())->IsExclusivelyOwned();
}

// --- Representations -------------------------------------------------------------------------------------------------

std::wstring YAZxLoadedRep::Name() const
{
    return m_isPrimary ? ZOxModelState::GetPrimaryName(*m_document.SceneDoc()) : m_state->GetName();
}

std::wstring YAZxLoadedRep::TypeAsString() const
{
    const YAZxRep& rep = *m_document.SceneDoc()->GetYAZxRep();
    // The first match wins, so the order matters. The questions to the rep concern the document as
    // a whole and are reached only for the primary; a model state is named as such whatever its
    // document is.
    return !m_isPrimary            ? L"Model State"
           : rep.IsSubstituteRep() ? L"Substitute"
           : rep.IsLODFactoryRep() ? L"Model State Factory"
           : rep.IsMemberRep()     ? L"Member"
                                   : L"Primary";
}

// A model state is loaded while it is active, the primary while no model state is. IsDirty,
// IsSceneDocLoaded and Component build on this.
bool YAZxLoadedRep::IsDatabaseLoaded() const
{
    if (!m_isPrimary)
        return m_state->IsActive();
    return std::ranges::none_of(ZOxModelState::GetAll(*m_document.SceneDoc()),
                                [](const TQuRef<ZOxModelState>& each) { return each->IsActive(); });
}

bool YAZxLoadedRep::IsDirty() const
{
    // Unsaved steps are counted for the document, so they are put down to the representation that
    // is loaded now; the others are never dirty.
    return IsDatabaseLoaded() && m_document.SceneDoc()->HasUnsavedSteps();
}

bool YAZxLoadedRep::IsSceneDocLoaded() const
{
    // A document can be loaded without being shown; a first view position exists only if it has a
    // view.
    return IsDatabaseLoaded() && m_document.SceneDoc()->GetFirstViewPosition();
}

std::optional<YAZxComponent> YAZxLoadedRep::Component() const
{
    // The database holds the component of the loaded representation, so the others have none to
    // give.
    const TQuRef<KYxComponent> component =
        IsDatabaseLoaded() ? KYxComponent::Of(m_document.SceneDoc()->GetTQuDb()) : nullptr;
    return component ? std::optional<YAZxComponent>(component) : std::nullopt;
}

JAxResult YAZxLoadedRep::Open() const
{
    // Name and state are read before the document may be opened, so they describe what the caller
    // asked for.
    const std::wstring name = Name();
    const bool isActive = IsDatabaseLoaded();
    ZOxSceneDoc* document = m_document.SceneDoc();
    // A document without a view is opened by its path, and the request below then goes to the
    // document that this returns.
    if (!document->GetFirstViewPosition())
        document = KAxUtil::GetDocManager()->OpenDocument(document->GetPathName());
    if (document && !isActive) {
        // Activates by name. For the primary, Name gives its own name, so the same request leads
        // back to it.
        QVxActivateLODRequest request(name);
        return document->ProcessChangeRequest(request);
    }
    return {};
}

JAxResult YAZxLoadedRep::Rename(const std::wstring& name) const
{
    ZOxSceneDoc* document = m_document.SceneDoc();
    return ZOxDocumentChanges::Of(document->GetTQuDb())->ChangeWithoutStep([&] {
        // The current name tells the request which representation is meant, the primary included.
        return QVxRenameLODRequest(Name(), name)._Execute(document);
    });
}

// --- XML -------------------------------------------------------------------------------------------------------------

namespace {
void AddRecord(KUxXmlElement& parent, const wchar_t* name, const std::optional<YAZxNotificationRecord>& record)
{
    // A missing record leaves no element at all, rather than one without attributes.
    if (!record)
        return;
    KUxXmlElement& element = parent.push_back(KUxXmlElement(name));
    for (const YAZxNotificationField& field : record->Fields())
        element[JAx::MakeWideString(field.FieldInfo().name)] = field.FormattedValue();
}

// Writes one level only: components of the instances aren't entered, but appear under their own
// documents if those are loaded.
void AddComponent(KUxXmlElement& parent, const YAZxComponent& component)
{
    AddRecord(parent, L"Notifications", component.Notfn_NotificationRecord());
    for (const YAZxInstance& instance : component.Instances()) {
        KUxXmlElement& element = parent.push_back(KUxXmlElement(L"Instance"));
        element[L"name"] = instance.Name();
        element[L"id"] = std::to_wstring(instance.Id());
        element[L"file"] = instance.Get()->GetFile();
        element[L"rep"] = instance.RefdRepName();
        element[L"suppressed"] = instance.Suppressed() ? L"true" : L"false";
        AddRecord(element, L"Propagation", instance.GetCachedPropagationRecord());
        AddRecord(element, L"Reaction", instance.GetCachedReactionRecord());
    }
    for (const YAZxState& state : component.States())
        parent.push_back(KUxXmlElement(L"State"))[L"name"] = state.Name();
}
} // namespace

void YAZxLoadedDocument::SaveAllToXml(KUxXmlElement& parent)
{
    for (const YAZxLoadedDocument& document : GetAllDocuments()) {
        // Each element is filled before the next sibling is added, so the reference from push_back
        // isn't used after its parent has grown again.
        KUxXmlElement& element = parent.push_back(KUxXmlElement(L"Document"));
        element[L"path"] = document.Path();
        for (const YAZxLoadedRep& rep : document.Reps()) {
            KUxXmlElement& child = element.push_back(KUxXmlElement(L"Rep"));
            child[L"name"] = rep.Name();
            child[L"type"] = rep.TypeAsString();
            child[L"loaded"] = rep.IsDatabaseLoaded() ? L"true" : L"false";
            child[L"modified"] = rep.IsDirty() ? L"true" : L"false";
            // Only the loaded representation has a component; the others end with the four
            // attributes above.
            if (const std::optional<YAZxComponent> component = rep.Component())
                AddComponent(child, *component);
        }
    }
}
