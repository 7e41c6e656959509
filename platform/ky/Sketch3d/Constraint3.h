// What holds between the geometry of a space sketch, and its dimensions.
#pragma once

#include "ky/Sketch/ConstraintBase.h"
#include "ky/Sketch3d/Spline3.h"

struct KYxConstraint3Type
{
    enum Constraint3Type : uint32_t // files hold the numbers
    {
        Parallel = 0, // two lines
        PointOnPoint = 1,
        Perpendicular = 2, // two lines
        Collinear = 3,
        Tangent = 4, // a line and a circle or arc
        Equal = 5,   // in length or radius
        Fixed = 8,   // a point, or all that a curve is drawn through
        ParallelToX = 10,
        ParallelToY = 13,
        ParallelToZ = 26,
        PointOnCurve = 18,
        MidPoint = 19, // a point and a line
        Helix = 20,    // a reference spline that winds

        Distance = 101, // two points; a point and a line; two lines; the length of a line
        Angle = 102,    // two lines
        Radius = 103,
        SplineLength = 104,
        Bend = 105, // an arc, and the two lines that it rounds where they meet
    };
    friend constexpr Constraint3Type TQuLast(Constraint3Type) { return Bend; }
};

class KYxConstraint3 : public kyx::ConstraintBase<KYxGeometry3, KYxConstraint3Type::Constraint3Type>,
                       public KYxConstraint3Type
{
    TQU_META(KYxConstraint3)

public:
    enum EModelState : uint32_t
    {
        OfObject = 0x1000,     // made for another object
        GlyphShown = 0x200000, // a passing state
    };

    // Null when there is no constraint of this type between such geometry.
    static TQuRef<KYxConstraint3> Create(KYxSketch3d& sketch, Constraint3Type type,
                                         const std::vector<TQuRef<KYxGeometry3>>& geometries);
    // Of the class that such constraints have, and not bound yet.
    static TQuRef<KYxConstraint3> New(KYxFragment& fragment, Constraint3Type type);

    TQuRef<KYxSketch3d> GetSketch3d() const;

    virtual std::wstring Describe() const;
    virtual void AddTo(kyx::SketchSystem& system) const;

    KYxConstraint3(); // made by Create

protected:
    bool IsWhole() const override;
    void OnDependencyChanged() override;
    uint32_t GetPassingFlags() const override { return GlyphShown; }
};

class KYxCoincident3 : public KYxConstraint3
{
    TQU_META(KYxCoincident3)

public:
    KYxCoincident3();
};

class KYxMidPoint3 : public KYxConstraint3
{
    TQU_META(KYxMidPoint3)

public:
    KYxMidPoint3();
};

class KYxHelixConstraint3 : public KYxConstraint3
{
    TQU_META(KYxHelixConstraint3)

public:
    KYxHelixConstraint3();
};

class KYxDimensionConstraint3 : public kyx::DimensionBase<KYxConstraint3, PkGePoint3d> // the text is placed in the part
{
    TQU_META(KYxDimensionConstraint3)

public:
    void AddTo(kyx::SketchSystem& system) const override;

protected:
    KYxDimensionConstraint3();

    kyx::Measurement Find(kyx::SketchSystem& system) const override;
    bool IsAngle() const override { return GetType() == Angle; }
};

// The kinds of dimensions differ only in what they measure, which their type tells.
class KYxDistanceDimension3 : public KYxDimensionConstraint3
{
    TQU_META(KYxDistanceDimension3)

public:
    KYxDistanceDimension3();
};

class KYxAngleDimension3 : public KYxDimensionConstraint3
{
    TQU_META(KYxAngleDimension3)

public:
    KYxAngleDimension3();
};

class KYxRadiusDimension3 : public KYxDimensionConstraint3
{
    TQU_META(KYxRadiusDimension3)

public:
    KYxRadiusDimension3();
};

class KYxSplineLengthDimension3 : public KYxDimensionConstraint3
{
    TQU_META(KYxSplineLengthDimension3)

public:
    KYxSplineLengthDimension3();
};

// The radius of an arc that rounds the corner of two lines, and keeps it round.
class KYxBendConstraint : public KYxDimensionConstraint3
{
    TQU_META(KYxBendConstraint)

public:
    KYxBendConstraint();

    TQuRef<KYxCircle3> GetArc() const { return TQuRefCast<KYxCircle3>(GetGeometries().front()); }
    const KYxLine3& GetLine(size_t index) const // the first, where the arc starts, or the second
    {
        return static_cast<const KYxLine3&>(*GetGeometries()[index + 1]);
    }
    TQuRef<KYxPoint3> GetCorner() const;                    // that the lines share
    TQuRef<KYxPoint3> GetEndOn(const KYxLine3& line) const; // of the arc
    void AddTo(kyx::SketchSystem& system) const override;

protected:
    bool IsWhole() const override
    {
        return KYxDimensionConstraint3::IsWhole() && GetType() == Bend && !GetArc()->IsClosed();
    }

private:
    void StayOn(const KYxLine3& line, kyx::SketchSystem& system) const;
};
