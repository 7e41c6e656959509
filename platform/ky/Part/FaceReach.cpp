#include "ky/Part/FaceReach.h"

#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Pieces.h"
#include "Vy-Qoj/Structure.h"
#include "Vy-Qoj/Topology.h"

#include <algorithm>
#include <cmath>

namespace {
// Of its corners and the middles of its round edges: so a pin that only gets thicker hasn't gone elsewhere.
void Extend(BBox& reach, const VYxFACE& face, const PkGeMatrix3d& toGround)
{
    for (const VYxEDGE& edge : vyx::get_all_edges(face)) {
        const PkGePoint3d start = toGround * vyx::edge_start_position(edge);
        if (vyx::get_start_vertex(edge) == vyx::get_end_vertex(edge))
            reach.Extend(start + (toGround * vyx::edge_mid_position(edge) - start) / 2);
        else
            for (const PkGePoint3d& end : {start, toGround * vyx::edge_end_position(edge)})
                reach.Extend(end);
    }
}
} // namespace

kyx::FaceReach kyx::FindReach(const VYxBODY& made, const _GeomId& face, const PkGeMatrix3d& toGround)
{
    for (const VYxLump& lump : vyx::get_lumps(made)) {
        const std::vector<VYxFACE>& faces = lump.shells[0].faces;
        const auto own =
            std::ranges::find_if(faces, [&](const VYxFACE& each) { return vyx::is_piece_of(face, each.GetId()); });
        if (own == faces.end())
            continue;
        BBox reach, solid;
        Extend(reach, *own, toGround);
        for (const VYxFACE& each : faces)
            Extend(solid, each, toGround);
        return {reach.Min(), reach.Max(), solid.Min(), solid.Max()};
    }
    return {};
}

PkGeVector3d kyx::FindWay(const FaceReach& before, const FaceReach& now)
{
    constexpr double kWall = 0.25; // of the face: a thinner one at its end counts to it, and may get thicker
    PkGePoint3d way;
    for (int axis = 0; axis < 3; ++axis) {
        const double wall = kWall * (before.to[axis] - before.from[axis]);
        const double start = before.from[axis] - before.solidFrom[axis] < wall
                                 ? now.solidFrom[axis] - before.solidFrom[axis]
                                 : now.from[axis] - before.from[axis];
        const double end = before.solidTo[axis] - before.to[axis] < wall ? now.solidTo[axis] - before.solidTo[axis]
                                                                         : now.to[axis] - before.to[axis];
        const double lesser = std::abs(start) < std::abs(end) ? start : end;
        way[axis] = start * end < 0 || std::abs(lesser) < PkGeContext::gTol.equalPoint() ? 0 : lesser;
    }
    return way.asVector();
}
