// A command of one view: it turns, frames or decorates what that view shows.
#pragma once

#include "ZOUI/Command/Command.h"

class ZOxView;

class ZOxViewCmd : public ZOxCommand
{
    DECLARE_DYNAMIC(ZOxViewCmd)
    DECLARE_MESSAGE_MAP()

public:
    ZOxViewCmd(ZOxView* view, bool endsOthers) : ZOxCommand(endsOthers), m_view(view) {}

    ZOxView* GetView() const { return m_view; }
    ZOxSceneDocUI* GetDocUI() const override;

private:
    ZOxView* m_view; // which owns the command
};
