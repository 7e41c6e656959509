// Shows what lies in a rectangle that the user draws over the view: with two clicks, or with a drag.
#pragma once

#include "Command/View/ViewTarget.h"
#include "Command/View/ZoomTransientObj.h"
#include "MFC/Rect.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/TargetResolver.h"

#include <memory>

class QVxDisplayObserver;
class VOxSceneView;

class QVxZoomWindowCmdTarget : public QVxViewTarget
{
    DECLARE_MESSAGE_MAP()

public:
    QVxZoomWindowCmdTarget();
    ~QVxZoomWindowCmdTarget() override;

    YUxTargetStatus OnActivate() override;
    void OnTerminate(int64_t reason) override;
    int GetContextMenuId() override;
    VOxSceneViewObserver* GetViewObserver() override;

    virtual YUxTargetStatus OnMouseMove(YUxEvent* event);
    virtual YUxTargetStatus OnMouseLButtonDown(YUxEvent* event);
    virtual YUxTargetStatus OnMouseLButtonUp(YUxEvent* event);
    void OnDone();

private:
    YUxTargetStatus Finish(YUxEvent* event); // at the second corner; goes on when that is only a line away
    void DrawRectangle(CSize view, const JOxColor& color);
    void DrawLine(double x1, double y1, double x2, double y2, const JOxColor& color);

    QVxZoomTransientObj m_rubberBand;
    CPoint m_first, m_second; // corners
    std::unique_ptr<QVxDisplayObserver> m_observer;
    bool m_isStarted = false; // the first corner is placed
};

class QVxZoomWindowCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxZoomWindowCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, false) {}

    void OnAddCommonListeners() override;
    YUxTargetResolver* GetResolver() override { return &m_resolver; }

    void OnZoomWindow();

private:
    QVxZoomWindowCmdTarget m_target;
    ZOxTargetResolver m_resolver{&m_target};
};

// Frames what the view shows between two of its pixels. What lies in the middle becomes the camera's target; without
// it a perspective only turns there.
void ZoomToWindow(VOxSceneView& view, CPoint first, CPoint second);
