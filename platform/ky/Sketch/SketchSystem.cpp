#include "ky/Sketch/SketchSystem.h"

#include "ky/Groups.h"
#include "ky/Sketch/ByEye.h"
#include "ky/Sketch/EllipticArc2.h"
#include "ky/Sketch/EndsOnSides.h"
#include "ky/Sketch/RigidSetInstance2.h"
#include "ky/Sketch/SketchRounds.h"
#include "ky/Sketch3d/Spline3.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <ranges>
#include <set>
#include <utility>

namespace kyx {

template <size_t Count>
std::array<SketchSystem::Variable, Count> SketchSystem::Add(const KYxNode& geometry,
                                                            const std::array<double, Count>& values, bool isFixed)
{
    const auto [entry, isNew] = m_numbers.try_emplace(&geometry, Numbers{0, Count});
    Variable& first = entry->second.first;
    for (size_t i = 0; isNew && i < Count; ++i) {
        const auto rest = m_rest.find(geometry.GetNodeId());
        const bool isElsewhere = rest != m_rest.end() && rest->second.size() == Count && !isFixed;
        const double drawn = isElsewhere ? rest->second[i] : values[i];
        const Variable variable = AddVariable(m_beginsAtRest ? drawn : values[i]);
        m_rests.push_back(drawn);
        if (i == 0)
            first = variable;
        if (isFixed)
            Fix(variable);
    }
    std::array<Variable, Count> variables;
    std::iota(variables.begin(), variables.end(), first);
    return variables;
}

SketchSystem::SpacePoint SketchSystem::Of(const KYxPoint3& point)
{
    const PkGePoint3d place = point.GetPoint();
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

template <class End> SketchWay SketchSystem::Between(const End* start, const End& end)
{
    SketchWay way;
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
    const size_t first = m_ways.size();
    for (size_t i = 1; i < points.size(); ++i) {
        m_ways.push_back(Between<End>(points[i - 1].get(), *points[i]));
        if (isSpline)
            m_ways.back().size =
                std::max(m_ways.back().start.distanceTo(m_ways.back().end), PkGeContext::gTol.equalPoint());
    }
    for (size_t i = 1; isSpline && i + 1 < points.size(); ++i) {
        SketchWay place = Between<End>(nullptr, *points[i]);
        place.size = std::max(m_ways[first + i - 1].size, m_ways[first + i].size);
        m_ways.push_back(place);
    }
}

void SketchSystem::KeepRadius(Variable radius)
{
    m_ways.push_back(
        {.ends = {GetZero(), GetZero(), GetZero(), radius, GetZero(), GetZero()}, .end = {m_rests[radius], 0, 0}});
}

void SketchSystem::KeepCircle(const KYxPoint2& center, Variable radius)
{
    KeepRadius(radius);
    SketchWay& way = m_ways.back();
    way.kind = SketchWay::Kind::Circle;
    way.center = Of(center);
    way.start = {m_rests[way.center[0]], m_rests[way.center[1]], 0};
    way.end += way.start.asVector();
}

void SketchSystem::KeepAtOrigin(const KYxPoint2& point)
{
    const auto [x, y] = Of(point); // also where nothing binds it
    const auto isCircle = [](const TQuRef<KYxCurve2>& curve) {
        const auto arc = TQuRefCast<KYxArc2>(curve);
        return arc && arc->IsCircle();
    };
    if (std::hypot(m_rests[x], m_rests[y]) < PkGeContext::gTol.equalPoint() &&
        std::ranges::all_of(point.GetCurveUses(), isCircle))
        m_atOrigin.insert(m_atOrigin.end(), {x, y});
}

void SketchSystem::KeepShape(const KYxGeometry2& geometry)
{
    const size_t first = m_ways.size();
    if (const auto* circle = dynamic_cast<const KYxArc2*>(&geometry); circle && circle->IsCircle())
        KeepCircle(*circle->GetCenter(), RadiusOf(*circle));
    else if (const auto* ellipse = dynamic_cast<const KYxEllipticArc2*>(&geometry); ellipse && ellipse->IsEllipse())
        KeepCircle(*ellipse->GetCenter(), AddFixed(ellipse->GetRadius()));
    else if (const auto* point = dynamic_cast<const KYxPoint2*>(&geometry))
        KeepAtOrigin(*point);
    else if (const auto* instance = dynamic_cast<const KYxRigidSetInstance2*>(&geometry))
        AngleOf(*instance);
    else if (const auto* arc = dynamic_cast<const KYxArc2*>(&geometry)) {
        SketchWay way = Between(arc->GetStartPoint().get(), *arc->GetEndPoint());
        way.kind = SketchWay::Kind::Arc;
        way.center = Of(*arc->GetCenter());
        way.middle = {m_rests[way.center[0]], m_rests[way.center[1]], 0};
        m_ways.push_back(way);
    } else if (const auto* curve = dynamic_cast<const KYxCurve2*>(&geometry)) {
        KeepWays(curve->GetPoints(), curve->GetGeometryType() == KYxCurve2::Spline);
        if (curve->GetGeometryType() == KYxCurve2::Line)
            m_ways.back().kind = SketchWay::Kind::Line;
    }
    for (SketchWay& way : m_ways | std::views::drop(first))
        way.isConstruction = geometry.IsGeomFlagOn(KYxGeometry2::Construction);
}

void SketchSystem::KeepShape(const KYxGeometry3& geometry)
{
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
    if (start && end)
        m_ways.push_back(Between(start, *end));
}

void SketchSystem::KeepWay(const KYxGeometry3& from, const KYxGeometry3& to)
{
    const auto *start = dynamic_cast<const KYxPoint3*>(&from), *end = dynamic_cast<const KYxPoint3*>(&to);
    if (start && end)
        m_ways.push_back(Between(start, *end));
}

void SketchSystem::KeepWay(const KYxPoint2& from, const KYxPoint2& to, size_t axis)
{
    const Variable start = Of(from)[axis], end = Of(to)[axis], zero = GetZero();
    constexpr double kLeast = 0.01; // a level row is held no more than one that is nearly so
    m_ways.push_back({.ends = {start, zero, zero, end, zero, zero},
                      .start = {m_rests[start], 0, 0},
                      .end = {m_rests[end], 0, 0},
                      .size = std::max(std::abs(m_rests[end] - m_rests[start]), kLeast)});
}

SketchSystem::Variable SketchSystem::GetZero()
{
    if (!m_zero)
        m_zero = AddFixed(0);
    return *m_zero;
}

SketchSystem::Variable SketchSystem::AddFixed(double value)
{
    const Variable variable = AddVariable(value);
    m_rests.push_back(value);
    Fix(variable);
    return variable;
}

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
    const std::vector<EndOnSide> ends = FindEndsOnSides(m_ways);
    for (const EndOnSide& each : ends) {
        AddEquation(each.variables, each.off);
        AddLimit(each.variables, each.within);
    }
    return !ends.empty();
}

SketchRest SketchSystem::FindPlacesIn(const SketchRest& shape) const
{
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
                solver.SetValue(static_cast<Variable>(numbers.first + i), known->second[i]);
                solver.Fix(static_cast<Variable>(numbers.first + i));
            }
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
    if (std::ranges::all_of(m_numbers, isThere))
        return {};
    return Collect([&](Variable variable) { return GetValueAtRest(variable); });
}

