/*
 * Lets F4 start and end the turning that QVxRotateTarget does: the key press is taken, its release
 * finishes, and Escape cancels.
 */
#include "Command/Navigation/Rotate/RotateListener.h"

#include "Command/View/Resources.h"
#include "ZOUI/UIUtil.h"

BEGIN_MESSAGE_MAP(QVxRotateListener, QVxRotateTarget)
ON_EVENT(WM_KEYDOWN, OnKeyDown)
ON_EVENT(WM_KEYUP, OnKeyUp)
END_MESSAGE_MAP()

YUxTargetStatus QVxRotateListener::OnKeyDown(YUxEvent* event)
{
    // A held key repeats WM_KEYDOWN; once the listener is active, those repeats are no longer
    // taken.
    const bool isWanted = GetState() != Active && event->wParam == VK_F4 && ZOxUIUtil::IsCommandEnabled(ID_ROTATE);
    return isWanted ? yux::kTake : yux::kContinue;
}

YUxTargetStatus QVxRotateListener::OnKeyUp(YUxEvent* event)
{
    if (GetState() != Active)
        return {};
    if (event->wParam == VK_F4)
        return yux::kDone;
    return event->wParam == VK_ESCAPE ? yux::kCancel : yux::kContinue;
}

YUxTargetStatus QVxRotateListener::OnInterrupted()
{
    return yux::kDone; // nobody hears F4 being released
}
