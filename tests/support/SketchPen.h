// Draws in a plane sketch: lines that end at the same place share their point.
#pragma once

#include "ky/Part/Part.h"
#include "ky/Sketch/PlanarSketch.h"
#include "ky/Sketch3d/Geometry3.h"

struct SketchPen
{
    TQuRef<KYxPlanarSketch> sketch;

    // Into a new sketch, on a plane of the part's origin: 0 is YZ, 1 is XZ, 2 is XY.
    explicit SketchPen(const TQuRef<KYxPart>& part, size_t plane = 2)
    {
        EXPECT_TRUE(KYxPlanarSketch::Create(part, {.node = part->GetOriginFeatures()[plane]}, &sketch).IsOk());
    }

    TQuRef<KYxPoint2> At(double x, double y) const
    {
        for (const TQuRef<KYxGeometry2>& each : sketch->GetGeometries())
            if (const auto point = TQuRefCast<KYxPoint2>(each); point && point->GetPosition() == PkGePoint2d{x, y})
                return point;
        return sketch->NewPoint({x, y});
    }
    TQuRef<KYxLine2> Line(double x, double y, double toX, double toY) const
    {
        return sketch->NewLine(At(x, y), At(toX, toY));
    }
    TQuRef<KYxArc2> Arc(const PkGePoint2d& center, const PkGePoint2d& start, const PkGePoint2d& end) const
    {
        return sketch->NewArc(At(center.x, center.y), At(start.x, start.y), At(end.x, end.y));
    }
    TQuRef<KYxArc2> Circle(double x, double y, double radius) const { return sketch->NewCircle(At(x, y), radius); }
    void Rectangle(double x, double y, double toX, double toY) const
    {
        Line(x, y, toX, y);
        Line(toX, y, toX, toY);
        Line(toX, toY, x, toY);
        Line(x, toY, x, y);
    }
};
