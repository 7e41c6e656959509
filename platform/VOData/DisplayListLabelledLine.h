// A line with a text on it: it leaves out what runs behind the text, whatever the size in which it is seen.
#pragma once

#include "VOData/DisplayListItems.h"

class VOxDisplayListText;

// The box of a text that faces the viewer: to the right and up from a point.
struct VOxLineLabel
{
    VOxLineLabel() = default;
    VOxLineLabel(const VOxDisplayListText& text); // whose middle is at its position
    VOxLineLabel(const PkGePoint3d& position, const BBox& inModel) : position(position), box(inModel), isInModel(true)
    {
    }

    PkGePoint3d position{};
    BBox box{};
    bool isInModel = false; // the box; otherwise it is in pixels
};

class VOxDisplayListLabelledLine : public VOxDisplayListPolyLine
{
    TQU_META(VOxDisplayListLabelledLine)

public:
    VOxDisplayListLabelledLine(std::vector<PkGePoint3d> points, const VOxLineLabel& label)
        : VOxDisplayListPolyLine(std::move(points)), m_label(label)
    {
    }

protected:
    void OnDraw(VOxGraphicsContext* graphics, VOxPrimAttrCtx* attributes) override;

private:
    const VOxLineLabel m_label;
};
