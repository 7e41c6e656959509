#include "Command/Browser/Filter/SupportActions.h"

#include "Command/Browser/Filter/Resources.h"
#include "ZOUI/MenuContext.h"

enum : UINT
{
    IDM_COLLAPSE_ALL = 2617,
    IDM_EXPAND_ALL = 2619,
};

void QVxBrowserSupportActions::UpdateUI(QojDockPaneCmdUI* ui)
{
    if (IsActionSupported(ui->GetDockPaneAction()))
        ui->Enable(true);
}

int QVxBrowserSupportActions::IsActionSupported(EDockPaneActions action)
{
    int supported = 0;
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
