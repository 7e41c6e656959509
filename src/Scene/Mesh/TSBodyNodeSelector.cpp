/*
 * Turns hits on a freeform body into selections of its faces, edges and vertices and of the body
 * itself. They come either one by one through OnSelection or together through SelectFromIndex.
 * Both ways end in Offer, which asks the filter and adds what passes to the context; without a
 * filter everything offered is added.
 */
#include "Scene/Mesh/TSBodyNodeSelector.h"

#include "KU/SelectionFilter.h"
#include "QvSrv/Selection/Part/TSBodyNodeSelection.h"
#include "VOData/OccurrenceTree.h"
#include "VOData/SelectionContext.h"

#include <set>

template <class Selection, class... Arguments> void QVxTSBodyNodeSelector::Offer(const Arguments&... arguments)
{
    const ZOxSelectionFilter* filter = m_context->GetSelectionFilter();
    // Testing the class first avoids making a selection that would be turned down anyway. Qualify
    // then judges the finished object.
    if (filter && !filter->PreQualify(typeid(Selection)))
        return;
    if (const auto selection = MakeCounted<Selection>(m_node, arguments...); !filter || filter->Qualify(selection))
        m_context->AddSelection(selection);
}

// A step for whole bodies alone gets none: they come with what is on them.
bool QVxTSBodyNodeSelector::OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath& path)
{
    return filter->PreQualify(path) &&
           (filter->PreQualify(typeid(QVxTSBodyNodeSelection)) || filter->PreQualify(typeid(QVxTSVertexSelection)) ||
            filter->PreQualify(typeid(QVxTSEdgeSelection)) || filter->PreQualify(typeid(QVxTSFaceSelection)));
}

bool QVxTSBodyNodeSelector::OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item,
                                        VOxDLSelectionContext*, PkGePoint3d& point)
{
    *selection = nullptr;
    // The body is offered with each item that is hit, provided that the path ends at a node of
    // this class.
    if (TQuRefCast<QVxTSBodyNode>(m_context->Path().Top()))
        Offer<QVxTSBodySelection>(m_context->Path(), point);
    const KOxENTITY entity = m_node->GetEntity(*item);
    switch (entity.type) {
    case KOxENTITY::Vertex:
        // A vertex is placed at its own point of the mesh, whereas edges and faces keep the point
        // of the hit.
        Offer<QVxTSVertexSelection>(KOxVERTEX(entity.body, entity.index), m_context->Path(),
                                    entity.body.GetMesh()->points[entity.index]);
        break;
    case KOxENTITY::Edge:
        Offer<QVxTSEdgeSelection>(KOxEDGE(entity.body, entity.index), m_context->Path(), point);
        Offer<QVxTSEdgePointSelection>(KOxEDGE(entity.body, entity.index), m_context->Path(), point);
        break;
    case KOxENTITY::Face:
        Offer<QVxTSFaceSelection>(KOxFACE(entity.body, entity.index), m_context->Path(), point);
        break;
    }
    // What was found is already in the context, so nothing is handed back here.
    return false;
}

void QVxTSBodyNodeSelector::SelectFromIndex(VOxCompiledSceneNode& compiled)
{
    std::vector<VOxCachedRenderItem> hits;
    if (!compiled.GetOccTree()->GetSpatialDB().FindHits(compiled.GetSpatialDBBridgeNode(), *m_context, hits))
        return;
    const KOxBODY& body = m_node->GetBody();
    const VOxScenePath& path = m_context->Path();
    // Faces have a pass of their own, so they are all offered before the first edge.
    for (const VOxCachedRenderItem& hit : hits)
        if (hit.GetPrimitive() == VOxCachedRenderItem::Face)
            Offer<QVxTSFaceSelection>(KOxFACE(body, hit.GetEntityNumber()), path, hit.IntersectPt());

    // Edges that meet share a vertex: if 3-4 and 4-5 are both hit, 4 would be offered twice
    // without this set.
    std::set<uint32_t> selected; // vertices
    for (const VOxCachedRenderItem& hit : hits) {
        if (hit.GetPrimitive() != VOxCachedRenderItem::Edge)
            continue;
        const KOxEDGE edge(body, hit.GetEntityNumber());
        Offer<QVxTSEdgeSelection>(edge, path, hit.IntersectPt());
        // Vertices are derived from the ends of edges that were hit, so one is found only along
        // with such an edge. It must also lie within the window or near the pick line itself.
        for (const uint32_t vertex : body.GetMesh()->edges[edge.index]) {
            const PkGePoint3d& place = body.GetMesh()->points[vertex];
            const bool isHit = m_context->IsWindow() ? m_context->GetFrustum().Contains(place)
                                                     : m_context->GetPickLine().IsNear(place);
            if (isHit && selected.insert(vertex).second)
                Offer<QVxTSVertexSelection>(KOxVERTEX(body, vertex), path, place);
        }
    }
}
