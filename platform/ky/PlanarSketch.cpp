#include "ky/PlanarSketch.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxPlanarSketch, KYxFeature)

KYxPlanarSketch::KYxPlanarSketch() = default;

void KYxPlanarSketch::SetPlane(const PkGePlane& plane)
{
    m_origin = plane.pointOnPlane();
    m_normal = plane.normal();
}
