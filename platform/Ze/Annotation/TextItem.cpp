/*
 * Shows one placed piece of text as a parallelogram in the model, spanned by a width and a height
 * vector from the lower left corner. The bounding box and both ways of selecting use the same four
 * corners, so a text is picked anywhere on its area and not just on its letters. Drawing scales
 * the letters to these vectors and then fills the strokes as narrow bands.
 */
#include "Ze/Annotation/TextItem.h"

#include "VOData/DLSelectionContext.h"
#include "VOData/GraphicsContext.h"
#include "VOData/ShapePicking.h"

TQU_TRANSIENT_META_IMPL(ZExTextItem, VOxDisplayListText)

ZExTextItem::ZExTextItem(const QVxStringUtil::PlacedPiece& placed)
    : VOxDisplayListText(placed.piece.text, placed.lowerLeft), m_width(placed.right), m_height(placed.up),
      m_plainWidth(placed.piece.width / placed.piece.widthFactor), m_strokes(placed.strokes)
{
    SetStyle(placed.piece.style);
}

BBox ZExTextItem::BoundingBox(VOxDLContext*)
{
    return VOxBoxOf(GetCorners());
}

bool ZExTextItem::OnQualify(VOxDLSelectionContext* context, PkGePoint3d& hit)
{
    // The area is tested as two triangles along the diagonal from corner 0 to 2. A negative
    // distance is a miss, so the larger one is taken. The hit is written even then and only counts
    // if the result is true.
    const std::vector<PkGePoint3d> at = GetCorners();
    const VOxPickLine& line = context->GetPickLine();
    const double distance = std::max(line.Intersect(at[0], at[1], at[2]), line.Intersect(at[0], at[2], at[3]));
    hit = line.GetStart() + line.GetDirection() * distance;
    return distance >= 0;
}

bool ZExTextItem::OnQualifyWindow(const VOxFrustumContext& frustum, PkGePoint3d& hit)
{
    const std::vector<PkGePoint3d> at = GetCorners();
    return frustum.Touches(at[0], at[1], at[2], hit) || frustum.Touches(at[0], at[2], at[3], hit);
}

void ZExTextItem::OnDraw(VOxGraphicsContext* graphics, VOxPrimAttrCtx*)
{
    // The width vector is divided by the plain width, which must not be zero, so the width factor
    // remains in it: a vector of length 12 over a plain width of 8 stretches the letters by 1.5.
    graphics->GetDrawTarget()->DrawTextInModel(GetPosition(), m_width * (1 / m_plainWidth), m_height.normal(),
                                               GetText(), GetStyle());
    for (const auto& [start, end] : m_strokes) {
        // The offset lies in the plane of the text, square to the stroke. At a letter height of
        // 3.2 it is 0.1 to either side, so the band is 0.2 wide.
        const PkGeVector3d side =
            m_width.crossProduct(m_height).normal().crossProduct(end - start).normal() * (GetStyle().height / 32);
        graphics->GetDrawTarget()->FillInModel(
            {start - side, end - side, end + side, start - side, end + side, start + side});
    }
}

std::vector<PkGePoint3d> ZExTextItem::GetCorners() const
{
    // The corners go round the area in order. Selecting relies on 0 and 2 being opposite.
    const PkGePoint3d& corner = GetPosition();
    return {corner, corner + m_width, corner + m_width + m_height, corner + m_height};
}
