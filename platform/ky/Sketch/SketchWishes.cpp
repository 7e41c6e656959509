#include "ky/Sketch/SketchWishes.h"

#include "ky/Sketch/ByEye.h"
#include "ky/Sketch/EndsOnSides.h"
#include "ky/Sketch/SketchHoles.h"
#include "ky/Sketch/SketchRounds.h"
#include "ky/Sketch/SketchWalls.h"
#include "pkge232/BBox.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <map>
#include <numbers>
#include <numeric>
#include <optional>
#include <ranges>
#include <set>

namespace {
namespace byEye = kyx::byEye;
using kyx::EquationSolver;
using kyx::SketchWall;
using kyx::SketchWay;
using namespace kyx::wish;

constexpr double kSlant = 2;    // so much more than another length a lone slant minds to turn, as that of a gusset
constexpr double kHeight = 3;   // so much more the height of a trapezoid, which no upright side keeps as well
constexpr double kRather = 0.9; // of its shortest side: so much a bent bar minds to turn, rather than that alone

PkGeVector3d Between(const double* v)
{
    return {v[3] - v[0], v[4] - v[1], v[5] - v[2]};
}

// Behind the ends stands by how much their strip has turned, as a brace does: there it is as before that.
PkGeVector3d BetweenInStrip(const double* v)
{
    return Between(v).rotateBy(-v[6], PkGeVector3d::kZAxis);
}

// A slanted side grows along both axes: a brace stays as long rather than the frame around it.
double GetReach(const SketchWay& way)
{
    const PkGeVector3d along = way.GetDirection();
    return std::abs(along.x) + std::abs(along.y) + std::abs(along.z);
}

// Of a short side a hand has hardly met it.
PkGeVector3d FindDirection(const SketchWay& side)
{
    const PkGeVector3d along = side.GetDirection();
    return std::abs(along.y) < byEye::kHardlyMet   ? PkGeVector3d::kXAxis * (along.x < 0 ? -1 : 1)
           : std::abs(along.x) < byEye::kHardlyMet ? PkGeVector3d::kYAxis * (along.y < 0 ? -1 : 1)
                                                   : along;
}

struct Facing
{
    const SketchWay* side = nullptr;
    double gap = 0;
};

// Of two sides where they start, or as many of their coordinates.
std::vector<EquationSolver::Variable> JoinEnds(const SketchWay& one, const SketchWay& other, size_t count = 3)
{
    std::vector<EquationSolver::Variable> ends(one.ends.begin(), one.ends.begin() + count);
    ends.insert(ends.end(), other.ends.begin(), other.ends.begin() + count);
    return ends;
}

SketchWay Reverse(const SketchWay& way)
{
    SketchWay back = way;
    std::ranges::rotate(back.ends, back.ends.begin() + 3);
    std::swap(back.start, back.end);
    return back;
}

// Two sides that turn like one.
struct Strip
{
    const SketchWay *side, *other;
    EquationSolver::Variable turn;

    bool Holds(const PkGePoint3d& place) const; // between them, as far as one of them reaches
};

class SketchWishes
{
public:
    SketchWishes(EquationSolver& solver, const std::vector<SketchWay>& ways, int failures)
        : m_solver(solver), m_ways(ways), m_pointers(kyx::ToPointers(ways)), m_rounds(ways),
          m_least(std::pow(kLeast, 1 + failures)), m_still(solver.AddVariable(0)), m_outlines(kyx::FindRings(ways))
    {
        solver.Fix(m_still);
        BBox drawn;
        for (const SketchWay& way : ways)
            if (way.kind == SketchWay::Kind::Line)
                for (const PkGePoint3d& end : {way.start, way.end})
                    drawn.Extend(end);
        m_hand = std::max(byEye::kPlace * drawn.Diagonal(), PkGeContext::gTol.equalPoint());
        for (const SketchWay& way : ways)
            if (std::ranges::none_of(ways, [&](const SketchWay& other) {
                    return &other != &way && other.kind != SketchWay::Kind::Other && AreJoined(other, way);
                }))
                m_axes.insert(&way);
    }

    std::optional<SketchWay> FindSpan(const SketchWay& side) const { return m_rounds.FindSpan(side); }
    void FindStrips(const std::vector<const SketchWay*>& sides);
    void AddWay(const SketchWay& way);
    void AddFlat(const SketchWay& flat, const SketchWay& arc, const SketchWay& other);
    void AddRegularShapes();
    void AddRounds();
    void AddHolesInHubs();
    void AddBends();
    void AddShanks(const std::vector<const SketchWay*>& sides);
    void AddGaps(const std::vector<const SketchWay*>& sides);
    void AddRows(const std::vector<const SketchWay*>& sides);
    void FindCentered(const std::vector<const SketchWay*>& holes, const std::vector<const SketchWay*>& sides);
    void AddWalls(const SketchWay& hole, const std::vector<const SketchWay*>& sides);
    void AddWallsOfHeld(const std::vector<const SketchWay*>& holes, const std::vector<const SketchWay*>& sides);
    void AddPairs(const std::vector<const SketchWay*>& sides);

private:
    void AddPlaceAtArc(const SketchWay& hole, const SketchWall& wall);
    void AddEven(const SketchWall& wall, const SketchWall& other, double importance);
    using Ends = std::vector<EquationSolver::Variable>;
    Facing FindFacing(const SketchWay& side, const PkGeVector3d& out, const std::vector<const SketchWay*>& sides) const;
    PkGeVector3d FindNext(const SketchWay& side) const;
    bool AreSolidBeyond(const SketchWay& side, const SketchWay& other, const PkGeVector3d& across) const;
    EquationSolver::Variable FindTurn(const PkGePoint3d& one, const PkGePoint3d& other) const; // of what holds both
    // With the turn of the strip to which the way belongs.
    Ends InStrip(const SketchWay& way, Ends ends) const
    {
        const auto turn = m_turns.find(&way);
        ends.push_back(turn == m_turns.end() ? m_still : turn->second);
        return ends;
    }
    bool LeavesShank(const SketchWay& way) const;
    void AddDirection(const SketchWay& way);
    void AddAngle(const SketchWay& way, const SketchWay& arm);
    void AddLength(const Ends& ends, double length, const EquationSolver::Equation& measure, double importance,
                   Rank rank, double least, // so much of it stays
                   std::source_location rule = std::source_location::current());

