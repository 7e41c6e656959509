#include "ky/Sketch/RoomForHoles.h"

#include "ky/Sketch/ByEye.h"
#include "ky/Sketch/SketchWishes.h"
#include "pkge232/Geometry3d.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <numeric>

namespace {
using kyx::HoleWall;
using kyx::Range;
using kyx::RoomPiece;
using kyx::SketchOutline;
using kyx::SketchWay;

constexpr double kLeastWall = 0.1; // of a hole: that gets smaller before a wall gets thinner
constexpr double kAnywhere = std::numeric_limits<double>::infinity();

bool DoOverlap(const Range& one, const Range& other)
{
    const double tolerance = PkGeContext::gTol.equalPoint();
    return one.from < other.to - tolerance && other.from < one.to - tolerance;
}

// What a piece takes up along the axis. A slanted side only counts as far as it runs beside the other piece, and a
// round hole has no wall towards what lies diagonally to it.
Range GetReach(const RoomPiece& piece, const RoomPiece& other, int axis, SketchOutline::Box RoomPiece::* box,
               bool RoomPiece::* falls)
{
    const Range &along = (piece.*box)[axis], &across = (piece.*box)[1 - axis], &beside = (other.*box)[1 - axis];
    if (piece.outline.IsCircle()) {
        const double radius = along.GetSize() / 2, middle = across.GetMiddle();
        const double off = std::min(std::max({beside.from - middle, middle - beside.to, 0.0}), radius);
        const double reach = std::sqrt(radius * radius - off * off);
        return {along.GetMiddle() - reach, along.GetMiddle() + reach};
    }
    if (!piece.IsSide() || across.GetSize() < PkGeContext::gTol.equalPoint())
        return along;
    const auto findPlace = [&](double place) {
        const double part = std::clamp((place - across.from) / across.GetSize(), 0.0, 1.0);
        return along.from + (piece.*falls ? 1 - part : part) * along.GetSize();
    };
    const auto [from, to] = std::minmax({findPlace(beside.from), findPlace(beside.to)});
    return {from, to};
}

// The second body goes at least so much farther than the first.
struct Push
{
    size_t before, after;
    double by;
};

// How far each body can go. In a row without room that ends before it begins; none where two push each other for ever.
std::optional<std::vector<Range>> FindBounds(const std::vector<Push>& pushes, size_t bodies)
{
    const double tolerance = PkGeContext::gTol.equalPoint();
    std::vector<Range> bounds(bodies, {-kAnywhere, kAnywhere});
    bounds[0] = {0, 0};
    for (size_t round = 0; round <= bodies; ++round) {
        const std::vector<Range> last = bounds;
        for (const auto& [before, after, by] : pushes) {
            if (after != 0)
                bounds[after].from = std::max(bounds[after].from, bounds[before].from + by);
            if (before != 0)
                bounds[before].to = std::min(bounds[before].to, bounds[after].to - by);
        }
        if (std::ranges::equal(bounds, last, [=](const Range& now, const Range& then) {
                return now.from <= then.from + tolerance && now.to >= then.to - tolerance;
            }))
            return bounds;
    }
    return {};
}

// The wall is no thicker than this, or than it has to be. Between a bore and a side it needn't get thicker at all.
Push FindPush(const HoleWall& wall, double thickest, double least)
{
    const double width = wall.GetWidthOfHole();
    const double kept = std::min({wall.GetDrawn(), kyx::byEye::kThinWall * width, std::max(thickest, least * width)});
    const bool isOfBore = (wall.before->IsSide() || wall.after->IsSide()) &&
                          (wall.before->outline.IsCircle() || wall.after->outline.IsCircle());
    const double missing = kept - wall.GetThickness();
    return {wall.before->body, wall.after->body, isOfBore ? std::min(missing, 0.0) : missing};
}

// In a row that is too short, as that of the windows in a cover, the thicker walls give way first, until they are all
// the same.
std::vector<Push> FindPushes(std::vector<HoleWall> walls, size_t bodies, double least)
{
    std::erase_if(walls, [](const HoleWall& wall) { return wall.before->body == wall.after->body; });
    std::vector<Push> pushes;
    for (const HoleWall& wall : walls) {
        const auto hasRoom = [&](double thickest) { // in all rows through this one
            std::vector<Push> all;
            for (const HoleWall& each : walls)
                all.push_back(FindPush(each, thickest, least));
            const auto [before, after, by] = FindPush(wall, thickest, least);
            const std::optional<std::vector<Range>> bounds = FindBounds(all, bodies);
            return bounds && (*bounds)[before].from + by <= (*bounds)[after].to + PkGeContext::gTol.equalPoint();
        };
        Range thickest{0, wall.GetDrawn()};
        if (hasRoom(thickest.to))
            thickest.from = thickest.to;
        while (thickest.GetSize() > PkGeContext::gTol.equalPoint())
            (hasRoom(thickest.GetMiddle()) ? thickest.from : thickest.to) = thickest.GetMiddle();
        pushes.push_back(FindPush(wall, thickest.from, least));
    }
    return pushes;
}

// Between two sides, as those of an upright with a slot. What they have gone the same way is the lesser way of both. A
// bore in their middle stays there.
struct Passage
{
    double way = 0;
    bool isInMiddle = false; // the hole, as drawn, of one that is as wide as it was
};

Passage FindPassage(const RoomPiece& hole, const std::vector<RoomPiece>& pieces, int axis)
{
    const RoomPiece *before = nullptr, *after = nullptr;
    for (const RoomPiece& side : pieces) {
        if (!side.IsSide() || !DoOverlap(side.drawn[1 - axis], hole.drawn[1 - axis]))
            continue;
        const auto [from, to] = side.drawn[axis];
        if (to < hole.drawn[axis].from && (!before || to > before->drawn[axis].to))
            before = &side;
        if (from > hole.drawn[axis].to && (!after || from < after->drawn[axis].from))
            after = &side;
    }
    if (!before || !after)
        return {};
    const Range drawn{before->drawn[axis].to, after->drawn[axis].from},
        now{before->now[axis].to, after->now[axis].from};
    const auto [least, most] = std::minmax({now.from - drawn.from, now.to - drawn.to});
    const double tolerance = PkGeContext::gTol.equalPoint();
    const SketchWay* bore = hole.outline.IsCircle() ? nullptr : hole.outline.FindBore(); // whatever its keyway
    const double off = (bore ? bore->middle[axis] : hole.drawn[axis].GetMiddle()) - drawn.GetMiddle();
    const bool isInMiddle = std::abs(off) < kyx::byEye::kMiddle * drawn.GetSize();
    const bool isBore = isInMiddle && !hole.outline.FindMiddle(axis).empty();
    const double way = isBore ? now.GetMiddle() - drawn.GetMiddle() : std::clamp(0.0, least, most);
    if (!isBore && most - least > tolerance)
        return {way};
    return {way, isInMiddle};
}

struct DrawnPlace
{
    double fromOrigin = kAnywhere; // as drawn, of the end that is nearest to it
    double wayBack = 0;            // of that
    Passage passage{};
};

std::vector<DrawnPlace> FindDrawnPlaces(const std::vector<RoomPiece>& pieces, int axis)
{
    std::vector<DrawnPlace> places(1);
    for (const RoomPiece& piece : pieces) {
        places.resize(std::max(places.size(), piece.body + 1));
        if (piece.outline.sides[0]->isAtBore[axis]) // it goes along with that
            continue;
        if (piece.outline.IsCircle()) { // which has its place already
            places[piece.body] = {0, 0, {}};
            continue;
        }
        for (double Range::* end : {&Range::from, &Range::to})
            if (const double drawn = piece.placeDrawn[axis].*end; std::abs(drawn) < places[piece.body].fromOrigin)
                places[piece.body] = {std::abs(drawn), drawn - piece.place[axis].*end,
                                      FindPassage(piece, pieces, axis)};
    }
    return places;
}

// What is nearest to the origin goes back there first, as far as it can, and the rest gives way: the pocket beside an
// upright that gets wider. With its passage goes what lies in the middle of that, or has no room any more where it was
// drawn.
std::optional<std::vector<double>> FindWays(const std::vector<DrawnPlace>& places, std::vector<Push> pushes)
{
    const double tolerance = PkGeContext::gTol.equalPoint();
    std::vector<size_t> order(places.size() - 1);
    std::iota(order.begin(), order.end(), 1);
    std::ranges::stable_sort(order, {}, [&](size_t body) { return places[body].fromOrigin; });
    std::vector<double> ways(places.size());
    for (const size_t body : order) {
        const std::optional<std::vector<Range>> bounds = FindBounds(pushes, places.size());
        if (!bounds || (*bounds)[body].GetSize() < -tolerance)
            return {};
        const auto [least, most] = (*bounds)[body];
        const auto& [fromOrigin, wayBack, passage] = places[body];
        const bool hasRoom = wayBack > least - tolerance && wayBack < most + tolerance;
        ways[body] = std::max(least, std::min(most, wayBack + (passage.isInMiddle || !hasRoom ? passage.way : 0)));
        pushes.push_back({0, body, ways[body]});
        pushes.push_back({body, 0, -ways[body]});
    }
    return ways;
}

// A bore is where its centre is, also with a keyway or flats, and a slot where those of its ends are. What was drawn in
// the middle of its plate, about the origin, grows to both sides, and so does a window between screw holes.
SketchOutline::Box FindPlace(const SketchOutline& hole, const SketchOutline::Box& drawn, const kyx::SketchValues& get)
{
    const SketchWay* bore = hole.FindBore();
    const auto find = [&](int axis) {
        const Range range = hole.GetRange(axis, get);
        const bool isInMiddle = hole.sides[0]->holdsBolts[axis] ||
                                std::abs(drawn[axis].GetMiddle()) < kyx::byEye::kMiddle * drawn[axis].GetSize();
        const double in = isInMiddle ? range.GetSize() / 2 : hole.GetRadius(get);
        return bore ? Range{get(bore->center[axis]), get(bore->center[axis])} : Range{range.from + in, range.to - in};
    };
    return {find(0), find(1)};
}

// The boards of a cupboard stay as thick.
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

std::vector<kyx::RoomPiece> kyx::FindPieces(const SketchOutline& around, const std::vector<SketchHole>& holes,
                                            const SketchValues& drawn, const SketchValues& now)
{
    std::vector<RoomPiece> pieces;
    const auto falls = [](const SketchWay& side, const SketchValues& get) {
        return (get(side.ends[3]) - get(side.ends[0])) * (get(side.ends[4]) - get(side.ends[1])) < 0;
    };
    const auto add = [&](const SketchOutline& each) {
        const SketchWay& side = *each.sides[0];
        const SketchOutline::Box box = each.GetBox(drawn);
        pieces.push_back({each, box, each.GetBox(now), FindPlace(each, box, drawn), FindPlace(each, box, now),
                          each.GetRadius(drawn), falls(side, drawn), falls(side, now)});
    };
    for (const SketchWay* side : around.sides)
        if (side->kind == SketchWay::Kind::Line)
            add({{side}});
    for (const SketchHole& hole : holes)
        if (hole.around == &around)
            add(*hole.outline);
    return pieces;
}

double kyx::HoleWall::GetThickness(bool asDrawn) const
{
    const auto getReach = [&](const RoomPiece& piece, const RoomPiece& other) {
        return asDrawn ? GetReach(piece, other, axis, &RoomPiece::drawn, &RoomPiece::fallsDrawn)
                       : GetReach(piece, other, axis, &RoomPiece::now, &RoomPiece::falls);
    };
    return getReach(*after, *before).from - getReach(*before, *after).to;
}

double kyx::HoleWall::GetWidthOfHole() const
{
    const double width = before->GetWidth(axis), otherWidth = after->GetWidth(axis);
    return before->IsSide() ? otherWidth : after->IsSide() ? width : std::min(width, otherWidth);
}

bool kyx::HoleWall::IsThin() const
{
    return byEye::IsThin(GetDrawn(), GetWidthOfHole());
}

std::vector<kyx::HoleWall> kyx::FindWallsAlong(const std::vector<RoomPiece>& pieces, int axis)
{
    const int across = 1 - axis;
    const auto isBefore = [=](const RoomPiece& one, const RoomPiece& other) {
        return one.drawn[axis].to < other.drawn[axis].from && DoOverlap(one.drawn[across], other.drawn[across]);
    };
    std::vector<HoleWall> walls;
    for (const RoomPiece& before : pieces)
        for (const RoomPiece& after : pieces) {
            const auto isBetween = [&](const RoomPiece& each) {
                return isBefore(before, each) && isBefore(each, after);
            };
            if (!(before.IsSide() && after.IsSide()) && isBefore(before, after) &&
                std::ranges::none_of(pieces, isBetween))
                walls.push_back({&before, &after, axis});
        }
    return walls;
}

std::set<const RoomPiece*> kyx::FindFramed(const std::vector<RoomPiece>& pieces)
{
    std::set<const RoomPiece*> framed;
    for (const RoomPiece& piece : pieces)
        if (!piece.IsSide() && !piece.outline.IsCircle()) // a lug may get wider around its bore
            framed.insert(&piece);
    for (const int axis : {0, 1})
        for (const HoleWall& wall : FindWallsAlong(pieces, axis))
            for (const RoomPiece* hole : {wall.before, wall.after})
                if (!byEye::IsThin(wall.GetDrawn(), std::min(hole->drawn[0].GetSize(), hole->drawn[1].GetSize())))
                    framed.erase(hole);
    return framed;
}

std::optional<std::vector<double>> kyx::FindRoom(const std::vector<RoomPiece>& pieces, int axis, bool keepsFrames)
{
    const std::vector<HoleWall> walls = FindWallsAlong(pieces, axis);
    const auto isBroken = [](const HoleWall& wall) { // for good, since both go the same way
        return wall.before->body == wall.after->body && wall.GetThickness() < 0;
    };
    if (std::ranges::any_of(walls, isBroken))
        return {};
    std::vector<DrawnPlace> places = FindDrawnPlaces(pieces, axis);
    if (!keepsFrames) // then they have been solved together, and stay there
        for (DrawnPlace& place : places)
            place = {place.fromOrigin};
    const auto ways = FindWays(places, FindPushes(walls, places.size(), keepsFrames ? kLeastWall : 0));
    return ways && (!keepsFrames || AreFramesKept(pieces, walls, *ways)) ? ways : std::nullopt;
}

double kyx::FindWayOfSides(const SketchHole& hole, int axis, const SketchValues& drawn, const SketchValues& now)
{
    const std::vector<RoomPiece> pieces = FindPieces(*hole.around, {hole}, drawn, now);
    return FindPassage(pieces.back(), pieces, axis).way;
}

std::vector<kyx::WallAtRound> kyx::FindWallsAtRounds(const SketchOutline& around, const std::vector<SketchHole>& holes,
                                                     const SketchValues& drawn)
{
    std::vector<RoomPiece> pieces = FindPieces(around, holes, drawn, drawn);
    // Slanted sides would rather let their outline get lower than that a slot gets shorter.
    std::erase_if(pieces,
                  [](const RoomPiece& piece) { return piece.IsSide() && !RunsAlongAxis(*piece.outline.sides[0]); });
    std::vector<WallAtRound> found;
    for (const int axis : {0, 1})
        for (const HoleWall& wall : FindWallsAlong(pieces, axis)) {
            const SketchEnd before = wall.before->outline.FindEnd(axis, 1, drawn);
            const SketchEnd after = wall.after->outline.FindEnd(axis, -1, drawn);
            if (before.variables.size() > 1 || after.variables.size() > 1)
                found.push_back({before, after, wall.GetDrawn(), wall.IsThin()});
        }
    return found;
}

void kyx::AddWishes(EquationSolver& solver, const std::vector<WallAtRound>& walls, int failures)
{
    for (const auto& [before, after, drawn, isThin] : walls) {
        std::vector<EquationSolver::Variable> variables = before.variables;
        variables.insert(variables.end(), after.variables.begin(), after.variables.end());
        const auto against = [&](double thickness) {
            return [=, from = before.place, to = after.place, count = before.variables.size()](const double* v) {
                return to(v + count) - from(v) - thickness;
            };
        };
        solver.AddWish(variables, against(drawn), wish::Length, (isThin ? 1 : wish::kWeak) / drawn);
        solver.AddWish(variables, against(std::pow(wish::kLeast, 1 + failures) * drawn), wish::Order, 1, true);
    }
}
