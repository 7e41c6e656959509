/*
 * Runs a smooth piecewise cubic curve through given points. The constructor spaces the knots by
 * chord length, and FindFreeDerivatives then solves for the directions that were not given. From
 * there on a knot holds parameter, point and derivative, and the two knots of a span fix its
 * cubic, so transforming, projecting and cutting just rewrite knots. Evaluation finds the span
 * through FindSpan and blends its ends; it needs at least two knots in rising order of parameter.
 */
#include "pkge232/Spline3d.h"

#include <algorithm>

PkGeSpline3d::PkGeSpline3d(const std::vector<FitPoint>& points)
{
    double parameter = 0;
    for (const FitPoint& each : points) {
        // Coinciding neighbours still get a small step, because slope and the evaluation divide by
        // the length of a span. Points at x = 0, 3 and 3 get the parameters 0, 3 and 3 + 1e-8 with
        // the usual tolerance.
        if (!m_knots.empty())
            parameter += std::max(each.point.distanceTo(m_knots.back().point), PkGeContext::gTol.equalPoint());
        // A given tangent is taken with its length, as the derivative by the parameter; a missing
        // one is null until the equations are solved.
        m_knots.push_back({parameter, each.point, each.tangent.value_or(PkGeVector3d())});
    }
    FindFreeDerivatives(points);
}

// Where no direction is given, the curvature doesn't jump, and it vanishes at the ends.
void PkGeSpline3d::FindFreeDerivatives(const std::vector<FitPoint>& points)
{
    // One equation: before * previous derivative + here * own + after * next = value. The defaults
    // say own = value, which pins a given tangent.
    struct Row
    {
        double before = 0, here = 1, after = 0;
        PkGeVector3d value{};
    };
    const size_t count = m_knots.size();
    // Average derivative over a span. Setting the second derivative at the first knot to zero
    // gives 2 * d0 + d1 = 3 * slope(0), and the last knot mirrors this.
    const auto slope = [&](size_t span) {
        return (m_knots[span + 1].point - m_knots[span].point) /
               (m_knots[span + 1].parameter - m_knots[span].parameter);
    };
    std::vector<Row> rows(count);
    for (size_t i = 0; i < count; ++i) {
        if (points[i].tangent || count < 2)
            rows[i].value = m_knots[i].derivative;
        else if (i == 0)
            rows[i] = {0, 2, 1, slope(0) * 3};
        else if (i + 1 == count)
            rows[i] = {1, 2, 0, slope(i - 1) * 3};
        else {
            // Equates the second derivatives on both sides of the knot, with shorter spans
            // weighing more. Two spans of length 1 give the row 1, 4, 1 with three times the sum
            // of both slopes.
            const double before = m_knots[i].parameter - m_knots[i - 1].parameter;
            const double after = m_knots[i + 1].parameter - m_knots[i].parameter;
            rows[i] = {1 / before, 2 * (1 / before + 1 / after), 1 / after,
                       (slope(i - 1) / before + slope(i) / after) * 3};
        }
    }
    // Eliminates the previous unknown from each row going down. The middle coefficient outweighs
    // its neighbours in each kind of row, so the divisor doesn't vanish and no rows need swapping.
    for (size_t i = 1; i < count; ++i) {
        const double factor = rows[i].before / rows[i - 1].here;
        rows[i].here -= factor * rows[i - 1].after;
        rows[i].value = rows[i].value - rows[i - 1].value * factor;
    }
    // Goes backwards since a row needs the finished derivative after it. Testing before
    // decrementing lets the unsigned index reach 0 without wrapping round.
    for (size_t i = count; i-- > 0;) {
        const PkGeVector3d next = i + 1 < count ? m_knots[i + 1].derivative : PkGeVector3d();
        m_knots[i].derivative = (rows[i].value - next * rows[i].after) / rows[i].here;
    }
}

PkGeSpline3d& PkGeSpline3d::transformBy(const PkGeMatrix3d& matrix)
{
    for (Knot& knot : m_knots) {
        knot.point.transformBy(matrix);
        // The derivative is a vector and so skips the translation. Parameters stay as they are, so
        // after a scaling they no longer match the chord lengths.
        knot.derivative.transformBy(matrix);
    }
    return *this;
}

