/*
 * Reduces what a constraint wants to one number, an angle or a gap along one direction, and finds
 * where the second geometry must go so that this number lies between least and most. Measure reads
 * the number off; FindPlace clamps it with FindWanted and turns it back into a direction and an
 * origin. Only a copy of the second geometry is changed. Where the geometry alone leaves the side
 * open, first.turn decides, so a result of FindTurn or FindSide put there keeps later calls on the
 * same side. Directions must have length 1 or be null.
 */
#include "ky/Assembly/AssyRule.h"

#include <algorithm>
#include <cmath>
#include <numbers>

using Geometry = KYxAssyGeometry;

KYxAssyRule KYxAssyRule::OfInterfaces(KYxInterfaceUtil::EConstraintType type, bool isSecondSolution)
{
    switch (type) {
    case KYxInterfaceUtil::Mate:
        return {.facing = Facing::Opposed};
    case KYxInterfaceUtil::Flush:
        return {.facing = Facing::Same};
    case KYxInterfaceUtil::Angle:
        return {.kind = Kind::Angle};
    case KYxInterfaceUtil::Tangent:
        return {.kind = isSecondSolution ? Kind::TangentOutside : Kind::TangentInside};
    case KYxInterfaceUtil::Insert:
        return {.kind = Kind::Insert, .facing = isSecondSolution ? Facing::Opposed : Facing::Same};
    default:
        return {};
    }
}

bool KYxAssyRule::CanHold(Kind kind, const Geometry& first, const Geometry& second)
{
    using Util = KYxInterfaceUtil;
    const auto are = [&](uint32_t kinds) { return first.kind & kinds && second.kind & kinds; };
    switch (kind) {
    case Kind::Mate:
        return are(Util::GetGeometryKinds(Util::Mate));
    case Kind::Angle:
        return are(Util::GetGeometryKinds(Util::Angle));
    case Kind::Insert:
        return are(Util::GetGeometryKinds(Util::Insert));
    default:
        // Tangent needs at least one round partner: plane and cylinder pass, plane and plane
        // don't.
        return are(Util::Plane | Util::Cylinder | Util::Sphere) && !(first.IsPlane() && second.IsPlane());
    }
}

// Below that nobody can say on which side of an axis the other one is.
static constexpr double kLeastGap = 1e-7;

// How far the second one is from the first, and where it goes when that grows.
struct KYxAssyRule::Gap
{
    PkGeVector3d direction;
    double length = 0;    // behind a plane it is below 0
    bool isAside = false; // from an axis or a point, which have all sides
    // The value counts from where they touch, and of what lies inside towards the middle.
    double touching = 0;
    double sign = 1;
};

KYxAssyRule::Gap KYxAssyRule::FindGap(const Geometry& first, const Geometry& second) const
{
    const PkGeVector3d between = second.origin - first.origin;
    const bool isAlong = first.IsPlane() || second.IsPlane() || kind == Kind::Insert;
    Gap gap;
    if (isAlong) {
        // If only the second one is a plane, its normal is reversed, because between runs from
        // first to second: the length is above 0 when the first one lies in front of that plane.
        gap.direction = first.IsPlane() || !second.IsPlane() ? first.direction : -second.direction;
        gap.length = between.dotProduct(gap.direction);
    } else {
        const PkGeVector3d& axis = first.direction.isZeroLength() ? second.direction : first.direction;
        const PkGeVector3d aside = between - axis * between.dotProduct(axis);
        gap.isAside = true;
        gap.length = aside.length();
        const PkGeVector3d known = first.turn - axis * first.turn.dotProduct(axis);
        // When both are at one place, the remembered side stands in, and failing that any
        // perpendicular one.
        gap.direction = gap.length > kLeastGap  ? aside / gap.length
                        : !known.isZeroLength() ? known.normal()
                        : axis.isZeroLength()   ? PkGeVector3d::kXAxis
                                                : axis.perpVector();
    }
    const double sum = first.radius + second.radius;
    if (kind == Kind::TangentOutside)
        gap.touching = sum;
    if (kind == Kind::TangentInside) {
        // Radii 5 and 3 touch inside when the axes are 2 apart; at 1 apart the value is (1 - 2) *
        // -1 = 1. Against a plane the round one touches from behind, at minus its radius.
        gap.touching = isAlong ? -sum : std::abs(first.radius - second.radius);
        gap.sign = -1;
    }
    return gap;
}

double KYxAssyRule::FindWanted(double measured) const
{
    return std::max(least, std::min(most, measured));
}

double KYxAssyRule::Measure(const Geometry& first, const Geometry& second) const
{
    if (kind == Kind::Angle)
        return MeasureAngle(first, second);
    const Gap gap = FindGap(first, second);
    return (gap.length - gap.touching) * gap.sign;
}

