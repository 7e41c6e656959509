// Lines and circles in a plane.
#pragma once

#include "pkge232/Geometry2d.h"
#include "pkge232/Geometry3d.h"

#include <limits>
#include <vector>

// Describes endless lines, rays and circles by what they have in common: the point nearest to
// another, and the crossings with a line or ray. Both kinds of line keep a point and a direction
// of length 1 in their base class and add just the parameter where they begin. The circle takes
// them through that base class too, so it needs no case for either.
class PkGeLinearEnt2d;

class PkGeCurve2d
{
public:
    virtual ~PkGeCurve2d() = default;
    virtual PkGePoint2d closestPointTo(const PkGePoint2d& point) const = 0;
    // None where the curves run along each other.
    virtual std::vector<PkGePoint2d> intersectWith(const PkGeLinearEnt2d& line,
                                                   const PkGeTol& tol = PkGeContext::gTol) const = 0;
};

class PkGeLinearEnt2d : public PkGeCurve2d
{
public:
    const PkGePoint2d& pointOnLine() const { return m_point; }
    const PkGeVector2d& direction() const { return m_direction; } // of length 1

    // Because the direction has length 1, the parameter is a signed distance from the point. It
    // isn't limited to the start, so a point behind a ray gets a negative one.
    double paramOf(const PkGePoint2d& point) const { return (point - m_point).dotProduct(m_direction); }
    PkGePoint2d evalPoint(double parameter) const { return m_point + m_direction * parameter; }
    virtual double start() const = 0; // the least parameter; the other way it is endless

    PkGePoint2d closestPointTo(const PkGePoint2d& point) const override;
    std::vector<PkGePoint2d> intersectWith(const PkGeLinearEnt2d& line,
                                           const PkGeTol& tol = PkGeContext::gTol) const override;

protected:
    // The direction may have any length but zero, since it is divided by its length here.
    PkGeLinearEnt2d(const PkGePoint2d& point, const PkGeVector2d& direction)
        : m_point(point), m_direction(direction * (1 / direction.length()))
    {
    }

private:
    PkGePoint2d m_point;
    PkGeVector2d m_direction;
};

class PkGeLine2d : public PkGeLinearEnt2d
{
public:
    PkGeLine2d(const PkGePoint2d& point, const PkGeVector2d& direction) : PkGeLinearEnt2d(point, direction) {}

    // Minus infinity passes through the comparisons and the maximum in the shared code without a
    // special case.
    double start() const override { return -std::numeric_limits<double>::infinity(); }
};

class PkGeRay2d : public PkGeLinearEnt2d
{
public:
    PkGeRay2d(const PkGePoint2d& start, const PkGeVector2d& direction) : PkGeLinearEnt2d(start, direction) {}

    double start() const override { return 0; }
};

// There are no angles, so this is a full circle.
class PkGeCircArc2d : public PkGeCurve2d
{
public:
    PkGeCircArc2d(const PkGePoint2d& center, double radius) : m_center(center), m_radius(radius) {}

    const PkGePoint2d& center() const { return m_center; }
    double radius() const { return m_radius; }

    PkGePoint2d closestPointTo(const PkGePoint2d& point) const override;
    std::vector<PkGePoint2d> intersectWith(const PkGeLinearEnt2d& line,
                                           const PkGeTol& tol = PkGeContext::gTol) const override;

private:
    PkGePoint2d m_center;
    double m_radius;
};
