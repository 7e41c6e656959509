// A small tip in a view. Its owner says where it stands, and it is as large as its text.
#pragma once

#include "MFC/Wnd.h"

class QVxATToolTip : public CWnd
{
    DECLARE_DYNAMIC(QVxATToolTip)
    DECLARE_MESSAGE_MAP()

public:
    enum EPlacement : int
    {
        AtPoint = 0, // its corner
        Centered = 1,
        BelowCursor = 2, // wherever the point is
    };
    static constexpr COLORREF kUsualColor = 0xFFFFFFFF;

    using CWnd::Create;
    BOOL Create(CWnd* view);
    void SetText(const CString& text, COLORREF color = kUsualColor);
    bool Show(CPoint point, EPlacement placement); // in the view; false when there is nothing to say

    void OnPaint();
    LRESULT OnNcHitTest(CPoint) { return HTTRANSPARENT; }

private:
    CRect GetPlace() const;

    CString m_text;
    CWnd* m_view = nullptr;
    CPoint m_anchor;
    EPlacement m_placement = AtPoint;
    COLORREF m_color = kUsualColor;
};
