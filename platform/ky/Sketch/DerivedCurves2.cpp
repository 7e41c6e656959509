/*
 * Computes curves that follow other geometry. An offset curve is derived anew from its source
 * whenever its geometry is asked for, while a reference spline keeps its own places and applies a
 * turn and a move when they are read. A projection keeps no list of its curves but finds them
 * among its dependents. Scaling ends with TellDependents, so that whatever builds on the curve
 * hears of it.
 */
#include "ky/Sketch/DerivedCurves2.h"

#include "ky/Description.h"
#include "ky/Sketch/PlanarSketch.h"
#include "pkge232/Spline3d.h"
#include "tqu/RefsOf.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxOffsetCurve2, KYxCurve2)
TQU_META_IMPL(KYxRefSpline, KYxCurve2)
TQU_META_IMPL(KYxProjection, KYxNode)
TQU_META_IMPL(KYxProjectCutEdges, KYxProjection)
TQU_META_IMPL(KYxReferenceEdgeLoopId, KYxProjection)

KYxOffsetCurve2::KYxOffsetCurve2() = default;
KYxRefSpline::KYxRefSpline() = default;
KYxProjection::KYxProjection() = default;
KYxProjectCutEdges::KYxProjectCutEdges() = default;
KYxReferenceEdgeLoopId::KYxReferenceEdgeLoopId() = default;

void KYxOffsetCurve2::Define(const TQuRef<KYxCurve2>& curve, double distance)
{
    m_curve = TQuRef<KYxNode>(curve);
    m_distance = distance;
    SetDependencies({curve});
}

std::unique_ptr<PkGeEntity3d> KYxOffsetCurve2::GetGeometry() const
{
    const std::unique_ptr<PkGeEntity3d> entity = GetCurve()->GetGeometry();
    const auto& curve = static_cast<const PkGeCurve3d&>(*entity);
    const PkGeVector3d up = GetPlanarSketch()->GetPlane().normal();
    const auto beside = [&](double parameter) {
        // Up crossed with the direction of travel points left, so a positive distance goes left.
        return curve.evalPoint(parameter) +
               up.crossProduct(curve.evalDerivative(parameter)).normal() * m_distance.Get();
    };
    double start = 0, end = 0;
    curve.getInterval(start, end);
    if (entity->isKindOf(PkGeEntity3d::kLineSeg))
        return std::make_unique<PkGeLineSeg3d>(beside(start), beside(end));
    // On an arc that runs counterclockwise about the plane's normal, left is towards the centre:
    // radius 5 becomes 3 at distance 2, and 7 at distance -2. Once the distance reaches the radius
    // no arc is left, and the spline below is used.
    if (const auto* arc = dynamic_cast<const PkGeCircArc3d*>(entity.get()))
        if (arc->radius() > m_distance)
            return std::make_unique<PkGeCircArc3d>(arc->center(), arc->normal(), arc->refVec(),
                                                   arc->radius() - m_distance, start, end);
    // The offset of other curves is in general not of their kind, so 33 fitted points approximate
    // it.
    constexpr int kSpans = 32;
    std::vector<PkGeSpline3d::FitPoint> points;
    for (int i = 0; i <= kSpans; ++i)
        points.push_back({beside(start + (end - start) * i / kSpans)});
    return std::make_unique<PkGeSpline3d>(points);
}

std::wstring KYxOffsetCurve2::Describe() const
{
    return KYxDescription(L"offset curve", GetName())
        .AddText(L"of", GetCurve()->GetName())
        .Add(L"distance", m_distance);
}

TQuRef<KYxGeometry2> KYxOffsetCurve2::DrawCopy(const Copies& copies) const
{
    const auto copy = copies.target->NewGeometry<KYxOffsetCurve2>(L"Offset");
    copy->Define(copies.Of(GetCurve()), m_distance);
    return copy;
}

void KYxOffsetCurve2::Scale(double factor, const PkGePoint2d&)
{
    // A distance has no position, so the centre doesn't matter.
    m_distance = m_distance * factor;
    TellDependents();
}

void KYxRefSpline::Define(const std::vector<PkGePoint2d>& places, const PkGeVector2d& offset, double angle)
{
    m_places = places;
    m_offset = PkGePoint2d{offset.x, offset.y};
    m_angle = angle;
}

std::vector<PkGePoint2d> KYxRefSpline::GetPlaces() const
{
    const double sine = std::sin(m_angle), cosine = std::cos(m_angle);
    std::vector<PkGePoint2d> places;
    // Turned about the origin first, then moved: (1, 0) with a quarter turn and the offset (3, 0)
    // lands at (3, 1).
    for (const PkGePoint2d& place : m_places.Get())
        places.push_back(m_offset.Get() +
                         PkGeVector2d{place.x * cosine - place.y * sine, place.x * sine + place.y * cosine});
    return places;
}

std::unique_ptr<PkGeEntity3d> KYxRefSpline::GetGeometry() const
{
    std::vector<PkGeSpline3d::FitPoint> points;
    for (const PkGePoint2d& place : GetPlaces())
        points.push_back({GetPlanarSketch()->ToPart(place)});
    return std::make_unique<PkGeSpline3d>(points);
}

TQuRef<KYxGeometry2> KYxRefSpline::DrawCopy(const Copies& copies) const
{
    std::vector<PkGePoint2d> places = GetPlaces();
    for (PkGePoint2d& place : places)
        place = place + copies.way;
    const auto copy = copies.target->NewGeometry<KYxRefSpline>(L"Spline");
    // The turn and the offset are in these places already; passing them on would apply them twice.
    copy->Define(places);
    return copy;
}

void KYxRefSpline::Scale(double factor, const PkGePoint2d& center)
{
    // Before the transformation, which stays as it is.
    const double sine = std::sin(m_angle), cosine = std::cos(m_angle);
    const PkGeVector2d way = center - m_offset;
    // Takes the centre back through the move and the turn, so that scaling the stored places keeps
    // that point fixed. In the example of GetPlaces the centre (3, 1) becomes (1, 0).
    const PkGePoint2d fixed{way.x * cosine + way.y * sine, way.y * cosine - way.x * sine};
    std::vector<PkGePoint2d> places = m_places;
    for (PkGePoint2d& place : places)
        place = fixed + (place - fixed) * factor;
    m_places = places;
    TellDependents();
}

std::wstring KYxRefSpline::Describe() const
{
    // These are the stored places, before the transformation, and there must be at least one.
    return KYxDescription(L"reference spline", GetName()).Add(L"from", m_places->front()).Add(L"to", m_places->back());
}

std::vector<TQuRef<KYxGeometry2>> KYxProjection::GetGeometries() const
{
    return TQuRefsOf<KYxGeometry2>(GetDependents());
}
