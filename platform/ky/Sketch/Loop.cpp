/*
 * Turns chains of curve pieces into positions, lengths, areas, drawing points and new curves. A
 * corner works out its position from the sketch as it is now, and GetCourse turns the two corners
 * of a traversal into a pair of parameters on its curve, from which measuring, drawing and cutting
 * start. Lengths and areas are sums over the small steps that WalkAlong hands out. A traversal
 * that has lost its curve or a corner yields zero, false, no points or null instead of an error.
 */
#include "ky/Sketch/Loop.h"

#include "ky/Sketch/Crossings.h"
#include "pkge232/Spline3d.h"

#include <algorithm>
#include <numbers>
#include <numeric>

// --- Along curves ----------------------------------------------------------------------------------------------------

void kyx::WalkAlong(const PkGeCurve3d& curve, double from, double to, const CurveStep& take)
{
    // Where a curve is put together from pieces, each is walked by itself: it is smooth only inside them.
    std::vector<double> stops{from, to};
    if (const auto* spline = dynamic_cast<const PkGeSpline3d*>(&curve)) {
        double start = 0, end = 0;
        curve.getInterval(start, end);
        // Each knot is also tried one period later, because a course on a closed curve may count
        // on past its end. With an interval from 0 to 10 and a walk from 8 to 12, the knot at 1 is
        // passed at 11.
        for (size_t i = 0; i < spline->GetFitPointCount(); ++i)
            for (const double knot : {spline->GetKnot(i), spline->GetKnot(i) + end - start})
                if (knot > std::min(from, to) && knot < std::max(from, to))
                    stops.push_back(knot);
        std::ranges::sort(stops);
        if (from > to)
            std::ranges::reverse(stops);
    }
    // The derivative of a line is constant, so a single part is already exact; other curves are
    // cut finer between two stops.
    const int parts = dynamic_cast<const PkGeLinearEnt3d*>(&curve) ? 1 : 16;

    // The places and weights of Gauss for five places, between −1 and 1.
    constexpr std::pair<double, double> samples[] = {{-0.906179845938664, 0.236926885056189},
                                                     {-0.538469310105683, 0.478628670499366},
                                                     {0, 0.568888888888889},
                                                     {0.538469310105683, 0.478628670499366},
                                                     {0.906179845938664, 0.236926885056189}};
    for (size_t i = 1; i < stops.size(); ++i) {
        // Half the width of a part, negative when walking backward, which turns the steps around
        // but keeps their lengths. From 0 to 16 in 16 parts it is 0.5, and the middle sample of
        // part 3 lies at 0.5 * 7 = 3.5. Two equal stops give 0 and so add nothing.
        const double half = (stops[i] - stops[i - 1]) / parts / 2;
        for (int part = 0; part < parts; ++part)
            for (const auto& [place, weight] : samples) {
                const double parameter = stops[i - 1] + half * (2 * part + 1 + place);
                // The weights add up to 2, so the steps of one part together cover its full width,
                // twice the half.
                take(curve.evalPoint(parameter), curve.evalDerivative(parameter) * (half * weight));
            }
    }
}

double kyx::GetLength(const PkGeCurve3d& curve, double from, double to)
{
    double length = 0;
    WalkAlong(curve, from, to, [&](const PkGePoint3d&, const PkGeVector3d& step) { length += step.length(); });
    return length;
}

// --- Loops -----------------------------------------------------------------------------------------------------------

std::optional<PkGePoint3d> KYxLoopCorner::GetPosition3d() const
{
    if (m_point)
        return m_point.GetPosition3d();
    const std::unique_ptr<PkGeCurve3d> curve = m_curves[0].GetCurve3d(), other = m_curves[1].GetCurve3d();
    // A corner made from a closed curve alone has no second curve; its place is where the curve
    // begins.
    const bool isStart = !m_curves[1].GetOccGeom().IsNotNull();
    if (curve && isStart)
        return curve->startPoint();
    if (!curve || !other)
        return {};
    // The crossings are looked for in the coordinates of the sketch, so both curves are taken back
    // from the part first, and the place found is moved into the part again.
    const PkGeMatrix3d toPart = m_curves[0].GetOccGeom().GetPlanarSketch(true)->GetTransform();
    for (PkGeCurve3d* each : {curve.get(), other.get()})
        each->transformBy(toPart.inverse());
    const std::vector<kyx::CurveCrossing> crossings = kyx::FindCrossings(*curve, *other, true);
    // The index is looked up among the crossings there are now: index 2 with only two left gives
    // no position.
    return m_crossing < crossings.size() ? std::optional(toPart * crossings[m_crossing].place) : std::nullopt;
}

