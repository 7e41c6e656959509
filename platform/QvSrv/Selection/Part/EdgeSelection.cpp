/*
 * Gives edges, their midpoints and single points on them a way to be drawn and to be turned into
 * geometry. All three hold the edge through the body node base; they differ in whether they show
 * the edge itself, a place computed from it, or the point that was picked.
 */
#include "QvSrv/Selection/Part/EdgeSelection.h"

#include "QvSrv/Selection/Resources.h"
#include "Vy-Qoj/GeRep.h"
#include "Vy-Qoj/Geometry.h"

constinit const VOxSelectionRecord QIxEdgeSelectionBase::kRecord{.type = 363};

constinit const VOxSelectionRecord QIxEdgeSelection::kRecord{
    .type = 362, .name = MSG_QV_EDGE, .word = L"edge", .rank = Curve};

QIxEdgeSelection::QIxEdgeSelection(const TQuRef<QIxBodyNode>& node, const VYxEDGE& edge, const VOxScenePath& path,
                                   const PkGePoint3d& point)
    : QIxEdgeSelectionBase(node, edge, path, point)
{
}

void QIxEdgeSelection::Draw(VOxGraphicsContext* context, bool)
{
    // The temporary lives until the end of the statement, so the target's state is restored just
    // after the edge is drawn.
    Drawing(*this, context).Edge(Edge());
}

std::unique_ptr<PkGeEntity3d> QIxEdgeSelection::AllocPkGeRep() const
{
    return vyx::make_curve3d(Edge());
}

constinit const VOxSelectionRecord QIxEdgeMidpointSelection::kRecord{
    .type = 360, .name = MSG_QV_EDGE_MIDPOINT, .word = L"midpoint", .rank = Point};

QIxEdgeMidpointSelection::QIxEdgeMidpointSelection(const TQuRef<QIxBodyNode>& node, const VYxEDGE& edge,
                                                   const VOxScenePath& path, const PkGePoint3d& point)
    : QIxEdgeSelectionBase(node, edge, path, point)
{
}

void QIxEdgeMidpointSelection::Draw(VOxGraphicsContext* context, bool)
{
    // Computed from the present edge and not taken from ClosestPoint(), so the marker moves along
    // when the edge changes.
    Drawing(*this, context).Marker(vyx::edge_mid_len_position(Edge()), GetMarkerStyle());
}

std::unique_ptr<PkGeEntity3d> QIxEdgeMidpointSelection::AllocPkGeRep() const
{
    // The same place as that of the marker, so what is measured is what is seen.
    return std::make_unique<PkGePosition3d>(vyx::edge_mid_len_position(Edge()));
}

constinit const VOxSelectionRecord QIxEdgePointSelection::kRecord{
    .type = 361, .name = MSG_QV_EDGE_POINT, .word = L"edge point", .rank = Point};

QIxEdgePointSelection::QIxEdgePointSelection(const TQuRef<QIxBodyNode>& node, const VYxEDGE& edge,
                                             const VOxScenePath& path, VOxMarkerStyle::EMarkerStyle style,
                                             const PkGePoint3d& point)
    : QIxEdgeSelectionBase(node, edge, path, point)
{
    // Replaces the default style of the base, which has no constructor argument for it.
    SetMarkerStyle(style);
}

bool QIxEdgePointSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    // The base refuses a null selection, so it has to be asked before the other's point is read.
    // Without the second test, different points of one edge would count as the same.
    return QIxEdgeSelectionBase::IsEqual(other) && ClosestPoint().isEqualTo(other->ClosestPoint());
}

void QIxEdgePointSelection::Draw(VOxGraphicsContext* context, bool)
{
    Drawing(*this, context).Marker(ClosestPoint(), GetMarkerStyle());
}

std::unique_ptr<PkGeEntity3d> QIxEdgePointSelection::AllocPkGeRep() const
{
    // The stored point as it is; unlike a midpoint, it isn't computed again from the edge.
    return std::make_unique<PkGePosition3d>(ClosestPoint());
}
