#include "Command/View/ToggledCommand.h"

#include "ZOUI/DocCmd.h"
#include "ZOUI/SceneDocUI.h"

void ToggleCommand(ZOxDocCmd& command)
{
    ZOxSceneDocUI& ui = *command.GetDocUI();
    if (ui.GetActiveCommand() == &command)
        ui.TerminateActiveContext(yux::kCancel);
    else
        command.Execute();
}
