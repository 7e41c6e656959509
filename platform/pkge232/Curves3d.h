// Lines, arcs and planes of model space.
#pragma once

#include "pkge232/Geometry3d.h"

#include <memory>

class PkGeEntity3d
{
public:
    enum EntityType
    {
        kPoint,
        kLine,
        kLineSeg,
        kCircArc,
        kPlane,
    };

    virtual ~PkGeEntity3d() = default;
    virtual EntityType type() const = 0;
    virtual std::unique_ptr<PkGeEntity3d> copy() const = 0;
    virtual PkGeEntity3d& transformBy(const PkGeMatrix3d& matrix) = 0;
    virtual bool isOn(const PkGePoint3d& point, const PkGeTol& tol = PkGeContext::gTol) const = 0;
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
    virtual PkGePoint3d closestPointTo(const PkGePoint3d& point) const = 0;
    double distanceTo(const PkGePoint3d& point) const { return closestPointTo(point).distanceTo(point); }
    bool isOn(const PkGePoint3d& point, const PkGeTol& tol = PkGeContext::gTol) const override
    {
        return distanceTo(point) <= tol.equalPoint();
    }
};

class PkGePlane;

class PkGeLinearEnt3d : public PkGeCurve3d
{
public:
    const PkGePoint3d& pointOnLine() const { return m_point; }
    PkGeVector3d direction() const { return m_vector.normal(); }
    bool isParallelTo(const PkGeLinearEnt3d& other, const PkGeTol& tol = PkGeContext::gTol) const;

    // Where it meets the plane; false when it is parallel to it, or ends before.
    bool intersectWith(const PkGePlane& plane, PkGePoint3d& point, const PkGeTol& tol = PkGeContext::gTol) const;
    // The points of both that are nearest to each other, both taken as endless; false for parallel lines.
    bool closestPoints(const PkGeLinearEnt3d& other, PkGePoint3d& here, PkGePoint3d& there) const;

    PkGeLinearEnt3d& transformBy(const PkGeMatrix3d& matrix) override;
    PkGePoint3d closestPointTo(const PkGePoint3d& point) const override;

protected:
    PkGeLinearEnt3d(const PkGePoint3d& point, const PkGeVector3d& vector) : m_point(point), m_vector(vector) {}
    virtual double clamp(double parameter) const = 0; // in lengths of the vector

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

private:
    double clamp(double parameter) const override { return parameter; }
};

class PkGeLineSeg3d : public PkGeLinearEnt3d
{
public:
    PkGeLineSeg3d() : PkGeLineSeg3d(PkGePoint3d::kOrigin, {1, 0, 0}) {}
    PkGeLineSeg3d(const PkGePoint3d& start, const PkGePoint3d& end) : PkGeLinearEnt3d(start, end - start) {}

    const PkGePoint3d& startPoint() const { return m_point; }
    PkGePoint3d endPoint() const { return m_point + m_vector; }
    PkGePoint3d midPoint() const { return m_point + m_vector * 0.5; }
    double length() const { return m_vector.length(); }

    EntityType type() const override { return kLineSeg; }
    std::unique_ptr<PkGeEntity3d> copy() const override { return std::make_unique<PkGeLineSeg3d>(*this); }

private:
    double clamp(double parameter) const override { return parameter < 0 ? 0 : parameter > 1 ? 1 : parameter; }
};

class PkGeCircArc3d : public PkGeCurve3d
{
public:
    PkGeCircArc3d(const PkGePoint3d& center, const PkGeVector3d& normal, double radius);
    // Angles from the reference vector about the normal.
    PkGeCircArc3d(const PkGePoint3d& center, const PkGeVector3d& normal, const PkGeVector3d& reference, double radius,
                  double startAngle, double endAngle);

    const PkGePoint3d& center() const { return m_center; }
    const PkGeVector3d& normal() const { return m_normal; }
    const PkGeVector3d& refVec() const { return m_reference; }
    double radius() const { return m_radius; }
    double startAng() const { return m_start; }
    double endAng() const { return m_end; }
    bool isClosed() const;
    PkGePoint3d pointAt(double angle) const;
    PkGePoint3d startPoint() const { return pointAt(m_start); }
    PkGePoint3d endPoint() const { return pointAt(m_end); }

    EntityType type() const override { return kCircArc; }
    std::unique_ptr<PkGeEntity3d> copy() const override { return std::make_unique<PkGeCircArc3d>(*this); }
    PkGeCircArc3d& transformBy(const PkGeMatrix3d& matrix) override; // scaled evenly
    PkGePoint3d closestPointTo(const PkGePoint3d& point) const override;

private:
    PkGePoint3d m_center;
    PkGeVector3d m_normal, m_reference;
    double m_radius, m_start, m_end;
};

class PkGePlanarEnt : public PkGeEntity3d
{
public:
    const PkGePoint3d& pointOnPlane() const { return m_origin; }
    PkGeVector3d normal() const { return m_u.crossProduct(m_v).normal(); }
    void getCoordSystem(PkGePoint3d& origin, PkGeVector3d& u, PkGeVector3d& v) const;

    double signedDistanceTo(const PkGePoint3d& point) const { return (point - m_origin).dotProduct(normal()); }
    PkGePoint3d closestPointTo(const PkGePoint3d& point) const { return point - normal() * signedDistanceTo(point); }
    bool isParallelTo(const PkGePlanarEnt& other, const PkGeTol& tol = PkGeContext::gTol) const
    {
        return normal().isParallelTo(other.normal(), tol);
    }
    bool isCoplanarTo(const PkGePlanarEnt& other, const PkGeTol& tol = PkGeContext::gTol) const
    {
        return isParallelTo(other, tol) && isOn(other.m_origin, tol);
    }

    PkGePlanarEnt& transformBy(const PkGeMatrix3d& matrix) override;
    bool isOn(const PkGePoint3d& point, const PkGeTol& tol = PkGeContext::gTol) const override;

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
    PkGePlane(const PkGePoint3d& origin, const PkGeVector3d& normal);
    PkGePlane(const PkGePoint3d& origin, const PkGeVector3d& u, const PkGeVector3d& v) : PkGePlanarEnt(origin, u, v) {}

    PkGePlane& set(const PkGePoint3d& origin, const PkGeVector3d& normal) { return *this = PkGePlane(origin, normal); }
    bool intersectWith(const PkGePlane& other, PkGeLine3d& line) const; // false for parallel planes

    EntityType type() const override { return kPlane; }
    std::unique_ptr<PkGeEntity3d> copy() const override { return std::make_unique<PkGePlane>(*this); }
};
