// What can be shown of a parameter in the scene: where its dimension is and between which points it measures.
#pragma once

#include "WyKernel/Real.h"
#include "pkge232/Curves3d.h"

#include <variant>

// The values of a hole. Those of a counterbore that it hasn't are internal parameters.
struct KYxFeatureHoleDimInfo
{
    TQuRef<KYxReal> diameter{};
    TQuRef<KYxReal> depth{};
    TQuRef<KYxReal> counterboreDiameter{};
    TQuRef<KYxReal> counterboreDepth{};
};

// The values of a section of a loft: where it is, and how large, each told in one of two ways.
struct KYxFeatureLoftDimInfo
{
    TQuRef<KYxReal> position1{};
    TQuRef<KYxReal> position2{};
    TQuRef<KYxReal> size1{};
    TQuRef<KYxReal> size2{};
    bool isSizeInUse = false;
    bool isPosition2InUse = false;
    bool isSize1InUse = false;
    int32_t positionLock = -1; // −1: the position may change
};

struct KYxFeatureDimInfo
{
    enum EKind : uint32_t
    {
        Aligned,    // the distance of two points
        Horizontal, // along the X axis of the frame
        Vertical,
        Angle,    // corner, a point on the first leg, one on the second
        Diameter, // centre, a point on the circle
        Radius,   // the same; of an arc also its ends, between which it goes counterclockwise
    };

    EKind kind = Aligned;
    TQuRef<KYxReal> parameter{};
    PkGeMatrix3d frame{};               // places the plane of the dimension, XY, in the coordinates around it
    std::vector<PkGePoint3d> anchors{}; // that it measures between, in the frame
    PkGePoint3d textPoint{};            // in the frame
    bool isReference = false;           // only tells what it measures
    // The values that are edited together, whichever of their dimensions is picked.
    std::variant<std::monostate, KYxFeatureHoleDimInfo, KYxFeatureLoftDimInfo> note{};

    // Puts the dimension into a plane. The points are given in the coordinates around it, and brought onto the plane.
    void PlaceIn(const PkGePlane& plane, std::vector<PkGePoint3d> points, const PkGePoint3d& text);
};
