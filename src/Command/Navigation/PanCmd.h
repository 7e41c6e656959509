// Moves the view while the user drags in it; a click ends it.
#pragma once

#include "Command/View/DragCmdTarget.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/TargetResolver.h"

class ZOxCtxMenuExtender;

class QVxPanCmdTarget : public QVxDragCmdTarget
{
public:
    QVxPanCmdTarget();

    YUxTargetStatus OnActivate() override;
};

class QVxPanCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxPanCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, false) {}

    void OnAddCommonListeners() override;
    // The resolver is a member, so the pointer is good as long as the command lives.
    YUxTargetResolver* GetResolver() override { return &m_resolver; }

    void OnPan();
    int OnExtendContextMenu(ZOxCtxMenuExtender* extender);

private:
    QVxPanCmdTarget m_target;
    // Built from the address of m_target, which is therefore declared first: members are destroyed
    // in reverse, so the target outlives the resolver.
    ZOxTargetResolver m_resolver{&m_target};
};