bool KYxLoopCorner::operator==(const KYxLoopCorner& other) const
{
    // Compares what defines the corner, not where it lies. A sketch point and a crossing at the
    // same place differ, and so do the crossings of A with B and of B with A.
    return m_point.GetOccGeom() == other.m_point.GetOccGeom() &&
           m_curves[0].GetOccGeom() == other.m_curves[0].GetOccGeom() &&
           m_curves[1].GetOccGeom() == other.m_curves[1].GetOccGeom() && m_crossing == other.m_crossing;
}

KYxCurve2Traversal::Course KYxCurve2Traversal::GetCourse() const
{
    Course course{m_curve.GetCurve3d()};
    if (!course.curve)
        return course;
    double start = 0, end = 0;
    course.curve->getInterval(start, end);
    course.from = m_isForward ? start : end;
    course.to = m_isForward ? end : start;
    // Without both corners the course is the whole curve, from end to end or once round.
    if (!m_start || !m_end)
        return course;
    const std::optional<PkGePoint3d> first = m_start.GetPosition3d(), last = m_end.GetPosition3d();
    // One lost corner makes the whole traversal count as gone, so the curve isn't handed out with
    // a wrong range.
    if (!first || !last)
        return {};
    course.from = course.curve->paramOf(*first);
    course.to = course.curve->paramOf(*last);
    if (!course.curve->isClosed())
        return course;
    // On a closed curve the parameters alone don't tell the way round, so one of them is moved on
    // by a period. On a circle from 0 to 2π, forward from 3π/2 to π/2 becomes 3π/2 to 5π/2, and
    // backward from π/2 to 3π/2 becomes 5π/2 to 3π/2. Equal corners give a full turn.
    if (m_isForward && course.to <= course.from)
        course.to += end - start;
    else if (!m_isForward && course.to >= course.from)
        course.from += end - start;
    return course;
}

bool KYxCurve2Traversal::IsSame(const KYxCurve2Traversal& other) const
{
    return m_curve.GetOccGeom() == other.m_curve.GetOccGeom() && m_isForward == other.m_isForward &&
           m_start == other.m_start && m_end == other.m_end;
}

bool KYxCurve2Traversal::IsBackOf(const KYxCurve2Traversal& other) const
{
    // Turns the other one around by swapping its corners and its direction, then compares. A
    // traversal without a start corner is the back of none.
    return m_start && IsSame(KYxCurve2Traversal(other.m_curve, other.m_end, other.m_start, !other.m_isForward));
}

double KYxCurve2Traversal::GetLength() const
{
    const Course course = GetCourse();
    return course.curve ? kyx::GetLength(*course.curve, course.from, course.to) : 0;
}

bool KYxCurve2Traversal::Passes(const PkGePoint3d& point) const
{
    const Course course = GetCourse();
    if (!course.curve)
        return false;
    const auto [first, last] = std::minmax(course.from, course.to);
    // Grows with the size of the parameter: where the last one is 99, it is 1e-6.
    const double tolerance = 1e-8 * (1 + std::abs(last));
    const auto isInside = [&](double parameter) {
        return parameter >= first - tolerance && parameter <= last + tolerance;
    };
    double start = 0, end = 0;
    course.curve->getInterval(start, end);
    const double parameter = course.curve->paramOf(point);
    // The course may run past the end of the interval, so the parameter is tried one period later
    // too. On a course from 3π/2 to 5π/2, a point at 0.1 is inside only as 0.1 + 2π.
    return isInside(parameter) || (course.curve->isClosed() && isInside(parameter + end - start));
}

void KYxCurve2Traversal::Walk(const kyx::CurveStep& take) const
{
    if (const Course course = GetCourse(); course.curve)
        kyx::WalkAlong(*course.curve, course.from, course.to, take);
}

std::vector<PkGePoint3d> KYxCurve2Traversal::GetPoints() const
{
    const Course course = GetCourse();
    std::vector<PkGePoint3d> points;
    if (!course.curve)
        return points;
    // A line needs just its two ends. Other curves give 49 points whatever their length, in the
    // direction of the traversal.
    const int count = dynamic_cast<const PkGeLinearEnt3d*>(course.curve.get()) ? 1 : 48;
    for (int i = 0; i <= count; ++i)
        points.push_back(course.curve->evalPoint(course.from + (course.to - course.from) * i / count));
    return points;
}

double KYxLoop::GetLength() const
{
    return std::accumulate(
        m_traversals.begin(), m_traversals.end(), 0.0,
        [](double length, const KYxCurve2Traversal& traversal) { return length + traversal.GetLength(); });
}

