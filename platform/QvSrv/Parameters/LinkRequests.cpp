/*
 * Connects parameters of a document with a workbook or another document, and releases them again.
 * Requests for workbooks find their folder by the number of its container item and leave the
 * reading to QVxLinkedParamUtil. For another document, JYxGetParametersRequest opens the source
 * and lists what can be chosen. JYxDeriveParamsRequest keeps the choice as a path and node ids,
 * loads the source when it runs and gives the parameters to a copier, which is found again by the
 * path of its source.
 */
#include "QvSrv/Parameters/LinkRequests.h"

#include "QvSrv/Family/MemberRenewal.h"
#include "QvSrv/Family/MemberRequests.h"
#include "QvSrv/Family/ModelStateTable.h"
#include "QvSrv/Family/PartDeselUtil.h"
#include "QvSrv/Linked/OleEntryRequests.h"
#include "QvSrv/Parameters/LinkedParamUtil.h"
#include "QvSrv/Parameters/Resources.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Linked/OleClientItem.h"
#include "ZOSrv/Path.h"
#include "ZOSrv/Representation.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/DesignUnit.h"
#include "ky/Parameters/ParamUtil.h"
#include "tqu/Database.h"

IMPLEMENT_CHANGE_REQUEST(QVxCreateParamFolderReq, ZOxChangeRequest, L"LinkWorkbook")
IMPLEMENT_CHANGE_REQUEST(QVxEditStartCellReq, ZOxChangeRequest, L"ReadWorkbook")
IMPLEMENT_CHANGE_REQUEST(QVxDeleteParamFolderReq, ZOxChangeRequest, L"DeleteParameterFolder")
IMPLEMENT_CHANGE_REQUEST(JYxDeriveParamsRequest, ZOxChangeRequest, L"DeriveParameters")
IMPLEMENT_CHANGE_REQUEST(QVxDeleteDerivedParamFolderReq, ZOxChangeRequest, L"DeleteDerivedParameters")

namespace {
// Empty if the document has no design unit, or no folder for that container. Callers report both
// as a missing folder.
TQuRef<KYxExternalParamFolder> FindWorkbookFolder(const ZOxSceneDoc& document, uint32_t container)
{
    const TQuRef<KYxDesignUnit> owner = KYxDesignUnit::Of(document.GetTQuDb());
    return owner ? owner->GetExternalParamMgr()->FindFolder(container) : nullptr;
}
} // namespace

QVxCreateParamFolderReq::QVxCreateParamFolderReq(const std::wstring& file, bool isLink, const std::wstring& startCell)
    : ZOxChangeRequest(MSG_QV_LINK_PARAMETERS, TQU_CHANGES_MODEL), m_file(file), m_isLink(isLink),
      m_startCell(startCell)
{
}

JAxResult QVxCreateParamFolderReq::_Execute(ZOxSceneDoc* document)
{
    // Asked before the workbook is inserted, so that a document without a design unit doesn't get
    // an item that nothing could read.
    const TQuRef<KYxDesignUnit> owner = KYxDesignUnit::Of(document->GetTQuDb());
    if (!owner)
        return JAxResult(MSG_QV_NO_PARAMETERS);
    // The item has to be there first: the folder is tied to it by its item number, and ReadFolder
    // gets the workbook through that.
    QVxInsertOleObjectRequest insert(m_file, m_isLink ? ZOxOleContent::Link : ZOxOleContent::Embedded);
    if (JAxResult error = insert.Execute(document); error.IsError())
        return error;
    const auto folder = TQuNew<KYxExternalParamFolder>(document->GetTQuDb().MainSegment(),
                                                       insert.GetCntrItem()->GetItemNumber(), m_startCell);
    owner->GetExternalParamMgr()->AddFolder(folder);
    // The first reading is strict: a workbook that can't be opened, an empty start cell or a
    // single bad row is the error of this request. Later readings only tell the user about these.
    return QVxLinkedParamUtil::ReadFolder(*document, *folder, QVxLinkedParamUtil::FirstTime);
}

void QVxCreateParamFolderReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments.File(L"File", m_file);
    arguments(L"Link", m_isLink);
    arguments(L"StartCell", m_startCell);
}

// An empty start cell asks for the same cells again, and the title of the request follows from
// that. Without a folder the container is 0.
QVxEditStartCellReq::QVxEditStartCellReq(const TQuRef<KYxExternalParamFolder>& folder, const std::wstring& startCell)
    : ZOxChangeRequest(startCell.empty() ? MSG_QV_READ_WORKBOOK : MSG_QV_START_CELL, TQU_CHANGES_MODEL),
      m_container(folder ? folder->GetZOxContainerHandle() : 0), m_startCell(startCell)
{
}

JAxResult QVxEditStartCellReq::_Execute(ZOxSceneDoc* document)
{
    const TQuRef<KYxExternalParamFolder> folder = FindWorkbookFolder(*document, m_container);
    if (!folder)
        return JAxResult(MSG_QV_NO_PARAMETER_FOLDER);
    // Tested before the folder is touched, so a text that is no cell leaves the old start cell in
    // place.
    if (!m_startCell.empty() && !QVxLinkedParamUtil::VerifyStartCell(m_startCell))
        return JAxResult(MSG_QV_NO_CELL, {m_startCell});
    // The item takes its proxy only when the same cells are read again, and before ReadFolder
    // opens the workbook.
    if (!m_startCell.empty())
        folder->SetStartCell(m_startCell);
    else if (ZOxOleClientItem* item = document->GetCntrItem(m_container))
        item->TakeProxy();
    // With SameCells the user is told of needed parameters that have no row any more. With
    // OtherCells these are no surprise, and ReadFolder only marks them as broken.
    return QVxLinkedParamUtil::ReadFolder(
        *document, *folder, m_startCell.empty() ? QVxLinkedParamUtil::SameCells : QVxLinkedParamUtil::OtherCells);
}

void QVxEditStartCellReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Folder", m_container);
    arguments.Optional(L"StartCell", m_startCell);
}

QVxDeleteParamFolderReq::QVxDeleteParamFolderReq(uint32_t container)
    : ZOxChangeRequest(MSG_QV_DELETE_PARAMETER_FOLDER, TQU_CHANGES_MODEL), m_container(container)
{
}

JAxResult QVxDeleteParamFolderReq::_Execute(ZOxSceneDoc* document)
{
    const TQuRef<KYxExternalParamFolder> folder = FindWorkbookFolder(*document, m_container);
    if (!folder)
        return JAxResult(MSG_QV_NO_PARAMETER_FOLDER);
    QVxLinkedParamUtil::ReleaseFolder(folder);
    // An item that is gone or already removed is no error: the folder was all that was left to
    // delete.
    const ZOxOleClientItem* item = document->GetCntrItem(m_container);
    return item && !item->IsRemoved() ? QVxDeleteOleLinkEmbedEntryRequest(item).Execute(document) : JAxResult();
}

void QVxDeleteParamFolderReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Folder", m_container);
}

// --- From other documents --------------------------------------------------------------------------------------------

namespace {

std::wstring SourceOf(const TQuRef<KYxDerivedParameterCopier>& copier)
{
    return copier ? copier->GetSource() : std::wstring();
}

TQuRef<KYxDerivedParameterCopier> FindCopier(const ZOxSceneDoc& document, const std::wstring& source)
{
    const TQuRef<KYxDesignUnit> owner = KYxDesignUnit::Of(document.GetTQuDb());
    // Copiers keep the whole path of their source, so the given one is made whole before they are
    // compared. An empty source matches no copier, and isn't turned into a path at all.
    if (owner && !source.empty())
        for (const TQuRef<KYxDerivedParameterCopier>& each : owner->GetExternalParamMgr()->GetCopiers())
            if (each->GetSource() == ZOxDocManager::GetWholePath(source))
                return each;
    return {};
}

} // namespace

