/*
 * Makes, activates, renames and deletes the model states of a document, and keeps the table of the
 * states and the open assemblies in step. The primary state has a name but no ZOxModelState
 * object: Has knows its name while Find gives null for it, and the requests rely on that
 * difference. Deleting first collects the open documents that use a state and refuses when there
 * are any. Components refer to a state by its name, other documents by its representation id, so
 * the two are searched for differently.
 */
#include "QvSrv/Document/ModelStateRequests.h"

#include "QvSrv/Document/LODUtil.h"
#include "QvSrv/Document/Resources.h"
#include "QvSrv/Family/MemberRenewal.h"
#include "QvSrv/Family/ModelStateTable.h"
#include "QvSrv/Family/PartDeselUtil.h"
#include "ZOSrv/App.h"
#include "ZOSrv/Changes/ChangeCounts.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/Resources.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Assembly/Assembly.h"

IMPLEMENT_CHANGE_REQUEST(QVxCreateLODRequest, ZOxChangeRequest, L"CreateModelState")
IMPLEMENT_CHANGE_REQUEST(QVxActivateLODRequest, ZOxChangeRequest, L"ActivateModelState")
IMPLEMENT_CHANGE_REQUEST(QVxRenameLODRequest, ZOxChangeRequest, L"RenameModelState")
IMPLEMENT_CHANGE_REQUEST(QVxDeleteLODRequest, ZOxChangeRequest, L"DeleteModelState")

namespace {
// A name that is unsuitable and one that is taken give the same error. The primary state's name
// counts as taken, too.
JAxResult CheckNewStateName(const ZOxSceneDoc& document, const std::wstring& name)
{
    const bool isFree = YAZxDocument::IsSuitableUserName(name) && !ZOxModelState::Has(document, name);
    return isFree ? JAxResult() : JAxResult(MSG_QV_MODEL_STATE_NAME, {name});
}

// Components of open assemblies that show the document in that state.
std::vector<TQuRef<KYxComponentInstance>> FindUsers(const ZOxSceneDoc& document, const std::wstring& state)
{
    std::vector<TQuRef<KYxComponentInstance>> users = QVxLODUtil::FindPlaces(document);
    std::erase_if(users, [&](const auto& instance) { return instance->GetModelState() != state; });
    return users;
}

// Adds open documents that show it, or take something from it.
void CollectReferences(const ZOxModelState& state, QVxDeleteLODRequest::References& references)
{
    // Finds the user's list of ids, or adds an empty one. The reference holds only until the next
    // call, as emplace_back may move the entries; use it at once.
    const auto need = [&](ZOxSceneDoc* user) -> std::vector<uint32_t>& {
        const auto known = std::ranges::find(references, user, &QVxDeleteLODRequest::References::value_type::first);
        return known != references.end() ? known->second
                                         : references.emplace_back(user, std::vector<uint32_t>()).second;
    };
    const ZOxSceneDoc& document = *KAxDocUtil::DocumentOf(&state);
    // Components are gathered by document: two of them with the ids 12 and 15 in one assembly give
    // a single entry with both ids.
    for (const TQuRef<KYxComponentInstance>& instance : FindUsers(document, state.GetName()))
        need(KAxDocUtil::DocumentOf(instance)).push_back(instance->GetId());
    // The id alone isn't enough, so the document must match as well.
    const auto isTaken = [&](const YAZxReference& reference) {
        return reference.kind == YAZxReference::Source && reference.repId == state.GetRepID() &&
               reference.document == document.GetYAZxRep()->Document();
    };
    // A document found here gets an entry without ids, or keeps the ids it already has from the
    // loop above.
    for (ZOxSceneDoc* each : ZOxApp::Get()->GetAllDocuments())
        if (!each->GetShownState() && std::ranges::any_of(KAxUtil::GetDocManager()->GetReferences(*each), isTaken))
            need(each);
}
} // namespace

// --- New ones --------------------------------------------------------------------------------------------------------

QVxCreateLODRequest::QVxCreateLODRequest(const std::wstring& name)
    : ZOxChangeRequest(MSG_QV_NEW_MODEL_STATE, TQU_CHANGES_MODEL), m_name(name)
{
}

JAxResult QVxCreateLODRequest::_Execute(ZOxSceneDoc* document)
{
    // This is also the test for null, so it must stay before the document is dereferenced.
    if (!QVxLODUtil::IsModelStateOperationSupport(document))
        return JAxResult(MSG_ZO_NO_MODEL_STATE, {m_name});
    JAxResult result = CheckNewStateName(*document, m_name);
    // Nothing is made until the name has passed, so a refused name leaves the document as it was.
    if (result.IsOk()) {
        ZOxModelState::New(*document, m_name);
        QVxModelStateTable::Need(*document);
    }
    return result;
}

void QVxCreateLODRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Name", m_name);
}

// --- Changes ---------------------------------------------------------------------------------------------------------

QVxActivateLODRequest::QVxActivateLODRequest(const std::wstring& name)
    : ZOxChangeRequest(MSG_QV_ACTIVATE_MODEL_STATE, TQU_CHANGES_MODEL), m_name(name)
{
}

