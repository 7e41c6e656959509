// The legend of the analyses that colour faces: all colours of their scale, from the start to the end.
#pragma once

#include "MFC/Static.h"

class QVxATColorBar : public CStatic
{
    DECLARE_MESSAGE_MAP()

public:
    void SetGradient(bool isGradient); // otherwise there are bands with lines between them

private:
    void OnPaint();
    void DrawColorBar(CDC& dc, const CRect& rect) const;

    bool m_isGradient = false;
};
