// Brings mouse and keys to the navigation tools of the views, whatever command runs, and moves the camera with the
// middle button. It comes before a command's own listeners, since the tools lie over everything else.
//
// A listener that is suspended with its command hears nothing, so a document has two: the main one wakes its backup for
// that time.
#pragma once

#include "Command/Navigation/ZorloNavDragger.h"
#include "Command/View/ViewTarget.h"

class VOxSceneView;

class QVxZorloNavListener : public QVxViewTarget
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxZorloNavListener(QVxZorloNavListener* backup = nullptr); // not owned; rests until it is needed

    YUxTargetStatus OnEvent(YUxEvent* event) override;
    YUxTargetStatus OnActivate() override;
    void OnTerminate(int64_t reason) override;
    void OnSuspend() override;
    void OnResume() override;
    YUxTargetStatus OnExtendContextMenu(YUxEvent* event) override;
    YUxTargetStatus OnGetCursor(YUxEvent* event) override;
    QVxViewDragger* GetDragger() override { return &m_dragger; }
    bool ServesNavigationTools() const override { return true; }

    virtual YUxTargetStatus OnMouseMove(YUxEvent* event);
    virtual YUxTargetStatus OnMouseLButtonUp(YUxEvent* event);
    virtual YUxTargetStatus OnMouseLButtonDown(YUxEvent* event);
    virtual YUxTargetStatus OnMouseMButtonUp(YUxEvent* event);
    virtual YUxTargetStatus OnMouseMButtonDown(YUxEvent* event);
    virtual YUxTargetStatus OnMouseMButtonDblClk(YUxEvent* event);
    virtual YUxTargetStatus OnMouseRButtonUp(YUxEvent* event);
    virtual YUxTargetStatus OnMouseRButtonDown(YUxEvent* event);
    virtual YUxTargetStatus OnMouseWheel(YUxEvent* event);
    virtual YUxTargetStatus OnSetCursor(YUxEvent* event);
    YUxTargetStatus OnSpaceball(YUxEvent* event);
    YUxTargetStatus OnMouseLeave(YUxEvent* event);
    YUxTargetStatus OnKeyDown(YUxEvent* event);
    YUxTargetStatus OnKeyUp(YUxEvent* event);

    void EnableSetCursor(bool enable); // for the tools in all views of the document

protected:
    YUxTargetStatus OnInterrupted() override;

    void StopHoggingMessages(); // the others hear the view again
    static void OnResume_StopHoggingMessages();

private:
    static UINT GetAplicableMiddleMouseBtnOption(); // the command that the middle button works as now
    void Trace(std::wstring_view event) const;
    void ClearTools();
    void BeginMiddleDrag(VOxSceneView& view, CPoint point);
    void HandOver(YUxEvent& event);

    QVxZorloNavListener* const m_backup;
    bool m_isResting = false;
    const YUxEvent* m_takenEvent = nullptr; // which comes again when the listener is active; only compared
    QVxZorloNavDragger m_dragger;
    bool m_isMouseInView = false;
    bool m_isLeftButtonDown = false, m_isPressTaken = false;
    int m_largestMove = -1; // pixels from the press of the middle button
};
