// The frame around the text of a basic or inspected dimension, with lines between its parts. Like the text it faces the
// viewer and keeps its size on the screen.
#pragma once

#include "VOData/DisplayListItem.h"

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

    // The text of the parts is drawn by itself, with its middle at the position.
    ZExDimFrameItem(const PkGePoint3d& position, std::vector<std::wstring> parts, EEnds ends);
    static std::wstring Join(const std::vector<std::wstring>& parts);

    BBox BoundingBox(VOxDLContext*) override { return {m_position, m_position}; }
    bool IsViewDependent() override { return true; }
    bool OnQualify(VOxDLSelectionContext*, PkGePoint3d&) override { return false; }

protected:
    void OnDraw(VOxGraphicsContext* graphics, VOxPrimAttrCtx* attributes) override;

private:
    const PkGePoint3d m_position;
    const std::vector<std::wstring> m_parts;
    const EEnds m_ends;
};
