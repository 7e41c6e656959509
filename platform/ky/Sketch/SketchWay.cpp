/*
 * Tells how sides lie to each other as drawn: parallel, square, joined, alone or around a point.
 * Directions have unit length, so their dot and cross products are the cosine and sine of the
 * angle between them, held against the tolerances for drawing by eye. Joined means that ends share
 * a variable, not that they lie in one place. Where a side is compared with a list, it is told
 * from the others by its address, so it has to be the very object to which the list points.
 */
#include "ky/Sketch/SketchWay.h"

#include "ky/Sketch/ByEye.h"

#include <algorithm>
#include <cmath>

namespace {
namespace byEye = kyx::byEye;
using kyx::SketchWay;

// A typed slant, however flat, has nothing to do with a level side: the top of a wedge turns, and its foot doesn't.
bool AreOfAKind(const SketchWay& one, const SketchWay& other)
{
    return !one.isTyped || !other.isTyped || RunsAlongAxis(one) == RunsAlongAxis(other);
}

bool RunsSquare(const SketchWay& one, const SketchWay& other)
{
    return AreOfAKind(one, other) && std::abs(one.GetDirection().dotProduct(other.GetDirection())) < byEye::kAlike;
}

// The clipped corner of a gusset has nothing to do with its slant.
bool IsMuchShorter(const SketchWay& way, const SketchWay& slant)
{
    return !RunsAlongAxis(slant) && way.GetLength() < slant.GetLength() / 2;
}

} // namespace

bool kyx::SketchWay::HasCenterOf(const SketchWay& other) const
{
    // Measured by the larger radius, so that it doesn't matter which of the two is asked.
    return middle.distanceTo(other.middle) < byEye::kRoundCenter * std::max(GetRadius(), other.GetRadius());
}

bool kyx::SketchWay::IsInMiddleOf(const SketchWay& arc) const
{
    return kind == Kind::Circle && arc.kind == Kind::Arc && start.distanceTo(arc.middle) < GetRadius();
}

bool kyx::SketchWay::GoesOnRound(const SketchWay& other) const
{
    const auto faces = [](const SketchWay& one, const SketchWay& its) { // as the two sides of a bent sheet do
        const PkGeVector3d along = one.GetDirection();
        // The point of its circle towards which the first one bulges. If that lies on its arc,
        // both cover the same direction and can't follow each other around. For the same reason no
        // arc goes on round itself.
        return IsOnArcSide(its.start, its.end, its.middle + PkGeVector3d(along.y, -along.x, 0) * its.GetRadius());
    };
    return kind == Kind::Arc && other.kind == Kind::Arc && HasCenterOf(other) &&
           std::abs(GetRadius() - other.GetRadius()) < byEye::kRoundCenter * GetRadius() && !faces(*this, other) &&
           !faces(other, *this);
}

bool kyx::SketchWay::IsHalfRoundByEye() const
{
    return kind == Kind::Arc && middle.distanceTo(GetCenter()) < byEye::kRoundCenter * GetRadius();
}

std::vector<const kyx::SketchWay*> kyx::ToPointers(const std::vector<SketchWay>& ways)
{
    // They point into the vector, and hold only as long as that neither goes nor moves its
    // elements.
    std::vector<const SketchWay*> pointers;
    for (const SketchWay& way : ways)
        pointers.push_back(&way);
    return pointers;
}

bool kyx::RunsAlongAxis(const SketchWay& way)
{
    const PkGeVector3d along = way.GetDirection();
    constexpr double kLastDigits = 1e-4; // of a drawing that was imported: more than that is a flat wedge's slant
    // For a typed side this bounds how far its end may lie off, not its angle: at a length of 100
    // the sine has to stay below 1e-6.
    const double most = way.isTyped ? std::min(byEye::kAlike, kLastDigits / way.GetLength()) : byEye::kAlike;
    return std::ranges::any_of(std::array{PkGeVector3d::kXAxis, PkGeVector3d::kYAxis, PkGeVector3d::kZAxis},
                               [&](const PkGeVector3d& axis) { return along.crossProduct(axis).length() < most; });
}

