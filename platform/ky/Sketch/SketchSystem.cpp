/*
 * Gives points, radii and angles of drawn geometry numbers in an equation solver, together with
 * the values they had at rest, and solves the constraints so that the drawing changes as little as
 * its rules allow. The Of, RadiusOf and AngleOf methods enter geometry, and KeepShape and KeepWay
 * record ways whose length and direction at rest become wishes. SolveParts then splits the
 * equations into independent parts, and SolvePart tries choices of lines on which points should
 * stay. SolveOnLines builds the wishes for one choice, and Take writes a result back, which counts
 * only if HasShape agrees. Shapes have to be kept before solving, since the wishes are read from
 * m_ways.
 */
#include "ky/Sketch/SketchSystem.h"

#include "JAx/Util.h"
#include "Windows/Text/Format.h"
#include "ky/Sketch/ByEye.h"
#include "ky/Sketch/EllipticArc2.h"
#include "ky/Sketch/EndsOnSides.h"
#include "ky/Sketch/RigidSetInstance2.h"
#include "ky/Sketch/SketchRounds.h"
#include "ky/Sketch3d/Spline3.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <iostream>
#include <numeric>
#include <ranges>
#include <utility>

namespace kyx {

// Enters geometry under its address with Count variables in a row, and returns the same ones when
// it is asked for again. On a later call the values and isFixed have no effect.
template <size_t Count>
std::array<SketchSystem::Variable, Count> SketchSystem::Add(const KYxNode& geometry,
                                                            const std::array<double, Count>& values, bool isFixed)
{
    // The entry is made with 0 as a placeholder, and the loop puts in the real first number
    // through the reference.
    const auto [entry, isNew] = m_numbers.try_emplace(&geometry, Numbers{0, Count});
    Variable& first = entry->second.first;
    for (size_t i = 0; isNew && i < Count; ++i) {
        const auto rest = m_rest.find(geometry.GetNodeId());
        // A remembered rest is used only if it has as many values as this geometry and the
        // geometry may move. Otherwise the value as drawn is the rest.
        const bool isElsewhere = rest != m_rest.end() && rest->second.size() == Count && !isFixed;
        const double drawn = isElsewhere ? rest->second[i] : values[i];
        // With m_beginsAtRest solving starts from the remembered shape, otherwise from the drawing
        // as it is now.
        const Variable variable = AddVariable(m_beginsAtRest ? drawn : values[i]);
        // One rest is added for each variable, also in AddFixed, so that a variable's number is
        // its index in m_rests. A variable added without one would shift the rests of those after
        // it.
        m_rests.push_back(drawn);
        if (i == 0)
            first = variable;
        if (isFixed)
            Fix(variable);
    }
    std::array<Variable, Count> variables;
    // Only the first number is stored, so the variables must be numbered without a gap: a first of
    // 7 and a Count of 3 give 7, 8 and 9.
    std::iota(variables.begin(), variables.end(), first);
    return variables;
}

SketchSystem::SpacePoint SketchSystem::Of(const KYxPoint3& point)
{
    const PkGePoint3d place = point.GetPoint();
    // Projected points are fixed: equations can lead others to them, but not move them.
    return Add<3>(point, {place.x, place.y, place.z}, point.IsGeomFlagOn(KYxGeometry3::Projected));
}

SketchSystem::Point SketchSystem::Of(const KYxPoint2& point)
{
    // A block hangs at its insertion point wherever it is shown.
    const auto block = TQuRefCast<KYxSketchRigidSetDef>(point.GetPlanarSketch());
    const PkGePoint2d place = point.GetPosition();
    return Add<2>(point, {place.x, place.y},
                  point.IsGeomFlagOn(KYxGeometry2::Projected) || (block && block->GetInsertPoint().get() == &point));
}

template <class Curve> SketchSystem::Variable SketchSystem::FindRadius(const Curve& curve)
{
    // This has to be asked before Add enters the curve. Afterwards no curve would seem new, and
    // its radius would miss m_radii, where HasShape looks for radii that have vanished.
    const bool isNew = !m_numbers.contains(&curve);
    const Variable radius = Add<1>(curve, {curve.GetRadius()}, curve.IsGeomFlagOn(Curve::Projected))[0];
    if (isNew)
        m_radii.push_back(radius);
    return radius;
}

SketchSystem::Variable SketchSystem::RadiusOf(const KYxArc2& arc)
{
    return FindRadius(arc);
}

SketchSystem::Variable SketchSystem::RadiusOf(const KYxCircle3& circle)
{
    return FindRadius(circle);
}

SketchSystem::Variable SketchSystem::AngleOf(const KYxRigidSetInstance2& instance)
{
    return Add<1>(instance, {instance.GetAngle()}, false)[0];
}

// Describes the way by its six variables and by the places its ends had at rest, not those they
// have now. Without a start it leads from the origin, so it stands for a place rather than a
// length.
template <class End> SketchWay SketchSystem::Between(const End* start, const End& end)
{
    SketchWay way;
    // What isn't overwritten below stays the fixed zero: z for points in a plane, and all of the
    // start when there is none.
    way.ends.fill(GetZero());
    if (start)
        std::ranges::copy(Of(*start), way.ends.begin());
    std::ranges::copy(Of(end), way.ends.begin() + 3);
    const auto atRest = [&](size_t i) { return m_rests[way.ends[i]]; };
    way.start = {atRest(0), atRest(1), atRest(2)};
    way.end = {atRest(3), atRest(4), atRest(5)};
    return way;
}

// A spline's points between its ends go along when both ends do, and else stay.
template <class Points> void SketchSystem::KeepWays(const Points& points, bool isSpline)
{
    using End = std::remove_cvref_t<decltype(*points[0])>;
    // An index rather than a reference, since adding ways may move those that are there already.
    const size_t first = m_ways.size();
    for (size_t i = 1; i < points.size(); ++i) {
        m_ways.push_back(Between<End>(points[i - 1].get(), *points[i]));
        // The size is what the piece measured at rest, but at least the tolerance, so that points
        // that coincide don't give a size of 0.
        if (isSpline)
            m_ways.back().size =
                std::max(m_ways.back().start.distanceTo(m_ways.back().end), PkGeContext::gTol.equalPoint());
    }
    // Places are added after all the pieces, so the pieces keep their indices. With four points
    // the pieces are first to first + 2, and point 1 takes the longer of the pieces first and
    // first + 1.
    for (size_t i = 1; isSpline && i + 1 < points.size(); ++i) {
        SketchWay place = Between<End>(nullptr, *points[i]);
        place.size = std::max(m_ways[first + i - 1].size, m_ways[first + i].size);
        m_ways.push_back(place);
    }
}

void SketchSystem::KeepRadius(Variable radius)
{
    // A radius is kept as a way along x from zero: one of 5 at rest ends at (5, 0, 0), so its
    // change is weighed like that of a length.
    m_ways.push_back(
        {.ends = {GetZero(), GetZero(), GetZero(), radius, GetZero(), GetZero()}, .end = {m_rests[radius], 0, 0}});
}

void SketchSystem::KeepCircle(const KYxPoint2& center, Variable radius)
{
    // This adds the way that is completed below. Nothing may add another before m_ways.back() is
    // taken, and entering the centre adds none.
    KeepRadius(radius);
    SketchWay& way = m_ways.back();
    way.kind = SketchWay::Kind::Circle;
    way.center = Of(center);
    way.start = {m_rests[way.center[0]], m_rests[way.center[1]], 0};
    // The rest places are moved to the centre while the variables still measure the radius alone:
    // a centre at (2, 3) with radius 5 gives a way from (2, 3) to (7, 3).
    way.end += way.start.asVector();
}

void SketchSystem::KeepAtOrigin(const KYxPoint2& point)
{
    const auto [x, y] = Of(point); // also where nothing binds it
    const auto isCircle = [](const TQuRef<KYxCurve2>& curve) {
        const auto arc = TQuRefCast<KYxArc2>(curve);
        return arc && arc->IsCircle();
    };
    const auto uses = point.GetCurveUses();
    // The place at rest decides, not the present one. A point on the origin that is used only by
    // curves other than full circles is left out.
    if (std::hypot(m_rests[x], m_rests[y]) < PkGeContext::gTol.equalPoint() &&
        (uses.empty() || std::ranges::any_of(uses, isCircle))) // which may share its centre with a round end
        m_atOrigin.insert(m_atOrigin.end(), {x, y});
}

void SketchSystem::KeepShape(const KYxGeometry2& geometry)
{
    const size_t first = m_ways.size();
    // The special cases come first, because a full circle is an arc and an arc is a curve, too.
    // Asked later, a circle would be kept by its end points rather than by its radius.
    if (const auto* circle = dynamic_cast<const KYxArc2*>(&geometry); circle && circle->IsCircle())
        KeepCircle(*circle->GetCenter(), RadiusOf(*circle));
    else if (const auto* ellipse = dynamic_cast<const KYxEllipticArc2*>(&geometry); ellipse && ellipse->IsEllipse())
        KeepCircle(*ellipse->GetCenter(), AddFixed(ellipse->GetRadius()));
    else if (const auto* point = dynamic_cast<const KYxPoint2*>(&geometry))
        KeepAtOrigin(*point);
    else if (const auto* instance = dynamic_cast<const KYxRigidSetInstance2*>(&geometry))
        AngleOf(*instance);
    else if (const auto* arc = dynamic_cast<const KYxArc2*>(&geometry)) {
        // The way of an arc is its chord from start to end. The centre goes along as variables
        // and, in middle, as its place at rest.
        SketchWay way = Between(arc->GetStartPoint().get(), *arc->GetEndPoint());
        way.kind = SketchWay::Kind::Arc;
        way.center = Of(*arc->GetCenter());
        way.middle = {m_rests[way.center[0]], m_rests[way.center[1]], 0};
        m_ways.push_back(way);
    } else if (const auto* curve = dynamic_cast<const KYxCurve2*>(&geometry)) {
        KeepWays(curve->GetPoints(), curve->GetGeometryType() == KYxCurve2::Spline);
        // Only the way just added is marked, which relies on a line having two points.
        if (curve->GetGeometryType() == KYxCurve2::Line)
            m_ways.back().kind = SketchWay::Kind::Line;
    }
    const auto* curve = dynamic_cast<const KYxCurve2*>(&geometry);
    const auto isByEye = [](const TQuRef<KYxPoint2>& each) { return each->IsGeomFlagOn(KYxGeometry2::DrawnByEye); };
    // One point drawn by eye is enough for the whole curve not to count as typed.
    const bool isTyped = curve && std::ranges::none_of(curve->GetPoints(), isByEye);
    // Only the ways added by this call are marked. Points and instances add none, so nothing
    // happens for them.
    for (SketchWay& way : m_ways | std::views::drop(first)) {
        way.isConstruction = geometry.IsGeomFlagOn(KYxGeometry2::Construction);
        way.isTyped = isTyped;
    }
}

void SketchSystem::KeepShape(const KYxGeometry3& geometry)
{
    // An open circle falls through to the last branch and is kept by the ways between its points.
    if (const auto* circle = dynamic_cast<const KYxCircle3*>(&geometry); circle && circle->IsClosed())
        KeepRadius(RadiusOf(*circle));
    else if (const auto* point = dynamic_cast<const KYxPoint3*>(&geometry))
        Of(*point);
    else if (const auto* curve = dynamic_cast<const KYxCurve3*>(&geometry))
        KeepWays(curve->GetPoints(), dynamic_cast<const KYxSpline3*>(curve));
}

void SketchSystem::KeepWay(const KYxGeometry2& from, const KYxGeometry2& to)
{
    const auto *start = dynamic_cast<const KYxPoint2*>(&from), *end = dynamic_cast<const KYxPoint2*>(&to);
    // Both have to be points. For anything else no way is kept.
    if (start && end)
        m_ways.push_back(Between(start, *end));
}

void SketchSystem::KeepWay(const KYxGeometry3& from, const KYxGeometry3& to)
{
    const auto *start = dynamic_cast<const KYxPoint3*>(&from), *end = dynamic_cast<const KYxPoint3*>(&to);
    if (start && end)
        m_ways.push_back(Between(start, *end));
}

// From the centre of a round end to a corner there is none to keep: the sides stay even about it.
void SketchSystem::KeepWay(const KYxPoint2& from, const KYxPoint2& to, size_t axis)
{
    // Only one coordinate of each point counts. Both go into the x places of the way, also for the
    // y axis, so the way measures their difference and nothing across it.
    const Variable start = Of(from)[axis], end = Of(to)[axis], zero = GetZero();
    // This looks at the ways recorded so far, so the arcs and sides must have been kept before.
    // Points are recognised by their variable on this axis, and the caller asks in both directions
    // since either may be the centre.
    const auto leads = [&](Variable center, Variable corner) {
        const auto isCenter = [&](const SketchWay& way) {
            return way.kind == SketchWay::Kind::Arc && way.center[axis] == center;
        };
        const auto endsThere = [&](const SketchWay& way) {
            return way.kind != SketchWay::Kind::Circle && (way.ends[axis] == corner || way.ends[3 + axis] == corner);
        };
        return std::ranges::any_of(m_ways, isCenter) && std::ranges::any_of(m_ways, endsThere);
    };
    if (leads(start, end) || leads(end, start))
        return;
    constexpr double kLeast = 0.01; // a level row is held no more than one that is nearly so
    // With rests of 4 and 4.002 the size is 0.01 rather than 0.002, while rests of 4 and 9 give 5.
    m_ways.push_back({.ends = {start, zero, zero, end, zero, zero},
                      .start = {m_rests[start], 0, 0},
                      .end = {m_rests[end], 0, 0},
                      .size = std::max(std::abs(m_rests[end] - m_rests[start]), kLeast)});
}

SketchSystem::Variable SketchSystem::GetZero()
{
    // One zero serves for all ways. It is made when it is first needed and belongs to no geometry.
    if (!m_zero)
        m_zero = AddFixed(0);
    return *m_zero;
}

SketchSystem::Variable SketchSystem::AddFixed(double value)
{
    // The variable isn't entered in m_numbers, so Collect doesn't report it and Take never writes
    // it.
    const Variable variable = AddVariable(value);
    m_rests.push_back(value);
    Fix(variable);
    return variable;
}

// Lists values by node id, in the order in which Add numbered them, so that the result can be read
// back as a rest with the same count.
template <class Get> SketchRest SketchSystem::Collect(const Get& get) const
{
    SketchRest all;
    for (const auto& [geometry, numbers] : m_numbers)
        for (size_t i = 0; i < numbers.count; ++i)
            all[geometry->GetNodeId()].push_back(get(static_cast<Variable>(numbers.first + i)));
    return all;
}

SketchRest SketchSystem::GetPlaces() const
{
    return Collect([&](Variable variable) { return GetValue(variable); });
}

bool SketchSystem::HoldEndsOnSides()
{
    // The ends are found from the ways, so those have to be complete. Each end gets an equation
    // that puts it on its side and a limit that keeps it within.
    const std::vector<EndOnSide> ends = FindEndsOnSides(m_ways);
    for (const EndOnSide& each : ends) {
        AddEquation(each.variables, each.off);
        AddLimit(each.variables, each.within);
    }
    return !ends.empty();
}

SketchRest SketchSystem::FindPlacesIn(const SketchRest& shape) const
{
    // A solver of its own is used, so that the system keeps its values. Variables are added in the
    // same order and therefore have the same numbers in both.
    EquationSolver solver;
    for (Variable each = 0; each < CountVariables(); ++each) {
        solver.AddVariable(GetValue(each));
        if (IsFixed(each))
            solver.Fix(each);
    }
    for (const auto& [geometry, numbers] : m_numbers)
        if (const auto known = shape.find(geometry->GetNodeId());
            known != shape.end() && known->second.size() == numbers.count)
            for (size_t i = 0; i < numbers.count; ++i) {
                // What the shape knows is set and then fixed, so only the remaining geometry moves
                // to fit it. An entry with another number of values is passed over, and its
                // geometry stays movable.
                solver.SetValue(static_cast<Variable>(numbers.first + i), known->second[i]);
                solver.Fix(static_cast<Variable>(numbers.first + i));
            }
    // This comes after the fixing, because it asks the solver what can still move.
    for (const EndOnSide& each : FindEndsOnSides(m_ways))
        if (!each.IsFixed(solver))
            solver.AddEquation(each.variables, each.off);
    AddWishes(solver, m_ways, m_rows, 0);
    solver.SolveByWishes();
    return Collect([&](Variable variable) { return solver.GetValue(variable); });
}

SketchRest SketchSystem::GetRest() const
{
    constexpr double kSame = 1e-9;
    const auto isThere = [&](const auto& each) {
        for (Variable variable = each.second.first; variable < each.second.first + each.second.count; ++variable)
            if (std::abs(GetValue(variable) - GetValueAtRest(variable)) > kSame)
                return false;
        return true;
    };
    // An empty result means that everything is within 1e-9 of its rest, so there is nothing to
    // remember.
    if (std::ranges::all_of(m_numbers, isThere))
        return {};
    return Collect([&](Variable variable) { return GetValueAtRest(variable); });
}

bool SketchSystem::AreApart(const std::vector<std::pair<Variable, Variable>>& ends) const
{
    constexpr double kShortest = 1e-6; // a line that had to vanish is a little longer than nothing
    // One coordinate that differs is enough: ends at (0, 0) and (0, 0.5) are apart though their x
    // is the same. An empty list is not apart.
    return std::ranges::any_of(
        ends, [&](const auto& each) { return std::abs(GetValue(each.second) - GetValue(each.first)) > kShortest; });
}

bool SketchSystem::HasShape(const EquationSolver* part) const
{
    const double tolerance = PkGeContext::gTol.equalPoint();
    // With a part given, what is fixed in it isn't held against it, as it can't change that.
    // Without one everything is checked.
    const auto isElsewhere = [part](Variable variable) { return part && part->IsFixed(variable); };
    const auto isThere = [&](Variable radius) { return isElsewhere(radius) || GetValue(radius) > tolerance; };
    // A line is passed over only if none of its coordinates can move in the part. If one can, the
    // whole line has to have a length.
    const auto isLong = [&](const auto& ends) {
        const auto stays = [&](const auto& each) { return isElsewhere(each.first) && isElsewhere(each.second); };
        return std::ranges::all_of(ends, stays) || AreApart(ends);
    };
    const auto isKept = [&](const auto& limit) {
        const auto& [variables, value] = limit;
        // A limit without variables is evaluated in any case, since all_of is true for an empty
        // list and would let it pass unchecked. Values down to minus the tolerance still count as
        // kept.
        return (!variables.empty() && std::ranges::all_of(variables, isElsewhere)) ||
               value(GetValues(variables).data()) > -tolerance;
    };
    return std::ranges::all_of(m_radii, isThere) && std::ranges::all_of(m_ends, isLong) &&
           std::ranges::all_of(m_limits, isKept);
}

bool SketchSystem::LeansAtRest() const
{
    return std::ranges::any_of(m_ways, [this](const SketchWay& way) {
        const auto isSame = [&](int axis) {
            return std::abs(GetValue(way.ends[3 + axis]) - GetValue(way.ends[axis])) < PkGeContext::gTol.equalPoint();
        };
        // Exactly one coordinate has to be the same at both ends: a line shrunk to a point has
        // both the same and doesn't count.
        return way.kind == SketchWay::Kind::Line && isSame(0) != isSame(1) && !RunsAlongAxis(way);
    });
}

std::vector<SketchSystem::Variable> SketchSystem::FindOffLines() const
{
    std::vector<Variable> off;
    // Only the x variable of a point is returned, which stands for the point, and only if it can
    // move. A point that is off two lines is listed twice.
    for (const auto& [point, line, mayGiveWay] : m_lines)
        if (const std::array place{GetValue(point[0]), GetValue(point[1])};
            !IsFixed(point[0]) && std::abs(line.MeasureTo(place.data())) > PkGeContext::gTol.equalPoint())
            off.push_back(point[0]);
    return off;
}

bool SketchSystem::HasOtherGround() const
{
    const auto& [drawn, now] = m_ground;
    const auto holds = [](const BBox& one, const BBox& other) {
        return one.Contains(other.Min()) && one.Contains(other.Max());
    };
    // Two boxes are taken as the same when each contains the corners of the other.
    return HasGround() && !(holds(drawn, now) && holds(now, drawn));
}

BBox SketchSystem::GetReach(const std::vector<const SketchWay*>& sides)
{
    BBox reach;
    for (const SketchWay* side : sides)
        for (const PkGePoint3d& end : {side->start, side->end})
            reach.Extend(end);
    return reach;
}

bool SketchSystem::SolveParts(std::vector<std::vector<Variable>> groups)
{
    // The first variable is repeated in each group to tie the pairs of one line together: the
    // pairs (3, 6) and (4, 7) give the groups 3, 3, 6 and 3, 4, 7, which share 3. HasShape judges
    // such a line as a whole.
    for (const auto& ends : m_ends)
        for (const auto& [start, end] : ends)
            groups.push_back({ends[0].first, start, end});
    for (const auto& limit : m_limits)
        groups.push_back(limit.first);
    // Whatever a wish or limit connects has to be in one group. Otherwise its variables could land
    // in different parts, and each would be solved with the other fixed.
    for (const SketchWay& way : m_ways) {
        groups.emplace_back(way.ends.begin(), way.ends.end());
        groups.emplace_back(way.center.begin(), way.center.end());
    }
    for (const PointOnLine& each : m_lines)
        groups.emplace_back(each.point.begin(), each.point.end());
    for (const auto& [one, other] : m_rows)
        groups.push_back({one, other});
    for (const BoltHoles& each : m_boltHoles)
        groups.push_back(each.GetVariables());
    for (EndOnSide& each : FindEndsOnSides(m_ways))
        groups.push_back(std::move(each.variables));
    // On another ground what has its values as drawn finds its place, too.
    const std::vector<EquationSolver> parts = Divide(groups, FindOffLines(), HasOtherGround());
    // The first part that fails ends the search. The last check has no part, so it also looks at
    // what the parts passed over as fixed.
    return std::ranges::all_of(parts, [this](const EquationSolver& part) { return SolvePart(part); }) && HasShape();
}

bool SketchSystem::SolvePart(const EquationSolver& part)
{
    const std::vector<PointsOnLines> choices = ChooseLines(part);
    // The even sides are found before any attempt, since attempts overwrite the values of this
    // system.
    const std::vector<SketchWay> even = FindEvenSides(part, *this, m_ways);
    const auto solve = [&](const PointsOnLines& lines) { return SolveOnLines(part, lines, even); };
    // The choices are in order of preference, and the first that succeeds has already put its
    // values in place.
    if (std::ranges::any_of(choices, solve))
        return true;
    if (!SolveOnLines(part, {}, {}))
        return false;
    // Values that turn a side needn't lead it off its lines: a gusset between walls that lean.
    const std::vector<double> alone = GetValues();
    // Now the sides that were even may turn. This is tried only if the solution without lines has
    // turned some of them anyway.
    const auto solveLoose = [&](const PointsOnLines& lines) { return SolveOnLines(part, lines, {}); };
    // Attempts write their values even when they fail, so the solution without lines is put back
    // if none of them holds. It is valid in itself, hence true in either case.
    if (CountTurned(*this, even) == 0 || std::ranges::none_of(choices, solveLoose))
        SetValues(alone);
    return true;
}

// All lines, those of one direction with what was drawn in corners, and without: a gusset that gets lower than its wall
// stays on the foot. What stands on something level rather stays on that. What may give way does so first.
std::vector<SketchSystem::PointsOnLines> SketchSystem::ChooseLines(const EquationSolver& part) const
{
    const auto areParallel = [](const PointOnLine* one, const PointOnLine* other) {
        return one->line.across.isParallelTo(other->line.across);
    };
    PointsOnLines all, directions; // one line of each
    for (const PointOnLine& each : m_lines) {
        // The x variable stands for the whole point here, as in FindOffLines.
        if (part.IsFixed(each.point[0]))
            continue;
        all.push_back(&each);
        if (std::ranges::none_of(directions, [&](const PointOnLine* other) { return areParallel(&each, other); }))
            directions.push_back(&each);
    }
    // Sorted by the x of the direction across: a level line, with (0, 1) across, comes before an
    // upright one with (1, 0).
    std::ranges::stable_sort(directions, {}, [](const PointOnLine* each) { return std::abs(each->line.across.x); });
    const auto isInCorner = [&](const PointOnLine* each) {
        return std::ranges::any_of(
            all, [&](const PointOnLine* other) { return other->point == each->point && !areParallel(other, each); });
    };
    std::vector<PointsOnLines> choices;
    // Each choice is added twice, first with all its lines and then without those that may give
    // way.
    const auto add = [&](const auto& isChosen) {
        PointsOnLines lines;
        std::ranges::copy_if(all, std::back_inserter(lines), isChosen);
        choices.push_back(lines);
        std::erase_if(lines, [](const PointOnLine* each) { return each->mayGiveWay; });
        choices.push_back(lines);
    };
    add([](const PointOnLine*) { return true; });
    // With a level and an upright direction the order is all, level with corners, upright with
    // corners, level, upright. Doubled by add, that makes ten choices before duplicates go.
    for (const bool withCorners : {true, false})
        for (const PointOnLine* direction : directions)
            add([&](const PointOnLine* each) {
                return areParallel(each, direction) || (withCorners && isInCorner(each));
            });
    // SolvePart tries no lines by itself once the others have failed, so an empty choice would
    // only repeat that.
    std::erase_if(choices, [](const PointsOnLines& lines) { return lines.empty(); });
    // Only neighbours are compared, which catches the common pair where nothing may give way.
    // Lines are copied in the order of m_lines, so equal choices have equal pointers.
    choices.erase(std::unique(choices.begin(), choices.end()), choices.end());
    return choices;
}

// For whoever asks why a line has moved: the rules that didn't get what they wish, and the points of which they wish
// it.
void SketchSystem::TellWhatGaveWay(const EquationSolver& solved) const
{
    for (const auto& [variables, missing, rule] : solved.FindUnfulfilled()) {
        std::cerr << std::filesystem::path(rule.file_name()).filename().string() << ":" << rule.line() << " is off by "
                  << missing << " at";
        // One comparison covers both bounds as long as the numbers are unsigned: variable 3 before
        // a first of 5 wraps to a huge number and isn't less than the count.
        for (const auto& [geometry, numbers] : m_numbers)
            if (std::ranges::any_of(variables, [&](Variable each) { return each - numbers.first < numbers.count; }))
                std::cerr << " " << ToUtf8(geometry->GetName());
        std::cerr << "\n";
    }
}

// Whether it has a shape with the values of the part.
bool SketchSystem::Take(const EquationSolver& part, const EquationSolver& solved)
{
    // The values are written first because HasShape reads them from this system. Only what the
    // part can move is touched, so other parts keep their results. When it returns false the tried
    // values remain.
    for (const auto& [geometry, numbers] : m_numbers)
        for (Variable variable = numbers.first; variable < numbers.first + numbers.count; ++variable)
            if (!part.IsFixed(variable))
                SetValue(variable, solved.GetValue(variable));
    if (!HasShape(&part))
        return false;
    if (JAxUtil::IsEnvVarDefined("SketchTellsWhy"))
        TellWhatGaveWay(solved);
    return true;
}

constexpr int kBelowShapes = wish::Length - 1, kAboveLengths = wish::Level; // ranks of wishes

static void Hold(EquationSolver& part, EquationSolver::Variable each, double place, int rank, double cost)
{
    // A fixed variable couldn't follow the wish. The place is captured by value, as the wish
    // outlives this call.
    if (!part.IsFixed(each))
        part.AddWish({each}, [place](const double* v) { return v[0] - place; }, rank, cost);
}

// What needn't move stays where it is, above all on an axis, and radii stay. Round ends stay about their bores.
void SketchSystem::HoldPlaces(EquationSolver& part, int rank) const
{
    constexpr double kRather = 10;
    const double tolerance = PkGeContext::gTol.equalPoint();
    // Radii, and the centres of bores with a round end about them, cost ten times as much to move
    // as an ordinary coordinate. So do values that are practically 0.
    std::set<Variable> held(m_radii.begin(), m_radii.end());
    const SketchRounds rounds(m_ways);
    for (const SketchWay& bore : m_ways)
        for (const SketchWay& arc : m_ways)
            if (bore.kind == SketchWay::Kind::Circle && rounds.IsEndAround(bore, arc))
                held.insert(bore.center.begin(), bore.center.end());
    for (Variable each = 0; each < CountVariables(); ++each) {
        const double place = GetValue(each);
        Hold(part, each, place, rank, std::abs(place) < tolerance || held.contains(each) ? kRather : 1);
    }
}

// Level and upright sides stay so, and what is tangent: a rectangle whose sides get equal becomes a square.
void SketchSystem::HoldLevel(EquationSolver& part) const
{
    // The wish is to keep the measure as it is now rather than to make it 0, so a side that is
    // slightly off isn't straightened by it.
    const auto hold = [&](const std::vector<Variable>& variables, const Equation& measure) {
        const auto isFixed = [&](Variable each) { return part.IsFixed(each); };
        const double now = measure(GetValues(variables).data()); // by eye it is only nearly so
        if (!std::ranges::all_of(variables, isFixed))
            part.AddWish(variables, [=](const double* v) { return measure(v) - now; }, wish::Length, 1);
    };
    for (const SketchWay& way : m_ways)
        if (way.kind == SketchWay::Kind::Line && RunsAlongAxis(way)) {
            // Picks the coordinate that both ends share: a way of (10, 0) gives 1, so the y values
            // stay equal, and one of (0, 4) gives 0 for x.
            const int axis = std::abs(way.GetWay().x) > std::abs(way.GetWay().y);
            hold({way.ends[axis], way.ends[3 + axis]}, [](const double* v) { return v[1] - v[0]; });
        }
    const SketchRounds rounds(m_ways);
    for (const SketchBend& bend : rounds.GetBends())
        hold(bend.variables, bend.off);
}

static double MeasureWay(const EquationSolver& from, const EquationSolver& to) // of what goes farthest
{
    double longest = 0;
    // The largest change of a single variable, not a distance: a point that moves by (3, 4) counts
    // as 4. Both solvers need the same numbering.
    for (EquationSolver::Variable each = 0; each < from.CountVariables(); ++each)
        longest = std::max(longest, std::abs(to.GetValue(each) - from.GetValue(each)));
    return longest;
}

double SketchSystem::MeasureSize(const EquationSolver& part) const
{
    std::vector<const SketchWay*> curves;
    // Only curves with an end that can move in this part count, measured at rest. Ways that are no
    // line, arc or circle are left out.
    for (const SketchWay& way : m_ways)
        if (way.kind != SketchWay::Kind::Other && !part.IsFixed(way.EndsAt()))
            curves.push_back(&way);
    return GetReach(curves).Diagonal();
}

// What a hand has drawn misses its constraint by little: that needn't lead anything else elsewhere. What was typed, or
// has to go farther, keeps its lengths, if it can, but goes much farther for that only where it would have no shape
// otherwise.
bool SketchSystem::SolveInPlace(const EquationSolver& part, const EquationSolver& bound)
{
    constexpr double kCaution = 1e-4; // a constraint often follows from others, but for the last digits
    constexpr double kFarthest = 2;   // times as far as it has to
    // Each attempt gets its own copy, so the wishes of one don't weigh on the next.
    EquationSolver held = bound, shaped = bound, nearest = bound;
    HoldLevel(held);
    HoldPlaces(held, kBelowShapes);
    const bool isHeld = held.SolveByWishes(kCaution);
    const double way = MeasureWay(bound, held);
    const bool isByEye = std::ranges::any_of(
        m_ways, [](const SketchWay& each) { return each.kind != SketchWay::Kind::Other && !each.isTyped; });
    // Holding every place is accepted at once only if something was drawn by eye and the move is
    // small against the size of the part.
    if (isHeld && isByEye && way < byEye::kBound * MeasureSize(part) && Take(part, held))
        return true;
    AddWishes(shaped, m_ways, m_rows, 0);
    HoldPlaces(shaped, kBelowShapes);
    const bool isShaped = shaped.SolveByWishes(kCaution);
    // If holding places moves something by 3, keeping the shape may move it by up to 6. Without a
    // held solution there is nothing to compare with, and any distance passes.
    const bool isNear = !isHeld || MeasureWay(bound, shaped) <= kFarthest * way;
    // Falls back in order: the shape if it stays near, the held places, the shape however far, and
    // at last the equations without wishes. It stops at the first that Take accepts, so the values
    // written last are the accepted ones.
    return (isShaped && isNear && Take(part, shaped)) || (isHeld && Take(part, held)) ||
           (isShaped && Take(part, shaped)) || (nearest.Solve(kCaution) && Take(part, nearest));
}

// A side that has to lean, as the wall of a tube whose corners are held about one centre, would get short, since it
// leans less far then. It keeps its length instead, but only where sides may bend: the user is told there.
bool SketchSystem::SolveShape(EquationSolver& shaped) const
{
    // Copied before solving, since the second attempt has to start from the same values as the
    // first.
    EquationSolver leaning = shaped;
    if (!shaped.SolveByWishes())
        return false;
    const bool wasShort = LetLean(leaning, shaped) && leaning.SolveByWishes() &&
                          MeasureWay(shaped, leaning) > PkGeContext::gTol.equalPoint();
    if (wasShort)
        shaped = std::move(leaning);
    // When sides may not bend, this is false although shaped holds a solution by now, so the
    // caller counts it as a failed attempt.
    return !wasShort || m_mayBend;
}

bool SketchSystem::SolveOnLines(const EquationSolver& part, const PointsOnLines& lines,
                                const std::vector<SketchWay>& held)
{
    EquationSolver solver = part, shaped, loose;
    // The lines go into a copy, while part keeps only its own equations for the last step. Each
    // line is captured by value.
    for (const PointOnLine* each : lines)
        solver.AddEquation({each->point.begin(), each->point.end()},
                           [line = each->line](const double* v) { return line.MeasureTo(v); });
    HoldDirections(solver, held);
    if (m_isBound)
        return SolveInPlace(part, solver);
    if (!lines.empty()) // a notch at its edge gets deeper rather than moving the bore from which it is measured
        for (const Variable each : m_atOrigin)
            Hold(solver, each, 0, kAboveLengths, 1);
    // A hair that two sides differ by mustn't send their corner miles away, only to where a hand has meant it.
    constexpr double kFarthest = 50; // times as far as it has to
    // Solved without wishes, this shows how far things have to go at least and serves as the
    // measure for the attempts below.
    EquationSolver nearest = solver;
    const bool canSolve = nearest.Solve();
    const double way = MeasureWay(solver, nearest), hair = byEye::kPlace * MeasureSize(part);
    const auto isNear = [&](const EquationSolver& solved) {
        // If nearest moves 0.1, a result may move 5, or more if the hair is larger. When even
        // nearest can't be solved there is no measure, and any distance passes.
        return !canSolve || MeasureWay(solver, solved) <= std::max(kFarthest * way, hair);
    };
    constexpr int kMostFailures = 3;
    int failures = 0;
    for (; failures < kMostFailures; ++failures) {
        // Each attempt starts again from the equations alone. The number of failures goes into the
        // wishes, so the next attempt isn't the same one again.
        shaped = solver;
        AddWishes(shaped, m_ways, m_rows, failures);
        AddWishes(shaped, m_walls, failures);
        AddWishes(shaped, m_boltHoles);
        for (const auto& [coordinate, place] : m_staying)
            Hold(shaped, coordinate, place, kAboveLengths, 1);
        AnchorLoose(shaped);
        // Copied before the wishes for reach and for held places are added, so taking loose things
        // back isn't bound by them.
        loose = shaped;
        AddReach(shaped, m_ways);
        if (failures > 0 && canSolve && way < hair) // a slot that a hand drew gets its place in its plate
            HoldPlaces(shaped, kAboveLengths);
        if (SolveShape(shaped) && isNear(shaped) && Take(part, shaped))
            break;
    }
    if (failures == kMostFailures) {
        // The plain solution is a last resort, taken only where sides may bend or even sides are
        // held.
        if ((!m_mayBend && held.empty()) || !canSolve || !Take(part, nearest))
            return false;
    }
    KeepPlace(shaped);
    loose.SetValues(shaped.GetValues());
    if (!m_ways.empty()) // no hand leads it elsewhere
        TakeBackLoose(loose);
    // Starts from the values reached so far and solves the part's own equations, without lines or
    // wishes. Its result has to pass Take again.
    EquationSolver exact = part; // what is back in its place may miss its radius by the last digits
    exact.SetValues(GetValues());
    return exact.Solve() && Take(part, exact);
}

// Puts the coordinates in the order of the points, so an equation finds point k at v[2k] and v[2k
// + 1].
std::vector<SketchSystem::Variable> SketchSystem::Join(std::initializer_list<Point> points)
{
    std::vector<Variable> variables;
    for (const Point& point : points)
        variables.insert(variables.end(), point.begin(), point.end());
    return variables;
}

void SketchSystem::Add(std::initializer_list<Point> points, Variable radius, Equation missing)
{
    std::vector<Variable> variables = Join(points);
    // The radius comes last: with two points it is v[4]. An equation passed to Add has to read its
    // values in this order.
    variables.push_back(radius);
    AddEquation(std::move(variables), std::move(missing));
}

} // namespace kyx
