// A tip that its owner places and shows itself, for what is no window: entries of menus, buttons of bars.
#pragma once

#include "MFC/Wnd.h"

class QVxPopupTextTip : public CWnd
{
    DECLARE_DYNAMIC(QVxPopupTextTip)
    DECLARE_MESSAGE_MAP()

public:
    BOOL Create(CPoint screen, CWnd* parent, DWORD style = 0); // hidden
    void ShowDelayed(UINT milliseconds);                       // as large as its text is by then
    void Cancel();
    void SetMargin(int pixels) { m_margin = pixels; } // around the text

    void OnPaint();
    void OnTimer(uintptr_t id);
    LRESULT OnNcHitTest(CPoint) { return HTTRANSPARENT; }

private:
    void Show();

    int m_margin = 4;
};
