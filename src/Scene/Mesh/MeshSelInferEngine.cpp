/*
 * Replaces picked facets in a set of candidates by the vertices, midpoints, edges, faces and round
 * shapes they stand for. InferSelections collects the facets, has Infer make a list for each, puts
 * that list in the facet's place and finally removes the facets that are left. Infer looks for
 * points and edges at the place that FindPlaceOfEdges finds, but for faces at the facets that were
 * picked. The filter that travels with each facet decides what is wanted.
 */
#include "Scene/Mesh/MeshSelInferEngine.h"

#include "QvSrv/Mesh/MeshRoundSelection.h"

#include <limits>

namespace {
// How far the corners of a round edge are apart, or the lines on a round face, one of which is the piece.
double GetSideLength(const QVxMeshBodyNodeSelection& round, const QVxMeshBodyNodeSelection& piece)
{
    const VYxMeshBody& mesh = round.GetEntity().body;
    if (const auto* arc = dynamic_cast<const QVxMeshArcSelection*>(&round)) {
        // One edge stands for the whole arc, so the arc must have at least one.
        const VYxMeshEDGE side(mesh, arc->GetArc().edges.front());
        return vyx::get_position(vyx::get_start_vertex(side)).distanceTo(vyx::get_position(vyx::get_end_vertex(side)));
    }
    // What is no arc has to be a cylinder, as the cast below isn't checked, and the piece an edge
    // between two facets. Radius times the angle between their normals is the length of the arc
    // from one line to the next: a radius of 10 and an angle of 0.1 give 1.
    const VYxMeshTopology& topology = mesh.GetTopology();
    const auto [one, other] = topology.edgeFaces[piece.Edge().index];
    return static_cast<const QVxMeshCylinderSelection&>(round).GetCylinder().radius *
           topology.faces[one].normal.angleTo(topology.faces[other].normal);
}

// Where the edges are that can be meant: of a blind hole that is seen straight on, at its rim and not at its ground.
struct Place
{
    std::vector<uint32_t> facets;
    PkGePoint3d point;
};
Place FindPlaceOfEdges(const QVxMeshFacetSelection& picked)
{
    const TQuRef<VOxMeshBodyNode>& node = picked.GetBodyNode();
    const VOxPickLine& line = picked.GetPickLine();
    Place place{picked.GetFacets(), picked.ClosestPoint()};
    // Without anything near in front of the picked point, the place stays as it was picked.
    const auto before = node->FindNearBefore(line, place.point);
    if (!before)
        return place;
    const VYxMeshFACE face = QVxMeshUtil::CreateFaceFromMeshFacet(node, {before->triangle});
    const VYxMeshTopology& topology = face.body.GetTopology();
    double distance = std::numeric_limits<double>::infinity(); // of the nearest edge
    const auto isNearer = [&](uint32_t edge, PkGePoint3d& nearest) {
        const auto [start, end] = topology.edges[edge];
        const std::vector<PkGePoint3d>& points = face.body.GetPoints();
        return line.FindNear(points[topology.vertices[start]], points[topology.vertices[end]], nearest) &&
               line.DistanceTo(nearest) < distance;
    };
    const double tolerance = line.GetTolerance(place.point);
    PkGePoint3d nearest;
    // The edge at the picked place sets the distance to beat. The small addition lets an edge in
    // front win when it is equally near, as the rim of a hole is when it covers the edge of the
    // ground: with a tolerance of 2 and a distance of 0.5 the limit is 0.502.
    if (const VYxMeshEDGE edge = QVxMeshUtil::CreateEdgeFromMeshFacet(node, place.facets, place.point, tolerance);
        edge && isNearer(edge.index, nearest))
        distance = line.DistanceTo(nearest) + 1e-3 * tolerance;
    // Kept apart because place changes in the loop, while each edge has to be compared with the
    // point that was hit first.
    const PkGePoint3d hit = place.point;
    // An edge of the facet in front wins if it is nearer to the line, sharp, and closer to the
    // viewer than the hit, which a negative product with the direction shows. Each winner lowers
    // the limit, so the nearest one remains.
    for (const uint32_t edge : topology.faces[face.index].edges)
        if (isNearer(edge, nearest) && (nearest - hit).dotProduct(line.GetDirection()) < 0 &&
            vyx::is_sharp({face.body, edge})) {
            distance = line.DistanceTo(nearest);
            place = {{before->triangle}, nearest};
        }
    return place;
}

// The smallest first, but what is round as a whole before its pieces: corners and middles of these are hit by chance,
// unless they are far apart in the view, as on a lampshade.
ZOxSelectionSet::List Infer(const QVxMeshFacetSelection& picked, bool findsRounds)
{
    constexpr double kFarApart = 8; // times as near as a pick has to be
    const ZOxSelectionFilter& filter = *picked.GetSelFilter();
    const TQuRef<VOxMeshBodyNode>& node = picked.GetBodyNode();
    // Binding to a reference keeps the returned Place alive until the end of the function.
    const auto& [facets, point] = FindPlaceOfEdges(picked);
    const VOxScenePath& path = picked.GetPath();
    const double tolerance = picked.GetSelTolerance(point);
    ZOxSelectionSet::List inferred;
    const auto offer = [&](const SmartPtr<QVxMeshBodyNodeSelection>& piece, bool isPoint) {
        const SmartPtr<QVxMeshBodyNodeSelection> round = findsRounds ? QVxFindRoundOnMesh(*piece) : nullptr;
        const auto isRound = [&](const SmartPtr<ZOxSelection>& each) { return each->IsEqual(round); };
        // With a tolerance of 0.5 the sides have to be longer than 4 for a corner or middle to
        // count as meant. It then goes before the round shape, otherwise after it.
        const bool isMeant = isPoint && round && GetSideLength(*round, *piece) > kFarApart * tolerance;
        if (isMeant)
            inferred.push_back(piece);
        // Vertex, midpoint and edge can all lead to the same round shape, which is added once, at
        // its first place.
        if (round && filter.Qualify(round) && std::ranges::none_of(inferred, isRound))
            inferred.push_back(round);
        // A point needs no further test, since its class was prequalified below; anything else has
        // to pass the filter itself.
        if (!isMeant && (isPoint || filter.Qualify(piece)))
            inferred.push_back(piece);
    };

    // At a corner of a round edge others are as near.
    const bool wantsVertex = filter.PreQualify(typeid(QVxMeshVertexSelection));
    const bool wantsEdge = filter.PreQualify(typeid(QVxMeshEdgeSelection));
    // A vertex is also looked for when just edges are wanted, as it can lead to a round edge. It
    // is then not passed as a point, so the filter decides whether the vertex itself is kept.
    if (wantsVertex || (findsRounds && wantsEdge))
        if (const VYxMeshVERTEX vertex = QVxMeshUtil::CreateVertexFromMeshFacet(node, facets, point, tolerance);
            vyx::does_vertex_have_geometry(vertex))
            offer(MakeCounted<QVxMeshVertexSelection>(node, facets, path, vyx::get_position(vertex), tolerance),
                  wantsVertex);

    const bool wantsMidpoint = filter.PreQualify(typeid(QVxMeshEdgeMidPointSelection));
    const VYxMeshEDGE edge = wantsMidpoint || wantsEdge
                                 ? QVxMeshUtil::CreateEdgeFromMeshFacet(node, facets, point, tolerance)
                                 : VYxMeshEDGE();
    // An edge that starts and ends at the same vertex is closed and gets no midpoint.
    if (wantsMidpoint && edge && vyx::get_start_vertex(edge) != vyx::get_end_vertex(edge))
        if (const PkGePoint3d middle = vyx::edge_mid_len_position(edge); middle.distanceTo(point) <= tolerance)
            offer(MakeCounted<QVxMeshEdgeMidPointSelection>(node, facets, path, middle, tolerance), true);
    if (wantsEdge && edge)
        offer(MakeCounted<QVxMeshEdgeSelection>(node, facets, path, point, tolerance), false);
    // Faces go by the facets that were picked: at a blind hole the ground can be meant as the face
    // while the rim is meant as the edge.
    if (!picked.IsBesideMesh() && filter.PreQualify(typeid(QVxMeshFaceSelection)) &&
        QVxMeshUtil::CreateFaceFromMeshFacet(node, picked.GetFacets()))
        offer(MakeCounted<QVxMeshFaceSelection>(node, picked.GetFacets(), path, picked.ClosestPoint(), tolerance),
              false);
    return inferred;
}

// Empties the set and adds back what the function makes of each selection.
template <class Rebuild> void RebuildSet(ZOxSelectionSet& set, const Rebuild& rebuild)
{
    // The copy is needed because the set is emptied before the loop refills it.
    const ZOxSelectionSet::List before = set.GetSelections();
    set.RemoveAll();
    for (const SmartPtr<ZOxSelection>& each : before)
        rebuild(each);
}
} // namespace

