/*
 * Evaluates, projects, transforms and intersects points, lines, arcs and planes in space. Lines
 * and circles get their parameters by formula, while ellipses and the distance between a curve
 * with ends and another curve go through one numeric search. Parameters of lines count in lengths
 * of their vector and those of arcs are angles, so a transformed curve keeps its parameters.
 */
#include "pkge232/Curves3d.h"

#include <numbers>

PkGePosition3d& PkGePosition3d::transformBy(const PkGeMatrix3d& matrix)
{
    m_point.transformBy(matrix);
    return *this;
}

bool PkGePosition3d::isOn(const PkGePoint3d& point, const PkGeTol& tol) const
{
    return m_point.isEqualTo(point, tol);
}

// --- Curves ----------------------------------------------------------------------------------------------------------

namespace {

// Where something comes nearest to a curve. The slope is that of the square of the distance over the curve's parameter.
template <class Distance, class Slope>
double FindNearest(double start, double end, const Distance& distance, const Slope& slope)
{
    // Both ends are tried by themselves, since the distance may be least there without the slope
    // being zero. The interval must be finite, as it is cut into equal pieces.
    double nearest = start, least = distance(start);
    const auto consider = [&](double parameter) {
        if (const double found = distance(parameter); found < least) {
            nearest = parameter;
            least = found;
        }
    };
    consider(end);
    constexpr int kSteps = 24; // an arc of a full turn has fewer turning points
    for (int i = 0; i < kSteps; ++i) {
        double before = start + (end - start) * i / kSteps, after = start + (end - start) * (i + 1) / kSteps;
        // Only a piece where the distance first falls and then rises holds a nearest place. The
        // sign of the slope is all that matters, so callers may leave out its factor of 2.
        if (slope(before) > 0 || slope(after) < 0)
            continue;
        // Halving goes on until no number lies between the two bounds, so it needs no tolerance
        // and is sure to end.
        for (double middle; middle = (before + after) / 2, before < middle && middle < after;)
            (slope(middle) < 0 ? before : after) = middle;
        consider(before);
    }
    return nearest;
}

} // namespace

bool PkGeCurve3d::hasEnds() const
{
    double start, end;
    getInterval(start, end);
    // An endless line gives infinity here, and so would a curve with just one end.
    return end - start < std::numeric_limits<double>::infinity();
}

PkGePoint3d PkGeCurve3d::startPoint() const
{
    double start, end;
    getInterval(start, end);
    return evalPoint(start);
}

PkGePoint3d PkGeCurve3d::endPoint() const
{
    double start, end;
    getInterval(start, end);
    return evalPoint(end);
}

PkGePoint3d PkGeCurve3d::closestPointTo(const PkGeCurve3d& other, PkGePoint3d& pointOnOther) const
{
    if (!hasEnds()) {
        PkGePoint3d here;
        if (other.hasEnds()) {
            // The roles are swapped, which happens once at most, since the other curve has ends
            // and goes to the search below.
            pointOnOther = other.closestPointTo(*this, here);
            return here;
        }
        // The casts aren't checked: a curve without ends must be a linear one.
        const auto &line = static_cast<const PkGeLinearEnt3d&>(*this),
                   &otherLine = static_cast<const PkGeLinearEnt3d&>(other);
        if (line.closestPoints(otherLine, here, pointOnOther))
            return here;
        // Parallel lines are equally far apart everywhere, so any point will do.
        pointOnOther = other.closestPointTo(line.pointOnLine());
        return line.pointOnLine();
    }
    double start, end;
    getInterval(start, end);
    const auto wayFromOther = [&](double parameter) {
        const PkGePoint3d point = evalPoint(parameter);
        return point - other.closestPointTo(point);
    };
    const PkGePoint3d point = evalPoint(FindNearest(
        start, end, [&](double parameter) { return wayFromOther(parameter).lengthSqrd(); },
        [&](double parameter) { return wayFromOther(parameter).dotProduct(evalDerivative(parameter)); }));
    pointOnOther = other.closestPointTo(point);
    return point;
}

// --- Lines -----------------------------------------------------------------------------------------------------------

bool PkGeLinearEnt3d::isParallelTo(const PkGeLinearEnt3d& other, const PkGeTol& tol) const
{
    return m_vector.isParallelTo(other.m_vector, tol);
}

PkGeLinearEnt3d& PkGeLinearEnt3d::transformBy(const PkGeMatrix3d& matrix)
{
    m_point.transformBy(matrix);
    m_vector.transformBy(matrix);
    return *this;
}

double PkGeLinearEnt3d::paramOf(const PkGePoint3d& point) const
{
    double start, end;
    getInterval(start, end);
    const double square = m_vector.lengthSqrd();
    // Dividing by the squared length gives a share of the vector: 2 along a vector of length 4 is
    // 8 / 16 = 0.5. A segment without length has no direction to measure along and answers 0.
    return square == 0 ? 0 : std::clamp((point - m_point).dotProduct(m_vector) / square, start, end);
}

