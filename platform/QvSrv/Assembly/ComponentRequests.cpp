/*
 * Carries out the changes to an assembly's components: placing, deleting, suppressing and
 * constraining them. Each request holds its arguments, applies them in _Execute and passes them
 * through ExchangeArguments, which serves both writing and reading. Placing is split in two:
 * ValidateInputs loads the file and refuses what can't be shown, and _Execute relies on the
 * document being open by then. Changes to instances end with an update of the owning assembly,
 * whose result becomes that of the request.
 */
#include "QvSrv/Assembly/ComponentRequests.h"

#include "QvSrv/Assembly/PositionArguments.h"
#include "QvSrv/Assembly/Resources.h"
#include "QvSrv/Document/Resources.h"
#include "QvSrv/Family/MemberRenewal.h"
#include "QvSrv/Text/TextProperties.h"
#include "ZOSrv/Changes/ChangeCounts.h"
#include "ZOSrv/Changes/Resources.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Representation.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/Resources.h"
#include "ZOSrv/SceneDoc.h"
#include "tqu/TraceUtil.h"

#include <algorithm>
#include <filesystem>

// Classes made dynamically are constructed without arguments and filled in later, so each of these
// needs a constructor that can be called with none.
IMPLEMENT_CHANGE_REQUEST(QVxPlaceComponentReq, ZOxChangeRequest, L"PlaceComponent")
IMPLEMENT_CHANGE_REQUEST(QVxDeleteComponentReq, ZOxChangeRequest, L"DeleteComponent")
IMPLEMENT_CHANGE_REQUEST(QVxSuppressComponentReq, ZOxChangeRequest, L"SuppressComponent")
IMPLEMENT_CHANGE_REQUEST(QVxConstrainComponentsReq, ZOxChangeRequest, L"ConstrainComponents")

// --- Placing ---------------------------------------------------------------------------------------------------------

QVxPlaceComponentReq::QVxPlaceComponentReq(Definition definition)
    : ZOxChangeRequest(MSG_QV_PLACE_COMPONENT, TQU_CHANGES_MODEL), m_definition(std::move(definition))
{
}

// The checks run from cheap to dependent: the target must be an assembly before any file is
// loaded, and all later checks need the loaded document.
JAxResult QVxPlaceComponentReq::ValidateInputs(ZOxSceneDoc* document)
{
    if (!KYxAssembly::Of(document->GetTQuDb()))
        return JAxResult(MSG_QV_NO_ASSEMBLY);
    ZOxSceneDoc* shown = nullptr;
    if (JAxResult result = QVxMemberRenewal::Load(m_definition.file, shown); result.IsError())
        return result;
    if (!KYxComponent::Of(shown->GetTQuDb()))
        return JAxResult(MSG_QV_NO_COMPONENT, {shown->GetTitle()});
    // An empty state stands for the active one and needs no check.
    const std::wstring& state = m_definition.modelState;
    if (!state.empty() && !ZOxModelState::Has(*shown, state))
        return JAxResult(MSG_ZO_NO_MODEL_STATE, {state});
    // A document that belongs exclusively to another one can't be shown here as well; the message
    // names both.
    const ZOxDocumentChanges& changes = *ZOxDocumentChanges::Of(shown->GetTQuDb());
    if (changes.IsExclusivelyOwned())
        return JAxResult(MSG_ZO_STANDS_ONLY_THERE,
                         {shown->GetTitle(), KAxDocUtil::DocumentOf(changes.FindOwner())->GetTitle()});
    const ZOxDocManager& documents = *KAxUtil::GetDocManager();
    // Prevents a cycle. If B already shows A, placing B in A would make A a component of itself.
    if (shown == document || std::ranges::count(documents.GetComponents(*shown), document))
        return JAxResult(MSG_QV_ASSEMBLY_IN_ITSELF, {shown->GetTitle()});
    // The other way round a loop can arise: the file may need this document as a source without
    // showing it as a component, which gets its own message.
    const bool isSource = std::ranges::count(documents.GetNeeded(*shown), document);
    return isSource ? JAxResult(MSG_QV_FILE_IN_ITSELF, {shown->GetTitle()}) : JAxResult();
}

JAxResult QVxPlaceComponentReq::_Execute(ZOxSceneDoc* document)
{
    // Only looks the document up and doesn't load it, so one that has been closed since the
    // validation ends the request here.
    ZOxSceneDoc* shown = KAxUtil::GetDocManager()->FindDocument(m_definition.file);
    if (!shown)
        return JAxResult(MSG_QV_COMPONENT_GONE);
    const TQuRef<KYxAssembly> assembly = KYxAssembly::Of(document->GetTQuDb());
    m_instance = assembly->NewInstance(m_definition.name, shown->GetTitle());
    // The name may have been empty and made up by NewInstance. Keeping the actual one lets
    // ExchangeArguments write it, so that a replay asks for the same name.
    m_definition.name = m_instance->GetName(); // a replay may have the file under another name
    m_instance->SetFile(ZOxDocManager::GetWholePath(shown->GetPathName()));
    m_instance->SetModelState(m_definition.modelState);
    m_instance->SetPosition(m_definition.position);
    // Can only be asked once the position is set.
    if (!m_instance->IsWhole()) // a damaged transcript may name any axes
        return JAxResult(MSG_QV_KEEPS_ITS_SHAPE, {m_instance->GetName()});
    // The instance is tied to its document before the assembly is updated.
    if (const JAxResult error = KAxUtil::GetDocManager()->ShowComponent(*m_instance, *shown); error.IsError())
        return error;
    return assembly->Update();
}

void QVxPlaceComponentReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments.File(L"File", m_definition.file);
    arguments.Optional(L"ModelState", m_definition.modelState);
    arguments.Optional(L"Name", m_definition.name);
    ExchangePosition(arguments, m_definition.position);
}

// --- Deleting and suppressing ----------------------------------------------------------------------------------------

QVxDeleteComponentReq::QVxDeleteComponentReq(const TQuRef<KYxComponentInstance>& instance)
    : ZOxChangeRequest(MSG_QV_DELETE, TQU_CHANGES_MODEL), m_instance(instance)
{
}

// The owner is fetched before the deletion, as the update afterwards needs it. An instance that is
// gone or has no owner is reported instead.
JAxResult QVxDeleteComponentReq::_Execute(ZOxSceneDoc*)
{
    const TQuRef<KYxAssembly> assembly = m_instance ? m_instance->GetOwner() : nullptr;
    if (!assembly)
        return JAxResult(MSG_QV_COMPONENT_GONE);
    // Has to come before Delete, while the instance can still be used.
    QVxTextProperties::LeaveComponent(*m_instance);
    const JAxResult result = assembly->Delete(m_instance);
    return result.IsError() ? result : assembly->Update();
}

void QVxDeleteComponentReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Component", m_instance);
}

QVxSuppressComponentReq::QVxSuppressComponentReq(const TQuRef<KYxComponentInstance>& instance, bool isSuppressed)
    : ZOxChangeRequest(MSG_QV_SUPPRESS_COMPONENT, TQU_CHANGES_MODEL), m_instance(instance), m_isSuppressed(isSuppressed)
{
}

JAxResult QVxSuppressComponentReq::_Execute(ZOxSceneDoc*)
{
    if (!m_instance)
        return JAxResult(MSG_QV_COMPONENT_GONE);
    // Lives to the end of the method, so the traced operation takes in the update too.
    const YAZxTracedOperation traced(m_isSuppressed ? L"Suppress" : L"Unsuppress", m_instance->GetName());
    m_instance->Suppress(m_isSuppressed);
    return m_instance->GetOwner()->Update();
}

void QVxSuppressComponentReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Component", m_instance);
    arguments(L"Suppressed", m_isSuppressed);
}

// --- Constraints -----------------------------------------------------------------------------------------------------

QVxConstrainComponentsReq::QVxConstrainComponentsReq(KYxAssyConstraint::EType type, Plane first, Plane second,
                                                     std::wstring value)
    : ZOxChangeRequest(MSG_QV_CONSTRAIN_COMPONENTS, TQU_CHANGES_MODEL), m_type(type), m_first(std::move(first)),
      m_second(std::move(second)), m_value(std::move(value))
{
}

JAxResult QVxConstrainComponentsReq::_Execute(ZOxSceneDoc* document)
{
    const TQuRef<KYxAssembly> assembly = KYxAssembly::Of(document->GetTQuDb());
    if (!assembly)
        return JAxResult(MSG_QV_NO_ASSEMBLY);
    // Turns a plane given by path, node and face into a reference as seen from the assembly. The
    // path may be empty, for a plane of the assembly itself.
    const auto see = [&](const Plane& plane) {
        return KYxWorkReference{assembly->GetOccurrenceNode(KYxOccurrencePath(plane.path), plane.node, plane.entity),
                                plane.entity};
    };
    // Calls placed directly among the arguments of NewConstraint could be evaluated in either
    // order; separate declarations fix it.
    const KYxWorkReference first = see(m_first), second = see(m_second); // in this order, whatever compiled it
    return assembly->NewConstraint(m_type, first, second, m_value);
}

void QVxConstrainComponentsReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    // Prefixes the names, so the first plane has FirstPath, FirstNode and FirstFace.
    const auto exchange = [&](const std::wstring& which, Plane& plane) {
        arguments(which + L"Path", plane.path);
        arguments(which + L"Node", plane.node);
        // A work plane has no face, so none is written for it. When reading, the entity is still
        // empty and tells nothing, so the face is asked for regardless.
        if (!arguments.IsWriting() || !plane.entity.text.empty())
            arguments(which + L"Face", plane.entity);
    };
    arguments(L"Type", m_type);
    exchange(L"First", m_first);
    exchange(L"Second", m_second);
    arguments.Optional(L"Value", m_value);
}
