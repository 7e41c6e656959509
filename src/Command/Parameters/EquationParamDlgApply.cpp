// The Parameters dialog: turns what an editor holds into changes of the model.
#include "Command/Parameters/EquationParamDlg.h"
#include "Command/Parameters/Resources.h"
#include "QvSrv/Dimension/EditFeatureDimensionReq.h"
#include "QvSrv/Parameter/EditParamEqnReq.h"
#include "ZOSrv/ProcessChangeRequestInfo.h"
#include "ZOSrv/SceneDoc.h"

EqnElementCtx EquationParamDlg::BuildEqnCtx(const TQuRef<KYxScalar>& parameter) const
{
    return BuildEqnElementCtx(parameter, GetDependencyTextOverrides());
}

JAxResult EquationParamDlg::OnParamEqnApply(bool moveFocus)
{
    JAxResult result;
    TQuRef<KYxScalar> parameter = m_editing.parameter;
    if (!ParamEqnApply(result, parameter))
        return result;
    if (!GetDlg())
        return result; // the change has closed it
    UpdateAndInvalidate(result, parameter);
    if (result.IsOk())
        return result;

    // The editor waits for a correction.
    if (moveFocus)
        m_tree.SetFocusedNode(m_editing.isNaming ? m_editing.newRow : m_editing.row);
    if (CEdit* editor = GetTextBox())
        editor->SetFocus();
    return result;
}

CEdit* EquationParamDlg::GetTextBox() const
{
    return m_editors.text ? static_cast<CEdit*>(m_editors.text.get()) : m_editors.value.get();
}

bool EquationParamDlg::ParamEqnApply(JAxResult& result, TQuRef<KYxScalar>& parameter)
{
    if (!HasActiveEditor())
        return false;
    CString text;
    if (m_editors.value)
        text = m_editors.value->GetValueAsString();
    else if (m_editors.text)
        m_editors.text->GetWindowText(text);

    if (m_editing.isNaming) {
        if (text.empty()) { // the user has thought better of it
            RemoveEditorsAndNewRow();
            return false;
        }
        result = AddNewParameter(m_editing.kind, text, parameter);
        return true;
    }
    if (!parameter)
        return false;

    const EqnElementCtx before = BuildEqnCtx(parameter);
    ParamData data;
    bool isChanged = false;
    switch (m_editing.column) {
    case PARAM_NAME:
        isChanged = !text.empty() && text != before.name;
        data.SetName(text);
        break;
    case PARAM_EQUATION:
        isChanged = text != before.equation;
        data.SetEquation(text);
        break;
    case PARAM_COMMENT:
        isChanged = text != before.comment;
        data.SetComment(text);
        break;
    }
    if (!isChanged && !HasChangedRequest()) {
        RemoveEditors();
        return false;
    }
    result = EditParameter(parameter, isChanged ? data : ParamData());
    return true;
}

bool EquationParamDlg::HasChangedRequest() const
{
    const auto real = TQuRefCast<KYxReal>(m_editing.parameter);
    const bool hasTolerance = m_editors.toleranceRequest && real &&
                              m_editors.toleranceRequest->GetTolerance() != real->GetTolerance();
    return hasTolerance || (m_editors.formatRequest && m_editors.formatRequest->GetRequestModified());
}

JAxResult EquationParamDlg::EditParameter(const TQuRef<KYxScalar>& parameter, const ParamData& data,
                                          std::optional<KYxReal::EComputeType>)
{
    const auto steps = MakeCounted<QVxEditDimensionCompositeReq>();
    steps->AddRequest(MakeCounted<QVxEditParamEqnReq>(parameter, data));
    if (HasChangedRequest()) {
        steps->AddRequest(m_editors.toleranceRequest);
        if (m_editors.formatRequest->GetRequestModified())
            steps->AddRequest(m_editors.formatRequest);
    }
    const bool changesModel = m_editing.column == PARAM_EQUATION || m_editing.column == PARAM_TOLERANCE;
    if (changesModel && m_bImmediateUpdate)
        steps->AddRequest(MakeCounted<QVxPartialUpdateRequest>(m_component));
    return ProcessChangeRequest({steps, m_document});
}

JAxResult EquationParamDlg::ProcessChangeRequest(const ZOxProcessChangeRequestInfo& info)
{
    // No click reaches the rows until they show the result.
    const HWND tree = m_tree.Handle();
    m_ownRequest = info.GetRequest().get();
    const bool wasDisabled = ::EnableWindow(tree, FALSE);
    const JAxResult result = info.ProcessChangeRequest();
    if (!GetDlg())
        return result;
    if (!wasDisabled)
        ::EnableWindow(tree, TRUE);
    m_ownRequest = nullptr;
    return result;
}

void EquationParamDlg::UpdateAndInvalidate(const JAxResult& result, const TQuRef<KYxScalar>& parameter)
{
    if (result.IsError())
        return;
    RemoveEditors();
    UpdateParamEqnApply(result, parameter);
}

void EquationParamDlg::UpdateParamEqnApply(const JAxResult&, const TQuRef<KYxScalar>& parameter)
{
    UpdateControlAllRowValues([&](const TQuRef<KYxScalar>& each) { return each == parameter; });
}

void EquationParamDlg::OnParamEqnUpdate()
{
    if (OnParamEqnApply(true).IsError() || !GetDlg())
        return;
    ProcessChangeRequest({MakeCounted<QVxPartialUpdateRequest>(m_component), m_document});
    UpdateAllDisplays(true);
}

void EquationParamDlg::RefreshUpdateButtonState()
{
    GetDlgItem(IDC_PARAM_UPDATE)->EnableWindow(!m_isReadOnly && !m_bImmediateUpdate);
}