bool SketchSystem::AreApart(const std::vector<std::pair<Variable, Variable>>& ends) const
{
    constexpr double kShortest = 1e-6; // a line that had to vanish is a little longer than nothing
    return std::ranges::any_of(
        ends, [&](const auto& each) { return std::abs(GetValue(each.second) - GetValue(each.first)) > kShortest; });
}

bool SketchSystem::HasShape(const EquationSolver* part) const
{
    const double tolerance = PkGeContext::gTol.equalPoint();
    const auto isElsewhere = [part](Variable variable) { return part && part->IsFixed(variable); };
    const auto isThere = [&](Variable radius) { return isElsewhere(radius) || GetValue(radius) > tolerance; };
    const auto isLong = [&](const auto& ends) {
        const auto stays = [&](const auto& each) { return isElsewhere(each.first) && isElsewhere(each.second); };
        return std::ranges::all_of(ends, stays) || AreApart(ends);
    };
    const auto isKept = [&](const auto& limit) {
        const auto& [variables, value] = limit;
        return (!variables.empty() && std::ranges::all_of(variables, isElsewhere)) ||
               value(GetValues(variables).data()) > -tolerance;
    };
    return std::ranges::all_of(m_radii, isThere) && std::ranges::all_of(m_ends, isLong) &&
           std::ranges::all_of(m_limits, isKept);
}

