/*
 * Sets up the look of dimensions in a preview and turns a hit on any part of one into a selection
 * of the whole dimension. The node pushes its attributes once, on its own display list, and makes
 * its own selector. A sink given to the node goes on to that selector, which asks it about each
 * dimension that is hit, before the filter has its say.
 */
#include "Scene/Edit/FeaturePlacementPreviewNode.h"

#include "KU/SelectionFilter.h"
#include "QvVoObjects/DimensionItem.h"
#include "Scene/Edit/FeaturePlacementPreviewSelection.h"
#include "VOData/PrimAttr.h"
#include "ZOSrv/Preferences/ColorScheme.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"

TQU_TRANSIENT_META_IMPL(QVxFeaturePlacementPreviewNode, VOxDisplayListNode)

QVxFeaturePlacementPreviewNode::QVxFeaturePlacementPreviewNode()
{
    const ZOxColorScheme& scheme = *KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme();
    JOxColor color = scheme.GetPrimarySelectColor();
    color.alpha = 1;
    JOxLineStyle style;
    style.width = scheme.GetThinLineWidth();
    const TQuRef<VOxDisplayList> list = GetDisplayList();
    list->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(color, 1));
    list->PushAttribute(MakeCounted<VOxLineStylePrimAttr>(style, 1));
    list->PushAttribute(MakeCounted<VOxDepthRangePrimAttr>(0.0, 0.1, 1)); // in front of the model

    auto selector = std::make_unique<QVxFeaturePlacementPreviewSelector>();
    // The plain pointer must be taken before the move, which leaves the local owner empty.
    m_placementSelector = selector.get();
    SetSelector(std::move(selector));
}

void QVxFeaturePlacementPreviewNode::SetSelectorSink(std::unique_ptr<QVxFeaturePlacementPreviewSelectorSink> sink)
{
    m_placementSelector->SetSelectorSink(std::move(sink));
}

bool QVxFeaturePlacementPreviewSelector::OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath& path)
{
    // This asks about the kind of selection before anything is hit, so the point is a dummy and
    // there is no list.
    return filter->Qualify(
        MakeCounted<QVxFeaturePlacementPreviewSelection>(path, PkGePoint3d::kOrigin, TQuRef<VOxDisplayList>()));
}

bool QVxFeaturePlacementPreviewSelector::OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item,
                                                     VOxScenePath& path, ZOxSelectionFilter* filter, PkGePoint3d& point)
{
    // The text of a dimension and its arrowheads are lists of their own.
    TQuRef<QVxPlacementDimensionItem> dimension;
    // Climbs from the hit item to the nearest dimension: for a line in an arrowhead, the first
    // owner is the arrowhead's list, the cast gives null, and the next owner is tried.
    for (TQuRef<VOxDisplayList> list = item->GetOwner(); list && !dimension; list = list->GetOwner())
        dimension = TQuRefCast<QVxPlacementDimensionItem>(list);
    if (!dimension || (m_sink && !m_sink->IsDisplayListSelectable(dimension)))
        return false;

    PkGeMatrix3d toNode;
    item->GetNetXform(toNode);
    // The point is copied because transformBy changes its object, and the caller's point has to
    // stay as it was.
    const auto picked =
        MakeCounted<QVxFeaturePlacementPreviewSelection>(path, PkGePoint3d(point).transformBy(toNode), dimension);
    *selection = filter->Qualify(picked) ? picked : nullptr;
    return *selection != nullptr;
}
