// Moves the view while the user drags in it; a click ends it.
#pragma once

#include "Command/Navigation/ViewPanner.h"
#include "Command/View/ViewTarget.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/TargetResolver.h"

#include <memory>

class ZOxCtxMenuExtender;

class QVxPanCmdTarget : public QVxViewTarget
{
    DECLARE_MESSAGE_MAP()

public:
    YUxTargetStatus OnActivate() override;
    void OnTerminate(int64_t reason) override;
    int GetContextMenuId() override;
    QVxViewDragger* GetDragger() override { return m_panner.get(); }

    virtual YUxTargetStatus OnMouseMove(YUxEvent* event);
    virtual YUxTargetStatus OnMouseLButtonDown(YUxEvent* event);
    virtual YUxTargetStatus OnMouseLButtonUp(YUxEvent* event);
    void OnDone();

private:
    std::unique_ptr<QVxViewPanner> m_panner; // while active
};

class QVxPanCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxPanCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, false) {}

    void OnAddCommonListeners() override;
    YUxTargetResolver* GetResolver() override { return &m_resolver; }

    void OnPan();
    int OnExtendContextMenu(ZOxCtxMenuExtender* extender);

private:
    QVxPanCmdTarget m_target;
    ZOxTargetResolver m_resolver{&m_target};
};
