/*
 * Adds an item to the sketch's node for each dimension constraint that is visible and intact. What
 * is known of the dimension is read afresh and kept in an attribute on the constraint itself; the
 * item draws from the state in that attribute, and its proxy leads back to the dimension.
 */
#include "QvVoObjects/Sketch/SketchDimensions.h"

#include "QvVoObjects/Sketch/SketchNode.h"
#include "VOData/PrimAttr.h"
#include "ZOSrv/Preferences/ColorScheme.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"
#include "ky/Component/Component.h"
#include "ky/Sketch/SketchDimensionInfo.h"

namespace {
// The attribute stays on the dimension from one update to the next: a missing one is made, one
// that is there is updated in place.
TQuRef<QVxDimensionStateAttr> UpdateAttribute(KYxDimensionConstraint2& dimension, TQuSegment& segment)
{
    const KYxFeatureDimInfo info = kyx::GetDimensionInfo(dimension);
    const auto attribute = TQu::FindAttribute<QVxDimensionStateAttr>(dimension);
    if (!attribute)
        return KYxNewAttribute<QVxDimensionStateAttr>(dimension, segment, info);
    attribute->Update(info);
    return attribute;
}
} // namespace

void AddSketchDimensions(WUxSketchNode& node)
{
    const KYxPlanarSketch& sketch = *node.GetSketch();
    // Either the sketch's own setting or its component can hide the dimensions; while the sketch
    // is edited, neither counts.
    const bool areHidden = sketch.HasState(KYxPlanarSketch::DimensionsOnlyInEdit) ||
                           KYxComponent::Of(sketch)->GetHiddenKinds() & KYX_SKETCH_DIMENSIONS;
    if (areHidden && !sketch.HasState(KYxPlanarSketch::Edited))
        return;
    const JOxColor color =
        KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme()->GetDimensionColor();
    for (const TQuRef<KYxConstraint2>& constraint : sketch.GetConstraints()) {
        const auto dimension = TQuRefCast<KYxDimensionConstraint2>(constraint);
        if (!dimension || !dimension->IsVisible() || !dimension->IsIntact())
            continue;
        const TQuRef<QVxDimensionStateAttr> attribute = UpdateAttribute(*dimension, *node.GetSegment());
        const TQuRef<QVxBaseStateDimensionItem> item(new QVxBaseStateDimensionItem(attribute->GetDimensionState()));
        item->SetModelProxy(MakeCounted<QVxDimensionModelProxy>(dimension));
        item->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(color));
        item->BuildDisplayList();
        node.Show(dimension, item);
    }
}
