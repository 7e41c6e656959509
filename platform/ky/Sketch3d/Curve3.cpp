/*
 * Builds the geometry, descriptions and copies of circles, arcs and ellipses from their shared
 * points, and ties circles and arcs to the sketch solver. The number of points tells a circle from
 * an arc: one point is a closed circle with stored radius and normal, while an arc has center,
 * start and end, from which both are derived. AddTo gives the solver what must hold, and TakeFrom
 * brings a solved radius back.
 */
#include "ky/Sketch3d/Curve3.h"

#include "ky/Description.h"
#include "ky/Sketch/SketchSystem.h"
#include "ky/Sketch3d/Sketch3d.h"
#include "tqu/ValueImpl.h"

#include <numbers>

TQU_META_IMPL(KYxCurve3, KYxGeometry3)
TQU_META_IMPL(KYxCircle3, KYxCurve3)
TQU_META_IMPL(KYxEllipse3, KYxCurve3)

KYxCurve3::KYxCurve3() = default;
KYxCircle3::KYxCircle3() = default;
KYxEllipse3::KYxEllipse3() = default;

std::unique_ptr<PkGeCurve3d> KYxCurve3::GetCurve() const
{
    // The cast yields null for geometry that is no curve, which this pointer then still owns and
    // deletes; release comes only after a successful cast, so there is one owner.
    std::unique_ptr<PkGeEntity3d> geometry = GetGeometry();
    auto* curve = dynamic_cast<PkGeCurve3d*>(geometry.get());
    if (curve)
        geometry.release();
    return std::unique_ptr<PkGeCurve3d>(curve);
}

void KYxCurve3::SetPoints(const std::vector<TQuRef<KYxPoint3>>& points)
{
    m_points = points;
    SetDependencies({points.begin(), points.end()});
}

double KYxCircle3::GetRadius() const
{
    return IsClosed() ? m_radius.Get() : GetCenter()->GetPoint().distanceTo(GetStartPoint()->GetPoint());
}

PkGeVector3d KYxCircle3::GetNormal() const
{
    if (IsClosed())
        return m_normal;
    // The order of the factors sets the direction: from the center, a start along X and an end
    // along Y give +Z, and swapping them gives -Z.
    const PkGePoint3d center = GetCenter()->GetPoint();
    return (GetStartPoint()->GetPoint() - center).crossProduct(GetEndPoint()->GetPoint() - center).normal();
}

std::unique_ptr<PkGeEntity3d> KYxCircle3::GetGeometry() const
{
    const PkGePoint3d center = GetCenter()->GetPoint();
    if (IsClosed())
        return std::make_unique<PkGeCircArc3d>(center, m_normal, m_radius);
    const PkGeVector3d start = GetStartPoint()->GetPoint() - center, end = GetEndPoint()->GetPoint() - center;
    // The length of the cross product is never negative, so the angle lies between 0 and pi. Arms
    // (2,0,0) and (0,2,0) give atan2(4, 0), a quarter turn.
    const double angle = std::atan2(start.crossProduct(end).length(), start.dotProduct(end));
    return std::make_unique<PkGeCircArc3d>(center, GetNormal(), start.normal(), start.length(), 0, angle);
}

std::wstring KYxCircle3::Describe() const
{
    KYxDescription description(IsClosed() ? L"circle" : L"arc", GetName());
    description.Add(L"center", GetCenter()->GetPoint()).Add(L"radius", GetRadius());
    if (IsClosed())
        return description.Add(L"normal", m_normal);
    return description.Add(L"from", GetStartPoint()->GetPoint()).Add(L"to", GetEndPoint()->GetPoint());
}

TQuRef<KYxGeometry3> KYxCircle3::DrawCopy(const Copies& copies) const
{
    const TQuRef<KYxPoint3> center = copies.Of(GetCenter());
    return IsClosed() ? copies.target->NewCircle(center, m_normal, m_radius)
                      : copies.target->NewArc(center, copies.Of(GetStartPoint()), copies.Of(GetEndPoint()));
}

void KYxCircle3::AddTo(kyx::SketchSystem& system) const
{
    if (IsClosed())
        return;
    std::vector<kyx::SketchSystem::Variable> variables;
    for (const TQuRef<KYxPoint3>& point : GetPoints())
        for (const auto variable : system.Of(*point))
            variables.push_back(variable);
    // The equation reads v by position: center, start, end, three coordinates each, in the order
    // of GetPoints. It is zero when both ends are equally far from the center; distances 3 and 5
    // give -2.
    system.AddEquation(variables, [](const double* v) {
        const PkGePoint3d center(v[0], v[1], v[2]);
        return center.distanceTo({v[3], v[4], v[5]}) - center.distanceTo({v[6], v[7], v[8]});
    });
}

void KYxCircle3::TakeFrom(kyx::SketchSystem& system)
{
    if (!IsClosed())
        return;
    const double radius = system.GetValue(system.RadiusOf(*this));
    // An unchanged radius returns here, so dependents aren't told for nothing.
    if (radius == m_radius)
        return;
    m_radius = radius;
    TellDependents();
}

std::unique_ptr<PkGeEntity3d> KYxEllipse3::GetGeometry() const
{
    return std::make_unique<PkGeEllipArc3d>(GetCenter()->GetPoint(), m_first, m_second, 0, 2 * std::numbers::pi);
}

std::wstring KYxEllipse3::Describe() const
{
    return KYxDescription(L"ellipse", GetName())
        .Add(L"center", GetCenter()->GetPoint())
        .Add(L"first", m_first)
        .Add(L"second", m_second);
}

TQuRef<KYxGeometry3> KYxEllipse3::DrawCopy(const Copies& copies) const
{
    return copies.target->NewEllipse(copies.Of(GetCenter()), m_first, m_second);
}
