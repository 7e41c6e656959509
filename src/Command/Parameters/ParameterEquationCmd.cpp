/*
 * Handles a document's parameters command and the framework events that go with it. OnCommand
 * opens the dialog, and does so for the running command if a new-parameter event came before.
 * OnListParamEvent runs a modal chooser and leaves the chosen name in the answer object of
 * QVxRealEditCtrl. The constructor also registers the command that runs while an equation is
 * edited.
 */
#include "Command/Parameters/ParameterEquationCmd.h"

#include "Command/Parameters/EquationParamDlg.h"
#include "Command/Parameters/ParameterEquationCmdEvent.h"
#include "Command/Parameters/ParametersEquationEditorCommand.h"
#include "Command/Parameters/Resources.h"
#include "Control/ValueEntry/RealEditCtrl.h"
#include "Control/ValueEntry/SelectParamDlg.h"
#include "MFC/CmdUI.h"
#include "QiKy/FlatPatternUtil.h"
#include "Util/ModelingChange.h"
#include "ZOUI/Command/CommandEvents.h"
#include "ZOUI/Command/SceneDocUI.h"

BEGIN_MESSAGE_MAP(QVxParameterEquationCmd, ZOxDocCmd)
ON_COMMAND(ID_PARAMETERS, OnCommand)
ON_UPDATE_COMMAND_UI(ID_PARAMETERS, OnUpdateCommand)
ON_FRAMEWORK_EVENT(RVEC_NEW_PARAMETER, OnNewParameterEvent)
ON_FRAMEWORK_EVENT(RVEC_LIST_PARAMETERS, OnListParamEvent)
ON_FRAMEWORK_EVENT(ZOX_SYSTEM_UNIT_CHANGE, OnDocumentUnitsChange)
END_MESSAGE_MAP()

TQuSubject QVxParameterEquationCmdEvent::GetSubject()
{
    // Only the address matters, as an identity; the value is never read.
    static const char allDocuments = 0;
    return &allDocuments;
}

QVxParameterEquationCmd::QVxParameterEquationCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true)
{
    auto editorCmd = std::make_unique<QVxParametersEquationEditorCommand>(document);
    // Taken before the move, after which the document's UI owns the command.
    m_editorCmd = editorCmd.get();
    document->UI()->AddCommand(std::move(editorCmd));
}

void QVxParameterEquationCmd::OnCommand()
{
    EquationParamDlg* dialog = EquationParamDlg::CreateDlg(GetDocument());
    // The exchange stands first in the condition, so the mark is cleared even when no dialog came
    // up, and can't affect the next call.
    if (std::exchange(m_isForValue, false) && dialog)
        dialog->OpenForRunningCommand();
}

// A simplified copy of an assembly has its parameters from elsewhere, and so has a flat pattern.
void QVxParameterEquationCmd::OnUpdateCommand(CCmdUI* ui)
{
    // The base sets the usual state first; what follows can only disable the command.
    ZOxDocCmd::OnUpdateCommand(ui);
    const auto* flatPatterns = TQu::StaticInterfaceSet().Find<QOxFlatPatternUtil>(JAxGuidForQOxFlatPatternUtil);
    if (!IsModelingChangeAllowed(*GetDocument()) || (flatPatterns && flatPatterns->IsEditingFlatPattern(GetDocument())))
        ui->Enable(FALSE);
}

void QVxParameterEquationCmd::OnListParamEvent(const QVxSendRVECData* request)
{
    QVxSelectParamDlg dialog(request->fragment, request->requester);
    dialog.SetPosRect(request->rect);
    dialog.SetLookupFnCtx(request->lookup);
    if (const auto* edit = dynamic_cast<const QVxRealEditCtrlBase*>(request->requester))
        dialog.SetEditedParameter(edit->GetParameter());
    // On cancel, or when the list can't be made, the answer object stays as it was.
    if (!dialog.InitializeParameterList(true, true) || dialog.DoModal() != IDOK)
        return;
    QVxReceiveRVECData& answer = QVxRealEditCtrl::GetReceiveRVECDataObject();
    answer.isReceived = true;
    answer.SetText(dialog.GetParamName());
}

int QVxParameterEquationCmd::OnDocumentUnitsChange(void*)
{
    if (EquationParamDlg* dialog = EquationParamDlg::GetDlg())
        dialog->OnDocumentUnitsChange(GetDocument());
    return 0; // others hear it too
}