JAxResult QVxActivateLODRequest::_Execute(ZOxSceneDoc* document)
{
    if (!ZOxModelState::Has(*document, m_name))
        return JAxResult(MSG_ZO_NO_MODEL_STATE, {m_name});
    if (QVxPartDeselUtil::GetTableAndDefaultRow(document)) // its members are in the primary one
        ZOxDocumentChanges::Of(document->GetTQuDb())->KeepRevision();
    // For the primary state's name Find gives null, which Activate takes to mean the primary
    // state. The test with Has above keeps an unknown name from ending up there.
    ZOxModelState::Activate(*document, ZOxModelState::Find(*document, m_name));
    // The state is already active when this runs, and an error from the table becomes the result
    // of the request.
    return QVxModelStateTable::ApplyActive(*document);
}

void QVxActivateLODRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Name", m_name);
}

QVxRenameLODRequest::QVxRenameLODRequest(const std::wstring& name, const std::wstring& newName)
    : ZOxChangeRequest(MSG_QV_RENAME, TQU_CHANGES_MODEL), m_name(name), m_newName(newName)
{
}

JAxResult QVxRenameLODRequest::_Execute(ZOxSceneDoc* document)
{
    if (!ZOxModelState::Has(*document, m_name))
        return JAxResult(MSG_ZO_NO_MODEL_STATE, {m_name});
    // This must come before the name check, which would refuse the state's own name as taken.
    if (m_newName == m_name)
        return {};
    if (JAxResult result = CheckNewStateName(*document, m_newName); result.IsError())
        return result;
    // Has succeeded above, so null can only mean the primary state, which has no object to rename.
    if (const TQuRef<ZOxModelState> state = ZOxModelState::Find(*document, m_name))
        state->SetName(m_newName);
    else
        ZOxModelState::RenamePrimary(*document, m_newName);
    // The components still hold the old name here, so they are searched by it. Without this step
    // they would ask for a state that no longer exists under that name.
    for (const TQuRef<KYxComponentInstance>& instance : FindUsers(*document, m_name))
        instance->SetModelState(m_newName);
    return {};
}

void QVxRenameLODRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Name", m_name);
    arguments(L"NewName", m_newName);
}

// --- Deleting --------------------------------------------------------------------------------------------------------

QVxDeleteLODRequest::QVxDeleteLODRequest(const std::vector<std::wstring>& names, ZOxSceneDoc* document)
    : ZOxChangeRequest(MSG_QV_DELETE, TQU_CHANGES_MODEL), m_names(names), m_document(document)
{
}

// Pass an empty list: entries already in it make the answer false. When the answer is false and
// the list is still empty, the state is active or has no document.
bool QVxDeleteLODRequest::CanBeDeleted(const ZOxModelState& state, References& references)
{
    const ZOxSceneDoc* document = KAxDocUtil::DocumentOf(&state);
    if (state.IsActive() || !document)
        return false;
    CollectReferences(state, references);
    // In a member the state is found by its representation id, not its name. Whoever uses the
    // member's state blocks the deletion just like a user of the family's own.
    for (const ZOxSceneDoc* each : ZOxApp::Get()->GetAllDocuments()) // members lose it when their family is saved
        if (const TQuRef<ZOxModelState> same = ZOxModelState::Find(*each, state.GetRepID());
            same && !each->GetShownState() && QVxMemberRenewal::IsMemberOf(*each, *document))
            CollectReferences(*same, references);
    return references.empty();
}

void QVxDeleteLODRequest::AddRepName(const std::wstring& name, ZOxSceneDoc* document)
{
    // A name listed twice would make _Execute fail, since the state is gone when its second turn
    // comes.
    if (document == m_document && std::ranges::find(m_names, name) == m_names.end())
        m_names.push_back(name);
}

JAxResult QVxDeleteLODRequest::_Execute(ZOxSceneDoc* document)
{
    for (const std::wstring& name : m_names) {
        // The primary state isn't found here either, so its name gives the same error as an
        // unknown one.
        const TQuRef<ZOxModelState> state = ZOxModelState::Find(*document, name);
        if (!state)
            return JAxResult(MSG_ZO_NO_MODEL_STATE, {name});
        References references;
        // Use is checked again at this point, whatever the caller found out before, because
        // documents may have been opened or changed since.
        if (!CanBeDeleted(*state, references))
            return JAxResult(MSG_QV_MODEL_STATE_IN_USE, {name});
        TQuRefDeleteTarget(state);
    }
    // GetAll leaves out the primary state, so this is true once no other state remains, and the
    // table goes with the last of them.
    if (ZOxModelState::GetAll(*document).empty())
        TQuRefDeleteTarget(QVxPartDeselUtil::FindDeselTable(document));
    return {};
}

void QVxDeleteLODRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    // Each name is an argument of its own, so the number "2" gives "Name2". The document isn't
    // among the arguments; _Execute works on the one it is given.
    arguments.List(L"Name", m_names,
                   [&](std::wstring& name, const std::wstring& number) { arguments(L"Name" + number, name); });
}
