// Finds what the framework has put into the main window.
#pragma once

#include "Windows/Window.h"

class ZOxUIManager
{
public:
    static HWND AnyControl(UINT id); // of a toolbar; null when none has it
};
