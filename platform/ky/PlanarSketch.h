// A sketch: curves and points on a plane of a part.
#pragma once

#include "ky/Feature.h"
#include "pkge232/Curves3d.h"

class KYxPlanarSketch : public KYxFeature
{
    TQU_META(KYxPlanarSketch)

public:
    KYxPlanarSketch();

    PkGePlane GetPlane() const { return {m_origin, m_normal}; }
    void SetPlane(const PkGePlane& plane);
    PkGeVector3d GetDirection() const { return m_normal; } // in which geometry is projected onto the sketch

    JAxResult Compute() override { return JAxResult::Ok(); }

private:
    TQuValue<PkGePoint3d> m_origin{this, {}, "origin"};
    TQuValue<PkGeVector3d> m_normal{this, {0, 0, 1}, "normal"};
};
