/*
 * Finds nearest points and crossings for lines, rays and circles in a plane. Lines and rays share
 * one code, in which the least parameter alone tells them apart, and a crossing slightly before it
 * still counts within the tolerance.
 */
#include "pkge232/Curves2d.h"

#include <algorithm>

PkGePoint2d PkGeLinearEnt2d::closestPointTo(const PkGePoint2d& point) const
{
    return evalPoint(std::max(start(), paramOf(point)));
}

std::vector<PkGePoint2d> PkGeLinearEnt2d::intersectWith(const PkGeLinearEnt2d& line, const PkGeTol& tol) const
{
    const PkGeVector2d across{-line.m_direction.y, line.m_direction.x};
    const double slope = m_direction.dotProduct(across);
    if (std::abs(slope) <= tol.equalVector())
        return {};
    // Measured across the other line, the distance to it is divided by the gain per unit. From (0,
    // 0) along X to a vertical line through (3, 1), that is -3 / -1 = 3.
    const double parameter = (line.m_point - m_point).dotProduct(across) / slope;
    const PkGePoint2d point = evalPoint(parameter);
    if (parameter < start() - tol.equalPoint() || line.paramOf(point) < line.start() - tol.equalPoint())
        return {};
    return {point};
}

PkGePoint2d PkGeCircArc2d::closestPointTo(const PkGePoint2d& point) const
{
    const PkGeVector2d way = point - m_center;
    const double distance = way.length();
    // From the centre all points are equally near, so one is chosen.
    return distance > 0 ? m_center + way * (m_radius / distance) : m_center + PkGeVector2d{m_radius, 0};
}

std::vector<PkGePoint2d> PkGeCircArc2d::intersectWith(const PkGeLinearEnt2d& line, const PkGeTol& tol) const
{
    const double middle = line.paramOf(m_center);
    const double distance = line.evalPoint(middle).distanceTo(m_center);
    if (distance > m_radius + tol.equalPoint())
        return {};
    // Within the tolerance the distance may exceed the radius, and the root would then be of a
    // negative number.
    const double half = std::sqrt(std::max(0.0, m_radius * m_radius - distance * distance));
    std::vector<PkGePoint2d> points;
    for (const double parameter : {middle - half, middle + half})
        if (parameter >= line.start() - tol.equalPoint())
            points.push_back(line.evalPoint(parameter));
    if (half <= tol.equalPoint() && points.size() == 2)
        points.pop_back(); // the line touches the circle
    return points;
}
