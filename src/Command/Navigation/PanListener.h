// Move the view whatever command runs: with the middle button, by dragging while F2 is held, and with the arrow keys.
// Add one of each to the common listeners of each document.
#pragma once

#include "Command/Navigation/ViewPanner.h"
#include "Command/View/ViewTarget.h"

#include <memory>

class QVxPanListener : public QVxViewTarget
{
    DECLARE_MESSAGE_MAP()

public:
    YUxTargetStatus OnActivate() override;
    void OnTerminate(int64_t reason) override;
    int GetContextMenuId() override { return -1; }
    QVxViewDragger* GetDragger() override { return m_panner.get(); }

    virtual YUxTargetStatus OnMouseMove(YUxEvent* event);
    virtual YUxTargetStatus OnMouseLButtonUp(YUxEvent* event);
    virtual YUxTargetStatus OnMouseLButtonDown(YUxEvent* event);
    YUxTargetStatus OnMouseMButtonUp(YUxEvent* event);
    YUxTargetStatus OnMouseMButtonDown(YUxEvent* event);
    YUxTargetStatus OnKeyDown(YUxEvent* event);
    YUxTargetStatus OnKeyUp(YUxEvent* event);

protected:
    YUxTargetStatus OnInterrupted() override;

private:
    std::unique_ptr<QVxViewPanner> m_panner; // while active
    // The press of the middle button that made the listener ask to become active.
    VOxSceneView* m_pressedView = nullptr;
    CPoint m_pressedPoint;
};

class QVxArrowPanListener : public QVxViewTarget
{
    DECLARE_MESSAGE_MAP()

public:
    YUxTargetStatus OnActivate() override { return {}; }
    YUxTargetStatus OnKeyDown(YUxEvent* event);
};
