/*
 * Sorts the hits of one pick into selections of faces, edges and vertices. A hit must first pass
 * the section and visibility tests in OnSelection. A face then gives at most a face selection,
 * while an edge can give itself and also the vertex at one of its ends. Candidates go through
 * Offer, which lets the filter judge the finished selection before it joins the context's set.
 */
#include "Scene/Part/Collector/MultiBodyNodeSelector.h"

#include "KU/SelectionFilter.h"
#include "QvSrv/Collector/FaceSelection.h"
#include "Scene/Part/Collector/VertexSelection.h"
#include "VOData/DLSelectionContext.h"
#include "VOData/PrimAttr.h"

YOxMultiBodyNodeSelector::YOxMultiBodyNodeSelector(VOxSelectionContextBase* context,
                                                   const TQuRef<YOxMultiBodyNode>& node)
    : m_context(context), m_node(node), m_section(*context)
{
}

// A step for vertices alone gets none: they are found on edges.
bool YOxMultiBodyNodeSelector::OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath& path)
{
    return filter->PreQualify(path) &&
           (filter->PreQualify(typeid(YOxFaceSelection)) || filter->PreQualify(typeid(YOxEdgeSelection)));
}

// Vertices need the edges tested too, since SelectVertex works from an edge hit. With a filter for
// faces and vertices, edges are hit though no edge selection is ever offered.
bool YOxMultiBodyNodeSelector::SelectsBodyEdges(ZOxSelectionFilter* filter)
{
    return filter->PreQualify(typeid(YOxEdgeSelection)) || filter->PreQualify(typeid(YOxVertexSelection));
}

// The result is false even after a successful offer, and the out parameter stays null: selections
// reach the context through Offer, not through the caller.
bool YOxMultiBodyNodeSelector::OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* hit,
                                           VOxDLSelectionContext* context, PkGePoint3d& point)
{
    *selection = nullptr;
    VOxBodyDLEntity* item = VOxBodyDLEntity::GetEntityItem(hit);
    // MoveToVisiblePoint may change the point, so it has to run before the point is used for
    // selections and vertex distances.
    if (!item || !m_section.MoveToVisiblePoint(*context, point))
        return false;
    // An item without this attribute counts as visible.
    const SmartPtr<VOxPrimitiveAttr> visibility = item->FindAttribute(VOxPrimitiveAttr::Visibility);
    if (visibility && !static_cast<const VOxVisibilityPrimAttr&>(*visibility).IsVisible())
        return false;

    const ZOxSelectionFilter& filter = *m_context->GetSelectionFilter();
    const VOxScenePath& path = m_context->Path();
    const VYxENTITY entity = m_node->GetEntity(*item);
    if (item->IsFace()) {
        if (filter.PreQualify(typeid(YOxFaceSelection)))
            Offer(MakeCounted<YOxFaceSelection>(m_node, VYxFACE(entity), path, point, item->BoundingBox()));
        return false;
    }
    if (filter.PreQualify(typeid(YOxEdgeSelection)))
        Offer(MakeCounted<YOxEdgeSelection>(m_node, VYxEDGE(entity), path, point, item->BoundingBox()));
    if (filter.PreQualify(typeid(YOxVertexSelection)))
        SelectVertex(*item, point);
    return false;
}

void YOxMultiBodyNodeSelector::SelectVertex(VOxBodyDLEntity& item, const PkGePoint3d& point)
{
    const double tolerance = m_context->GetTolerance(point);
    PkGePoint3d start, end;
    // An edge whose ends lie within the tolerance of each other offers no vertex, as the pick
    // couldn't tell them apart. That covers closed edges, whose ends coincide.
    if (!item.GetEdgeVertices(start, end) || start.distanceTo(end) <= tolerance)
        return;
    // The start is tried first and wins when both ends are in reach. With a tolerance of 2 and
    // ends 3 apart, a point midway is 1.5 from each and gives the start.
    const bool isAtStart = start.distanceTo(point) <= tolerance;
    if (!isAtStart && end.distanceTo(point) > tolerance)
        return;
    const PkGePoint3d& vertex = isAtStart ? start : end;
    // The box reaches one tolerance from the vertex along each axis, so its sides are twice the
    // tolerance long.
    const PkGeVector3d reach(tolerance, tolerance, tolerance);
    Offer(MakeCounted<YOxVertexSelection>(m_node, VYxEDGE(m_node->GetEntity(item)),
                                          isAtStart ? YOxVertexSelection::EdgeStart : YOxVertexSelection::EdgeEnd,
                                          m_context->Path(), vertex, BBox(vertex - reach, vertex + reach)));
}

void YOxMultiBodyNodeSelector::Offer(const SmartPtr<VOxSelection>& selection)
{
    if (m_context->GetSelectionFilter()->Qualify(selection))
        m_context->AddSelection(selection);
}
