// How holes have room in their outlines.
#include "ky/Groups.h"
#include "ky/Sketch/RoomForHoles.h"
#include "ky/Sketch/SketchRounds.h"
#include "ky/Sketch/SketchSystem.h"

#include <algorithm>
#include <cmath>
#include <ranges>
#include <utility>

namespace kyx {

// The two nearest slanted ones that face each other.
static std::optional<std::pair<SketchWall, SketchWall>> FindSlants(const std::vector<SketchWall>& walls)
{
    std::optional<std::pair<SketchWall, SketchWall>> nearest;
    for (const SketchWall& one : walls)
        for (const SketchWall& other : walls)
            if (&one < &other && one.Faces(other) && !IsUpright(*one.side) && !IsUpright(*other.side) &&
                (!nearest || one.distance + other.distance < nearest->first.distance + nearest->second.distance))
                nearest = {one, other};
    return nearest;
}

// It is still in its outline, has its walls, and lies between them where it did.
bool SketchSystem::IsKept(const Hole& hole, std::optional<int> axis) const
{
    if (!hole.IsWithin(Now()))
        return false;
    if (!hole.outline->IsCircle())
        return true;
    const double tolerance = PkGeContext::gTol.equalPoint();
    std::vector<SketchWall> walls = FindWalls(*hole.outline->sides[0], hole.around->sides);
    std::erase_if(walls, [&](const SketchWall& wall) {
        return axis && std::abs(*axis == 0 ? wall.across.x : wall.across.y) < tolerance;
    });
    const auto getMissing = [&](const SketchWall& wall) {
        return wall.distance - wall.GetDistance(GetValues(wall.ends).data());
    };
    return std::ranges::none_of(walls, [&](const SketchWall& wall) {
        const double missing = getMissing(wall);
        const auto isOffMiddle = [&](const SketchWall& other) {
            return wall.IsOpposite(other) && std::abs(getMissing(other) - missing) > tolerance;
        };
        const std::vector<double> now = GetValues(wall.ends);
        const double least = wall.isThin ? 0 : now[SketchWall::Radius]; // of a thick one
        return wall.GetThickness(now.data()) < least || (wall.isThin && missing > tolerance) ||
               std::ranges::any_of(walls, isOffMiddle);
    });
}

void SketchSystem::Mark(const Outline& outline, bool SketchWay::*mark)
{
    for (const SketchWay* side : outline.sides)
        m_ways[side - m_ways.data()].*mark = true;
}

std::set<SketchSystem::Variable> SketchSystem::FindBody(const Hole& hole, const std::vector<Hole>& holes,
                                                        int axis) const
{
    std::set<Variable> body;
    std::set<const Outline*> added;
    const auto add = [&](const Outline* outline) {
        const std::vector<Variable> places = outline->GetPlaces(axis);
        if (added.insert(outline).second)
            body.insert(places.begin(), places.end());
    };
    add(hole.outline);
    for (size_t count = 0; count < added.size();) {
        count = added.size();
        const std::vector<Variable> bound = FindBound({body.begin(), body.end()});
        const auto isBound = [&](const Hole& other) {
            return !bound.empty() && other.around == hole.around &&
                   std::ranges::any_of(other.outline->GetPlaces(axis),
                                       [&](Variable each) { return std::ranges::find(bound, each) != bound.end(); });
        };
        for (const Hole& other : holes)
            if (added.contains(other.around) || isBound(other))
                add(other.outline);
        if (bound.empty() && count == added.size())
            return body;
    }
    return {};
}

// What only lies in its plate doesn't grow with that.
void SketchSystem::MarkUnframed(const std::vector<Hole>& holes)
{
    std::set<const Outline*> known;
    for (const Hole& first : holes) {
        if (!known.insert(first.around).second)
            continue;
        const std::vector<RoomPiece> pieces = FindPieces(*first.around, holes, AtRest(), Now());
        const std::set<const RoomPiece*> framed = FindFramed(pieces);
        auto piece = std::ranges::find(pieces, false, &RoomPiece::isSide);
        for (const Hole& hole : holes)
            if (hole.around == first.around && !framed.contains(&*piece++) && !hole.outline->IsCircle())
                Mark(*hole.outline, &SketchWay::keepsSize);
    }
}

bool SketchSystem::MakeRoom(const Outline& around, const std::vector<Hole>& holes, int axis, bool keepsFrames)
{
    std::vector<RoomPiece> pieces = FindPieces(around, holes, AtRest(), Now());
    std::vector<std::set<Variable>> bodies(1);
    auto piece = std::ranges::find(pieces, false, &RoomPiece::isSide);
    for (const Hole& hole : holes) {
        if (hole.around != &around)
            continue;
        std::set<Variable> body = FindBody(hole, holes, axis);
        const auto isHeld = [&](Variable each) {
            return IsFixed(each) ||
                   std::ranges::any_of(m_lines, [&](const auto& held) { return held.point[axis] == each; });
        };
        if (!body.empty() && std::ranges::none_of(body, isHeld)) {
            const auto isSame = [&](const auto& other) { return other.contains(*body.begin()); };
            piece->body = std::ranges::find_if(bodies, isSame) - bodies.begin();
            if (piece->body == bodies.size())
                bodies.push_back(std::move(body));
        }
        ++piece;
    }
    const std::optional<std::vector<double>> ways = FindRoom(pieces, axis, keepsFrames);
    for (size_t body = 1; ways && body < bodies.size(); ++body)
        for (const Variable each : bodies[body])
            SetValue(each, GetValue(each) + (*ways)[body]);
    return ways.has_value();
}

// False also where one is still outside, or sides lean.
bool SketchSystem::SolveWithWalls(const std::vector<Hole>& holes)
{
    std::set<const Outline*> arounds;
    for (const Hole& hole : holes)
        if (arounds.insert(hole.around).second)
            std::ranges::copy(FindWallsAtRounds(*hole.around, holes, AtRest()), std::back_inserter(m_walls));
    const bool isSolved = SolveTogether(holes);
    m_walls.clear();
    const auto isInside = [this](const Hole& hole) { return hole.outline->IsCircle() || hole.IsWithin(Now()); };
    return isSolved && KeepsUpright() && std::ranges::all_of(holes, isInside);
}

void SketchSystem::MakeRoomForOpenings(const std::vector<Hole>& holes, const std::vector<double>& before)
{
    std::set<const Outline*> arounds;
    for (const Hole& hole : holes)
        if (!hole.outline->IsCircle())
            arounds.insert(hole.around);
    std::array<std::vector<const Outline*>, 2> full; // along each axis
    for (const Outline* around : arounds)
        for (const int axis : {0, 1, 0}) // again, since those that lay beside each other may now lie in one row
            if (!MakeRoom(*around, holes, axis, true))
                full[axis].push_back(around);
    if (full[0].empty() && full[1].empty())
        return;
    const auto isFull = [&](const Outline* around, int axis) {
        return std::ranges::find(full[axis], around) != full[axis].end();
    };
    std::vector<Hole> together;
    for (const Hole& hole : holes)
        if (isFull(hole.around, 0) || isFull(hole.around, 1))
            together.push_back(hole);
    const std::vector<double> apart = GetValues();
    SetValues(before);
    if (!SolveWithWalls(together))
        SetValues(apart);
    for (const int axis : {0, 1}) {
        const std::vector<double> solved = GetValues();
        for (const auto& [geometry, numbers] : m_numbers)
            if (numbers.count > 1 && full[axis].empty())
                SetValue(numbers.first + axis, apart[numbers.first + axis]);
        if (!IsSolved())
            SetValues(solved);
    }
    for (const Outline* around : arounds)
        for (const int axis : {0, 1, 0, 1})
            if (isFull(around, 0) || isFull(around, 1))
                MakeRoom(*around, holes, axis, !isFull(around, axis));
}

// What has nothing to do with each other has no say there, until a hole isn't kept: then it is solved together with
// what lies around it.
bool SketchSystem::FindShape()
{
    const std::vector<Outline> outlines = FindRings(m_ways);
    const std::vector<Hole> all = FindHoles(outlines, AtRest());
    for (const Hole& hole : all)
        Mark(*hole.outline, &SketchWay::isWithin);
    std::vector<Hole> direct; // not in a hole of a hole. A curved slot has its place from its pivot
    std::ranges::copy_if(all, std::back_inserter(direct), [&](const Hole& hole) {
        return !hole.outline->IsCurvedSlot() && std::ranges::none_of(all, [&](const Hole& between) {
            return between.around == hole.around && std::ranges::any_of(all, [&](const Hole& inner) {
                       return inner.outline == hole.outline && inner.around == between.outline;
                   });
        });
    });
    MarkUnframed(direct);
    const std::vector<double> before = GetValues();
    if (!SolveParts({}))
        return false;
    if (m_isBound) // which has nothing to do with holes
        return true;
    std::vector<Hole> holes = all;
    std::erase_if(holes, [](const Hole& hole) { return !hole.outline->IsCircle(); });
    TakeBackHoles(holes);
    std::vector<Hole> lost;
    std::ranges::copy_if(holes, std::back_inserter(lost), [this](const Hole& hole) { return !IsKept(hole); });
    if (!lost.empty()) {
        const std::vector<double> apart = GetValues();
        SetValues(before);
        const bool isSolved = SolveTogether(lost);
        if (!isSolved)
            SetValues(apart);
        std::erase_if(holes, [&](const Hole& hole) { // what is in a row with a lost one has gone along
            const auto stays = [&](Variable each) {
                return std::abs(GetValue(each) - apart[each]) < PkGeContext::gTol.equalPoint();
            };
            return IsKept(hole) && std::ranges::all_of(hole.outline->sides[0]->center, stays);
        });
        for (const Hole& hole : holes)
            if (!PutBetweenSlants(hole) && isSolved)
                TakeBackAlongAxes(hole, apart);
    }
    MakeRoomForOpenings(direct, before);
    GoWithMiddle(outlines, all);
    return true;
}

size_t SketchSystem::CountRows() const
{
    return std::ranges::count_if(m_rows, [this](const auto& row) {
        return std::abs(GetValue(row.first) - GetValue(row.second)) < PkGeContext::gTol.equalPoint();
    });
}

// Round ones went along with a wall, though nothing says where they are along that axis. Those that went together stay
// together, and a bore in its round end.
void SketchSystem::TakeBackHoles(const std::vector<Hole>& holes)
{
    const double tolerance = PkGeContext::gTol.equalPoint();
    for (const int axis : {0, 1}) {
        const auto getCenter = [axis](const Hole& hole) { return hole.outline->sides[0]->center[axis]; };
        const auto getWay = [&](const Hole& hole) {
            return GetValue(getCenter(hole)) - GetValueAtRest(getCenter(hole));
        };
        std::vector<double> known{0};
        for (const Hole& first : holes) {
            const double way = getWay(first);
            const auto isSame = [=](double other) { return std::abs(other - way) < tolerance; };
            if (std::ranges::any_of(known, isSame))
                continue;
            known.push_back(way);
            std::vector<Hole> together;
            std::ranges::copy_if(holes, std::back_inserter(together), isSame, getWay);
            const std::vector<double> before = GetValues();
            const size_t rows = CountRows();
            for (const Hole& hole : together)
                SetValue(getCenter(hole), GetValueAtRest(getCenter(hole)));
            const auto isKept = [&](const Hole& hole) { return IsKept(hole, axis); };
            if (!IsSolved() || !IsOnLines() || CountRows() < rows || !std::ranges::all_of(together, isKept))
                SetValues(before);
        }
    }
}

// It gives way only where it must: a plate that gets lower moves none to the side.
void SketchSystem::TakeBackAlongAxes(const Hole& hole, const std::vector<double>& apart)
{
    for (const int axis : {0, 1}) {
        const Variable center = hole.outline->sides[0]->center[axis];
        const double together = GetValue(center);
        const size_t rows = CountRows();
        SetValue(center, apart[center]);
        if (!IsSolved() || CountRows() < rows || !IsKept(hole, axis))
            SetValue(center, together);
    }
}

EquationSolver SketchSystem::FreeRowOf(const SketchWay& hole) const
{
    EquationSolver freed = *this;
    Groups rows(CountVariables());
    for (const auto& [one, other] : m_rows)
        if (std::abs(GetValue(one) - GetValue(other)) < PkGeContext::gTol.equalPoint()) {
            rows.Join(one, other);
            freed.AddEquation({one, other}, [](const double* v) { return v[1] - v[0]; });
        }
    std::set<Variable> free;
    for (const SketchWay& way : m_ways)
        for (const int axis : {0, 1})
            if (way.kind == SketchWay::Kind::Circle && rows.Find(way.center[axis]) == rows.Find(hole.center[axis]))
                free.insert(way.center[axis]);
    for (Variable each = 0; each < CountVariables(); ++each)
        if (!free.contains(each))
            freed.Fix(each);
    return freed;
}

// Their distances lead it across them. For a little of that it would slide far along them: there its place counts,
// unless a value says another one.
bool SketchSystem::PutBetweenSlants(const Hole& hole)
{
    const SketchWay& circle = *hole.outline->sides[0];
    const std::vector<SketchWall> walls = FindWalls(circle, hole.around->sides);
    const SketchRounds rounds(m_ways);
    const auto isInRoundEnd = [&](const SketchWall& wall) {
        return wall.isBore || rounds.IsAround(circle, *wall.side);
    };
    const auto slants = FindSlants(walls);
    if (!slants || std::ranges::any_of(walls, isInRoundEnd))
        return false;
    const auto& [one, other] = *slants;
    std::vector<Variable> ends = one.ends;
    ends.insert(ends.end(), other.ends.begin(), other.ends.end());
    EquationSolver across = FreeRowOf(circle);
    across.AddEquation(ends, [&](const double* v) { // from the nearer one, as far as there is room
        const double its = one.GetDistance(v), others = other.GetDistance(v + one.ends.size());
        const double part = std::min(1.0, (its + others) / (one.distance + other.distance));
        return one.IsOpposite(other)           ? its - one.distance - others + other.distance
               : one.distance < other.distance ? its - one.distance * part
                                               : others - other.distance * part;
    });
    EquationSolver inPlace = across;
    inPlace.AddEquation(one.ends, [&, along = one.FindPlaceAlong(GetValues(one.ends).data())](const double* v) {
        return one.GetPlace(v).dotProduct(one.GetWay(v).normal()) - along;
    });
    const std::vector<double> before = GetValues();
    if (inPlace.Solve())
        SetValues(inPlace.GetValues());
    else if (across.Solve())
        SetValues(across.GetValues());
    const auto isBroken = [&](const SketchWall& wall) { return wall.GetThickness(GetValues(wall.ends).data()) <= 0; };
    if (!hole.IsWithin(Now()) || std::ranges::any_of(walls, isBroken))
        SetValues(before);
    return true;
}

bool SketchSystem::SolveTogether(const std::vector<Hole>& holes)
{
    std::vector<std::vector<Variable>> together;
    for (const Hole& hole : holes) {
        together.push_back({hole.outline->GetCoordinates(0)[0], hole.around->sides[0]->StartsAt()});
        Mark(*hole.around, &SketchWay::holdsHoles);
    }
    const bool mayBend = std::exchange(m_mayBend, false);
    const bool isSolved = SolveParts(std::move(together));
    m_mayBend = mayBend;
    return isSolved;
}

} // namespace kyx