bool SketchSystem::IsTurnedOver() const
{
    const auto hadVanished = [this](Variable radius) {
        return GetValueAtRest(radius) < PkGeContext::gTol.equalPoint();
    };
    const auto runsBack = [this](const auto& ends) {
        double length = 0, alike = 0; // squares
        for (const auto& [start, end] : ends) {
            const double now = GetValue(end) - GetValue(start);
            length += now * now;
            alike += now * (GetValueAtRest(end) - GetValueAtRest(start));
        }
        constexpr double kNothing = 1e-6;
        return alike <= kNothing * length;
    };
    return std::ranges::any_of(m_radii, hadVanished) || std::ranges::any_of(m_ends, runsBack);
}

bool SketchSystem::LeansAtRest() const
{
    return std::ranges::any_of(m_ways, [this](const SketchWay& way) {
        const auto isSame = [&](int axis) {
            return std::abs(GetValue(way.ends[3 + axis]) - GetValue(way.ends[axis])) < PkGeContext::gTol.equalPoint();
        };
        return way.kind == SketchWay::Kind::Line && isSame(0) != isSame(1) && !IsUpright(way);
    });
}

bool SketchSystem::KeepsBends(const EquationSolver& part) const
{
    return std::ranges::all_of(SketchRounds(m_ways).GetBends(), [&](const SketchBend& bend) {
        return part.IsFixed(bend.joint) || bend.IsKept(GetValues(bend.variables).data());
    });
}

// A side that was level or upright has got longer, since it leans less then.
bool SketchSystem::FleesFromTurn(const EquationSolver& solved) const
{
    const double tolerance = PkGeContext::gTol.equalPoint();
    return std::ranges::any_of(m_ways, [&](const SketchWay& way) {
        const double x = solved.GetValue(way.ends[3]) - solved.GetValue(way.ends[0]),
                     y = solved.GetValue(way.ends[4]) - solved.GetValue(way.ends[1]);
        return way.kind == SketchWay::Kind::Line && IsUpright(way) && std::min(std::abs(x), std::abs(y)) > tolerance &&
               std::hypot(x, y) > way.start.distanceTo(way.end) + tolerance;
    });
}

bool SketchSystem::KeepsUpright() const
{
    const double tolerance = PkGeContext::gTol.equalPoint();
    return std::ranges::all_of(m_ways, [&](const SketchWay& way) {
        const auto isKept = [&](int axis) {
            return std::abs(way.end[axis] - way.start[axis]) > tolerance ||
                   std::abs(GetValue(way.ends[3 + axis]) - GetValue(way.ends[axis])) < tolerance;
        };
        return way.kind != SketchWay::Kind::Line || (isKept(0) && isKept(1));
    });
}

std::vector<SketchSystem::Variable> SketchSystem::FindOffLines() const
{
    std::vector<Variable> off;
    for (const auto& [point, line] : m_lines)
        if (const std::array place{GetValue(point[0]), GetValue(point[1])};
            !IsFixed(point[0]) && std::abs(line.MeasureTo(place.data())) > PkGeContext::gTol.equalPoint())
            off.push_back(point[0]);
    return off;
}

static BBox GetReach(const std::vector<const SketchWay*>& sides) // of their ends, as drawn
{
    BBox reach;
    for (const SketchWay* side : sides)
        for (const PkGePoint3d& end : {side->start, side->end})
            reach.Extend(end);
    return reach;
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
        return wall.GetThickness(GetValues(wall.ends).data()) < 0 || (wall.isThin && missing > tolerance) ||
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
                   std::ranges::any_of(m_lines, [&](const auto& held) { return held.first[axis] == each; });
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
    std::erase_if(holes, [this](const Hole& hole) { return IsKept(hole); });
    if (!holes.empty()) {
        std::vector<double> apart = GetValues();
        SetValues(before);
        if (SolveTogether(holes))
            for (const Hole& hole : holes)
                TakeBackAlongAxes(hole, apart);
        else
            SetValues(std::move(apart));
    }
    MakeRoomForOpenings(direct, before);
    return true;
}

