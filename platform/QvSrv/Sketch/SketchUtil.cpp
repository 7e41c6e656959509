/*
 * Answers questions about sketches, their geometry and block names without changing anything; a
 * null sketch counts as not active, a null point as not visible and null geometry as not derived.
 */
#include "QvSrv/Sketch/SketchUtil.h"

#include "QvSrv/Selection/Sketch/SketchSelectionBase.h"
#include "QvVoObjects/Sketch/SketchNode.h"
#include "ky/Sketch/Spline2.h"
#include "ky/Sketch3d/Spline3.h"

#include <algorithm>
#include <cwctype>

bool QVxSketchUtil::SketchIsNotActive(const TQuRef<KYxNode>& sketch)
{
    return !sketch || !sketch->HasState(KYxPlanarSketch::Edited); // space sketches have the same bit
}

bool QVxSketchUtil::ShouldPointBeVisible(const TQuRef<KYxPoint2>& point)
{
    return point && point->IsVisible();
}

bool QVxSketchUtil::IsDerivedGeom(const TQuRef<KYxNode>& geometry)
{
    return geometry && geometry->HasState(KYxGeometry3::Derived); // plane geometry has the same bit
}

bool QVxSketchUtil::IsDerivedGeomSelection(const SmartPtr<ZOxSelection>& selection)
{
    // A selection of another kind fails the cast and so counts as not derived.
    const auto geometry = DynamicCast<QVxSketchSelectionBase>(selection);
    return geometry && IsDerivedGeom(geometry->GetNode());
}

bool QVxSketchUtil::TakesNoLineProperties(const TQuRef<KYxNode>& geometry)
{
    const auto inPlane = TQuRefCast<KYxCurve2>(geometry);
    const auto inSpace = TQuRefCast<KYxCurve3>(geometry);
    return (inPlane && inPlane->IsHandle()) || (inSpace && inSpace->IsHandle());
}

KYxSketchOccPath QVxSketchUtil::GetSketchOccPath(const VOxScenePath& path)
{
    KYxSketchOccPath instances;
    // Nodes of other kinds are passed over, so a path without block instances gives an empty
    // result.
    for (const TQuRef<VOxSceneNode>& node : path)
        if (const auto instance = TQuRefCast<WUxSketchInstanceNode>(node))
            instances.Append(instance->GetLogical());
    return instances;
}

bool QVxSketchUtil::IsValidBlockName(std::wstring_view name)
{
    // An empty name fails the first test, as any_of finds nothing in it, and so does one of blanks
    // alone. "A/B" passes that test and fails the second.
    return std::ranges::any_of(name, [](wchar_t each) { return !std::iswspace(each); }) &&
           name.find_first_of(L"\\/:*?\"<>|") == std::wstring_view::npos;
}
