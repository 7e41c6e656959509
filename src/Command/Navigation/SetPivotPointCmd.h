// Lets the user click the point of the model about which the view turns.
#pragma once

#include "Command/Navigation/ZorloNavCmdTarget.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/TargetResolver.h"

// Handles the events of the running command. The menu entries and the status text appear only
// while its state is Active; Done ends the command.
class QVxSetPivotPointCmdTarget : public QVxZorloNavCmdTarget
{
    DECLARE_MESSAGE_MAP()

public:
    virtual YUxTargetStatus OnExtendContextMenu(YUxEvent* event);
    YUxTargetStatus OnGetStatusText(YUxEvent* event);
    void OnDone();
};

class QVxSetPivotPointCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxSetPivotPointCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, false) {}

    void OnActivate() override;
    void OnTerminate(int64_t reason) override;
    YUxTargetResolver* GetResolver() override { return &m_resolver; }

    void OnUpdateCommand(CCmdUI* ui);

private:
    QVxSetPivotPointCmdTarget m_target;
    // Keeps a pointer to m_target, so it is declared after it: the target is built first and
    // destroyed last.
    ZOxTargetResolver m_resolver{&m_target};
};
