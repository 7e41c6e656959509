/*
 * Pans the view from inside any command. While inactive, the listeners watch for a press and
 * answer kTake to become active; the dragging one then makes a panner, feeds it mouse positions
 * and drops it on termination. The arrow listener makes one step and is done at once. The handlers
 * check GetState() first, since the same messages arrive in both states.
 */
#include "Command/Navigation/PanListener.h"

#include "Command/View/Resources.h"
#include "JAxShared/Util.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "Windows/Input.h"
#include "ZOUI/UIUtil.h"

BEGIN_MESSAGE_MAP(QVxPanListener, QVxViewTarget)
ON_EVENT(WM_MOUSEMOVE, OnMouseMove)
ON_EVENT(WM_LBUTTONUP, OnMouseLButtonUp)
ON_EVENT(WM_LBUTTONDOWN, OnMouseLButtonDown)
ON_EVENT(WM_MBUTTONUP, OnMouseMButtonUp)
ON_EVENT(WM_MBUTTONDOWN, OnMouseMButtonDown)
ON_EVENT(WM_KEYDOWN, OnKeyDown)
ON_EVENT(WM_KEYUP, OnKeyUp)
END_MESSAGE_MAP()

BEGIN_MESSAGE_MAP(QVxArrowPanListener, QVxViewTarget)
ON_EVENT(WM_KEYDOWN, OnKeyDown)
END_MESSAGE_MAP()

// --- Dragging --------------------------------------------------------------------------------------------------------

YUxTargetStatus QVxPanListener::OnActivate()
{
    SetCursorShape(IDC_PAN);
    SetStatusText(MSG_PAN);
    m_panner = std::make_unique<QVxViewPanner>();
    // After the middle button the drag begins where it was pressed, not where the mouse is by now.
    // The exchange empties the field, so that a later start with F2 does not reuse the press.
    if (VOxSceneView* view = std::exchange(m_pressedView, nullptr))
        m_panner->BeginChange(m_pressedPoint, view);
    return {};
}

void QVxPanListener::OnTerminate(int64_t reason)
{
    QVxViewTarget::OnTerminate(reason);
    m_panner.reset();
}

YUxTargetStatus QVxPanListener::OnInterrupted()
{
    return yux::kDone; // nobody hears F2 or the button being released
}

YUxTargetStatus QVxPanListener::OnMouseMButtonDown(YUxEvent* event)
{
    if (GetState() == Active)
        return {};
    // Only noted here, as the panner does not exist before OnActivate.
    m_pressedView = VOxSceneUtil::GetView(event);
    m_pressedPoint = event->Position();
    return m_pressedView ? yux::kTake : yux::kContinue;
}

YUxTargetStatus QVxPanListener::OnMouseMButtonUp(YUxEvent*)
{
    return GetState() == Active ? yux::kDone : yux::kContinue;
}

YUxTargetStatus QVxPanListener::OnMouseLButtonDown(YUxEvent* event)
{
    // After F2 a drag begins with the left button. OnMouseLButtonUp ends that drag but not the
    // listener, so several drags fit into one hold of the key.
    if (VOxSceneView* view = GetState() == Active ? VOxSceneUtil::GetView(event) : nullptr)
        m_panner->BeginChange(event->Position(), view);
    return {};
}

YUxTargetStatus QVxPanListener::OnMouseMove(YUxEvent* event)
{
    if (GetState() != Active)
        return {};
    // Control ends the panning before this move reaches the panner.
    if (JAxSharedUtil::IsKeyPressed(VK_CONTROL))
        return yux::kDone;
    m_panner->Drag(event->Position());
    return {};
}

YUxTargetStatus QVxPanListener::OnMouseLButtonUp(YUxEvent*)
{
    if (GetState() == Active)
        m_panner->End();
    return {};
}

// --- Keys ------------------------------------------------------------------------------------------------------------

YUxTargetStatus QVxPanListener::OnKeyDown(YUxEvent* event)
{
    if (GetState() == Active || event->wParam != VK_F2 || !ZOxUIUtil::IsCommandEnabled(ID_PAN))
        return {};
    m_pressedView = nullptr; // another listener may have taken that press
    return yux::kTake;
}

YUxTargetStatus QVxPanListener::OnKeyUp(YUxEvent* event)
{
    if (GetState() != Active)
        return {};
    if (event->wParam == VK_F2)
        return yux::kDone;
    return event->wParam == VK_ESCAPE ? yux::kCancel : yux::kContinue;
}

YUxTargetStatus QVxArrowPanListener::OnKeyDown(YUxEvent* event)
{
    constexpr double kPartOfField = 1.0 / 15;
    constexpr UINT kInteractiveTime = 800; // milliseconds

    // The codes of left, up, right and down follow one another in this order, so one range covers
    // all four.
    const bool isArrow = event->wParam >= VK_LEFT && event->wParam <= VK_DOWN;
    // The inactive call just asks for activation; the step is made by a call that finds the
    // listener active.
    if (GetState() != Active)
        return isArrow && ZOxUIUtil::IsCommandEnabled(ID_PAN) ? yux::kTake : yux::kContinue;
    VOxSceneView* view = VOxSceneUtil::GetView(event);
    if (!isArrow || !view)
        return yux::kDone;

    view->BeginTimedInteractive(kInteractiveTime);
    // Must precede the Dolly, or the camera remembered would be the moved one.
    view->RememberCurrentCamera();
    JOxWorldCamera& camera = *view->GetGraphicsContext()->GetCamera();
    double width, height;
    camera.GetFieldOfView(width, height);
    // A size of 1 by 1 will do, since just the directions are used. The length comes from the
    // field: a width of 30 gives a step of 2.
    const JOxViewTransform transform = camera.GetTransform(1, 1);
    const PkGeVector3d right = transform.right * (width * kPartOfField), up = transform.up * (height * kPartOfField);
    switch (event->wParam) {
    case VK_LEFT:
        camera.Dolly(-right);
        break;
    case VK_RIGHT:
        camera.Dolly(right);
        break;
    case VK_UP:
        camera.Dolly(up);
        break;
    default:
        camera.Dolly(-up);
        break;
    }
    view->InvalidateView(ZOX_UPDATE_SCENE, false);
    return yux::kDone;
}
