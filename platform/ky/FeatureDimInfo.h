// What can be shown of a parameter in the scene: where its dimension is and between which points it measures.
#pragma once

#include "WyKernel/Real.h"
#include "pkge232/Geometry3d.h"

struct KYxFeatureDimInfo
{
    enum EKind : uint32_t
    {
        Aligned,    // the distance of two points
        Horizontal, // along the X axis of the frame
        Vertical,
        Angle,    // corner, a point on the first leg, one on the second
        Diameter, // centre, a point on the circle
        Radius,
    };

    EKind kind = Aligned;
    TQuRef<KYxReal> parameter;
    PkGeMatrix3d frame;               // places the plane of the dimension, XY, in the part or sketch
    std::vector<PkGePoint3d> anchors; // that it measures between, in the frame
    PkGePoint3d textPoint;            // in the frame
    bool isReference = false;         // only tells what it measures
};
