// Back to the cameras that a view had before, and forward again: as commands, and with F5 while any command runs.
#pragma once

#include "Command/View/ViewTarget.h"
#include "ZOUI/Command/ViewCmd.h"

class ZOxCtxMenuExtender;

class QVxPreviousViewCmd : public ZOxViewCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxPreviousViewCmd(ZOxView* view) : ZOxViewCmd(view, false) {}

    int OnExecute() override;
    void OnUpdatePreviousView(CCmdUI* ui);
    int OnExtendContextMenu(ZOxCtxMenuExtender* extender);
};

class QVxNextViewCmd : public ZOxViewCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxNextViewCmd(ZOxView* view) : ZOxViewCmd(view, false) {}

    int OnExecute() override;
    void OnUpdateNextView(CCmdUI* ui);
    int OnExtendContextMenu(ZOxCtxMenuExtender* extender);
};

// Add one to the common listeners of each document. Shift+F5 goes forward.
class QVxPreviousViewListener : public QVxViewTarget
{
    DECLARE_MESSAGE_MAP()

public:
    YUxTargetStatus OnActivate() override { return {}; }
    void OnTerminate(int64_t) override {}

    YUxTargetStatus OnKeyDown(YUxEvent* event);
};
