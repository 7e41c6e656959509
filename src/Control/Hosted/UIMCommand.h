// A command whose options stand in a panel of the main window.
#pragma once

#include "ZOUI/DocCmd.h"

class QVxUIMCommand : public ZOxDocStateCmd
{
public:
    explicit QVxUIMCommand(ZOxSceneDoc* document) : ZOxDocStateCmd(document, true) {}

    // Told when the key goes down in one of the command's picking steps. What follows isn't up to these: Enter commits
    // when it is released, and Esc ends the step.
    virtual void OnEnterToCommit() {}
    virtual void OnEscToCancel() {}
};
