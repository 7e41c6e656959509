// What holds between the geometry of a plane sketch, and its dimensions.
#pragma once

#include "ky/Sketch/ConstraintBase.h"
#include "ky/Sketch/Geometry2.h"

struct KYxConstraint2Type
{
    enum Constraint2Type : uint32_t // files hold the numbers
    {
        Horizontal = 1, // a line, or two points
        Vertical = 2,
        Parallel = 3, // two lines
        Perpendicular = 4,
        Collinear = 5,
        Concentric = 6, // two circles or arcs
        Equal = 7,      // in length or radius
        Tangent = 8,    // a line or an arc, and an arc
        Symmetric = 9,  // two points, about a line
        Fixed = 10,     // a point, or all that a curve is drawn through
        MidPoint = 11,  // a point and a line
        PointOnCurve = 17,
        PointOnPoint = 25,

        Distance = 101, // two points; a point and a line; two lines; the length of a line
        HorizontalDistance = 102,
        VerticalDistance = 103,
        Radius = 104,
        Diameter = 105,
        Angle = 106,         // two lines
        AngleOfPoints = 107, // three points, the corner in the middle

        TextAtPoint = 201, // made with the text, picture or pattern to which they belong
        PictureFrame = 202,
        PatternStep = 203,
    };
    friend constexpr Constraint2Type TQuLast(Constraint2Type) { return PatternStep; }
};

class KYxConstraint2 : public kyx::ConstraintBase<KYxGeometry2, KYxConstraint2Type::Constraint2Type>,
                       public KYxConstraint2Type
{
    TQU_META(KYxConstraint2)

public:
    // Null when there is no constraint of this type between such geometry.
    static TQuRef<KYxConstraint2> Create(KYxPlanarSketch& sketch, Constraint2Type type,
                                         const std::vector<TQuRef<KYxGeometry2>>& geometries);

    // Of the class that such constraints have, and not bound yet. Null for those of texts, pictures and patterns.
    static TQuRef<KYxConstraint2> New(KYxFragment& fragment, Constraint2Type type);

    enum EModelState : uint32_t
    {
        OfObject = 0x1000,      // made for another object
        GlyphShown = 0x1000000, // a passing state
    };

    TQuRef<KYxPlanarSketch> GetPlanarSketch() const;

    virtual std::wstring Describe() const;
    virtual void AddTo(kyx::SketchSystem& system) const;

    KYxConstraint2(); // made by Create

protected:
    bool IsWhole() const override;
    void OnDependencyChanged() override;
    uint32_t GetPassingFlags() const override { return GlyphShown; }
};

class KYxCoincident2 : public KYxConstraint2
{
    TQU_META(KYxCoincident2)

public:
    KYxCoincident2();
};

class KYxMidPoint2 : public KYxConstraint2
{
    TQU_META(KYxMidPoint2)

public:
    KYxMidPoint2();
};

class KYxDimensionConstraint2 : public kyx::DimensionBase<KYxConstraint2, PkGePoint2d>
{
    TQU_META(KYxDimensionConstraint2)

public:
    void AddTo(kyx::SketchSystem& system) const override;

protected:
    KYxDimensionConstraint2();

    kyx::Measurement Find(kyx::SketchSystem& system) const override;
    bool IsAngle() const override { return GetType() == Angle || GetType() == AngleOfPoints; }
};

// The kinds of dimensions differ only in what they measure, which their type tells.
class KYxDistanceDimension2 : public KYxDimensionConstraint2
{
    TQU_META(KYxDistanceDimension2)

public:
    KYxDistanceDimension2();
};

class KYxDirectedDistance2 : public KYxDimensionConstraint2 // along one axis of the sketch
{
    TQU_META(KYxDirectedDistance2)

public:
    KYxDirectedDistance2();
};

class KYxRadius2 : public KYxDimensionConstraint2
{
    TQU_META(KYxRadius2)

public:
    KYxRadius2();
};

class KYxDiameter2 : public KYxDimensionConstraint2
{
    TQU_META(KYxDiameter2)

public:
    KYxDiameter2();
};

class KYxAngle2 : public KYxDimensionConstraint2 // of two lines
{
    TQU_META(KYxAngle2)

public:
    KYxAngle2();
};

class KYxAngle3Points2 : public KYxDimensionConstraint2
{
    TQU_META(KYxAngle3Points2)

public:
    KYxAngle3Points2();
};