    EquationSolver& m_solver;
    const std::vector<SketchWay>& m_ways;
    const std::vector<const SketchWay*> m_pointers; // to them
    const kyx::SketchRounds m_rounds;
    double m_least;
    EquationSolver::Variable m_still; // the turn of what belongs to none
    std::vector<Strip> m_strips;
    std::map<const SketchWay*, EquationSolver::Variable> m_turns; // of what belongs to them
    double m_hand;                                                // so far off may be what was drawn by eye
    std::set<const SketchWay*> m_axes;                            // lines that join nothing
    std::vector<kyx::SketchOutline> m_outlines;                   // closed ones
    std::vector<std::pair<PkGePoint3d, PkGeVector3d>> m_centered; // holes in the middle between sides, across these
};

bool Strip::Holds(const PkGePoint3d& place) const
{
    const PkGeVector3d along = side->GetDirection(), across(-along.y, along.x, 0);
    return std::ranges::all_of(std::array{along, -along, across, -across}, [&](const PkGeVector3d& out) {
        return std::ranges::any_of(
            std::array{side->start, side->end, other->start, other->end},
            [&](const PkGePoint3d& end) { return (end - place).dotProduct(out) > PkGeContext::gTol.equalPoint(); });
    });
}

// Two sides that face each other closer than they are long, as those of a bent bar do, turn like one, together with the
// ends that join them and the holes between them.
void SketchWishes::FindStrips(const std::vector<const SketchWay*>& sides)
{
    const auto findNearest = [&](const SketchWay* side) {
        const PkGeVector3d along = side->GetDirection(), across(-along.y, along.x, 0);
        const Facing left = FindFacing(*side, across, sides), right = FindFacing(*side, -across, sides);
        const Facing nearest = !right.side || (left.side && left.gap < right.gap) ? left : right;
        return nearest.gap < side->GetLength() ? nearest.side : nullptr;
    };
    double shortest = std::numeric_limits<double>::max();
    for (const SketchWay* side : sides) {
        const SketchWay* other = findNearest(side);
        if (!other || other < side || findNearest(other) != side)
            continue;
        shortest = std::min({shortest, side->GetLength(), other->GetLength()});
        std::vector<const SketchWay*> others = m_pointers;
        std::erase(others, other);
        const bool runsAlongAxis = RunsAlongAxis(*side);
        const bool isSlant = !runsAlongAxis && side->isWithin != other->isWithin && IsAlone(*side, others);
        const double price = isSlant ? kSlant : kRather * shortest; // beside a window it turns as a side does
        const EquationSolver::Variable turn = m_solver.AddAngle(side->GetLength());
        m_solver.AddWish(
            {turn}, [price](const double* v) { return v[0] * price; },
            runsAlongAxis ? Upright
            : isSlant     ? Length
                          : Direction,
            1);
        const auto isEnd = [&](const SketchWay& way) { // a mitre stays level or upright when its brace turns
            return AreJoined(way, *side) && AreJoined(way, *other) && (runsAlongAxis || !RunsAlongAxis(way));
        };
        for (const SketchWay* each : sides)
            if (each == side || each == other || isEnd(*each))
                m_turns.emplace(each, turn);
        m_strips.emplace_back(side, other, turn);
    }
    for (const SketchWay& way : m_ways)
        if (way.kind == SketchWay::Kind::Other)
            m_turns.emplace(&way, FindTurn(way.start, way.end));
}

EquationSolver::Variable SketchWishes::FindTurn(const PkGePoint3d& one, const PkGePoint3d& other) const
{
    const auto strip =
        std::ranges::find_if(m_strips, [&](const Strip& each) { return each.Holds(one) && each.Holds(other); });
    return strip == m_strips.end() ? m_still : strip->turn;
}

// It stays, or else there is something left of it: no leg of a bracket vanishes.
void SketchWishes::AddLength(const Ends& ends, double length, const EquationSolver::Equation& measure,
                             double importance, Rank rank, double least, std::source_location rule)
{
    const auto against = [&](double value) { return [=](const double* v) { return measure(v) - value; }; };
    m_solver.AddWish(ends, against(length), rank, importance / length, false, rule);
    m_solver.AddWish(ends, against(least * length), Order, 1, true, rule);
}

// Each side keeps its length and direction, and each arc its radius. Splines and what was drawn in one point keep all
// of their way.
void SketchWishes::AddWay(const SketchWay& way)
{
    const double tolerance = PkGeContext::gTol.equalPoint();
    const Ends ends(way.ends.begin(), way.ends.end());
    const PkGeVector3d drawn = way.GetWay();
    if (way.size > 0 || drawn.length() < tolerance) {
        for (const PkGeVector3d& axis : {PkGeVector3d::kXAxis, PkGeVector3d::kYAxis, PkGeVector3d::kZAxis})
            m_solver.AddWish(
                ends, [=](const double* v) { return (Between(v) - drawn).dotProduct(axis); }, Length,
                1 / std::max(way.size, tolerance));
        return;
    }
    const bool isArc = way.kind == SketchWay::Kind::Arc;
    const bool givesWay = way.isWithin && !way.keepsSize && way.kind != SketchWay::Kind::Circle; // as a window
    const std::optional<SketchWay> arm = m_rounds.FindArm(way); // which is as long as its other side says
    const double importance = givesWay || arm ? kWeak : 1;
    const auto addLength = [&](const SketchWay& each) {
        const auto [variables, measure, length] = m_rounds.FindLength(each);
        const bool staysAbove = way.keepsSize || (isArc && m_rounds.HasNotch(way)); // whose depth rather changes
        AddLength(variables, length, measure, importance * GetReach(each), staysAbove ? Level : Length, m_least);
    };
    const std::optional<SketchWay> span = m_rounds.FindSpan(way);
    if (isArc) {
        const SketchWay radius = m_rounds.FindRadius(way);
        addLength(radius);
        if (way.isWithin && m_rounds.HasFlat(way))
            return;
        const bool joinsSpan = m_rounds.JoinsSpan(way);
        const bool isEye = m_rounds.IsEye(way) && !m_rounds.IsArch(way); // which keeps its shape
        if (isEye && !joinsSpan && m_rounds.HasPlaceFromOthers(way))
            AddDirection(way); // the end of a curved slot
        if (!span && (isEye || joinsSpan || m_rounds.IsRounded(way)))
            return; // it reaches as far as what it joins
        if (!m_rounds.IsRounded(way, false))
            AddDirection(radius);
    }
    const SketchWay& line = span ? *span : way;
    if (const auto flattened = m_rounds.FindFlattened(way); flattened && way.isWithin)
        AddFlat(way, *flattened->first, *flattened->second);
    else
        addLength(line);
    if (arm)
        AddAngle(way, *arm);
    else if (!LeavesShank(way))
        AddDirection(line);
}

// A distance to an eye whose shank runs in another direction: that stays, and the eye in its middle.
bool SketchWishes::LeavesShank(const SketchWay& way) const
{
    const auto isShank = [&](const SketchWay& side) {
        return !m_rounds.FindSpan(side) && !m_rounds.FindArm(side) && !RunsAlike(side, way) &&
               std::ranges::any_of(std::array{false, true}, [&](bool atEnd) {
                   const SketchWay* eye = m_rounds.FindEye(side, atEnd);
                   return eye && (eye->center[0] == way.StartsAt() || eye->center[0] == way.EndsAt());
               });
    };
    return way.kind == SketchWay::Kind::Other && std::ranges::any_of(m_ways, isShank);
}

// That of a bore is as long as the arcs let it, which stay parts of one circle. Two of them move alike.
void SketchWishes::AddFlat(const SketchWay& flat, const SketchWay& arc, const SketchWay& other)
{
    const auto measure = [](const double* v) { // from the line to the centre
        const PkGeVector3d way(v[2] - v[0], v[3] - v[1], 0), place(v[4] - v[0], v[5] - v[1], 0);
        return way.normal().crossProduct(place).z;
    };
    const auto keep = [&](const std::vector<SketchWay>& flats,
                          Rank rank) { // how far it lies off, or they differ in that
        Ends ends;
        std::vector<double> drawn;
        for (const SketchWay& each : flats) {
            ends.insert(ends.end(),
                        {each.ends[0], each.ends[1], each.ends[3], each.ends[4], arc.center[0], arc.center[1]});
            drawn.insert(drawn.end(), {each.start.x, each.start.y, each.end.x, each.end.y, arc.middle.x, arc.middle.y});
        }
        const auto compare = [=, isPair = flats.size() > 1](const double* v) {
            return measure(v) - (isPair ? measure(v + 6) : 0);
        };
        m_solver.AddWish(ends, [=, off = compare(drawn.data())](const double* v) { return compare(v) - off; }, rank, 1);
    };
    const auto opposite = std::ranges::find_if(m_ways, [&](const SketchWay& way) {
        const auto arcs = m_rounds.FindFlattened(way);
        return &way != &flat && arcs && std::minmax(arcs->first, arcs->second) == std::minmax(&arc, &other);
    });
    keep({flat}, Length);
    if (opposite != m_ways.end() && &*opposite > &flat)
        keep({flat, *opposite}, Level);
}

// Each side is the one before it, turned: so a hexagon for a nut grows as a whole.
void SketchWishes::AddRegularShapes()
{
    for (const kyx::SketchOutline& outline : m_outlines | std::views::filter(&kyx::SketchOutline::IsRegular)) {
        const size_t count = outline.sides.size();
        const auto find = [&](size_t i) { // as it runs around
            const SketchWay &side = *outline.sides[i % count], &next = *outline.sides[(i + 1) % count];
            return side.EndsAt() == next.StartsAt() || side.EndsAt() == next.EndsAt() ? side : Reverse(side);
        };
        for (size_t i = 0; i < count; ++i) {
            const SketchWay one = find(i), next = find(i + 1);
            const PkGeVector3d drawn = one.GetWay(), itsDrawn = next.GetWay();
            const double turn = 2 * std::numbers::pi / count * (drawn.crossProduct(itsDrawn).z < 0 ? -1 : 1);
            const auto getMissing = [turn](PkGeVector3d way, const PkGeVector3d& itsWay) {
                return itsWay - way.rotateBy(turn, PkGeVector3d::kZAxis);
            };
            for (const PkGeVector3d& axis : {PkGeVector3d::kXAxis, PkGeVector3d::kYAxis})
                m_solver.AddWish(
                    JoinEnds(one, next, 6),
                    [=, off = getMissing(drawn, itsDrawn)](const double* v) {
                        return (getMissing(Between(v), Between(v + 6)) - off).dotProduct(axis);
                    },
                    Level, 1);
        }
    }
}

// Parts of one circle stay so, as the hub of a rocker above and below its pivot.
void SketchWishes::AddRounds()
{
    const auto measure = [](const double* v) { return std::hypot(v[2] - v[0], v[3] - v[1]); };
    for (const kyx::SketchOutline& outline : m_outlines)
        for (const SketchWay* arc : outline.sides) {
            const SketchWay* first = *std::ranges::find_if(
                outline.sides, [&](const SketchWay* other) { return other == arc || other->GoesOnRound(*arc); });
            if (first != arc)
                m_solver.AddWish(
                    {first->center[0], first->center[1], first->ends[0], first->ends[1], arc->center[0], arc->center[1],
                     arc->ends[0], arc->ends[1]},
                    [measure](const double* v) { return measure(v + 4) - measure(v); }, Upright, 1);
        }
}

// What was drawn in the middle of a round end stays there, as a square for a spindle. A bore has its centre for that.
void SketchWishes::AddHolesInHubs()
{
    for (const kyx::SketchOutline& hole : m_outlines) {
        const PkGePoint3d middle = hole.GetMiddle();
        const double reach = middle.distanceTo(hole.sides[0]->start);
        for (const kyx::SketchOutline& around : m_outlines) {
            const SketchWay* hub = hole.FindBore() ? nullptr : around.FindHub(middle);
            if (!hub || hub->GetRadius() < reach)
                continue;
            for (const int axis : {0, 1}) {
                Ends ends = hole.GetCoordinates(axis);
                const size_t count = ends.size();
                ends.push_back(hub->center[axis]);
                const double off = middle[axis] - hub->middle[axis];
                m_solver.AddWish(
                    ends, [=](const double* v) { return std::accumulate(v, v + count, 0.0) / count - v[count] - off; },
                    Level, 1);
            }
        }
    }
}

// Both sides of an arm turn with it, as those of a bell crank.
void SketchWishes::AddAngle(const SketchWay& way, const SketchWay& arm)
{
    Ends ends(way.ends.begin(), way.ends.end());
    ends.insert(ends.end(), arm.ends.begin(), arm.ends.end());
    const auto getAngle = [](const PkGeVector3d& from, const PkGeVector3d& to) {
        return std::atan2(from.crossProduct(to).z, from.dotProduct(to));
    };
    const PkGeVector3d drawn = way.GetWay();
    const double angle = getAngle(arm.GetWay(), drawn);
    m_solver.AddWish(
        ends,
        [=, length = drawn.length()](const double* v) {
            return length * std::sin(getAngle(Between(v + 6), Between(v)) - angle);
        },
        Direction, 1);
}

// Level sides stay level before all others keep their direction. What runs like nothing else turns before much of the
// rest has to change, as the slant of a trapezoid.
void SketchWishes::AddDirection(const SketchWay& way)
{
    const PkGeVector3d drawn = way.GetWay(), along = drawn.normal();
    const bool runsAlongAxis = RunsAlongAxis(way);
    const bool isSlant = !runsAlongAxis && IsAlone(way, m_pointers);
    const PkGeVector3d across = along.perpVector().normal();
    for (const PkGeVector3d& each : {across, along.crossProduct(across)})
        m_solver.AddWish(
            InStrip(way, {way.ends.begin(), way.ends.end()}),
            [each](const double* v) { return BetweenInStrip(v).dotProduct(each); },
            runsAlongAxis ? Upright
            : isSlant     ? Length
                          : Direction,
            isSlant ? kSlant / drawn.length() : 1);
}

// What was drawn tangent stays so, as a fillet. Corners at arcs keep their angles where that costs nothing else, as
// those of a shaft with a flat.
void SketchWishes::AddBends()
{
    for (const kyx::SketchBend& bend : m_rounds.GetBends())
        m_solver.AddWish(bend.variables, [=](const double* v) { return bend.GetMissing(v); }, Upright, 1);
    for (const kyx::SketchBend& corner : m_rounds.GetCorners())
        m_solver.AddWish(
            corner.variables, [=](const double* v) { return corner.GetMissing(v); }, Length,
            kWeak * kWeak / corner.arc->GetRadius());
}

// An eye stays where it is beside what leads to it, as that of a rod end. The two sides of its shank stay even, and so
// do those of an arm or a notch, rather than that these leave their middle to get longer.
void SketchWishes::AddShanks(const std::vector<const SketchWay*>& sides)
{
    std::map<const SketchWay*, std::vector<const SketchWay*>> shanks; // by their eyes
    for (const SketchWay* side : sides)
        for (const bool atEnd : {false, true})
            if (const SketchWay* eye = m_rounds.FindEye(*side, atEnd))
                shanks[m_rounds.FindCircle(*eye).first].push_back(side);
    // From the middles of the sides, whichever way they were drawn: a head stays between two flanks that both lean.
    const auto keepBeside = [&](const SketchWay& eye, const std::vector<const SketchWay*>& all,
                                const PkGeVector3d& across, bool isEven) {
        Ends ends(eye.center.begin(), eye.center.end());
        double drawn = 0;
        for (const SketchWay* side : all) {
            ends.insert(ends.end(), {side->ends[0], side->ends[1], side->ends[3], side->ends[4]});
            drawn += ((side->start - eye.middle) + (side->end - eye.middle)).dotProduct(across) / 2;
        }
        const auto getMissing = [=, count = ends.size()](const double* v) {
            double off = -drawn;
            for (size_t i = 2; i < count; i += 2)
                off += PkGeVector3d(v[i] - v[0], v[i + 1] - v[1], 0).dotProduct(across) / 2;
            return off;
        };
        m_solver.AddWish(ends, getMissing, isEven ? Level : Length, isEven ? 1 : kWeak / eye.GetRadius());
    };
    for (const auto& [eye, all] : shanks) {
        const bool hasCorners = !m_rounds.IsRounded(*eye, false) && !m_rounds.IsRounded(*eye, true);
        for (const SketchWay* side : all) {
            const PkGeVector3d along = side->GetDirection(), left(-along.y, along.x, 0);
            const PkGeVector3d out = (side->start - eye->middle).dotProduct(left) < 0 ? -left : left;
            keepBeside(*eye, {side}, out, false);
            const auto isOpposite = [&](const SketchWay& other) {
                return (other.start - eye->middle).dotProduct(out) < -PkGeContext::gTol.equalPoint();
            };
            for (const SketchWay* other : all)
                if (other > side && RunsAlike(*other, *side))
                    keepBeside(*eye, {side, other}, out, hasCorners && isOpposite(*other));
        }
    }
}

// The nearest one that runs alike and lies beside it there. An axis is no wall, but has its place between
// those. Measured from there it would slide far along itself for a hair.
Facing SketchWishes::FindFacing(const SketchWay& side, const PkGeVector3d& out,
                                const std::vector<const SketchWay*>& sides) const
{
    const PkGeVector3d way = side.GetWay(), along = way.normal();
    const auto isLevel = [](const SketchWay& line) { return line.isWithin || RunsAlongAxis(line); }; // openings by eye
    Facing nearest;
    for (const SketchWay* other : sides) {
        const bool areLevel =
            isLevel(side) && isLevel(*other) && FindDirection(*other).isParallelTo(FindDirection(side));
        if (!(areLevel || RunsAlike(*other, side) || BoundWeb(*other, side, m_pointers)) ||
            (m_axes.contains(other) && !m_axes.contains(&side)))
            continue;
        const auto findEnds = [&](const SketchWay& line) { // for what lies in a hub its arm begins beside it
            return other->isWithin == side.isWithin ? m_rounds.FindCorners(line) : std::pair(line.start, line.end);
        };
        const auto [from, to] = findEnds(side);
        const auto [otherFrom, otherTo] = findEnds(*other);
        const double length = from.distanceTo(to);
        const double start = (otherFrom - from).dotProduct(along), end = (otherTo - from).dotProduct(along);
        const double gap = (other->GetCenter() - side.start - way / 2).dotProduct(out);
        const double beside = std::min(std::max(start, end), length) - std::max(std::min(start, end), 0.0);
        if (gap > PkGeContext::gTol.equalPoint() && (!nearest.side || gap < nearest.gap) &&
            beside > std::min(m_hand, std::min(length, std::abs(end - start)) / 2))
            nearest = {other, gap};
    }
    return nearest;
}

// The direction in which another side leads away from where it starts, or none.
PkGeVector3d SketchWishes::FindNext(const SketchWay& side) const
{
    for (const SketchWay& way : m_ways) {
        const bool isStart = way.StartsAt() == side.StartsAt();
        if (way.kind == SketchWay::Kind::Line && (isStart || way.EndsAt() == side.StartsAt()) &&
            (isStart ? way.EndsAt() : way.StartsAt()) != side.EndsAt())
            return way.GetDirection() * (isStart ? 1 : -1);
    }
    return {};
}

// Those that face each other keep their distance, as the flange of a beam its thickness. Each does so from the nearest
// one on either side, unless that is wider than what lies beyond: a pocket is only put into its plate. Where their ends
// are level they stay so, as the legs of a channel.
void SketchWishes::AddGaps(const std::vector<const SketchWay*>& sides)
{
    std::set<std::pair<const SketchWay*, const SketchWay*>> known;
    for (const SketchWay* side : sides) {
        const PkGeVector3d along = side->GetDirection();
        for (const PkGeVector3d& out : {PkGeVector3d(-along.y, along.x, 0), PkGeVector3d(along.y, -along.x, 0)}) {
            const auto [other, gap] = FindFacing(*side, out, sides);
            if (!other || !known.emplace(std::min(side, other), std::max(side, other)).second)
                continue;
            const auto leansBetween = [&, other = other](const SketchWay& way) {
                return AreJoined(way, *side) && AreJoined(way, *other) && IsAlone(way, m_pointers);
            };
            const Facing before = FindFacing(*side, -out, sides), beyond = FindFacing(*other, out, sides);
            const double wall = gap * (side->isWithin == other->isWithin ? 1 : 2); // around a hole half is enough
            const bool isWide = (before.side && before.gap < wall) || (beyond.side && beyond.gap < wall) ||
                                side->keepsSize != other->keepsSize;
            const bool isArm = !RunsAlike(*side, *other) && BoundWeb(*side, *other, m_pointers);
            const SketchWay to = isArm ? Reverse(*other) : *other; // it is measured at its foot
            // Sheet is drawn much too thick.
            const double least = side->isWithin == other->isWithin ? std::min(kLeast * kLeast, m_least) : m_least;
            AddLength(
                InStrip(*side, JoinEnds(*side, to)), (to.start - side->start).dotProduct(out),
                [out](const double* v) { return BetweenInStrip(v).dotProduct(out); },
                isWide                                      ? kWeak
                : std::ranges::any_of(m_ways, leansBetween) ? kHeight
                                                            : 1,
                Length, least);
            const auto holdsOne = [&, other = other](const kyx::SketchOutline& outline) {
                return std::ranges::count(outline.sides, side) != std::ranges::count(outline.sides, other);
            };
            if (side->isWithin && other->isWithin && RunsAlongAxis(*side) && std::ranges::any_of(m_outlines, holdsOne))
                continue; // compartments of a cupboard may differ
            const auto startsAtChamfer = [&](const SketchWay& way) {
                return std::ranges::any_of(sides, [&](const SketchWay* cut) {
                    return (cut->StartsAt() == way.StartsAt() || cut->EndsAt() == way.StartsAt()) &&
                           CutsCorner(*cut, sides);
                });
            };
            for (const bool atEnd : {false, true})
                for (const bool atItsEnd : {false, true}) {
                    const SketchWay one = atEnd ? Reverse(*side) : *side, its = atItsEnd ? Reverse(*other) : *other;
                    const PkGeVector3d apart = its.start - one.start, next = FindNext(one);
                    if (startsAtChamfer(one) || startsAtChamfer(its) || // which they have their places from
                        std::abs(apart.dotProduct(along)) >= std::min(m_hand, byEye::kMitre * gap))
                        continue;
                    // A side between them gets longer in its own direction, which a hand draws only nearly square.
                    const PkGeVector3d level = next.isParallelTo(apart) ? PkGeVector3d(-next.y, next.x, 0) : along;
                    m_solver.AddWish(
                        InStrip(*side, JoinEnds(one, its)),
                        [=](const double* v) { return (BetweenInStrip(v) - apart).dotProduct(level); }, Level, 1);
                }
        }
    }
}

// Of two sides in one line: both bound what lies on the same side of that.
bool SketchWishes::AreSolidBeyond(const SketchWay& side, const SketchWay& other, const PkGeVector3d& across) const
{
    const auto isSolid = [&](const SketchWay& way) {
        const auto outline = std::ranges::find_if(m_outlines, [&](const kyx::SketchOutline& each) {
            return std::ranges::find(each.sides, &way) != each.sides.end();
        });
        const PkGePoint3d beyond = way.GetCenter() + across * PkGeContext::gTol.equalPoint();
        return outline == m_outlines.end() ? std::optional<bool>()
                                           : kyx::IsWithin(outline->sides, beyond) != way.isWithin;
    };
    const std::optional<bool> own = isSolid(side), its = isSolid(other);
    return !own || !its || *own == *its;
}

// Those in one line stay in it, as both halves of a flange beside its web.
void SketchWishes::AddRows(const std::vector<const SketchWay*>& sides)
{
    for (const SketchWay* side : sides) {
        const PkGeVector3d way = side->GetWay(), along = FindDirection(*side), across(-along.y, along.x, 0);
        Facing next;
        for (const SketchWay* other : sides) {
            if (!FindDirection(*other).isParallelTo(along) && !RunsAlike(*other, *side))
                continue;
            const double from =
                std::min((other->start - side->start).dotProduct(along), (other->end - side->start).dotProduct(along));
            const double gap = (other->GetCenter() - side->start - way / 2).dotProduct(across);
            if (std::abs(gap) < byEye::kRow * from && from > way.length() + PkGeContext::gTol.equalPoint() &&
                (!next.side || from < next.gap) && AreSolidBeyond(*side, *other, across))
                next = {other, from};
        }
        if (next.side)
            m_solver.AddWish(
                InStrip(*side, JoinEnds(*side, *next.side)),
                [across, off = (next.side->start - side->start).dotProduct(across)](const double* v) {
                    return BetweenInStrip(v).dotProduct(across) - off;
                },
                Level, 1);
    }
}

// Of sides that are alike or mirror each other none changes alone where that costs nothing else: so a channel keeps
// legs of one length.
void SketchWishes::AddPairs(const std::vector<const SketchWay*>& sides)
{
    const auto findWay = [&](const SketchWay* side) {
        const auto [from, to] = m_rounds.FindCorners(*side);
        return to - from;
    };
    for (size_t i = 0; i < sides.size(); ++i) {
        const PkGeVector3d way = findWay(sides[i]);
        const auto isLike = [&](const SketchWay* other) {
            const PkGeVector3d otherWay = findWay(other);
            constexpr double kNearly = 0.05; // of a long side, both of whose ends a hand may have missed
            return std::hypot(std::abs(way.x) - std::abs(otherWay.x), std::abs(way.y) - std::abs(otherWay.y)) <
                   std::clamp(kNearly * way.length(), m_hand, 2 * m_hand);
        };
        const SketchWay* before = nullptr; // the one that is most in line with it
        double least = 0;
        for (const SketchWay* other : sides | std::views::take(i)) {
            const PkGeVector3d apart = other->GetCenter() - sides[i]->start - way / 2;
            const double off = std::abs(way.x * apart.y - way.y * apart.x);
            if (isLike(other) && (!before || off <= least)) {
                before = other;
                least = off;
            }
        }
        if (!before)
            continue;
        if (RunsAlike(*before, *sides[i]) && !FindSpan(*before)) {
            const auto its = m_rounds.FindLength(*before), own = m_rounds.FindLength(*sides[i]);
            Ends both = its.variables;
            both.insert(both.end(), own.variables.begin(), own.variables.end());
            m_solver.AddWish(
                both,
                [=](const double* v) {
                    return own.measure(v + its.variables.size()) - own.drawn - its.measure(v) + its.drawn;
                },
                Length, kWeak / way.length());
            continue;
        }
        const PkGeVector3d itsWay = before->GetWay(), ownWay = sides[i]->GetWay();
        for (const PkGeVector3d& axis : {PkGeVector3d::kXAxis, PkGeVector3d::kYAxis}) {
            const double side = ownWay.dotProduct(axis) * itsWay.dotProduct(axis) < 0 ? -1 : 1;
            const double difference = (ownWay - itsWay * side).dotProduct(axis);
            m_solver.AddWish(
                JoinEnds(*before, *sides[i], 6),
                [=](const double* v) { return (Between(v + 6) - Between(v) * side).dotProduct(axis) - difference; },
                Length, kWeak / way.length());
        }
    }
}

// What lies beside the arc's centre, not before it, doesn't go around that, as a bore in the end of a strap.
void SketchWishes::AddPlaceAtArc(const SketchWay& hole, const SketchWall& wall)
{
    const PkGeVector3d place = hole.start - wall.side->middle, along(-wall.across.y, wall.across.x, 0);
    if (place.dotProduct(wall.across) > 0)
        return;
    m_solver.AddWish(
        wall.ends,
        [=, off = place.dotProduct(along)](const double* v) { return wall.GetPlace(v).dotProduct(along) - off; },
        Length, 1 / wall.distance);
}

// Both get thicker by the same: a bore stays in the middle of its bar.
void SketchWishes::AddEven(const SketchWall& wall, const SketchWall& other, double importance)
{
    Ends ends = wall.ends;
    ends.insert(ends.end(), other.ends.begin(), other.ends.end());
    m_solver.AddWish(
        ends,
        [=](const double* v) {
            return other.GetDistance(v + wall.ends.size()) - other.distance - wall.GetDistance(v) + wall.distance;
        },
        Length, importance / wall.distance);
}

// As each bore of a row in the middle of its bar.
void SketchWishes::FindCentered(const std::vector<const SketchWay*>& holes, const std::vector<const SketchWay*>& sides)
{
    for (const SketchWay* hole : holes) {
        const std::vector<SketchWall> walls = kyx::FindWalls(*hole, sides);
        for (const SketchWall& wall : walls)
            if (std::ranges::any_of(walls, [&](const SketchWall& other) { return wall.IsOpposite(other); }))
                m_centered.emplace_back(hole->start, wall.across);
    }
}

// A bore keeps its distance from the edges of its plate: from near ones, and from all where it has to make room there.
void SketchWishes::AddWalls(const SketchWay& hole, const std::vector<const SketchWay*>& sides)
{
    const double radius = hole.GetLength();
    std::vector<SketchWall> walls = kyx::FindWalls(hole, sides);
    std::erase_if(walls, [&](const SketchWall& wall) { return m_rounds.IsAround(hole, *wall.side); });
    for (const SketchWall& wall : walls) {
        const bool isCentered = std::ranges::any_of(walls, [&](const auto& other) { return wall.IsOpposite(other); });
        const auto inRow = std::ranges::count_if(m_centered, [&](const auto& centered) { // others in the middle there
            const auto& [place, across] = centered;
            const PkGeVector3d way = hole.start - place;
            return across.dotProduct(wall.across) > -byEye::kFacing &&
                   std::abs(way.dotProduct(across)) < byEye::kHardlyMet * way.length();
        });
        const bool goesWithRow = !isCentered && inRow > 0;           // as that below a notch
        const double share = isCentered ? 1.0 / (1.0 + inRow) : 1.0; // a row counts as one hole
        const bool isNear = wall.isThin && !wall.side->isWithin;     // a bore doesn't go along with a window
        const bool makesRoom = wall.side->holdsHoles && RunsAlongAxis(*wall.side) && !goesWithRow;
        if (!wall.isAtBore)
            m_solver.AddWish(
                wall.ends, [wall](const double* v) { return wall.GetDistance(v) - wall.distance; }, Length,
                (isNear || makesRoom ? 1 : kWeak) / (wall.distance - radius) * share);
        if (wall.side->kind == SketchWay::Kind::Arc) {
            AddPlaceAtArc(hole, wall);
        } else if (!RunsAlongAxis(*wall.side)) { // that of a tapered strap would lead it far along for a little
            SketchWay side = *wall.side;
            const PkGeVector3d way = side.GetWay();
            const int axis = std::abs(way.y) > std::abs(way.x);
            if (std::abs(side.end[axis]) < std::abs(side.start[axis])) // both sides go from where the outline stays
                side = Reverse(side);
            const double off = hole.start[axis] - side.start[axis];
            m_solver.AddWish(
                {side.ends[axis], hole.center[axis]}, [off](const double* v) { return v[1] - v[0] - off; }, Length,
                kWeak / wall.distance);
        }
        const double least = m_least * (wall.distance - radius);
        m_solver.AddWish(wall.ends, [=](const double* v) { return wall.GetThickness(v) - least; }, Order, 1, true);
        for (const SketchWall& other : walls)
            if (&other > &wall && wall.IsOpposite(other))
                AddEven(wall, other, kWeak * share);
    }
}

// Holes whose distance has a value, or the middle two of a row, that were drawn in the middle between two sides stay
// there when these have no room for them any more, as the bolts of a cover that gets too short.
void SketchWishes::AddWallsOfHeld(const std::vector<const SketchWay*>& holes,
                                  const std::vector<const SketchWay*>& sides)
{
    std::vector<SketchWall> walls;
    std::set<EquationSolver::Variable> middles;
    for (const SketchWay* hole : holes) {
        for (const int axis : {0, 1})
            if (hole->holdsBolts[axis])
                middles.insert(hole->center[axis]);
        std::ranges::copy_if(kyx::FindWalls(*hole, sides), std::back_inserter(walls), [](const SketchWall& wall) {
            return wall.side->holdsHoles && RunsAlongAxis(*wall.side) && !wall.isAtBore;
        });
    }
    const auto areHeld = [&](const SketchWall& wall, const SketchWall& other) {
        const int axis = std::abs(wall.across.y) > std::abs(wall.across.x);
        const std::array centers{wall.ends[SketchWall::Center + axis], other.ends[SketchWall::Center + axis]};
        const auto isMiddle = [&](EquationSolver::Variable each) { return middles.contains(each); };
        return std::abs(m_solver.GetValue(centers[1]) - m_solver.GetValue(centers[0])) >
                   PkGeContext::gTol.equalPoint() &&
               (std::ranges::all_of(centers, isMiddle) ||
                !m_solver.CanChange({centers.begin(), centers.end()}, [](const double* v) { return v[1] - v[0]; }));
    };
    for (const SketchWall& wall : walls)
        for (const SketchWall& other : walls)
            if (&wall < &other && wall.IsOpposite(other) && areHeld(wall, other))
                AddEven(wall, other, 1);
}

} // namespace

