// The base of event targets that move the camera of a scene view.
#pragma once

#include "Scene/Selector/ViewObserverTarget.h"

class QVxViewDragger;

class QVxViewTarget : public QVxViewObserverTarget
{
    DECLARE_MESSAGE_MAP()

public:
    YUxTargetStatus OnEvent(YUxEvent* event) override;
    void OnTerminate(int64_t reason) override; // ends the drag too; a cancelled one takes back what it did
    void OnSuspend() override;                 // ends the drag: its button or key is released over another command
    YUxTargetStatus OnExtendContextMenu(YUxEvent* event) override;
    VOxSceneViewObserver* GetViewObserver() override { return nullptr; }

    virtual int GetContextMenuId() { return 0; }             // 0: none of its own; negative: no menu at all
    virtual QVxViewDragger* GetDragger() { return nullptr; } // of the drag that may be running

    virtual int GetHeldKey() const { return 0; } // the target is active as long as the user holds it; 0: no such key

    virtual bool ServesNavigationTools() const { return false; } // which lie over the view whatever runs

    // The mouse is taken away in the middle of a drag, or the keys go to another program.
    YUxTargetStatus OnCancelMode(YUxEvent* event);
    YUxTargetStatus OnKillFocus(YUxEvent* event);

protected:
    QVxViewTarget() = default;

    virtual YUxTargetStatus OnInterrupted(); // ends the drag; the target goes on
};
