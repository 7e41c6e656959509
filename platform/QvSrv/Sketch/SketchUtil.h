// What commands and selections ask about sketches, in the plane and in space.
#pragma once

#include "KU/Selection.h"
#include "VOData/ScenePath.h"
#include "ky/Sketch/SketchOccGeom.h"

#include <string_view>

class QVxSketchUtil
{
public:
    static bool SketchIsNotActive(const TQuRef<KYxNode>& sketch); // it isn't being edited; a sketch of either kind

    // Whether a point is there for the user: alone, as a centre, or as a point that curves share or end at.
    static bool ShouldPointBeVisible(const TQuRef<KYxPoint2>& point);
    // Follows the sketch of another part, and is changed only there.
    static bool IsDerivedGeom(const TQuRef<KYxNode>& geometry);
    static bool IsDerivedGeomSelection(const SmartPtr<ZOxSelection>& selection);
    static bool TakesNoLineProperties(const TQuRef<KYxNode>& geometry); // the handles of splines

    // --- Blocks
    // The instances among the nodes of the path, from the root down.
    static KYxSketchOccPath GetSketchOccPath(const VOxScenePath& path);
    static bool IsValidBlockName(std::wstring_view name); // not blank, and without what files can't have in names
};
