#include "ky/Sketch/SketchWishes.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <ranges>
#include <set>

namespace {
using kyx::EquationSolver;
using kyx::SketchWay;

enum Rank
{
    Far, // from a round hole
    Length,
    Order,
    Direction,
    Upright
};

constexpr double kLeast = 0.1; // of a length or distance that has to shrink
constexpr double kSlant = 2;   // so much more than another length a lone slanted side minds another direction
constexpr double kThick = 2;   // times the thinnest wall of a hole
constexpr double kLevel = 0.1; // of a length: so much it minds that a side is no longer in line with one beyond a gap
constexpr double kHeight = 3;  // so much more the height of a trapezoid, which no upright side keeps as well

PkGeVector3d Between(const double* v)
{
    return {v[3] - v[0], v[4] - v[1], v[5] - v[2]};
}

bool IsNearly(double cosine)
{
    return std::abs(cosine) > 0.9999;
}

bool AreJoined(const SketchWay& one, const SketchWay& other)
{
    return std::ranges::any_of(std::array{one.ends[0], one.ends[3]},
                               [&](auto end) { return end == other.ends[0] || end == other.ends[3]; });
}

// Square to no other side, nor parallel.
bool IsAlone(const SketchWay& way, const auto& ways)
{
    const PkGeVector3d along = (way.end - way.start).normal(), across(-along.y, along.x, 0);
    return way.kind == SketchWay::Kind::Line && std::ranges::none_of(ways, [&](const SketchWay& other) {
               const PkGeVector3d direction = (other.end - other.start).normal();
               return &other != &way && other.kind == SketchWay::Kind::Line &&
                      (IsNearly(direction.dotProduct(along)) || IsNearly(direction.dotProduct(across)));
           });
}

class SketchWishes
{
public:
    SketchWishes(EquationSolver& solver, const std::vector<SketchWay>& ways, int failures)
        : m_solver(solver), m_ways(ways), m_keepsOrder(failures > 0), m_least(std::pow(kLeast, 1 + failures))
    {
    }

    void AddWay(const SketchWay& way);
    void AddGaps(const std::vector<const SketchWay*>& sides, const std::vector<const SketchWay*>& borders);
    void AddWalls(const SketchWay& hole, const std::vector<const SketchWay*>& sides);

private:
    using Ends = std::vector<EquationSolver::Variable>;
    void AddLength(const Ends& ends, double length, const EquationSolver::Equation& measure, double importance = 1);

