/*
 * Works out from the constraints of an assembly which faces and rims still bind two components,
 * and whether a wanted move respects them. The constructor turns constraints into holds between
 * numbered components, joins those that hold each other rigidly until no more can be joined, and
 * keeps the holds left between the two groups. Allows only reads that result, so a change of the
 * constraints needs a new object.
 */
#include "QvSrv/Assembly/Play.h"

#include "ky/Assembly/AssyConstraint.h"
#include "ky/Groups.h"

#include <algorithm>
#include <map>

namespace {
using Geometry = KYxAssyGeometry;

constexpr double kSlack = 10 * Geometry::kFit; // components stand a little less exactly than they are wanted

// Takes from the way to the point its share along the axis, which must have length 1. For the z
// axis through the origin and the point (3, 4, 7), (3, 4, 0) is left, and the distance is 5.
double GetDistance(const Geometry& axis, const PkGePoint3d& point)
{
    const PkGeVector3d way = point - axis.origin;
    return (way - axis.direction * way.dotProduct(axis.direction)).length();
}

// A rim holds all but turns about its axis, so a second one that isn't on the same axis holds these, too. So do a face
// along the axis, and three faces in a corner.
bool HoldTogether(const std::vector<Geometry>& holds)
{
    return std::ranges::any_of(holds, [&](const Geometry& one) {
        return std::ranges::any_of(holds, [&](const Geometry& other) {
            const PkGeVector3d across = one.direction.crossProduct(other.direction);
            // Paired with itself a rim gives zero for both tests, so one alone doesn't hold. A
            // face square to the axis has a parallel normal and adds nothing either.
            if (!one.IsPlane())
                return across.length() > kSlack || (!other.IsPlane() && GetDistance(one, other.origin) > kSlack);
            // Normals along x, y and z give 1. With x, y and their diagonal the product is 0, as
            // all three faces still slide along z.
            return std::ranges::any_of(
                holds, [&](const Geometry& third) { return std::abs(across.dotProduct(third.direction)) > kSlack; });
        });
    });
}
} // namespace

QVxPlay::QVxPlay(const KYxAssembly& assembly, const Instance& one, const Instance& other)
{
    struct Hold
    {
        size_t first, second;
        Geometry geometry;
    };
    std::vector<Hold> holds;
    // The two components in question get 0 and 1, which the end of the constructor relies on.
    // Others are numbered from 2 as they turn up.
    std::map<Instance, size_t> numbers{{one, 0}, {other, 1}};
    const auto getNumber = [&](const Instance& each) { return numbers.emplace(each, numbers.size()).first->second; };
    for (const TQuRef<KYxAssyConstraint>& each : assembly.GetConstraints()) {
        Geometry first, second;
        const bool hasLimits = each->IsConstrFlagOn(KYxAssyConstraint::HasMinimum | KYxAssyConstraint::HasMaximum);
        // A constraint that leaves a range, or isn't kept now, doesn't fix a distance. Leaving one
        // out only makes the play seem larger.
        if (each->IsSuppressed() || hasLimits || !each->GetGeometry(first, second) || !each->IsKept())
            continue;
        const bool areFaces = first.IsPlane() && second.IsPlane() && each->GetType() != KYxAssyConstraint::Angle;
        if (areFaces || each->GetType() == KYxAssyConstraint::Insert)
            holds.push_back({getNumber(each->GetHolder()), getNumber(each->GetMoved()), first});
    }
    kyx::Groups groups(numbers.size());
    std::map<std::pair<size_t, size_t>, std::vector<Geometry>> between;
    // Holds are sorted anew after each round, since joining A and B puts the holds of A with C and
    // of B with C together, and these may now suffice. Each further round follows a join, so the
    // loop ends.
    for (bool isComplete = false; !isComplete;) {
        between.clear();
        for (const Hold& each : holds)
            between[std::minmax(groups.Find(each.first), groups.Find(each.second))].push_back(each.geometry);
        isComplete = true;
        for (const auto& [both, geometry] : between)
            if (groups.Find(both.first) != groups.Find(both.second) && HoldTogether(geometry)) {
                groups.Join(both.first, both.second);
                isComplete = false;
            }
    }
    m_isRigid = groups.Find(0) == groups.Find(1);
    // Without holds between the two this is an empty list, and Allows then refuses nothing.
    m_holds = between[std::minmax(groups.Find(0), groups.Find(1))];
}

bool QVxPlay::Allows(const KYxAssyGeometry& now, const KYxAssyGeometry& wanted) const
{
    const PkGeVector3d way = wanted.origin - now.origin, turn = wanted.direction - now.direction;
    const auto isBeyond = [&](const PkGeVector3d& axis) { return std::abs(way.dotProduct(axis)) > kSlack; };
    // A face may lie anywhere in its own plane, so only the way along its normal counts. A rim
    // must keep its centre.
    if (m_isRigid)
        return turn.length() <= kSlack && (now.IsPlane() ? !isBeyond(wanted.direction) : way.length() <= kSlack);
    return std::ranges::none_of(m_holds, [&](const Geometry& hold) {
        const PkGeVector3d& axis = hold.direction;
        // Sliding on a face or turning about an axis keeps the angle to that axis. About z, a
        // direction may go from x to y (0), but not from x to z (1).
        if (std::abs(turn.dotProduct(axis)) > kSlack)
            return true;
        // Only a face parallel to the hold is tied to its height. A tilted one can get there by
        // sliding.
        if (now.IsPlane())
            return now.direction.crossProduct(axis).length() <= kSlack && isBeyond(axis);
        const double farther = GetDistance(hold, wanted.origin) - GetDistance(hold, now.origin);
        return isBeyond(axis) || (!hold.IsPlane() && std::abs(farther) > kSlack);
    });
}
