// Formatted texts in display lists: letters that lie in the model like a face, and become larger with it.
#pragma once

#include "VOData/DisplayListText.h"
#include "Ze/Annotation/StringUtil.h"

class ZExTextItem : public VOxDisplayListText
{
    TQU_META(ZExTextItem)

public:
    explicit ZExTextItem(const QVxStringUtil::PlacedPiece& placed);

    BBox BoundingBox(VOxDLContext*) override;
    BBox GetBoxInView(const VOxGraphicsContext& graphics, const PkGeMatrix3d& toScene) override
    {
        return VOxDisplayListItem::GetBoxInView(graphics, toScene);
    }
    bool IsViewDependent() override { return false; }
    EShape GetShape() const override { return EShape::Surface; }
    bool OnQualify(VOxDLSelectionContext* context, PkGePoint3d& hit) override;
    bool OnQualifyWindow(const VOxFrustumContext& frustum, PkGePoint3d& hit) override;

protected:
    void OnDraw(VOxGraphicsContext* graphics, VOxPrimAttrCtx* attributes) override;

private:
    std::vector<PkGePoint3d> GetCorners() const;

    PkGeVector3d m_width, m_height;
    double m_plainWidth; // that the letters have without a width factor
    std::vector<std::pair<PkGePoint3d, PkGePoint3d>> m_strokes;
};
