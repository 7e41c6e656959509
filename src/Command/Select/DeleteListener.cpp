#include "Command/Select/DeleteListener.h"

#include "Command/Document/Resources.h"
#include "MFC/Wnd.h"
#include "Windows/Input.h"

BEGIN_MESSAGE_MAP(QVxDeleteListener, ZOxEventTarget)
ON_EVENT(WM_KEYDOWN, OnKeyDown)
ON_EVENT(WM_KEYUP, OnKeyUp)
END_MESSAGE_MAP()

YUxTargetStatus QVxDeleteListener::OnKeyDown(YUxEvent* event)
{
    if (event->wParam != VK_DELETE || GetState() == Active)
        return {};
    m_view = event->window;
    return yux::kTake;
}

YUxTargetStatus QVxDeleteListener::OnKeyUp(YUxEvent* event)
{
    if (event->wParam != VK_DELETE || GetState() != Active)
        return {};
    if (event->window == m_view)
        event->window->PostMessage(WM_COMMAND, ID_DELETE);
    return yux::kDone;
}
