// A line with a text on it: it leaves out what runs behind the text, whatever the size in which it is seen.
#pragma once

#include "VOData/DisplayListItems.h"

class VOxDisplayListText;

class VOxDisplayListLabelledLine : public VOxDisplayListPolyLine
{
    TQU_META(VOxDisplayListLabelledLine)

public:
    // The label's middle is at its position.
    VOxDisplayListLabelledLine(std::vector<PkGePoint3d> points, const VOxDisplayListText& label);

protected:
    void OnDraw(VOxGraphicsContext* graphics, VOxPrimAttrCtx* attributes) override;

private:
    PkGePoint3d m_textPoint;
    PkGePoint3d m_textSize; // in pixels
};
