// Brings the origin of a selection to the points that its geometry has.
#pragma once

#include "pkge232/Geometry3d.h"

#include <span>

class VOxSelection;

class QVxOriginInferenceUtil
{
public:
    // The snap point that lies nearest to the point in the active view, with the distance in pixels; −1 when none is
    // within the reach of a pick. The points are in the coordinates of the picked node.
    static int SnapAs2DDistance(const PkGePoint3d& point, std::span<const PkGePoint3d> snapPoints,
                                const VOxSelection& selection, double& distance);
};
