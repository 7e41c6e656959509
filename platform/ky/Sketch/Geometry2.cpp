/*
 * Points hold the coordinates, and curves are drawn through shared points on which they depend. A
 * point that moves tells its dependents, and a curve passes that on to its own. For solving,
 * curves put their equations into the system through AddTo; afterwards TakeFrom brings the results
 * back into points and radii. Positions are in the plane of the sketch and are mapped into the
 * part only when geometry for it is built. An arc keeps its radius beside its points, so both have
 * to be brought along together.
 */
#include "ky/Sketch/Geometry2.h"

#include "ky/Description.h"
#include "ky/Sketch/PlanarSketch.h"
#include "ky/Sketch/SketchSystem.h"
#include "tqu/RefsOf.h"
#include "tqu/ValueImpl.h"

#include <numbers>

TQU_META_IMPL(KYxGeometry2, KYxNode)
TQU_META_IMPL(KYxPoint2, KYxGeometry2)
TQU_META_IMPL(KYxCurve2, KYxGeometry2)
TQU_META_IMPL(KYxLine2, KYxCurve2)
TQU_META_IMPL(KYxArc2, KYxCurve2)

KYxGeometry2::KYxGeometry2() = default;
KYxPoint2::KYxPoint2() = default;
KYxCurve2::KYxCurve2() = default;
KYxLine2::KYxLine2() = default;
KYxArc2::KYxArc2() = default;

TQuRef<KYxPlanarSketch> KYxGeometry2::GetPlanarSketch() const
{
    return TQuRefCast<KYxPlanarSketch>(m_sketch.Get());
}

void KYxGeometry2::Follow(const TQuRef<KYxNode>& source)
{
    // The list is read, extended and set again, so that a curve goes on depending on its points.
    std::vector<TQuRef<KYxNode>> dependencies = GetDependencies();
    dependencies.push_back(source);
    SetDependencies(dependencies);
}

void KYxGeometry2::StopFollowing()
{
    std::vector<TQuRef<KYxNode>> dependencies = GetDependencies();
    // What it is drawn through is geometry too and stays; the sources that Follow added go when
    // they are nodes of another kind.
    std::erase_if(dependencies, [](const TQuRef<KYxNode>& each) { return !TQuRefCast<KYxGeometry2>(each); });
    SetDependencies(dependencies);
    SetGeomFlag(Projected, false);
}

// --- Points ----------------------------------------------------------------------------------------------------------

PkGePoint3d KYxPoint2::GetPosition3d() const
{
    return GetPlanarSketch()->ToPart(m_position);
}

void KYxPoint2::SetPosition(const PkGePoint2d& position)
{
    // Without a change nobody is told, which spares the dependents needless updates.
    if (position == m_position.Get())
        return;
    m_position = position;
    TellDependents();
}

std::vector<TQuRef<KYxCurve2>> KYxPoint2::GetCurveUses() const
{
    return TQuRefsOf<KYxCurve2>(GetDependents());
}

std::unique_ptr<PkGeEntity3d> KYxPoint2::GetGeometry() const
{
    return std::make_unique<PkGePosition3d>(GetPosition3d());
}

std::wstring KYxPoint2::Describe() const
{
    return KYxDescription(L"point", GetName()).Add(L"at", m_position);
}

TQuRef<KYxGeometry2> KYxPoint2::DrawCopy(const Copies& copies) const
{
    return copies.target->NewPoint(GetPosition() + copies.way);
}

void KYxPoint2::Scale(double factor, const PkGePoint2d& center)
{
    // With the center at (1, 0) and a factor of 2, a point at (3, 0) goes to (5, 0).
    SetPosition(center + (GetPosition() - center) * factor);
}

void KYxPoint2::TakeFrom(kyx::SketchSystem& system)
{
    const auto [x, y] = system.Of(*this);
    SetPosition({system.GetValue(x), system.GetValue(y)});
}

// --- Curves ----------------------------------------------------------------------------------------------------------

void KYxCurve2::SetPoints(const std::vector<TQuRef<KYxPoint2>>& points)
{
    m_points = points;
    // The dependencies are the points alone here, so a source has to be followed after this, not
    // before.
    SetDependencies({points.begin(), points.end()});
}

