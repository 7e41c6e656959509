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

bool IsAngleBeside(const KYxNode& dimension);
bool IsAngleClockwise(const KYxNode& dimension);
void TakeAngleOfText(KYxDimensionConstraint2& dimension); // for a new one, before it is measured
void TakeAngleOfText(KYxDimensionConstraint3& dimension);
void TakeAngleOf(KYxNode& copy, const KYxNode& original);

// Where it is drawn: the corner and its legs, on the side of the text. A leg runs along its line, as far as that goes.
std::vector<PkGePoint3d> FindAngle(const PkGeLineSeg3d& a, const PkGeLineSeg3d& b, const PkGePoint3d& text,
                                   bool isBeside);

} // namespace kyx
