// A small tip in a view. Whoever draws there shows it each time; it hides when nobody has.
#pragma once

#include "MFC/Wnd.h"
#include "VO/SceneViewObserver.h"

class QVxATToolTip : public CWnd, private VOxSceneViewObserver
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
    BOOL Create(VOxSceneView& view);
    void SetText(const CString& text, COLORREF color = kUsualColor);
    bool Show(CPoint point, EPlacement placement); // in the view; false when there is nothing to say

    void OnPaint();
    LRESULT OnNcHitTest(CPoint) { return HTTRANSPARENT; }

private:
    void OnPreRenderScene(VOxGraphicsContext&) override { m_isWanted = false; }
    void OnPostRenderScene(VOxGraphicsContext&) override;
    CRect GetPlace() const;

    CString m_text;
    CPoint m_anchor;
    EPlacement m_placement = AtPoint;
    COLORREF m_color = kUsualColor;
    bool m_isWanted = false; // since the view is being drawn
};
