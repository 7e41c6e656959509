// The Parameters dialog: deletes parameters that nothing needs.
#include "Command/Parameters/EquationParamDlg.h"
#include "Command/Parameters/Groups/Resources.h"
#include "Command/Parameters/PurgeParamsDialog.h"
#include "JAx/Message.h"
#include "ZOSrv/CompositeRequest.h"
#include "ZOSrv/ProcessChangeRequestInfo.h"
#include "ZOUI/UIUtil.h"

void EquationParamDlg::OnPurgeParams()
{
    if (m_isReadOnly || OnParamEqnApply(true).IsError() || !GetDlg())
        return;
    QVxPurgeParamsDialog dialog(this);
    for (const ParamTreeFolder& folder : m_tree.GetFolders())
        for (const TQuRef<KYxScalar>& each : folder.parameters)
            if (each && each->IsVisible() && each->CanDelete({}) && !each->HasState(KYxScalar::Locked) &&
                !each->IsLinkedParameter() && !each->IsBrokenParameter() && !KYxParamUtil::IsProtected(*each) &&
                !m_tree.GetParameterRules().contains(each->GetName()))
                dialog.Add(each,
                           each->IsExportedParameter() ? QVxPurgeParamsDialog::Keep : QVxPurgeParamsDialog::Purge);
    if (dialog.IsEmpty()) {
        ZOxUIUtil::MessageBoxDummy(JAx::LoadJAxMessage(MSG_PARAM_NOTHING_TO_PURGE));
        return;
    }
    if (dialog.DoModal() != IDOK)
        return;
    const auto steps = MakeCounted<ZOxGenericCompositeRequest>(MSG_PARAM_PURGE, TQU_CHANGES_MODEL);
    for (const TQuRef<KYxScalar>& each : dialog.GetChosen())
        steps->AddRequest(DeleteParamRequest(each));
    if (steps->IsEmpty())
        return;
    ProcessChangeRequest({steps, m_document});
    if (!GetDlg())
        return;
    RemoveEditors();
    UpdateAllDisplays(true);
}
