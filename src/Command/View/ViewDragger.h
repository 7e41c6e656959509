// One drag that moves the camera of a scene view.
#pragma once

#include "Jo/Camera.h"
#include "MFC/Rect.h"

class VOxSceneView;
struct YUxEvent;

class QVxViewDragger
{
public:
    QVxViewDragger() = default;
    QVxViewDragger(const QVxViewDragger&) = delete;
    virtual ~QVxViewDragger(); // ends the drag

    virtual void Drag(CPoint point) = 0; // a step to the point, while there is a view
    virtual void Repeat() {}             // a step without new input
    // Both let go of the mouse and the view, and end what BeginChange began.
    virtual void End();
    virtual void Cancel(); // the camera is again as it was at the beginning

    void Begin(CPoint point, VOxSceneView* view);
    void SetLastPoint(CPoint point) { m_lastPoint = point; }
    void RestoreCamera();

    // Begin, and all that a drag of the user brings along: the camera's history has one entry for it, pictures come
    // soon, and the steering wheel is out of the way. Ending the change keeps the view.
    void BeginChange(CPoint point, VOxSceneView* view);
    void EndChange();

    VOxSceneView* GetView() const; // null when no drag runs, or its view was closed
    // The hand may tremble in a click. Who drags only some pixels takes his time.
    bool WasClick(const YUxEvent& release) const;
    CPoint GetStartPoint() const { return m_startPoint; }
    CPoint GetLastPoint() const { return m_lastPoint; }

private:
    CPoint m_startPoint, m_lastPoint;
    DWORD m_startTime = 0;
    HWND m_view = nullptr; // a handle, since the view may be closed in the middle of the drag
    JOxWorldCamera m_savedCamera{2, 2};
    bool m_isChanging = false;
    bool m_showedSteeringWheel = false;
};
