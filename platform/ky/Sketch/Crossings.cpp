/*
 * Finds where two bounded curves cross by their XY coordinates, and builds counterclockwise arcs.
 * Two lines are solved directly. For other pairs one curve is followed in small parameter steps
 * while a side function tells on which side of the other it is, and a change of sign is narrowed
 * down by halving. Lines and ellipses have sides beyond their ends too, so a candidate counts only
 * once its place is found on the bounded curve. Touches come from the same samples, before the
 * near ones are dropped.
 */
#include "ky/Sketch/Crossings.h"

#include "pkge232/Spline3d.h"

#include <algorithm>
#include <functional>
#include <numbers>

namespace {
using kyx::CurveCrossing;
using kyx::kTouching;

// Positive where b points to the left of a, and zero where they are parallel; z plays no part.
double Cross(const PkGeVector3d& a, const PkGeVector3d& b)
{
    return a.x * b.y - a.y * b.x;
}

// How far a point lies beside a curve, with one sign on each side. A line or an arc goes on beyond its ends there.
using Side = std::function<double(const PkGePoint3d&)>;

Side SideOfLine(const PkGeLinearEnt3d& line)
{
    return [start = line.pointOnLine(), way = line.direction()](const PkGePoint3d& point) {
        return Cross(way, point - start);
    };
}

Side SideOfEllipse(const PkGeEllipArc3d& arc)
{
    const PkGePoint3d center = arc.center();
    const PkGeVector3d first = arc.evalPoint(0) - center, second = arc.evalPoint(std::numbers::pi / 2) - center;
    const double area = Cross(first, second);
    return [=](const PkGePoint3d& point) {
        // In the half axes the ellipse is a circle of radius 1.
        const PkGeVector3d way = point - center;
        // Solves way = u * first + v * second, so length is 1 on the ellipse, less inside and more
        // outside.
        const double u = Cross(way, second) / area, v = Cross(first, way) / area, length = std::hypot(u, v);
        const double slopeX = (u * second.y - v * first.y) / area, slopeY = (v * first.x - u * second.x) / area;
        const double slope = std::hypot(slopeX, slopeY);
        // Dividing by the gradient turns the ratio into roughly a distance, fit to compare with
        // kTouching: on a circle of radius 5, a point 7 from the centre has length 1.4 and slope
        // 0.28, which gives 2. At the centre the gradient vanishes, and the negative value still
        // says inside.
        return slope > 0 ? (length - 1) * length / slope : -first.length();
    };
}

Side SideOfAny(const PkGeCurve3d& curve)
{
    // Holds the curve by reference, so the curve must outlive the returned function.
    return [&curve](const PkGePoint3d& point) {
        const double nearest = curve.paramOf(point);
        const PkGeVector3d way = point - curve.evalPoint(nearest);
        return Cross(curve.evalDerivative(nearest), way) < 0 ? -way.length() : way.length();
    };
}

// Parameters between which a curve neither turns far nor passes a corner.
std::vector<double> GetSteps(const PkGeCurve3d& curve)
{
    std::vector<double> knots(2);
    curve.getInterval(knots[0], knots[1]);
    int count = 32;
    if (const auto* spline = dynamic_cast<const PkGeSpline3d*>(&curve)) {
        count = 12;
        knots.clear();
        for (size_t i = 0; i < spline->GetFitPointCount(); ++i)
            knots.push_back(spline->GetKnot(i));
    }
    // Adjoining spans share their boundary, so 4 fit points give 3 * 12 + 1 = 37 parameters;
    // curves other than splines give 33.
    std::vector<double> steps{knots.front()};
    for (size_t i = 1; i < knots.size(); ++i)
        for (int step = 1; step <= count; ++step)
            steps.push_back(std::lerp(knots[i - 1], knots[i], double(step) / count));
    return steps;
}

// Where the function changes its sign, which it does once between the places.
double FindChange(double before, double after, const std::function<double(double)>& function)
{
    const bool isNegative = function(before) < 0;
    // Halves the range until no double lies between its ends, so it needs no tolerance. With a
    // change at 3 between 0 and 8, the range shrinks to 0 to 4, then to 2 to 4.
    for (double middle; middle = (before + after) / 2, before < middle && middle < after;)
        ((function(middle) < 0) == isNegative ? before : after) = middle;
    return before;
}

using Places = std::vector<std::pair<double, double>>; // parameters, with the side there

// Where the curve comes to the other and goes back to the side on which it was. One that runs along the other for a
// while doesn't just touch it.
std::vector<double> FindTouchedPlaces(const PkGeCurve3d& curve, const Places& places)
{
    const auto isNear = [&](size_t i) { return std::abs(places[i].second) <= kTouching; };
    std::vector<double> touched;
    for (size_t first = 0, last = 0; first < places.size(); first = last + 1) {
        last = first;
        if (!isNear(first))
            continue;
        size_t nearest = first;
        // A run of neighbouring near places counts as one touch, at the place that comes closest.
        for (; last + 1 < places.size() && isNear(last + 1); ++last)
            if (std::abs(places[last + 1].second) < std::abs(places[nearest].second))
                nearest = last + 1;
        constexpr double kSamePlace = 1e-3;
        // A run at either end of the list lacks a neighbour to compare sides with, so it can count
        // only on a closed curve.
        const bool isInside = first > 0 && last + 1 < places.size();
        const bool comesAcross = isInside && (places[first - 1].second < 0) != (places[last + 1].second < 0);
        const PkGePoint3d from = curve.evalPoint(places[first].first), to = curve.evalPoint(places[last].first);
        if (!comesAcross && (isInside || curve.isClosed()) && from.distanceTo(to) <= kSamePlace)
            touched.push_back(places[nearest].first);
    }
    return touched;
}

// Where the curve goes from one side of the other to the opposite one, and farther from it than what counts as
// touching; and where it only touches that.
struct Meetings
{
    std::vector<double> changes{}, touches{};
};

Meetings FindMeetings(const PkGeCurve3d& curve, const Side& side)
{
    const auto sideAt = [&](double parameter) { return side(curve.evalPoint(parameter)); };
    const std::vector<double> steps = GetSteps(curve);
    Places places;
    const double difference = (steps.back() - steps.front()) * 1e-7;
    const auto slope = [&](double parameter) {
        return sideAt(parameter + difference) - sideAt(parameter - difference);
    };
    for (size_t i = 0; i < steps.size(); ++i) {
        // It may come across and go back between two steps.
        if (i > 0) {
            // Staying two differences inside the step keeps the samples for both slopes within it,
            // clear of corners at the knots.
            const double start = steps[i - 1] + 2 * difference, end = steps[i] - 2 * difference;
            // Opposite slopes mean a turning place in between. Sampling it catches a curve that
            // dips through the other and comes back within one step.
            if ((slope(start) < 0) != (slope(end) < 0)) {
                const double turn = FindChange(start, end, slope);
                places.emplace_back(turn, sideAt(turn));
            }
        }
        places.emplace_back(steps[i], sideAt(steps[i]));
    }
    Meetings found{.touches = FindTouchedPlaces(curve, places)};
    std::vector<double>& changes = found.changes;
    // The sign of a near place says little. Without these, a curve that runs along the other and
    // leaves on the opposite side gives one change.
    std::erase_if(places, [](const auto& place) { return std::abs(place.second) <= kTouching; });
    for (size_t i = 1; i < places.size(); ++i)
        if ((places[i - 1].second < 0) != (places[i].second < 0))
            changes.push_back(FindChange(places[i - 1].first, places[i].first, sideAt));
    // A closed curve may come across where it begins.
    if (!places.empty() && curve.isClosed() && (places.front().second < 0) != (places.back().second < 0)) {
        // For a crossing at the seam the near places there are gone, and the signs at both ends of
        // the list differ. An ellipse can be evaluated past its end, so the search runs on into
        // the next turn; for other curves the start is taken.
        const double length = steps.back() - steps.front();
        const bool isRound = dynamic_cast<const PkGeEllipArc3d*>(&curve);
        const double change =
            isRound ? FindChange(places.back().first, places.front().first + length, sideAt) : steps.front();
        changes.push_back(change < steps.back() ? change : std::max(change - length, steps.front()));
    }
    return found;
}

std::vector<CurveCrossing> FindCrossingOfLines(const PkGeCurve3d& line, const PkGeCurve3d& other)
{
    const PkGePoint3d start = line.startPoint(), otherStart = other.startPoint();
    const PkGeVector3d way = line.endPoint() - start, otherWay = other.endPoint() - otherStart;
    const double length = way.length(), otherLength = otherWay.length();
    if (length <= kTouching || otherLength <= kTouching)
        return {};
    const auto isAcross = [](double one, double another) {
        return std::min(one, another) < -kTouching && std::max(one, another) > kTouching;
    };
    // Signed distances of the other line's ends from this line. For (0, 0) to (4, 0) against (1,
    // -1) to (1, 3) they are -1 and 3, so the crossing is a quarter along the other.
    const double before = Cross(way, otherStart - start) / length, after = before + Cross(way, otherWay) / length;
    const double otherBefore = Cross(otherWay, start - otherStart) / otherLength,
                 otherAfter = otherBefore + Cross(otherWay, way) / otherLength;
    // Both lines must have their ends clearly on opposite sides of the other. This rules out
    // parallel lines and keeps the divisors below from being zero.
    if (!isAcross(before, after) || !isAcross(otherBefore, otherAfter))
        return {};
    const double part = otherBefore / (otherBefore - otherAfter), otherPart = before / (before - after);
    return {{part, otherPart, start + way * part}};
}
} // namespace

