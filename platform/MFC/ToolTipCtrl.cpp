/*
 * Registers windows and areas as tools of one tip control and changes or reads their texts. Each
 * call names a tool by the pair that KeyOf builds, so a tool must be changed and deleted with the
 * same window and id it was added with.
 */
#include "MFC/ToolTipCtrl.h"

#include "Windows/Controls/ControlClasses.h"

IMPLEMENT_DYNCREATE(CToolTipCtrl, CWnd)

namespace {

// A tool is a window with an id of 0, or an area of it with a number.
TOOLINFO KeyOf(CWnd* tool, uintptr_t id)
{
    TOOLINFO info;
    // For a whole window the parent is the owner and the window's handle is the id, marked by
    // TTF_IDISHWND. For an area the window itself is the owner.
    info.hwnd = id ? tool->GetSafeHwnd() : GetParent(tool->GetSafeHwnd());
    info.uId = id ? id : reinterpret_cast<uintptr_t>(tool->GetSafeHwnd());
    info.uFlags = id ? 0 : UINT(TTF_IDISHWND);
    return info;
}

} // namespace

BOOL CToolTipCtrl::Create(CWnd* parent, DWORD style)
{
    // The tip must lie above other windows without taking the activation. It starts with no size,
    // as the control fits itself to its text.
    return CreateEx(WS_EX_TOPMOST | WS_EX_TOOLWINDOW | WS_EX_NOACTIVATE, TOOLTIPS_CLASS, {}, WS_POPUP | style, 0, 0, 0,
                    0, parent->GetSafeHwnd(), 0);
}

BOOL CToolTipCtrl::AddTool(CWnd* tool, const wchar_t* text, const RECT* rect, uintptr_t id)
{
    TOOLINFO info = KeyOf(tool, id);
    info.lpszText = const_cast<wchar_t*>(text);
    // Needed for an area; a whole window is known by its handle.
    if (rect)
        info.rect = *rect;
    return SendMessage(TTM_ADDTOOL, 0, LPARAM(&info)) != 0;
}

BOOL CToolTipCtrl::AddTool(CWnd* tool, const CString& text, const RECT* rect, uintptr_t id)
{
    // c_str() picks the pointer overload, which does the work.
    return AddTool(tool, text.c_str(), rect, id);
}

BOOL CToolTipCtrl::AddTool(CWnd* tool, UINT textId, const RECT* rect, uintptr_t id)
{
    CString text;
    // An id without a string leaves the text empty, and the tool is still added.
    text.LoadString(textId);
    return AddTool(tool, text, rect, id);
}

void CToolTipCtrl::DelTool(CWnd* tool, uintptr_t id)
{
    TOOLINFO info = KeyOf(tool, id);
    SendMessage(TTM_DELTOOL, 0, LPARAM(&info));
}

void CToolTipCtrl::UpdateTipText(const CString& text, CWnd* tool, uintptr_t id)
{
    TOOLINFO info = KeyOf(tool, id);
    info.lpszText = const_cast<wchar_t*>(text.c_str());
    SendMessage(TTM_UPDATETIPTEXT, 0, LPARAM(&info));
}

void CToolTipCtrl::GetText(CString& text, CWnd* tool, uintptr_t id) const
{
    // Zeroed, so the text is empty if the control writes nothing.
    wchar_t buffer[1024] = {};
    TOOLINFO info = KeyOf(tool, id);
    info.lpszText = buffer;
    SendMessage(TTM_GETTEXT, std::size(buffer), LPARAM(&info));
    text = buffer;
}

void CToolTipCtrl::RelayEvent(MSG* message)
{
    SendMessage(TTM_RELAYEVENT, 0, LPARAM(message));
}
