// Finds what the framework has put into the main window, and adds to it.
#pragma once

#include "MFC/Rect.h"
#include "Windows/Drawing/Icon.h"
#include "Windows/Window.h"
#include "ZOUI/Command/CommandSupport.h"

#include <memory>
#include <string>
#include <vector>

class ZOxUIManager
{
public:
    // Gives a text command a line in the menu of the developer tools, for as long as what this answers exists. The
    // command's reply is shown to the user.
    static std::unique_ptr<ZOxCommandSupport> MakeTextCmdIntoDebugCmd(std::wstring name, std::wstring textCommand,
                                                                      std::wstring label, std::wstring description);
    struct DebugCmd
    {
        UINT id;
        std::wstring name, label, description;
    };
    static std::vector<DebugCmd> GetDebugCmds();
    static HWND AnyControl(UINT id);                        // of a toolbar; null when none has it
    static HICON CreateIconFromBitmap(UINT id, CSize size); // a resource; null without one. The caller destroys it
};