// Round ones went along with a wall, though nothing says where they are along that axis. Those that went together stay
// together.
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
            for (const Hole& hole : together)
                SetValue(getCenter(hole), GetValueAtRest(getCenter(hole)));
            const auto isKept = [&](const Hole& hole) { return IsKept(hole, axis); };
            if (!IsSolved() || !IsOnLines() || !std::ranges::all_of(together, isKept))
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
        SetValue(center, apart[center]);
        if (!IsSolved() || !IsKept(hole, axis))
            SetValue(center, together);
    }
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

bool SketchSystem::SolveParts(std::vector<std::vector<Variable>> groups)
{
    for (const auto& ends : m_ends)
        for (const auto& [start, end] : ends)
            groups.push_back({ends[0].first, start, end});
    for (const auto& limit : m_limits)
        groups.push_back(limit.first);
    for (const SketchWay& way : m_ways) {
        groups.emplace_back(way.ends.begin(), way.ends.end());
        groups.emplace_back(way.center.begin(), way.center.end());
    }
    for (const PointOnLine& each : m_lines)
        groups.emplace_back(each.first.begin(), each.first.end());
    for (const auto& [one, other] : m_rows)
        groups.push_back({one, other});
    for (EndOnSide& each : FindEndsOnSides(m_ways))
        groups.push_back(std::move(each.variables));
    const std::vector<EquationSolver> parts = Divide(groups, FindOffLines());
    return std::ranges::all_of(parts, [this](const EquationSolver& part) { return SolvePart(part); }) && HasShape();
}

bool SketchSystem::SolvePart(const EquationSolver& part)
{
    std::vector<std::vector<const PointOnLine*>> choices(1); // all lines, those of one direction, and none
    for (const PointOnLine& each : m_lines)
        if (!part.IsFixed(each.first[0])) {
            choices[0].push_back(&each);
            const auto isParallel = [&](const auto& choice) {
                return choice[0]->second.across.isParallelTo(each.second.across);
            };
            const auto same = std::find_if(choices.begin() + 1, choices.end(), isParallel);
            (same == choices.end() ? choices.emplace_back() : *same).push_back(&each);
        }
    if (!choices[0].empty())
        choices.emplace_back();
    return std::ranges::any_of(choices, [&](const auto& lines) { return SolveOnLines(part, lines); });
}

// Whether it has a shape with the values of the part.
bool SketchSystem::Take(const EquationSolver& part, const EquationSolver& solved)
{
    for (const auto& [geometry, numbers] : m_numbers)
        for (Variable variable = numbers.first; variable < numbers.first + numbers.count; ++variable)
            if (!part.IsFixed(variable))
                SetValue(variable, solved.GetValue(variable));
    return HasShape(&part);
}

// What needn't move stays where it is, above all on an axis, and radii stay.
void SketchSystem::HoldPlaces(EquationSolver& part) const
{
    constexpr int kRank = -1; // below those of shapes
    constexpr double kRather = 10;
    const double tolerance = PkGeContext::gTol.equalPoint();
    for (Variable each = 0; each < CountVariables(); ++each)
        if (const double place = GetValue(each); !part.IsFixed(each))
            part.AddWish(
                {each}, [place](const double* v) { return v[0] - place; }, kRank,
                std::abs(place) < tolerance || std::ranges::find(m_radii, each) != m_radii.end() ? kRather : 1);
}

// Sides that are exactly level or upright, and arcs that are exactly tangent.
void SketchSystem::HoldExact(EquationSolver& part) const
{
    constexpr int kRank = 0;
    for (const auto& [start, end] : FindLevelSides(m_ways))
        if (!(part.IsFixed(start) && part.IsFixed(end)))
            part.AddWish(
                {start, end}, [](const double* v) { return v[1] - v[0]; }, kRank, 1);
    const SketchRounds rounds(m_ways);
    for (const SketchBend& bend : rounds.GetBends())
        if (!part.IsFixed(bend.joint) && std::abs(bend.drawn) < PkGeContext::gTol.equalPoint())
            part.AddWish(bend.variables, bend.off, kRank, 1);
}

