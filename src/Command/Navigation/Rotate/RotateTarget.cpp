/*
 * Turns the view by drags that begin in a zone of the reticle. A press picks the rotator for its
 * zone, moves feed it, and the release ends the drag, sets a new rotation centre after a mere
 * click, or with Shift lets the turn go on by timer. m_timerWindow is set just while the timer
 * runs, and mouse moves are ignored meanwhile. The observer holds the reticle, so it must exist
 * before a zone can be asked for.
 */
#include "Command/Navigation/Rotate/RotateTarget.h"

#include "Command/Navigation/Rotate/Resources.h"
#include "Command/Navigation/Rotate/RotationCenter.h"
#include "Command/View/Resources.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "Windows/Message.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Resources.h"

BEGIN_MESSAGE_MAP(QVxRotateTarget, QVxViewTarget)
ON_EVENT(WM_MOUSEMOVE, OnMouseMove)
ON_EVENT(WM_LBUTTONDOWN, OnMouseLButtonDown)
ON_EVENT(WM_LBUTTONUP, OnMouseLButtonUp)
ON_EVENT(WM_TIMER, OnTimer)
ON_COMMAND(ID_DONE, OnDone)
END_MESSAGE_MAP()

namespace {
constexpr uintptr_t kTimer = 4096;
// At most 50 steps a second.
constexpr UINT kPeriod = 20; // milliseconds from one step to the next

// The cursor of a zone is also its key. Outside the zones there is no rotator, so no drag begins.
std::unique_ptr<QVxViewRotator> MakeRotator(UINT zone)
{
    switch (zone) {
    case IDC_ROTATE_FREELY:
        return std::make_unique<QVxViewFreeRotator>();
    case IDC_ROTATE_ABOUT_HORIZONTAL:
        return std::make_unique<QVxViewXRotator>();
    case IDC_ROTATE_ABOUT_VERTICAL:
        return std::make_unique<QVxViewYRotator>();
    case IDC_ROLL:
        return std::make_unique<QVxViewZRotator>();
    default:
        return nullptr;
    }
}
} // namespace

// --- Life ------------------------------------------------------------------------------------------------------------

YUxTargetStatus QVxRotateTarget::OnActivate()
{
    m_observer = std::make_unique<QVxRotateObserver>();
    if (VOxSceneView* view = VOxSceneUtil::GetActiveView()) {
        // The position of the last message is in screen coordinates. Converting it gives the right
        // cursor before the mouse first moves.
        CPoint cursor = PointOf(GetMessagePos());
        view->ScreenToClient(&cursor);
        SetCursorShape(CursorShape(cursor, *view));
    }
    SetStatusText(MSG_ROTATE);
    return QVxViewTarget::OnActivate();
}

void QVxRotateTarget::OnTerminate(int64_t reason)
{
    // StopAnimation would also end the drag and show the reticle again, which is not wanted on the
    // way out.
    if (const HWND window = std::exchange(m_timerWindow, nullptr))
        KillTimer(window, kTimer);
    m_hasStopped = false;
    QVxViewTarget::OnTerminate(reason);
    m_rotator.reset();
    m_observer.reset();
}

void QVxRotateTarget::OnSuspend()
{
    OnInterrupted();
    QVxViewTarget::OnSuspend();
}

YUxTargetStatus QVxRotateTarget::OnInterrupted()
{
    // StopAnimation ends the drag itself if the timer was running, so EndDrag is called here only
    // if it was not.
    if (!StopAnimation())
        EndDrag();
    return {};
}

int QVxRotateTarget::GetContextMenuId()
{
    if (IsDragging())
        return -1;
    const VOxSceneView* view = VOxSceneUtil::GetActiveView();
    return view && view->Is3dView() ? int(IDM_ROTATE) : 0;
}

void QVxRotateTarget::OnDone()
{
    GetActiveDocument()->UI()->TerminateActiveContext(yux::kCancel);
}

// --- Drags -----------------------------------------------------------------------------------------------------------

