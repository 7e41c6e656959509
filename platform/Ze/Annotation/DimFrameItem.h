// The frame around the text of a basic or inspected dimension, with lines between its parts. Like the text it faces the
// viewer and keeps its size on the screen.
#pragma once

#include "VOData/DisplayListItem.h"

class ZExDimTextItem;

class ZExDimFrameItem : public VOxDisplayListItem
{
    TQU_META(ZExDimFrameItem)

public:
    enum EEnds
    {
        Square,
        Round,
        Pointed,
    };

    ZExDimFrameItem(const ZExDimTextItem& text, EEnds ends);

    BBox BoundingBox(VOxDLContext*) override { return {m_position, m_position}; }
    bool IsViewDependent() override { return true; }
    bool OnQualify(VOxDLSelectionContext*, PkGePoint3d&) override { return false; }

protected:
    void OnDraw(VOxGraphicsContext* graphics, VOxPrimAttrCtx* attributes) override;

private:
    const PkGePoint3d m_position, m_size;
    const std::vector<double> m_gaps; // with a line each
    const EEnds m_ends;
};
