// Curves of plane sketches that follow other geometry.
#pragma once

#include "ky/Sketch/Geometry2.h"

// Runs beside another curve of the sketch: to its left, or with a negative distance to its right.
class KYxOffsetCurve2 : public KYxCurve2
{
    TQU_META(KYxOffsetCurve2)

public:
    KYxOffsetCurve2();

    void Define(const TQuRef<KYxCurve2>& curve, double distance);

    TQuRef<KYxCurve2> GetCurve() const { return TQuRefCast<KYxCurve2>(m_curve.Get()); }
    TQuRef<KYxPoint2> GetStartPoint() const override { return {}; } // it ends at no points of its own
    TQuRef<KYxPoint2> GetEndPoint() const override { return {}; }

    std::unique_ptr<PkGeEntity3d> GetGeometry() const override;
    std::wstring Describe() const override;
    TQuRef<KYxGeometry2> DrawCopy(const Copies& copies) const override;
    uint32_t GetFilterBit() const override { return OffsetCurves; }
    void Scale(double factor, const PkGePoint2d& center) override;

    // --- For other modules
    double GetDistance() const { return m_distance; }

private:
    TQuValue<TQuRef<KYxNode>> m_curve{this, {}, "curve"};
    TQuValue<double> m_distance{this, 0, "distance"};
};

// A spline as other geometry had it, perhaps put elsewhere.
class KYxRefSpline : public KYxCurve2
{
    TQU_META(KYxRefSpline)

public:
    KYxRefSpline();

    // The spline is turned about the sketch's origin, and then moved.
    void Define(const std::vector<PkGePoint2d>& places, const PkGeVector2d& offset = {}, double angle = 0);

    bool HasTransform() const { return m_offset.Get() != PkGePoint2d() || m_angle != 0; }
    TQuRef<KYxPoint2> GetStartPoint() const override { return {}; }
    TQuRef<KYxPoint2> GetEndPoint() const override { return {}; }

    std::unique_ptr<PkGeEntity3d> GetGeometry() const override;
    std::wstring Describe() const override;
    TQuRef<KYxGeometry2> DrawCopy(const Copies& copies) const override; // not transformed: it has been put there
    uint32_t GetFilterBit() const override { return RefSplines; }
    void Scale(double factor, const PkGePoint2d& center) override;

private:
    std::vector<PkGePoint2d> GetPlaces() const; // where the transformation puts them

    TQuValue<std::vector<PkGePoint2d>> m_places{this, {}, "places"};
    TQuValue<PkGePoint2d> m_offset{this, {}, "offset"};
    TQuValue<double> m_angle{this, 0, "angle"};
};

// Projects something of the model into a sketch. The projected curves depend on it.
class KYxProjection : public KYxNode
{
    TQU_META(KYxProjection)

public:
    std::vector<TQuRef<KYxGeometry2>> GetGeometries() const; // that it projected

    // --- For other modules
    void Define(const std::vector<TQuRef<KYxNode>>& sources) { SetDependencies(sources); }

protected:
    KYxProjection();
};

// Projects the edges at which the sketch's plane cuts bodies.
class KYxProjectCutEdges : public KYxProjection
{
    TQU_META(KYxProjectCutEdges)

public:
    KYxProjectCutEdges();
};

// Projects a closed chain of edges.
class KYxReferenceEdgeLoopId : public KYxProjection
{
    TQU_META(KYxReferenceEdgeLoopId)

public:
    KYxReferenceEdgeLoopId();
};
