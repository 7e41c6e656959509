// The application's main window: its menu bar, keys and status bar, the commands that need no document, and the road of
// every command.
#pragma once

#include "MFC/FrameWnd.h"
#include "Windows/System/Resource.h"
#include "ZOUI/Command/CommandGroup.h"
#include "ZOUI/Frame/StatusBar.h"

// While one lives, keys run their commands although a modal window has disabled the main window.
class ZOxAllowCommandsIfWindowIsDisabled
{
public:
    ZOxAllowCommandsIfWindowIsDisabled() { ++s_count; }
    ZOxAllowCommandsIfWindowIsDisabled(const ZOxAllowCommandsIfWindowIsDisabled&) = delete;
    ZOxAllowCommandsIfWindowIsDisabled& operator=(const ZOxAllowCommandsIfWindowIsDisabled&) = delete;
    ~ZOxAllowCommandsIfWindowIsDisabled() { --s_count; }

    static bool IsHeld() { return s_count > 0; }

private:
    static int s_count;
};

class ZOxMainFrame : public CFrameWnd
{
    DECLARE_DYNAMIC(ZOxMainFrame)
    DECLARE_MESSAGE_MAP()

public:
    ZOxStatusBar* GetStatusBar() { return &m_statusBar; }

    void SetMenuBar(HMENU menu); // takes it over
    HMENU GetMenuBar() const;    // null without one
    void SetToolBar(HWND bar);   // between the menu bar and the views; null for none
    void SetAccelerators(std::vector<AcceleratorEntry> accelerators) { m_accelerators = std::move(accelerators); }
    UINT GetCommandOfKey(UINT key) const;  // with the modifiers that are held now; 0: none
    bool TranslateKey(const MSG& message); // runs the command of a pressed key

    using CFrameWnd::SetMessageText;
    void SetMessageText(std::wstring_view text) override;

    // The cursor that the running command wants over the views, as the id of its picture; 0: the arrow.
    void SetCursorShape(UINT id);
    UINT GetCursorShape() const { return m_cursorShape; }

    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info) override;
    BOOL PreTranslateMessage(MSG* message) override;
    void RecalcLayout(BOOL notify = TRUE) override; // the views share the place between the bars

    int OnCreate(CREATESTRUCT* creation);

    // --- For other modules
    ZOxCommandGroup* GetCommandGroup() { return &m_commandGroup; }

private:
    bool IsForMenuBar(const MSG& message); // F10, or Alt alone

    ZOxCommandGroup m_commandGroup;
    ZOxStatusBar m_statusBar;
    CWnd m_menuBar;
    HWND m_toolBar = nullptr; // not owned
    std::vector<AcceleratorEntry> m_accelerators;
    UINT m_cursorShape = 0;
    bool m_isAltAlone = false; // held, and nothing else was done since
};
