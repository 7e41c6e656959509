/*
 * Tests what a pick hits on a mesh and adds selections of facets and of the feature to the scene's
 * context. OnSelectFilterTest turns down a node of which the filter wants nothing. OnSelection
 * looks for facets along the pick line and gives each selection the line and a copy of the filter,
 * from which corners, edges and faces can be inferred later. Results go through the context, so
 * the output parameter stays null and the answer is false on every path.
 */
#include "Scene/Mesh/MeshNodeSelector.h"

#include "KU/SelectionFilter.h"
#include "QvSrv/Mesh/MeshSelection.h"
#include "Scene/Part/FitMeshCommandActived.h"
#include "VOData/DLSelectionContext.h"

namespace {
template <class... Selections> bool WantsAny(const ZOxSelectionFilter& filter)
{
    return (filter.PreQualify(typeid(Selections)) || ...);
}

bool WantsFacets(const ZOxSelectionFilter& filter) // or what is inferred from them
{
    return WantsAny<QVxMeshFaceSelection, QVxMeshEdgeSelection, QVxMeshFacetSelection, QVxMeshVertexSelection,
                    QVxMeshEdgeMidPointSelection>(filter);
}

void SelectFeature(VOxSelectionContextBase& context, const PkGePoint3d& point)
{
    // This is a copy, so cutting off its end leaves the path of the context as it is. The feature
    // is expected one node above the body; if another kind of node is there, nothing is added.
    VOxScenePath path = context.Path();
    path.Pop();
    if (const auto node = TQuRefCast<VOxMeshFeatureNode>(path.Top()))
        context.AddSelection(MakeCounted<QVxMeshFeatureSelection>(node->GetFeature(), path, point));
}
} // namespace

bool MeshNodeSelector::OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath& path)
{
    return VYxMeshUtil::IsMeshSelectionSupport() && filter->PreQualify(path) &&
           (WantsFacets(*filter) || WantsAny<QVxMeshFeatureSelection>(*filter));
}

bool MeshNodeSelector::OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item,
                                   VOxDLSelectionContext* context, PkGePoint3d& point)
{
    *selection = nullptr;
    VOxSelectionContextBase* scene = context ? context->GetSceneContext() : nullptr;
    const ZOxSelectionFilter* filter = scene ? scene->GetSelectionFilter() : nullptr;
    if (!filter || !m_node || !dynamic_cast<VOxDisplayListIndexedMesh*>(item))
        return false;
    const bool wantsFeature = WantsAny<QVxMeshFeatureSelection>(*filter);
    if (scene->IsWindow()) { // which has no line that would hit facets
        if (wantsFeature)
            SelectFeature(*scene, point);
        return false;
    }

    const VOxPickLine& line = context->GetPickLine();
    const bool isFitting = FitMeshCommandActived::IsCmdActived();
    const VYxFacetSelectorData brush{s_useBrush ? static_cast<float>(s_brushSize) : kTouch};
    std::vector<uint32_t> facets = isFitting
                                       ? m_node->GetSelectedMeshIndice(brush, line.GetStart(), line.GetDirection())
                                       : m_node->GetHitMeshIndice(line.GetStart(), line.GetDirection());
    // In an ordinary pick a near facet takes the place of the direct hits, and the feature is then
    // not offered. While fitting it is ignored.
    if (const std::optional<uint32_t> near = m_node->FindNearFacet(line); near && !isFitting)
        facets = {*near}; // of which only corners and edges can be meant
    else if (facets.empty())
        return false;
    else if (wantsFeature)
        SelectFeature(*scene, point);
    if (!WantsFacets(*filter))
        return false;

    // One copy serves all facets of the pick, so they don't depend on the scene's filter when they
    // are evaluated afterwards.
    const auto kept = std::make_shared<const ZOxSelectionFilter>(*filter);
    const auto select = [&](const std::vector<uint32_t>& together) {
        const auto facet = MakeCounted<QVxMeshFacetSelection>(m_node, together, scene->Path(), point, line);
        facet->SetSelFilter(kept);
        scene->AddSelection(facet);
    };
    // Three facets become one selection of three while fitting, otherwise three selections of one.
    if (isFitting)
        select(facets);
    else
        for (const uint32_t facet : facets)
            select({facet});
    return false;
}