// A notch that is held at its edge gets another depth rather than moving what it is measured from. Holes give way where
// their outline has no room for them.
void SketchSystem::HoldAtOrigin(EquationSolver& part) const
{
    constexpr int kRank = 1; // above lengths
    const auto needsRoom = [&](const SketchWay& way) { return way.holdsHoles && !part.IsFixed(way.StartsAt()); };
    if (std::ranges::any_of(m_ways, needsRoom))
        return;
    for (const Variable each : m_atOrigin)
        if (!part.IsFixed(each))
            part.AddWish(
                {each}, [](const double* v) { return v[0]; }, kRank, 1);
}

static double MeasureWay(const EquationSolver& from, const EquationSolver& to) // of what goes farthest
{
    double longest = 0;
    for (EquationSolver::Variable each = 0; each < from.CountVariables(); ++each)
        longest = std::max(longest, std::abs(to.GetValue(each) - from.GetValue(each)));
    return longest;
}

// What a hand has drawn misses its constraint by little: that needn't lead anything else elsewhere. What has to go
// farther keeps its lengths, if it can.
bool SketchSystem::SolveInPlace(const EquationSolver& part, const EquationSolver& bound)
{
    constexpr double kCaution = 1e-4; // a constraint often follows from others, but for the last digits
    constexpr double kFarthest = 2;   // times as far as it has to
    std::vector<const SketchWay*> curves;
    for (const SketchWay& way : m_ways)
        if (way.kind != SketchWay::Kind::Other && !part.IsFixed(way.EndsAt()))
            curves.push_back(&way);
    EquationSolver held = bound, shaped = bound, nearest = bound;
    HoldExact(held);
    HoldPlaces(held);
    const bool isHeld = held.SolveByWishes(kCaution);
    const double way = MeasureWay(bound, held);
    if (isHeld && way < byEye::kBound * GetReach(curves).Diagonal() && Take(part, held))
        return true;
    AddWishes(shaped, m_ways, m_rows, 0);
    HoldPlaces(shaped);
    const bool isShaped = shaped.SolveByWishes(kCaution) && (!isHeld || MeasureWay(bound, shaped) <= kFarthest * way);
    return (isShaped && Take(part, shaped)) || (isHeld && Take(part, held)) ||
           (nearest.Solve(kCaution) && Take(part, nearest));
}

bool SketchSystem::SolveOnLines(const EquationSolver& part, const std::vector<const PointOnLine*>& lines)
{
    EquationSolver solver = part, shaped, loose;
    for (const PointOnLine* each : lines)
        solver.AddEquation({each->first.begin(), each->first.end()},
                           [line = each->second](const double* v) { return line.MeasureTo(v); });
    if (!lines.empty())
        HoldDirections(solver, m_ways);
    if (m_isBound)
        return SolveInPlace(part, solver);
    if (!lines.empty())
        HoldAtOrigin(solver);
    // As few lengths as possible change. But a hair that two sides differ by mustn't send their corner miles away.
    constexpr double kFarthest = 50; // times as far as it has to
    EquationSolver nearest = solver;
    const bool canSolve = nearest.Solve();
    const double farthest = kFarthest * MeasureWay(solver, nearest);
    const auto isNear = [&](const EquationSolver& solved) {
        return !canSolve || MeasureWay(solver, solved) <= farthest;
    };
    constexpr int kMostFailures = 3;
    int failures = 0;
    for (; failures < kMostFailures; ++failures) {
        shaped = solver;
        AddWishes(shaped, m_ways, m_rows, failures);
        AddWishes(shaped, m_walls, failures);
        loose = shaped;
        AddReach(shaped, m_ways);
        if (shaped.SolveByWishes() && isNear(shaped) && (failures > 0 || !FleesFromTurn(shaped)) &&
            Take(part, shaped) && (m_mayBend || KeepsBends(part)))
            break;
    }
    const bool mayBend = m_mayBend || !lines.empty(); // which holds the directions
    if (failures == kMostFailures && !(mayBend && canSolve && Take(part, nearest)))
        return false;
    KeepPlace(shaped);
    loose.SetValues(shaped.GetValues());
    if (!m_ways.empty()) // no hand leads it elsewhere
        TakeBackLoose(loose);
    EquationSolver exact = part; // what is back in its place may miss its radius by the last digits
    exact.SetValues(GetValues());
    return exact.Solve() && Take(part, exact);
}

