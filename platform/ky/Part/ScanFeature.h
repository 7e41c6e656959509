// The base of features that bring into the part what was measured elsewhere: meshes and point clouds.
#pragma once

#include "ky/Part/Feature.h"
#include "pkge232/BBox.h"
#include "pkge232/Curves3d.h"

class KYxScanFeature : public KYxFeature
{
    TQU_META(KYxScanFeature)

public:
    virtual BBox GetBoundingBox() const = 0;
    // What an id names, or the middle of that edge. Null when there is no such one.
    virtual std::unique_ptr<PkGeEntity3d> GetGeometry(const _GeomId& entity, bool isMidpoint) const = 0;

    JAxResult Compute() override { return {}; } // it never changes

protected:
    KYxScanFeature();
};
