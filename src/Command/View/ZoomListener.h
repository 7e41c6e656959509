// Zooms while F3 is held, and with the mouse wheel, whatever command runs. Add one to the common listeners of each
// document.
#pragma once

#include "Command/View/ViewTarget.h"
#include "Command/View/ViewZoomer.h"

#include <memory>

class QVxZoomListener : public QVxViewTarget
{
    DECLARE_DYNAMIC(QVxZoomListener)
    DECLARE_MESSAGE_MAP()

public:
    YUxTargetStatus OnActivate() override;
    void OnTerminate(int64_t reason) override;
    int GetContextMenuId() override { return -1; }
    QVxViewDragger* GetDragger() override { return m_zoomer.get(); }
    int GetHeldKey() const override { return VK_F3; }

    virtual YUxTargetStatus OnMouseMove(YUxEvent* event);
    virtual YUxTargetStatus OnMouseLButtonUp(YUxEvent* event);
    virtual YUxTargetStatus OnMouseLButtonDown(YUxEvent* event);
    YUxTargetStatus OnKeyDown(YUxEvent* event);
    YUxTargetStatus OnKeyUp(YUxEvent* event);
    YUxTargetStatus OnMouseWheel(YUxEvent* event); // also for listeners that are asked before this one

protected:
    YUxTargetStatus OnInterrupted() override;

private:
    std::unique_ptr<QVxViewZoomer> m_zoomer; // while active
};