bool PkGeSpline3d::isClosed() const
{
    // Asks whether the ends meet, not whether the direction carries on smoothly there.
    return m_knots.front().point.isEqualTo(m_knots.back().point);
}

void PkGeSpline3d::getInterval(double& start, double& end) const
{
    start = m_knots.front().parameter;
    end = m_knots.back().parameter;
}

PkGeSpline3d PkGeSpline3d::GetPiece(double from, double to) const
{
    PkGeSpline3d piece = *this;
    // Knots on or very near a cut go, since new ones are placed exactly there and a tiny span
    // would be left between them. Cutting 2 to 5 out of knots 0, 2, 3, 6 keeps 3 and gives 2, 3,
    // 5.
    const double tolerance = (to - from) * 1e-9;
    std::erase_if(piece.m_knots, [&](const Knot& knot) {
        return knot.parameter <= from + tolerance || knot.parameter >= to - tolerance;
    });
    // Reads from the uncut spline. The exact point and derivative at a cut reproduce the same
    // cubic, so the piece keeps its shape and also its parameters, which don't restart at 0.
    const auto knotAt = [this](double parameter) {
        return Knot{parameter, evalPoint(parameter), evalDerivative(parameter)};
    };
    piece.m_knots.insert(piece.m_knots.begin(), knotAt(from));
    piece.m_knots.push_back(knotAt(to));
    return piece;
}

size_t PkGeSpline3d::FindSpan(double parameter) const
{
    // Finds the first knot beyond the parameter and steps back one. With knots 0, 3, 5, parameter
    // 3 gives span 1; 5 would give 2 and is held at 1, the last span. Parameters outside the
    // interval continue the cubic of the first or last span.
    const auto after = std::ranges::upper_bound(m_knots, parameter, {}, &Knot::parameter);
    return std::clamp<ptrdiff_t>(after - m_knots.begin() - 1, 0, static_cast<ptrdiff_t>(m_knots.size()) - 2);
}

PkGePoint3d PkGeSpline3d::evalPoint(double parameter) const
{
    // The next knot exists because FindSpan stops one short of the last.
    const Knot &a = m_knots[FindSpan(parameter)], &b = (&a)[1];
    const double length = b.parameter - a.parameter, t = (parameter - a.parameter) / length;
    // Hermite form with t from 0 to 1; derivatives are per unit of parameter, hence the factor
    // length. At t = 0.5 this is the middle of the chord plus length / 8 times the difference of
    // the derivatives.
    return a.point + (b.point - a.point) * (t * t * (3 - 2 * t)) + a.derivative * (length * t * (1 - t) * (1 - t)) -
           b.derivative * (length * t * t * (1 - t));
}

PkGeVector3d PkGeSpline3d::evalDerivative(double parameter) const
{
    const Knot &a = m_knots[FindSpan(parameter)], &b = (&a)[1];
    const double length = b.parameter - a.parameter, t = (parameter - a.parameter) / length;
    // The formula of evalPoint differentiated by the parameter; at t = 0 it leaves a.derivative
    // and at t = 1 b.derivative.
    return (b.point - a.point) * (6 * t * (1 - t) / length) + a.derivative * ((1 - t) * (1 - 3 * t)) +
           b.derivative * (t * (3 * t - 2));
}

