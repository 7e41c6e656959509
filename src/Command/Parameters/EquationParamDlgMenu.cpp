// The Parameters dialog: the context menu of its rows.
#include "Command/Parameters/EquationParamDlg.h"
#include "Command/Parameters/Resources.h"
#include "JAx/Message.h"
#include "QvSrv/SheetMetal/Util.h"
#include "ZOSrv/Linked/OleClientItem.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/MenuContext.h"
#include "ky/Parameters/ParameterFolders.h"

LRESULT EquationParamDlg::OnCellRightClick(WPARAM, LPARAM clicked)
{
    const auto& click = *reinterpret_cast<const VEQxRightClick*>(clicked);
    FireRightClickUiaEvent(click);
    const bool isSingle = m_tree.GetSelectedNodesCount() <= 1;
    int row = isSingle ? click.node : m_tree.GetFocusedNode();
    const TQuRef<KYxScalar> parameter = m_tree.GetParameter(row);
    if (OnParamEqnApply(true).IsError() || !GetDlg())
        return TRUE; // a refused text waits for its correction first
    // The rows may have been made anew.
    if (parameter && m_tree.GetParameter(row) != parameter)
        row = m_tree.FindRow(parameter);
    if (!m_tree.HasNode(row))
        return TRUE;
    m_tree.SetFocusedColumn(click.column);
    m_tree.SetFocusedNode(row);
    EnableToleranceButtons(bool(TQuRefCast<KYxReal>(parameter)));
    m_tree.TakeContextNode(); // of a menu from which nothing was chosen

    std::vector<MenuEntry> entries;
    if (!m_isReadOnly)
        entries = parameter ? GetParameterEntries(row, parameter) : GetFolderEntries(row);
    const auto hasNoHandler = [this](const MenuEntry& entry) {
        AFX_CMDHANDLERINFO handler;
        return !CCmdTarget::OnCmdMsg(entry.command, CN_COMMAND, nullptr, &handler);
    };
    std::erase_if(entries, hasNoHandler);
    if (parameter && isSingle) {
        if (!entries.empty())
            entries.insert(entries.begin(), {0, 0});
        entries.insert(entries.begin(),
                       {{ID_PARAM_COPY_NAME, ID_PARAM_COPY_NAME}, {ID_PARAM_COPY_ROW, ID_PARAM_COPY_ROW}});
    }

    CMenu popup;
    popup.CreatePopupMenu();
    for (const MenuEntry& entry : entries)
        if (entry.command)
            popup.AppendMenu(MF_STRING, entry.command, JAx::LoadJAxMessage(entry.text));
        else
            popup.AppendMenu(MF_SEPARATOR);
    POINT screen = click.point;
    ::ClientToScreen(m_tree.Handle(), &screen);
    ZOxMenuContext(nullptr, click.point, &popup).Show(this, screen);
    return TRUE;
}

// Of a workbook, a group, or parameters of another document. The built-in folders have none.
std::vector<EquationParamDlg::MenuEntry> EquationParamDlg::GetFolderEntries(int row)
{
    const ParamTreeFolder* folder = m_tree.GetFolder(row);
    if (!folder || folder->builtInId != -1)
        return {};
    m_tree.SetContextNode(row);

    std::vector<MenuEntry> entries;
    if (folder->IsLinkedFile()) {
        const ZOxOleClientItem* item = m_document->GetCntrItem(uint32_t(folder->modelReference));
        const bool isLinked = item && item->GetType() == ZOxOleContent::Link;
        if (isLinked)
            entries.push_back({ID_PARAM_CHANGE_SOURCE, MSG_PARAM_CHANGE_SOURCE});
        entries.push_back({ID_PARAM_DELETE_FOLDER, ID_PARAM_DELETE_FOLDER});
        if (item) {
            entries.push_back({ID_PARAM_EDIT_START_CELL, ID_PARAM_EDIT_START_CELL});
            entries.push_back({ID_PARAM_EDIT_WORKBOOK, MSG_PARAM_EDIT_WORKBOOK});
        }
        return entries;
    }
    if (const TQuRef<KYxCustomParamFolder> group = m_tree.GetGroup(row)) {
        if (!group->GetDisplayName().starts_with(JAx::LoadJAxMessage(MSG_PARAM_HIDDEN_GROUP)))
            entries.push_back({ID_PARAM_RENAME_GROUP, ID_PARAM_RENAME_GROUP});
        if (group->IsDeletable()) {
            entries.push_back({ID_PARAM_DELETE_FOLDER, ID_PARAM_DELETE_FOLDER});
            entries.push_back({ID_PARAM_DELETE_GROUP, ID_PARAM_DELETE_GROUP});
        }
        return entries;
    }
    if (!m_tree.GetCopier(row))
        return {}; // a step of the model brings these
    entries = {{ID_PARAM_CHANGE_SOURCE, MSG_PARAM_CHANGE_SOURCE},
               {ID_PARAM_EDIT_LINK, MSG_PARAM_EDIT_LINK},
               {ID_PARAM_DELETE_FOLDER, MSG_PARAM_DELETE_LINK}};
    if (m_tree.IsFolder(row))
        entries.push_back({ID_PARAM_OPEN_LINKED_DOCUMENT, MSG_PARAM_OPEN_LINKED_DOCUMENT});
    return entries;
}

