/*
 * Keeps the state of one drag: where and when it began, the camera at that time, and the view,
 * which captures the mouse. Begin starts a plain drag, and BeginChange adds the history entry,
 * interactive drawing and the hidden steering wheel, which EndChange closes or takes back. GetView
 * is null without a drag, so End and Cancel do no harm then.
 */
#include "Command/View/ViewDragger.h"

#include "VO/SceneView.h"
#include "VO/ZorloNavTool.h"
#include "Windows/Message.h"
#include "ZrkYU/Event.h"

QVxViewDragger::~QVxViewDragger()
{
    QVxViewDragger::End();
}

VOxSceneView* QVxViewDragger::GetView() const
{
    // The permanent map knows only windows that have an MFC object, so a closed view gives null
    // and no dangling pointer.
    return m_view ? dynamic_cast<VOxSceneView*>(CWnd::FromHandlePermanent(m_view)) : nullptr;
}

void QVxViewDragger::Begin(CPoint point, VOxSceneView* view)
{
    m_startPoint = m_lastPoint = point;
    m_startTime = GetMessageTime();
    m_savedCamera = *view->GetGraphicsContext()->GetCamera();
    m_view = view->GetSafeHwnd();
    view->SetCapture();
}

bool QVxViewDragger::WasClick(const YUxEvent& release) const
{
    constexpr DWORD kLongest = 300; // milliseconds
    // A release 3 pixels away after 200 ms is a click unless the event says dragging; one at the
    // start point is a click after any time. The unsigned difference stays right when the message
    // time wraps around.
    return release.Position() == m_startPoint || (!release.dragging && GetMessageTime() - m_startTime < kLongest);
}

void QVxViewDragger::RestoreCamera()
{
    if (VOxSceneView* view = GetView())
        *view->GetGraphicsContext()->GetCamera() = m_savedCamera;
}

void QVxViewDragger::End()
{
    EndChange();
    // Another window may have the capture by now, and keeps it.
    if (const VOxSceneView* view = GetView(); view && CWnd::GetCapture() == view)
        ReleaseCapture();
    m_view = nullptr;
}

void QVxViewDragger::Cancel()
{
    // End clears the view, so the camera has to be restored first.
    RestoreCamera();
    End();
}

void QVxViewDragger::BeginChange(CPoint point, VOxSceneView* view)
{
    // Closes a change that is still open, perhaps in another view, so that each beginning gets its
    // end.
    EndChange();
    view->RememberCameraChangeBegin();
    Begin(point, view);
    view->BeginInteractive();
    m_isChanging = true;
    if (VOxZorloNavTool* tool = view->GetZorloNavTool()) {
        m_showedSteeringWheel = tool->SteeringWheelShown();
        tool->SetSteeringWheelShown(false);
    }
}

void QVxViewDragger::EndChange()
{
    // The flag is cleared at once, so a second call does nothing.
    VOxSceneView* view = std::exchange(m_isChanging, false) ? GetView() : nullptr;
    if (!view)
        return;
    view->RememberCameraChangeEnd();
    view->EndInteractive();
    view->InvalidateView(ZOX_UPDATE_SCENE, false);
    if (VOxZorloNavTool* tool = view->GetZorloNavTool())
        tool->SetSteeringWheelShown(m_showedSteeringWheel);
}
