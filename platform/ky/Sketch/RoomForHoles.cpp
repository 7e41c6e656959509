#include "ky/Sketch/RoomForHoles.h"

#include "pkge232/Geometry3d.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <numeric>

namespace {
using kyx::HoleWall;
using kyx::Range;
using kyx::RoomPiece;

constexpr double kThinWall = 1.0 / 3; // of a hole: such a wall stays as it is
constexpr double kLeastWall = 0.1;    // of a hole: that gets smaller before a wall gets thinner
constexpr double kAnywhere = std::numeric_limits<double>::infinity();

bool DoOverlap(const Range& one, const Range& other)
{
    const double tolerance = PkGeContext::gTol.equalPoint();
    return one.from < other.to - tolerance && other.from < one.to - tolerance;
}

// The second body goes at least so much farther than the first.
struct Push
{
    size_t before, after;
    double by;
};

// None are thicker than this, or than they have to be.
std::vector<Push> FindPushes(const std::vector<HoleWall>& walls, double thickest, double least)
{
    std::vector<Push> pushes;
    for (const HoleWall& wall : walls) {
        const double width = wall.GetWidthOfHole();
        const double kept = std::min({wall.GetDrawn(), kThinWall * width, std::max(thickest, least * width)});
        if (wall.before->body != wall.after->body)
            pushes.push_back({wall.before->body, wall.after->body, kept - wall.GetThickness()});
    }
    return pushes;
}

// How far each body can go; none when there is no room.
std::optional<std::vector<Range>> FindBounds(const std::vector<Push>& pushes, size_t bodies)
{
    const double tolerance = PkGeContext::gTol.equalPoint();
    std::vector<Range> bounds(bodies, {-kAnywhere, kAnywhere});
    bounds[0] = {0, 0};
    for (size_t round = 0; round <= bodies; ++round) {
        bool isSame = true;
        for (const auto& [before, after, by] : pushes) {
            const double least = bounds[before].from + by, most = bounds[after].to - by;
            if (least > bounds[after].from + tolerance || most < bounds[before].to - tolerance)
                isSame = false;
            bounds[after].from = std::max(bounds[after].from, least);
            bounds[before].to = std::min(bounds[before].to, most);
        }
        if (bounds[0].GetSize() < -tolerance)
            return {};
        if (isSame)
            return bounds;
    }
    return {};
}

// The thicker walls give way first, until they are all the same.
std::optional<std::vector<Push>> FindPushesWithRoom(const std::vector<HoleWall>& walls, size_t bodies, double least)
{
    const auto hasRoom = [&](double thickest) {
        return FindBounds(FindPushes(walls, thickest, least), bodies).has_value();
    };
    if (hasRoom(kAnywhere))
        return FindPushes(walls, kAnywhere, least);
    if (!hasRoom(0))
        return {};
    Range thickest{0, 0};
    for (const HoleWall& wall : walls)
        thickest.to = std::max(thickest.to, wall.GetDrawn());
    while (thickest.GetSize() > PkGeContext::gTol.equalPoint())
        (hasRoom(thickest.GetMiddle()) ? thickest.from : thickest.to) = thickest.GetMiddle();
    return FindPushes(walls, thickest.from, least);
}

struct DrawnPlace
{
    double fromOrigin = kAnywhere; // as drawn, of the end that is nearest to it
    double wayBack = 0;            // of that
};

std::vector<DrawnPlace> FindDrawnPlaces(const std::vector<RoomPiece>& pieces, int axis)
{
    std::vector<DrawnPlace> places(1);
    for (const RoomPiece& piece : pieces) {
        places.resize(std::max(places.size(), piece.body + 1));
        for (const auto [end, in] : {std::pair(&Range::from, 1), std::pair(&Range::to, -1)}) {
            const double drawn = piece.drawn[axis].*end + in * piece.radiusDrawn;
            if (std::abs(drawn) < places[piece.body].fromOrigin)
                places[piece.body] = {std::abs(drawn), drawn - piece.now[axis].*end - in * piece.radius};
        }
    }
    return places;
}

// What is nearest to the origin goes back there first, as far as it can, and the rest gives way.
std::optional<std::vector<double>> FindWays(const std::vector<DrawnPlace>& places, std::vector<Push> pushes)
{
    std::vector<size_t> order(places.size() - 1);
    std::iota(order.begin(), order.end(), 1);
    std::ranges::stable_sort(order, {}, [&](size_t body) { return places[body].fromOrigin; });
    std::vector<double> ways(places.size());
    for (const size_t body : order) {
        const std::optional<std::vector<Range>> bounds = FindBounds(pushes, places.size());
        if (!bounds)
            return {};
        const auto [least, most] = (*bounds)[body];
        ways[body] = std::max(least, std::min(most, places[body].wayBack));
        pushes.push_back({0, body, ways[body]});
        pushes.push_back({body, 0, -ways[body]});
    }
    return ways;
}

bool AreFramesKept(const std::vector<RoomPiece>& pieces, const std::vector<HoleWall>& walls,
                   const std::vector<double>& ways)
{
    const std::set<const RoomPiece*> framed = kyx::FindFramed(pieces);
    return std::ranges::none_of(walls, [&](const HoleWall& wall) {
        const double thickness = wall.GetThickness() + ways[wall.after->body] - ways[wall.before->body];
        return (framed.contains(wall.before) || framed.contains(wall.after)) &&
               std::abs(thickness - wall.GetDrawn()) > PkGeContext::gTol.equalPoint();
    });
}

} // namespace

