// The Parameters dialog: groups of the user's, and folders that he deletes.
#include "Command/Parameters/EquationParamDlg.h"
#include "Command/Parameters/ParamGroupDlgs.h"
#include "QvSrv/Parameters/GroupRequests.h"
#include "QvSrv/Parameters/LinkRequests.h"
#include "ZOSrv/ProcessChangeRequestInfo.h"

// Turns menu commands on groups and folders into dialogs or change requests, and carries the
// selection over a rebuild of the tree. The commands work on the selected parameters or on the
// context row, and do nothing when the dialog is read-only. Deletions all pass through
// DeleteFolder(), which refreshes the displays only after success. GetSelection() must run before
// the tree is rebuilt and SelectAgain() after it.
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
    // The first match decides: a group that may not be deleted ends here and is not tried as a
    // copier or a linked file.
    if (const TQuRef<KYxCustomParamFolder> group = m_tree.GetGroup(row)) {
        if (group->IsDeletable() && m_tree.IsFolder(row))
            DeleteFolder(MakeCounted<QVxDeleteCustomFolderReq>(group));
    } else if (const TQuRef<KYxDerivedParameterCopier> copier = m_tree.GetCopier(row)) {
        DeleteFolder(MakeCounted<QVxDeleteDerivedParamFolderReq>(copier));
    } else if (folder->IsLinkedFile() && m_tree.IsFolder(row)) {
        DeleteFolder(MakeCounted<QVxDeleteParamFolderReq>(uint32_t(folder->modelReference)));
    }
}

// Only the user's groups can go together with their parameters; copied and linked folders are
// passed over here.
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
    // Cleared before the refresh, because OnTlistFilterNode() exempts this parameter from the
    // filter.
    m_lastCreated = nullptr;
    RemoveEditors();
    UpdateAllDisplays(true);
}

// --- While the tree is built anew ------------------------------------------------------------------------------------

EquationParamDlg::Selection EquationParamDlg::GetSelection()
{
    const ParamTreeFolder* folder = m_tree.GetFolder(m_tree.GetFocusedNode());
    if (!folder)
        return {};
    Selection selection{.folder = folder->name, .focused = m_tree.GetParameter(m_tree.GetFocusedNode())};
    // Only rows in the folder of the focused row are kept, since SelectAgain() selects within one
    // folder.
    for (const int row : m_tree.GetSelectedNodes())
        if (const TQuRef<KYxScalar> parameter = m_tree.GetParameter(row); parameter && m_tree.GetFolder(row) == folder)
            selection.parameters.push_back(parameter);
    return selection;
}

void EquationParamDlg::SelectAgain(const Selection& selection)
{
    // The folder is found by name, and the first of that name wins.
    const std::vector<ParamTreeFolder>& folders = m_tree.GetFolders();
    const auto folder = std::ranges::find(folders, selection.folder, &ParamTreeFolder::name);
    if (folder == folders.end() || !folder->rows.contains(selection.focused)) {
        // The folder is gone or no longer holds the focused parameter, so the focus moves to
        // wherever that parameter now stands, if anywhere.
        if (const int row = m_tree.FindRow(selection.focused); row != VEQxTreeListNodes::kNone)
            m_tree.SetFocusedNode(row);
        return;
    }
    m_tree.ClearSelection();
    for (const TQuRef<KYxScalar>& parameter : selection.parameters)
        if (const auto row = folder->rows.find(parameter); row != folder->rows.end())
            m_tree.SelectNode(row->second);
    // at() cannot throw here, because contains() above has already found this parameter.
    m_tree.SetFocusedNode(folder->rows.at(selection.focused));
}
