// Areas, volumes and their moments, summed up over the exact surfaces of faces. Only the sources of this folder include
// this file.
#pragma once

#include <TopoDS_Shape.hxx>
#include <gp_Mat.hxx>
#include <gp_Pnt.hxx>

namespace vyx {
struct SurfaceSums
{
    double area = 0, volume = 0;
    gp_XYZ areaMoment{}, volumeMoment{};   // of the places, from the origin that was chosen
    gp_Mat volumeSquares{};                // of the products of their coordinates
    double areaError = 0, volumeError = 0; // as estimated
};

// The origin lies near the shape, whose size needn't be exact: it tells which errors don't count.
SurfaceSums SumSurface(const TopoDS_Shape& shape, const gp_Pnt& origin, double size);
} // namespace vyx
