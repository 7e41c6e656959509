/*
 * Runs a command, or cancels it if it is already the active one of its document.
 */
#include "Command/View/ToggledCommand.h"

#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/SceneDocUI.h"

void ToggleCommand(ZOxDocCmd& command)
{
    ZOxSceneDocUI& ui = *command.GetDocUI();
    if (ui.GetActiveCommand() == &command)
        ui.TerminateActiveContext(yux::kCancel);
    else
        command.Execute();
}
