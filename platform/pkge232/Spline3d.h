// A smooth curve through points. Where it is given a direction it keeps that, elsewhere it bends as little as it can.
#pragma once

#include "pkge232/Curves3d.h"

#include <optional>

class PkGeSpline3d : public PkGeCurve3d
{
public:
    struct FitPoint
    {
        PkGePoint3d point;
        // The way of the curve there. The longer, the longer the curve follows it; a length of 1 is what bends least.
        std::optional<PkGeVector3d> tangent{};
    };

    explicit PkGeSpline3d(const std::vector<FitPoint>& points); // two or more, each apart from the one before

    EntityType type() const override { return kOtherCurve; }
    std::unique_ptr<PkGeEntity3d> copy() const override { return std::make_unique<PkGeSpline3d>(*this); }
    PkGeSpline3d& transformBy(const PkGeMatrix3d& matrix) override;
    bool isClosed() const override;
    void getInterval(double& start, double& end) const override;
    PkGePoint3d evalPoint(double parameter) const override;
    PkGeVector3d evalDerivative(double parameter) const override;
    double paramOf(const PkGePoint3d& point) const override;
    std::unique_ptr<PkGeCurve3d> orthoProject(const PkGePlane& plane) const override;
    std::vector<PkGePoint3d> getSamplePoints(double deviation) const override;

    bool isPlanar(const PkGeTol& tol = PkGeContext::gTol) const; // straight ones are too

    PkGeSpline3d GetPiece(double from, double to) const; // with the same parameters

    size_t GetFitPointCount() const { return m_knots.size(); }
    double GetKnot(size_t fitPoint) const { return m_knots[fitPoint].parameter; }

private:
    struct Knot
    {
        double parameter = 0;
        PkGePoint3d point;
        PkGeVector3d derivative;
    };

    size_t FindSpan(double parameter) const;
    void FindFreeDerivatives(const std::vector<FitPoint>& points);

    std::vector<Knot> m_knots;
};
