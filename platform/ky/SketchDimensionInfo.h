// Where the dimensions of plane sketches stand, and between which points they measure.
#pragma once

#include "ky/Constraint2.h"
#include "ky/FeatureDimInfo.h"

namespace kyx {
KYxFeatureDimInfo GetDimensionInfo(const KYxDimensionConstraint2& dimension); // in the coordinates of its sketch
} // namespace kyx
