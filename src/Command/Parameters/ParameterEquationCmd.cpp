#include "Command/Parameters/ParameterEquationCmd.h"

#include "Command/Parameters/EquationParamDlg.h"
#include "Command/Parameters/Resources.h"
#include "Control/ValueEntry/RealEditCtrl.h"
#include "Control/ValueEntry/SelectParamDlg.h"

BEGIN_MESSAGE_MAP(QVxParameterEquationCmd, ZOxDocCmd)
ON_COMMAND(ID_PARAMETERS, OnCommand)
ON_FRAMEWORK_EVENT(RVEC_LIST_PARAMETERS, OnListParamEvent)
END_MESSAGE_MAP()

void QVxParameterEquationCmd::OnCommand()
{
    EquationParamDlg::CreateDlg(GetDocument());
}

void QVxParameterEquationCmd::OnListParamEvent(const QVxSendRVECData* request)
{
    QVxSelectParamDlg dialog(request->fragment, request->requester);
    dialog.SetPosRect(request->rect);
    dialog.SetLookupFnCtx(request->lookup);
    if (!dialog.InitializeParameterList(true, true) || dialog.DoModal() != IDOK)
        return;
    QVxReceiveRVECData& answer = QVxRealEditCtrl::GetReceiveRVECDataObject();
    answer.isReceived = true;
    answer.SetText(dialog.GetParamName());
}