UINT QVxRotateTarget::CursorShape(CPoint pixel, VOxSceneView& view)
{
    JOxDrawTarget* target = view.GetGraphicsContext()->GetDrawTarget();
    return target ? m_observer->GetReticle().CursorShape(pixel, *target) : IDC_ROTATE_END;
}

void QVxRotateTarget::ShowReticle(bool show)
{
    // Without a change there is no redraw, so OnMouseMove can call this for each move of a drag.
    if (!m_observer || m_observer->IsActive() == show)
        return;
    m_observer->SetActive(show);
    UpdateGraphics(true);
}

void QVxRotateTarget::EndDrag()
{
    if (m_rotator)
        m_rotator->End();
    ShowReticle(true);
}

YUxTargetStatus QVxRotateTarget::OnMouseLButtonDown(YUxEvent* event)
{
    if (GetState() != Active)
        return {};
    // Must come before the new rotator is made, since it ends the old one. The result is kept
    // until the release: a press that stops the turning does nothing else, so it neither cancels
    // outside the zones nor counts as a click.
    m_hasStopped = StopAnimation();
    VOxSceneView* view = VOxSceneUtil::GetView(event);
    if (!view)
        return {};
    const UINT zone = CursorShape(event->Position(), *view);
    m_rotator = MakeRotator(zone);
    if (m_rotator)
        m_rotator->BeginRotation(event->Position(), view);
    return zone == IDC_ROTATE_END && !m_hasStopped ? yux::kCancel : yux::kContinue;
}

YUxTargetStatus QVxRotateTarget::OnMouseMove(YUxEvent* event)
{
    VOxSceneView* view = VOxSceneUtil::GetView(event);
    // While the timer runs, the rotator is still in use, and a move must not drag it.
    if (GetState() != Active || !view || view != GetGraphicsView() || m_timerWindow)
        return {};
    if (IsDragging()) {
        ShowReticle(false);
        m_rotator->Drag(event->Position());
    } else
        SetCursorShape(CursorShape(event->Position(), *view));
    return {};
}

YUxTargetStatus QVxRotateTarget::OnMouseLButtonUp(YUxEvent* event)
{
    if (GetState() != Active || !IsDragging())
        return {};
    VOxSceneView& view = *m_rotator->GetView();
    // The drag is left open here, so the rotator lives on for OnTimer and the reticle stays as it
    // is.
    if (event->wParam & MK_SHIFT && m_rotator->CanRepeat()) {
        StartAnimation(view);
        return {};
    }
    if (!m_rotator->WasClick(*event) || m_hasStopped) {
        EndDrag();
        return {};
    }
    m_rotator->RestoreCamera(); // the hand may have trembled
    // A copy, because SetRotationCenter may change the view's camera. The animation then runs from
    // this one to the result.
    const JOxWorldCamera before = *view.GetGraphicsContext()->GetCamera();
    SetRotationCenter(view, event->Position());
    EndDrag();
    view.AnimateCameraTransition(before, *view.GetGraphicsContext()->GetCamera());
    return {};
}

// --- Turning by itself -----------------------------------------------------------------------------------------------

// The change of the camera that the drag began goes on.
void QVxRotateTarget::StartAnimation(VOxSceneView& view)
{
    m_rotator->BeginRepeating();
    view.SetTimer(kTimer, kPeriod);
    m_timerWindow = view.GetSafeHwnd();
    if (CWnd::GetCapture() == &view)
        ReleaseCapture(); // the user may work elsewhere meanwhile
}

bool QVxRotateTarget::StopAnimation()
{
    // Clearing the handle at once makes a second call return false and do nothing.
    const HWND window = std::exchange(m_timerWindow, nullptr);
    if (!window)
        return false;
    KillTimer(window, kTimer);
    EndDrag();
    return true;
}

YUxTargetStatus QVxRotateTarget::OnTimer(YUxEvent* event)
{
    // KillTimer does not remove a WM_TIMER that is already in the queue, so a late one has to be
    // ignored.
    if (m_timerWindow && event->wParam == kTimer)
        m_rotator->Repeat();
    return {};
}