JYxGetParametersRequest::JYxGetParametersRequest(const std::wstring& path, const std::wstring& member)
    : ZOxChangeRequest(MSG_QV_LINK_PARAMETERS, TQU_CHANGES_NONE), m_path(path), m_member(member)
{
}

JAxResult JYxGetParametersRequest::_Execute(ZOxSceneDoc*)
{
    ZOxDocManager& documents = *KAxUtil::GetDocManager();
    if (JAxResult error = QVxMemberRenewal::Load(JAxPath::PhysicalFilePath(m_path), m_source); error.IsError())
        return error;
    // m_source is a plain pointer and relies on this. Who goes on using it or the parameters after
    // the request is gone has to hold a copy of KeepsOpen().
    m_keepsOpen = documents.KeepOpen(*m_source);
    if (!m_member.empty()) {
        const YAZxFactory* family = m_source->GetYAZxRep()->Document()->GetFactory();
        const auto rows = family ? family->GetAllFactoryRows() : std::vector<YAZxFactoryRow>();
        // Without a family there are no rows, so the search ends at rows.end() and the request
        // fails below with MSG_QV_NO_PARAMETERS.
        const auto row = std::ranges::find(rows, m_member, &YAZxFactoryRow::GetMemberName);
        const YAZxRep* rep = row == rows.end() ? nullptr : row->GetLODRep();
        ZOxSceneDoc* member = rep ? rep->SceneDoc() : nullptr;
        SmartPtr<QVxMemberRequest> made;
        if (!member && row != rows.end()) { // its file isn't open, or nobody has made it yet
            // Members are counted from 1 here: the third row has the distance 2 from the begin,
            // and is asked for as 3.
            made = QVxMemberRequest::Make(KYxComponent::Of(m_source->GetTQuDb()), {}, int(row - rows.begin()) + 1);
            if (JAxResult error = m_source->ProcessChangeRequest(*made); error.IsError())
                return error;
            member = made->GetMemberDocument();
        }
        if (!member)
            return JAxResult(MSG_QV_NO_PARAMETERS);
        m_source = member;
        // The member now stands in for the document that was loaded. The hold on the former is
        // dropped only once the new one is there.
        m_keepsOpen = documents.KeepOpen(*m_source);
    }
    const TQuRef<KYxDesignUnit> unit = KYxDesignUnit::Of(m_source->GetTQuDb());
    if (!unit)
        return JAxResult(MSG_QV_NO_PARAMETERS);
    m_parameters = KYxParamUtil::GetAllParameters(unit->GetFragment());
    // What isn't visible is never offered for copying.
    std::erase_if(m_parameters, [](const auto& each) { return !each->IsVisible(); });
    return {};
}

JYxDeriveParamsRequest::JYxDeriveParamsRequest() : ZOxChangeRequest(MSG_QV_LINK_PARAMETERS, TQU_CHANGES_MODEL) {}

JYxDeriveParamsRequest::JYxDeriveParamsRequest(const ZOxSceneDoc& source,
                                               const std::vector<TQuRef<KYxScalar>>& parameters,
                                               const TQuRef<KYxDerivedParameterCopier>& copier)
    : JYxDeriveParamsRequest()
{
    m_source = source.GetPathName();
    // The ids and the path outlast the source when it is closed, which references to its
    // parameters would not, and they can be exchanged as arguments.
    for (const TQuRef<KYxScalar>& each : parameters)
        m_nodeIds.push_back(each->GetNodeId());
    // The source that the given copier has until now. _Execute finds the copier by it and turns it
    // to the new source.
    m_replaced = SourceOf(copier);
}

TQuRef<KYxDerivedParameterCopier> JYxDeriveParamsRequest::GetDerivedParameterCopier(const ZOxSceneDoc& document,
                                                                                    const ZOxSceneDoc& source)
{
    return FindCopier(document, source.GetPathName());
}

