// What a picking step tells a command whose options stand in a panel of the main window.
#pragma once

class QVxPanelCommand
{
public:
    virtual ~QVxPanelCommand() = default;

    // Told when the key goes down in one of the command's picking steps. What follows isn't up to these: Enter commits
    // when it is released, and Esc ends the step.
    virtual void OnEnterToCommit() = 0;
    virtual void OnEscToCancel() = 0;
};
