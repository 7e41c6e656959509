// What holds between the geometry of a space sketch, and its dimensions.
#pragma once

#include "WyKernel/Real.h"
#include "ky/Spline3.h"

class KYxConstraint3 : public KYxNode
{
    TQU_META(KYxConstraint3)

public:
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
        Helix = 20,    // a spline without points

        Distance = 101, // two points; a point and a line; the length of a line
        Angle = 102,    // two lines
        Radius = 103,
        SplineLength = 104,
        Bend = 105, // an arc between two lines that it rounds
    };

    enum EModelState : uint32_t
    {
        OfObject = 0x1000,    // made for another object
        GlyphShown = 0x200000, // a passing state
    };

    // Null when there is no constraint of this type between such geometry.
    static TQuRef<KYxConstraint3> Create(KYxSketch3d& sketch, Constraint3Type type,
                                         const std::vector<TQuRef<KYxGeometry3>>& geometries);

    Constraint3Type GetType() const { return m_type; }
    TQuRef<KYxSketch3d> GetSketch3d() const;
    const std::vector<TQuRef<KYxGeometry3>>& GetGeometries() const { return m_geometries; }
    bool IsIntact() const; // none of the geometry has been deleted

    virtual std::wstring Describe() const;
    virtual void AddTo(kyx::SketchSystem& system) const;

    KYxConstraint3(); // made by Create

protected:
    void OnDependencyChanged() override;
    uint32_t GetPassingFlags() const override { return GlyphShown; }

private:
    friend class KYxSketch3d;

    TQuValue<TQuRef<KYxFeature>> m_sketch{this, {}, "sketch"};
    TQuValue<Constraint3Type> m_type{this, Fixed, "type"};
    TQuValue<std::vector<TQuRef<KYxGeometry3>>> m_geometries{this, {}, "geometries"};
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

// Has a parameter. It drives the sketch, or only tells what it measures there: a reference.
class KYxDimensionConstraint3 : public KYxConstraint3
{
    TQU_META(KYxDimensionConstraint3)

public:
    const TQuRef<KYxReal>& GetParameter() const { return m_parameter; }
    bool IsReference() const { return m_isReference; }
    double Measure() const; // what it is in the sketch now

    const PkGePoint3d& GetTextPoint() const { return m_textPoint; } // in the part
    void SetTextPoint(const PkGePoint3d& point) { m_textPoint = point; }

    std::wstring Describe() const override;
    void AddTo(kyx::SketchSystem& system) const override;

protected:
    KYxDimensionConstraint3();

private:
    friend class KYxSketch3d;

    // An empty text takes what is measured, as the document writes it.
    JAxResult MakeParameter(std::wstring_view text, bool isReference);
    void UpdateReference();

    TQuValue<TQuRef<KYxReal>> m_parameter{this, {}, "parameter"};
    TQuValue<bool> m_isReference{this, false, "isReference"};
    TQuValue<PkGePoint3d> m_textPoint{this, {}, "textPoint"};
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

    TQuRef<KYxSpline3> GetSpline() const { return TQuRefCast<KYxSpline3>(GetGeometries().front()); }
};

class KYxBendConstraint : public KYxDimensionConstraint3
{
    TQU_META(KYxBendConstraint)

public:
    KYxBendConstraint();

    TQuRef<KYxCircle3> GetArc() const { return TQuRefCast<KYxCircle3>(GetGeometries().front()); }
};
