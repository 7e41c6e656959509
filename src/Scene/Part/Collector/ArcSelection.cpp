/*
 * Turns a picked edge into its centre point or into a line for its radius. Neither is stored:
 * MakePoint and MakeCurve work them out from the curve of the edge at each call, and Draw and
 * MakeBody build on them. Results stay in the coordinates of the node when inNode is set, as Draw
 * asks, and otherwise pass through NetXform.
 */
#include "Scene/Part/Collector/ArcSelection.h"

#include "QvSrv/Selection/Part/RoundSelection.h"
#include "Scene/Part/Resources.h"
#include "VOData/GraphicsContext.h"
#include "Vy-Qoj/GeRep.h"
#include "Vy-Qoj/Modeling.h"

constinit const VOxSelectionRecord YOxEdgeCenterPointSelection::kRecord{
    .type = 135, .name = MSG_COLLECTED_CENTER, .word = L"collected centre", .rank = Point};

YOxEdgeCenterPointSelection::YOxEdgeCenterPointSelection(const TQuRef<YOxMultiBodyNode>& node, const VYxEDGE& edge,
                                                         const VOxScenePath& path, const PkGePoint3d& point,
                                                         const BBox& box)
    : YOxBodyNodeSelection(node, edge, path, point, box)
{
    TakeBoxWhenEmpty(GetEntityBox());
}

void YOxEdgeCenterPointSelection::Draw(VOxGraphicsContext* context, bool)
{
    Drawing drawing(*this, context);
    drawing.Edge(Edge());
    // For other curves MakePoint gives the origin, and a marker there would show a centre that
    // does not exist.
    if (vyx::is_ellipse(vyx::get_curve_equation(Edge())))
        drawing.Marker(MakePoint(true), VOxMarkerStyle::Snapped);
}

void YOxEdgeCenterPointSelection::SetTypes()
{
    YOxBodyNodeSelection::SetTypes(MeasuredPoint, 5, 7);
}

PkGePoint3d YOxEdgeCenterPointSelection::MakePoint(bool inNode) const
{
    const vyx::CurveEquation curve = vyx::get_curve_equation(Edge());
    if (!vyx::is_ellipse(curve))
        return {};
    return inNode ? curve.origin : NetXform() * curve.origin;
}

VYxBODY YOxEdgeCenterPointSelection::MakeBody() const
{
    // The sphere stands in for the point, which has no extent of its own. MakePoint is called
    // without inNode, so it lies where NetXform places the node.
    return vyx::create_sphere(MakePoint(), kPointSize);
}

constinit const VOxSelectionRecord YOxEdgeArcRadiusSelection::kRecord{
    .type = 134, .name = MSG_COLLECTED_RADIUS, .word = L"collected radius", .rank = Curve};

YOxEdgeArcRadiusSelection::YOxEdgeArcRadiusSelection(const TQuRef<YOxMultiBodyNode>& node, const VYxEDGE& edge,
                                                     const VOxScenePath& path, const PkGePoint3d& point,
                                                     const BBox& box)
    : YOxBodyNodeSelection(node, edge, path, point, box)
{
    // The origin is the default argument and means that no point was given. A pick exactly at the
    // origin is treated the same way.
    if (point != PkGePoint3d::kOrigin)
        TakeBoxWhenEmpty({point, point});
}

void YOxEdgeArcRadiusSelection::Draw(VOxGraphicsContext* context, bool)
{
    Drawing drawing(*this, context);
    drawing.Edge(Edge());
    // Set after the edge is drawn, so that the thick line applies to the radius that follows.
    context->GetDrawTarget()->SetLineStyle({JOxLineStyle::kSolid, kThickLine});
    if (const auto radius = MakeCurve(MeasuredCurve, true))
        drawing.Curve(*radius);
}

void YOxEdgeArcRadiusSelection::SetTypes()
{
    const auto curve = vyx::make_curve3d(Edge());
    // Both conditions count: an arc of a circle is not closed, and a closed ellipse is not of type
    // Circle, so either gets 8 instead of 9.
    const bool isFullCircle = GetGeomType() == Circle && curve && curve->isClosed();
    YOxBodyNodeSelection::SetTypes(MeasuredCurve, isFullCircle ? 9 : 8, 8);
}

std::unique_ptr<PkGeCurve3d> YOxEdgeArcRadiusSelection::MakeCurve(int, bool inNode) const
{
    std::unique_ptr<PkGeLineSeg3d> radius = QVxRound::MakeRadius(vyx::make_curve3d(Edge()).get(), ClosestPoint());
    // MakeRadius can come back with nothing, and null is then passed on to the caller.
    if (radius && !inNode)
        radius->transformBy(NetXform());
    return radius;
}
