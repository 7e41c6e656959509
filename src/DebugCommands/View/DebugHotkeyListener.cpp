#include "DebugCommands/View/DebugHotkeyListener.h"

#include "JAx/Util.h"
#include "JAxShared/Util.h"

BEGIN_MESSAGE_MAP(QVxDebugHotkeyListener, QVxViewTarget)
ON_EVENT(WM_KEYDOWN, OnKeyDown)
ON_EVENT(WM_KEYUP, OnKeyUp)
END_MESSAGE_MAP()

YUxTargetStatus QVxDebugHotkeyListener::OnKeyDown(YUxEvent* event)
{
    if (JAxSharedUtil::IsKeyPressed(VK_CONTROL) && event->wParam >= '0' && event->wParam <= '9')
        JAxUtil::BumpDebugNumber(int(event->wParam - '0'), JAxSharedUtil::IsKeyPressed(VK_SHIFT) ? -1 : 1);
    return yux::kContinue;
}

YUxTargetStatus QVxDebugHotkeyListener::OnKeyUp(YUxEvent*)
{
    return yux::kContinue;
}
