/*
 * Finds owners among a window's ancestors, moves dialogs into the main window, makes up for a lost
 * button release and opens folders in the file manager. The functions keep no state between calls.
 * The searches start at the parent, so a window is never its own answer, and a null window gives
 * null.
 */
#include "Util/UIUtil.h"

#include "JAxShared/Util.h"
#include "MFC/Dialog.h"
#include "Windows/Input.h"
#include "Windows/System/Path.h"
#include "Windows/System/Shell.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Util.h"
#include "ZrkYU/Event.h"

CWnd* QVxUIUtil::GetParentWndByType(const std::type_info& type, const CWnd* window, bool outermost)
{
    CWnd* found = nullptr;
    for (CWnd* parent = window ? window->GetParent() : nullptr; parent; parent = parent->GetParent())
        if (typeid(*parent) == type) {
            // Without the break each match further out replaces the one before, so the last one is
            // the outermost.
            found = parent;
            if (!outermost)
                break;
        }
    return found;
}

CDialog* QVxUIUtil::GetTopOwningDialog(const CWnd* window)
{
    CDialog* found = nullptr;
    for (CWnd* parent = window ? window->GetParent() : nullptr; parent; parent = parent->GetParent())
        if (auto* dialog = dynamic_cast<CDialog*>(parent))
            found = dialog;
    return found;
}

void QVxUIUtil::MakeDialogFullyViewable(CRect& rect)
{
    const ZOxMainFrame* frame = ZOxUtil::GetMainFrameWindow();
    if (!frame)
        return; // nothing to keep it in
    CRect bounds;
    frame->GetWindowRect(bounds);
    // First left and up, then right and down, so that the top left corner wins. Within 0 to 100, a
    // span from 50 to 170 moves by -70 to -20 to 100, then by 20 to 0 to 120.
    rect.OffsetRect(std::min(bounds.right - rect.right, 0), std::min(bounds.bottom - rect.bottom, 0));
    rect.OffsetRect(std::max(bounds.left - rect.left, 0), std::max(bounds.top - rect.top, 0));
}

bool QVxUIUtil::DetectMissedLMButtonUp(YUxEvent* event)
{
    // A negative value has the top bit set: the button is still down, and nothing was missed.
    if (GetAsyncKeyState(VK_LBUTTON) < 0)
        return false;
    // The window that has captured the mouse waits for the release; without one the main window
    // gets it.
    HWND window = GetCapture();
    if (!window)
        if (ZOxMainFrame* frame = ZOxUtil::GetMainFrameWindow())
            window = frame->GetSafeHwnd();
    return window && PostMessage(window, WM_LBUTTONUP, event->wParam, event->lParam);
}

void QVxUIUtil::OpenFileFolder(const std::wstring& folder, const std::wstring& fileName)
{
    const std::wstring path = folder + fileName;
    if (JAxSharedUtil::VerifyFileExists(path))
        ShellOpenFolderAndSelect(path);
    else
        ShellExecute(L"explore", ToPath(folder));
}

void ShellOpenFolderAndSelect(const std::wstring& path)
{
    ShellExecute(L"select", ToPath(path));
}
