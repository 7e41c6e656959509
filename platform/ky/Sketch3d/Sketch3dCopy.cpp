#include "ky/Sketch3d/Sketch3dCopy.h"

#include "ky/Sketch/ConstraintCopy.h"
#include "ky/Sketch/LineProperties.h"

#include <algorithm>
#include <numbers>

namespace kyx {

Sketch3dCopy::Sketch3dCopy(const TQuRef<KYxSketch3d>& source, const std::vector<TQuRef<KYxGeometry3>>& geometries)
    : m_source(source), m_constraints(source->GetConstraints())
{
    for (const TQuRef<KYxGeometry3>& geometry : geometries)
        Visit(geometry);
}

// Handles, and splines that keep their course, draw points of their own: they come before these.
void Sketch3dCopy::Visit(const TQuRef<KYxGeometry3>& geometry)
{
    if (!geometry || geometry->GetSketch3d() != m_source || !m_known.insert(geometry).second)
        return;
    const auto handle = TQuRefCast<KYxHandle3>(geometry);
    if (handle) {
        Visit(handle->GetOwnerSpline());
        Visit(handle->GetTangentPoint());
    }
    const auto curve = TQuRefCast<KYxCurve3>(geometry);
    if (curve && !handle && !TQuRefCast<KYxRefSpline3>(geometry))
        for (const TQuRef<KYxPoint3>& point : curve->GetPoints())
            Visit(point);
    m_geometries.push_back(geometry);
    for (const TQuRef<KYxGeometry3>& owned : geometry->GetOwned())
        Visit(owned);
}

TQuRef<KYxGeometry3> Sketch3dCopy::CopyOf(const TQuRef<KYxGeometry3>& original) const
{
    const auto found = m_copies.find(original);
    return found == m_copies.end() ? nullptr : found->second;
}

JAxResult Sketch3dCopy::Draw(KYxSketch3d& target, const PkGeVector3d& way)
{
    const auto drawsPoints = [](const TQuRef<KYxGeometry3>& each) {
        return TQuRefCast<KYxHandle3>(each) || TQuRefCast<KYxRefSpline3>(each);
    };
    // Those points may be in the list before the curves that draw them.
    std::set<TQuRef<KYxGeometry3>> drawnByCurves;
    for (const TQuRef<KYxGeometry3>& geometry : m_geometries)
        if (drawsPoints(geometry)) {
            const auto curve = TQuRefCast<KYxCurve3>(geometry);
            drawnByCurves.insert(curve->GetStartPoint());
            drawnByCurves.insert(curve->GetEndPoint());
        }
    for (const bool areEnds : {false, true}) // curves that share such a point follow when it is there
        for (const TQuRef<KYxGeometry3>& geometry : m_geometries) {
            if (m_copies.contains(geometry) || (!areEnds && drawnByCurves.contains(geometry)))
                continue;
            const TQuRef<KYxGeometry3> copy = DrawGeometry(target, geometry, way);
            if (!copy)
                continue;
            copy->SetGeomFlag(KYxGeometry3::Construction, geometry->IsGeomFlagOn(KYxGeometry3::Construction));
            KYxLineProperties::Copy(*geometry, *copy, m_translator);
            m_copies[geometry] = copy;
        }
    for (const TQuRef<KYxConstraint3>& constraint : m_constraints)
        if (JAxResult error = Bind(target, *constraint, way); error.IsError())
            return error;
    return {};
}

// Empty while something that it is drawn through isn't there yet.
TQuRef<KYxGeometry3> Sketch3dCopy::DrawGeometry(KYxSketch3d& target, const TQuRef<KYxGeometry3>& geometry,
                                                const PkGeVector3d& way)
{
    if (const auto point = TQuRefCast<KYxPoint3>(geometry))
        return target.NewPoint(point->GetPoint() + way);
    const auto takeEnds = [&](const KYxCurve3& original, const KYxCurve3& copy) {
        m_copies[original.GetStartPoint()] = copy.GetStartPoint();
        m_copies[original.GetEndPoint()] = copy.GetEndPoint();
    };
    if (const auto handle = TQuRefCast<KYxHandle3>(geometry)) {
        const auto spline = TQuRefCast<KYxSpline3>(CopyOf(handle->GetOwnerSpline()));
        const auto fitPoint = TQuRefCast<KYxPoint3>(CopyOf(handle->GetTangentPoint()));
        if (!spline || !fitPoint)
            return {};
        const auto copy = target.NewHandle(spline, fitPoint, handle->GetStartPoint()->GetPoint() + way);
        takeEnds(*handle, *copy);
        return copy;
    }
    const auto curve = TQuRefCast<KYxCurve3>(geometry);
    const std::unique_ptr<PkGeEntity3d> entity = curve ? curve->GetGeometry() : nullptr;
    if (!entity)
        return {};
    if (TQuRefCast<KYxRefSpline3>(curve)) {
        std::vector<PkGePoint3d> course;
        const auto& spline = static_cast<const PkGeSpline3d&>(*entity);
        for (size_t i = 0; i < spline.GetFitPointCount(); ++i)
            course.push_back(spline.evalPoint(spline.GetKnot(i)) + way);
        const auto copy = target.NewRefSpline(course);
        takeEnds(*curve, *copy);
        return copy;
    }
    std::vector<TQuRef<KYxPoint3>> points;
    for (const TQuRef<KYxPoint3>& point : curve->GetPoints())
        points.push_back(TQuRefCast<KYxPoint3>(CopyOf(point)));
    if (std::ranges::count(points, nullptr))
        return {};
    if (TQuRefCast<KYxLine3>(curve))
        return target.NewLine(points[0], points[1]);
    if (const auto circle = TQuRefCast<KYxCircle3>(curve))
        return circle->IsClosed() ? target.NewCircle(points[0], circle->GetNormal(), circle->GetRadius())
                                  : target.NewArc(points[0], points[1], points[2]);
    if (TQuRefCast<KYxSpline3>(curve))
        return target.NewSpline(points);
    if (const auto* ellipse = dynamic_cast<const PkGeEllipArc3d*>(entity.get()))
        return target.NewEllipse(points[0], ellipse->evalPoint(0) - ellipse->center(),
                                 ellipse->evalPoint(std::numbers::pi / 2) - ellipse->center());
    return {};
}

// --- What holds between the copies -----------------------------------------------------------------------------------

JAxResult Sketch3dCopy::Bind(KYxSketch3d& target, const KYxConstraint3& constraint, const PkGeVector3d& way)
{
    return CopyConstraint<KYxDimensionConstraint3, KYxConstraint3, KYxCoincident3, KYxMidPoint3, KYxHelixConstraint3,
                          KYxDistanceDimension3, KYxAngleDimension3, KYxRadiusDimension3, KYxSplineLengthDimension3,
                          KYxBendConstraint>(
        target, constraint, [this](const TQuRef<KYxGeometry3>& each) { return CopyOf(each); }, way);
}

} // namespace kyx
