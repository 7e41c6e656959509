// How curves bend.
#pragma once

#include "pkge232/Curves3d.h"

PkGeVector3d PkGeSecondDerivative(const PkGeCurve3d& curve, double parameter);
// Points to the centre of the circle that follows the curve best, and is as long as 1 through its radius. Zero where
// the curve is straight, or stands still.
PkGeVector3d PkGeCurvature(const PkGeCurve3d& curve, double parameter);
// The parameters that divide a curve with ends into so many steps of one length, with those of both ends.
std::vector<double> PkGeEqualSteps(const PkGeCurve3d& curve, size_t count);
