/*
 * Turns a picked edge into a selection of its midpoint or of its nearer end. The body node and
 * path are taken over from the edge, so the result stands in the same place in the scene.
 */
#include "QvSrv/Selection/GeomUtil.h"

#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"

SmartPtr<QIxEdgeMidpointSelection> QVxGeomUtil::MakeMidpointSelection(const SmartPtr<QIxEdgeSelection>& edge)
{
    if (!edge->GetBodyNode() || !edge->Edge())
        return nullptr;
    return MakeCounted<QIxEdgeMidpointSelection>(edge->GetBodyNode(), edge->Edge(), edge->GetPath(),
                                                 vyx::edge_mid_len_position(edge->Edge()));
}

SmartPtr<QIxVertexSelection> QVxGeomUtil::MakeVertexSelection(const SmartPtr<QIxEdgeSelection>& edge)
{
    const VYxVERTEX start = vyx::get_start_vertex(edge->Edge()), end = vyx::get_end_vertex(edge->Edge());
    // An edge that lacks either vertex gives null, even if the other one exists.
    if (!edge->GetBodyNode() || !start || !end)
        return nullptr;
    const auto distance = [&](const VYxVERTEX& vertex) {
        return vyx::get_position(vertex).distanceTo(edge->ClosestPoint());
    };
    // The end must be strictly nearer: with distances 2 and 2 the start is taken.
    const VYxVERTEX nearest = distance(end) < distance(start) ? end : start;
    return MakeCounted<QIxVertexSelection>(edge->GetBodyNode(), nearest, edge->GetPath(), vyx::get_position(nearest));
}