void kyx::AddWishes(EquationSolver& solver, const std::vector<SketchWay>& ways, const Rows& rows, int failures)
{
    SketchWishes wishes(solver, ways, failures);
    std::vector<const SketchWay*> free, sides, holes, arcs;
    std::vector<const SketchWay*> ownSides; // whose direction doesn't follow from round ends
    std::vector<SketchWay> spans;           // of the others
    for (const SketchWay& way : ways) {
        const auto isFixed = [&](EquationSolver::Variable each) { return solver.IsFixed(each); };
        if (way.kind == SketchWay::Kind::Circle && !std::ranges::all_of(way.center, isFixed))
            holes.push_back(&way);
        if (std::ranges::all_of(way.ends, isFixed))
            continue;
        free.push_back(&way);
        if (way.kind == SketchWay::Kind::Line && way.GetLength() > PkGeContext::gTol.equalPoint())
            sides.push_back(&way);
        if (way.kind == SketchWay::Kind::Arc && way.holdsHoles)
            arcs.push_back(&way);
    }
    for (const SketchWay* side : sides)
        if (const std::optional<SketchWay> span = wishes.FindSpan(*side))
            spans.push_back(*span);
        else
            ownSides.push_back(side);
    wishes.FindStrips(ownSides);
    for (const SketchWay* way : free)
        wishes.AddWay(*way);
    wishes.AddRegularShapes();
    wishes.AddRounds();
    wishes.AddHolesInHubs();
    wishes.AddBends();
    wishes.AddShanks(ownSides);
    // A keyway faces no wall of the plate, or it would move its bore there.
    const std::set<const SketchWay*> atCircles = FindSidesAtCircles(ways);
    const auto rest =
        std::ranges::stable_partition(ownSides, [&](const SketchWay* side) { return !atCircles.contains(side); });
    wishes.AddGaps({ownSides.begin(), rest.begin()});
    wishes.AddGaps({rest.begin(), rest.end()});
    wishes.AddRows(ownSides);
    wishes.AddPairs(ownSides);
    wishes.AddPairs(ToPointers(spans)); // ears of a flange are even by their centres, however their sides were drawn
    sides.insert(sides.end(), arcs.begin(), arcs.end());
    wishes.FindCentered(holes, sides);
    for (const SketchWay* hole : holes)
        wishes.AddWalls(*hole, sides);
    wishes.AddWallsOfHeld(holes, sides);
    for (const EndOnSide& each : FindEndsOnSides(ways))
        if (!each.IsFixed(solver))
            solver.AddWish(each.variables, each.off, Joined, 1);
    for (const auto& [one, other] : rows)
        if (!solver.IsFixed(one) || !solver.IsFixed(other))
            solver.AddWish({one, other}, [](const double* v) { return v[1] - v[0]; }, Level, 1);
}

