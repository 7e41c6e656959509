/*
 * Passes the left button and the mouse moves of a command to the dragger that Start hands over. A
 * press begins a change of the camera, moves report each position, and a release ends the drag or,
 * if it was a click, cancels the command. The mouse handlers don't check the dragger for null, so
 * they need Start to have run before them.
 */
#include "Command/View/DragCmdTarget.h"

#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "VO/ZorloNavTool.h"
#include "ZOUI/Resources.h"
#include "ZrkYU/EventContext.h"

BEGIN_MESSAGE_MAP(QVxDragCmdTarget, QVxViewTarget)
ON_EVENT(WM_MOUSEMOVE, OnMouseMove)
ON_EVENT(WM_LBUTTONDOWN, OnMouseLButtonDown)
ON_EVENT(WM_LBUTTONUP, OnMouseLButtonUp)
ON_COMMAND(ID_DONE, OnDone)
END_MESSAGE_MAP()

void QVxDragCmdTarget::Start(std::unique_ptr<QVxViewDragger> dragger)
{
    m_dragger = std::move(dragger);
    VOxZorloNavTool::SetSteeringWheelShownAllViews(false);
}

void QVxDragCmdTarget::OnTerminate(int64_t reason)
{
    // The base ends or cancels the running drag through GetDragger, so the dragger must live until
    // this returns.
    QVxViewTarget::OnTerminate(reason);
    m_dragger.reset();
}

int QVxDragCmdTarget::GetContextMenuId()
{
    if (m_dragger && m_dragger->GetView())
        return -1;
    const VOxSceneView* view = VOxSceneUtil::GetActiveView();
    return view && view->Is3dView() ? m_menu : m_menuOfDrawing;
}

YUxTargetStatus QVxDragCmdTarget::OnMouseLButtonDown(YUxEvent* event)
{
    if (VOxSceneView* view = VOxSceneUtil::GetView(event))
        m_dragger->BeginChange(event->Position(), view);
    return {};
}

YUxTargetStatus QVxDragCmdTarget::OnMouseMove(YUxEvent* event)
{
    m_dragger->Drag(event->Position());
    return {};
}

YUxTargetStatus QVxDragCmdTarget::OnMouseLButtonUp(YUxEvent* event)
{
    // A release whose press found no scene view belongs to no drag, and the command goes on.
    if (!m_dragger->GetView())
        return {};
    if (m_dragger->WasClick(*event))
        return yux::kCancel;
    m_dragger->End();
    return {};
}

void QVxDragCmdTarget::OnDone()
{
    GetContext()->Finish(yux::kDone);
}
