#include "MFC/FrameWnd.h"

#include "MFC/App.h"
#include "MFC/CmdUI.h"
#include "MFC/DC.h"
#include "MFC/DialogBar.h"
#include "MFC/Menu.h"

// --- Views ---------------------------------------------------------------------------------------------------------

IMPLEMENT_DYNAMIC(CView, CWnd)

BEGIN_MESSAGE_MAP(CView, CWnd)
ON_WM_DESTROY()
ON_WM_PAINT()
ON_WM_MOUSEACTIVATE()
END_MESSAGE_MAP()

BOOL CView::PreCreateWindow(CREATESTRUCT& creation)
{
    if (creation.lpszClass.empty())
        creation.lpszClass = AfxRegisterWndClass(CS_DBLCLKS | CS_HREDRAW | CS_VREDRAW);
    return CWnd::PreCreateWindow(creation);
}

void CView::OnDestroy()
{
    if (CFrameWnd* frame = GetParentFrame(); frame && frame->GetActiveView() == this)
        frame->SetActiveView(nullptr);
    CWnd::OnDestroy();
}

void CView::OnPaint()
{
    CPaintDC dc(this);
    OnDraw(&dc);
}

int CView::OnMouseActivate(CWnd* desktop, UINT hitTest, UINT message)
{
    const int answer = CWnd::OnMouseActivate(desktop, hitTest, message);
    if (answer == MA_NOACTIVATE || answer == MA_NOACTIVATEANDEAT)
        return answer;
    if (CFrameWnd* frame = GetParentFrame())
        frame->SetActiveView(this);
    const HWND focus = ::GetFocus();
    if (focus != m_hWnd && !::IsChild(m_hWnd, focus))
        SetFocus();
    return answer;
}

// --- Frames --------------------------------------------------------------------------------------------------------

IMPLEMENT_DYNCREATE(CFrameWnd, CWnd)

BEGIN_MESSAGE_MAP(CFrameWnd, CWnd)
ON_WM_SETFOCUS()
ON_WM_SIZE()
ON_WM_INITMENUPOPUP()
END_MESSAGE_MAP()

BOOL CFrameWnd::PreCreateWindow(CREATESTRUCT& creation)
{
    creation.style |= WS_CLIPCHILDREN;
    if (creation.lpszClass.empty()) // seen where it has no view
        creation.lpszClass =
            AfxRegisterWndClass(CS_DBLCLKS, LoadCursorW(nullptr, IDC_ARROW), GetSysColorBrush(COLOR_APPWORKSPACE));
    return CWnd::PreCreateWindow(creation);
}

BOOL CFrameWnd::CreateFrame(std::wstring_view title, const RECT& rect, DWORD style, CWnd* parent)
{
    return CreateEx(0, {}, title, style, rect, parent, 0);
}

void CFrameWnd::SetActiveView(CView* view, BOOL notify)
{
    CView* const old = m_activeView;
    if (old == view)
        return;
    m_activeView = nullptr;
    if (old && notify)
        old->OnActivateView(FALSE, view, old);
    m_activeView = view;
    if (view && notify)
        view->OnActivateView(TRUE, view, old);
}

BOOL CFrameWnd::OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info)
{
    if (m_activeView && m_activeView->OnCmdMsg(id, code, extra, info))
        return TRUE;
    if (CWnd::OnCmdMsg(id, code, extra, info))
        return TRUE;
    CWinApp* const app = AfxGetApp();
    return app && app->OnCmdMsg(id, code, extra, info);
}

void CFrameWnd::ShowControlBar(CWnd* bar, BOOL show, BOOL)
{
    const int command = show ? SW_SHOWNA : SW_HIDE;
    if (auto* floating = dynamic_cast<CMiniFrameWnd*>(bar->GetParent()))
        floating->ShowWindow(command);
    bar->ShowWindow(command);
    RecalcLayout();
}

void CFrameWnd::SetMessageText(UINT id)
{
    CString text;
    if (id)
        text.LoadString(id);
    SetMessageText(std::wstring_view(text));
}

// The frame has nothing to type into: its view does.
void CFrameWnd::OnSetFocus(CWnd* old)
{
    if (m_activeView && m_activeView->IsWindowVisible()) // it may be about to go
        m_activeView->SetFocus();
    else
        CWnd::OnSetFocus(old);
}

void CFrameWnd::OnSize(UINT type, int width, int height)
{
    CWnd::OnSize(type, width, height);
    if (type != SIZE_MINIMIZED)
        RecalcLayout();
}

// Each entry shows whether its command can be used now.
void CFrameWnd::OnInitMenuPopup(CMenu* menu, UINT, BOOL)
{
    for (UINT i = 0; i < menu->GetMenuItemCount(); ++i) {
        if (menu->GetSubMenu(int(i)) || menu->GetMenuState(i, MF_BYPOSITION) & MF_SEPARATOR)
            continue;
        CCmdUI ui;
        ui.m_pMenu = menu;
        ui.m_nIndex = i;
        ui.m_nID = menu->GetMenuItemID(int(i));
        ui.DoUpdate(this, TRUE);
    }
}
