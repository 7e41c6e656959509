#include "ky/Sketch/RoomForHoles.h"

#include "ky/Sketch/ByEye.h"
#include "pkge232/Geometry3d.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <numeric>

namespace {
using kyx::Range;
using kyx::RoomPiece;

constexpr double kThin = 1.0 / 3; // of a hole: such a wall stays as it is
constexpr double kLeast = 0.1;    // before a wall gets thinner the hole gets smaller

// Between neighbours along an axis.
struct Wall
{
    const RoomPiece *before, *after;
    int axis;

    double GetDrawn() const { return after->drawn[axis].from - before->drawn[axis].to; }
    double GetThickness() const { return after->now[axis].from - before->now[axis].to; }
    double GetWidthOfHole() const // of the narrower one
    {
        const double width = before->drawn[axis].GetSize(), otherWidth = after->drawn[axis].GetSize();
        return before->isSide ? otherWidth : after->isSide ? width : std::min(width, otherWidth);
    }
};

std::vector<Wall> FindWalls(const std::vector<RoomPiece>& pieces, int axis)
{
    const int across = 1 - axis;
    const auto isBefore = [=](const RoomPiece& one, const RoomPiece& other) {
        return one.drawn[axis].to < other.drawn[axis].from &&
               (one.drawn[across].Overlaps(other.drawn[across]) || one.now[across].Overlaps(other.now[across]));
    };
    std::vector<Wall> walls;
    for (const RoomPiece& before : pieces)
        for (const RoomPiece& after : pieces)
            if (isBefore(before, after) && !(before.isSide && after.isSide) &&
                std::ranges::none_of(pieces, [&](const RoomPiece& each) {
                    return isBefore(before, each) && isBefore(each, after);
                }))
                walls.push_back({&before, &after, axis});
    return walls;
}

// The second body goes at least so much farther than the first.
struct Push
{
    size_t before, after;
    double by;
};

struct Bounds
{
    std::vector<double> least, most;
};

// How far each body can go; none when there is no room.
std::optional<Bounds> FindBounds(const std::vector<Push>& pushes, size_t bodies)
{
    constexpr double kEndless = std::numeric_limits<double>::infinity();
    const double tolerance = PkGeContext::gTol.equalPoint();
    Bounds bounds{std::vector(bodies, -kEndless), std::vector(bodies, kEndless)};
    bounds.least[0] = bounds.most[0] = 0;
    for (size_t round = 0; round <= bodies; ++round) {
        bool isSame = true;
        for (const auto& [before, after, by] : pushes) {
            if (bounds.least[before] + by > bounds.least[after] + tolerance) {
                bounds.least[after] = bounds.least[before] + by;
                isSame = false;
            }
            if (bounds.most[after] - by < bounds.most[before] - tolerance) {
                bounds.most[before] = bounds.most[after] - by;
                isSame = false;
            }
        }
        if (bounds.least[0] > 0 || bounds.most[0] < 0)
            return {};
        if (isSame)
            return bounds;
    }
    return {};
}

} // namespace

bool kyx::Range::Overlaps(const Range& other) const
{
    const double tolerance = PkGeContext::gTol.equalPoint();
    return from < other.to - tolerance && other.from < to - tolerance;
}

bool kyx::IsFramed(const RoomPiece& hole, const std::vector<RoomPiece>& pieces)
{
    const double thickest = kThin * std::min(hole.drawn[0].GetSize(), hole.drawn[1].GetSize());
    const auto isThick = [&](const Wall& wall) {
        return (wall.before == &hole || wall.after == &hole) && wall.GetDrawn() > thickest;
    };
    return std::ranges::none_of(FindWalls(pieces, 0), isThick) && std::ranges::none_of(FindWalls(pieces, 1), isThick);
}

// To where it was drawn, at its end that is nearer to the origin.
static double FindWayBack(const std::vector<RoomPiece>& pieces, size_t body, int axis)
{
    double nearest = std::numeric_limits<double>::max(), way = 0;
    for (const RoomPiece& piece : pieces)
        for (const auto end : {&Range::from, &Range::to})
            if (const double drawn = piece.drawn[axis].*end; piece.body == body && std::abs(drawn) < nearest) {
                nearest = std::abs(drawn);
                way = drawn - piece.now[axis].*end;
            }
    return way;
}

std::optional<std::vector<double>> kyx::FindRoom(const std::vector<RoomPiece>& pieces, int axis, bool keepsFrames)
{
    const std::vector<Wall> walls = FindWalls(pieces, axis);
    size_t bodies = 1;
    for (const RoomPiece& piece : pieces)
        bodies = std::max(bodies, piece.body + 1);
    const auto findPushes = [&](double thickest) {
        std::vector<Push> pushes;
        for (const Wall& wall : walls) {
            const double width = wall.GetWidthOfHole(), least = keepsFrames ? kLeast * width : 0;
            const double kept = std::min({wall.GetDrawn(), kThin * width, std::max(thickest, least)});
            if (wall.before->body != wall.after->body)
                pushes.push_back({wall.before->body, wall.after->body, kept - wall.GetThickness()});
        }
        return pushes;
    };
    // The thicker walls give way first, until they are all the same.
    double thickest = 0;
    for (const Wall& wall : walls)
        thickest = std::max(thickest, wall.GetDrawn());
    if (!FindBounds(findPushes(thickest), bodies)) {
        double least = 0;
        if (!FindBounds(findPushes(least), bodies))
            return {};
        while (thickest - least > PkGeContext::gTol.equalPoint()) {
            const double middle = (least + thickest) / 2;
            (FindBounds(findPushes(middle), bodies) ? least : thickest) = middle;
        }
        thickest = least;
    }
    std::vector<Push> pushes = findPushes(thickest);

    std::vector<double> ways(bodies), places(bodies, std::numeric_limits<double>::max());
    for (const RoomPiece& piece : pieces)
        places[piece.body] = std::min({places[piece.body], std::abs(piece.drawn[axis].from), std::abs(piece.drawn[axis].to)});
    std::vector<size_t> order(bodies - 1);
    std::iota(order.begin(), order.end(), 1);
    std::ranges::stable_sort(order, {}, [&](size_t body) { return places[body]; });
    for (const size_t body : order) {
        const std::optional<Bounds> bounds = FindBounds(pushes, bodies);
        if (!bounds)
            return {};
        ways[body] = std::max(bounds->least[body], std::min(bounds->most[body], keepsFrames ? FindWayBack(pieces, body, axis) : 0.0));
        pushes.push_back({0, body, ways[body]});
        pushes.push_back({body, 0, -ways[body]});
    }
    const auto isChanged = [&](const Wall& wall) {
        const double thickness = wall.GetThickness() + ways[wall.after->body] - ways[wall.before->body];
        return std::abs(thickness - wall.GetDrawn()) > PkGeContext::gTol.equalPoint() &&
               std::ranges::any_of(std::array{wall.before, wall.after}, [&](const RoomPiece* each) {
                   return !each->isSide && IsFramed(*each, pieces);
               });
    };
    if (keepsFrames && std::ranges::any_of(walls, isChanged))
        return {};
    return ways;
}
