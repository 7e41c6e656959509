// Lines, arcs, planes and other curves and surfaces of model space.
#pragma once

#include "pkge232/Geometry3d.h"

#include <memory>
#include <vector>

// Models the curves and surfaces of model space behind one polymorphic base, so that code holding
// a base pointer can copy, transform and test an entity of unknown kind. A curve is a function of
// one parameter: derived classes supply paramOf and evalPoint, and the nearest point, the distance
// and isOn of a curve follow from these two. Lines and segments share a point-plus-vector form,
// and a circular arc is stored as an ellipse with two half axes. Planes keep an origin and two
// axes and compute the normal anew from their cross product at each call.
class PkGePlane;

// Entities are handed around and destroyed through base pointers, hence the virtual destructor. A
// new concrete class has to override both type and copy: one that inherits them from a concrete
// parent would report the parent's number and be cloned as the parent, losing its own part.
class PkGeEntity3d
{
public:
    // Callers compare the numbers of the curves.
    enum EntityType
    {
        kPoint = 1,
        kPlane = 2,
        kCircArc = 11,
        kEllipArc = 17,
        kLine = 22,
        kLineSeg = 23,
        kOtherCurve = 30,
        kOtherSurface = 31,
    };

    virtual ~PkGeEntity3d() = default;
    virtual EntityType type() const = 0;
    virtual std::unique_ptr<PkGeEntity3d> copy() const = 0;
    virtual PkGeEntity3d& transformBy(const PkGeMatrix3d& matrix) = 0;
    // Default arguments are bound by the static type of the call and not by the override that
    // runs, so overrides repeat the same default tolerance.
    virtual bool isOn(const PkGePoint3d& point, const PkGeTol& tol = PkGeContext::gTol) const = 0;
    // Compares the exact type and ignores inheritance: a circular arc answers false to kEllipArc
    // although its class derives from the ellipse.
    bool isKindOf(EntityType other) const { return type() == other; }
};

class PkGePosition3d : public PkGeEntity3d
{
public:
    explicit PkGePosition3d(const PkGePoint3d& point = {}) : m_point(point) {}

    const PkGePoint3d& point3d() const { return m_point; }

    EntityType type() const override { return kPoint; }
    std::unique_ptr<PkGeEntity3d> copy() const override { return std::make_unique<PkGePosition3d>(*this); }
    PkGePosition3d& transformBy(const PkGeMatrix3d& matrix) override;
    bool isOn(const PkGePoint3d& point, const PkGeTol& tol = PkGeContext::gTol) const override;

private:
    PkGePoint3d m_point;
};

class PkGeCurve3d : public PkGeEntity3d
{
public:
    // Lines count in lengths of their vector, arcs in radians. The interval of an endless line is infinite.
    virtual void getInterval(double& start, double& end) const = 0;
    virtual PkGePoint3d evalPoint(double parameter) const = 0;
    // Taken by the parameter, so its length depends on how the curve is parametrised; on a line it
    // is the whole stored vector, not a unit one.
    virtual PkGeVector3d evalDerivative(double parameter) const = 0;
    virtual double paramOf(const PkGePoint3d& point) const = 0; // of the nearest point of the curve

    bool hasEnds() const;
    virtual bool isClosed() const { return false; }
    PkGePoint3d startPoint() const; // of a curve with ends
    PkGePoint3d endPoint() const;

    // Works in two steps, first the parameter and then the position there. An override of paramOf
    // that returns a merely local minimum would therefore also spoil distanceTo and isOn.
    PkGePoint3d closestPointTo(const PkGePoint3d& point) const { return evalPoint(paramOf(point)); }
    PkGePoint3d closestPointTo(const PkGeCurve3d& other, PkGePoint3d& pointOnOther) const;
    double distanceTo(const PkGePoint3d& point) const { return closestPointTo(point).distanceTo(point); }
    bool isOn(const PkGePoint3d& point, const PkGeTol& tol = PkGeContext::gTol) const override
    {
        // The limit itself still counts as on the curve.
        return distanceTo(point) <= tol.equalPoint();
    }

    // A circle seen at a slant becomes an ellipse, so the result comes as the base class, and a
    // caller can't count on getting the type it started from.
    virtual std::unique_ptr<PkGeCurve3d> orthoProject(const PkGePlane& plane) const = 0;
    // A chain of points that the curve leaves by no more than the deviation.
    virtual std::vector<PkGePoint3d> getSamplePoints(double deviation) const = 0;
};

class PkGeLinearEnt3d : public PkGeCurve3d
{
public:
    const PkGePoint3d& pointOnLine() const { return m_point; }
    // Unit length, unlike evalDerivative; null when the stored vector is too short for normal() to
    // give it a direction.
    PkGeVector3d direction() const { return m_vector.normal(); }
    bool isParallelTo(const PkGeLinearEnt3d& other, const PkGeTol& tol = PkGeContext::gTol) const;

