/*
 * Stands for the axis of a picked face. The face comes with the constructor, the axis later
 * through SetAxis, so each method that uses the axis also copes with its absence. It is kept in
 * the coordinates of the node; MakeCurve and MakeBody apply NetXform to what they hand out, never
 * to the stored line.
 */
#include "Scene/Part/Collector/AxisSelection.h"

#include "QvSrv/Selection/Part/RoundSelection.h"
#include "Scene/Part/Resources.h"
#include "VOData/GraphicsContext.h"
#include "Vy-Qoj/Modeling.h"
#include "ky/GeomUtil.h"

constinit const VOxSelectionRecord YOxAxisSelection::kRecord{
    .type = 128, .name = MSG_COLLECTED_AXIS, .word = L"collected axis", .rank = Curve};

YOxAxisSelection::YOxAxisSelection(const TQuRef<YOxMultiBodyNode>& node, const VYxFACE& face, const VOxScenePath& path,
                                   const PkGePoint3d& point, const BBox& box)
    : YOxBodyNodeSelection(node, face, path, point, box)
{
    TakeBoxWhenEmpty(GetEntityBox());
}

bool YOxAxisSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    if (!YOxBodyNodeSelection::IsEqual(other))
        return false;
    // The cast relies on the comparison in the base having turned away selections of another
    // class.
    const std::optional<PkGeLine3d>& axis = static_cast<const YOxAxisSelection&>(*other).m_axis;
    // Two missing axes are equal, a missing and a set one are not. Set ones are compared by base
    // point and direction, not as lines: the same Z axis given through (0,0,0) and through (0,0,5)
    // counts as different.
    return axis.has_value() == m_axis.has_value() && (!axis || (axis->pointOnLine().isEqualTo(m_axis->pointOnLine()) &&
                                                                axis->direction().isEqualTo(m_axis->direction())));
}

void YOxAxisSelection::Draw(VOxGraphicsContext* context, bool)
{
    Drawing drawing(*this, context);
    const bool isFilled = context->IsRenderStyleOn(VOxGraphicsContext::FilledHighlights);
    if (context->IsRenderStyleOn(isFilled ? VOxGraphicsContext::Faces
                                          : VOxGraphicsContext::Faces | VOxGraphicsContext::Edges))
        drawing.Face(Face());
    const EGeomType type = GetGeomType();
    // A plane, a sphere or another surface shows just its face, even when an axis was set. The
    // bounding box is passed along because the line itself has no ends.
    if (m_axis && type != Plane && type != Sphere && type != OtherSurface)
        QVxRound::DrawAxis(*context, drawing, *m_axis, GetBoundingBox());
}

void YOxAxisSelection::SetTypes()
{
    YOxBodyNodeSelection::SetTypes(MeasuredCurve, 2, 8);
}

std::unique_ptr<PkGeCurve3d> YOxAxisSelection::MakeCurve(int mainType, bool inNode) const
{
    if (mainType != MeasuredCurve || !m_axis)
        return nullptr;
    // Works on a copy, since the transform would otherwise move the stored axis again at each
    // call.
    auto axis = std::make_unique<PkGeLine3d>(*m_axis);
    if (!inNode)
        axis->transformBy(NetXform());
    return axis;
}

VYxBODY YOxAxisSelection::MakeBody() const
{
    PkGePoint3d start, end;
    // A wire needs two ends, so the endless line is first cut to the bounding box. This happens in
    // the coordinates of the node; the ends are transformed afterwards. Without an axis or a
    // projection the body is empty.
    if (!m_axis || !KYxGeomUtil::Projection(*m_axis, GetBoundingBox(), start, end))
        return {};
    const PkGePoint3d ends[] = {NetXform() * start, NetXform() * end};
    return vyx::create_wire(ends);
}
