#include "pkge232/Curves3d.h"

#include <numbers>

PkGePosition3d& PkGePosition3d::transformBy(const PkGeMatrix3d& matrix)
{
    m_point.transformBy(matrix);
    return *this;
}

bool PkGePosition3d::isOn(const PkGePoint3d& point, const PkGeTol& tol) const
{
    return m_point.isEqualTo(point, tol);
}

// --- Lines -----------------------------------------------------------------------------------------------------------

bool PkGeLinearEnt3d::isParallelTo(const PkGeLinearEnt3d& other, const PkGeTol& tol) const
{
    return m_vector.isParallelTo(other.m_vector, tol);
}

PkGeLinearEnt3d& PkGeLinearEnt3d::transformBy(const PkGeMatrix3d& matrix)
{
    m_point.transformBy(matrix);
    m_vector.transformBy(matrix);
    return *this;
}

PkGePoint3d PkGeLinearEnt3d::closestPointTo(const PkGePoint3d& point) const
{
    const double square = m_vector.lengthSqrd();
    return square == 0 ? m_point : m_point + m_vector * clamp((point - m_point).dotProduct(m_vector) / square);
}

bool PkGeLinearEnt3d::intersectWith(const PkGePlane& plane, PkGePoint3d& point, const PkGeTol& tol) const
{
    const PkGeVector3d normal = plane.normal();
    const double approach = m_vector.dotProduct(normal);
    if (std::abs(approach) <= tol.equalVector() * m_vector.length())
        return false;
    const double parameter = (plane.pointOnPlane() - m_point).dotProduct(normal) / approach;
    const PkGePoint3d met = m_point + m_vector * parameter;
    if ((m_point + m_vector * clamp(parameter)).distanceTo(met) > tol.equalPoint())
        return false;
    point = met;
    return true;
}

bool PkGeLinearEnt3d::closestPoints(const PkGeLinearEnt3d& other, PkGePoint3d& here, PkGePoint3d& there) const
{
    if (isParallelTo(other))
        return false;
    const PkGeVector3d &u = m_vector, &v = other.m_vector, w = m_point - other.m_point;
    const double a = u.dotProduct(u), b = u.dotProduct(v), c = v.dotProduct(v), d = u.dotProduct(w),
                 e = v.dotProduct(w);
    const double determinant = a * c - b * b;
    here = m_point + u * ((b * e - c * d) / determinant);
    there = other.m_point + v * ((a * e - b * d) / determinant);
    return true;
}

// --- Arcs ------------------------------------------------------------------------------------------------------------

PkGeCircArc3d::PkGeCircArc3d(const PkGePoint3d& center, const PkGeVector3d& normal, double radius)
    : PkGeCircArc3d(center, normal, normal.perpVector(), radius, 0, 2 * std::numbers::pi)
{
}

PkGeCircArc3d::PkGeCircArc3d(const PkGePoint3d& center, const PkGeVector3d& normal, const PkGeVector3d& reference,
                             double radius, double startAngle, double endAngle)
    : m_center(center), m_normal(normal.normal()), m_reference(reference.normal()), m_radius(radius),
      m_start(startAngle), m_end(endAngle)
{
}

bool PkGeCircArc3d::isClosed() const
{
    return m_end - m_start >= 2 * std::numbers::pi - PkGeContext::gTol.equalVector();
}

PkGePoint3d PkGeCircArc3d::pointAt(double angle) const
{
    return m_center + (m_reference * std::cos(angle) + m_normal.crossProduct(m_reference) * std::sin(angle)) * m_radius;
}

PkGeCircArc3d& PkGeCircArc3d::transformBy(const PkGeMatrix3d& matrix)
{
    m_center.transformBy(matrix);
    m_radius *= (matrix * m_reference).length();
    const PkGeVector3d across = matrix * m_normal.crossProduct(m_reference);
    m_reference = (matrix * m_reference).normal();
    m_normal = m_reference.crossProduct(across).normal();
    return *this;
}

PkGePoint3d PkGeCircArc3d::closestPointTo(const PkGePoint3d& point) const
{
    const PkGeVector3d way = point - m_center;
    const PkGeVector3d inPlane = way - m_normal * way.dotProduct(m_normal);
    if (inPlane.isZeroLength())
        return startPoint(); // all are equally near
    double angle = m_reference.angleTo(inPlane, m_normal);
    while (angle < m_start)
        angle += 2 * std::numbers::pi;
    if (angle <= m_end || isClosed())
        return pointAt(angle);
    return startPoint().distanceTo(point) <= endPoint().distanceTo(point) ? startPoint() : endPoint();
}

// --- Planes ----------------------------------------------------------------------------------------------------------

const PkGePlane PkGePlane::kXYPlane({0, 0, 0}, {1, 0, 0}, {0, 1, 0});

PkGePlane::PkGePlane(const PkGePoint3d& origin, const PkGeVector3d& normal)
    : PkGePlane(origin, normal.perpVector(), normal.normal().crossProduct(normal.perpVector()))
{
}

void PkGePlanarEnt::getCoordSystem(PkGePoint3d& origin, PkGeVector3d& u, PkGeVector3d& v) const
{
    origin = m_origin;
    u = m_u;
    v = m_v;
}

PkGePlanarEnt& PkGePlanarEnt::transformBy(const PkGeMatrix3d& matrix)
{
    m_origin.transformBy(matrix);
    m_u.transformBy(matrix);
    m_v.transformBy(matrix);
    return *this;
}

bool PkGePlanarEnt::isOn(const PkGePoint3d& point, const PkGeTol& tol) const
{
    return std::abs(signedDistanceTo(point)) <= tol.equalPoint();
}

bool PkGePlane::intersectWith(const PkGePlane& other, PkGeLine3d& line) const
{
    if (isParallelTo(other))
        return false;
    const PkGeVector3d direction = normal().crossProduct(other.normal());
    // From this plane's origin, within it and at a right angle to the line, straight to the other plane.
    PkGePoint3d point;
    PkGeLine3d(m_origin, direction.crossProduct(normal())).intersectWith(other, point);
    line = PkGeLine3d(point, direction.normal());
    return true;
}
