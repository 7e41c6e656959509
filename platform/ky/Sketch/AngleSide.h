// Lines cross at two angles. A dimension measures the one between their directions, or the one beside it when its text
// was put there.
#pragma once

#include "ky/Sketch/PlanarSketch.h"
#include "ky/Sketch3d/Constraint3.h"

// Marks a dimension of the angle beside.
class KYxAngleBesideAttr : public KYxAttribute
{
    TQU_META(KYxAngleBesideAttr)

public:
    KYxAngleBesideAttr();
};

// In files that know no sides of dimensions yet: the second line lies clockwise of the first, which nothing else tells
// while both are parallel.
class KYxAngleClockwiseAttr : public KYxAttribute
{
    TQU_META(KYxAngleClockwiseAttr)

public:
    KYxAngleClockwiseAttr();
};

namespace kyx {

bool IsAngleBeside(const KYxDimensionConstraint2& dimension);
bool IsAngleClockwise(const KYxDimensionConstraint2& dimension);
void TakeAngleOfText(KYxDimensionConstraint2& dimension); // for a new one, before it is measured
void TakeAngleOf(KYxDimensionConstraint2& copy, const KYxDimensionConstraint2& original);

// In space there is only the one between the directions.
inline void TakeAngleOfText(KYxDimensionConstraint3&) {}
inline void TakeAngleOf(KYxDimensionConstraint3&, const KYxDimensionConstraint3&) {}

} // namespace kyx
