// The application's main window: its status bar, the commands that need no document, and the road of every command.
#pragma once

#include "MFC/FrameWnd.h"
#include "ZOUI/CommandGroup.h"
#include "ZOUI/StatusBar.h"

class ZOxMainFrame : public CFrameWnd
{
    DECLARE_DYNAMIC(ZOxMainFrame)
    DECLARE_MESSAGE_MAP()

public:
    ZOxCommandGroup* GetCommandGroup() { return &m_commandGroup; }
    ZOxStatusBar* GetStatusBar() { return &m_statusBar; }

    using CFrameWnd::SetMessageText;
    void SetMessageText(std::wstring_view text) override;

    // The cursor that the running command wants over the views, as the id of its picture; 0: the arrow.
    void SetCursorShape(UINT id);
    UINT GetCursorShape() const { return m_cursorShape; }

    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info) override;
    void RecalcLayout(BOOL notify = TRUE) override; // the views share the place above the status bar

    int OnCreate(CREATESTRUCT* creation);

private:
    ZOxCommandGroup m_commandGroup;
    ZOxStatusBar m_statusBar;
    UINT m_cursorShape = 0;
};
