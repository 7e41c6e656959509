// What commands ask about the geometry of space sketches.
#pragma once

#include "ky/Sketch3d/Sketch3d.h"

class KYxSketchUtil3d
{
public:
    static bool IsBendEndPoint(const KYxPoint3& point); // where a bend leaves its line
    // Whether the user can move it in the sketch, which must be the one that it was drawn in.
    static bool IsGeometryUserMovable(const TQuRef<KYxSketch3d>& sketch, const KYxGeometry3& geometry);
    static TQuRef<KYxPoint3> FindCorner(const KYxLine3& line, const KYxLine3& other); // that they share
    // What bends leave of a line; the whole of a line without them.
    static PkGeLineSeg3d GetVisiblePortionOfLine(const KYxLine3& line);
    static std::unique_ptr<PkGeCurve3d> GetVisibleCurve(const KYxCurve3& curve); // the same for any; null without one
};
