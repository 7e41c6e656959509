// Static helpers around the main window, the active view and commands.
#pragma once

#include "Windows/Types.h"

#include <string>
#include <string_view>
#include <vector>

class CWnd;
class ZOxApp;
class ZOxMainFrame;
class ZOxSceneDoc;
class ZOxStatusBar;
class YAZxDocument;
class ZOxView;

class ZOxUtil
{
public:
    static ZOxApp* GetApp();
    static ZOxMainFrame* GetMainFrameWindow(); // null before it exists
    static ZOxMainFrame* GetActiveMainFrameWindow() { return GetMainFrameWindow(); }
    static ZOxStatusBar* GetStatusBar();
    static ZOxView* GetActiveView();
    static ZOxView* GetDefaultSceneViewOf(const ZOxSceneDoc* document); // its first view

    // Runs a command as if its button had been pressed: routed from the window, or from the main frame. A posted
    // command runs after the current message, so that it may end who invokes it. False when nobody could get it.
    static bool InvokeCommand(UINT id, CWnd* window, bool post);

    // Reads them anew from their files. The user is asked first for each in which changes would be lost.
    static void RefreshDocuments(const std::vector<YAZxDocument*>& documents);

    static bool CopyToClipboard(std::wstring_view text);

    // Without the name in "name = expression".
    static std::wstring ConvertStringToDisplayOnlyValue(std::wstring_view text);

    static COLORREF GetCurrentAutomaticColor(); // black or white, whichever stands out from the background of views

    static UINT GetDefaultHoverDelay();            // milliseconds
    static double GetDPIBasedSelectionTolerance(); // pixels around the cursor
    static double GetDPIBasedSnapDistance();
};
