#include "Control/Common/ResizableTabCtrl.h"

#include "Control/Common/ResizableDlg.h"
#include "JAxShared/Util.h"

BEGIN_MESSAGE_MAP(QVxResizableTabCtrl, CTabCtrl)
ON_WM_SIZE()
ON_NOTIFY_REFLECT(TCN_SELCHANGING, OnSelChanging)
ON_NOTIFY_REFLECT(TCN_SELCHANGE, OnSelChange)
END_MESSAGE_MAP()

int QVxResizableTabCtrl::AddPage(QVxDialog* page, UINT templateId, const wchar_t* title)
{
    if (!page || (!page->GetSafeHwnd() && !page->Create(templateId, this)))
        return -1;
    if (auto* resizable = dynamic_cast<QVxResizableDlg*>(page))
        resizable->ShowSizeGripper(false);
    CString text = title ? title : L"";
    if (text.IsEmpty())
        page->GetWindowText(text);
    const int index = InsertItem(GetItemCount(), text, 0);
    if (index < 0)
        return -1;
    page->SetParent(this);
    m_pages[index] = page;
    const CWnd* first = page->GetNextDlgTabItem(nullptr);
    m_focus[index] = first ? first->GetSafeHwnd() : nullptr;
    UpdatePageSize(index);
    if (index == 0)
        page->ShowWindow(SW_SHOW);
    return index;
}

QVxDialog* QVxResizableTabCtrl::GetPage(int index) const
{
    const auto found = m_pages.find(index);
    return found == m_pages.end() ? nullptr : found->second;
}

int QVxResizableTabCtrl::SetCurPage(int index)
{
    const int before = GetCurSel();
    if (index == before)
        return before;
    LRESULT result = 0;
    OnSelChanging(nullptr, &result);
    SetCurSel(index);
    OnSelChange(nullptr, &result);
    return before;
}

BOOL QVxResizableTabCtrl::PreTranslateMessage(MSG* message)
{
    const int count = GetItemCount();
    if (count > 1 && message->message == WM_KEYDOWN && message->wParam == VK_TAB &&
        JAxSharedUtil::IsKeyPressed(VK_CONTROL)) {
        const int step = JAxSharedUtil::IsKeyPressed(VK_SHIFT) ? count - 1 : 1;
        SetCurPage((GetCurSel() + step) % count);
        return TRUE;
    }
    return CWnd::PreTranslateMessage(message);
}

void QVxResizableTabCtrl::OnSelChanging(NMHDR*, LRESULT* result)
{
    *result = 0;
    const int index = GetCurSel();
    QVxDialog* page = GetPage(index);
    if (!page)
        return;
    if (const HWND focus = ::GetFocus(); focus && ::IsChild(page->m_hWnd, focus))
        m_focus[index] = focus;
    page->ShowWindow(SW_HIDE);
}

void QVxResizableTabCtrl::OnSelChange(NMHDR*, LRESULT* result)
{
    *result = 0;
    const int index = GetCurSel();
    QVxDialog* page = GetPage(index);
    if (!page)
        return;
    UpdatePageSize(index);
    page->ShowWindow(SW_SHOW);
    if (const HWND focus = m_focus[index]; IsWindow(focus))
        ::SetFocus(focus);
}

void QVxResizableTabCtrl::OnSize(UINT type, int width, int height)
{
    CTabCtrl::OnSize(type, width, height);
    for (const auto& [index, page] : m_pages)
        UpdatePageSize(index);
}

void QVxResizableTabCtrl::UpdatePageSize(int index)
{
    constexpr int kMargin = 4;
    CRect client, tab;
    GetClientRect(&client);
    QVxDialog* page = GetPage(index);
    if (!page || client.IsRectEmpty() || !GetItemRect(index, &tab))
        return;
    const DWORD style = GetStyle();
    if (style & TCS_VERTICAL) {
        const int tabs = GetRowCount() * tab.Width();
        page->SetWindowPos(nullptr, style & TCS_RIGHT ? kMargin : tabs + kMargin, kMargin,
                           client.Width() - tabs - 2 * kMargin, client.Height() - 2 * kMargin, SWP_NOZORDER);
        return;
    }
    const int tabs = GetRowCount() * tab.Height();
    page->SetWindowPos(nullptr, kMargin, style & TCS_BOTTOM ? kMargin : tabs + kMargin, client.Width() - 2 * kMargin,
                       client.Height() - tabs - 3 * kMargin, SWP_NOZORDER);
}
