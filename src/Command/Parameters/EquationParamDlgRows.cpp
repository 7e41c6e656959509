// The Parameters dialog: parameters that the user adds, deletes and copies.
#include "Command/Parameters/EquationParamDlg.h"
#include "Command/Parameters/Resources.h"
#include "JAx/Message.h"
#include "JAxShared/ClipboardManager.h"
#include "ZOSrv/ProcessChangeRequestInfo.h"

// The button is called like the kind that it adds: the last one that was chosen from its menu.
void EquationParamDlg::OnAddParamClick()
{
    CMenu& kinds = *m_addMenu.GetSubMenu(0);
    UINT chosen = std::exchange(m_addButton.m_nMenuResult, 0);
    CString caption, text;
    m_addButton.GetWindowText(caption);
    for (UINT i = 0; chosen == 0 && i < kinds.GetMenuItemCount(); ++i) {
        kinds.GetMenuString(i, text, MF_BYPOSITION);
        if (text == caption)
            chosen = kinds.GetMenuItemID(i);
    }
    kinds.GetMenuString(chosen, text, MF_BYCOMMAND);
    m_addButton.SetWindowText(text);
    AddParameterOf(chosen);
}

void EquationParamDlg::AddParameterOf(UINT menuItem)
{
    if (m_isReadOnly || OnParamEqnApply(true).IsError() || m_editing.isNaming)
        return;
    switch (menuItem) {
    case ID_PARAM_ADD_REAL:
        return CreateEditorForNewParameter(KYxScalar::RealScalar);
    case ID_PARAM_ADD_TEXT:
        return CreateEditorForNewParameter(KYxScalar::TextScalar);
    case ID_PARAM_ADD_BOOLEAN:
        return CreateEditorForNewParameter(KYxScalar::BooleanScalar);
    }
}

// The new row shows whatever is filtered or closed.
void EquationParamDlg::CreateEditorForNewParameter(KYxScalar::EScalarType kind)
{
    const ParamTreeFolder* folder = m_tree.GetFolder(ParamTreeFolder::UserParameters);
    if (!folder)
        return;
    m_editing.isAdding = true;
    m_editing.isNaming = true;
    m_editing.kind = kind;
    m_tree.PushDisableRedraw();
    const int row = m_tree.AddNode(folder->node, {});
    m_tree.SetRowFont(row, GetApplicationFontNameAndSize());
    if (kind != KYxScalar::RealScalar)
        m_tree.SetCellValue(
            row, PARAM_UNIT,
            JAx::LoadJAxMessage(kind == KYxScalar::TextScalar ? MSG_PARAM_TYPE_TEXT : MSG_PARAM_TYPE_BOOLEAN));
    m_tree.ShowCheckBox(row, PARAM_KEY, false);
    m_tree.ShowCheckBox(row, PARAM_EXPORT, false);
    m_tree.PopDisableRedraw();
    m_editing.newRow = row;
    CreateEditor(row, PARAM_NAME, true);
    m_editing.isAdding = false;
}

JAxResult EquationParamDlg::AddNewParameter(KYxScalar::EScalarType kind, const std::wstring& name,
                                            TQuRef<KYxScalar>& created)
{
    ParamData data(name);
    if (kind == KYxScalar::TextScalar) {
        data.SetStringValue({});
    } else if (kind == KYxScalar::BooleanScalar) {
        data.SetBooleanValue(true);
    } else {
        data.SetEquation(L"1.0");
        data.SetUnit(GetDefaultLengthString());
    }
    const auto request = MakeCounted<QVxCreateParamEqnReq>(data);
    const JAxResult result = ProcessChangeRequest({request, m_document});
    if (result.IsError())
        return result;
    created = m_lastCreated = request->GetParameter();
    m_editing.isNaming = false;
    // The row that was named is the new parameter's.
    ParamTreeFolder& folder = *m_tree.GetFolder(ParamTreeFolder::UserParameters);
    folder.parameters.push_back(created);
    m_tree.BindRow(std::exchange(m_editing.newRow, VEQxTreeListNodes::kNone), folder, created);
    return result;
}

std::wstring EquationParamDlg::GetDefaultLengthString() const
{
    return m_fragment->GetUnitManager()->System().InstanceLength()->GetText();
}

void EquationParamDlg::OnCopyParameterName()
{
    if (const TQuRef<KYxScalar> parameter = m_tree.GetParameter(m_tree.GetFocusedNode()))
        JAxShared::ZedadaroClipboardManager(true).PlaceTextOnClipboard(parameter->GetName());
}

void EquationParamDlg::OnCopyRow()
{
    m_tree.CopyToClipboard();
}
