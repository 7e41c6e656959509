#include "Control/ValueEntry/DropDownBitmapButton.h"

BEGIN_MESSAGE_MAP(QVxDropDownBitmapButton, QVxBitmapPopup)
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_KEYDOWN()
ON_WM_GETDLGCODE()
END_MESSAGE_MAP()

void QVxDropDownBitmapButton::OnLButtonDown(UINT, CPoint point)
{
    CRect arrow;
    GetClientRect(arrow);
    arrow.left = arrow.right - SplitWidth();
    if (!arrow.PtInRect(point)) {
        Default();
        return;
    }
    const HWND button = m_hWnd;
    DrawButtonUpOrDown(true);
    DisplayMenu();
    if (IsWindow(button))
        DrawButtonUpOrDown(false);
}

// Without the menu that the base would open.
void QVxDropDownBitmapButton::OnLButtonUp(UINT, CPoint)
{
    Default();
}

void QVxDropDownBitmapButton::OnKeyDown(UINT key, UINT, UINT)
{
    if (key == VK_DOWN) {
        DrawButtonUpOrDown(true);
        DisplayMenu();
    } else if (key != VK_TAB) {
        Default();
    } else if (const CWnd* parent = GetParent()) {
        parent->PostMessage(WM_KEYDOWN, VK_TAB);
    }
}