std::vector<EquationParamDlg::MenuEntry> EquationParamDlg::GetParameterEntries(int row,
                                                                               const TQuRef<KYxScalar>& parameter)
{
    const std::vector<TQuRef<KYxScalar>> selected = GetSelectedParameters();
    const bool isSingle = selected.size() <= 1;
    std::vector<MenuEntry> entries;
    const auto add = [&](UINT command, bool isOffered = true) {
        if (isOffered)
            entries.push_back({command, command});
        return isOffered;
    };
    if (isSingle && parameter->IsExportedParameter() && parameter->GetScalarType() != KYxScalar::TextScalar)
        entries.push_back({parameter->GetScalarType() == KYxScalar::BooleanScalar ? UINT(ID_PARAM_BOOLEAN_EXPORT_FORMAT)
                                                                                  : UINT(ID_PARAM_EXPORT_FORMAT),
                           MSG_PARAM_EXPORT_FORMAT});

    const TQuRef<KYxCustomParamFolder> group = m_tree.GetGroup(row);
    if (m_tree.GetCopier(row)) { // what comes from another document changes with it
        std::ranges::copy(GetFolderEntries(row), std::back_inserter(entries));
        add(ID_PARAM_ADD_TO_GROUP);
        return entries;
    }

    const bool canChange = std::ranges::none_of(selected, [](const TQuRef<KYxScalar>& each) {
        return (each->GetModelState() & KYxScalar::Locked) || (each->IsLinkedParameter() && !each->IsBrokenParameter());
    });
    add(ID_PARAM_DUPLICATE, std::ranges::none_of(selected, [](const TQuRef<KYxScalar>& each) {
            return bool(ZUxUtil::GetPrivateParameterStyle(*each));
        }));
    if (canChange && isSingle && !ParamCellTraits(*parameter).IsReadOnly(PARAM_EQUATION) &&
        BuildEqnCtx(parameter).isEquationValid) {
        if (parameter->HasValueList())
            add(ID_PARAM_EDIT_VALUE_LIST);
        else
            add(ID_PARAM_MAKE_VALUE_LIST,
                parameter->GetScalarType() != KYxScalar::BooleanScalar && !JUxFinishUtil::GetParameterType(*parameter));
    }
    const bool canDelete = canChange && CanDeleteTogether(selected);
    const bool canRemove = isSingle && group && group->IsDeletable();
    add(ID_PARAM_ADD_TO_GROUP, canDelete || canRemove);
    add(ID_PARAM_DELETE, canDelete);
    if (add(ID_PARAM_REMOVE_FROM_GROUP, canRemove))
        m_tree.SetContextNode(m_tree.GetParentNode(row));
    add(ID_PARAM_LOCALIZE, parameter->IsLinkedParameter());
    add(ID_PARAM_ADD_TO_GROUP, !canDelete && !canRemove);
    return entries;
}
