/*
 * Checks a changed shape against the drawn one and throws a Fault at the first broken rule. Most
 * rules follow one pattern: they pick sides by a relation that holds in the drawing, such as
 * tangent or parallel, put it as a measure of a shape, and let ExpectStays compare that measure
 * before and after. A measure that may vary within the family is not held against the shape. Sides
 * are matched by index, so the drawn shape, the members and the changed shape must list the same
 * sides in the same order.
 */
#include "Rules.h"

#include "Measures.h"
#include "RandomRun.h"

#include <algorithm>
#include <fmt/format.h>

namespace {

constexpr double kNear = 2e-4; // nobody sees so little

std::string Tell(double length)
{
    // Four decimals are enough to tell apart two lengths that differ by more than kNear, so a
    // message doesn't show the same number twice.
    return fmt::format("{}", std::round(length * 1e4) / 1e4 + 0.0); // -0 is 0
}

std::string Tell(const Side& side)
{
    const auto at = [](const PkGePoint2d& place) { return Tell(place.x) + " " + Tell(place.y); };
    return side.name + (side.kind == Side::Circle ? " about " + at(side.center)
                                                  : " from " + at(side.start) + " to " + at(side.end));
}

// What is the same in all members of the family that the shape could have become.
void ExpectStays(const ShapeChange& change, const Shape& came, const std::string& fault, const Measure& measure,
                 double tolerance = kNear)
{
    const double drawn = measure(change.drawn), now = measure(came);
    // A difference alone is no fault: it counts only if the family keeps the measure. Keeps is
    // asked last, so only for measures that did change.
    if (std::abs(now - drawn) > tolerance && change.Keeps(measure))
        throw Fault(fault + ": " + Tell(now) + " instead of " + Tell(drawn));
}

void ExpectNoCrossing(const Shape& came)
{
    for (size_t i = 0; i < came.size(); ++i)
        for (size_t j = 0; j < i; ++j)
            if (DoCross(came[i], came[j]))
                throw Fault(Tell(came[i]) + " crosses " + Tell(came[j]));
}

// The yardstick is the smallest size among the drawn shape and the members, so a side that may
// rightly get short isn't blamed. If it is drawn 5 long and a member has 2, the fault begins below
// 0.24.
void ExpectNoHair(const ShapeChange& change, const Shape& came)
{
    constexpr double kLeast = 0.12; // of what it should be
    for (size_t i = 0; i < came.size(); ++i)
        for (double (Side::*measure)() const : {&Side::GetLength, &Side::GetRadius}) {
            double wanted = (change.drawn[i].*measure)();
            for (const Shape& member : change.members)
                wanted = std::min(wanted, (member[i].*measure)());
            if ((came[i].*measure)() < kLeast * wanted)
                throw Fault(Tell(came[i]) + " has nearly vanished");
        }
}

// The drawing decides which sides count. Lean is a length, so a long side is allowed no more drift
// from end to end than a short one.
void ExpectUpright(const ShapeChange& change, const Shape& came)
{
    for (size_t i = 0; i < came.size(); ++i)
        if (RunsAlongAxis(change.drawn[i]))
            ExpectStays(change, came, Tell(came[i]) + " leans", [i](const Shape& shape) { return GetLean(shape[i]); });
}

// The tolerance is for the sine of the angle, about 0.1 degrees. A joint that has come apart is
// caught here as well, because GetTurn then gives 1.
void ExpectTangent(const ShapeChange& change, const Shape& came)
{
    constexpr double kTangent = 2e-3;
    for (size_t i = 0; i < came.size(); ++i)
        for (size_t j = 0; j < i; ++j)
            if (GetTurn(change.drawn[i], change.drawn[j]) < kSame)
                ExpectStays(
                    change, came, Tell(came[i]) + " makes a corner with " + Tell(came[j]),
                    [i, j](const Shape& shape) { return GetTurn(shape[i], shape[j]); }, kTangent);
}

// But where bent sheet or a sector gets thicker, either arc may stay.
void ExpectRadii(const ShapeChange& change, const Shape& came)
{
    for (size_t i = 0; i < came.size(); ++i) {
        bool isOpen = came[i].kind == Side::Line;
        // One arc about the same centre with a thickness that varies is enough to free the radius;
        // which of the two arcs moved isn't asked.
        for (size_t j = 0; j < came.size(); ++j)
            if (came[i].kind == Side::Arc && came[j].kind == Side::Arc &&
                AreAboutOneCenter(change.drawn[i], change.drawn[j]))
                isOpen |= !change.Keeps([i, j](const Shape& shape) { return GetThickness(shape[i], shape[j]); });
        if (!isOpen)
            ExpectStays(change, came, Tell(came[i]) + " has another radius",
                        [i](const Shape& shape) { return shape[i].GetRadius(); });
    }
}

// Between parallel sides, or arcs about one centre.
bool IsThinWall(const Shape& shape, size_t i, const Opposite& opposite)
{
    const Side &side = shape[i], &other = shape[opposite.side];
    // The limit goes by the radius of the side looked from, so the two arcs of a wall can
    // disagree: with radii 5 and 2.5 the wall of 2.5 is thin from the outer arc (below 3) but not
    // from the inner one (1.5).
    if (!IsParallel(side, other)) // the radii of circles say enough
        return (side.kind == Side::Arc || other.kind == Side::Arc) && AreAboutOneCenter(side, other) &&
               opposite.distance < 0.6 * side.GetRadius();
    // The nearest gap beyond either face. Where there is none the distance is endless and sets no
    // limit.
    const double hole =
        std::min(FindOpposite(shape, i, false).distance, FindOpposite(shape, opposite.side, false).distance);
    // A wall of 2 with sides 10 long is thin beside a gap of 8, where the limit is 2.4, but not
    // beside a gap of 5, where it is 1.5.
    return opposite.distance < std::min({0.35 * side.GetLength(), 0.35 * other.GetLength(), 0.3 * hole});
}

void ExpectThinWalls(const ShapeChange& change, const Shape& came)
{
    // Walls are looked for in the drawing, since the changed shape may have other neighbours. An
    // opposite side equal to i means that none was found.
    for (size_t i = 0; i < came.size(); ++i)
        if (const Opposite opposite = FindOpposite(change.drawn, i, true);
            opposite.side != i && IsThinWall(change.drawn, i, opposite))
            ExpectStays(change, came,
                        "The wall between " + Tell(came[i]) + " and " + Tell(came[opposite.side]) +
                            " has another thickness",
                        [i, j = opposite.side](const Shape& shape) { return GetThickness(shape[i], shape[j]); });
}

// A curved slot stays on its centre line, where its round ends have their centres.
void ExpectCenterLines(const ShapeChange& change, const Shape& came)
{
    // For round ends of radius 1 on a centre line of radius 10, the long arcs have radii 11 and 9,
    // and either one has its centre 10 from that of an end. Widening the slot leaves this 10
    // alone.
    for (size_t i = 0; i < came.size(); ++i)
        for (size_t j = 0; j < i; ++j)
            if (came[i].kind == Side::Arc && came[j].kind == Side::Arc &&
                GetTurn(change.drawn[i], change.drawn[j]) < kSame)
                ExpectStays(change, came,
                            "The slot of " + Tell(came[i]) + " and " + Tell(came[j]) + " has another radius",
                            [i, j](const Shape& shape) { return shape[i].center.distanceTo(shape[j].center); });
}

void ExpectBoresAtOrigin(const ShapeChange& change, const Shape& came)
{
    for (size_t i = 0; i < came.size(); ++i)
        if (came[i].kind == Side::Circle && change.drawn[i].center.distanceTo({}) < kSame)
            ExpectStays(change, came, Tell(came[i]) + " has left the origin",
                        [i](const Shape& shape) { return shape[i].center.distanceTo({}); });
}

// Of a shape that stays as wide, or as high.
void ExpectBoresInMiddle(const ShapeChange& change, const Shape& came)
{
    for (double PkGePoint2d::* axis : {&PkGePoint2d::x, &PkGePoint2d::y}) {
        const auto size = [axis](const Shape& shape) {
            const Reach reach = GetReach(shape, axis);
            return reach.most - reach.least;
        };
        // When the size changes, the middle may move away from a bore that rightly stays, so this
        // axis is skipped. The other one is still checked.
        if (!change.Keeps(size) || std::abs(size(came) - size(change.drawn)) > kNear)
            continue;
        for (size_t i = 0; i < came.size(); ++i) {
            const auto way = [i, axis](const Shape& shape) {
                const Reach reach = GetReach(shape, axis);
                return std::abs(shape[i].center.*axis - (reach.least + reach.most) / 2);
            };
            if (came[i].kind == Side::Circle && way(change.drawn) < kSame)
                ExpectStays(change, came, Tell(came[i]) + " has left the middle", way);
        }
    }
}

// The arms of a hub go on pointing to its bore, and so do notches.
void ExpectArmsInMiddle(const ShapeChange& change, const Shape& came)
{
    const Shape& drawn = change.drawn;
    // Written as i + 2 because size() - 2 would wrap around for a shape with fewer than three
    // sides.
    for (size_t i = 0; i + 2 < came.size(); ++i) {
        const Side &end = drawn[i + 1], &side = drawn[i], &other = drawn[i + 2];
        // Neighbours in the list may belong to different rings, so the joints are checked too.
        const bool isArm =
            end.kind == Side::Line && IsParallel(side, other) && FindJoint(side, end) && FindJoint(end, other);
        for (size_t bore = 0; bore < came.size(); ++bore) {
            const auto off = [i, bore](const Shape& shape) {
                const PkGePoint2d& center = shape[bore].center;
                return std::abs(GetDistance(shape[i], center) - GetDistance(shape[i + 2], center));
            };
            // The bore has to lie further from the line of the tip than the arm is long, so a hole
            // within the arm itself doesn't count.
            if (isArm && came[bore].kind == Side::Circle && off(drawn) < kSame &&
                GetDistance(end, drawn[bore].center) > side.GetLength())
                ExpectStays(change, came,
                            Tell(came[i]) + " and " + Tell(came[i + 2]) + " aren't evenly beside " + Tell(came[bore]),
                            off);
        }
    }
}

} // namespace

// The first fault ends the run, so the order decides which one is told. Crossings and vanished
// sides come first, as they hold whatever the family keeps.
void ExpectKept(const ShapeChange& change, const Shape& came)
{
    ExpectNoCrossing(came);
    ExpectNoHair(change, came);
    ExpectUpright(change, came);
    ExpectTangent(change, came);
    ExpectRadii(change, came);
    ExpectThinWalls(change, came);
    ExpectCenterLines(change, came);
    ExpectBoresAtOrigin(change, came);
    ExpectBoresInMiddle(change, came);
    ExpectArmsInMiddle(change, came);
}

// Stricter than ExpectKept: no family is asked, and each side must have its ends and centre where
// they were, in the same direction.
void ExpectAsDrawn(const Shape& drawn, const Shape& came)
{
    for (size_t i = 0; i < came.size(); ++i)
        for (PkGePoint2d Side::* place : {&Side::start, &Side::end, &Side::center})
            if ((came[i].*place).distanceTo(drawn[i].*place) > kNear)
                throw Fault(Tell(came[i]) + " isn't where it was drawn," + Tell(drawn[i]));
}
