/*
 * Builds the main window's layout and routes its commands. The status bar takes the bottom strip,
 * the browser the left side, and the other views share what remains. A command goes to the base
 * frame, then the command group, then the registered command support, and last the contextual
 * commands; the first that handles it ends the search.
 */
#include "ZOUI/MainFrame.h"

#include "MFC/App.h"
#include "MFC/CmdUI.h"
#include "Windows/Icon.h"
#include "ZOUI/BrowserView.h"
#include "ZOUI/CommandSupport.h"
#include "ZOUI/ContextualCommands.h"

#include <algorithm>

IMPLEMENT_DYNAMIC(ZOxMainFrame, CFrameWnd)

BEGIN_MESSAGE_MAP(ZOxMainFrame, CFrameWnd)
ON_WM_CREATE()
END_MESSAGE_MAP()

int ZOxMainFrame::OnCreate(CREATESTRUCT* creation)
{
    if (CFrameWnd::OnCreate(creation) == -1)
        return -1;
    // Returning -1 makes Windows abandon the creation of the frame.
    return m_statusBar.Create({}, {}, WS_CHILD | WS_VISIBLE, {}, this, 0) ? 0 : -1;
}

void ZOxMainFrame::RecalcLayout(BOOL notify)
{
    CFrameWnd::RecalcLayout(notify);
    // A layout can be asked for before OnCreate has made the status bar.
    if (!m_statusBar.m_hWnd)
        return;
    CRect client;
    GetClientRect(client);
    const int top = std::max<int>(client.bottom - ZOxStatusBar::kHeight, 0);
    m_statusBar.MoveWindow(0, top, client.right, ZOxStatusBar::kHeight);
    // Two passes, because a view may come before the browser among the children and its place
    // depends on the browser's width. In a client area 400 wide the browser gets at most 200;
    // without a browser, `left` stays 0.
    int left = 0; // of the views beside the browser
    for (CWnd* child = GetWindow(GW_CHILD); child; child = child->GetNextWindow())
        if (child->IsKindOf(RUNTIME_CLASS(ZOxBrowserView)))
            child->MoveWindow(0, 0, left = std::min<int>(ZOxBrowserView::kWidth, client.right / 2), top);
    for (CWnd* child = GetWindow(GW_CHILD); child; child = child->GetNextWindow())
        if (child->IsKindOf(RUNTIME_CLASS(CView)) && !child->IsKindOf(RUNTIME_CLASS(ZOxBrowserView)))
            child->MoveWindow(left, 0, client.right - left, top);
}

void ZOxMainFrame::SetMessageText(std::wstring_view text)
{
    CFrameWnd::SetMessageText(text);
    m_statusBar.SetPaneText(0, text);
}

void ZOxMainFrame::SetCursorShape(UINT id)
{
    m_cursorShape = id;
    SetCursor(id ? AfxGetApp()->LoadCursor(id) : AfxGetApp()->LoadStandardCursor(IDC_ARROW));
}

BOOL ZOxMainFrame::OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info)
{
    if (CFrameWnd::OnCmdMsg(id, code, extra, info) || m_commandGroup.OnCmdMsg(id, code, extra, info))
        return TRUE;
    // With `info` the caller only looks for a handler, so nothing may be executed.
    if (info || (code != CN_COMMAND && code != CN_UPDATE_COMMAND_UI))
        return FALSE;

    const bool isUpdate = code == CN_UPDATE_COMMAND_UI;
    auto* ui = isUpdate ? static_cast<CCmdUI*>(extra) : nullptr;
    if (ZOxCommandSupport* support = ZOxCommandSupport::Find(id)) {
        if (isUpdate) {
            ui->Enable(support->ShouldEnable());
            ui->SetCheck(support->ShouldSetCheck());
        } else if (support->ShouldEnable())
            support->OnCommand();
        // A disabled command counts as handled too, so it doesn't fall through to the contextual
        // commands.
        return TRUE;
    }
    ZOxContextualCommands& contextual = ZOxContextualCommands::Get();
    return isUpdate ? contextual.Update(id, ui) : contextual.Execute(id);
}
