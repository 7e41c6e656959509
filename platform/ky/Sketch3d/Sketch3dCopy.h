// Draws what one space sketch holds again, in it or in another one, with the constraints that hold between nothing
// else.
#pragma once

#include "ky/Sketch/SketchCopyBase.h"
#include "ky/Sketch3d/Sketch3d.h"

namespace kyx {

class Sketch3dCopy : public SketchCopyBase<KYxSketch3d, KYxDimensionConstraint3>
{
public:
    // With what the geometry can't be without.
    Sketch3dCopy(const TQuRef<KYxSketch3d>& source, const std::vector<TQuRef<KYxGeometry3>>& geometries);

    JAxResult Draw(KYxSketch3d& target, const PkGeVector3d& way); // the part isn't updated yet
};

} // namespace kyx
