// Where the dimensions of plane sketches stand, and between which points they measure.
#pragma once

#include "ky/Part/FeatureDimInfo.h"
#include "ky/Sketch/Constraint2.h"

namespace kyx {
KYxFeatureDimInfo GetDimensionInfo(const KYxDimensionConstraint2& dimension); // in the coordinates of its sketch

// The texts of dimensions go along with the middle of what they measure. That of an angle stays: it tells which one is
// meant.
class DimensionTexts
{
public:
    explicit DimensionTexts(const KYxPlanarSketch& sketch); // as it is now
    void GoAlong() const;

private:
    struct Place
    {
        TQuRef<KYxDimensionConstraint2> dimension;
        bool isAtEnd; // of the line to which it measures
        PkGePoint3d middle;
    };
    std::vector<Place> m_places;
};
} // namespace kyx
