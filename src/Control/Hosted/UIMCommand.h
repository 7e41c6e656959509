// A command whose options stand in a panel of the main window.
#pragma once

#include "Scene/Selector/PanelCommand.h"
#include "ZOUI/Command/DocCmd.h"

class QVxUIMDialogState;

class QVxUIMCommand : public ZOxDocStateCmd, public QVxPanelCommand
{
public:
    explicit QVxUIMCommand(ZOxSceneDoc* document) : ZOxDocStateCmd(document, true) {}

    QVxUIMDialogState* GetDialogState() const { return m_dialogState; }
    void SetDialogState(QVxUIMDialogState* state) { m_dialogState = state; } // not owned

    void OnEnterToCommit() override;
    void OnEscToCancel() override;

private:
    QVxUIMDialogState* m_dialogState = nullptr;
};
