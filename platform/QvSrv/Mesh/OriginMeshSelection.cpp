/*
 * Turns a plain pick of a mesh face or edge into a selection that also offers places for an
 * origin. The constructors hand the node, facets, path, closest point and tolerance of the pick to
 * the shared base, and SnapPoints works out the candidate points from the mesh each time it is
 * asked.
 */
#include "QvSrv/Mesh/OriginMeshSelection.h"

#include "QvSrv/Mesh/Resources.h"

constinit const VOxSelectionRecord QVxOriginMeshFaceSelection::kRecord{
    .type = 1112, .name = MSG_QV_MESH_FACE, .word = L"origin on mesh face", .rank = VOxSelection::Face};
constinit const VOxSelectionRecord QVxOriginMeshEdgeSelection::kRecord{
    .type = 1113, .name = MSG_QV_MESH_EDGE, .word = L"origin on mesh edge", .rank = VOxSelection::Curve};

namespace {
void AddSnapPoints(const VYxMeshEDGE& edge, std::vector<PkGePoint3d>& points)
{
    // Neighbouring edges of a face share a corner, so a point goes in only if no equal one is
    // there yet. A triangle gives 3 corners and 3 middles, 6 points instead of 9.
    for (const PkGePoint3d& point : {vyx::get_position(vyx::get_start_vertex(edge)),
                                     vyx::get_position(vyx::get_end_vertex(edge)), vyx::edge_mid_len_position(edge)})
        if (std::ranges::none_of(points, [&](const PkGePoint3d& other) { return other.isEqualTo(point); }))
            points.push_back(point);
}
} // namespace

QVxOriginMeshFaceSelection::QVxOriginMeshFaceSelection(const QVxMeshFaceSelection& pick)
    : QVxOriginMeshSelectionBase(pick.GetBodyNode(), pick.GetFacets(), pick.GetPath(), pick.ClosestPoint(),
                                 pick.GetPickTolerance())
{
}

std::vector<PkGePoint3d> QVxOriginMeshFaceSelection::SnapPoints() const
{
    std::vector<PkGePoint3d> points;
    if (const VYxMeshFACE face = Face())
        for (const uint32_t edge : face.body.GetTopology().faces[face.index].edges)
            AddSnapPoints(VYxMeshEDGE(face.body, edge), points);
    return points;
}

QVxOriginMeshEdgeSelection::QVxOriginMeshEdgeSelection(const QVxMeshEdgeSelection& pick)
    : QVxOriginMeshSelectionBase(pick.GetBodyNode(), pick.GetFacets(), pick.GetPath(), pick.ClosestPoint(),
                                 pick.GetPickTolerance())
{
}

PkGeVector3d QVxOriginMeshEdgeSelection::Direction() const
{
    const VYxMeshEDGE edge = Edge();
    // The chord from start to end, not scaled to length 1. It is zero where both ends lie at the
    // same place.
    return vyx::get_position(vyx::get_end_vertex(edge)) - vyx::get_position(vyx::get_start_vertex(edge));
}

std::vector<PkGePoint3d> QVxOriginMeshEdgeSelection::SnapPoints() const
{
    std::vector<PkGePoint3d> points;
    if (Edge())
        AddSnapPoints(Edge(), points);
    return points;
}