    EquationSolver& m_solver;
    const std::vector<SketchWay>& m_ways;
    bool m_keepsOrder; // also of sides that don't face each other
    double m_least;
};

void SketchWishes::AddLength(const Ends& ends, double length, const EquationSolver::Equation& measure,
                             double importance)
{
    const auto against = [&](double value) { return [=](const double* v) { return measure(v) - value; }; };
    m_solver.AddWish(ends, against(length), Length, importance / length);
    m_solver.AddWish(ends, against(m_least * length), Order, 1, true);
}

void SketchWishes::AddWay(const SketchWay& way)
{
    const double tolerance = PkGeContext::gTol.equalPoint();
    const Ends ends(way.ends.begin(), way.ends.end());
    const PkGeVector3d drawn = way.end - way.start;
    if (way.size > 0 || drawn.length() < tolerance) {
        for (const PkGeVector3d& axis : {PkGeVector3d::kXAxis, PkGeVector3d::kYAxis, PkGeVector3d::kZAxis})
            m_solver.AddWish(
                ends, [=](const double* v) { return (Between(v) - drawn).dotProduct(axis); }, Length,
                1 / std::max(way.size, tolerance));
        return;
    }
    AddLength(ends, drawn.length(), [](const double* v) { return Between(v).length(); });
    const PkGeVector3d along = drawn.normal();
    const bool isUpright = IsNearly(along.x) || IsNearly(along.y) || IsNearly(along.z);
    const bool isSlant = !isUpright && IsAlone(way, m_ways);
    const PkGeVector3d across = along.perpVector().normal();
    for (const PkGeVector3d& each : {across, along.crossProduct(across)})
        m_solver.AddWish(
            ends,
            [each, length = drawn.length()](const double* v) { return Between(v).normal().dotProduct(each) * length; },
            isUpright ? Upright
            : isSlant ? Length
                      : Direction,
            isSlant ? kSlant / drawn.length() : 1);
}

// Between sides that run alike. Those that face each other keep their distance, each from the nearest one on either
// side, and those in one line stay in it when they are joined inside: a wall is as thick at both ends.
void SketchWishes::AddGaps(const std::vector<const SketchWay*>& sides, const std::vector<const SketchWay*>& borders)
{
    constexpr double kAlike = 0.01; // of an angle
    const double tolerance = PkGeContext::gTol.equalPoint();
    std::set<std::pair<const SketchWay*, const SketchWay*>> known;
    for (const SketchWay* side : sides) {
        const PkGeVector3d way = side->end - side->start, along = way.normal(), across(-along.y, along.x, 0);
        using Nearest = std::pair<double, const SketchWay*>;
        Nearest left, right, next, higher;
        for (const SketchWay* other : sides) {
            const PkGeVector3d otherWay = other->end - other->start;
            if (std::abs(otherWay.normal().dotProduct(across)) > kAlike)
                continue;
            const double start = (other->start - side->start).dotProduct(along),
                         end = start + otherWay.dotProduct(along);
            const double gap = (other->start + otherWay / 2 - side->start - way / 2).dotProduct(across);
            const auto take = [other](Nearest& nearest, double distance) {
                if (!nearest.second || distance < nearest.first)
                    nearest = {distance, other};
            };
            const double from = std::min(start, end), to = std::max(start, end);
            if (std::abs(gap) < tolerance) {
                if (from > way.length() + tolerance)
                    take(next, from);
                continue;
            }
            if (std::min(to, way.length()) - std::max(from, 0.0) > tolerance)
                take(gap > 0 ? left : right, std::abs(gap));
            if (gap > 0)
                take(higher, gap);
        }
        const auto getEnds = [&](const SketchWay& other) {
            Ends ends(side->ends.begin(), side->ends.begin() + 3);
            ends.insert(ends.end(), other.ends.begin(), other.ends.begin() + 3);
            return ends;
        };
        const auto keep = [&](const SketchWay& other, const PkGeVector3d& out, bool isInLine) {
            const Ends ends = getEnds(other);
            const double value = (other.start - side->start).dotProduct(out);
            const auto measure = [out](const double* v) { return Between(v).dotProduct(out); };
            const auto leansBetween = [&](const SketchWay& way) {
                return AreJoined(way, *side) && AreJoined(way, other) && IsAlone(way, m_ways);
            };
            if (isInLine)
                m_solver.AddWish(
                    ends, [=](const double* v) { return measure(v) - value; }, Order, 1);
            else if (known.emplace(std::min(side, &other), std::max(side, &other)).second)
                AddLength(ends, value, measure, std::ranges::any_of(m_ways, leansBetween) ? kHeight : 1);
        };
        if (left.second)
            keep(*left.second, across, false);
        if (right.second)
            keep(*right.second, -across, false);
        if (higher.second && m_keepsOrder)
            m_solver.AddWish(
                getEnds(*higher.second), [=](const double* v) { return Between(v).dotProduct(across); }, Order, 1,
                true);
        if (next.second && kyx::IsWithin(borders, side->start + along * ((way.length() + next.first) / 2)))
            keep(*next.second, across, true);
        else if (next.second) // such as the tops of a channel's arms, which are level where that costs nothing else
            m_solver.AddWish(
                getEnds(*next.second), [=](const double* v) { return Between(v).dotProduct(across); }, Length,
                kLevel / way.length());
    }
}

void SketchWishes::AddWalls(const SketchWay& hole, const std::vector<const SketchWay*>& sides)
{
    const double radius = hole.start.distanceTo(hole.end);
    for (const kyx::SketchWall& wall : kyx::FindWalls(hole, sides)) {
        m_solver.AddWish(
            wall.ends, [wall](const double* v) { return wall.GetDistance(v) - wall.distance; },
            wall.isThin ? Length : Far, 1 / wall.distance);
        const double least = m_least * (wall.distance - radius);
        m_solver.AddWish(
            wall.ends, [=](const double* v) { return wall.GetThickness(v) - least; }, Order, 1, true);
    }
}
} // namespace

