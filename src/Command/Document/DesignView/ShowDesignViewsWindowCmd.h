// Shows the window of the design views, or hides it. Others find it in the menu of the browser's folder of them.
#pragma once

#include "ZOUI/Command/Command.h"

class ZOxCtxMenuExtender;

class QVxShowDesignViewsWindowCmd : public ZOxCommand
{
    DECLARE_DYNAMIC(QVxShowDesignViewsWindowCmd)
    DECLARE_MESSAGE_MAP()

public:
    QVxShowDesignViewsWindowCmd() : ZOxCommand(false) {}

private:
    void OnShow();
    void OnUpdateShow(CCmdUI* ui);
    int OnExtendContextMenu(ZOxCtxMenuExtender* extender);
};
