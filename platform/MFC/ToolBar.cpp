/*
 * A tool bar window is reached through two objects: CToolBar creates it and follows its life, and
 * its m_control holds the same handle to send the button messages. The handle is lent after
 * creation and taken back at the end.
 */
#include "MFC/ToolBar.h"

#include "Windows/Controls/ControlClasses.h"

IMPLEMENT_DYNCREATE(CToolBarCtrl, CWnd)
IMPLEMENT_DYNAMIC(CToolBar, CWnd)

int CToolBarCtrl::AddBitmap(int count, CBitmap* bitmap)
{
    return static_cast<int>(SendMessage(TB_ADDBITMAP, count, LPARAM(static_cast<HBITMAP>(*bitmap))));
}

void CToolBarCtrl::SetRows(int rows, BOOL allowsMore, RECT* bounds)
{
    SendMessage(TB_SETROWS, MAKEWPARAM(rows, allowsMore), LPARAM(bounds));
}

BOOL CToolBar::Create(CWnd* parent, DWORD style, UINT id)
{
    if (!CWnd::Create(TOOLBAR_CLASS, {}, style, {}, parent, id))
        return FALSE;
    // Not reached when creation fails, so m_control then gets no handle.
    m_control.SetHandle(m_hWnd);
    return TRUE;
}

void CToolBar::SetSizes(CSize button, CSize image)
{
    m_control.SetBitmapSize(image);
    m_control.SetButtonSize(button);
}

void CToolBar::PostNcDestroy()
{
    // The window is gone, so the second object must not keep its handle.
    m_control.SetHandle(nullptr);
    CWnd::PostNcDestroy();
}
