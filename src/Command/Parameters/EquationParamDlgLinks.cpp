// The Parameters dialog: parameters that come from workbooks and from other documents.
#include "Command/Parameters/EditStartCellDlg.h"
#include "Command/Parameters/EquationParamDlg.h"
#include "Command/Parameters/LinkParametersDlg.h"
#include "Control/ValueEntry/LinkParamFileOpenDlg.h"
#include "KU/Document.h"
#include "QvSrv/Linked/OleEntryRequests.h"
#include "QvSrv/Linked/OleUtil.h"
#include "QvSrv/Parameters/LinkRequests.h"
#include "QvSrv/Parameters/LinkedParamUtil.h"
#include "Util/ReplaceReferenceUtil.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Linked/OleClientItem.h"
#include "ZOSrv/Path.h"
#include "ZOSrv/ProcessChangeRequestInfo.h"
#include "ZOSrv/Representation.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/DocUtil.h"
#include "ZOUI/Files/DocManagerUI.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Util.h"
#include "ky/Component/DesignUnit.h"

namespace {

constexpr wchar_t kLinkedFiles[] =
    L"Worksheet Files (*.xls;*.xlsx)|*.xls;*.xlsx|Zedadaro Files (*.qpk;*.qmb)|*.qpk;*.qmb||";

bool HasOwnParameters(const std::wstring& path)
{
    const int type = JAxPath(path).GetFileType();
    return type == QOxDocument::PartDocument || type == QOxDocument::AssemblyDocument;
}

// With its model state.
std::wstring GetWholeSource(const KYxDerivedParameterCopier& copier)
{
    const ZOxSceneDoc* source = KAxDocUtil::DocumentOf(copier.GetSourceUnit());
    const auto state = source ? ZOxModelState::Find(*source, copier.GetSourceState()) : nullptr;
    return YAZx::BuildPathWithRep(copier.GetSource(), state ? state->GetName() : L"");
}

SmartPtr<JYxDeriveParamsRequest> MakeLink(const DerivedParamsData& data,
                                          const TQuRef<KYxDerivedParameterCopier>& replaced = {})
{
    const auto request = MakeCounted<JYxDeriveParamsRequest>(*data.source, data.parameters, replaced);
    request->SetModelState(data.modelState);
    return request;
}

// To confirm a link as it is changes nothing, unless it has lost something, such as its model state.
bool IsLinkedSo(const ZOxSceneDoc& document, const DerivedParamsData& data)
{
    const auto copier = JYxDeriveParamsRequest::GetDerivedParameterCopier(document, *data.source);
    if (!copier || JAxPath::RepName(GetWholeSource(*copier)) != data.modelState ||
        std::ranges::any_of(copier->GetParameters(), [](const auto& each) { return each->IsBrokenParameter(); }))
        return false;
    std::vector<uint32_t> before = copier->GetSourceParametersNodeIds(), now;
    for (const TQuRef<KYxScalar>& each : data.parameters)
        now.push_back(each->GetNodeId());
    std::ranges::sort(before);
    std::ranges::sort(now);
    return now == before;
}

TQuRef<KYxExternalParamFolder> FindWorkbookOf(const TQuRef<KYxDesignUnit>& unit, const ParamTreeFolder* folder)
{
    return unit && folder && folder->IsLinkedFile()
               ? unit->GetExternalParamMgr()->FindFolder(uint32_t(folder->modelReference))
               : nullptr;
}

// As the user has typed it: "$A$1" is A1, too.
CString ReadCell(CString text)
{
    text.Remove(L'$');
    return text.Trim();
}

} // namespace

void EquationParamDlg::OnLinkSpreadsheet()
{
    if (OnParamEqnApply(false).IsOk() && GetDlg())
        LinkSpreadsheet({});
}

