/*
 * Places something on a plane by a 2D origin and an angle, and turns that into a matrix of the
 * component. Follow stores where the plane's coordinates lie, as a base and two axes, and
 * GetTransform combines these with the place. So a moved plane, a new neighbour or a new point
 * takes effect in the matrix only after the next Follow.
 */
#include "ky/WorkFeature/Transform.h"

#include "ky/Sketch/PlanarSketch.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxTransform, KYxNode)

KYxTransform::KYxTransform() = default;

void KYxTransform::SetPlace(const PkGePoint2d& origin, double angle)
{
    if (origin == m_origin.Get() && angle == m_angle)
        return;
    m_origin = origin;
    m_angle = angle;
    TellDependents();
}

void KYxTransform::SetNeighbour(const TQuRef<KYxNode>& sketch)
{
    m_neighbour = sketch;
    SetDependencies({sketch});
}

void KYxTransform::SetPoint(const KYxWorkReference& point)
{
    m_point = point;
    SetDependencies({point.node});
    TellDependents();
}

void KYxTransform::Follow(const PkGePlane& plane, const KYxFeature* before)
{
    PkGePoint3d base;
    PkGeVector3d x, y;
    plane.getCoordSystem(base, x, y);
    const auto sketch = TQuRefCast<KYxPlanarSketch>(m_neighbour.Get());
    // A neighbour that was set but is gone still has its serial; then the base and axes of the
    // last call are used again.
    if (sketch || m_neighbour.Get().GetSerial()) { // when that is gone, it stays where it is
        PkGePoint3d origin = m_base;
        PkGeVector3d first = m_x, second = m_y, up;
        if (sketch)
            sketch->GetTransform().getCoordSystem(origin, first, second, up);
        const PkGeVector3d normal = plane.normal();
        base = plane.closestPointTo(origin);
        x = first - normal * first.dotProduct(normal);
        // The length is the sine of the angle between the axis and the normal. Below 0.1, about 6
        // degrees, the direction would be unreliable; the second axis, at a right angle to the
        // first, then lies nearly in the plane.
        if (x.length() < 0.1) // it stands across
            x = second - normal * second.dotProduct(normal);
        x = x.normal();
        y = normal.crossProduct(x);
    }
    m_base = base;
    m_x = x;
    m_y = y;
    std::vector<std::unique_ptr<PkGeEntity3d>> geometry;
    if (!before || !m_point->node || !m_point->GetGeometry(*before, geometry))
        return;
    if (const auto* point = dynamic_cast<const PkGePosition3d*>(geometry.front().get())) {
        // The products drop the part along the normal: with the base at zero and the model's X and
        // Y axes, a point (3, 4, 5) gives the origin (3, 4).
        const PkGeVector3d way = point->point3d() - base;
        m_origin = PkGePoint2d{way.dotProduct(x), way.dotProduct(y)};
    }
}

PkGeMatrix3d KYxTransform::GetTransform(bool isInverted) const
{
    const PkGeVector3d &x = m_x, &y = m_y, z = x.crossProduct(y);
    const PkGePoint3d origin = m_base.Get() + x * m_origin->x + y * m_origin->y;
    const double sine = std::sin(m_angle), cosine = std::cos(m_angle);
    // The axes turn within the plane: at 90 degrees x becomes y, and y becomes -x.
    const PkGeMatrix3d place = PkGeMatrix3d().setCoordSystem(origin, x * cosine + y * sine, y * cosine - x * sine, z);
    return isInverted ? place.inverse() : place;
}