double KYxLoop::GetArea() const
{
    const std::vector<PkGePoint3d> points =
        m_isClosed && !m_traversals.empty() ? m_traversals.front().GetPoints() : std::vector<PkGePoint3d>();
    PkGeVector3d area;
    if (!points.empty())
        for (const KYxCurve2Traversal& traversal : m_traversals)
            traversal.Walk([&](const PkGePoint3d& place, const PkGeVector3d& step) {
                // Half the cross product is the thin triangle between the first point and the
                // step. In a square of side 2 that starts at a corner, the two sides at that
                // corner add 0 and the other two add 2 each, which makes 4. The direction of the
                // loop only flips the vector, not its length.
                area = area + (place - points.front()).crossProduct(step) / 2;
            });
    return area.length();
}

std::unique_ptr<PkGeCurve3d> KYxCurve2Traversal::MakeCurve() const
{
    Course course = GetCourse();
    // The piece gets its ends in rising order, so it runs the way of the curve even when the
    // traversal goes backward. Callers that need the direction have Walk and GetPoints.
    const auto [first, last] = std::minmax(course.from, course.to);
    if (dynamic_cast<const PkGeLinearEnt3d*>(course.curve.get()))
        return std::make_unique<PkGeLineSeg3d>(course.curve->evalPoint(first), course.curve->evalPoint(last));
    if (const auto* arc = dynamic_cast<const PkGeCircArc3d*>(course.curve.get()))
        return std::make_unique<PkGeCircArc3d>(arc->center(), arc->normal(), arc->refVec(), arc->radius(), first, last);
    if (const auto* arc = dynamic_cast<const PkGeEllipArc3d*>(course.curve.get())) {
        // The axes are vectors from the centre to the points at zero and at a quarter turn, so
        // their lengths carry the two radii.
        const PkGeVector3d axis = arc->evalPoint(0) - arc->center(),
                           other = arc->evalPoint(std::numbers::pi / 2) - arc->center();
        return std::make_unique<PkGeEllipArc3d>(arc->center(), axis, other, first, last);
    }
    if (const auto* spline = dynamic_cast<const PkGeSpline3d*>(course.curve.get()); spline && m_start && m_end)
        return std::make_unique<PkGeSpline3d>(spline->GetPiece(first, last));
    // A missing curve fails every cast above, so its null goes out here. Curves that weren't cut
    // go out whole.
    return std::move(course.curve);
}

bool KYxLoop::IsThere() const
{
    // Asks only for the curves. A corner that is lost because two curves don't cross any more
    // doesn't show here.
    return std::ranges::all_of(m_traversals,
                               [](const KYxCurve2Traversal& each) { return bool(each.GetCurve().GetGeometry()); });
}

bool KYxLoop::IsSame(const KYxLoop& other) const
{
    const auto isInOther = [&](const KYxCurve2Traversal& own) {
        return std::ranges::any_of(other.m_traversals,
                                   [&](const KYxCurve2Traversal& each) { return each.IsSame(own); });
    };
    // The order doesn't matter, so a loop that begins at another curve is still the same. The
    // direction does, because the traversals compare it.
    return m_isClosed == other.m_isClosed && m_traversals.size() == other.m_traversals.size() &&
           std::ranges::all_of(m_traversals, isInOther);
}

bool KYxLoop::Passes(const KYxSketchOccGeom& curve, const PkGePoint3d& point) const
{
    return std::ranges::any_of(m_traversals, [&](const KYxCurve2Traversal& traversal) {
        // The curve has to match first: Passes also accepts points beside its curve, so a point on
        // a neighbour could be taken for one on this.
        return traversal.GetCurve().GetOccGeom() == curve && traversal.Passes(point);
    });
}

// --- Paths -----------------------------------------------------------------------------------------------------------

std::unique_ptr<PkGeCurve3d> KYxCurve3Traversal::MakeCurve() const
{
    // The test for ends comes before the cut, so an endless line gives null even when both points
    // are there.
    std::unique_ptr<PkGeCurve3d> whole = curve ? curve->GetCurve() : nullptr;
    if (!whole || !whole->hasEnds())
        return nullptr;
    // Only lines are cut, by bends.
    if (start && end && dynamic_cast<const PkGeLinearEnt3d*>(whole.get()))
        return std::make_unique<PkGeLineSeg3d>(start->GetPoint(), end->GetPoint());
    return whole;
}

double KYxCurve3Traversal::GetLength() const
{
    const std::unique_ptr<PkGeCurve3d> piece = MakeCurve();
    if (!piece)
        return 0;
    double from = 0, to = 0;
    piece->getInterval(from, to);
    return kyx::GetLength(*piece, from, to);
}