double PkGeSpline3d::paramOf(const PkGePoint3d& point) const
{
    constexpr int kSteps = 16; // within a span
    double nearest = m_knots.front().parameter, least = std::numeric_limits<double>::infinity();
    const auto consider = [&](double parameter) {
        const double distance = evalPoint(parameter).distanceTo(point);
        // Strictly less, so on a tie the lower parameter wins, as candidates come in rising order.
        if (distance < least) {
            least = distance;
            nearest = parameter;
        }
    };
    // Half the derivative of the squared distance: negative while the curve approaches the point,
    // positive while it moves away.
    const auto slope = [&](double parameter) {
        return (evalPoint(parameter) - point).dotProduct(evalDerivative(parameter));
    };
    for (size_t span = 0; span + 1 < m_knots.size(); ++span) {
        const double start = m_knots[span].parameter, length = m_knots[span + 1].parameter - start;
        consider(start);
        for (int i = 0; i < kSteps; ++i) {
            double before = start + length * i / kSteps, after = start + length * (i + 1) / kSteps;
            // Follows up just those steps where the distance goes from falling to rising, since a
            // minimum lies between.
            if (slope(before) > 0 || slope(after) < 0)
                continue;
            // Bisects until the middle rounds onto one of the bounds, which is as fine as a double
            // gets, so no tolerance has to be chosen.
            for (double middle; middle = (before + after) / 2, before < middle && middle < after;)
                (slope(middle) < 0 ? before : after) = middle;
            consider(before);
        }
    }
    // The loop considers the start of each span, so the very last knot is still due. The nearest
    // point can be an end without the slope changing sign.
    consider(m_knots.back().parameter);
    return nearest;
}

std::unique_ptr<PkGeCurve3d> PkGeSpline3d::orthoProject(const PkGePlane& plane) const
{
    auto projected = std::make_unique<PkGeSpline3d>(*this);
    for (Knot& knot : projected->m_knots) {
        const PkGePoint3d point = plane.closestPointTo(knot.point);
        // Projects the tip of the derivative and subtracts the projected foot, which leaves its
        // part within the plane. This has to happen before knot.point is replaced.
        knot.derivative = plane.closestPointTo(knot.point + knot.derivative) - point;
        knot.point = point;
    }
    return projected;
}

std::vector<PkGePoint3d> PkGeSpline3d::getSamplePoints(double deviation) const
{
    std::vector<PkGePoint3d> chain;
    for (size_t span = 0; span + 1 < m_knots.size(); ++span) {
        const Knot &a = m_knots[span], &b = m_knots[span + 1];
        const double length = b.parameter - a.parameter;
        // The second derivative is largest at an end of the span, and a chord leaves the curve by an eighth of it.
        const PkGeVector3d bow = (b.point - a.point) * (6 / length);
        // This is the second derivative times the length. Cutting into n chords divides the error
        // by n squared, which gives the root below: bend 1, length 9 and deviation 0.5 make 1.5,
        // so 2 chords. A straight span gets one; the deviation must be above zero.
        const double bend = std::max((bow - a.derivative * 4 - b.derivative * 2).length(),
                                     (bow - a.derivative * 2 - b.derivative * 4).length());
        const int count = std::max(1, static_cast<int>(std::ceil(std::sqrt(bend * length / (8 * deviation)))));
        for (int i = 0; i < count; ++i)
            chain.push_back(evalPoint(a.parameter + length * i / count));
    }
    // Spans leave out their end, which the next one adds as its start, so just the last point is
    // missing.
    chain.push_back(m_knots.back().point);
    return chain;
}

bool PkGeSpline3d::isPlanar(const PkGeTol& tol) const
{
    // Each span lies among the points and directions at its ends.
    std::vector<PkGeVector3d> ways;
    for (const Knot& knot : m_knots) {
        // Gathers, relative to the first point, the knots and the tips of their derivatives.
        ways.push_back(knot.point - m_knots.front().point);
        ways.push_back(ways.back() + knot.derivative);
    }
    const auto longest = [](const std::vector<PkGeVector3d>& vectors) {
        return *std::ranges::max_element(vectors, {}, &PkGeVector3d::lengthSqrd);
    };
    // The longest one fixes a line through the first point. As it has unit length, a cross product
    // with it is as long as the distance of a tip from that line.
    const PkGeVector3d along = longest(ways).normal();
    std::vector<PkGeVector3d> across;
    for (const PkGeVector3d& way : ways)
        across.push_back(along.crossProduct(way));
    const PkGeVector3d furthest = longest(across);
    // When everything stays close to the line the curve is straight and lies in a plane anyway.
    // Otherwise the longest cross product gives the normal, and no tip may rise above that plane
    // by more than the tolerance.
    return furthest.length() <= tol.equalPoint() || std::ranges::all_of(ways, [&](const PkGeVector3d& way) {
               return std::abs(furthest.normal().dotProduct(way)) <= tol.equalPoint();
           });
}