void kyx::AddWishes(EquationSolver& solver, const std::vector<SketchWay>& ways, int failures)
{
    SketchWishes wishes(solver, ways, failures);
    std::vector<const SketchWay*> sides, borders, holes;
    for (const SketchWay& way : ways) {
        const auto isFixed = [&](EquationSolver::Variable each) { return solver.IsFixed(each); };
        if (way.kind == SketchWay::Kind::Circle && !std::ranges::all_of(way.center, isFixed))
            holes.push_back(&way);
        if (std::ranges::all_of(way.ends, isFixed))
            continue;
        wishes.AddWay(way);
        if ((way.kind != SketchWay::Kind::Line && way.kind != SketchWay::Kind::Arc) ||
            way.start.distanceTo(way.end) < PkGeContext::gTol.equalPoint())
            continue;
        borders.push_back(&way);
        if (way.kind == SketchWay::Kind::Line)
            sides.push_back(&way);
    }
    wishes.AddGaps(sides, borders);
    for (const SketchWay* hole : holes)
        wishes.AddWalls(*hole, sides);
}

void kyx::HoldDirections(EquationSolver& solver, const std::vector<SketchWay>& ways)
{
    for (const SketchWay& way : ways)
        if (way.kind == SketchWay::Kind::Line && !IsAlone(way, ways) &&
            !std::ranges::all_of(way.ends, [&](EquationSolver::Variable each) { return solver.IsFixed(each); })) {
            const PkGeVector3d along = (way.end - way.start).normal(), across(-along.y, along.x, 0);
            solver.AddEquation({way.ends.begin(), way.ends.end()},
                               [across](const double* v) { return Between(v).dotProduct(across); });
        }
}

// By how often a ray from the point meets the outline.
bool kyx::IsWithin(const std::vector<const SketchWay*>& outline, const PkGePoint3d& point)
{
    bool isWithin = false;
    for (const SketchWay* each : outline) {
        const PkGeVector3d start = each->start - point, end = each->end - point;
        if ((start.y > 0) != (end.y > 0) && (start.x * end.y - end.x * start.y > 0) == (end.y > start.y))
            isWithin = !isWithin;
    }
    return isWithin;
}

std::vector<kyx::SketchWall> kyx::FindWalls(const SketchWay& hole, const std::vector<const SketchWay*>& sides)
{
    const double radius = hole.start.distanceTo(hole.end);
    double thinnest = std::numeric_limits<double>::max();
    std::vector<SketchWall> walls;
    for (const SketchWay* side : sides) {
        const PkGeVector3d way = side->end - side->start, along = way.normal(), place = hole.start - side->start;
        PkGeVector3d across(-along.y, along.x, 0);
        if (place.dotProduct(across) < 0)
            across = -across;
        const double at = place.dotProduct(along), distance = place.dotProduct(across);
        if (side->kind != SketchWay::Kind::Line || at < 0 || at > way.length() ||
            distance < radius + PkGeContext::gTol.equalPoint())
            continue;
        thinnest = std::min(thinnest, distance - radius);
        walls.push_back(
            {side, {side->ends[0], side->ends[1], hole.center[0], hole.center[1], hole.ends[3]}, across, distance});
    }
    const auto get = [](const SketchWay* side) -> const SketchWay& { return *side; };
    for (SketchWall& wall : walls)
        wall.isThin =
            wall.distance - radius < kThick * thinnest && !IsAlone(*wall.side, sides | std::views::transform(get));
    return walls;
}