bool kyx::AreJoined(const SketchWay& one, const SketchWay& other)
{
    return std::ranges::any_of(std::array{one.StartsAt(), one.EndsAt()},
                               [&](auto end) { return end == other.StartsAt() || end == other.EndsAt(); });
}

bool kyx::RunsAlike(const SketchWay& one, const SketchWay& other)
{
    return AreOfAKind(one, other) && std::abs(one.GetDirection().crossProduct(other.GetDirection()).z) < byEye::kAlike;
}

bool kyx::BoundWeb(const SketchWay& one, const SketchWay& other, const std::vector<const SketchWay*>& ways)
{
    // What neither a line, an arc nor a circle joins is taken for an axis, which bounds nothing.
    const auto isAxis = [&](const SketchWay& side) {
        return std::ranges::none_of(ways, [&](const SketchWay* way) {
            return way != &side && way->kind != SketchWay::Kind::Other && AreJoined(*way, side);
        });
    };
    return std::abs(one.GetDirection().crossProduct(other.GetDirection()).z) < byEye::kHardlyMet &&
           one.GetCenter().distanceTo(other.GetCenter()) < std::min(one.GetLength(), other.GetLength()) / 2 &&
           !isAxis(one) && !isAxis(other);
}

bool kyx::IsAlone(const SketchWay& way, const std::vector<const SketchWay*>& ways)
{
    // An arc is never alone. For a slant of 50, a parallel side of 20 doesn't count, but one of 30
    // does. The answer depends on the list: leaving out its partner can make a side alone.
    return way.kind == SketchWay::Kind::Line && std::ranges::none_of(ways, [&](const SketchWay* other) {
               return other != &way && other->kind == SketchWay::Kind::Line &&
                      (RunsAlike(*other, way) || RunsSquare(*other, way)) && !IsMuchShorter(*other, way);
           });
}

bool kyx::CutsCorner(const SketchWay& side, const std::vector<const SketchWay*>& sides)
{
    // First the level one, then the upright one. If either is missing its length stays 0, and
    // nothing is shorter than that.
    std::array<double, 2> beside{};
    for (const SketchWay* other : sides)
        if (other != &side && other->kind == SketchWay::Kind::Line && RunsAlongAxis(*other) && AreJoined(*other, side))
            beside[std::abs(other->GetDirection().x) < 0.5] = other->GetLength();
    const auto [shorter, longer] = std::ranges::minmax(beside);
    const double length = side.GetLength();
    // A slant of 7 between 10 and 20 cuts a corner; one of 10 between 10 and 10 fails the second
    // comparison.
    return !RunsAlongAxis(side) && length < (1 + byEye::kSameSize) * shorter &&
           length < (1 - byEye::kSameSize) * longer;
}

// By how often a ray from the point meets the sides, arcs as straight as their ends lie; what is between such a side
// and its arc belongs to the other side of the outline.
bool kyx::IsWithin(const std::vector<const SketchWay*>& outline, const PkGePoint3d& point)
{
    bool isWithin = false;
    for (const SketchWay* each : outline) {
        if (each->kind == SketchWay::Kind::Circle)
            return each->start.distanceTo(point) < each->GetRadius();
        const PkGeVector3d start = each->start - point, end = each->end - point;
        const double left = start.x * end.y - end.x * start.y;
        const bool isLeft = left > 0;
        // The ray runs towards positive x. An end at the very height of the point counts as below
        // it, so a corner there isn't counted twice by the sides that pass through it.
        if ((start.y > 0) != (end.y > 0) && isLeft == (end.y > start.y))
            isWithin = !isWithin;
        // In a half round of radius 5 about the origin, closed by a line along y, the point (3, 0)
        // lies to the right of both straight ways, and no side is met. Only this turn puts it
        // within.
        if (each->kind == SketchWay::Kind::Arc && !isLeft && each->middle.distanceTo(point) < each->GetRadius())
            isWithin = !isWithin;
    }
    return isWithin;
}
