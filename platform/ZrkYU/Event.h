// A window message of a view on its way through listeners, event targets and states.
#pragma once

#include "MFC/Rect.h"

class CWnd;

// Questions and notices that the framework sends to event targets like window messages.
enum : UINT
{
    YUX_EXTEND_CONTEXT_MENU = 0x401, // lParam: the ZOxMenuContext
    YUX_GET_STATUS_TEXT = 0x402,
    YUX_GET_CURSOR = 0x403,
    YUX_CHANGE_NOTIFY = 0x404,
    YUX_OUTSIDE_SELECTION = 0x408,
};

struct YUxEvent
{
    YUxEvent() = default;
    YUxEvent(CWnd* window, UINT message, WPARAM wParam, LPARAM lParam, short dragging = 0);

    CPoint Position() const { return position; }

    CWnd* window = nullptr;
    UINT message = 0;
    WPARAM wParam = 0;
    LPARAM lParam = 0;
    short dragging = 0;    // the mouse has left the place of its press with the button held; also on the release
    int selectionMode = 0; // what a pick did to the selection: 1 added, 2 removed, 3 replaced
    bool isZoomed = false; // a listener has zoomed the view for this turn of the wheel; once is enough
    CPoint position;       // in the window; the cursor's when the message has none of its own
};
