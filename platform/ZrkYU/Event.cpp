/*
 * Builds an event from a window message and works out its position in the window.
 */
#include "ZrkYU/Event.h"

#include "MFC/Wnd.h"

YUxEvent::YUxEvent(CWnd* window, UINT message, WPARAM wParam, LPARAM lParam, short dragging)
    : window(window), message(message), wParam(wParam), lParam(lParam), dragging(dragging)
{
    const bool isMouseMessage = (message >= WM_MOUSEFIRST && message <= WM_MOUSELAST) || message == WM_MOUSEHOVER;
    if (isMouseMessage && message != WM_MOUSEWHEEL) {
        position = PointOf(lParam);
        return;
    }
    // The wheel's lParam is in screen coordinates, as is GetMessagePos, so both need converting.
    POINT cursor = message == WM_MOUSEWHEEL ? PointOf(lParam) : PointOf(GetMessagePos());
    if (window && window->m_hWnd)
        window->ScreenToClient(&cursor);
    position = cursor;
}
