// How steep surfaces are, and how they bend.
#pragma once

#include "Vy-Qoj/Entity.h"
#include "pkge232/Geometry3d.h"

// Of all curves through a point of a surface the one that bends most to the inside, and the one that does so least: in
// 1/cm, positive where the body bulges, negative where it is hollow.
struct VYxCurvatures
{
    double greatest = 0, least = 0;

    double GetGaussian() const { return greatest * least; }
    double GetMean() const { return (greatest + least) / 2; }
    double GetMaximum() const { return greatest; }
};

namespace vyx {
VYxCurvatures get_curvatures(const VYxFACE& face, const PkGePoint3d& point); // where its surface is nearest to it

// The angle of a surface with that outward normal: 0 for a wall along the pull direction, a quarter turn for what looks
// along it, and negative for what looks back.
double get_draft_angle(const PkGeVector3d& normal, const PkGeVector3d& pull);
} // namespace vyx
