// How holes have room in their outlines. Behind each pass stands an ordinary sketch that needs it. FindShape runs them
// in this order:
// 1. HoldInRoundEnds ties a bore to the round end in which it lies: a lever drawn by eye.
// 2. SolveParts solves what hangs together, by the wishes (ky/Sketch/SketchWishes.h). All that follows only looks after
//    what this has left, and takes back what doesn't fit.
// 3. MakeRoomForBores solves round holes that have lost their walls together with what lies around them: a plate that
//    gets lower than its bores are high. After that
//    - StayAround keeps the outline at its bores: the lug of a lever when the arm with the jaw gets longer;
//    - PutBetweenSlants leads bores across with both sides: a tapered strap;
//    - PutBack takes those back that have gone along for nothing: a plate that gets longer.
// 4. GoWithRows takes openings along with the one of their row that has gone farthest: a grille with one slot put
// higher.
// 5. MakeRoomForOpenings moves what is in the way of something else as a whole, or solves it together with its outline
//    where that is full (ky/Sketch/RoomForHoles.h): the windows of a cover, the compartments of a cupboard.
// 6. GoWithMiddle takes all along that was drawn about the middle of a face when some of it goes: screw holes about the
//    pocket of a lid.
// A bore keeps much thicker walls than slots and pockets, and its place between two sides.
#include "ky/Groups.h"
#include "ky/Sketch/ByEye.h"
#include "ky/Sketch/RoomForHoles.h"
#include "ky/Sketch/SketchRounds.h"
#include "ky/Sketch/SketchSystem.h"
#include "ky/Sketch/SketchWalls.h"

#include <algorithm>
#include <cmath>
#include <ranges>
#include <utility>

