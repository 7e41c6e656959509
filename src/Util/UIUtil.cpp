#include "Util/UIUtil.h"

#include "Windows/Input.h"
#include "Windows/Window.h"
#include "ZOUI/MainFrame.h"
#include "ZOUI/Util.h"
#include "ZrkYU/Event.h"

bool QVxUIUtil::DetectMissedLMButtonUp(YUxEvent* event)
{
    if (GetAsyncKeyState(VK_LBUTTON) < 0)
        return false;
    HWND window = GetCapture();
    if (!window)
        if (ZOxMainFrame* frame = ZOxUtil::GetMainFrameWindow())
            window = frame->GetSafeHwnd();
    return window && PostMessage(window, WM_LBUTTONUP, event->wParam, event->lParam);
}
