/*
 * Ends the drag of a derived target when something gets in its way: termination, suspension, a
 * cancelled mouse mode, or the focus leaving the program. It reaches the drag through GetDragger,
 * which may give null. Losing the mouse or the focus matters only in the active state and goes
 * through OnInterrupted, which derived targets can replace.
 */
#include "Command/View/ViewTarget.h"

#include "Command/View/ViewDragger.h"
#include "JAxShared/Util.h"
#include "ZOUI/MenuContext.h"

BEGIN_MESSAGE_MAP(QVxViewTarget, QVxViewObserverTarget)
ON_EVENT(WM_CANCELMODE, OnCancelMode)
ON_EVENT(WM_KILLFOCUS, OnKillFocus)
END_MESSAGE_MAP()

YUxTargetStatus QVxViewTarget::OnEvent(YUxEvent* event)
{
    // The key may be released while a dialog has the focus. The next move of the mouse tells.
    const int key = GetState() == Active && event->message == WM_MOUSEMOVE ? GetHeldKey() : 0;
    if (key && !JAxSharedUtil::IsKeyPressed(key))
        return yux::kDone;
    return QVxViewObserverTarget::OnEvent(event);
}

void QVxViewTarget::OnTerminate(int64_t reason)
{
    if (QVxViewDragger* dragger = GetDragger(); dragger && dragger->GetView()) {
        // Only kCancel brings the old camera back; any other reason keeps what the drag has
        // reached.
        if (reason == yux::kCancel)
            dragger->Cancel();
        else
            dragger->End();
    }
    SetCursorShape(0);
    QVxViewObserverTarget::OnTerminate(reason);
}

void QVxViewTarget::OnSuspend()
{
    if (QVxViewDragger* dragger = GetDragger())
        dragger->End();
    QVxViewObserverTarget::OnSuspend();
}

YUxTargetStatus QVxViewTarget::OnExtendContextMenu(YUxEvent* event)
{
    auto* menuContext = reinterpret_cast<ZOxMenuContext*>(event->lParam);
    // The menu comes as a pointer in lParam and may be null.
    if (GetState() != Active || !menuContext)
        return {};
    const int id = GetContextMenuId();
    if (id < 0)
        menuContext->SetFlag(ZOxMenuContext::NoMenu);
    else if (id > 0)
        menuContext->AppendMenuResource(id);
    return {};
}

YUxTargetStatus QVxViewTarget::OnInterrupted()
{
    // End and not Cancel: the camera stays where the drag has brought it.
    if (QVxViewDragger* dragger = GetDragger())
        dragger->End();
    return {};
}

YUxTargetStatus QVxViewTarget::OnCancelMode(YUxEvent*)
{
    return GetState() == Active ? OnInterrupted() : YUxTargetStatus();
}

YUxTargetStatus QVxViewTarget::OnKillFocus(YUxEvent* event)
{
    // When a dialog of the program takes the focus, its handle is here and the drag goes on. The
    // value is null when no window of the program gets it.
    const bool isInProgram = event->wParam != 0; // the window that has the focus now
    return GetState() == Active && !isInProgram ? OnInterrupted() : YUxTargetStatus();
}
