// Bars of small buttons with pictures.
#pragma once

#include "MFC/GdiObject.h"
#include "MFC/Wnd.h"
#include "Windows/Controls/ToolBar.h"

class CToolBarCtrl : public CWnd
{
    DECLARE_DYNCREATE(CToolBarCtrl)

public:
    int GetButtonCount() const { return static_cast<int>(SendMessage(TB_BUTTONCOUNT)); }
    BOOL AddButtons(int count, const TBBUTTON* buttons)
    {
        return SendMessage(TB_ADDBUTTONS, count, LPARAM(buttons)) != 0;
    }
    BOOL GetButton(int index, TBBUTTON* button) const { return SendMessage(TB_GETBUTTON, index, LPARAM(button)) != 0; }
    BOOL GetItemRect(int index, RECT* rect) const { return SendMessage(TB_GETITEMRECT, index, LPARAM(rect)) != 0; }
    int HitTest(POINT* point) const { return static_cast<int>(SendMessage(TB_HITTEST, 0, LPARAM(point))); }

    int AddBitmap(int count, CBitmap* bitmap); // so many pictures; the index of the first, -1 when none was added
    void SetButtonSize(CSize size) { SendMessage(TB_SETBUTTONSIZE, 0, MAKELPARAM(size.cx, size.cy)); }
    void SetBitmapSize(CSize size) { SendMessage(TB_SETBITMAPSIZE, 0, MAKELPARAM(size.cx, size.cy)); }
    void SetPadding(CSize padding) { SendMessage(TB_SETPADDING, 0, MAKELPARAM(padding.cx, padding.cy)); }
    void SetIndent(int pixels) { SendMessage(TB_SETINDENT, pixels); }
    // Breaks the buttons into that many rows, or more if they may be; `bounds` is the place that they take.
    void SetRows(int rows, BOOL allowsMore, RECT* bounds);
    BOOL SetState(int command, UINT state) { return SendMessage(TB_SETSTATE, command, state) != 0; }
    int GetState(int command) const { return static_cast<int>(SendMessage(TB_GETSTATE, command)); }
};

// A tool bar that a frame holds at its edge.
class CToolBar : public CWnd
{
    DECLARE_DYNAMIC(CToolBar)

public:
    BOOL Create(CWnd* parent, DWORD style = WS_CHILD | WS_VISIBLE | CCS_TOP, UINT id = 0xE800);

    CToolBarCtrl& GetToolBarCtrl() { return m_control; } // the same window
    void SetSizes(CSize button, CSize image);

protected:
    void PostNcDestroy() override;

private:
    CToolBarCtrl m_control;
};
