/*
 * Measures curves, loops and paths, and tells whether a point is on the stretch that a loop uses.
 * WalkAlong does the integration: it hands places and weighted steps to a callback, and GetLength
 * adds up the lengths of those steps. A KYxCurve2Traversal fetches its shape for each question and
 * limits it to its own parameters, and a loop combines the answers of its traversals. Without a
 * shape a length is 0.
 */
#include "ky/Loop.h"

#include "pkge232/Spline3d.h"

#include <algorithm>
#include <numeric>

// --- Along curves ----------------------------------------------------------------------------------------------------

void kyx::WalkAlong(const PkGeCurve3d& curve, double from, double to, const CurveStep& take)
{
    // Where a curve is put together from pieces, each is walked by itself: it is smooth only inside them.
    std::vector<double> stops{from, to};
    if (const auto* spline = dynamic_cast<const PkGeSpline3d*>(&curve)) {
        double start = 0, end = 0;
        curve.getInterval(start, end);
        // Parameters may count on beyond the end of a closed curve, so each knot is also tried one
        // turn later: with an interval of 0 to 10, a walk from 8 to 13 has to stop at 12 for the
        // knot at 2.
        for (size_t i = 0; i < spline->GetFitPointCount(); ++i)
            for (const double knot : {spline->GetKnot(i), spline->GetKnot(i) + end - start})
                if (knot > std::min(from, to) && knot < std::max(from, to))
                    stops.push_back(knot);
        // The stops must follow the walk, from first and to last, or pieces would be walked twice
        // or backwards.
        std::ranges::sort(stops);
        if (from > to)
            std::ranges::reverse(stops);
    }
    // The derivative of a line is constant, so one part is exact; other curves are divided for
    // accuracy.
    const int parts = dynamic_cast<const PkGeLinearEnt3d*>(&curve) ? 1 : 16;

    // The places and weights of Gauss for five places, between −1 and 1.
    constexpr std::pair<double, double> samples[] = {{-0.906179845938664, 0.236926885056189},
                                                     {-0.538469310105683, 0.478628670499366},
                                                     {0, 0.568888888888889},
                                                     {0.538469310105683, 0.478628670499366},
                                                     {0.906179845938664, 0.236926885056189}};
    for (size_t i = 1; i < stops.size(); ++i) {
        // Negative when walking back, which also turns the steps round.
        const double half = (stops[i] - stops[i - 1]) / parts / 2;
        for (int part = 0; part < parts; ++part)
            for (const auto& [place, weight] : samples) {
                // For a piece from 0 to 16 in 16 parts, half is 0.5, and the middle sample of the
                // second part is at 0.5 * (2 + 1 + 0) = 1.5.
                const double parameter = stops[i - 1] + half * (2 * part + 1 + place);
                // The weights add up to 2, so half times weight adds up to the width of the part.
                take(curve.evalPoint(parameter), curve.evalDerivative(parameter) * (half * weight));
            }
    }
}

double kyx::GetLength(const PkGeCurve3d& curve, double from, double to)
{
    double length = 0;
    // Lengths of steps are never negative, so the direction of the walk doesn't matter.
    WalkAlong(curve, from, to, [&](const PkGePoint3d&, const PkGeVector3d& step) { length += step.length(); });
    return length;
}

// --- Loops -----------------------------------------------------------------------------------------------------------

KYxCurve2Traversal::KYxCurve2Traversal(const KYxICurve2& curve) : m_curve(curve)
{
    if (const std::unique_ptr<PkGeCurve3d> shape = curve.GetCurve3d())
        shape->getInterval(m_from, m_to);
}

double KYxCurve2Traversal::GetLength() const
{
    const std::unique_ptr<PkGeCurve3d> shape = m_curve.GetCurve3d();
    return shape ? kyx::GetLength(*shape, m_from, m_to) : 0;
}

bool KYxCurve2Traversal::Passes(const PkGePoint3d& point) const
{
    const std::unique_ptr<PkGeCurve3d> shape = m_curve.GetCurve3d();
    // A whole curve passes each of its points, so only the existence of the shape counts.
    if (!shape || !m_start || !m_end)
        return bool(shape);
    // The parameters fall when the curve is passed backwards.
    const auto [first, last] = std::minmax(m_from, m_to);
    const double tolerance = 1e-8 * (1 + std::abs(last));
    const auto isInside = [&](double parameter) {
        return parameter >= first - tolerance && parameter <= last + tolerance;
    };
    double start = 0, end = 0;
    shape->getInterval(start, end);
    const double parameter = shape->paramOf(point);
    // The curve gives a parameter within one turn, while the stretch may reach into the next: from
    // 8 to 13 on an interval of 0 to 10, a point at 2 is found as 12.
    return isInside(parameter) || (shape->isClosed() && isInside(parameter + end - start));
}

void KYxCurve2Traversal::Walk(const kyx::CurveStep& take) const
{
    if (const std::unique_ptr<PkGeCurve3d> shape = m_curve.GetCurve3d())
        kyx::WalkAlong(*shape, m_from, m_to, take);
}

double KYxLoop::GetLength() const
{
    return std::accumulate(
        m_traversals.begin(), m_traversals.end(), 0.0,
        [](double length, const KYxCurve2Traversal& traversal) { return length + traversal.GetLength(); });
}

bool KYxLoop::Passes(const TQuRef<KYxGeometry2>& curve, const PkGePoint3d& point) const
{
    return std::ranges::any_of(m_traversals, [&](const KYxCurve2Traversal& traversal) {
        return traversal.GetCurve().GetGeometry() == curve && traversal.Passes(point);
    });
}

// --- Paths -----------------------------------------------------------------------------------------------------------

double KYxCurve3Traversal::GetLength() const
{
    const std::unique_ptr<PkGeCurve3d> shape = curve ? curve->GetCurve() : nullptr;
    // A curve without ends has no finite interval to measure.
    if (!shape || !shape->hasEnds())
        return 0;
    double from = 0, to = 0;
    shape->getInterval(from, to);
    if (!start || !end)
        return kyx::GetLength(*shape, from, to);
    // Only lines are cut, by bends.
    const bool isLine = dynamic_cast<const PkGeLinearEnt3d*>(shape.get()) != nullptr;
    // The points of a line may lie inside its own ends, so their distance counts; other curves are
    // measured over their whole interval.
    return isLine ? start->GetPoint().distanceTo(end->GetPoint()) : kyx::GetLength(*shape, from, to);
}