std::vector<PkGePoint3d> PkGeLinearEnt3d::getSamplePoints(double) const
{
    return hasEnds() ? std::vector{startPoint(), endPoint()} : std::vector<PkGePoint3d>();
}

bool PkGeLinearEnt3d::intersectWith(const PkGePlane& plane, PkGePoint3d& point, const PkGeTol& tol) const
{
    const PkGeVector3d normal = plane.normal();
    const double approach = m_vector.dotProduct(normal);
    // Scaling the tolerance by the vector's length makes this a test of the angle alone, however
    // long the segment is.
    if (std::abs(approach) <= tol.equalVector() * m_vector.length())
        return false;
    const double parameter = (plane.pointOnPlane() - m_point).dotProduct(normal) / approach;
    const PkGePoint3d met = m_point + m_vector * parameter;
    // The point was found on the endless line, so a segment may not reach it. The caller's point
    // is left alone then.
    if (!isOn(met, tol))
        return false;
    point = met;
    return true;
}

bool PkGeLinearEnt3d::closestPoints(const PkGeLinearEnt3d& other, PkGePoint3d& here, PkGePoint3d& there) const
{
    if (isParallelTo(other))
        return false;
    const PkGeVector3d &u = m_vector, &v = other.m_vector, w = m_point - other.m_point;
    const double a = u.dotProduct(u), b = u.dotProduct(v), c = v.dotProduct(v), d = u.dotProduct(w),
                 e = v.dotProduct(w);
    // This is the squared length of the cross product of both vectors, zero for parallel ones,
    // hence the check above. Ends are ignored. For the X axis and a line along Y through (3, 0,
    // 5), the results are (3, 0, 0) and (3, 0, 5).
    const double determinant = a * c - b * b;
    here = m_point + u * ((b * e - c * d) / determinant);
    there = other.m_point + v * ((a * e - b * d) / determinant);
    return true;
}

void PkGeLine3d::getInterval(double& start, double& end) const
{
    end = std::numeric_limits<double>::infinity();
    start = -end;
}

std::unique_ptr<PkGeCurve3d> PkGeLine3d::orthoProject(const PkGePlane& plane) const
{
    const PkGePoint3d point = plane.closestPointTo(m_point);
    return std::make_unique<PkGeLine3d>(point, plane.closestPointTo(m_point + m_vector) - point);
}

void PkGeLineSeg3d::getInterval(double& start, double& end) const
{
    start = 0;
    end = 1;
}

std::unique_ptr<PkGeCurve3d> PkGeLineSeg3d::orthoProject(const PkGePlane& plane) const
{
    return std::make_unique<PkGeLineSeg3d>(plane.closestPointTo(startPoint()), plane.closestPointTo(endPoint()));
}

// --- Arcs ------------------------------------------------------------------------------------------------------------

PkGeEllipArc3d& PkGeEllipArc3d::transformBy(const PkGeMatrix3d& matrix)
{
    m_center.transformBy(matrix);
    m_first.transformBy(matrix);
    m_second.transformBy(matrix);
    return *this;
}

bool PkGeEllipArc3d::isClosed() const
{
    // The angles decide, not the end points, which also meet on an arc without any length.
    return m_end - m_start >= 2 * std::numbers::pi - PkGeContext::gTol.equalVector();
}

void PkGeEllipArc3d::getInterval(double& start, double& end) const
{
    start = m_start;
    end = m_end;
}

PkGePoint3d PkGeEllipArc3d::evalPoint(double angle) const
{
    return m_center + m_first * std::cos(angle) + m_second * std::sin(angle);
}

PkGeVector3d PkGeEllipArc3d::evalDerivative(double angle) const
{
    return m_second * std::cos(angle) - m_first * std::sin(angle);
}

double PkGeEllipArc3d::paramOf(const PkGePoint3d& point) const
{
    return FindNearest(
        m_start, m_end, [&](double angle) { return (evalPoint(angle) - point).lengthSqrd(); },
        [&](double angle) { return (evalPoint(angle) - point).dotProduct(evalDerivative(angle)); });
}

std::unique_ptr<PkGeCurve3d> PkGeEllipArc3d::orthoProject(const PkGePlane& plane) const
{
    const PkGePoint3d center = plane.closestPointTo(m_center);
    // Each axis is projected as a point and taken from the projected centre, which leaves out the
    // plane's own position. The axes may lose their right angle, but the same angles still give
    // the projected points.
    const auto project = [&](const PkGeVector3d& way) { return plane.closestPointTo(m_center + way) - center; };
    return std::make_unique<PkGeEllipArc3d>(center, project(m_first), project(m_second), m_start, m_end);
}