JAxResult JYxDeriveParamsRequest::_Execute(ZOxSceneDoc* document)
{
    ZOxDocManager& documents = *KAxUtil::GetDocManager();
    const TQuRef<KYxDesignUnit> owner = KYxDesignUnit::Of(document->GetTQuDb());
    ZOxSceneDoc* source = nullptr;
    if (JAxResult error = documents.LoadDocument(m_source, source); error.IsError())
        return error;
    // unit, the parameters and the state all belong to the source, so it has to stay open until
    // the end of this method.
    const std::shared_ptr<const void> keepsOpen = documents.KeepOpen(*source);
    const TQuRef<KYxDesignUnit> unit = KYxDesignUnit::Of(source->GetTQuDb());
    if (!owner || !unit)
        return JAxResult(MSG_QV_NO_PARAMETERS);
    // If A has parameters from B, a request in B that asks for some of A is refused. The test
    // comes before a copier is made or changed.
    if (documents.Needs(*source, *document))
        return JAxResult(MSG_QV_CYCLIC_PARAMETERS, {source->GetTitle()});
    // An id that leads to no scalar any more is left out without an error, so fewer parameters may
    // arrive than were chosen.
    std::vector<TQuRef<KYxScalar>> parameters;
    for (const uint32_t id : m_nodeIds)
        if (const auto parameter = TQuRefCast<KYxScalar>(unit->GetFragment()->GetNode(id)))
            parameters.push_back(parameter);

    // With m_replaced it is the copier of the former source that gets the new one. Otherwise a
    // copier that m_source has already is used again, and a new one is made only if none is found.
    TQuRef<KYxDerivedParameterCopier> copier = FindCopier(*document, m_replaced.empty() ? m_source : m_replaced);
    if (!copier)
        copier = owner->GetExternalParamMgr()->NewCopier();
    copier->SetSource(ZOxDocManager::GetWholePath(m_source));
    // A state that isn't found is stored as 0.
    const TQuRef<ZOxModelState> state = ZOxModelState::Find(*source, m_modelState);
    copier->SetSourceState(state ? state->GetRepID() : 0);
    documents.FollowSource(*copier, *document, *source);
    // The copier knows its source and state by now. If it refuses the choice, the model state
    // table isn't told to follow it.
    if (JAxResult error = copier->Choose(*owner->GetFragment(), parameters); error.IsError())
        return error;
    QVxModelStateTable::Follow(*copier);
    return {};
}

void JYxDeriveParamsRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments.File(L"Source", m_source);
    arguments.List(L"Node", m_nodeIds,
                   [&](uint32_t& id, const std::wstring& number) { arguments(L"Node" + number, id); });
    // Derived from m_replaced when arguments are written. When they are read it tells whether a
    // replaced file is among them, and only then is that asked for.
    bool replaces = !m_replaced.empty();
    arguments.Optional(L"Replaces", replaces);
    if (replaces)
        arguments.File(L"Replaced", m_replaced);
    arguments.Optional(L"ModelState", m_modelState);
}

QVxDeleteDerivedParamFolderReq::QVxDeleteDerivedParamFolderReq(const TQuRef<KYxDerivedParameterCopier>& copier)
    : ZOxChangeRequest(MSG_QV_DELETE_PARAMETER_FOLDER, TQU_CHANGES_MODEL), m_source(SourceOf(copier))
{
}

JAxResult QVxDeleteDerivedParamFolderReq::_Execute(ZOxSceneDoc* document)
{
    const TQuRef<KYxDerivedParameterCopier> copier = FindCopier(*document, m_source);
    if (!copier)
        return JAxResult(MSG_QV_NO_PARAMETER_FOLDER);
    // The copier is what lists the copies, so their marks are cleared before it is deleted. Left
    // as linked or broken, they would refer to a source that nothing follows.
    for (const TQuRef<KYxScalar>& each : copier->GetParameters()) {
        each->SetLinked(false);
        each->SetBroken(false);
    }
    TQuRefDeleteTarget(copier);
    return {};
}

void QVxDeleteDerivedParamFolderReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments.File(L"Source", m_source);
}