std::vector<CurveCrossing> kyx::FindCrossings(const PkGeCurve3d& curve, const PkGeCurve3d& other, bool withTouches)
{
    const auto isLine = [](const PkGeCurve3d& each) { return dynamic_cast<const PkGeLinearEnt3d*>(&each) != nullptr; };
    const auto isSpline = [](const PkGeCurve3d& each) { return dynamic_cast<const PkGeSpline3d*>(&each) != nullptr; };
    if (isLine(curve) && isLine(other))
        return FindCrossingOfLines(curve, other);

    // The simpler one has the sides, and the other one is followed.
    const bool isOtherFollowed = isLine(curve) || (isSpline(other) && !isSpline(curve));
    // A line is never followed here, and a spline gives the sides only against another spline.
    const PkGeCurve3d &followed = isOtherFollowed ? other : curve, &beside = isOtherFollowed ? curve : other;
    const auto* line = dynamic_cast<const PkGeLinearEnt3d*>(&beside);
    const auto* arc = dynamic_cast<const PkGeEllipArc3d*>(&beside);
    const Side side = line ? SideOfLine(*line) : arc ? SideOfEllipse(*arc) : SideOfAny(beside);
    const Meetings found = FindMeetings(followed, side);
    std::vector<CurveCrossing> crossings;
    const auto add = [&](double parameter) {
        const PkGePoint3d place = followed.evalPoint(parameter);
        const double there = beside.paramOf(place);
        if (beside.evalPoint(there).distanceTo(place) > kTouching)
            return; // it passes beyond the ends
        crossings.push_back({parameter, there, place});
        if (isOtherFollowed)
            std::swap(crossings.back().parameter, crossings.back().parameterOfOther);
    };
    std::ranges::for_each(found.changes, add);
    // Needed where the other curve was followed, since the changes then come in its order. Touches
    // are added afterwards so that they stay last.
    std::ranges::sort(crossings, {}, &CurveCrossing::parameter);
    if (!withTouches)
        return crossings;
    for (const double parameter : found.touches) {
        const PkGePoint3d place = followed.evalPoint(parameter);
        const auto endsThere = [&](const PkGeCurve3d& each) {
            constexpr double kBesideEnd = 1e-4; // where they touch isn't known as well as where they end
            return !each.isClosed() &&
                   std::min(place.distanceTo(each.startPoint()), place.distanceTo(each.endPoint())) <= kBesideEnd;
        };
        if (!endsThere(followed) && !endsThere(beside))
            add(parameter);
    }
    return crossings;
}

std::unique_ptr<PkGeCurve3d> kyx::MakeArc(const PkGePoint3d& center, const PkGePoint3d& start, const PkGePoint3d& end)
{
    const PkGeVector3d first = start - center, last = end - center;
    double turn = std::atan2(Cross(first, last), first.dotProduct(last));
    // From (1, 0) to (0, -1) around the origin, atan2 gives -pi / 2, which becomes 3 * pi / 2
    // counterclockwise. Equal directions become a whole circle.
    if (turn <= 0)
        turn += 2 * std::numbers::pi;
    return std::make_unique<PkGeCircArc3d>(center, PkGeVector3d::kZAxis, first.normal(), first.length(), 0, turn);
}
