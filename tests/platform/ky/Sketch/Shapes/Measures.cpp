/*
 * Answers geometric questions about shapes, which are lists of lines, arcs and full circles. Small
 * helpers find the middle of a side, the direction to its left and the points where it meets a
 * line; the tests for solid places, crossings and opposite sides are built on them, and the
 * soundness test on those. Nothing is kept between calls. Arcs must run counterclockwise, since
 * the helpers take an arc to lie on the right of its chord.
 */
#include "Measures.h"

#include "pkge232/Curves2d.h"

#include <algorithm>

namespace {

// Positive when b points to the left of a, negative when it points to the right. For two unit
// vectors it is the sine of the angle between them.
double Cross(const PkGeVector2d& a, const PkGeVector2d& b)
{
    return a.x * b.y - a.y * b.x;
}

// A quarter turn counterclockwise, scaled to length 1 so that a dot product with it is a distance.
// The way must not have length 0.
PkGeVector2d ToLeft(const PkGeVector2d& way)
{
    return PkGeVector2d{-way.y, way.x} * (1 / way.length());
}

// From (1, 0) to (0, 1) about the origin, an arc gives about (0.71, 0.71). Going by the chord also
// works for arcs of more than half a turn.
PkGePoint2d GetMiddle(const Side& side)
{
    if (side.kind == Side::Arc) // it lies on the right of its chord
        return side.center + ToLeft(side.GetWay()) * -side.GetRadius();
    return side.kind == Side::Line ? side.center : side.start;
}

// The left of a counterclockwise arc is towards its centre, so for the circle of a bore it is the
// hollow side.
PkGeVector2d GetLeft(const Side& side, const PkGePoint2d& point)
{
    return side.kind == Side::Line ? ToLeft(side.GetWay()) : (side.center - point) * (1 / side.GetRadius());
}

// Of a point on the line or circle of the side.
bool IsBetweenEnds(const Side& side, const PkGePoint2d& point)
{
    const PkGeVector2d way = side.GetWay();
    switch (side.kind) {
    case Side::Line:
        return way.dotProduct(point - side.start) >= 0 && way.dotProduct(point - side.end) <= 0;
    case Side::Arc:
        // The chord cuts the circle in two, so one sign tells the arc from the rest, without
        // angles that wrap around.
        return Cross(way, point - side.start) <= 0;
    default:
        return true;
    }
}

std::vector<PkGePoint2d> Meet(const Side& side, const PkGeLinearEnt2d& line)
{
    std::vector<PkGePoint2d> points = side.kind == Side::Line
                                          ? PkGeLine2d(side.start, side.GetWay()).intersectWith(line)
                                          : PkGeCircArc2d(side.center, side.GetRadius()).intersectWith(line);
    std::erase_if(points, [&](const PkGePoint2d& point) { return !IsBetweenEnds(side, point); });
    return points;
}

// The line through the points in which two circles meet.
PkGeLine2d GetCommonChord(const Side& circle, const Side& other)
{
    const PkGeVector2d way = other.center - circle.center;
    const double square = way.dotProduct(way), radius = circle.GetRadius(), otherRadius = other.GetRadius();
    // The share of the way between the centres at which the chord cuts it: radii 4 and 3 with
    // centres 5 apart give (25 + 16 - 9) / 50 = 0.64. Equal centres would divide by 0.
    const double part = (square + radius * radius - otherRadius * otherRadius) / (2 * square);
    return {circle.center + way * part, ToLeft(way)};
}

bool IsSolid(const Shape& shape, const PkGePoint2d& point)
{
    const PkGeRay2d ray(point, {1, 0.3217}); // past the corners
    // An odd count means inside. A hole needs no direction of its own: its far side adds one
    // meeting to that of the outline, which makes the count even.
    size_t met = 0;
    for (const Side& side : shape)
        met += Meet(side, ray).size();
    return met % 2 == 1;
}

bool IsSolidOnLeft(const Shape& shape, const Side& side)
{
    constexpr double kBeside = 1e-4;
    const PkGePoint2d middle = GetMiddle(side);
    return IsSolid(shape, middle + GetLeft(side, middle) * kBeside);
}

} // namespace

double GetLean(const Side& line)
{
    return std::min(std::abs(line.GetWay().x), std::abs(line.GetWay().y));
}

bool RunsAlongAxis(const Side& side)
{
    return side.kind == Side::Line && GetLean(side) < kSame;
}

bool IsParallel(const Side& side, const Side& other)
{
    // Scaling by both lengths compares the sine of the angle, so long sides aren't judged more
    // strictly. Opposite directions are parallel too.
    return side.kind == Side::Line && other.kind == Side::Line &&
           std::abs(Cross(side.GetWay(), other.GetWay())) < kSame * side.GetLength() * other.GetLength();
}

