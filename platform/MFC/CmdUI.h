// The state of a command's user interface: an update handler enables, checks or renames the menu item or button that
// the object stands for.
#pragma once

#include "MFC/CmdTarget.h"

#include <string_view>
#include <utility>

class CMenu;
class CWnd;

class CCmdUI
{
public:
    CCmdUI() = default;
    virtual ~CCmdUI() = default;

    UINT m_nID = 0;
    UINT m_nIndex = 0;           // the menu item, or button of a bar
    CMenu* m_pMenu = nullptr;    // the menu, when it is one
    CMenu* m_pSubMenu = nullptr; // the submenu that the item opens
    CWnd* m_pOther = nullptr;    // otherwise the control

    virtual void Enable(BOOL on = TRUE);
    virtual void SetCheck(int check = 1); // 0: no, 1: yes, 2: partly
    virtual void SetRadio(BOOL on = TRUE);
    virtual void SetText(std::wstring_view text);

    // Asks the target to update. When nobody does, a command without a handler is disabled if so wished.
    BOOL DoUpdate(CCmdTarget* target, BOOL disableWithoutHandler);

protected:
    bool m_wasEnableChanged = false;
};

// Only tells whether the command is enabled.
class CTestCmdUI : public CCmdUI
{
public:
    bool m_isEnabled = true;

    void Enable(BOOL on) override
    {
        m_isEnabled = on;
        m_wasEnableChanged = true;
    }
    void SetCheck(int) override {}
    void SetRadio(BOOL) override {}
    void SetText(std::wstring_view) override {}
};
