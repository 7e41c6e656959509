// Where the parts of a sketch stay that nothing says. KeepPlaceAlong asks along each axis, and the first answer counts:
// 1. FindHub: screw holes around a bore of an earlier step stay with that.
// 2. A bore that was drawn at the origin stays there: a flange, a pivot.
// 3. FindBoreOfBolts: screw holes on a face stay about the bore between them.
// 4. FindRoundPlaces: a curved slot stays about its pivot.
// 5. FindWayBack: what was drawn in the middle of its face, or about the origin, grows to both sides, and anything else
//    from the side that is nearest to the origin, as a plate does. A slot is where its centre line is.
#include "ky/Groups.h"
#include "ky/Sketch/ByEye.h"
#include "ky/Sketch/SketchRounds.h"
#include "ky/Sketch/SketchSystem.h"

#include <algorithm>
#include <cmath>
#include <ranges>

namespace {
template <class Variables, class Get> kyx::Range GetSpan(const Variables& variables, const Get& get)
{
    const auto [least, most] = std::ranges::minmax(variables | std::views::transform(get));
    return {least, most};
}

kyx::Range GetSpan(const BBox& box, int axis)
{
    return {box.Min()[axis], box.Max()[axis]};
}
} // namespace

namespace kyx {

// Screw holes around a bore are where that is: several distances begin there, or end.
std::optional<SketchSystem::Variable> SketchSystem::FindHub(const EquationSolver& part, int axis) const
{
    std::map<std::pair<Variable, bool>, int> distances;
    for (const SketchWay& way : m_ways) {
        if (part.IsFixed(way.ends[3 + axis]) || way.kind == SketchWay::Kind::Circle || way.size > 0)
            continue;
        if (way.kind != SketchWay::Kind::Other)
            return {}; // an outline has its own place
        if (part.IsFixed(way.ends[axis]))
            continue; // as that of a radius, which begins nowhere
        if (std::abs(way.end[axis] - way.start[axis]) < byEye::kRow * way.GetLength())
            continue; // it only goes across
        ++distances[{way.ends[axis], false}];
        ++distances[{way.ends[3 + axis], true}];
    }
    const auto most = std::ranges::max_element(distances, {}, [](const auto& each) { return each.second; });
    return most == distances.end() || most->second < 2 ? std::nullopt : std::optional(most->first.first);
}

// Of all outlines that are as large as the piece, as pockets in a row.
BBox SketchSystem::FindRow(const BBox& piece) const
{
    BBox row = piece;
    for (const Outline& outline : FindRings(m_ways)) {
        const BBox other = GetReach(outline.sides);
        const PkGeVector3d difference = (other.Max() - other.Min()) - (piece.Max() - piece.Min());
        if (!outline.IsCircle() && difference.length() < byEye::kSameSize * piece.Diagonal())
            row.Extend(other);
    }
    return row;
}

// The flanks of a lever or a cam, and the shank of a rod end, are where its round ends are.
SketchSystem::RoundPlaces SketchSystem::FindRoundPlaces(const EquationSolver& part) const
{
    const SketchRounds rounds(m_ways);
    RoundPlaces places;
    bool isRound = true;
    std::vector<const SketchWay*> arcs; // that may lie about a pivot
    for (const SketchWay& way : m_ways) {
        if (part.IsFixed(way.ends[0]))
            continue;
        if (way.kind == SketchWay::Kind::Line)
            isRound = isRound && rounds.FindSpan(way);
        if (rounds.FindEye(way, false) || rounds.FindEye(way, true)) { // a shank gets wider to both sides
            const PkGeVector3d along = way.GetWay();
            const int across = std::abs(along.x) > std::abs(along.y);
            places.passed.insert({way.ends[across], way.ends[3 + across]});
        }
        if (way.kind != SketchWay::Kind::Arc)
            continue;
        arcs.push_back(&way);
        if (way.IsHalfRound() || rounds.HasPlace(way))
            places.passed.insert({way.ends[0], way.ends[1], way.ends[3], way.ends[4]});
    }
    for (const SketchBend& bend : rounds.GetBends()) {
        const PkGeVector3d along = bend.other->end - bend.other->start;
        const int axis = std::abs(along.y) > std::abs(along.x);
        places.passed.insert(bend.joint + axis);
    }
    const auto countAbout = [&](const SketchWay* arc) {
        return std::ranges::count_if(arcs, [&](const SketchWay* other) { return arc->HasCenterOf(*other); });
    };
    const auto most = std::ranges::max_element(arcs, {}, countAbout);
    if (isRound && most != arcs.end() && countAbout(*most) > 1)
        places.pivot = (*most)->center;
    return places;
}

// Of the points whose first one is part of it.
template <class IsPart>
std::vector<SketchSystem::Variable> SketchSystem::FindCoordinates(int axis, const IsPart& isPart) const
{
    std::vector<Variable> coordinates;
    for (const auto& [geometry, numbers] : m_numbers)
        if (numbers.count > 1 && std::cmp_less(axis, numbers.count) && isPart(numbers.first))
            coordinates.push_back(static_cast<Variable>(numbers.first + axis));
    std::ranges::sort(coordinates); // the same each time
    return coordinates;
}

// Outlines that a dimension only joins to others along the other axis are by themselves along this one, as two windows
// whose heights differ by a value.
std::vector<EquationSolver> SketchSystem::DivideAlong(int axis, const EquationSolver& part) const
{
    std::vector<EquationSolver> pieces{part};
    for (const Outline& outline : FindRings(m_ways)) {
        std::set<Variable> own;
        for (const SketchWay* side : outline.sides) {
            own.insert(side->ends.begin(), side->ends.end());
            if (side->kind != SketchWay::Kind::Line)
                own.insert(side->center.begin(), side->center.end());
        }
        const std::vector<Variable> along =
            FindCoordinates(axis, [&](Variable first) { return own.contains(first) && !part.IsFixed(first); });
        if (along.empty() || !part.AreLoose(along))
            continue;
        EquationSolver piece = part;
        for (Variable each = 0; each < part.CountVariables(); ++each)
            (own.contains(each) ? pieces[0] : piece).Fix(each);
        pieces.push_back(std::move(piece));
    }
    return pieces;
}

// What KeepPlace may move has no place yet while the wishes are chosen.
void SketchSystem::AnchorLoose(EquationSolver& part) const
{
    for (const int axis : {0, 1, 2})
        for (const EquationSolver& piece : DivideAlong(axis, part)) {
            const std::vector<Variable> coordinates =
                FindCoordinates(axis, [&](Variable first) { return !piece.IsFixed(first); });
            if (!coordinates.empty() && part.AreLoose(coordinates))
                part.Anchor(coordinates[0]);
        }
}

// Equal pieces all do what one in the middle of their row would: so they keep their spacing.
void SketchSystem::KeepPlace(const EquationSolver& part)
{
    for (const int axis : {0, 1, 2})
        for (const EquationSolver& piece : DivideAlong(axis, part))
            KeepPlaceAlong(axis, piece);
}

// What is level with the bore, in the order in which it was drawn, when the values only ask for lengths along that row:
// empty when they can't be had with every place across it as drawn, and for a bore alone elsewhere than at the origin.
std::vector<SketchSystem::Variable> SketchSystem::FindStayingRow(const SketchWay& bore, int axis) const
{
    Groups rows(CountVariables());
    for (const auto& [one, other] : FindLevelRows())
        rows.Join(one, other);
    std::vector<Variable> row;
    for (Variable each = 0; each < CountVariables(); ++each)
        if (rows.Find(each) == rows.Find(bore.center[axis]))
            row.push_back(each);
    if (row.size() < 2 && std::ranges::find(m_atOrigin, row[0]) == m_atOrigin.end())
        return {};
    EquationSolver level = *this;
    level.SetValues(m_rests);
    for (const Variable each : FindCoordinates(axis, [](Variable) { return true; }))
        level.Fix(each);
    return level.Solve() ? row : std::vector<Variable>();
}

// With bolt holes about it, unless an outline around them has its own place, or they lie in the middle of their face.
std::optional<SketchSystem::Variable> SketchSystem::FindBoreOfBolts(const EquationSolver& part, int axis) const
{
    const auto isOutline = [&](const SketchWay& way) {
        return (way.kind == SketchWay::Kind::Line || way.kind == SketchWay::Kind::Arc) && !way.isWithin &&
               !way.holdsBolts[axis] && !way.isAtBore[axis] && !part.IsFixed(way.StartsAt());
    };
    if (axis < 2 && std::ranges::none_of(m_ways, isOutline))
        for (const BoltHoles& each : m_boltHoles) {
            const Variable bore = each.places[0].variables[0];
            const Range drawn = GetSpan(each.GetVariables(), AtRest());
            if (each.axis == axis && !part.IsFixed(bore) &&
                !IsInMiddleOfGround(drawn, axis, byEye::kMiddle * drawn.GetSize()))
                return bore;
        }
    return {};
}

void SketchSystem::KeepPlaceAlong(int axis, const EquationSolver& part)
{
    const std::vector<Variable> coordinates =
        FindCoordinates(axis, [&](Variable first) { return !part.IsFixed(first); });
    if (coordinates.empty())
        return;
    std::vector<const SketchWay*> sides;
    for (const SketchWay& way : m_ways)
        if (way.kind == SketchWay::Kind::Line && !part.IsFixed(way.ends[0]))
            sides.push_back(&way);
    const RoundPlaces rounds = FindRoundPlaces(part);
    const BBox drawn = GetReach(sides), row = FindRow(drawn);
    std::vector<Variable> places = coordinates; // a slot is where its centre line is, however wide it gets
    std::set<Variable> corners, within;         // these only count in a part of their own
    for (const SketchWay& way : m_ways)
        if ((way.kind == SketchWay::Kind::Line || way.kind == SketchWay::Kind::Arc) && !part.IsFixed(way.ends[0]))
            (way.isWithin ? within : corners).insert({way.ends[axis], way.ends[3 + axis]});
    std::erase_if(places, [&](Variable each) {
        return rounds.passed.contains(each) || (!corners.empty() && within.contains(each));
    });
    const auto isAtOrigin = [&](Variable each) { return std::ranges::find(m_atOrigin, each) != m_atOrigin.end(); };
    if (const std::optional<Variable> hub = FindHub(part, axis))
        places = {*hub};
    else if (const auto bore = std::ranges::find_if(coordinates, isAtOrigin); bore != coordinates.end())
        places = {*bore};
    else if (const std::optional<Variable> bolted = FindBoreOfBolts(part, axis))
        places = {*bolted};
    else if (rounds.pivot && axis < 2)
        places = {(*rounds.pivot)[axis]};
    if (places.empty())
        places = coordinates;
    const double toMiddle = drawn.IsEmpty() ? 0 : row.Center()[axis] - drawn.Center()[axis];
    const double way = FindWayBack(places, axis, drawn.Diagonal(), toMiddle);
    if (way == 0 || !part.AreLoose(coordinates))
        return;
    const auto move = [&](double by) {
        for (const Variable each : coordinates)
            SetValue(each, GetValue(each) + by);
    };
    move(way);
    if (!HasShape(&part))
        move(-way);
}

void SketchSystem::TakeBack(const std::vector<Variable>& coordinates, const EquationSolver& part)
{
    const std::vector<double> before = GetValues();
    for (const Variable each : coordinates)
        SetValue(each, GetValueAtRest(each));
    if (!HasShape(&part))
        SetValues(before);
}

// What could be anywhere along an axis beside the rest is there where it was drawn, unless it has gone along with its
// ground. Where not all of that has room, as on a side that got shorter, each piece goes alone.
void SketchSystem::TakeBackLoose(const EquationSolver& part)
{
    for (const size_t axis : {0, 1}) {
        Groups pieces(CountVariables());
        for (const SketchWay& way : m_ways)
            if (way.kind == SketchWay::Kind::Line || way.kind == SketchWay::Kind::Arc) {
                pieces.Join(way.ends[axis], way.ends[3 + axis]);
                if (way.kind == SketchWay::Kind::Arc)
                    pieces.Join(way.ends[axis], way.center[axis]);
            }
        std::vector<std::pair<double, Variable>> gone; // by how far
        for (const auto& [geometry, numbers] : m_numbers)
            if (const auto each = static_cast<Variable>(numbers.first + axis); numbers.count > 1 && !part.IsFixed(each))
                gone.emplace_back(GetValue(each) - GetValueAtRest(each), each);
        std::ranges::sort(gone);
        for (auto first = gone.begin(); first != gone.end();) {
            const auto end = std::find_if(first, gone.end(), [&](const auto& each) {
                return each.first - first->first > PkGeContext::gTol.equalPoint();
            });
            std::vector<Variable> together;
            std::transform(first, end, std::back_inserter(together), [](const auto& each) { return each.second; });
            const bool isAway =
                first->first != 0 && std::abs(FindWayBack(together, axis, 0, 0)) > PkGeContext::gTol.equalPoint();
            if (isAway && part.AreLoose(together)) {
                std::map<size_t, std::vector<Variable>> alone;
                for (const Variable each : together)
                    alone[pieces.Find(each)].push_back(each);
                for (const auto& [leader, piece] : alone)
                    if (part.AreLoose(piece))
                        TakeBack(piece, part);
            }
            first = end;
        }
    }
}

double SketchSystem::FindWayBack(const std::vector<Variable>& coordinates, int axis, double size, double toMiddle) const
{
    const auto atRest = [&](Variable each) { return GetValueAtRest(each) + toMiddle; };
    const Range drawn = GetSpan(coordinates, atRest),
                now = GetSpan(coordinates, [&](Variable each) { return GetValue(each) + toMiddle; });
    if (size == 0 && drawn.GetSize() < PkGeContext::gTol.equalPoint()) // a row has no middle there
        return FindWayOfRow(coordinates, axis);
    const double nearby =
        std::max({byEye::kMiddle * drawn.GetSize(), byEye::kPixels * size, PkGeContext::gTol.equalPoint()});
    if (IsInMiddleOfGround(drawn, axis, nearby))
        return FindWayInGround(FindRim(coordinates, axis), drawn, now, axis, nearby);
    constexpr double kBeside = 0.25; // of its size: a thin sheet begins at the origin rather than lying about it
    if (std::abs(drawn.GetMiddle()) < std::clamp(kBeside * drawn.GetSize(), PkGeContext::gTol.equalPoint(), nearby))
        return drawn.GetMiddle() - now.GetMiddle();
    // A wall gets thicker inwards: what lies between the outer sides only counts where it was drawn at the origin.
    const auto isWithin = [&](Variable each) {
        const double place = atRest(each);
        return std::abs(place) > nearby &&
               std::min(place - drawn.from, drawn.to - place) > PkGeContext::gTol.equalPoint();
    };
    const Variable nearest = *std::ranges::min_element(
        coordinates, {}, [&](Variable each) { return std::pair(isWithin(each), std::abs(atRest(each))); });
    const Variable staying = FindStaying(nearest, coordinates, axis);
    return GetValueAtRest(staying) - GetValue(staying);
}

// The end of a leaning arm is only near by chance, and is elsewhere with each length. What stands level or upright
// stays instead, by its corner that is nearest to the origin.
SketchSystem::Variable SketchSystem::FindStaying(Variable nearest, const std::vector<Variable>& coordinates,
                                                 int axis) const
{
    bool isCorner = false; // a round end has its centre there
    std::vector<Variable> corners;
    for (const SketchWay& way : m_ways) {
        const std::array ends{way.ends[axis], way.ends[3 + axis]};
        if (way.kind != SketchWay::Kind::Line || std::ranges::find_first_of(ends, coordinates) == ends.end())
            continue;
        const bool endsThere = std::ranges::count(ends, nearest) > 0;
        isCorner = isCorner || endsThere;
        if (!RunsAlongAxis(way))
            continue;
        if (endsThere)
            return nearest;
        corners.insert(corners.end(), ends.begin(), ends.end());
    }
    const auto getDistance = [&](Variable each) {
        return std::hypot(GetValueAtRest(each - axis), GetValueAtRest(each - axis + 1));
    };
    return isCorner && !corners.empty() ? *std::ranges::min_element(corners, {}, getDistance) : nearest;
}

// Of holes in a row that spreads across itself stays the one that is nearest to the origin, or that was drawn first.
double SketchSystem::FindWayOfRow(const std::vector<Variable>& coordinates, int axis) const
{
    const auto isNearer = [&](Variable one, Variable other) {
        const auto getDistance = [&](Variable each) {
            return std::hypot(GetValueAtRest(each - axis), GetValueAtRest(each - axis + 1));
        };
        return getDistance(one) < (1 - byEye::kMiddle) * getDistance(other);
    };
    const Variable staying = *std::ranges::min_element(coordinates, isNearer);
    return GetValueAtRest(staying) - GetValue(staying);
}

bool SketchSystem::IsInMiddleOfGround(const Range& drawn, int axis, double nearby) const
{
    if (axis > 1 || !HasGround())
        return false;
    const BBox& ground = m_ground.first;
    return drawn.from - ground.Min()[axis] > PkGeContext::gTol.equalPoint() &&
           std::abs(drawn.GetMiddle() - m_boreInGround.value_or(ground.Center())[axis]) <
               std::max(nearby, byEye::kPixels * ground.Diagonal());
}

SketchSystem::Rim SketchSystem::FindRim(const std::vector<Variable>& places, int axis) const
{
    const Range now = GetSpan(places, Now());
    Rim rim;
    for (const Outline& outline : FindRings(m_ways)) {
        const std::vector<Variable> own = outline.GetPlaces(axis);
        if (std::ranges::find_first_of(own, places) == own.end())
            continue;
        const Range reach = outline.GetRange(axis, Now());
        rim.beyond = std::max({rim.beyond, now.from - reach.from, reach.to - now.to});
        rim.width = std::min(rim.width, outline.GetRange(axis, AtRest()).GetSize());
    }
    return rim;
}

// It grows to both sides from where it was drawn. With the middle it goes along where its walls stay as they are, or
// are thin: that goes by its holes, however far these are from each other. What was drawn around a bore only leaves
// that when it grows as much as the ground.
double SketchSystem::FindWayInGround(const Rim& rim, const Range& drawn, const Range& now, int axis,
                                     double nearby) const
{
    const Range groundDrawn = GetSpan(m_ground.first, axis), ground = GetSpan(m_ground.second, axis);
    const auto getWall = [&](const Range& own, const Range& room) { // the thinner one
        return std::min(own.from - room.from, room.to - own.to) - rim.beyond;
    };
    const double back = drawn.GetMiddle() - now.GetMiddle(), roomGrowth = ground.GetSize() - groundDrawn.GetSize();
    const double growth = now.GetSize() - drawn.GetSize();
    const Range there{now.from + back, now.to + back};
    const bool isThin = byEye::IsThin(getWall(there, ground), std::min(rim.width, drawn.GetSize()));
    const double tolerance = PkGeContext::gTol.equalPoint();
    if (std::abs(growth) < tolerance && getWall(there, ground) > getWall(drawn, groundDrawn) - tolerance)
        return back; // with its old size it has as much room as it had
    const bool growsAlike = std::abs(roomGrowth - growth) < std::min(nearby, std::abs(roomGrowth) / 2);
    const bool goesAlong = growsAlike || (!m_boreInGround && isThin);
    const double way = back + (goesAlong ? ground.GetMiddle() - groundDrawn.GetMiddle() : 0);
    // Drawn a little beside the middle it would break through a thin wall: then the middle is meant.
    const bool isLeaving =
        !m_boreInGround && getWall({now.from + way, now.to + way}, ground) < -PkGeContext::gTol.equalPoint();
    return isLeaving ? ground.GetMiddle() - now.GetMiddle() : way;
}

// What was drawn about the middle of the face stays about one: when some of it goes along with that, all does.
void SketchSystem::GoWithMiddle(const std::vector<Hole>& holes)
{
    const auto isHeld = [&](Variable each) { return std::ranges::find(m_atOrigin, each) != m_atOrigin.end(); };
    for (const int axis : {0, 1}) {
        const double way = HasGround() ? m_ground.second.Center()[axis] - m_ground.first.Center()[axis] : 0;
        if (std::abs(way) < PkGeContext::gTol.equalPoint())
            continue;
        const double nearby = byEye::kMiddle * GetSpan(m_ground.first, axis).GetSize();
        std::set<std::set<Variable>> staying;
        bool goesAlong = false;
        for (const Hole& hole : holes) {
            if (hole.around) // with which it goes along
                continue;
            const std::set<Variable> body = FindBody(hole, holes, axis);
            if (body.empty() || std::ranges::any_of(body, isHeld) ||
                !IsInMiddleOfGround(GetSpan(body, AtRest()), axis, nearby))
                continue;
            const double gone = GetSpan(body, Now()).GetMiddle() - GetSpan(body, AtRest()).GetMiddle();
            if (std::abs(gone) < std::abs(way) / 2)
                staying.insert(body);
            else if (std::abs(gone - way) < std::abs(way) / 2)
                goesAlong = true;
        }
        for (const std::set<Variable>& body : staying)
            for (const Variable each : body)
                SetValue(each, GetValue(each) + (goesAlong ? way : 0));
    }
}

} // namespace kyx