    // Where it meets the plane; false when it is parallel to it, or ends before.
    bool intersectWith(const PkGePlane& plane, PkGePoint3d& point, const PkGeTol& tol = PkGeContext::gTol) const;
    // The points of both that are nearest to each other, both taken as endless; false for parallel lines.
    bool closestPoints(const PkGeLinearEnt3d& other, PkGePoint3d& here, PkGePoint3d& there) const;

    PkGeLinearEnt3d& transformBy(const PkGeMatrix3d& matrix) override;
    // Parameter 1 lies one whole vector away from the point. With the point (1, 0, 0) and the
    // vector (4, 0, 0), parameter 0.25 gives (2, 0, 0).
    PkGePoint3d evalPoint(double parameter) const override { return m_point + m_vector * parameter; }
    PkGeVector3d evalDerivative(double) const override { return m_vector; }
    double paramOf(const PkGePoint3d& point) const override;
    std::vector<PkGePoint3d> getSamplePoints(double deviation) const override;

protected:
    // The vector is stored as given, neither normalised nor checked for length, because its length
    // sets the scale of the parameter.
    PkGeLinearEnt3d(const PkGePoint3d& point, const PkGeVector3d& vector) : m_point(point), m_vector(vector) {}

    PkGePoint3d m_point;
    PkGeVector3d m_vector;
};

class PkGeLine3d : public PkGeLinearEnt3d
{
public:
    PkGeLine3d() : PkGeLine3d(PkGePoint3d::kOrigin, PkGeVector3d::kXAxis) {}
    PkGeLine3d(const PkGePoint3d& point, const PkGeVector3d& direction) : PkGeLinearEnt3d(point, direction) {}

    EntityType type() const override { return kLine; }
    std::unique_ptr<PkGeEntity3d> copy() const override { return std::make_unique<PkGeLine3d>(*this); }
    void getInterval(double& start, double& end) const override;
    std::unique_ptr<PkGeCurve3d> orthoProject(const PkGePlane& plane) const override;
};

class PkGeLineSeg3d : public PkGeLinearEnt3d
{
public:
    PkGeLineSeg3d() : PkGeLineSeg3d(PkGePoint3d::kOrigin, {1, 0, 0}) {}
    // Keeps the start and the way to the end instead of two points, so the base class evaluates it
    // like a line: the start is at parameter 0 and the end at 1.
    PkGeLineSeg3d(const PkGePoint3d& start, const PkGePoint3d& end) : PkGeLinearEnt3d(start, end - start) {}

    PkGePoint3d midPoint() const { return m_point + m_vector * 0.5; }
    double length() const { return m_vector.length(); }

    EntityType type() const override { return kLineSeg; }
    std::unique_ptr<PkGeEntity3d> copy() const override { return std::make_unique<PkGeLineSeg3d>(*this); }
    void getInterval(double& start, double& end) const override;
    std::unique_ptr<PkGeCurve3d> orthoProject(const PkGePlane& plane) const override;
};

// Goes from the start angle to the end angle; 0 is at the first half axis, a quarter turn at the second one. The half
// axes may lean against each other, as after a projection.
class PkGeEllipArc3d : public PkGeCurve3d
{
public:
    // The half axes carry their own lengths, so there are no separate radii. Angles are radians
    // and are stored as they come, without being ordered or reduced to one turn.
    PkGeEllipArc3d(const PkGePoint3d& center, const PkGeVector3d& firstHalfAxis, const PkGeVector3d& secondHalfAxis,
                   double startAngle, double endAngle)
        : m_center(center), m_first(firstHalfAxis), m_second(secondHalfAxis), m_start(startAngle), m_end(endAngle)
    {
    }

    const PkGePoint3d& center() const { return m_center; }
    // Follows the right-hand rule from the first to the second half axis, so angles grow
    // counterclockwise when seen from its tip, and swapping the axes flips it. Half axes that fall
    // on one line, as when the ellipse is projected edge-on, leave a null normal.
    PkGeVector3d normal() const { return m_first.crossProduct(m_second).normal(); }
    double startAng() const { return m_start; }
    double endAng() const { return m_end; }

    EntityType type() const override { return kEllipArc; }
    std::unique_ptr<PkGeEntity3d> copy() const override { return std::make_unique<PkGeEllipArc3d>(*this); }
    PkGeEllipArc3d& transformBy(const PkGeMatrix3d& matrix) override;
    bool isClosed() const override;
    void getInterval(double& start, double& end) const override;
    PkGePoint3d evalPoint(double angle) const override;
    PkGeVector3d evalDerivative(double angle) const override;
    double paramOf(const PkGePoint3d& point) const override;
    std::unique_ptr<PkGeCurve3d> orthoProject(const PkGePlane& plane) const override;
    std::vector<PkGePoint3d> getSamplePoints(double deviation) const override;

protected:
    PkGePoint3d m_center;
    // Both lead from the centre to the curve, at angle 0 and at a quarter turn.
    PkGeVector3d m_first, m_second;
    double m_start, m_end;
};