// Without a path the user chooses one; with that of a linked document, what comes from there.
void EquationParamDlg::LinkSpreadsheet(const std::wstring& path)
{
    if (!m_document || m_isReadOnly)
        return;
    const std::wstring firstCell = L"A1";
    ZOxParametersFile file{path};
    if (path.empty()) {
        const int answer =
            ZOxDocManagerUI::Get()->GetFileUIEventsMgr().GetInsertFilename(kLinkedFiles, m_document, file);
        if (answer == ZOxFileUIEventsHandler::Stop)
            return;
        if (answer == ZOxFileUIEventsHandler::FileSupplied) {
            file.startCell = std::max(file.startCell, firstCell); // not "$A$1"
        } else {
            LinkParamFileOpenDlg prompt;
            if (prompt.DoModal() != IDOK)
                return;
            file = {prompt.GetPathName(), ReadCell(prompt.GetStartCell()), !prompt.GetLinkOption()};
        }
    }

    if (!HasOwnParameters(file.path)) {
        QVxLinkedParamUtil::CreateFromFile(*m_document, !file.isEmbedded, file.path,
                                           file.startCell.empty() ? firstCell : file.startCell);
    } else {
        ZOxDocUtil::FollowFilesOfOthers(JAxPath::PhysicalFilePath(file.path), m_document);
        const auto mode = path.empty() ? LinkParametersMode::NewLink : LinkParametersMode::EditLink;
        const auto data = GetDerivedParamsDataFromUser(*m_document, file.path, mode, this);
        if (data && !IsLinkedSo(*m_document, *data))
            ProcessWithUpdate(MakeLink(*data));
    }
    RefreshTree(false);
}

// --- The menu of a folder --------------------------------------------------------------------------------------------

void EquationParamDlg::OnEditFolder()
{
    const auto copier = m_tree.GetCopier(m_tree.TakeContextNode());
    LinkSpreadsheet(copier ? GetWholeSource(*copier) : std::wstring());
}

void EquationParamDlg::OnChangeSource()
{
    const int row = m_tree.TakeContextNode();
    CString path, modelState;
    if (const auto copier = m_tree.GetCopier(row)) {
        const std::wstring before = GetWholeSource(*copier);
        if (!QVxReplaceReferenceUtil::SelectComponentFromOpenFileDlg(copier->GetSource(), JAxPath::RepName(before),
                                                                     this, this, m_document, path, modelState))
            return;
        const auto data = GetDerivedParamsDataFromUser(*m_document, YAZx::BuildPathWithRep(path, modelState),
                                                       LinkParametersMode::ReplaceSource, this, copier);
        if (!data)
            return;
        ProcessWithUpdate(MakeLink(*data, copier));
    } else if (const auto workbook = FindWorkbookOf(m_designUnit, m_tree.GetFolder(row))) {
        const ZOxOleClientItem* item = m_document->GetCntrItem(workbook->GetZOxContainerHandle());
        if (!item ||
            !QVxReplaceReferenceUtil::SelectExcelFileFromOpenFileDlg(item->GetDisplayName(true), m_document, path))
            return;
        ProcessWithUpdate(MakeCounted<QVxChangeOleLinkSourceRequest>(item, path));
    } else {
        return;
    }
    RefreshTree(false);
}

void EquationParamDlg::OnEditStartCell()
{
    const int row = m_tree.TakeContextNode();
    const auto workbook =
        FindWorkbookOf(m_designUnit, m_tree.GetFolder(row == VEQxTreeListNodes::kNone ? m_tree.GetFocusedNode() : row));
    if (!workbook)
        return;
    CString startCell = workbook->GetStartCell();
    QVxEditStartCellDlg dialog(startCell, this);
    if (dialog.DoModal() != IDOK || ReadCell(startCell).IsEmpty())
        return;
    ProcessWithUpdate(MakeCounted<QVxEditStartCellReq>(workbook, ReadCell(startCell)));
    UpdateAllDisplays(true);
}

void EquationParamDlg::OnEditLinkedXLS()
{
    const auto workbook = FindWorkbookOf(m_designUnit, m_tree.GetFolder(m_tree.TakeContextNode()));
    ZOxOleClientItem* item = workbook ? m_document->GetCntrItem(workbook->GetZOxContainerHandle()) : nullptr;
    if (!item)
        return;
    ZOxMainFrame* frame = ZOxUtil::GetMainFrameWindow();
    if (frame)
        frame->EnableWindow(FALSE);
    const bool isOpen = QVxOleUtil::Open(*item);
    if (frame)
        frame->EnableWindow(TRUE);
    if (!isOpen)
        return;
    // The user may have changed it.
    ProcessWithUpdate(MakeCounted<QVxEditStartCellReq>(workbook));
    UpdateAllDisplays(true);
}

void EquationParamDlg::OnOpenLinkedDoc()
{
    const auto copier = m_tree.GetCopier(m_tree.TakeContextNode());
    const std::wstring path = copier ? copier->GetSource() : std::wstring();
    // Only when the dialog is gone.
    JAxAsyncProvider::StartAsyncWorker([path] {
        if (!path.empty())
            KAxUtil::GetDocManager()->OpenDocument(path);
    });
    OnOK();
}
