/*
 * Sorts what the user selected by its meaning for line properties and collects the geometry behind
 * it. The constructor turns one selection into a kind and a node, and the static methods build
 * such an object for each member of a set. GetGeometries expands sketches into their contents,
 * GetChangeable narrows that list, and IsOnlySketched judges the set by the kinds without
 * expanding anything.
 */
#include "Command/Sketch/LineProperties/LinePropertiesSelection.h"

#include "QvSrv/Selection/Assembly/AssemblyFeatureSelection.h"
#include "QvSrv/Selection/Sketch/Sketch3dSelection.h"
#include "QvSrv/Selection/Sketch/SketchConstraintSelection.h"
#include "QvSrv/Sketch/SketchUtil.h"
#include "Scene/Feature/GeoConstraintSelection.h"
#include "Scene/Sketch3D/ConstraintSelection.h"
#include "ZOSrv/DocUtil.h"
#include "ky/Sketch/SketchRigidSetDef.h"

QVxLinePropertiesSelection::QVxLinePropertiesSelection(const SmartPtr<ZOxSelection>& selection)
{
    // The first cast that fits decides. Annotations get a kind but no node, so the document test
    // at the end passes them by and they add no geometry.
    if (const auto inPlane = DynamicCast<WUxSketchGeomSelection>(selection)) {
        kind = Geometry;
        node = inPlane->GetGeometry();
    } else if (const auto inSpace = DynamicCast<J4xSketch3dGeomSelection>(selection)) {
        kind = Space;
        node = inSpace->GetGeometry();
    } else if (const auto sketch = DynamicCast<WUxSketchObjectSelection>(selection)) {
        kind = Sketch;
        node = sketch->GetSketch();
    } else if (const auto ofAssembly = DynamicCast<QVxAssemblyFeatureSketchSelection>(selection)) {
        kind = Sketch;
        node = ofAssembly->GetSketch();
    } else if (const auto spaceSketch = DynamicCast<J4xSketch3dObjectSelection>(selection)) {
        kind = SpaceSketch;
        node = spaceSketch->GetSketch3d();
    } else if (DynamicCast<QVxGeoConstraintSelection>(selection) || DynamicCast<WUxDimensionSelection>(selection) ||
               DynamicCast<J4xConstraintSelection>(selection))
        kind = Annotation;
    // An assembly also shows the sketches of its components.
    if (node && KAxDocUtil::DocumentOf(node) != KAxDocUtil::GetActiveServerDocument()) {
        // Both are reset together: the kind makes IsOnlySketched refuse the set, and the null node
        // keeps AddDrawn from collecting foreign lines.
        kind = Other;
        node = nullptr;
    }
}

namespace {
// The point by which a block is inserted is no part of its drawing.
bool IsInsertPoint(const TQuRef<KYxNode>& node)
{
    // For a node that is no point, or a point outside a block definition, block is null and the
    // answer is false.
    const auto point = TQuRefCast<KYxPoint2>(node);
    const auto block = point ? TQuRefCast<KYxSketchRigidSetDef>(point->GetPlanarSketch()) : nullptr;
    return block && block->GetInsertPoint() == point;
}

void AddDrawn(const QVxLinePropertiesSelection& selection, KYxGeometries& geometries)
{
    const auto add = [&](const auto& drawn) {
        // Serves the lists of both sorts of sketch and the array of one node alike. Null entries
        // are dropped before the other tests look at them.
        for (const TQuRef<KYxNode> geometry : drawn)
            if (geometry && !IsInsertPoint(geometry) && !QVxSketchUtil::TakesNoLineProperties(geometry))
                geometries.push_back(geometry);
    };
    if (const auto sketch = TQuRefCast<KYxPlanarSketch>(selection.node))
        add(sketch->GetGeometries());
    else if (const auto inSpace = TQuRefCast<KYxSketch3d>(selection.node))
        add(inSpace->GetGeometries());
    else if (selection.IsGeometry())
        add(std::array{selection.node});
}
} // namespace

// Duplicates stay: a line selected together with its sketch can be in the list twice.
KYxGeometries QVxLinePropertiesSelection::GetGeometries(const ZOxSelectionSet& selections)
{
    KYxGeometries geometries;
    for (const SmartPtr<ZOxSelection>& each : selections.GetSelections())
        AddDrawn(QVxLinePropertiesSelection(each), geometries);
    return geometries;
}

KYxGeometries QVxLinePropertiesSelection::GetChangeable(const ZOxSelectionSet& selections)
{
    KYxGeometries geometries = GetGeometries(selections);
    std::erase_if(geometries, QVxSketchUtil::IsDerivedGeom);
    return geometries;
}

bool QVxLinePropertiesSelection::IsOnlySketched(const ZOxSelectionSet& selections)
{
    // A line with a dimension gives true, a dimension alone false, and a line with something of
    // kind Other false.
    bool hasLines = false;
    for (const SmartPtr<ZOxSelection>& each : selections.GetSelections()) {
        const QVxLinePropertiesSelection selection(each);
        if (selection.kind == Other)
            return false;
        // A sketch counts without a look at its contents. Geometry that takes no line properties
        // doesn't count, but doesn't rule out the set either.
        hasLines = hasLines || selection.IsSketch() ||
                   (selection.IsGeometry() && !QVxSketchUtil::TakesNoLineProperties(selection.node));
    }
    return hasLines;
}
