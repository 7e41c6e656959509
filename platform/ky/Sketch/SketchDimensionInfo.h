// Where the dimensions of plane sketches stand, and between which points they measure.
#pragma once

#include "ky/Part/FeatureDimInfo.h"
#include "ky/Sketch/Constraint2.h"

namespace kyx {
KYxFeatureDimInfo GetDimensionInfo(const KYxDimensionConstraint2& dimension); // in the coordinates of its sketch
} // namespace kyx
