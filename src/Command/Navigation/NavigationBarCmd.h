// Shows and hides the navigation bar of a view.
#pragma once

#include "Command/Navigation/ZorloNavViewCmd.h"

class QVxNavigationBarCmd : public QVxZorloNavViewCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxNavigationBarCmd(ZOxView* view) : QVxZorloNavViewCmd(view, true) {}

    void OnCommand();
    void OnUpdateCommand(CCmdUI* ui);
    void OnCloseCmd();
};
