/*
 * Draws and picks the simple items, and turns arcs into chains of points. Both arc constructors
 * sample their curve once through PointsOf; from then on the item is drawn and picked as that
 * chain, by the code of VOxDisplayListCurve. Picking is left to the helpers for lines and
 * triangles, except for the single point. The setters store the new shape first and then call
 * Changed.
 */
#include "VOData/DisplayListItems.h"

#include "VOData/DLSelectionContext.h"
#include "VOData/GraphicsContext.h"
#include "VOData/PrimAttr.h"

TQU_TRANSIENT_META_IMPL(VOxDisplayListPoint, VOxDisplayListItem)
TQU_TRANSIENT_META_IMPL(VOxDisplayListCurve, VOxDisplayListItem)
TQU_TRANSIENT_META_IMPL(VOxDisplayListLine, VOxDisplayListCurve)
TQU_TRANSIENT_META_IMPL(VOxDisplayListPolyLine, VOxDisplayListCurve)
TQU_TRANSIENT_META_IMPL(VOxDisplayListArc, VOxDisplayListCurve)
TQU_TRANSIENT_META_IMPL(VOxDisplayListCircle, VOxDisplayListArc)
TQU_TRANSIENT_META_IMPL(VOxDisplayListEllipArc, VOxDisplayListCurve)
TQU_TRANSIENT_META_IMPL(VOxDisplayListEllipse, VOxDisplayListEllipArc)
TQU_TRANSIENT_META_IMPL(VOxDisplayListSpline3d, VOxDisplayListCurve)
TQU_TRANSIENT_META_IMPL(VOxDisplayListMesh, VOxDisplayListItem)

namespace {
std::vector<PkGePoint3d> PointsOf(const PkGeEllipArc3d& arc, bool isClosed)
{
    constexpr int kPiecesOfCircle = 72;
    const double angle = arc.endAng() - arc.startAng();
    // A full turn gets 72 pieces and a quarter 72 / 4 = 18, so 19 points. Rounding up keeps a
    // piece within 5 degrees. A sweep of zero still gives one piece, without which the loop would
    // divide by zero.
    const int pieces = std::max(1, int(std::ceil(std::abs(angle) / (2 * M_PI) * kPiecesOfCircle)));
    std::vector<PkGePoint3d> points;
    for (int i = 0; i <= pieces; ++i)
        points.push_back(arc.evalPoint(arc.startAng() + angle * i / pieces));
    // Adds the chord back to the start. After a full turn the last point already lies on the
    // first, give or take rounding.
    if (isClosed)
        points.push_back(points.front());
    return points;
}
} // namespace

VOxDisplayListArc::VOxDisplayListArc(const PkGeCircArc3d& arc, bool isClosed)
    : VOxDisplayListCurve(PointsOf(arc, isClosed)), m_arc(arc)
{
}

VOxDisplayListEllipArc::VOxDisplayListEllipArc(const PkGeEllipArc3d& arc)
    : VOxDisplayListCurve(PointsOf(arc, false)), m_arc(arc)
{
}

void VOxDisplayListPoint::SetPoint(const PkGePoint3d& point)
{
    m_point = point;
    Changed();
}

bool VOxDisplayListPoint::OnQualify(VOxDLSelectionContext* context, PkGePoint3d& hit)
{
    // Set even when the answer is false, so the caller must go by the answer.
    hit = m_point;
    return context->GetPickLine().IsNear(m_point);
}

void VOxDisplayListCurve::SetPoints(std::vector<PkGePoint3d> points)
{
    m_points = std::move(points);
    Changed();
}

bool VOxDisplayListCurve::OnQualify(VOxDLSelectionContext* context, PkGePoint3d& hit)
{
    return VOxPickablePolyline::Qualify(m_points, context->GetPickLine(), hit);
}

bool VOxDisplayListCurve::OnQualifyWindow(const VOxFrustumContext& frustum, PkGePoint3d& hit)
{
    return VOxPickablePolyline::QualifyWindow(m_points, frustum, hit);
}

bool VOxDisplayListMesh::OnQualify(VOxDLSelectionContext* context, PkGePoint3d& hit)
{
    return m_triangles.Qualify(*context, hit);
}

bool VOxDisplayListMesh::OnQualifyWindow(const VOxFrustumContext& frustum, PkGePoint3d& hit)
{
    return m_triangles.QualifyWindow(frustum, hit);
}

void VOxDisplayListPoint::OnDraw(VOxGraphicsContext* graphics, VOxPrimAttrCtx*)
{
    graphics->GetDrawTarget()->DrawMarker(m_point, m_pixels);
}

void VOxDisplayListCurve::OnDraw(VOxGraphicsContext* graphics, VOxPrimAttrCtx*)
{
    graphics->GetDrawTarget()->DrawPolyline(m_points);
}

void VOxDisplayListMesh::OnDraw(VOxGraphicsContext* graphics, VOxPrimAttrCtx*)
{
    graphics->GetDrawTarget()->DrawTriangles({m_geometry.points, m_geometry.normals, m_geometry.corners});
}
