/*
 * Measures how deep a drill must go and how far above its place it must begin. Boxes give the
 * depth, lengthened for other bodies that the drill meets; rays sent out against the axis give the
 * rise. Both rely on an axis of unit length that points into the body.
 */
#include "ky/Part/HoleGeometry.h"

#include "Vy-Qoj/Curvature.h"
#include "Vy-Qoj/Geometry.h"

#include <algorithm>
#include <cmath>
#include <numbers>

bool kyx::IsHollow(const VYxFACE& face, const DrillPlace& place, double radius)
{
    constexpr double kFlat = 1e-9;
    // Both have the length of the radius, so the points tested are the middle and four on the rim.
    const PkGeVector3d aside = place.axis.perpVector() * radius, across = place.axis.crossProduct(aside);
    return !vyx::is_PlanarFace(face) &&
           std::ranges::any_of(
               std::initializer_list<PkGeVector3d>{{}, aside, across, -aside, -across},
               [&](const PkGeVector3d& way) { return vyx::get_curvatures(face, place.origin + way).least < -kFlat; });
}

namespace {
constexpr double kInside = 1e-5; // clearly on one side of a face

// From the place to the last corner of the box, as that direction counts it.
double FindWayToCorner(const PkGePoint3d& place, const PkGeVector3d& way, const BBox& box)
{
    // For a box from (0, 0, 0) to (10, 10, 10), the place (5, 5, 10) and the way (0, 0, -1) this
    // is 5 to the middle and 5 on to the corner: 10. A box wholly behind the place gives 0.
    const PkGeVector3d toMiddle = box.Center() - place, half = (box.Max() - box.Min()) / 2;
    const double toCorner = std::abs(way.x) * half.x + std::abs(way.y) * half.y + std::abs(way.z) * half.z;
    return std::max(toMiddle.dotProduct(way) + toCorner, 0.0);
}

// How far above its place a drill can begin. It makes a copy from where it made the first hole: there is no more room.
double FindReach(const kyx::DrillPlace& place, double radius, const VYxBODY& body)
{
    constexpr double kDiameters = 10; // that a common drill is long
    const double length = 2 * radius * kDiameters;
    const PkGeVector3d out = -place.axis;
    const PkGePoint3d start = place.origin - place.away + out * kInside;
    double room = 0;
    VYxENTITY hit;
    // A normal against the ray means that it enters the body there, so the free room ends.
    const bool endsAtBody = vyx::ray_test_entity(start, out, vyx::get_resabs(), body, room, hit) &&
                            vyx::face_normal(VYxFACE(hit), start + out * room).dotProduct(out) < 0;
    return endsAtBody ? std::min(room, length) : length;
}

} // namespace

double kyx::FindWayThrough(const DrillPlace& place, double diameter, const VYxBODY& body,
                           std::span<const KYxBodyResult::Ptr> others)
{
    double way = FindWayToCorner(place.origin, place.axis, vyx::get_entity_box(body));
    for (bool goesOn = !others.empty(); goesOn;) {
        // The drill is longer than needed by one diameter, to meet what stands close behind. With
        // a way of 20 and a diameter of 4 it is 24 long and meets a body from 22 to 30; the next
        // one is 34 long and may meet more. This ends, because the way only grows and a body that
        // reaches no further is skipped.
        const VYxBODY drill = vyx::create_cylinder(place.origin, place.axis, diameter / 2, way + diameter);
        goesOn = false;
        for (const KYxBodyResult::Ptr& other : others) {
            const BBox box = other ? other->GetReach() : BBox();
            const double wayThere = box.IsEmpty() ? 0 : FindWayToCorner(place.origin, place.axis, box);
            if (wayThere <= way || !drill || vyx::AreApart(box, vyx::get_entity_box(drill)) ||
                !vyx::combine(other->Get(), drill, vyx::BooleanOp::Intersect))
                continue;
            way = wayThere;
            goesOn = true;
        }
    }
    return way;
}

double kyx::FindRise(const DrillPlace& place, double radius, const VYxBODY& body)
{
    constexpr double kMore = 0.05;
    constexpr int kPlaces = 16;
    const PkGeVector3d out = -place.axis, across = out.perpVector(), other = out.crossProduct(across);
    const auto findWayOut = [&](const PkGeVector3d& aside) { // 0: there is no body
        // Starting a little inside, a ray from an uncovered flat face leaves after about kInside,
        // which counts as 0 below.
        const PkGePoint3d start = place.origin + aside - out * kInside;
        double way = 0;
        VYxENTITY hit;
        const bool leaves = vyx::ray_test_entity(start, out, vyx::get_resabs(), body, way, hit) &&
                            vyx::face_normal(VYxFACE(hit), start + out * way).dotProduct(out) > 0;
        return leaves && way > 2 * kInside ? way : 0;
    };
    if (FindWayToCorner(place.origin, out, vyx::get_entity_box(body)) <= kInside)
        return 0;
    double middle = place.mayBeCovered ? findWayOut({}) : 0;
    if (middle > 0 && middle > FindReach(place, radius, body))
        middle = 0; // it stays covered
    if (!place.isFaceHollow && middle == 0)
        return 0;
    double highest = middle;
    for (int i = 0; i < kPlaces; ++i) {
        const double angle = 2 * std::numbers::pi * i / kPlaces;
        const double way = findWayOut((across * std::cos(angle) + other * std::sin(angle)) * radius);
        // With a radius of 3 and a middle of 0, a rim point at 2 counts and one at 5 doesn't.
        if (way <= middle + radius) // otherwise it is a wall beside the hole
            highest = std::max(highest, way);
    }
    // The rim may be higher between the places tested, so a twentieth of its height over the
    // middle is added: 0 and 2 give 2.1.
    return highest + (highest - middle) * kMore;
}