// Adds no fields to the ellipse. The first half axis serves twice, its length as the radius and
// its direction as the zero angle, so radius() speaks for the whole arc only as long as both half
// axes are equally long and at a right angle.
class PkGeCircArc3d : public PkGeEllipArc3d
{
public:
    PkGeCircArc3d(const PkGePoint3d& center, const PkGeVector3d& normal, double radius);
    // Angles from the reference vector about the normal.
    PkGeCircArc3d(const PkGePoint3d& center, const PkGeVector3d& normal, const PkGeVector3d& reference, double radius,
                  double startAngle, double endAngle);

    PkGeVector3d refVec() const { return m_first.normal(); }
    double radius() const { return m_first.length(); }

    EntityType type() const override { return kCircArc; }
    std::unique_ptr<PkGeEntity3d> copy() const override { return std::make_unique<PkGeCircArc3d>(*this); }
    double paramOf(const PkGePoint3d& point) const override;
};

class PkGeSurface : public PkGeEntity3d
{
public:
    virtual PkGePoint3d closestPointTo(const PkGePoint3d& point) const = 0;
    virtual PkGeVector3d normalAt(const PkGePoint3d& point) const = 0; // at the nearest point of the surface
    bool isOn(const PkGePoint3d& point, const PkGeTol& tol = PkGeContext::gTol) const override
    {
        // Goes by the distance to the nearest point, so a new surface gets this test from its
        // closestPointTo.
        return closestPointTo(point).distanceTo(point) <= tol.equalPoint();
    }
};

// The two axes need not be of unit length or at a right angle for the normal, since the cross
// product is normalised. They must not be parallel: the normal would be null, all signed distances
// 0, and any point would pass as lying on the plane.
class PkGePlanarEnt : public PkGeSurface
{
public:
    const PkGePoint3d& pointOnPlane() const { return m_origin; }
    PkGeVector3d normal() const { return m_u.crossProduct(m_v).normal(); }
    void getCoordSystem(PkGePoint3d& origin, PkGeVector3d& u, PkGeVector3d& v) const;

    // Positive on the side the normal points to. With the origin (0, 0, 2) and the normal (0, 0,
    // 1), the point (3, 4, 7) is at 5, and closestPointTo steps back by 5 along the normal to (3,
    // 4, 2).
    double signedDistanceTo(const PkGePoint3d& point) const { return (point - m_origin).dotProduct(normal()); }
    PkGePoint3d closestPointTo(const PkGePoint3d& point) const override
    {
        return point - normal() * signedDistanceTo(point);
    }
    PkGeVector3d normalAt(const PkGePoint3d&) const override { return normal(); }
    bool isParallelTo(const PkGePlanarEnt& other, const PkGeTol& tol = PkGeContext::gTol) const
    {
        // Opposite normals count as parallel too.
        return normal().isParallelTo(other.normal(), tol);
    }
    bool isCoplanarTo(const PkGePlanarEnt& other, const PkGeTol& tol = PkGeContext::gTol) const
    {
        // Once the normals agree, one point of the other plane is enough to tell a shared plane
        // from a shifted one.
        return isParallelTo(other, tol) && isOn(other.m_origin, tol);
    }

    PkGePlanarEnt& transformBy(const PkGeMatrix3d& matrix) override;

protected:
    PkGePlanarEnt(const PkGePoint3d& origin, const PkGeVector3d& u, const PkGeVector3d& v)
        : m_origin(origin), m_u(u), m_v(v)
    {
    }

    PkGePoint3d m_origin;
    PkGeVector3d m_u, m_v;
};

class PkGePlane : public PkGePlanarEnt
{
public:
    static const PkGePlane kXYPlane;

    PkGePlane() : PkGePlane(PkGePoint3d::kOrigin, PkGeVector3d::kXAxis, PkGeVector3d::kYAxis) {}
    // Its first axis is horizontal, so that what is shown in it stands upright.
    PkGePlane(const PkGePoint3d& origin, const PkGeVector3d& normal);
    // The order of the axes decides the side of the normal: x then y gives +z, y then x gives -z.
    PkGePlane(const PkGePoint3d& origin, const PkGeVector3d& u, const PkGeVector3d& v) : PkGePlanarEnt(origin, u, v) {}

    // Replaces the axes as well, as they are chosen afresh from the normal; plane coordinates
    // measured in the old axes don't carry over.
    PkGePlane& set(const PkGePoint3d& origin, const PkGeVector3d& normal) { return *this = PkGePlane(origin, normal); }
    bool intersectWith(const PkGePlane& other, PkGeLine3d& line) const; // false for parallel planes

    EntityType type() const override { return kPlane; }
    std::unique_ptr<PkGeEntity3d> copy() const override { return std::make_unique<PkGePlane>(*this); }
};
