// Shows a hatch pattern: the solid one as an area of its colour, others with their lines. A pattern of no document and
// without lines leaves the control empty.
#pragma once

#include "JOData/Color.h"
#include "KU/HatchPattern.h"
#include "MFC/Static.h"

class HatchPreviewCtrl : public CStatic
{
    DECLARE_DYNAMIC(HatchPreviewCtrl)
    DECLARE_MESSAGE_MAP()

public:
    void SetPattern(const KUxHatchPattern& pattern);
    void SetColor(const JOxColor& color) { m_color = color; } // of the solid pattern

    void OnPaint();

private:
    double GetScale() const; // length in the pattern that an inch of the screen shows

    KUxHatchPattern m_pattern;
    JOxColor m_color{0, 0, 0, 0};
};