// Holes around a bore are where that is: several distances begin there, or end.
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
        ++distances[{way.ends[axis], false}];
        ++distances[{way.ends[3 + axis], true}];
    }
    const auto most = std::ranges::max_element(distances, {}, [](const auto& each) { return each.second; });
    return most == distances.end() || most->second < 2 ? std::nullopt : std::optional(most->first.first);
}

// Of all outlines that are as large as the piece.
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

SketchSystem::RoundPlaces SketchSystem::FindRoundPlaces(const EquationSolver& part) const
{
    const SketchRounds rounds(m_ways);
    RoundPlaces places;
    bool isRound = true;
    std::map<Point, int> centers; // of how many arcs
    for (const SketchWay& way : m_ways) {
        if (part.IsFixed(way.ends[0]))
            continue;
        const bool isFlank = rounds.FindSpan(way).has_value();
        if (way.kind == SketchWay::Kind::Line)
            isRound = isRound && isFlank;
        if (rounds.FindEye(way, false) || rounds.FindEye(way, true)) { // a shank gets wider to both sides
            const PkGeVector3d along = way.end - way.start;
            const int across = std::abs(along.x) > std::abs(along.y);
            places.passed.insert({way.ends[across], way.ends[3 + across]});
        }
        if (way.kind != SketchWay::Kind::Arc)
            continue;
        if (!way.IsHalfRound() && !rounds.HasPlace(way)) {
            if (rounds.IsRounded(way)) // it only rounds a corner off, and the sides have their own places
                places.passed.insert(way.center.begin(), way.center.end());
            else
                ++centers[way.center];
            continue;
        }
        places.passed.insert({way.ends[0], way.ends[1], way.ends[3], way.ends[4]});
        if (isFlank)
            places.passed.insert(way.center.begin(), way.center.end());
        else
            ++centers[way.center];
    }
    for (const SketchBend& bend : rounds.GetBends()) {
        const PkGeVector3d along = bend.other->end - bend.other->start;
        const int axis = std::abs(along.y) > std::abs(along.x);
        places.passed.insert(bend.joint + axis);
        if (bend.other->kind == SketchWay::Kind::Arc)
            places.passed.insert(bend.joint + 1 - axis);
    }
    const auto most = std::ranges::max_element(centers, {}, [](const auto& each) { return each.second; });
    if (isRound && most != centers.end() && most->second > 1)
        places.pivot = most->first;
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

// Outlines that a dimension only joins to others along the other axis are by themselves along this one.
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

// Nothing says where a part is that hangs on nothing. A bore that was drawn at the origin stays there, and what was
// drawn about that, or about the middle of its face. Anything else grows from the side nearest to the origin, as a
// plate does. Equal pieces all do what one in the middle of their row would: so they keep their spacing.
void SketchSystem::KeepPlace(const EquationSolver& part)
{
    for (const int axis : {0, 1, 2})
        for (const EquationSolver& piece : DivideAlong(axis, part))
            KeepPlaceAlong(axis, piece);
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
    std::erase_if(places, [&](Variable each) { return rounds.passed.contains(each); });
    const auto isAtOrigin = [&](Variable each) { return std::ranges::find(m_atOrigin, each) != m_atOrigin.end(); };
    if (const std::optional<Variable> hub = FindHub(part, axis))
        places = {*hub};
    else if (const auto bore = std::ranges::find_if(coordinates, isAtOrigin); bore != coordinates.end())
        places = {*bore};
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

bool SketchSystem::TakeBack(const std::vector<Variable>& coordinates, const EquationSolver& part)
{
    const std::vector<double> before = GetValues();
    for (const Variable each : coordinates)
        SetValue(each, GetValueAtRest(each));
    const bool hasRoom = HasShape(&part);
    if (!hasRoom)
        SetValues(before);
    return hasRoom;
}

// What could be anywhere along an axis beside the rest is there where it was drawn. Where not all of that has room, as
// on a side that got shorter, each piece goes alone.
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
            if (first->first != 0 && part.AreLoose(together) && !TakeBack(together, part)) {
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
    const auto getRange = [&](const auto& get) {
        const auto [least, most] = std::ranges::minmax(coordinates | std::views::transform(get));
        return Range{least, most};
    };
    const Range drawn = getRange(atRest), now = getRange([&](Variable each) { return GetValue(each) + toMiddle; });
    if (drawn.GetSize() < PkGeContext::gTol.equalPoint()) // in a row, which has no middle there
        if (const std::optional<double> way = FindWayOfRow(coordinates, axis, size > 0))
            return *way;
    const double nearby =
        std::max({byEye::kMiddle * drawn.GetSize(), byEye::kPixels * size, PkGeContext::gTol.equalPoint()});
    if (IsInMiddleOfGround(drawn, axis, nearby))
        return FindWayInGround(drawn, now, axis, nearby);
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
    return GetValueAtRest(nearest) - GetValue(nearest);
}

// Where a row spreads across itself most of it stays. Of two it is what is nearer to the origin, or of bores what was
// drawn first. A body that lies about the origin turns there.
std::optional<double> SketchSystem::FindWayOfRow(const std::vector<Variable>& coordinates, int axis, bool isBody) const
{
    struct Place
    {
        double way, distance; // to where it was drawn, and from there to the origin
        size_t companions = 0;
    };
    const auto goTogether = [](const Place& one, const Place& other) {
        return std::abs(one.way - other.way) < PkGeContext::gTol.equalPoint();
    };
    const auto staysRather = [](const Place& one, const Place& other) {
        return one.companions > other.companions ||
               (one.companions == other.companions && one.distance < (1 - byEye::kMiddle) * other.distance);
    };
    std::vector<Place> places;
    for (const Variable each : coordinates) {
        const Variable x = each - axis;
        places.push_back({GetValueAtRest(each) - GetValue(each), std::hypot(GetValueAtRest(x), GetValueAtRest(x + 1))});
    }
    for (Place& place : places)
        place.companions = std::ranges::count_if(places, [&](const Place& each) { return goTogether(each, place); });
    const Place& first = *std::ranges::min_element(places, staysRather);
    const bool isClear = std::ranges::all_of(
        places, [&](const Place& each) { return goTogether(each, first) || staysRather(first, each); });
    return isClear || !isBody ? std::optional(first.way) : std::nullopt;
}

bool SketchSystem::IsInMiddleOfGround(const Range& drawn, int axis, double nearby) const
{
    if (axis > 1 || !HasGround())
        return false;
    const BBox& ground = m_ground.first;
    return drawn.from - ground.Min()[axis] > PkGeContext::gTol.equalPoint() &&
           std::abs(drawn.GetMiddle() - ground.Center()[axis]) <
               std::max(nearby, byEye::kFacePixels * ground.Diagonal());
}

// Alone it grows to both sides. It goes along with the middle where its walls stay as they are, or are thin.
double SketchSystem::FindWayInGround(const Range& drawn, const Range& now, int axis, double nearby) const
{
    constexpr double kThin = 0.25; // of what lies between them
    const auto& [groundDrawn, ground] = m_ground;
    const Range room{ground.Min()[axis], ground.Max()[axis]};
    const double roomGrowth = room.GetSize() - (groundDrawn.Max()[axis] - groundDrawn.Min()[axis]);
    const double growth = now.GetSize() - drawn.GetSize(), middle = ground.Center()[axis];
    const bool isThin = drawn.from - groundDrawn.Min()[axis] < kThin * drawn.GetSize();
    const bool goesAlong = isThin || std::abs(roomGrowth - growth) < std::min(nearby, std::abs(roomGrowth) / 2);
    const double way = drawn.GetMiddle() - now.GetMiddle() + (goesAlong ? middle - groundDrawn.Center()[axis] : 0);
    // Drawn a little beside the middle it would break through a thin wall: then the middle is meant.
    const double beyond = std::max(room.from - (now.from + way), now.to + way - room.to);
    const bool isLeaving = beyond > PkGeContext::gTol.equalPoint() && now.GetSize() < room.GetSize();
    return isLeaving ? middle - now.GetMiddle() : way;
}

void SketchSystem::Add(std::initializer_list<Point> points, Equation missing)
{
    std::vector<Variable> variables;
    for (const Point& point : points)
        variables.insert(variables.end(), point.begin(), point.end());
    AddEquation(std::move(variables), std::move(missing));
}

void SketchSystem::Add(std::initializer_list<Point> points, Variable radius, Equation missing)
{
    std::vector<Variable> variables;
    for (const Point& point : points)
        variables.insert(variables.end(), point.begin(), point.end());
    variables.push_back(radius);
    AddEquation(std::move(variables), std::move(missing));
}

} // namespace kyx
