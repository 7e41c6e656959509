/*
 * Finds what lies between a round hole and the sides and arcs near it as drawn, and measures that
 * again from the values of a solver. FindWalls takes the drawn distances and records the variables
 * of each wall; the methods then expect these values in the order of that list. A wall points to
 * its side, which has to outlive it.
 */
#include "ky/Sketch/SketchWalls.h"

#include "ky/Sketch/ByEye.h"

#include <algorithm>
#include <cmath>
#include <optional>

namespace byEye = kyx::byEye;
using kyx::SketchWay;

// Where the hole is nearest to an arc around it. What lies before a round end faces the middle of that.
static std::optional<kyx::SketchWall> FindWallAtArc(const SketchWay& hole, const SketchWay& arc)
{
    constexpr double kBefore = 0.3; // of the radius: the ends of a round end lie no farther before its centre
    const double tolerance = PkGeContext::gTol.equalPoint(), radius = hole.GetRadius();
    const double reach = arc.GetRadius();
    const PkGeVector3d place = hole.start - arc.middle, chord = arc.GetDirection();
    PkGeVector3d out = place.normal();
    // If the arc doesn't reach to where the hole lies, the distance is taken square to its chord
    // instead. A half round of radius 5 about the origin that bulges to the right has out = (1,
    // 0); for a hole at (-20, 2) that gives 5 + 20 = 25.
    const bool isBefore = !kyx::IsOnArcSide(arc.start, arc.end, arc.middle + out * reach);
    if (isBefore)
        out = {chord.y, -chord.x, 0};
    const bool isRoundEnd = (arc.start - arc.middle).dotProduct(out) < kBefore * reach;
    const double distance = reach - place.dotProduct(out);
    if (hole.IsInMiddleOf(arc) || distance < radius + tolerance ||
        (isBefore && (!isRoundEnd || std::abs(place.dotProduct(chord)) > reach)))
        return {};
    return kyx::SketchWall{.side = &arc,
                           .ends = {arc.center[0], arc.center[1], arc.ends[0], arc.ends[1], hole.center[0],
                                    hole.center[1], hole.RadiusOfCircle()},
                           .across = -out,
                           .along = 0,
                           .distance = distance};
}

std::vector<kyx::SketchWall> kyx::FindWalls(const SketchWay& hole, const std::vector<const SketchWay*>& sides)
{
    const double radius = hole.GetRadius();
    std::vector<SketchWall> walls;
    for (const SketchWay* side : sides) {
        if (side->kind == SketchWay::Kind::Arc) {
            if (const std::optional<SketchWall> wall = FindWallAtArc(hole, *side))
                walls.push_back(*wall);
            continue;
        }
        const PkGeVector3d way = side->GetWay(), along = way.normal(), place = hole.start - side->start;
        PkGeVector3d across(-along.y, along.x, 0);
        // It points from the side to the hole, so the distance isn't negative, and for two sides
        // with the hole between them these directions oppose each other.
        if (place.dotProduct(across) < 0)
            across = -across;
        const double at = place.dotProduct(along), distance = place.dotProduct(across);
        // A hole beyond the ends of a side has no wall there: beside one from (0, 0) to (10, 0), a
        // hole at (4, 3) has one at 4, and a hole at (12, 3) has none.
        if (side->kind != SketchWay::Kind::Line || at < 0 || at > way.length() ||
            distance < radius + PkGeContext::gTol.equalPoint() || CutsCorner(*side, sides))
            continue;
        walls.push_back({side,
                         {side->ends[0], side->ends[1], side->ends[3], side->ends[4], hole.center[0], hole.center[1],
                          hole.RadiusOfCircle()},
                         across,
                         at,
                         distance});
    }
    for (SketchWall& wall : walls) {
        // A wall across x alone needs only the first of these, as its y counts as none; a slanted
        // one needs both.
        wall.isAtBore = wall.side->kind == SketchWay::Kind::Line && // a round end keeps its wall
                        (hole.isAtBore[0] || std::abs(wall.across.x) < byEye::kAlike) &&
                        (hole.isAtBore[1] || std::abs(wall.across.y) < byEye::kAlike);
        wall.isThin = wall.distance < byEye::kThinAtBore * radius && !IsAlone(*wall.side, sides);
    }
    return walls;
}

double kyx::SketchWall::GetDistance(const double* v) const
{
    const PkGeVector3d way = GetWay(v), place = GetPlace(v);
    if (side->kind == SketchWay::Kind::Arc)
        return place.dotProduct(across) + way.length();
    // The sign is that of the side on which the hole was drawn: once it gets across the line, its
    // distance is negative.
    const bool isLeft = side->GetWay().crossProduct(across).z > 0;
    return way.crossProduct(place).z / way.length() * (isLeft ? 1 : -1);
}

double kyx::SketchWall::FindPlaceAlong(const double* v) const
{
    const PkGeVector3d way = GetWay(v), drawnWay = side->GetWay();
    const PkGePoint3d drawn = side->start + drawnWay.normal() * along + across * distance;
    // Minmax, since a side that got shorter swaps the two. Drawn from 0 to 10 with the hole at 4,
    // and now from 20 to 36, it allows 4 to 10; the drawn place would be at -16, so the hole goes
    // to 4.
    const auto [least, most] = std::minmax({along, along + way.length() - drawnWay.length()}); // as far from each end
    return std::clamp((drawn - PkGePoint3d(v[Start], v[Start + 1], 0)).dotProduct(way.normal()), least, most);
}

bool kyx::SketchWall::Faces(const SketchWall& other) const
{
    return side->kind == SketchWay::Kind::Line && other.side->kind == SketchWay::Kind::Line &&
           across.dotProduct(other.across) < byEye::kFacing;
}

bool kyx::SketchWall::IsOpposite(const SketchWall& other) const
{
    // With 9 on one side and 11 on the other, the hole is 1 off the middle, which is measured
    // against the whole 20.
    return across.dotProduct(other.across) < byEye::kFacing &&
           std::abs(other.distance - distance) / 2 < byEye::kMiddle * (other.distance + distance);
}
