/*
 * Decides which actions the browser pane supports and fills its menus.
 */
#include "Command/Browser/Filter/SupportActions.h"

#include "Command/Browser/Filter/Resources.h"
#include "Command/Browser/Resources.h"
#include "ZOUI/MenuContext.h"

void QVxBrowserSupportActions::UpdateUI(QojDockPaneCmdUI* ui)
{
    // Only enables; an unsupported action keeps the state it had.
    if (IsActionSupported(ui->GetDockPaneAction()))
        ui->Enable(true);
}

int QVxBrowserSupportActions::IsActionSupported(EDockPaneActions action)
{
    int supported = 0;
    // An override by the API wins, even if it says 0. Otherwise just DockPaneMenu is supported.
    return IsActionOverridenbyAPI(action, supported) ? supported : action == DockPaneMenu;
}

void QVxBrowserSupportActions::ExtendDropdownMenu(ZOxMenuContext* menuContext)
{
    ZOxDockableWindowAction::ExtendDropdownMenu(menuContext);
    menuContext->AppendMenuResource(IDM_EXPAND_ALL);
    menuContext->AppendMenuResource(IDM_COLLAPSE_ALL);
}

UINT QVxBrowserSupportActions::GetFilterMenu() const
{
    return IDM_BROWSER_FILTERS;
}
