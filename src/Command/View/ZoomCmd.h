// Zooms while the user drags up or down in a view; a click ends it.
#pragma once

#include "Command/View/ViewTarget.h"
#include "Command/View/ViewZoomer.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/TargetResolver.h"

#include <memory>

class ZOxCtxMenuExtender;

class QVxZoomCmdTarget : public QVxViewTarget
{
    DECLARE_MESSAGE_MAP()

public:
    YUxTargetStatus OnActivate() override;
    void OnTerminate(int64_t reason) override;
    int GetContextMenuId() override;
    QVxViewDragger* GetDragger() override { return m_zoomer.get(); }

    virtual YUxTargetStatus OnMouseMove(YUxEvent* event);
    virtual YUxTargetStatus OnMouseLButtonDown(YUxEvent* event);
    virtual YUxTargetStatus OnMouseLButtonUp(YUxEvent* event);
    void OnDone();

private:
    std::unique_ptr<QVxViewZoomer> m_zoomer; // while active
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
