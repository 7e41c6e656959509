// Buttons of dialogs that open a menu below themselves.
#pragma once

#include "MFC/Menu.h"
#include "Pravik/Button.h"

// Its commands go to the dialog.
class QojMenuButton : public QojButton
{
    DECLARE_MESSAGE_MAP()

public:
    void SetMenu(UINT id) { m_menuId = id; } // whose first submenu opens

protected:
    void OnPaint(); // with an arrow at the right

private:
    void OnClicked();

    UINT m_menuId = 0;
};

// Tells the dialog that it was clicked, and which command was chosen then. A click on the face may choose none.
class CMFCMenuButton : public QojButton
{
    DECLARE_MESSAGE_MAP()

public:
    static constexpr int kArrowWidth = 14;

    void SetMenu(CMenu* menu) { m_menu = menu; } // not owned

    bool m_bDefaultClick = false; // the menu opens at the arrow only
    int m_nMenuResult = 0;        // the command; 0: the face was clicked

protected:
    void OnPaint();

private:
    void OnLButtonUp(UINT keys, CPoint point);
    BOOL OnClicked();

    CMenu* m_menu = nullptr;
    bool m_isOnArrow = false; // of the click that comes now
};