JAxResult QVxMeshSelInferEngine::InferSelections(SmartPtr<ZOxSelectionSet> candidates)
{
    if (!candidates)
        return {};
    // Collected beforehand, because ReplaceSelection empties and refills the set during the next
    // loop.
    std::vector<SmartPtr<QVxMeshFacetSelection>> facets;
    for (const SmartPtr<ZOxSelection>& candidate : candidates->GetSelections())
        if (const auto facet = DynamicCast<QVxMeshFacetSelection>(candidate))
            facets.push_back(facet);
    for (const SmartPtr<QVxMeshFacetSelection>& facet : facets) {
        // One facet without filter or node ends the whole run; what was replaced until then stays
        // replaced.
        if (!facet->GetSelFilter() || !facet->GetBodyNode())
            return {};
        ReplaceSelection(candidates, facet, Infer(*facet, m_findsRounds));
    }
    for (const SmartPtr<QVxMeshFacetSelection>& facet : facets) // those that led to nothing
        RemoveSelection(candidates, facet);
    return {};
}

void QVxMeshSelInferEngine::RemoveSelection(const SmartPtr<ZOxSelectionSet>& set,
                                            const SmartPtr<VOxSelection>& selection)
{
    RebuildSet(*set, [&](const SmartPtr<ZOxSelection>& each) {
        // Pointers are compared, so another object with equal content stays in the set.
        if (each != selection)
            set->Add(each);
    });
}

void QVxMeshSelInferEngine::ReplaceSelection(const SmartPtr<ZOxSelectionSet>& set,
                                             const SmartPtr<VOxSelection>& selection,
                                             const ZOxSelectionSet::List& replacement)
{
    if (replacement.empty())
        return;
    // If the set holds A, B, C and B is replaced by X, Y, they are added back as A, X, Y, C.
    RebuildSet(*set, [&](const SmartPtr<ZOxSelection>& each) {
        if (each != selection)
            set->Add(each);
        else
            for (const SmartPtr<ZOxSelection>& other : replacement)
                set->Add(other);
    });
}

QVxSelectAdjustor* QVxSelectAdjustorUtil::AddSelectionInferEngines(QVxSelectAdjustor* adjustor, bool findsRounds)
{
    if (adjustor)
        adjustor->AddInferenceEngine(std::make_unique<QVxMeshSelInferEngine>(findsRounds));
    return adjustor;
}
