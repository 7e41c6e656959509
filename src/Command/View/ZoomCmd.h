// Zooms while the user drags up or down in a view; a click ends it.
#pragma once

#include "Command/View/DragCmdTarget.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/TargetResolver.h"

class ZOxCtxMenuExtender;

class QVxZoomCmdTarget : public QVxDragCmdTarget
{
public:
    QVxZoomCmdTarget();

    YUxTargetStatus OnActivate() override;
};

class QVxZoomCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxZoomCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, false) {}

    void OnAddCommonListeners() override;
    YUxTargetResolver* GetResolver() override { return &m_resolver; }

    void OnZoom();
    int OnExtendContextMenu(ZOxCtxMenuExtender* extender);

private:
    QVxZoomCmdTarget m_target;
    ZOxTargetResolver m_resolver{&m_target};
};