double kyx::HoleWall::GetWidthOfHole() const
{
    const double width = before->GetWidth(axis), otherWidth = after->GetWidth(axis);
    return before->isSide ? otherWidth : after->isSide ? width : std::min(width, otherWidth);
}

bool kyx::HoleWall::IsThin() const
{
    return GetDrawn() < kThinWall * GetWidthOfHole();
}

std::vector<kyx::HoleWall> kyx::FindWallsAlong(const std::vector<RoomPiece>& pieces, int axis, bool asDrawn)
{
    const int across = 1 - axis;
    const auto isBefore = [=](const RoomPiece& one, const RoomPiece& other) {
        return one.drawn[axis].to < other.drawn[axis].from &&
               (DoOverlap(one.drawn[across], other.drawn[across]) ||
                (!asDrawn && DoOverlap(one.now[across], other.now[across])));
    };
    std::vector<HoleWall> walls;
    for (const RoomPiece& before : pieces)
        for (const RoomPiece& after : pieces) {
            const auto isBetween = [&](const RoomPiece& each) {
                return isBefore(before, each) && isBefore(each, after);
            };
            if (!(before.isSide && after.isSide) && isBefore(before, after) && std::ranges::none_of(pieces, isBetween))
                walls.push_back({&before, &after, axis});
        }
    return walls;
}

std::set<const RoomPiece*> kyx::FindFramed(const std::vector<RoomPiece>& pieces)
{
    std::set<const RoomPiece*> framed;
    for (const RoomPiece& piece : pieces)
        if (!piece.isSide)
            framed.insert(&piece);
    for (const int axis : {0, 1})
        for (const HoleWall& wall : FindWallsAlong(pieces, axis, true))
            for (const RoomPiece* hole : {wall.before, wall.after})
                if (wall.GetDrawn() > kThinWall * std::min(hole->drawn[0].GetSize(), hole->drawn[1].GetSize()))
                    framed.erase(hole);
    return framed;
}

std::optional<std::vector<double>> kyx::FindRoom(const std::vector<RoomPiece>& pieces, int axis, bool keepsFrames)
{
    const std::vector<HoleWall> walls = FindWallsAlong(pieces, axis, false);
    const auto isBroken = [](const HoleWall& wall) { // for good, since both go the same way
        return wall.before->body == wall.after->body && wall.GetThickness() < 0;
    };
    if (std::ranges::any_of(walls, isBroken))
        return {};
    std::vector<DrawnPlace> places = FindDrawnPlaces(pieces, axis);
    if (!keepsFrames) // then they have been solved together, and stay there
        for (DrawnPlace& place : places)
            place.wayBack = 0;
    const auto pushes = FindPushesWithRoom(walls, places.size(), keepsFrames ? kLeastWall : 0);
    const std::optional<std::vector<double>> ways = pushes ? FindWays(places, *pushes) : std::nullopt;
    return ways && (!keepsFrames || AreFramesKept(pieces, walls, *ways)) ? ways : std::nullopt;
}
