/*
 * Draws a selected vertex and hands out its geometry. Both read the position from the vertex at
 * the time of the call, not from the picked point, so they agree with each other wherever the pick
 * was.
 */
#include "QvSrv/Selection/Part/VertexSelection.h"

#include "QvSrv/Selection/Resources.h"
#include "Vy-Qoj/Geometry.h"

constinit const VOxSelectionRecord QIxVertexSelection::kRecord{
    .type = 389, .name = MSG_QV_VERTEX, .word = L"vertex", .rank = Point};

QIxVertexSelection::QIxVertexSelection(const TQuRef<QIxBodyNode>& node, const VYxVERTEX& vertex,
                                       const VOxScenePath& path, const PkGePoint3d& point)
    : QIxEdgeSelectionBase(node, vertex, path, point)
{
    SetMarkerStyle(VOxMarkerStyle::Vertex);
}

void QIxVertexSelection::Draw(VOxGraphicsContext* context, bool)
{
    Drawing(*this, context).Marker(vyx::get_position(Vertex()), GetMarkerStyle());
}

void QIxVertexSelection::SetTypes()
{
    // Without this override the vertex wouldn't be given the three types that freeform vertices
    // pass too.
    QIxEdgeSelectionBase::SetTypes(MeasuredPoint, VertexPoint, VertexGeom);
}

std::unique_ptr<PkGeEntity3d> QIxVertexSelection::AllocPkGeRep() const
{
    return std::make_unique<PkGePosition3d>(vyx::get_position(Vertex()));
}
