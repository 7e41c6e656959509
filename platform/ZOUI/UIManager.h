// Finds what the framework has put into the main window.
#pragma once

#include "MFC/Rect.h"
#include "Windows/Icon.h"
#include "Windows/Window.h"

class ZOxUIManager
{
public:
    static HWND AnyControl(UINT id);                        // of a toolbar; null when none has it
    static HICON CreateIconFromBitmap(UINT id, CSize size); // a resource; null without one. The caller destroys it
};
