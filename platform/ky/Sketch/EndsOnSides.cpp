/*
 * Finds ends of lines and arcs that lie on another side, and describes each contact by solver
 * variables and two functions: one is zero while the end is on the side, the other tells how far
 * it is within the side's ends. From the contacts with circles it also collects the sides that are
 * joined to those ends, directly or through others. Results point into the given vector, which
 * must outlive them and keep its elements in place.
 */
#include "ky/Sketch/EndsOnSides.h"

#include "ky/Sketch/Crossings.h"

#include <map>

namespace {
using kyx::SketchWay;

// The end, and then both ends of the line.
double MeasureToLine(const double* v)
{
    const double x = v[4] - v[2], y = v[5] - v[3];
    return (x * (v[1] - v[3]) - y * (v[0] - v[2])) / std::hypot(x, y);
}

double MeasureInLine(const double* v)
{
    const double x = v[4] - v[2], y = v[5] - v[3], length = std::hypot(x, y);
    const double from = (x * (v[0] - v[2]) + y * (v[1] - v[3])) / length;
    // Negative beyond the ends: on a line of length 10, a point 3 along gives 3, and one 12 along
    // gives -2.
    return std::min(from, length - from);
}

// The end, the centre, and then both ends of the arc.
double MeasureToArc(const double* v)
{
    return std::hypot(v[0] - v[2], v[1] - v[3]) - std::hypot(v[4] - v[2], v[5] - v[3]);
}

double MeasureInArc(const double* v) // it is what lies to the right of the way from end to end
{
    const double x = v[6] - v[4], y = v[7] - v[5];
    // Positive on the arc's side of the chord: for the upper half circle from (1, 0) to (-1, 0),
    // the point (0, 1) gives 1.
    return (y * (v[0] - v[4]) - x * (v[1] - v[5])) / std::hypot(x, y);
}

// The end, the centre, and then the radius.
double MeasureToCircle(const double* v)
{
    return std::hypot(v[0] - v[2], v[1] - v[3]) - v[4];
}

double MeasureInCircle(const double*) // which has no end
{
    return 0;
}

bool HasEnds(const SketchWay& way)
{
    return !way.isConstruction && (way.kind == SketchWay::Kind::Line || way.kind == SketchWay::Kind::Arc);
}

bool IsOn(const SketchWay& side, const PkGePoint3d& end)
{
    if (side.kind == SketchWay::Kind::Line)
        return PkGeLineSeg3d(side.start, side.end).distanceTo(end) <= kyx::kTouching;
    // For a circle, start serves as the centre and GetLength as the radius.
    if (side.kind == SketchWay::Kind::Circle)
        return std::abs(side.start.distanceTo(end) - side.GetLength()) <= kyx::kTouching;
    return side.kind == SketchWay::Kind::Arc &&
           kyx::MakeArc(side.middle, side.start, side.end)->distanceTo(end) <= kyx::kTouching;
}
} // namespace

std::vector<kyx::EndOnSide> kyx::FindEndsOnSides(const std::vector<SketchWay>& ways)
{
    struct End
    {
        PkGePoint3d place;
        int curves = 0; // that end there
    };
    // Curves that share a corner's variables meet in one entry and are counted there.
    std::map<std::array<EquationSolver::Variable, 2>, End> ends;
    const auto add = [&](EquationSolver::Variable x, EquationSolver::Variable y, const PkGePoint3d& place) {
        End& end = ends[{x, y}];
        end.place = place;
        ++end.curves;
    };
    for (const SketchWay& way : ways)
        if (HasEnds(way)) {
            add(way.ends[0], way.ends[1], way.start);
            add(way.ends[3], way.ends[4], way.end);
        }
    std::vector<EndOnSide> found;
    for (const SketchWay& side : ways)
        for (const auto& [end, drawn] : ends) {
            // The corner of a bar that is as wide as its bore only touches that.
            const bool isCorner = side.kind == SketchWay::Kind::Circle && drawn.curves > 1;
            // Comparing variables rather than places leaves out the side's own ends, but keeps a
            // separate end that lies at the same place.
            if (side.isConstruction || isCorner || end[0] == side.StartsAt() || end[0] == side.EndsAt() ||
                !IsOn(side, drawn.place))
                continue;
            const auto& [x, y] = end;
            const auto& [fromX, fromY, fromZ, toX, toY, toZ] = side.ends;
            const auto& [centerX, centerY] = side.center;
            // The variables must come in the order in which the measuring functions read them.
            if (side.kind == SketchWay::Kind::Line)
                found.push_back({&side, {x, y, fromX, fromY, toX, toY}, MeasureToLine, MeasureInLine});
            else if (side.kind == SketchWay::Kind::Arc)
                found.push_back({&side, {x, y, centerX, centerY, fromX, fromY, toX, toY}, MeasureToArc, MeasureInArc});
            else
                found.push_back(
                    {&side, {x, y, centerX, centerY, side.RadiusOfCircle()}, MeasureToCircle, MeasureInCircle});
        }
    return found;
}

std::set<const SketchWay*> kyx::FindSidesAtCircles(const std::vector<SketchWay>& ways)
{
    std::set<EquationSolver::Variable> ends;
    for (const EndOnSide& each : FindEndsOnSides(ways))
        if (each.side->kind == SketchWay::Kind::Circle)
            ends.insert(each.GetEnd());
    std::set<const SketchWay*> sides;
    // Repeats until a pass adds nothing, since a side may be joined only through one that comes
    // later in the list. SIZE_MAX lets the first pass run while the set is still empty.
    for (size_t count = SIZE_MAX; count != sides.size();) {
        count = sides.size();
        for (const SketchWay& way : ways)
            if (HasEnds(way) && (ends.contains(way.StartsAt()) || ends.contains(way.EndsAt()))) {
                ends.insert({way.StartsAt(), way.EndsAt()});
                sides.insert(&way);
            }
    }
    return sides;
}
