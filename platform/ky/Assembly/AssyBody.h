// A component where it stands, as a box: enough to tell how it turns.
#pragma once

#include "pkge232/BBox.h"

struct KYxAssyBody
{
    BBox bounds{}; // in its own coordinates
    PkGeMatrix3d position{};

    // What turns its geometry, which is at that point, to another direction. When it has to turn over it does so about
    // its own length: so it lies where it lay, instead of pointing away from there.
    PkGeMatrix3d FindTurn(const PkGePoint3d& grip, const PkGeVector3d& now, const PkGeVector3d& wanted) const;

private:
    PkGeVector3d FindLengthAcross(const PkGeVector3d& direction, const PkGePoint3d& grip) const;
};
