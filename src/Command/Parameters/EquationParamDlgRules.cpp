// The Parameters dialog: when it may change anything, and with which units.
#include "Command/Parameters/EquationParamDlg.h"
#include "Command/Parameters/ParametersEquationEditorCommand.h"
#include "Command/Parameters/Resources.h"
#include "Control/Dimension/RVECToleranceDlg.h"
#include "QvSrv/Dimension/EditFeatureDimensionReq.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/ProcessChangeRequestInfo.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/UIUtil.h"

void EquationParamDlg::RefreshDesignUnit()
{
    m_designUnit = m_document ? KYxDesignUnit::Of(m_document->GetTQuDb()) : nullptr;
    m_fragment = m_designUnit ? m_designUnit->GetFragment() : nullptr;
}

bool EquationParamDlg::ShouldBeReadOnly() const
{
    const ZOxSceneDoc* active = KAxDocUtil::GetActiveDocument();
    if (!m_document || !m_fragment || !active || KAxDocUtil::GetEditingDocument(m_document) != active)
        return true;
    const bool isForCell = m_editors.command && m_editors.command->IsActive(); // also with what was started from there
    const bool isBusy =
        active->UI()->IsCommandContext() && !active->UI()->IsWorkingOnViews() && !isForCell && !IsForRunningCommand();
    return isBusy || !ZOxUIUtil::IsCommandEnabled(ID_PARAMETERS);
}

// One of its fields needs a parameter that there isn't yet.
void EquationParamDlg::OpenForRunningCommand()
{
    m_servedCommand = KAxDocUtil::GetActiveDocument()->UI()->GetActiveCommand();
    UpdateReadOnlyState();
}

bool EquationParamDlg::IsForRunningCommand() const
{
    const ZOxSceneDoc* active = KAxDocUtil::GetActiveDocument();
    return m_servedCommand && active && active->UI()->GetActiveCommand() == m_servedCommand;
}

void EquationParamDlg::UpdateReadOnlyState()
{
    const bool isReadOnly = ShouldBeReadOnly();
    if (isReadOnly == m_isReadOnly)
        return; // the tolerance buttons still follow the clicked row
    m_isReadOnly = isReadOnly;
    if (m_isReadOnly)
        RemoveEditorsAndNewRow();
    for (const int id :
         {IDC_PARAM_ADD, IDC_PARAM_LINK, IDC_PARAM_PURGE, IDC_PARAM_RESET_TO_UPPER, IDC_PARAM_RESET_TO_NOMINAL,
          IDC_PARAM_RESET_TO_LOWER, IDC_PARAM_RESET_TO_MEDIAN, IDC_PARAM_IMMEDIATE_UPDATE})
        GetDlgItem(id)->EnableWindow(!m_isReadOnly);
    EnableExchange();
    RefreshUpdateButtonState();
    m_tree.SetReadOnly(m_isReadOnly);
}

// --- Tolerance -------------------------------------------------------------------------------------------------------

void EquationParamDlg::ToleranceDlgDoModal()
{
    const TQuRef<KYxReal> real = TQuRefCast<KYxReal>(m_editing.parameter);
    if (!real)
        return;
    const auto request = MakeCounted<RVECModifyToleranceReq>(real);
    if (!QVxRVECToleranceDlg::EditTolerance(*request) || !GetDlg() || request->GetTolerance() == real->GetTolerance())
        return;
    ProcessWithUpdate(request);
}

void EquationParamDlg::EnableToleranceButtons(bool enable)
{
    for (QojButton* button : {&m_resetToNominal, &m_resetToLower, &m_resetToUpper, &m_resetToMedian})
        button->EnableWindow(enable && !m_isReadOnly);
}

void EquationParamDlg::OnResetParamsToNominal()
{
    OnResetParamsTolerance(KYxRealToleranceInfo::Nominal);
}

void EquationParamDlg::OnResetParamsToLower()
{
    OnResetParamsTolerance(KYxRealToleranceInfo::Lower);
}

void EquationParamDlg::OnResetParamsToUpper()
{
    OnResetParamsTolerance(KYxRealToleranceInfo::Upper);
}

void EquationParamDlg::OnResetParamsToMedian()
{
    OnResetParamsTolerance(KYxRealToleranceInfo::Median);
}

void EquationParamDlg::OnResetParamsTolerance(KYxReal::EComputeType type)
{
    if (OnParamEqnApply(true).IsOk())
        ProcessWithUpdate(MakeCounted<QVxResetRealsComputeTypeReq>(type));
}

void EquationParamDlg::ProcessWithUpdate(const SmartPtr<ZOxChangeRequest>& request)
{
    const auto steps = MakeCounted<QVxEditDimensionCompositeReq>();
    steps->AddRequest(request);
    ProcessAndUpdate(steps);
    if (!GetDlg())
        return;
    RemoveEditors();
    RefreshAfterOwnChange();
}
