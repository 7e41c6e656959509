// Lets the user turn the view: inside the reticle freely, on its marks about one axis, around it about the view
// direction. Released with Shift, the view goes on turning until the next press. A click sets the centre.
#pragma once

#include "Command/Navigation/Rotate/RotateReticle.h"
#include "Command/Navigation/Rotate/ViewRotators.h"
#include "Command/View/ViewTarget.h"

#include <memory>

class QVxRotateTarget : public QVxViewTarget
{
    DECLARE_MESSAGE_MAP()

public:
    YUxTargetStatus OnActivate() override;
    void OnTerminate(int64_t reason) override;
    void OnSuspend() override;
    VOxSceneViewObserver* GetViewObserver() override { return m_observer.get(); }
    QVxViewDragger* GetDragger() override { return m_rotator.get(); }
    int GetContextMenuId() override;

    YUxTargetStatus OnMouseMove(YUxEvent* event);
    YUxTargetStatus OnMouseLButtonDown(YUxEvent* event);
    YUxTargetStatus OnMouseLButtonUp(YUxEvent* event);
    YUxTargetStatus OnTimer(YUxEvent* event);
    void OnDone();

protected:
    YUxTargetStatus OnInterrupted() override;

private:
    bool IsDragging() const { return m_rotator && m_rotator->GetView(); }
    UINT CursorShape(CPoint pixel, VOxSceneView& view); // the zone of the reticle
    void ShowReticle(bool show);
    void EndDrag();
    void StartAnimation(VOxSceneView& view);
    bool StopAnimation(); // false: the view wasn't turning by itself

    std::unique_ptr<QVxRotateObserver> m_observer; // while active
    std::unique_ptr<QVxViewRotator> m_rotator;     // of the last press in the reticle
    HWND m_timerWindow = nullptr;                  // null: the view doesn't turn by itself
    bool m_hasStopped = false;                     // the last press stopped it, and means nothing else
};
