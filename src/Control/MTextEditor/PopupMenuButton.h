// A picture button that opens a menu below itself.
#pragma once

#include "Control/MTextEditor/PictureButton.h"
#include "MFC/Menu.h"

class CPopupMenuButton : public CPictureButton
{
    DECLARE_DYNAMIC(CPopupMenuButton)
    DECLARE_MESSAGE_MAP()

public:
    // The owner gets the chosen command; null: the button's parent does.
    void SetPopupMenu(CWnd* owner, UINT menuId, int submenu);

    void OnLButtonDown(UINT keys, CPoint point);

    // --- For other modules
    void SetPopupSubmenu(int submenu) { m_submenu = submenu; }

protected:
    virtual bool OnPopupMenu(CMenu* /*menu*/) { return true; } // before it opens; false: it doesn't

private:
    void DoMenuPopup();

    CWnd* m_owner = nullptr;
    CMenu m_menu;
    int m_submenu = 0;
    bool m_isOpen = false;
};
