// Bars of small buttons with pictures.
#pragma once

#include "MFC/ImageList.h"
#include "MFC/Wnd.h"
#include "Windows/ToolBar.h"

class CToolBarCtrl : public CWnd
{
    DECLARE_DYNCREATE(CToolBarCtrl)

public:
    int GetButtonCount() const { return static_cast<int>(SendMessage(TB_BUTTONCOUNT)); }
    BOOL AddButtons(int count, const TBBUTTON* buttons) { return SendMessage(TB_ADDBUTTONS, count, LPARAM(buttons)); }
    BOOL DeleteButton(int index) { return SendMessage(TB_DELETEBUTTON, index) != 0; }
    BOOL GetButton(int index, TBBUTTON* button) const { return SendMessage(TB_GETBUTTON, index, LPARAM(button)) != 0; }
    BOOL GetItemRect(int index, RECT* rect) const { return SendMessage(TB_GETITEMRECT, index, LPARAM(rect)) != 0; }
    int HitTest(POINT* point) const { return static_cast<int>(SendMessage(TB_HITTEST, 0, LPARAM(point))); }

    int AddBitmap(int count, CBitmap* bitmap); // the index of the first picture; the bar keeps copies
    CImageList* SetImageList(CImageList* images);
    void SetButtonSize(CSize size) { SendMessage(TB_SETBUTTONSIZE, 0, MAKELPARAM(size.cx, size.cy)); }
    void SetBitmapSize(CSize size) { SendMessage(TB_SETBITMAPSIZE, 0, MAKELPARAM(size.cx, size.cy)); }
    void SetPadding(CSize padding) { SendMessage(TB_SETPADDING, 0, MAKELPARAM(padding.cx, padding.cy)); }
    void SetIndent(int pixels) { SendMessage(TB_SETINDENT, pixels); }
    void SetMaxTextRows(int rows) { SendMessage(TB_SETMAXTEXTROWS, rows); }
    // Breaks the buttons into as many rows, or more; `bounds` is the place that they take then.
    void SetRows(int rows, BOOL allowsMore, RECT* bounds);
    BOOL SetState(int command, UINT state) { return SendMessage(TB_SETSTATE, command, state) != 0; }
    int GetState(int command) const { return static_cast<int>(SendMessage(TB_GETSTATE, command)); }
};

// A tool bar at the edge of a frame.
class CToolBar : public CWnd
{
    DECLARE_DYNAMIC(CToolBar)

public:
    BOOL CreateEx(CWnd* parent, DWORD controlStyle, DWORD style, const CRect& borders = {}, UINT id = 0xE800);
    BOOL Create(CWnd* parent, DWORD style = WS_CHILD | WS_VISIBLE, UINT id = 0xE800);

    CToolBarCtrl& GetToolBarCtrl() { return m_control; } // the same window
    void SetSizes(CSize button, CSize image);

protected:
    void PostNcDestroy() override { m_control.SetHandle(nullptr); }

private:
    CToolBarCtrl m_control;
};