std::unique_ptr<PkGeEntity3d> KYxLine2::GetGeometry() const
{
    return std::make_unique<PkGeLineSeg3d>(GetStartPoint()->GetPosition3d(), GetEndPoint()->GetPosition3d());
}

std::wstring KYxLine2::Describe() const
{
    return KYxDescription(L"line", GetName())
        .Add(L"from", GetStartPoint()->GetPosition())
        .Add(L"to", GetEndPoint()->GetPosition());
}

TQuRef<KYxGeometry2> KYxLine2::DrawCopy(const Copies& copies) const
{
    return copies.target->NewLine(copies.Of(GetStartPoint()), copies.Of(GetEndPoint()));
}

void KYxLine2::AddTo(kyx::SketchSystem& system) const
{
    system.KeepApart(*GetStartPoint(), *GetEndPoint());
}

void KYxArc2::Define(const TQuRef<KYxPoint2>& center, const TQuRef<KYxPoint2>& start, const TQuRef<KYxPoint2>& end)
{
    SetPoints({center, start, end});
    // Measured to the start alone: the end has to be as far from the center.
    m_radius = center->GetPosition().distanceTo(start->GetPosition());
}

std::unique_ptr<PkGeEntity3d> KYxArc2::GetGeometry() const
{
    const KYxPlanarSketch& sketch = *GetPlanarSketch();
    const PkGePoint2d center = GetCenter()->GetPosition();
    // The difference of two mapped points leaves only the direction of the sketch's x axis, from
    // which the angles count.
    const PkGeVector3d x = sketch.ToPart(PkGePoint2d{1, 0}) - sketch.ToPart(PkGePoint2d{0, 0});
    const auto angleOf = [&](const TQuRef<KYxPoint2>& point) {
        const PkGeVector2d way = point->GetPosition() - center;
        return std::atan2(way.y, way.x);
    };
    constexpr double kTurn = 2 * std::numbers::pi;
    const double start = IsCircle() ? 0 : angleOf(GetStartPoint());
    double end = IsCircle() ? kTurn : angleOf(GetEndPoint());
    // Angles come from atan2, between -pi and pi. An arc from pi/2 to -pi/2 thus ends at 3/2 pi
    // and runs counterclockwise; equal angles give a whole turn.
    if (end <= start)
        end += kTurn;
    return std::make_unique<PkGeCircArc3d>(sketch.ToPart(center), sketch.GetPlane().normal(), x, m_radius, start, end);
}

std::wstring KYxArc2::Describe() const
{
    KYxDescription description(IsCircle() ? L"circle" : L"arc", GetName());
    description.Add(L"center", GetCenter()->GetPosition()).Add(L"radius", m_radius);
    if (!IsCircle())
        description.Add(L"from", GetStartPoint()->GetPosition()).Add(L"to", GetEndPoint()->GetPosition());
    return description;
}

TQuRef<KYxGeometry2> KYxArc2::DrawCopy(const Copies& copies) const
{
    const TQuRef<KYxPoint2> center = copies.Of(GetCenter());
    return IsCircle() ? copies.target->NewCircle(center, m_radius)
                      : copies.target->NewArc(center, copies.Of(GetStartPoint()), copies.Of(GetEndPoint()));
}

void KYxArc2::Scale(double factor, const PkGePoint2d&)
{
    // The points aren't touched here: they are geometry of their own and scale themselves.
    m_radius = m_radius * factor;
    TellDependents();
}

void KYxArc2::AddTo(kyx::SketchSystem& system) const
{
    // A circle has neither end and adds no equation. For an arc, v holds the center, the end and
    // the radius: with (0, 0), (3, 4) and 4 the equation is off by 1.
    for (const TQuRef<KYxPoint2>& end : {GetStartPoint(), GetEndPoint()})
        if (end)
            system.Add({system.Of(*GetCenter()), system.Of(*end)}, system.RadiusOf(*this),
                       [](const double* v) { return std::hypot(v[2] - v[0], v[3] - v[1]) - v[4]; });
    if (!IsCircle())
        system.KeepApart(*GetStartPoint(), *GetEndPoint()); // or it would be a whole circle
}

void KYxArc2::TakeFrom(kyx::SketchSystem& system)
{
    const double radius = system.GetValue(system.RadiusOf(*this));
    // Dependents hear only of a radius that differs; moved points tell them on their own.
    if (radius == m_radius)
        return;
    m_radius = radius;
    TellDependents();
}
