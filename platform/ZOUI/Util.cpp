/*
 * Finds the main window, its status bar and the active view, and carries out small tasks on them
 * and on documents. The window lookups build on GetMainFrameWindow and pass its null on, so
 * callers have to check what they get. Commands and the keys F2 to F5 travel as window messages;
 * reopening documents goes through the application object.
 */
#include "ZOUI/Util.h"

#include "JAx/Message.h"
#include "Windows/Input.h"
#include "Windows/Message.h"
#include "Windows/System/Clipboard.h"
#include "ZOSrv/App.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Resources.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/DocUtil.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Frame/View.h"
#include "ZOUI/UIUtil.h"

ZOxApp* ZOxUtil::GetApp()
{
    return ZOxApp::Get();
}

ZOxMainFrame* ZOxUtil::GetMainFrameWindow()
{
    // Null too when the main window is of another class.
    return dynamic_cast<ZOxMainFrame*>(AfxGetMainWnd());
}

ZOxStatusBar* ZOxUtil::GetStatusBar()
{
    ZOxMainFrame* frame = GetMainFrameWindow();
    return frame ? frame->GetStatusBar() : nullptr;
}

ZOxView* ZOxUtil::GetActiveView()
{
    ZOxMainFrame* frame = GetMainFrameWindow();
    return frame ? dynamic_cast<ZOxView*>(frame->GetActiveView()) : nullptr;
}

ZOxView* ZOxUtil::GetDefaultSceneViewOf(const ZOxSceneDoc* document)
{
    POSITION position = document ? document->GetFirstViewPosition() : nullptr;
    return position ? document->GetNextView(position) : nullptr;
}

bool ZOxUtil::InvokeCommand(UINT id, CWnd* window, bool post)
{
    if (!window)
        window = GetMainFrameWindow();
    if (!window)
        return false;
    // Posted, the result tells whether the message could be queued. Sent, it is true once the
    // window has had the message, whatever the handler made of it.
    if (post)
        return window->PostMessage(WM_COMMAND, id);
    window->SendMessage(WM_COMMAND, id);
    return true;
}

void ZOxUtil::RefreshDocuments(const std::vector<YAZxDocument*>& documents)
{
    std::vector<ZOxSceneDoc*> refreshed;
    for (const YAZxDocument* each : documents) {
        ZOxSceneDoc* document = each->Rep(0)->SceneDoc();
        // A document without unsaved steps passes without a question. One for which the user
        // declines is left out, and the others are still reopened.
        if (document && (!document->HasUnsavedSteps() ||
                         ZOxUIUtil::MessageBoxDummy(JAx::LoadJAxMessage(MSG_ZO_DROP_CHANGES, document->GetTitle()),
                                                    MB_YESNO | MB_ICONWARNING | MB_DEFBUTTON2) == IDYES))
            refreshed.push_back(document);
    }
    if (refreshed.empty())
        return;
    ZOxDocUtil::CancelDynamicCommands(); // what they do was begun on the model as it is now
    GetApp()->ReopenDocuments(refreshed);
}

void ZOxUtil::ActivateFirstDocFrameWnd(ZOxSceneDoc* document)
{
    GetApp()->Show(KAxDocUtil::GetEditingDocument(document));
}

bool ZOxUtil::RouteF2_5ToActiveView(const MSG& message)
{
    const bool isKey = message.message == WM_KEYDOWN || message.message == WM_KEYUP;
    ZOxView* view = isKey && message.wParam >= VK_F1 + 1 && message.wParam <= VK_F1 + 4 ? GetActiveView() : nullptr;
    if (view)
        view->SendMessage(message.message, message.wParam, message.lParam);
    return view != nullptr;
}

bool ZOxUtil::CopyToClipboard(std::wstring_view text)
{
    return SetClipboardText(text);
}

UINT ZOxUtil::GetDefaultHoverDelay()
{
    return 400;
}

double ZOxUtil::GetDPIBasedSelectionTolerance()
{
    return 5;
}

double ZOxUtil::GetDPIBasedSnapDistance()
{
    return 8;
}

std::wstring ZOxUtil::ConvertStringToDisplayOnlyValue(std::wstring_view text)
{
    // Only the first sign counts: "d1 = 25 mm" gives "25 mm", and "a = b = c" gives "b = c". Text
    // without one is only trimmed.
    const size_t equals = text.find(L'=');
    return CString(equals == std::wstring_view::npos ? text : text.substr(equals + 1)).Trim();
}

COLORREF ZOxUtil::GetCurrentAutomaticColor()
{
    const ZOxColorScheme* scheme = KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme();
    const JOxColor background = scheme->GetBackgroundColor();
    // The weights add up to 1 and favour green, as the eye does. Full green alone gives 0.59 and
    // so black; full red alone gives 0.3 and so white.
    const float brightness = 0.3f * background.red + 0.59f * background.green + 0.11f * background.blue;
    return brightness > 0.5f ? RGB(0, 0, 0) : RGB(255, 255, 255);
}
