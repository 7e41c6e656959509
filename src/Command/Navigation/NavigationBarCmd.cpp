/*
 * Toggles the navigation bar through the view's tool and attaches or detaches the command to
 * match; without a tool the command is disabled.
 */
#include "Command/Navigation/NavigationBarCmd.h"

#include "Command/Navigation/Resources.h"
#include "MFC/CmdUI.h"
#include "VO/ZorloNavTool.h"

BEGIN_MESSAGE_MAP(QVxNavigationBarCmd, ZOxViewCmd)
ON_COMMAND(ID_NAVIGATION_BAR, OnCommand)
ON_UPDATE_COMMAND_UI(ID_NAVIGATION_BAR, OnUpdateCommand)
ON_COMMAND(ID_NAVIGATION_BAR_CLOSE, OnCloseCmd)
END_MESSAGE_MAP()

void QVxNavigationBarCmd::OnCommand()
{
    VOxZorloNavTool* tool = GetTool();
    if (!tool)
        return;
    tool->SetNavigationBarShown(!tool->NavigationBarShown());
    // The state is read back from the tool, so Attach follows what is really shown.
    Attach(tool->NavigationBarShown());
}

void QVxNavigationBarCmd::OnUpdateCommand(CCmdUI* ui)
{
    ui->Enable(GetTool() != nullptr);
    ui->SetCheck(GetTool() && GetTool()->NavigationBarShown());
}

// Goes through OnCommand so that Attach is called here too.
void QVxNavigationBarCmd::OnCloseCmd()
{
    if (GetTool() && GetTool()->NavigationBarShown())
        OnCommand();
}
