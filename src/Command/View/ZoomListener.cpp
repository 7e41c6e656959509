/*
 * Listens beside the running command and zooms in two ways that don't depend on each other. F3
 * makes the listener active, and from then on the left button drags a QVxViewZoomer, which lives
 * from OnActivate to OnTerminate. The wheel needs no activation and goes straight to ZoomByWheel.
 */
#include "Command/View/ZoomListener.h"

#include "Command/View/Resources.h"
#include "Command/View/WheelZoom.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "ZOUI/UIUtil.h"

IMPLEMENT_DYNAMIC(QVxZoomListener, QVxViewTarget)

BEGIN_MESSAGE_MAP(QVxZoomListener, QVxViewTarget)
ON_EVENT(WM_MOUSEMOVE, OnMouseMove)
ON_EVENT(WM_LBUTTONDOWN, OnMouseLButtonDown)
ON_EVENT(WM_LBUTTONUP, OnMouseLButtonUp)
ON_EVENT(WM_KEYDOWN, OnKeyDown)
ON_EVENT(WM_KEYUP, OnKeyUp)
ON_EVENT(WM_MOUSEWHEEL, OnMouseWheel)
END_MESSAGE_MAP()

YUxTargetStatus QVxZoomListener::OnActivate()
{
    SetCursorShape(GetZoomCursor());
    SetStatusText(MSG_ZOOM);
    m_zoomer = std::make_unique<QVxViewZoomer>();
    return {};
}

void QVxZoomListener::OnTerminate(int64_t reason)
{
    // The base class goes first, while GetDragger still returns the zoomer.
    QVxViewTarget::OnTerminate(reason);
    m_zoomer.reset();
}

YUxTargetStatus QVxZoomListener::OnInterrupted()
{
    return yux::kDone; // nobody hears F3 being released
}

// --- Keys and drags --------------------------------------------------------------------------------------------------

YUxTargetStatus QVxZoomListener::OnKeyDown(YUxEvent* event)
{
    // A held key sends WM_KEYDOWN again and again. Once active, the listener lets these repeats
    // pass.
    const bool isWanted = GetState() != Active && event->wParam == VK_F3 && ZOxUIUtil::IsCommandEnabled(ID_ZOOM);
    return isWanted ? yux::kTake : yux::kContinue;
}

YUxTargetStatus QVxZoomListener::OnKeyUp(YUxEvent* event)
{
    if (GetState() != Active)
        return {};
    if (event->wParam == VK_F3)
        return yux::kDone;
    return event->wParam == VK_ESCAPE ? yux::kCancel : yux::kContinue;
}

YUxTargetStatus QVxZoomListener::OnMouseLButtonDown(YUxEvent* event)
{
    if (VOxSceneView* view = GetState() == Active ? VOxSceneUtil::GetView(event) : nullptr)
        m_zoomer->BeginChange(event->Position(), view);
    return {};
}

YUxTargetStatus QVxZoomListener::OnMouseMove(YUxEvent* event)
{
    // The pointer may move with F3 down but no drag begun; then the zoomer has no view, and there
    // is nothing to drag.
    if (GetState() == Active && m_zoomer->GetView())
        m_zoomer->Drag(event->Position());
    return {};
}

YUxTargetStatus QVxZoomListener::OnMouseLButtonUp(YUxEvent*)
{
    if (GetState() == Active)
        m_zoomer->End();
    return {};
}

// --- Wheel -----------------------------------------------------------------------------------------------------------

YUxTargetStatus QVxZoomListener::OnMouseWheel(YUxEvent* event)
{
    VOxSceneView* view = VOxSceneUtil::GetView(event);
    if (!view || event->isZoomed || !ZOxUIUtil::IsCommandEnabled(ID_ZOOM))
        return {};
    // The mark stays on the event, so a second listener that gets the same one doesn't zoom again.
    event->isZoomed = true;
    // The high word is signed: 0xFF88 would be 65416 without the cast, and is -120 with it, a
    // notch towards the user.
    ZoomByWheel(*view, static_cast<int16_t>(HIWORD(event->wParam)), event->Position());
    return {};
}
