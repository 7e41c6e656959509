#include "MFC/DialogBar.h"

IMPLEMENT_DYNCREATE(CMiniFrameWnd, CFrameWnd)
IMPLEMENT_DYNAMIC(CDialogBar, CDialog)

BOOL CMiniFrameWnd::PreCreateWindow(CREATESTRUCT& creation)
{
    creation.dwExStyle |= WS_EX_TOOLWINDOW;
    return CFrameWnd::PreCreateWindow(creation);
}

void CMiniFrameWnd::RecalcLayout(BOOL)
{
    CWnd* bar = GetWindow(GW_CHILD);
    if (!bar)
        return;
    CRect window, client, inside;
    GetWindowRect(window);
    GetClientRect(client);
    bar->GetWindowRect(inside);
    if (inside.Size() != client.Size())
        SetWindowPos(nullptr, 0, 0, window.Width() - client.Width() + inside.Width(),
                     window.Height() - client.Height() + inside.Height(), SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
}

CDialogBar::~CDialogBar()
{
    if (auto* frame = m_hWnd ? dynamic_cast<CMiniFrameWnd*>(GetParentFrame()) : nullptr)
        frame->DestroyWindow();
}

BOOL CDialogBar::Create(CFrameWnd* frame, UINT templateId, UINT barStyle)
{
    m_barStyle = barStyle;
    return CDialog::Create(templateId, frame);
}

void CDialogBar::Float(CFrameWnd* frame, CPoint screen)
{
    auto* around = new CMiniFrameWnd; // deletes itself with its window
    around->CreateFrame({}, CRect(screen, CSize(10, 10)), WS_POPUP | WS_CAPTION | WS_THICKFRAME, frame);
    SetParent(around);
    SetWindowPos(nullptr, 0, 0, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
    around->RecalcLayout();
}

bool CDialogBar::OnIdle(int count)
{
    if (count == 0 && m_hWnd)
        OnUpdateCmdUI(GetParentFrame(), TRUE);
    return false;
}
