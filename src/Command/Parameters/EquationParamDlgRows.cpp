// The Parameters dialog: parameters that the user adds, deletes and copies.
#include "Command/Parameters/EquationParamDlg.h"
#include "Command/Parameters/Resources.h"
#include "JAx/Message.h"
#include "JAxShared/ClipboardManager.h"
#include "Main/GlobalConstants.h"
#include "ZOSrv/CompositeRequest.h"
#include "ZOSrv/ProcessChangeRequestInfo.h"
#include "ZOUI/UIUtil.h"
#include "ky/Parameters/ParameterAttributes.h"
#include "ky/Parameters/ParameterFolders.h"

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
    if (m_isReadOnly || OnParamEqnApply(true).IsError() || !GetDlg())
        return;
    RemoveEditorsAndNewRow(); // scrolling may have closed the editor of an unnamed one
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
    const uint32_t dirtyFlags = m_tree.GetDirtyFlags();
    const JAxResult result = ProcessChangeRequest({request, m_document});
    if (result.IsError() || !GetDlg())
        return result;
    m_tree.SetDirtyFlags(dirtyFlags); // the only new parameter has its row already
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

// Several rows can show the same parameter: its own and those in groups.
std::vector<TQuRef<KYxScalar>> EquationParamDlg::GetSelectedParameters() const
{
    std::vector<TQuRef<KYxScalar>> selected;
    for (const int row : m_tree.GetSelectedNodes())
        if (const TQuRef<KYxScalar> parameter = m_tree.GetParameter(row);
            parameter && std::ranges::count(selected, parameter) == 0)
            selected.push_back(parameter);
    return selected;
}

// --- Deleting --------------------------------------------------------------------------------------------------------

bool EquationParamDlg::IsParamUsedInInactiveRepresentation(const KYxScalar& parameter)
{
    return KYxParamUtil::IsUsedInOtherPosition(parameter);
}

SmartPtr<QVxEditParamEqnReq> EquationParamDlg::DeleteParamRequest(const TQuRef<KYxScalar>& parameter)
{
    if (!parameter || KYxParamUtil::IsProtected(*parameter))
        return nullptr;
    const auto request = MakeCounted<QVxEditParamEqnReq>(parameter);
    request->DeleteParameter();
    return request;
}

bool EquationParamDlg::CanDeleteTogether(const std::vector<TQuRef<KYxScalar>>& parameters)
{
    const KYxNodeSet together(parameters.begin(), parameters.end());
    return std::ranges::all_of(parameters, [&](const TQuRef<KYxScalar>& each) {
        return !KYxParamUtil::IsProtected(*each) && each->CanDelete(together);
    });
}

JAxResult EquationParamDlg::DeleteParams(std::vector<TQuRef<KYxScalar>> parameters)
{
    const auto steps =
        MakeCounted<ZOxGenericCompositeRequest>(JAxStringResource(MSG_PARAM_DELETE_PARAMETERS), TQU_CHANGES_MODEL);
    KYxNodeSet deleted;
    const auto isFree = [&](const TQuRef<KYxScalar>& each) { return each->CanDelete(deleted); };
    for (auto next = std::ranges::find_if(parameters, isFree); next != parameters.end();
         next = std::ranges::find_if(parameters, isFree)) {
        steps->AddRequest(DeleteParamRequest(*next));
        deleted.insert(*next);
        parameters.erase(next);
    }
    return ProcessChangeRequest({steps, m_document});
}

void EquationParamDlg::OnDeleteParam()
{
    FireCommandInvokeUiaEvent(ID_PARAM_DELETE);
    const std::vector<TQuRef<KYxScalar>> selected = GetSelectedParameters();
    if (m_isReadOnly || selected.empty())
        return;
    if (!CanDeleteTogether(selected)) {
        ZOxUIUtil::MessageBoxDummy(JAx::LoadJAxMessage(MSG_PARAM_SELECTION_IN_USE));
        return;
    }
    RemoveEditorsAndNewRow();
    if (DeleteParams(selected).IsError() || !GetDlg())
        return;
    m_lastCreated = nullptr;
    UpdateAllDisplays(true);
}