namespace kyx {

static bool IsSame(double one, double other)
{
    return std::abs(one - other) < PkGeContext::gTol.equalPoint();
}

// Two slanted ones that face each other.
static std::optional<std::pair<SketchWall, SketchWall>> FindSlants(const std::vector<SketchWall>& walls)
{
    for (const SketchWall& one : walls)
        for (const SketchWall& other : walls)
            if (&one < &other && one.Faces(other) && !RunsAlongAxis(*one.side) && !RunsAlongAxis(*other.side))
                return std::pair(one, other);
    return {};
}

// It is still in its outline, has its walls, and lies between them where it did.
bool SketchSystem::IsKept(const Hole& bore, std::optional<int> axis) const
{
    if (!bore.IsWithin(Now()) || bore.outline->Crosses(*bore.around, Now(), Now()))
        return false;
    const double tolerance = PkGeContext::gTol.equalPoint();
    std::vector<SketchWall> walls = FindWalls(*bore.outline->sides[0], bore.around->sides);
    std::erase_if(walls, [&](const SketchWall& wall) {
        return axis && std::abs(*axis == 0 ? wall.across.x : wall.across.y) < tolerance;
    });
    const auto getMissing = [&](const SketchWall& wall) {
        return wall.distance - wall.GetDistance(GetValues(wall.ends).data());
    };
    return std::ranges::none_of(walls, [&](const SketchWall& wall) {
        const double missing = getMissing(wall);
        const double hair = std::max(tolerance, byEye::kRow * wall.distance); // sides drawn by eye got level meanwhile
        const auto isOffMiddle = [&](const SketchWall& other) {
            return wall.IsOpposite(other) && std::abs(getMissing(other) - missing) > tolerance;
        };
        const std::vector<double> now = GetValues(wall.ends);
        const double least = wall.isThin ? 0 : now[SketchWall::Radius]; // of a thick one
        const bool isOff = wall.isThin && missing > hair;
        return wall.GetThickness(now.data()) < least ||
               (!wall.isAtBore && (isOff || std::ranges::any_of(walls, isOffMiddle)));
    });
}

void SketchSystem::Mark(const Outline& outline, bool SketchWay::* mark, bool isSo)
{
    for (const SketchWay* side : outline.sides)
        m_ways[side - m_ways.data()].*mark = isSo;
}

std::set<SketchSystem::Variable> SketchSystem::FindBody(const Hole& hole, const std::vector<Hole>& holes,
                                                        int axis) const
{
    std::set<Variable> body;
    std::set<const SketchWay*> added; // the first side of each outline
    const auto add = [&](const Outline& outline) {
        const std::vector<Variable> places = outline.GetPlaces(axis);
        body.insert(places.begin(), places.end());
        added.insert(outline.sides[0]);
    };
    add(*hole.outline);
    for (size_t count = 0; count < added.size();) {
        count = added.size();
        std::vector<Variable> bound = FindBound({body.begin(), body.end()});
        const auto isPart = [&](Variable each) { return body.contains(each); };
        for (const BoltHoles& each : m_boltHoles)
            if (const std::vector<Variable> own = each.GetVariables();
                each.axis == axis && std::ranges::any_of(own, isPart))
                std::ranges::remove_copy_if(own, std::back_inserter(bound), isPart);
        for (const OpeningsInRow& row : m_openingRows)
            if (const auto& [one, other, drawn] = row.ends[0];
                row.axis == axis && isPart(one) != isPart(other) && IsSame(row.GetMissing(Now()), 0))
                bound.push_back(isPart(one) ? other : one);
        const auto isBound = [&](Variable each) { return std::ranges::find(bound, each) != bound.end(); };
        for (const Hole& other : holes)
            if ((other.around && added.contains(other.around->sides[0])) ||
                (other.around == hole.around && std::ranges::any_of(other.outline->GetPlaces(axis), isBound)))
                add(*other.outline);
        if (bound.empty() && count == added.size())
            return std::ranges::any_of(body, [this](Variable each) { return IsFixed(each); }) ? std::set<Variable>()
                                                                                              : body;
    }
    return {};
}

static std::set<const SketchOutline*> FindArounds(const std::vector<SketchHole>& holes)
{
    std::set<const SketchOutline*> arounds;
    for (const SketchHole& hole : holes)
        arounds.insert(hole.around);
    return arounds;
}

// What only lies in its plate doesn't grow with that, as a slot in a board, but for a hexagon: with a value across its
// flats that grows as a whole.
void SketchSystem::MarkUnframed(const std::vector<Hole>& holes)
{
    for (const Outline* around : FindArounds(holes)) {
        const std::vector<RoomPiece> pieces = FindPieces(*around, holes, AtRest(), Now());
        const std::set<const RoomPiece*> framed = FindFramed(pieces);
        for (const RoomPiece& piece : pieces)
            if (!piece.IsSide() && !piece.outline.IsCircle() && !framed.contains(&piece) && !piece.outline.IsRegular())
                Mark(piece.outline, &SketchWay::keepsSize);
    }
}

// What has gone takes its row along, as a window that is put higher, and what has a value of its own above all.
void SketchSystem::GoWithRows(const std::vector<Hole>& holes, const std::vector<double>& before)
{
    const auto findBody = [&](Variable place, int axis) {
        const auto hole = std::ranges::find_if(holes, [&](const Hole& each) {
            const std::vector<Variable> places = each.outline->GetPlaces(axis);
            return std::ranges::find(places, place) != places.end();
        });
        return FindBody(*hole, holes, axis);
    };
    const auto getWay = [&](Variable each) { return std::abs(GetValue(each) - before[each]); };
    bool hasGone = true;
    for (size_t i = 0; hasGone && i < m_openingRows.size(); ++i) { // from one to the next
        hasGone = false;
        for (const OpeningsInRow& row : m_openingRows) {
            const double missing = row.GetMissing(Now());
            if (IsSame(missing, 0))
                continue;
            const auto& [one, other, drawn] = row.ends[0];
            const std::set<Variable> body = findBody(one, row.axis), its = findBody(other, row.axis);
            const bool goesFirst = its.empty() || (!body.empty() && getWay(one) < getWay(other));
            for (const Variable each : goesFirst ? body : its) {
                SetValue(each, GetValue(each) + (goesFirst ? missing : -missing));
                hasGone = true;
            }
        }
    }
}

bool SketchSystem::MakeRoom(const Outline& around, const std::vector<Hole>& holes, int axis, bool keepsFrames)
{
    std::vector<RoomPiece> pieces = FindPieces(around, holes, AtRest(), Now());
    std::vector<std::set<Variable>> bodies(1);
    for (RoomPiece& piece : pieces) {
        if (piece.IsSide())
            continue;
        std::set<Variable> body = FindBody({&piece.outline, &around}, holes, axis);
        if (body.empty())
            continue;
        const auto isSame = [&](const auto& other) { return other.contains(*body.begin()); };
        piece.body = std::ranges::find_if(bodies, isSame) - bodies.begin();
        if (piece.body == bodies.size())
            bodies.push_back(std::move(body));
    }
    const std::optional<std::vector<double>> ways = FindRoom(pieces, axis, keepsFrames);
    for (size_t body = 1; ways && body < bodies.size(); ++body)
        for (const Variable each : bodies[body])
            SetValue(each, GetValue(each) + (*ways)[body]);
    return ways.has_value();
}

// False also where one is still outside.
bool SketchSystem::SolveWithWalls(const std::vector<Hole>& holes)
{
    for (const Outline* around : FindArounds(holes))
        std::ranges::copy(FindWallsAtRounds(*around, holes, AtRest()), std::back_inserter(m_walls));
    const bool isSolved = SolveTogether(holes);
    m_walls.clear();
    const auto isInside = [this](const Hole& hole) { return hole.outline->IsCircle() || hole.IsWithin(Now()); };
    return isSolved && std::ranges::all_of(holes, isInside);
}

// A plate whose height has a value can't get higher for its windows: then they get lower rather than their walls
// thinner. False when there are none of these.
bool SketchSystem::LetShrink(const std::vector<Hole>& holes, const FullOutlines& full, const std::vector<double>& apart)
{
    bool hasShrinking = false;
    for (const Hole& hole : holes)
        for (const int axis : {0, 1}) {
            const double size = hole.around->GetRange(axis, [&](Variable each) { return apart[each]; }).GetSize();
            const bool hasGrown = hole.around->GetRange(axis, Now()).GetSize() > size + PkGeContext::gTol.equalPoint();
            if (full[axis].contains(hole.around) && !hasGrown && !hole.outline->FindBore()) {
                Mark(*hole.outline, &SketchWay::keepsSize, false);
                hasShrinking = true;
            }
        }
    return hasShrinking;
}

// Where they have none apart, they are solved together with the outline around them.
void SketchSystem::MakeRoomForOpenings(const std::vector<Hole>& holes, const std::vector<double>& before)
{
    FullOutlines full;
    for (const Outline* around : FindArounds(holes))
        for (const int axis : {0, 1})
            if (!MakeRoom(*around, holes, axis, true))
                full[axis].insert(around);
    const auto isFull = [&](const Outline* around) { return full[0].contains(around) || full[1].contains(around); };
    std::vector<Hole> together;
    std::ranges::copy_if(holes, std::back_inserter(together), isFull, &Hole::around);
    if (together.empty())
        return;
    const std::vector<double> apart = GetValues();
    const auto solve = [&] {
        SetValues(before);
        if (!SolveWithWalls(together))
            SetValues(apart);
    };
    solve();
    if (LetShrink(together, full, apart))
        solve();
    for (const int axis : {0, 1}) { // beside a window that gets lower a bore doesn't go to the side
        const std::vector<double> solved = GetValues();
        for (const auto& [geometry, numbers] : m_numbers)
            if (numbers.count > 1 && full[axis].empty())
                SetValue(numbers.first + axis, apart[numbers.first + axis]);
        if (!IsSolved())
            SetValues(solved);
    }
    for (const Outline* around : FindArounds(together))
        for (const int axis : {0, 1})
            MakeRoom(*around, holes, axis, !full[axis].contains(around));
}

// Solves the outline again around the bores in these places: the lug of a lever may have gone off with its jaw. That
// counts when all bores are kept then, and either weren't before, or nothing moves that stayed there, as the foot of a
// T whose head has bores, nor do more sides change: a notch isn't cut less deep for a bore below it.
void SketchSystem::StayAround(const std::vector<Hole>& bores, const std::vector<double>& places,
                              const std::vector<double>& before)
{
    const auto areKept = [&] { return std::ranges::all_of(bores, [this](const Hole& bore) { return IsKept(bore); }); };
    const std::vector<double> solved = GetValues();
    const bool wereKept = areKept();
    const auto countChanged = [&] {
        return std::ranges::count_if(m_ends, [&](const auto& ends) {
            return std::ranges::any_of(ends, [&](const auto& each) {
                const auto& [start, end] = each;
                return !IsSame(GetValue(end) - GetValue(start), before[end] - before[start]);
            });
        });
    };
    const auto changed = countChanged();
    for (const Hole& bore : bores)
        for (const Variable each : bore.outline->sides[0]->center)
            m_staying.emplace_back(each, places[each]);
    SetValues(before);
    bool isBetter = SolveTogether(bores) && areKept() && (!wereKept || countChanged() <= changed);
    m_staying.clear();
    for (Variable each = 0; wereKept && each < CountVariables(); ++each)
        isBetter = isBetter && (IsSame(GetValue(each), before[each]) || !IsSame(solved[each], before[each]));
    if (!isBetter)
        SetValues(solved);
}

// Those that aren't kept are solved together with what lies around them, which rather stays around the others.
void SketchSystem::MakeRoomForBores(std::vector<Hole> bores, const std::vector<double>& before)
{
    PutBackTogether(bores, m_rests); // they went along with a wall, though nothing says where they are
    std::vector<Hole> lost;
    std::ranges::copy_if(bores, std::back_inserter(lost), [this](const Hole& bore) { return !IsKept(bore); });
    if (lost.empty())
        return;
    const std::vector<double> apart = GetValues();
    const auto stays = [&](const Hole& bore) {
        const auto isThere = [&](Variable each) { return IsSame(GetValue(each), apart[each]); };
        return IsKept(bore) && std::ranges::all_of(bore.outline->sides[0]->center, isThere);
    };
    SetValues(before);
    if (!SolveTogether(lost))
        SetValues(apart);
    else if (!std::ranges::all_of(bores, stays))
        StayAround(bores, apart, before);
    std::erase_if(bores, stays); // what is in a row with a lost one has gone along
    std::erase_if(bores, [this](const Hole& bore) { return PutBetweenSlants(bore); });
    std::vector<double> places = m_rests;
    for (const Hole& bore : bores)
        for (const int axis : {0, 1}) {
            PutBack({bore}, axis, apart); // a plate that gets lower moves none to the side
            places[bore.outline->sides[0]->center[axis]] += FindWayOfSides(bore, axis, AtRest(), Now());
        }
    PutBackTogether(bores, places);
}

// A bore that was drawn in the middle of a round end by eye belongs to that as one that has its centre, and stays as
// far beside it, unless values say how far. Along a slant they do so in both directions.
void SketchSystem::HoldInRoundEnds(const std::vector<Hole>& holes)
{
    const SketchRounds rounds(m_ways);
    for (const Hole& hole : holes) {
        const SketchWay& bore = *hole.outline->sides[0];
        const auto isAround = [&](const SketchWay* side) { return rounds.IsEndAround(bore, *side); };
        const auto end = std::ranges::find_if(hole.around->sides, isAround);
        if (end == hole.around->sides.end() || (*end)->center == bore.center)
            continue;
        std::vector<std::pair<std::vector<Variable>, Equation>> held;
        for (const int axis : {0, 1}) {
            const std::vector<Variable> centers{(*end)->center[axis], bore.center[axis]};
            const Equation missing = [off = bore.start[axis] - (*end)->middle[axis]](const double* v) {
                return v[1] - v[0] - off;
            };
            if (CanChange(centers, missing))
                held.emplace_back(centers, missing);
        }
        EquationSolver trial = *this;
        if (held.size() > 1)
            trial.AddEquation(held[0].first, held[0].second);
        if (!held.empty() && trial.CanChange(held.back().first, held.back().second))
            for (auto& [centers, missing] : held)
                AddEquation(std::move(centers), std::move(missing));
    }
}

// What has nothing to do with each other has no say there, until a hole has no room.
bool SketchSystem::FindShape()
{
    const std::vector<Outline> outlines = FindRings(m_ways);
    const std::vector<Hole> all = FindHoles(outlines, AtRest());
    HoldInRoundEnds(all);
    for (const Hole& hole : all)
        Mark(*hole.outline, &SketchWay::isWithin);
    std::vector<Hole> bores, openings; // a curved slot has its place from its pivot
    std::ranges::copy_if(all, std::back_inserter(bores), [](const Hole& hole) { return hole.outline->IsCircle(); });
    std::ranges::copy_if(all, std::back_inserter(openings),
                         [](const Hole& hole) { return !hole.outline->IsCurvedSlot(); });
    m_boltHoles = FindBoltHoles(outlines, all, AtRest());
    for (BoltHoles& each : m_boltHoles) {
        for (const Outline* bore : std::exchange(each.bores, {})) // outlines are only there for now
            for (const SketchWay* side : bore->sides)
                m_ways[side - m_ways.data()].holdsBolts[each.axis] = true;
        for (const Outline* hole : std::exchange(each.outlines, {})) {
            for (const SketchWay* side : hole->sides)
                m_ways[side - m_ways.data()].isAtBore[each.axis] = true;
            if (!hole->IsRegular())
                Mark(*hole, &SketchWay::keepsSize);
        }
    }
    m_openingRows = FindOpeningRows(outlines, all, AtRest());
    MarkUnframed(openings);
    const std::vector<double> before = GetValues();
    if (!SolveParts({}))
        return false;
    if (m_isBound) // which has nothing to do with holes
        return true;
    MakeRoomForBores(std::move(bores), before);
    std::vector<Hole> everything = all;
    for (const Outline& outline : outlines)
        if (std::ranges::find(all, &outline, &Hole::outline) == all.end())
            everything.push_back({&outline, nullptr});
    GoWithRows(everything, before);
    MakeRoomForOpenings(openings, before);
    GoWithMiddle(everything);
    return true;
}

Rows SketchSystem::FindLevelRows() const
{
    Rows level;
    std::ranges::copy_if(m_rows, std::back_inserter(level),
                         [this](const auto& row) { return IsSame(GetValue(row.first), GetValue(row.second)); });
    return level;
}

// To places where they were, along an axis, unless they have none there.
void SketchSystem::PutBack(const std::vector<Hole>& bores, int axis, const std::vector<double>& places)
{
    const auto isKept = [&](const Hole& bore) { return IsKept(bore, axis); };
    const std::vector<double> before = GetValues();
    const size_t rows = FindLevelRows().size();
    const double off = MeasureOffBores();
    for (const Hole& bore : bores) {
        const Variable center = bore.outline->sides[0]->center[axis];
        SetValue(center, places[center]);
    }
    if (!IsSolved() || FindLevelRows().size() < rows || !std::ranges::all_of(bores, isKept) ||
        MeasureOffBores() > off + PkGeContext::gTol.equalPoint())
        SetValues(before);
}

// Those that went together stay together, as bolt holes at their distance, and a bore in its round end.
void SketchSystem::PutBackTogether(const std::vector<Hole>& bores, const std::vector<double>& places)
{
    for (const int axis : {0, 1}) {
        const auto getWay = [&](const Hole& bore) {
            const Variable center = bore.outline->sides[0]->center[axis];
            return GetValue(center) - GetValueAtRest(center);
        };
        std::vector<double> known{0};
        for (const Hole& first : bores) {
            const auto isSame = [way = getWay(first)](double other) { return IsSame(other, way); };
            if (std::ranges::any_of(known, isSame))
                continue;
            known.push_back(getWay(first));
            std::vector<Hole> together;
            std::ranges::copy_if(bores, std::back_inserter(together), isSame, getWay);
            PutBack(together, axis, places);
        }
    }
}

double SketchSystem::MeasureOffBores() const
{
    double off = 0;
    for (const BoltHoles& each : m_boltHoles)
        for (const BoltHoles::Wish& wish : each.FindWishes())
            off += wish.cost * std::abs(wish.missing(GetValues(wish.variables).data()));
    return off;
}

EquationSolver SketchSystem::FreeRowOf(const SketchWay& hole) const
{
    EquationSolver freed = *this;
    Groups rows(CountVariables());
    for (const auto& [one, other] : FindLevelRows()) {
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

// Slanted sides that get longer don't lift a row, nor a bore off the origin, as the pivot of a rocker.
void SketchSystem::PutRowBack(const Hole& bore)
{
    for (const int axis : {0, 1}) {
        const std::vector<double> before = GetValues();
        const std::vector<Variable> row = FindStayingRow(*bore.outline->sides[0], axis);
        for (const Variable each : row)
            SetValue(each, before[each] + GetValueAtRest(row[0]) - before[row[0]]);
        if (!IsSolved())
            SetValues(before);
    }
}

// Of a tapered strap: their distances lead the bore across them. For a little of that it would slide far along them:
// there its place counts, unless a value says another one.
bool SketchSystem::PutBetweenSlants(const Hole& hole)
{
    const SketchWay& circle = *hole.outline->sides[0];
    const std::vector<SketchWall> walls = FindWalls(circle, hole.around->sides);
    const auto isInMiddle = [&](const SketchWay* side) { return circle.IsInMiddleOf(*side); };
    const auto slants = FindSlants(walls);
    if (!slants || std::ranges::any_of(hole.around->sides, isInMiddle))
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
    if (!hole.IsWithin(Now()))
        SetValues(before);
    PutRowBack(hole);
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
    for (SketchWay& way : m_ways)
        way.holdsHoles = false;
    return isSolved;
}

} // namespace kyx