// Freezes the present value, shifts the second one by way and looks whether FindPlace lets it go
// the whole way. For two mated planes a way along the normal is taken back, so it is held; one
// within the plane is not. Angle rules leave origins alone and so hold no way.
bool KYxAssyRule::HoldsAlong(const PkGeVector3d& way, const Geometry& first, const Geometry& second) const
{
    KYxAssyRule rule = *this; // also where limits leave it some play
    rule.least = rule.most = Measure(first, second);
    Geometry moved = second;
    moved.origin += way;
    const PkGeVector3d taken = rule.FindPlace(first, moved).origin - rule.FindPlace(first, second).origin;
    return (taken - way).length() > Geometry::kFit;
}

PkGeVector3d KYxAssyRule::FindSide(const Geometry& first, const Geometry& second) const
{
    const Gap gap = FindGap(first, second);
    return gap.isAside && gap.length > kLeastGap ? gap.direction : PkGeVector3d();
}

// --- Angles ----------------------------------------------------------------------------------------------------------

namespace {
// Below that nobody can say to which side one direction has turned from the other.
constexpr double kLeastTurn = 1e-6;

PkGeVector3d FindPositiveTurn(const Geometry& first, const Geometry& second)
{
    const PkGeVector3d turn = first.direction.crossProduct(second.direction);
    // The cross product flips when the second direction swings past the first; the remembered turn
    // keeps the sign of the angle.
    if (turn.length() > kLeastTurn)
        return turn.normal() * (turn.dotProduct(first.turn) < 0 ? -1 : 1);
    const PkGeVector3d known = first.turn - first.direction * first.turn.dotProduct(first.direction);
    return known.length() > kLeastTurn ? known.normal() : first.direction.crossProduct(first.direction.perpVector());
}
} // namespace

double KYxAssyRule::MeasureAngle(const Geometry& first, const Geometry& second) const
{
    const PkGeVector3d aside = FindPositiveTurn(first, second).crossProduct(first.direction);
    const double angle = std::atan2(second.direction.dotProduct(aside), second.direction.dotProduct(first.direction));
    const double middle = (least + most) / 2; // 200° is what others call -160°
    return std::isfinite(middle) ? middle + std::remainder(angle - middle, 2 * std::numbers::pi) : angle;
}

PkGeVector3d KYxAssyRule::FindTurn(const Geometry& first, const Geometry& second) const
{
    const PkGeVector3d turn = first.direction.crossProduct(second.direction);
    if (turn.length() <= kLeastTurn)
        return {};
    // Wanted 200° with directions 160° apart: the sine is below 0, so the turn is reversed, and
    // about it the same directions measure -160°, that is 200°.
    return turn.normal() * (std::sin(FindWanted(MeasureAngle(first, second))) < 0 ? -1 : 1);
}

PkGeVector3d KYxAssyRule::FindDirection(const Geometry& first, const Geometry& second) const
{
    const PkGeVector3d &axis = first.direction, &now = second.direction;
    if (axis.isZeroLength() || now.isZeroLength())
        return now;
    double angle = 0;
    if (kind == Kind::Angle) {
        angle = FindWanted(MeasureAngle(first, second));
        // 200° becomes 160° here, as without a turn the second one stays on the side where it is.
        if (first.turn.isZeroLength()) // either side will do
            angle = std::abs(std::remainder(angle, 2 * std::numbers::pi));
        return axis * std::cos(angle) + FindPositiveTurn(first, second).crossProduct(axis) * std::sin(angle);
    }
    if (first.IsPlane() != second.IsPlane()) {
        angle = std::numbers::pi / 2; // an axis lies along the plane
    } else {
        const bool hasSides = first.IsPlane() || kind == Kind::Insert;
        const bool isNearer = facing == Facing::Either || (facing == Facing::Opposed && !hasSides);
        if (isNearer ? axis.dotProduct(now) < 0 : facing == Facing::Opposed)
            angle = std::numbers::pi;
    }
    // Matters only for the right angle, as the sine is 0 for the other two: the part of the
    // present direction across the axis keeps the turn small.
    const PkGeVector3d aside = now - axis * now.dotProduct(axis);
    return axis * std::cos(angle) + (aside.isZeroLength() ? axis.perpVector() : aside.normal()) * std::sin(angle);
}

Geometry KYxAssyRule::FindPlace(const Geometry& first, const Geometry& second) const
{
    Geometry place = second;
    // The direction comes first, since FindGap must measure along the normal a second plane will
    // have, not the one it had.
    place.direction = FindDirection(first, second);
    if (kind == Kind::Angle)
        return place;
    const Gap gap = FindGap(first, place);
    // Drops the offset sideways, so that the origin lies on the first axis.
    if (kind == Kind::Insert)
        place.origin = first.origin + gap.direction * gap.length;
    // Undoes Measure. Radii 5 and 3 inside, axes 4 apart, value fixed at 1: measured is -2,
    // clamped to 1, so 2 - 1 = 1 is wanted and the origin moves by -3.
    double wanted = gap.touching + gap.sign * FindWanted((gap.length - gap.touching) * gap.sign);
    if (kind == Kind::Mate && !first.IsPlane() && !second.IsPlane())
        wanted = std::abs(wanted); // what is round has no side
    place.origin += gap.direction * (wanted - gap.length);
    return place;
}
