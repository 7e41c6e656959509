#include "Scene/Mesh/MeshSelInferEngine.h"

#include "QvSrv/Mesh/MeshSelection.h"

namespace {
// The smallest first.
ZOxSelectionSet::List Infer(const QVxMeshFacetSelection& picked)
{
    const ZOxSelectionFilter& filter = *picked.GetSelFilter();
    const TQuRef<VOxMeshBodyNode>& node = picked.GetBodyNode();
    const std::vector<uint32_t>& facets = picked.GetFacets();
    const VOxScenePath& path = picked.GetPath();
    const PkGePoint3d point = picked.ClosestPoint();
    const double tolerance = picked.GetSelTolerance(point);
    ZOxSelectionSet::List inferred;

    if (filter.PreQualify(typeid(QVxMeshVertexSelection)))
        if (const VYxMeshVERTEX vertex = QVxMeshUtil::CreateVertexFromMeshFacet(node, facets, point, tolerance);
            vyx::does_vertex_have_geometry(vertex))
            inferred.push_back(
                MakeCounted<QVxMeshVertexSelection>(node, facets, path, vyx::get_position(vertex), tolerance));

    const bool wantsMidpoint = filter.PreQualify(typeid(QVxMeshEdgeMidPointSelection));
    const bool wantsEdge = filter.PreQualify(typeid(QVxMeshEdgeSelection));
    const VYxMeshEDGE edge = wantsMidpoint || wantsEdge
                                 ? QVxMeshUtil::CreateEdgeFromMeshFacet(node, facets, point, tolerance)
                                 : VYxMeshEDGE();
    if (wantsMidpoint && edge && vyx::get_start_vertex(edge) != vyx::get_end_vertex(edge))
        if (const PkGePoint3d middle = vyx::edge_mid_len_position(edge); middle.distanceTo(point) <= tolerance)
            inferred.push_back(MakeCounted<QVxMeshEdgeMidPointSelection>(node, facets, path, middle, tolerance));

    const auto offer = [&](const SmartPtr<ZOxSelection>& selection) {
        if (filter.Qualify(selection))
            inferred.push_back(selection);
    };
    if (wantsEdge && edge)
        offer(MakeCounted<QVxMeshEdgeSelection>(node, facets, path, point, tolerance));
    if (!picked.IsBesideMesh() && filter.PreQualify(typeid(QVxMeshFaceSelection)) &&
        QVxMeshUtil::CreateFaceFromMeshFacet(node, facets))
        offer(MakeCounted<QVxMeshFaceSelection>(node, facets, path, point, tolerance));
    return inferred;
}

// Empties the set and adds back what the function makes of each selection.
template <class Rebuild> void RebuildSet(ZOxSelectionSet& set, const Rebuild& rebuild)
{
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
    std::vector<SmartPtr<QVxMeshFacetSelection>> facets;
    for (const SmartPtr<ZOxSelection>& candidate : candidates->GetSelections())
        if (const auto facet = DynamicCast<QVxMeshFacetSelection>(candidate))
            facets.push_back(facet);
    for (const SmartPtr<QVxMeshFacetSelection>& facet : facets) {
        if (!facet->GetSelFilter() || !facet->GetBodyNode())
            return {};
        ReplaceSelection(candidates, facet, Infer(*facet));
    }
    for (const SmartPtr<QVxMeshFacetSelection>& facet : facets) // those that led to nothing
        RemoveSelection(candidates, facet);
    return {};
}

void QVxMeshSelInferEngine::RemoveSelection(const SmartPtr<ZOxSelectionSet>& set,
                                            const SmartPtr<VOxSelection>& selection)
{
    RebuildSet(*set, [&](const SmartPtr<ZOxSelection>& each) {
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
    RebuildSet(*set, [&](const SmartPtr<ZOxSelection>& each) {
        if (each != selection)
            set->Add(each);
        else
            for (const SmartPtr<ZOxSelection>& other : replacement)
                set->Add(other);
    });
}

QVxSelectAdjustor* QVxSelectAdjustorUtil::AddSelectionInferEngines(QVxSelectAdjustor* adjustor)
{
    if (adjustor)
        adjustor->AddInferenceEngine(std::make_unique<QVxMeshSelInferEngine>());
    return adjustor;
}
