// What a pane of the main window offers in its caption.
#pragma once

#include "MFC/CmdUI.h"

#include <map>
#include <string>

class ZOxMenuContext;

enum EDockPaneActions : int
{
    DockPaneMenu = 1, // a button that drops a menu down
    DockPaneSearch = 2,
};

// Asks whether an action can be used now.
class QojDockPaneCmdUI : public CTestCmdUI
{
public:
    explicit QojDockPaneCmdUI(EDockPaneActions action) : m_action(action) { m_isEnabled = false; }

    EDockPaneActions GetDockPaneAction() const { return m_action; }

private:
    EDockPaneActions m_action;
};

// Serves the pane with that internal name as long as it exists.
class ZOxDockableWindowAction
{
public:
    explicit ZOxDockableWindowAction(std::wstring pane);
    ZOxDockableWindowAction(const ZOxDockableWindowAction&) = delete;
    ZOxDockableWindowAction& operator=(const ZOxDockableWindowAction&) = delete;
    virtual ~ZOxDockableWindowAction();

    static ZOxDockableWindowAction* Find(const std::wstring& pane); // null: the pane offers nothing

    virtual void UpdateUI(QojDockPaneCmdUI* /*ui*/) {}
    virtual int IsActionSupported(EDockPaneActions /*action*/) { return false; }
    virtual void ExtendDropdownMenu(ZOxMenuContext* /*menuContext*/) {}
    virtual UINT GetFilterMenu() const { return 0; } // of what the pane shows; 0: there is no button for it

    // Programs that drive the application may decide otherwise.
    bool IsActionOverridenbyAPI(EDockPaneActions action, int& supported) const;
    void OverrideActionbyAPI(EDockPaneActions action, int supported) { m_overridden[action] = supported; }

private:
    std::wstring m_pane;
    std::map<EDockPaneActions, int> m_overridden;
};