bool kyx::LetLean(EquationSolver& solver, const EquationSolver& solved)
{
    return solver.GiveUp(Upright, solved);
}

void kyx::AddReach(EquationSolver& solver, const std::vector<SketchWay>& ways)
{
    for (const EndOnSide& each : FindEndsOnSides(ways))
        if (!each.IsFixed(solver))
            solver.AddWish(each.variables, each.within, Joined, 1, true);
}

kyx::Rows kyx::FindLevelSides(const std::vector<SketchWay>& ways)
{
    Rows level;
    for (const SketchWay& way : ways)
        for (const int axis : {0, 1})
            if (way.kind == SketchWay::Kind::Line &&
                std::abs(way.end[axis] - way.start[axis]) < PkGeContext::gTol.equalPoint())
                level.emplace_back(way.ends[axis], way.ends[3 + axis]);
    return level;
}

std::vector<SketchWay> kyx::FindEvenSides(const EquationSolver& part, const EquationSolver& all,
                                          const std::vector<SketchWay>& ways)
{
    const auto canMove = [&](EquationSolver::Variable each) { return !part.IsFixed(each); };
    const auto isElsewhere = [&](EquationSolver::Variable each) { return part.IsFixed(each) && !all.IsFixed(each); };
    std::vector<const SketchWay*> own = ToPointers(ways);
    std::erase_if(own, [&](const SketchWay* way) { return std::ranges::any_of(way->ends, isElsewhere); });
    std::vector<SketchWay> even;
    for (const SketchWay* way : own)
        if (way->kind == SketchWay::Kind::Line && std::ranges::any_of(way->ends, canMove) && !IsAlone(*way, own))
            even.push_back(*way);
    return even;
}

// By how much one end lies beside the direction from the other.
static double MeasureTurn(const SketchWay& side, const double* v)
{
    const PkGeVector3d along = side.GetDirection(), across(-along.y, along.x, 0);
    return Between(v).dotProduct(across);
}

void kyx::HoldDirections(EquationSolver& solver, const std::vector<SketchWay>& sides)
{
    for (const SketchWay& side : sides)
        solver.AddEquation({side.ends.begin(), side.ends.end()},
                           [side](const double* v) { return MeasureTurn(side, v); });
}

size_t kyx::CountTurned(const EquationSolver& solved, const std::vector<SketchWay>& sides)
{
    return std::ranges::count_if(sides, [&](const SketchWay& side) {
        const std::vector<double> ends = solved.GetValues({side.ends.begin(), side.ends.end()});
        return std::abs(MeasureTurn(side, ends.data())) > PkGeContext::gTol.equalPoint();
    });
}
