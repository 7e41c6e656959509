// The Parameters dialog: groups of the user's, and folders that he deletes.
#include "Command/Parameters/EquationParamDlg.h"
#include "Command/Parameters/ParamGroupDlgs.h"
#include "QvSrv/Parameters/GroupRequests.h"
#include "QvSrv/Parameters/LinkRequests.h"
#include "ZOSrv/ProcessChangeRequestInfo.h"

void EquationParamDlg::OnAddToGroupParam()
{
    const std::vector<TQuRef<KYxScalar>> parameters = GetSelectedParameters();
    if (parameters.empty() || m_isReadOnly)
        return;
    QVxAddToGroupParamDlg(m_document, parameters, nullptr, this).DoModal();
    UpdateAllDisplays(true);
}

void EquationParamDlg::OnRenameGroupParam()
{
    const TQuRef<KYxCustomParamFolder> group = m_tree.GetGroup(m_tree.TakeContextNode());
    if (!group || m_isReadOnly)
        return;
    QVxRenameParamGroupDlg(m_document, group, nullptr, this).DoModal();
    UpdateAllDisplays(true);
}

// A row of a parameter that comes from another document stands for its folder.
void EquationParamDlg::OnDeleteFolder()
{
    const int row = m_tree.TakeContextNode();
    const ParamTreeFolder* folder = m_tree.GetFolder(row);
    if (!folder || m_isReadOnly)
        return;
    if (const TQuRef<KYxCustomParamFolder> group = m_tree.GetGroup(row)) {
        if (group->IsDeletable() && m_tree.IsFolder(row))
            DeleteFolder(MakeCounted<QVxDeleteCustomFolderReq>(group));
    } else if (folder->isObjectFolder) {
        for (const TQuRef<KYxDerivedParameterCopier>& copier : m_designUnit->GetExternalParamMgr()->GetCopiers())
            if (reinterpret_cast<uint64_t>(copier.get()) == folder->modelReference)
                return DeleteFolder(MakeCounted<QVxDeleteDerivedParamFolderReq>(copier));
    } else if (folder->IsLinkedFile() && m_tree.IsFolder(row)) {
        DeleteFolder(MakeCounted<QVxDeleteParamFolderReq>(uint32_t(folder->modelReference)));
    }
}

void EquationParamDlg::OnDeleteFolderAndParams()
{
    const int row = m_tree.TakeContextNode();
    const TQuRef<KYxCustomParamFolder> group = m_tree.GetGroup(row);
    if (group && group->IsDeletable() && m_tree.IsFolder(row) && !m_isReadOnly)
        DeleteFolder(MakeCounted<QVxDeleteCustomFolderReq>(group, true));
}

void EquationParamDlg::DeleteFolder(const SmartPtr<ZOxChangeRequest>& request)
{
    if (ProcessChangeRequest({request, m_document}).IsError() || !GetDlg())
        return;
    m_lastCreated = nullptr;
    RemoveEditors();
    UpdateAllDisplays(true);
}
