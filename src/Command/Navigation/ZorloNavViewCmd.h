// The base of commands that switch a navigation tool of one view on and off.
#pragma once

#include "Command/Navigation/ZorloNavCmdTarget.h"
#include "ZOUI/Command/TargetResolver.h"
#include "ZOUI/Command/ViewCmd.h"

class VOxZorloNavTool;

class QVxZorloNavViewCmd : public ZOxViewCmd
{
public:
    YUxTargetResolver* GetResolver() override { return &m_resolver; }

protected:
    using ZOxViewCmd::ZOxViewCmd;

    VOxSceneView* GetSceneView() const; // null when the view shows something else
    VOxZorloNavTool* GetTool() const;
    void Attach(bool isShown); // the tool that has just been switched on or off

    QVxZorloNavCmdTarget m_target;

private:
    ZOxTargetResolver m_resolver{&m_target};
};
