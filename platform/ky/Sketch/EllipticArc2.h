// Ellipses of plane sketches.
#pragma once

#include "ky/Sketch/Geometry2.h"

// An ellipse, or an arc of one that goes counterclockwise from its start to its end. It keeps its half axes.
class KYxEllipticArc2 : public KYxCurve2
{
    TQU_META(KYxEllipticArc2)

public:
    KYxEllipticArc2();

    // Without ends a whole ellipse. The other half axis is at a right angle to the first.
    void Define(const TQuRef<KYxPoint2>& center, const PkGeVector2d& halfAxis, double otherHalfAxis,
                const TQuRef<KYxPoint2>& start = {}, const TQuRef<KYxPoint2>& end = {});

    TQuRef<KYxPoint2> GetCenter() const { return GetPoints()[0]; }
    TQuRef<KYxPoint2> GetStartPoint() const override { return IsEllipse() ? nullptr : GetPoints()[1]; }
    TQuRef<KYxPoint2> GetEndPoint() const override { return IsEllipse() ? nullptr : GetPoints()[2]; }
    double GetRadius() const
    {
        return std::max(std::hypot(m_halfAxis->x, m_halfAxis->y), m_otherHalfAxis.Get());
    } // around it
    bool IsEllipse() const { return GetPoints().size() == 1; }
    EGeometryType GetGeometryType() const override { return EllipticArc; }

    std::unique_ptr<PkGeEntity3d> GetGeometry() const override;
    std::wstring Describe() const override;
    TQuRef<KYxGeometry2> DrawCopy(const Copies& copies) const override;
    uint32_t GetFilterBit() const override { return EllipticArcs; }
    void Scale(double factor, const PkGePoint2d& center) override;
    void AddTo(kyx::SketchSystem& system) const override;

protected:
    size_t CountNeededPoints() const override { return IsEllipse() ? 1 : 3; }

private:
    double GetAngle(const PkGePoint2d& point) const; // of the ellipse's parameter

    TQuValue<PkGePoint2d> m_halfAxis{this, {1, 0}, "halfAxis"}; // from the centre
    TQuValue<double> m_otherHalfAxis{this, 1, "otherHalfAxis"};
};
