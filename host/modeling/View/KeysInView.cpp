// Keys that reach the wrong window: text that is typed while the view has the focus is meant for the field that is
// open beside it, and F2 to F4, held while a dialog has the focus, move the view.
#include "MFC/Wnd.h"
#include "Windows/Controls/Edit.h"
#include "Windows/Input.h"
#include "Windows/Menu.h"
#include "Windows/Message.h"
#include "Windows/Window.h"
#include "Windows/WindowTree.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Frame/View.h"
#include "ZOUI/MiniToolbar/MiniToolbar.h"
#include "ZOUI/Util.h"

namespace {
bool CanType(HWND window)
{
    return window && IsWindow(window) && IsWindowVisible(window) && IsWindowEnabled(window) &&
           SendMessage(window, WM_GETDLGCODE, 0, 0) & DLGC_HASSETSEL;
}

// Of a mini-toolbar, or the one in which the user typed last in a dialog.
HWND FindOpenField()
{
    for (const ZOxMiniToolbar* toolbar : ZOxMiniToolbar::GetVisibleToolbars())
        for (const ZOxMiniToolbar::Item& item : toolbar->GetItems())
            if (item.type == ZOxMiniToolbar::ValueEdit && CanType(toolbar->GetItemWindow(item.name)))
                return toolbar->GetItemWindow(item.name);
    for (HWND window : GetChildWindows(nullptr))
        if (IsWindowVisible(window) && IsWindowEnabled(window) && GetClassName(window) == L"#32770" &&
            CanType(FindWindowData(window)->lastFocus))
            return FindWindowData(window)->lastFocus;
    return nullptr;
}

const MessageTranslator text([](MSG& key) {
    const bool isText = key.message == WM_CHAR && key.wParam > L' ' && GetKeyState(VK_CONTROL) >= 0;
    const bool isInView = isText && dynamic_cast<ZOxView*>(CWnd::FromHandlePermanent(key.hwnd));
    const HWND field = isInView ? FindOpenField() : nullptr;
    if (!field)
        return false;
    SetFocus(field);
    SendMessage(field, EM_SETSEL, 0, -1);
    SendMessage(field, WM_CHAR, key.wParam, key.lParam);
    return true;
});

// A list keeps F4, which opens it, and so do trees and tables F2.
const MessageTranslator moving([](MSG& key) {
    const bool isKey = key.message == WM_KEYDOWN || key.message == WM_KEYUP;
    if (!isKey || key.wParam < VK_F2 || key.wParam > VK_F4 || !ZOxUtil::GetMainFrameWindow()->IsWindowEnabled())
        return false;
    const std::wstring kind = GetClassName(key.hwnd);
    const bool isInList = GetClassName(GetParent(key.hwnd)) == L"ComboBox";
    if (ZOxView* view = !isInList && (kind == L"Button" || kind == L"Edit") ? ZOxUtil::GetActiveView() : nullptr)
        key.hwnd = view->m_hWnd;
    return false;
});
} // namespace
