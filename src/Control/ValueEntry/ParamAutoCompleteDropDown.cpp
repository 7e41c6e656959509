#include "Control/ValueEntry/ParamAutoCompleteDropDown.h"

namespace {

constexpr UINT kListId = 20189; // of no button of the dialog
constexpr int kMostRows = 6;

// The drop-down that is open, and the hook through which it sees the mouse.
QVxParamAutoCompleteDropDown* s_openOne = nullptr;
HHOOK s_hook = nullptr;

void Call(const std::function<void()>& handler)
{
    if (handler)
        handler();
}

} // namespace

// --- The list

BEGIN_MESSAGE_MAP(QVxParamAutoCompleteListBox, CListBox)
ON_WM_KEYDOWN()
ON_WM_LBUTTONUP()
END_MESSAGE_MAP()

void QVxParamAutoCompleteListBox::OnKeyDown(UINT key, UINT repeats, UINT flags)
{
    const bool isAtEnd = (key == VK_UP && GetCurSel() == 0) || (key == VK_DOWN && GetCurSel() == GetCount() - 1);
    if (key == VK_RETURN)
        Call(onEnter);
    else if (key == VK_ESCAPE)
        Call(onEscape);
    else if (isAtEnd)
        Call(onLeave);
    else
        CListBox::OnKeyDown(key, repeats, flags);
}

void QVxParamAutoCompleteListBox::OnLButtonUp(UINT keys, CPoint point)
{
    CListBox::OnLButtonUp(keys, point);
    Call(onMouseReleased);
}

// --- The window

BEGIN_MESSAGE_MAP(QVxParamAutoCompleteDropDown, CWnd)
ON_WM_CREATE()
ON_WM_SIZE()
ON_WM_DESTROY()
ON_LBN_SELCHANGE(kListId, PickSelection)
END_MESSAGE_MAP()

BOOL QVxParamAutoCompleteDropDown::Create(CWnd* owner)
{
    return CreateEx(WS_EX_TOPMOST, AfxRegisterWndClass(CS_DROPSHADOW), {}, WS_POPUP | WS_BORDER, 0, 0, 0, 0,
                    owner->GetSafeHwnd(), 0);
}

int QVxParamAutoCompleteDropDown::OnCreate(CREATESTRUCT* creation)
{
    if (CWnd::OnCreate(creation) == -1)
        return -1;
    constexpr DWORD style = WS_CHILD | WS_VISIBLE | WS_VSCROLL | LBS_NOTIFY | LBS_NOINTEGRALHEIGHT;
    if (!m_list.Create(style, CRect(), this, kListId))
        return -1;
    m_list.onEnter = [this] { PickAndClose(); };
    m_list.onEscape = m_list.onMouseReleased = [this] { Call(onClose); };
    m_list.onLeave = [this] { Call(onBackToEdit); };
    return 0;
}

void QVxParamAutoCompleteDropDown::OnSize(UINT type, int width, int height)
{
    CWnd::OnSize(type, width, height);
    m_list.SetWindowPos(nullptr, 0, 0, width, height, SWP_NOZORDER | SWP_NOACTIVATE);
}

void QVxParamAutoCompleteDropDown::OnDestroy()
{
    RemoveMouseHook();
    CWnd::OnDestroy();
}

void QVxParamAutoCompleteDropDown::SetItems(const std::vector<std::wstring>& names)
{
    m_list.SetRedraw(FALSE);
    m_list.ResetContent();
    for (const std::wstring& name : names)
        m_list.AddString(name);
    m_list.SetRedraw(TRUE);
}

void QVxParamAutoCompleteDropDown::ShowAt(int x, int y, int width)
{
    constexpr int kUsualRowHeight = 18, kBorders = 4;
    const int rowHeight = m_list.GetItemHeight(0);
    const int height =
        std::min(m_list.GetCount(), kMostRows) * (rowHeight < 1 ? kUsualRowHeight : rowHeight) + kBorders;
    SetWindowPos(&wndTopMost, x, y, width, height, SWP_SHOWWINDOW | SWP_NOACTIVATE);
    InstallMouseHook();
}

void QVxParamAutoCompleteDropDown::Hide()
{
    RemoveMouseHook();
    ShowWindow(SW_HIDE);
}

bool QVxParamAutoCompleteDropDown::RestoreFocus()
{
    if (!IsShown())
        return false;
    m_list.SetFocus();
    return true;
}

// --- Picking

void QVxParamAutoCompleteDropDown::Select(int index)
{
    if (index < 0 || index >= m_list.GetCount())
        return;
    m_list.SetCurSel(index);
    m_list.SetFocus();
    PickSelection();
}

void QVxParamAutoCompleteDropDown::PickSelection()
{
    const int index = m_list.GetCurSel();
    if (index == LB_ERR || !onPick)
        return;
    CString name;
    m_list.GetText(index, name);
    onPick(name);
}

void QVxParamAutoCompleteDropDown::PickAndClose()
{
    PickSelection();
    Call(onClose);
}

// --- The mouse

void QVxParamAutoCompleteDropDown::InstallMouseHook()
{
    if (s_openOne && s_openOne != this)
        s_openOne->Hide();
    if (!s_hook)
        s_hook = SetWindowsHookEx(WH_MOUSE, &MouseHookProc, nullptr, GetCurrentThreadId());
    s_openOne = this;
}

void QVxParamAutoCompleteDropDown::RemoveMouseHook()
{
    if (s_openOne != this)
        return;
    UnhookWindowsHookEx(std::exchange(s_hook, nullptr));
    s_openOne = nullptr;
}

LRESULT QVxParamAutoCompleteDropDown::MouseHookProc(int code, WPARAM wParam, LPARAM lParam)
{
    const HHOOK hook = s_hook; // the handler may remove it
    switch (wParam) {
    case WM_LBUTTONDOWN:
    case WM_RBUTTONDOWN:
    case WM_MBUTTONDOWN:
    case WM_NCLBUTTONDOWN:
    case WM_NCRBUTTONDOWN:
    case WM_NCMBUTTONDOWN: {
        const HWND clicked = reinterpret_cast<const MOUSEHOOKSTRUCT*>(lParam)->hwnd;
        const bool isOutside = s_openOne && clicked != s_openOne->m_hWnd && !::IsChild(s_openOne->m_hWnd, clicked);
        if (code >= 0 && isOutside && s_openOne->onClickOutside)
            s_openOne->onClickOutside(clicked);
    }
    }
    return CallNextHookEx(hook, code, wParam, lParam);
}
