/*
 * Keeps the command that runs during an equation edit in step with the dialog's cell.
 * StartFromDialog executes it and hands the editor to the controller, and OnTerminate takes the
 * editor away again. Two flags, each set only for the length of a call, stop the two sides from
 * ending each other in a circle.
 */
#include "Command/Parameters/ParametersEquationEditorCommand.h"

#include "Command/Parameters/EquationParamDlg.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZrkYU/Event.h"

BEGIN_MESSAGE_MAP(QVxParametersEquationEditorCommand, ZOxDocStateCmd)
ON_FRAMEWORK_EVENT(RVEC_KEY_IN_VIEW, OnKeyInView)
END_MESSAGE_MAP()

QVxParametersEquationEditorCommand::QVxParametersEquationEditorCommand(ZOxSceneDoc* document)
    : ZOxDocStateCmd(document, true), ZOxUnsavedWork(this)
{
    m_controller.SetNonRVECTarget(this);
}

QVxParametersEquationEditorCommand::~QVxParametersEquationEditorCommand()
{
    m_controller.SetNonRVECTarget(nullptr);
}

void QVxParametersEquationEditorCommand::StartFromDialog(QVxRealEditCtrlBase* editor)
{
    Execute();
    m_controller.SetRVEC(editor);
}

void QVxParametersEquationEditorCommand::TerminateFromDialog()
{
    // OnTerminate removes the dialog's editors, which may lead back here; the flag keeps that from
    // finishing the command a second time.
    if (m_isClosingCell || !IsActive())
        return;
    m_isEndedByDialog = true;
    GetEventContext()->Finish(yux::kCancel);
    m_isEndedByDialog = false;
}

bool QVxParametersEquationEditorCommand::MayEnd()
{
    // When inactive or without a dialog there is nothing to take over, so the command may end.
    EquationParamDlg* dialog = IsActive() ? EquationParamDlg::GetDlg() : nullptr;
    return !dialog || dialog->EndEditor(true);
}

void QVxParametersEquationEditorCommand::OnTerminate(int64_t)
{
    if (EquationParamDlg* dialog = m_isEndedByDialog ? nullptr : EquationParamDlg::GetDlg()) {
        m_isClosingCell = true;
        dialog->RemoveEditors();
        m_isClosingCell = false;
        dialog->OnSelectCmdSuspended(); // it stays so for whoever has taken this one's place
    }
    m_controller.SetRVEC(nullptr);
}

// Who has turned the view goes on as if he were in the cell.
void QVxParametersEquationEditorCommand::OnKeyInView(const YUxEvent* event)
{
    if (EquationParamDlg* dialog = EquationParamDlg::GetDlg())
        dialog->OnKeyInView(UINT(event->wParam));
}
