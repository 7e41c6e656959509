// What a plane cuts out of solids: its area and moments, the walls that it shows, and triangles to draw it.
#pragma once

#include "Vy-Qoj/Entity.h"
#include "pkge232/Curves3d.h"

#include <array>
#include <span>
#include <vector>

class VYxSection
{
public:
    // A connected piece of material, as triangles in the plane. Their corners are numbers of the points.
    struct Region
    {
        std::vector<PkGePoint3d> points;
        std::vector<uint32_t> corners;
        std::vector<std::array<uint32_t, 2>> outline; // its edges; the material is to the left, seen against the normal
    };

    bool IsEmpty() const { return regions.empty(); }

    // Walls are measured from the outline at right angles through the material.
    bool HasWallsAbove(double thickness) const;
    bool HasWallsBelow(double thickness) const;

    std::vector<Region> regions;
    double area = 0, perimeter = 0; // in powers of centimetres
    PkGePoint3d centroid;
    double firstMoment = 0, secondMoment = 0; // the principal ones of the area about the centroid, the greater first
    PkGeVector3d normal;
    double accuracy = 0; // how far the triangles' edges may be from curved outlines
};

namespace vyx {
// Of all solids among the bodies; empty when the plane misses them, or only touches an edge.
VYxSection cut_section(std::span<const VYxBODY> bodies, const PkGePlane& plane);
} // namespace vyx