bool AreAboutOneCenter(const Side& side, const Side& other)
{
    return side.kind != Side::Line && other.kind != Side::Line && side.center.distanceTo(other.center) < kSame;
}

double GetDistance(const Side& line, const PkGePoint2d& point)
{
    return std::abs(ToLeft(line.GetWay()).dotProduct(point - line.start));
}

double GetThickness(const Side& side, const Side& other)
{
    // The distance between the centres is added so that a shift shows as well: radii 5 and 3 give
    // 2, but 2.1 once the centres are 0.1 apart.
    return side.kind == Side::Line
               ? GetDistance(side, other.center)
               : std::abs(side.GetRadius() - other.GetRadius()) + side.center.distanceTo(other.center);
}

std::optional<PkGePoint2d> FindJoint(const Side& side, const Side& other)
{
    for (const PkGePoint2d& end : {side.start, side.end})
        for (const PkGePoint2d& otherEnd : {other.start, other.end})
            if (end.distanceTo(otherEnd) < kSame)
                return end;
    return {};
}

double GetTurn(const Side& side, const Side& other)
{
    const std::optional<PkGePoint2d> joint = FindJoint(side, other);
    return joint ? std::abs(Cross(GetLeft(side, *joint), GetLeft(other, *joint))) : 1;
}

bool DoCross(const Side& side, const Side& other)
{
    if (side.kind == Side::Line && other.kind != Side::Line)
        return DoCross(other, side);
    // This has to come before the common chord, which doesn't exist for equal centres.
    if (AreAboutOneCenter(side, other))
        return false;
    const auto isAtEnd = [](const Side& each, const PkGePoint2d& point) {
        constexpr double kJoint = 5e-3; // a line that is tangent to an arc meets it a little beside their joint too
        return each.kind != Side::Circle && std::min(point.distanceTo(each.start), point.distanceTo(each.end)) < kJoint;
    };
    const std::vector<PkGePoint2d> points =
        Meet(side, other.kind == Side::Line ? PkGeLine2d(other.start, other.GetWay()) : GetCommonChord(side, other));
    return std::ranges::any_of(points, [&](const PkGePoint2d& point) {
        // Meet has only checked the ends of the first side; the other one was made endless for it.
        return IsBetweenEnds(other, point) && !isAtEnd(side, point) && !isAtEnd(other, point);
    });
}

Opposite FindOpposite(const Shape& shape, size_t side, bool inMaterial)
{
    const PkGePoint2d middle = GetMiddle(shape[side]);
    const PkGeVector2d left = GetLeft(shape[side], middle);
    // In a box 10 wide and 4 high, the ray from the bottom side through the material finds the top
    // at 4; through the air it finds nothing.
    const PkGeRay2d across(middle, IsSolidOnLeft(shape, shape[side]) == inMaterial ? left : left * -1);
    Opposite nearest{side, std::numeric_limits<double>::max()};
    for (size_t i = 0; i < shape.size(); ++i)
        for (const PkGePoint2d& point : i == side ? std::vector<PkGePoint2d>() : Meet(shape[i], across))
            if (const double distance = middle.distanceTo(point); distance < nearest.distance)
                nearest = {i, distance};
    return nearest;
}

Reach GetReach(const Shape& shape, double PkGePoint2d::* axis)
{
    Reach reach{std::numeric_limits<double>::max(), std::numeric_limits<double>::lowest()};
    for (const Side& side : shape) {
        std::vector<PkGePoint2d> points{side.start, side.end};
        // An arc can reach further than its ends: the upper half of a circle of radius 1 ends at
        // height 0 but reaches 1. Its lowest point isn't on the arc, so it is left out.
        for (const double way : {side.GetRadius(), -side.GetRadius()}) {
            PkGePoint2d point = side.center;
            point.*axis += way;
            if (side.kind != Side::Line && IsBetweenEnds(side, point))
                points.push_back(point);
        }
        for (const PkGePoint2d& point : points)
            reach = {std::min(reach.least, point.*axis), std::max(reach.most, point.*axis)};
    }
    return reach;
}

bool IsSound(const Shape& shape, const Shape& other)
{
    constexpr double kLeast = 0.04;
    if (shape.size() != other.size())
        return false;
    for (size_t i = 0; i < shape.size(); ++i) {
        if (!(shape[i].GetLength() > kLeast)) // nor is it no number
            return false;
        // A hole that has slipped out of its outline turns solid inside, even if no sides cross.
        if (IsSolidOnLeft(shape, shape[i]) != IsSolidOnLeft(other, other[i]))
            return false;
        for (size_t j = 0; j < i; ++j)
            if (DoCross(shape[i], shape[j]))
                return false;
    }
    return true;
}
