// What the pane of the model browser offers in its menu.
#pragma once

#include "ZOUI/Frame/DockableWindowAction.h"

class QVxBrowserSupportActions : public ZOxDockableWindowAction
{
public:
    using ZOxDockableWindowAction::ZOxDockableWindowAction;

    void UpdateUI(QojDockPaneCmdUI* ui) override;
    int IsActionSupported(EDockPaneActions action) override;
    void ExtendDropdownMenu(ZOxMenuContext* menuContext) override;
    UINT GetFilterMenu() const override;
};
