// Static helpers around the main window, the active view and commands.
#pragma once

#include "Windows/Types.h"

#include <string>
#include <string_view>
#include <vector>

class CWnd;
struct MSG;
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
    // In front of all others. A component that is edited in its place is seen in the views of that document.
    static void ActivateFirstDocFrameWnd(ZOxSceneDoc* document);

    // The keys F2 to F5 move the camera, wherever the focus is. True: the view has got the message.
    static bool RouteF2_5ToActiveView(const MSG& message);

    static bool CopyToClipboard(std::wstring_view text);

    // Without the name in "name = expression".
    static std::wstring ConvertStringToDisplayOnlyValue(std::wstring_view text);

    static COLORREF GetCurrentAutomaticColor(); // black or white, whichever stands out from the background of views

    static UINT GetDefaultHoverDelay();            // milliseconds
    static double GetDPIBasedSelectionTolerance(); // pixels around the cursor
    static double GetDPIBasedSnapDistance();
};