std::vector<PkGePoint3d> PkGeEllipArc3d::getSamplePoints(double deviation) const
{
    // A chord over an angle a leaves a circle by r · a² / 8.
    constexpr double kLargestStep = std::numbers::pi / 8, kSmallestStep = std::numbers::pi / 2000;
    const double radius = std::max(m_first.length(), m_second.length());
    // For a radius of 100 and a deviation of 0.01 the step is about 0.028, so a full turn takes
    // 223 chords. The limits keep the count sensible for tiny or huge radii.
    const double step = std::clamp(std::sqrt(8 * deviation / radius), kSmallestStep, kLargestStep);
    const int count = std::max(1, int(std::ceil((m_end - m_start) / step)));
    std::vector<PkGePoint3d> points(count + 1);
    for (int i = 0; i <= count; ++i)
        points[i] = evalPoint(m_start + (m_end - m_start) * i / count);
    return points;
}

PkGeCircArc3d::PkGeCircArc3d(const PkGePoint3d& center, const PkGeVector3d& normal, double radius)
    : PkGeCircArc3d(center, normal, normal.perpVector(), radius, 0, 2 * std::numbers::pi)
{
}

// The reference must be at a right angle to the normal, or the second axis comes out shorter and
// the curve is no circle. With the normal along Z and the reference along X the second axis is Y,
// so angles grow counterclockwise seen from the normal's tip.
PkGeCircArc3d::PkGeCircArc3d(const PkGePoint3d& center, const PkGeVector3d& normal, const PkGeVector3d& reference,
                             double radius, double startAngle, double endAngle)
    : PkGeEllipArc3d(center, reference.normal() * radius, normal.normal().crossProduct(reference.normal()) * radius,
                     startAngle, endAngle)
{
}

double PkGeCircArc3d::paramOf(const PkGePoint3d& point) const
{
    const double alongFirst = (point - m_center).dotProduct(m_first);
    const double alongSecond = (point - m_center).dotProduct(m_second);
    if (alongFirst == 0 && alongSecond == 0)
        return m_start; // all are equally near
    constexpr double kTurn = 2 * std::numbers::pi;
    // The angle lies between -180 and 180 degrees and is raised by full turns to the arc's range.
    // On an arc from 270 to 450 degrees, 0 becomes 360 and is taken, while 180 becomes 540, beyond
    // the end, so the nearer end is the answer.
    const double angle = std::atan2(alongSecond, alongFirst);
    const double onArc = angle + std::ceil((m_start - angle) / kTurn) * kTurn; // the first one after the start
    if (onArc <= m_end)
        return onArc;
    return startPoint().distanceTo(point) <= endPoint().distanceTo(point) ? m_start : m_end;
}

// --- Planes ----------------------------------------------------------------------------------------------------------

const PkGePlane PkGePlane::kXYPlane({0, 0, 0}, {1, 0, 0}, {0, 1, 0});

namespace {
PkGeVector3d HorizontalIn(const PkGeVector3d& normal)
{
    constexpr double kLying = 1e-6; // where every direction is horizontal, it is that of the X axis
    // The length is the sine of the tilt, as both vectors have length 1. A wall with the normal
    // (0, -1, 0) gets X here, and the constructor below makes its other axis Z, so it points up.
    const PkGeVector3d direction = PkGeVector3d::kZAxis.crossProduct(normal.normal());
    return direction.length() > kLying ? direction.normal() : PkGeVector3d::kXAxis;
}
} // namespace

PkGePlane::PkGePlane(const PkGePoint3d& origin, const PkGeVector3d& normal)
    : PkGePlane(origin, HorizontalIn(normal), normal.normal().crossProduct(HorizontalIn(normal)).normal())
{
}

void PkGePlanarEnt::getCoordSystem(PkGePoint3d& origin, PkGeVector3d& u, PkGeVector3d& v) const
{
    origin = m_origin;
    u = m_u;
    v = m_v;
}

PkGePlanarEnt& PkGePlanarEnt::transformBy(const PkGeMatrix3d& matrix)
{
    // The axes aren't brought back to length 1, so a scaling matrix shows in them.
    m_origin.transformBy(matrix);
    m_u.transformBy(matrix);
    m_v.transformBy(matrix);
    return *this;
}

bool PkGePlane::intersectWith(const PkGePlane& other, PkGeLine3d& line) const
{
    if (isParallelTo(other))
        return false;
    const PkGeVector3d direction = normal().crossProduct(other.normal());
    // From this plane's origin, within it and at a right angle to the line, straight to the other plane.
    PkGePoint3d point;
    // The planes aren't parallel, so this path within the first one leads to the second, and the
    // point where it arrives is on both.
    PkGeLine3d(m_origin, direction.crossProduct(normal())).intersectWith(other, point);
    line = PkGeLine3d(point, direction.normal());
    return true;
}
