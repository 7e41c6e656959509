// The base of event targets that work in scene views: keeps the target's observer attached to the view it works in.
#pragma once

#include "ZOUI/Command/EventTarget.h"

class VOxSceneView;
class VOxSceneViewObserver;

class QVxViewObserverTarget : public ZOxDocEventTarget
{
    DECLARE_MESSAGE_MAP()

public:
    YUxTargetStatus OnActivate() override;
    void OnTerminate(int64_t reason) override;
    void OnSuspend() override;
    void OnResume() override;

    virtual VOxSceneView* GetGraphicsView() const;       // null before activation, and once the view's window is gone
    virtual VOxSceneViewObserver* GetViewObserver() = 0; // may be null
    virtual void UpdateGraphics(bool erase);

    YUxTargetStatus OnSetFocus(YUxEvent* event);

protected:
    QVxViewObserverTarget() = default;

private:
    void Attach(VOxSceneView* view);
    void Detach();

    HWND m_view = nullptr; // a handle, since the view may be closed while the target runs
};