void EquationParamDlg::OnRemoveParam()
{
    const TQuRef<KYxScalar> parameter = m_tree.GetParameter(m_tree.GetFocusedNode());
    const TQuRef<KYxCustomParamFolder> group = m_tree.GetGroup(m_tree.TakeContextNode());
    if (m_isReadOnly || !parameter || !group)
        return;
    RemoveEditorsAndNewRow();
    const auto request = MakeCounted<QVxEditParamEqnReq>(parameter);
    request->RemoveFromCustomFolder(group->GetPrivateName());
    if (ProcessChangeRequest({request, m_document}).IsOk() && GetDlg())
        UpdateAllDisplays(true);
}

// --- Copies ----------------------------------------------------------------------------------------------------------

// Also those parameters count that no row shows.
std::wstring EquationParamDlg::MakePasteParameterName(const std::wstring& name) const
{
    const std::wstring copy = name + kNameJoint + JAx::LoadJAxMessage(MSG_PARAM_COPY_SUFFIX);
    std::wstring free = copy;
    for (int number = 2; m_fragment->FindVariable(free); ++number)
        free = copy + kNameJoint + std::to_wstring(number);
    return free;
}

SmartPtr<QVxCreateParamEqnReq> EquationParamDlg::DuplicateParamRequest(const TQuRef<KYxScalar>& parameter) const
{
    const EqnElementCtx original = BuildEqnCtx(parameter);
    ParamData data(MakePasteParameterName(original.name));
    data.SetComment(original.comment);
    if (original.real) {
        data.SetEquation(original.equation);
        data.SetUnit(original.unit);
    } else if (const auto boolean = TQuRefCast<KYxBool>(parameter)) {
        data.SetBooleanValue(boolean->GetValue());
    } else {
        data.SetStringValue(original.equation);
    }
    data.SetExported(parameter->IsExportedParameter());
    data.SetKeyParameter(parameter->IsKeyParameter());
    if (parameter->HasValueList()) {
        data.SetValueList(parameter->GetValueList());
        data.SetAllowCustomValue(parameter->AllowsCustomValue());
        data.SetAllowCustomOrder(parameter->AllowsCustomOrder());
    }

    const auto request = MakeCounted<QVxCreateParamEqnReq>(data);
    if (const auto format = TQu::FindAttribute<KYxFormatExportParamAttribute>(*parameter);
        format && parameter->IsExportedParameter())
        request->SetExportFormat(QVxFormatExportParamData(format->GetFormat()));
    return request;
}

void EquationParamDlg::OnDuplicateParam()
{
    FireCommandInvokeUiaEvent(ID_PARAM_DUPLICATE);
    const std::vector<TQuRef<KYxScalar>> selected = GetSelectedParameters();
    if (m_isReadOnly || selected.empty())
        return;
    RemoveEditorsAndNewRow();
    const auto steps =
        MakeCounted<ZOxGenericCompositeRequest>(JAxStringResource(MSG_PARAM_DUPLICATE_PARAMETERS), TQU_CHANGES_MODEL);
    SmartPtr<QVxCreateParamEqnReq> last;
    for (const TQuRef<KYxScalar>& parameter : selected)
        steps->AddRequest(last = DuplicateParamRequest(parameter));
    if (ProcessChangeRequest({steps, m_document}).IsError() || !GetDlg())
        return;
    m_lastCreated = last->GetParameter();
    UpdateAllDisplays(true);
    const int row = m_tree.FindRow(m_lastCreated);
    m_tree.SetFocusedNode(row);
    if (selected.size() == 1)
        CreateEditor(row, PARAM_NAME, true); // for a better name
}

// --- To the clipboard ------------------------------------------------------------------------------------------------

void EquationParamDlg::OnCopyParameterName()
{
    if (const TQuRef<KYxScalar> parameter = m_tree.GetParameter(m_tree.GetFocusedNode()))
        JAxShared::ZedadaroClipboardManager(true).PlaceTextOnClipboard(parameter->GetName());
}

void EquationParamDlg::OnCopyRow()
{
    m_tree.CopyToClipboard();
}
