/*
 * Passes Enter and Esc on to the dialog state while one is set.
 */
#include "Control/Hosted/UIMCommand.h"

#include "Control/Hosted/UIMDialogState.h"

void QVxUIMCommand::OnEnterToCommit()
{
    if (m_dialogState)
        m_dialogState->OnEnterToCommit();
}

void QVxUIMCommand::OnEscToCancel()
{
    if (m_dialogState)
        m_dialogState->OnEscToCancel();
}
