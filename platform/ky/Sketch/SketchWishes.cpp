#include "ky/Sketch/SketchWishes.h"

#include <algorithm>
#include <cmath>
#include <set>

namespace {
using kyx::EquationSolver;
using kyx::SketchWay;

enum Rank
{
    Length,
    Order,
    Direction,
    Upright
};

constexpr double kLeast = 0.1; // of a length or distance that has to shrink
constexpr double kSlant = 2;   // so much more than another length a lone slanted side minds another direction
constexpr double kHeight = 3;  // so much more the height of a trapezoid, which no upright side keeps as well

PkGeVector3d Between(const double* v)
{
    return {v[3] - v[0], v[4] - v[1], v[5] - v[2]};
}

void AddLength(EquationSolver& solver, const std::vector<EquationSolver::Variable>& ends, double length,
               const EquationSolver::Equation& measure, double importance = 1)
{
    const auto against = [&](double value) { return [=](const double* v) { return measure(v) - value; }; };
    solver.AddWish(ends, against(length), Length, importance / length);
    solver.AddWish(ends, against(kLeast * length), Order, 1, true);
}

bool IsNearly(double cosine)
{
    return std::abs(cosine) > 0.9999;
}

// Square to no other side, nor parallel.
bool IsAlone(const SketchWay& way, const std::vector<SketchWay>& ways)
{
    const PkGeVector3d along = (way.end - way.start).normal(), across(-along.y, along.x, 0);
    return way.kind == SketchWay::Kind::Line && std::ranges::none_of(ways, [&](const SketchWay& other) {
               const PkGeVector3d direction = (other.end - other.start).normal();
               return &other != &way && other.kind == SketchWay::Kind::Line &&
                      (IsNearly(direction.dotProduct(along)) || IsNearly(direction.dotProduct(across)));
           });
}

bool IsFixed(const SketchWay& way, const EquationSolver& solver)
{
    return std::ranges::all_of(way.ends, [&](EquationSolver::Variable each) { return solver.IsFixed(each); });
}

bool AreJoined(const SketchWay& one, const SketchWay& other)
{
    return std::ranges::any_of(std::array{one.ends[0], one.ends[3]},
                               [&](auto end) { return end == other.ends[0] || end == other.ends[3]; });
}

void AddWay(EquationSolver& solver, const SketchWay& way, const std::vector<SketchWay>& ways)
{
    const double tolerance = PkGeContext::gTol.equalPoint();
    const std::vector<EquationSolver::Variable> ends(way.ends.begin(), way.ends.end());
    const PkGeVector3d drawn = way.end - way.start;
    if (way.size > 0 || drawn.length() < tolerance) {
        for (const PkGeVector3d& axis : {PkGeVector3d::kXAxis, PkGeVector3d::kYAxis, PkGeVector3d::kZAxis})
            solver.AddWish(
                ends, [=](const double* v) { return (Between(v) - drawn).dotProduct(axis); }, Length,
                1 / std::max(way.size, tolerance));
        return;
    }
    AddLength(solver, ends, drawn.length(), [](const double* v) { return Between(v).length(); });
    const PkGeVector3d along = drawn.normal();
    const bool isUpright = IsNearly(along.x) || IsNearly(along.y) || IsNearly(along.z);
    const bool isSlant = !isUpright && IsAlone(way, ways);
    const PkGeVector3d across = along.perpVector().normal();
    for (const PkGeVector3d& each : {across, along.crossProduct(across)})
        solver.AddWish(
            ends,
            [each, length = drawn.length()](const double* v) { return Between(v).normal().dotProduct(each) * length; },
            isUpright ? Upright
            : isSlant ? Length
                      : Direction,
            isSlant ? kSlant / drawn.length() : 1);
}

// Between sides that run alike. Those that face each other keep their distance, each from the nearest one on either
// side, and those in one line stay in it when they are joined inside: a wall is as thick at both ends.
void AddGaps(EquationSolver& solver, const std::vector<const SketchWay*>& sides,
             const std::vector<const SketchWay*>& borders, const std::vector<SketchWay>& ways)
{
    constexpr double kAlike = 0.01; // of an angle
    const double tolerance = PkGeContext::gTol.equalPoint();
    std::set<std::pair<const SketchWay*, const SketchWay*>> known;
    for (const SketchWay* side : sides) {
        const PkGeVector3d way = side->end - side->start, along = way.normal(), across(-along.y, along.x, 0);
        using Nearest = std::pair<double, const SketchWay*>;
        Nearest left, right, next;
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
            } else if (std::min(to, way.length()) - std::max(from, 0.0) > tolerance)
                take(gap > 0 ? left : right, std::abs(gap));
        }
        const auto keep = [&](const SketchWay& other, const PkGeVector3d& out, bool isInLine) {
            std::vector<EquationSolver::Variable> ends(side->ends.begin(), side->ends.begin() + 3);
            ends.insert(ends.end(), other.ends.begin(), other.ends.begin() + 3);
            const double value = (other.start - side->start).dotProduct(out);
            const auto measure = [out](const double* v) { return Between(v).dotProduct(out); };
            const auto leansBetween = [&](const SketchWay& way) {
                return AreJoined(way, *side) && AreJoined(way, other) && IsAlone(way, ways);
            };
            if (isInLine)
                solver.AddWish(
                    ends, [=](const double* v) { return measure(v) - value; }, Order, 1);
            else if (known.emplace(std::min(side, &other), std::max(side, &other)).second)
                AddLength(solver, ends, value, measure, std::ranges::any_of(ways, leansBetween) ? kHeight : 1);
        };
        if (left.second)
            keep(*left.second, across, false);
        if (right.second)
            keep(*right.second, -across, false);
        if (next.second && kyx::IsWithin(borders, side->start + along * ((way.length() + next.first) / 2)))
            keep(*next.second, across, true);
    }
}
} // namespace

void kyx::AddWishes(EquationSolver& solver, const std::vector<SketchWay>& ways)
{
    std::vector<const SketchWay*> sides, borders;
    for (const SketchWay& way : ways) {
        if (IsFixed(way, solver))
            continue;
        AddWay(solver, way, ways);
        if (way.kind == SketchWay::Kind::Other || way.start.distanceTo(way.end) < PkGeContext::gTol.equalPoint())
            continue;
        borders.push_back(&way);
        if (way.kind == SketchWay::Kind::Line)
            sides.push_back(&way);
    }
    AddGaps(solver, sides, borders, ways);
}

void kyx::HoldDirections(EquationSolver& solver, const std::vector<SketchWay>& ways)
{
    for (const SketchWay& way : ways)
        if (way.kind == SketchWay::Kind::Line && !IsAlone(way, ways) && !IsFixed(way, solver)) {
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
