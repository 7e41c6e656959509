/*
 * Keeps an ellipse or an arc of one as a centre point, two end points for an arc, and two half
 * axes. The number of points tells the two apart. Angles and the solver's condition share one
 * conversion into the half axes, where the ellipse is a circle of radius 1. For the solver the
 * points are variables, while the half axes are constants.
 */
#include "ky/Sketch/EllipticArc2.h"

#include "ky/Description.h"
#include "ky/Sketch/PlanarSketch.h"
#include "ky/Sketch/SketchSystem.h"
#include "tqu/ValueImpl.h"

#include <numbers>

TQU_META_IMPL(KYxEllipticArc2, KYxCurve2)

KYxEllipticArc2::KYxEllipticArc2() = default;

void KYxEllipticArc2::Define(const TQuRef<KYxPoint2>& center, const PkGeVector2d& halfAxis, double otherHalfAxis,
                             const TQuRef<KYxPoint2>& start, const TQuRef<KYxPoint2>& end)
{
    m_halfAxis = PkGePoint2d{halfAxis.x, halfAxis.y};
    m_otherHalfAxis = otherHalfAxis;
    // With just one end given it still becomes a whole ellipse.
    SetPoints(start && end ? std::vector{center, start, end} : std::vector{center});
}

namespace {
// Where the point is, in the half axes.
PkGePoint2d InHalfAxes(const PkGeVector2d& way, const PkGePoint2d& axis, double other)
{
    const double length = std::hypot(axis.x, axis.y);
    // With the half axes (2, 0) and 1, the way (1, 0.866) gives (0.5, 0.866). Neither half axis
    // may be zero.
    return {(way.x * axis.x + way.y * axis.y) / (length * length), (way.y * axis.x - way.x * axis.y) / length / other};
}
} // namespace

double KYxEllipticArc2::GetAngle(const PkGePoint2d& point) const
{
    const PkGePoint2d place = InHalfAxes(point - GetCenter()->GetPosition(), m_halfAxis, m_otherHalfAxis);
    // This isn't the direction seen from the centre: the way (1, 0.866) in the example above gives
    // 60 degrees, though it points at about 41.
    return std::atan2(place.y, place.x);
}

std::unique_ptr<PkGeEntity3d> KYxEllipticArc2::GetGeometry() const
{
    const PkGeMatrix3d toPart = GetPlanarSketch()->GetTransform();
    const PkGePoint2d axis = m_halfAxis;
    const double ratio = m_otherHalfAxis / std::hypot(axis.x, axis.y);
    constexpr double kTurn = 2 * std::numbers::pi;
    const double start = IsEllipse() ? 0 : GetAngle(GetStartPoint()->GetPosition());
    double end = IsEllipse() ? kTurn : GetAngle(GetEndPoint()->GetPosition());
    // Keeps the arc counterclockwise: 170 to -170 degrees becomes 170 to 190. Equal angles give a
    // whole turn.
    if (end <= start)
        end += kTurn;
    // The second axis is the first turned left and stretched: (3, 4) with 10 as the other half
    // axis has the ratio 2 and gives (-8, 6).
    return std::make_unique<PkGeEllipArc3d>(GetCenter()->GetPosition3d(), toPart * PkGeVector3d{axis.x, axis.y, 0},
                                            toPart * PkGeVector3d{-axis.y * ratio, axis.x * ratio, 0}, start, end);
}

TQuRef<KYxGeometry2> KYxEllipticArc2::DrawCopy(const Copies& copies) const
{
    const auto copy = copies.target->NewGeometry<KYxEllipticArc2>(L"Ellipse");
    copy->Define(copies.Of(GetCenter()), {m_halfAxis->x, m_halfAxis->y}, m_otherHalfAxis, copies.Of(GetStartPoint()),
                 copies.Of(GetEndPoint()));
    return copy;
}

void KYxEllipticArc2::Scale(double factor, const PkGePoint2d&)
{
    m_halfAxis = PkGePoint2d{m_halfAxis->x * factor, m_halfAxis->y * factor};
    m_otherHalfAxis = m_otherHalfAxis * factor;
    TellDependents();
}

std::wstring KYxEllipticArc2::Describe() const
{
    KYxDescription description(IsEllipse() ? L"ellipse" : L"elliptic arc", GetName());
    description.Add(L"center", GetCenter()->GetPosition())
        .Add(L"half axis", m_halfAxis)
        .Add(L"other half axis", m_otherHalfAxis);
    if (!IsEllipse())
        description.Add(L"from", GetStartPoint()->GetPosition()).Add(L"to", GetEndPoint()->GetPosition());
    return description;
}

void KYxEllipticArc2::AddTo(kyx::SketchSystem& system) const
{
    for (const TQuRef<KYxPoint2>& end : {GetStartPoint(), GetEndPoint()})
        if (end)
            system.Add({system.Of(*GetCenter()), system.Of(*end)},
                       [axis = m_halfAxis.Get(), other = m_otherHalfAxis.Get()](const double* v) {
                           const PkGePoint2d place = InHalfAxes({v[2] - v[0], v[3] - v[1]}, axis, other);
                           // Zero on the ellipse; the factor makes it a length rather than a
                           // ratio.
                           return (std::hypot(place.x, place.y) - 1) * other;
                       });
    if (!IsEllipse())
        system.KeepApart(*GetStartPoint(), *GetEndPoint());
}
