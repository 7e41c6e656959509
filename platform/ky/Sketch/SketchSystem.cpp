#include "ky/Sketch/SketchSystem.h"

#include "ky/Sketch/RigidSetInstance2.h"
#include "ky/Sketch3d/Spline3.h"

#define EIGEN_MPL2_ONLY
#include <Eigen/Core>

#include <algorithm>
#include <cmath>
#include <numeric>
#include <ranges>
#include <set>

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
        const Variable variable = AddVariable(m_beginsAtRest ? drawn : values[i], drawn);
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

template <class End> SketchSolver::Ends SketchSystem::Between(const End* start, const End& end)
{
    Ends ends;
    ends.fill(GetZero());
    if (start)
        std::ranges::copy(Of(*start), ends.begin());
    std::ranges::copy(Of(end), ends.begin() + 3);
    return ends;
}

// A spline's points between its ends go along when both ends do, and else stay.
template <class Points> void SketchSystem::KeepWays(const Points& points, bool isSpline)
{
    const auto sizeOf = [&](size_t i) {
        const Ends ends = Between(points[i - 1].get(), *points[i]);
        double square = 0;
        for (size_t axis = 0; axis < 3; ++axis)
            square += std::pow(GetValueAtRest(ends[axis + 3]) - GetValueAtRest(ends[axis]), 2);
        return std::max(std::sqrt(square), PkGeContext::gTol.equalPoint());
    };
    for (size_t i = 1; i < points.size(); ++i) {
        AddWay(Between(points[i - 1].get(), *points[i]), isSpline ? sizeOf(i) : 0);
        if (isSpline && i + 1 < points.size())
            AddWay(Between<std::remove_cvref_t<decltype(*points[i])>>(nullptr, *points[i]),
                   std::max(sizeOf(i), sizeOf(i + 1)));
    }
}

void SketchSystem::KeepShape(const KYxGeometry2& geometry)
{
    if (const auto* arc = dynamic_cast<const KYxArc2*>(&geometry); arc && arc->IsCircle())
        AddWay({GetZero(), GetZero(), GetZero(), RadiusOf(*arc), GetZero(), GetZero()});
    else if (const auto* point = dynamic_cast<const KYxPoint2*>(&geometry))
        Of(*point); // also where nothing binds it
    else if (const auto* instance = dynamic_cast<const KYxRigidSetInstance2*>(&geometry))
        AngleOf(*instance);
    else if (const auto* curve = dynamic_cast<const KYxCurve2*>(&geometry)) {
        if (curve->GetGeometryType() == KYxCurve2::Line)
            m_lines.push_back(Between(curve->GetPoints()[0].get(), *curve->GetPoints()[1]));
        KeepWays(curve->GetPoints(), curve->GetGeometryType() == KYxCurve2::Spline);
    }
}

void SketchSystem::KeepShape(const KYxGeometry3& geometry)
{
    if (const auto* circle = dynamic_cast<const KYxCircle3*>(&geometry); circle && circle->IsClosed())
        AddWay({GetZero(), GetZero(), GetZero(), RadiusOf(*circle), GetZero(), GetZero()});
    else if (const auto* point = dynamic_cast<const KYxPoint3*>(&geometry))
        Of(*point);
    else if (const auto* curve = dynamic_cast<const KYxCurve3*>(&geometry))
        KeepWays(curve->GetPoints(), dynamic_cast<const KYxSpline3*>(curve));
}

void SketchSystem::KeepWay(const KYxGeometry2& from, const KYxGeometry2& to)
{
    const auto *start = dynamic_cast<const KYxPoint2*>(&from), *end = dynamic_cast<const KYxPoint2*>(&to);
    if (start && end)
        AddWay(Between(start, *end));
}

void SketchSystem::KeepWay(const KYxGeometry3& from, const KYxGeometry3& to)
{
    const auto *start = dynamic_cast<const KYxPoint3*>(&from), *end = dynamic_cast<const KYxPoint3*>(&to);
    if (start && end)
        AddWay(Between(start, *end));
}

SketchSystem::Variable SketchSystem::GetZero()
{
    if (!m_zero) {
        m_zero = AddVariable(0);
        Fix(*m_zero);
    }
    return *m_zero;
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

bool SketchSystem::HasShape(const SketchSolver* part) const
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

bool SketchSystem::FindShape()
{
    std::vector<std::vector<Variable>> groups;
    for (const auto& ends : m_ends)
        for (const auto& [start, end] : ends)
            groups.push_back({ends[0].first, start, end});
    for (const auto& limit : m_limits)
        groups.push_back(limit.first);
    const std::vector<SketchSolver> parts = Divide(groups);
    return std::ranges::all_of(parts, [this](const SketchSolver& part) { return FindShape(part); }) && HasShape();
}

bool SketchSystem::FindShape(const SketchSolver& part)
{
    const auto take = [&](const SketchSolver& solved) {
        for (const auto& [geometry, numbers] : m_numbers)
            for (Variable variable = numbers.first; variable < numbers.first + numbers.count; ++variable)
                if (!part.IsFixed(variable))
                    SetValue(variable, solved.GetValue(variable));
        return HasShape(&part);
    };
    SketchSolver shaped = part;
    AddGaps(shaped);
    SketchSolver solver = part;
    if (!(shaped.SolveInShape() && take(shaped)) && !(solver.Solve() && take(solver)))
        return false;
    KeepPlace(part);
    return true;
}

// Between sides that run alike and face each other, each with the nearest one on either side: such as the thickness of
// an angle's leg, which stays when that gets longer.
void SketchSystem::AddGaps(SketchSolver& part) const
{
    struct Side
    {
        const Ends* ends;
        Eigen::Vector2d start, way;
    };
    std::vector<Side> sides;
    const auto at = [&](Variable x, Variable y) { return Eigen::Vector2d(GetValueAtRest(x), GetValueAtRest(y)); };
    for (const Ends& ends : m_lines)
        if (!std::ranges::all_of(ends, [&](Variable each) { return part.IsFixed(each); })) {
            const Eigen::Vector2d start = at(ends[0], ends[1]), way = at(ends[3], ends[4]) - start;
            if (way.norm() > PkGeContext::gTol.equalPoint())
                sides.push_back({&ends, start, way});
        }
    constexpr double kAlike = 0.01; // of an angle
    std::set<std::pair<const Ends*, const Ends*>> known;
    for (const Side& side : sides) {
        const Eigen::Vector2d along = side.way.normalized(), across(-along.y(), along.x());
        std::array<std::pair<double, const Side*>, 2> nearest{};
        for (const Side& other : sides) {
            if (std::abs(other.way.normalized().dot(across)) > kAlike)
                continue;
            const double from = (other.start - side.start).dot(along), to = from + other.way.dot(along);
            const double gap = (other.start + other.way / 2 - side.start - side.way / 2).dot(across);
            const double shared = std::min(std::max(from, to), side.way.norm()) - std::max(std::min(from, to), 0.0);
            if (shared < PkGeContext::gTol.equalPoint() || std::abs(gap) < PkGeContext::gTol.equalPoint())
                continue;
            auto& [least, found] = nearest[gap > 0];
            if (!found || std::abs(gap) < least) {
                least = std::abs(gap);
                found = &other;
            }
        }
        for (size_t i : {0, 1})
            if (const Side* other = nearest[i].second;
                other && known.emplace(std::min(side.ends, other->ends), std::max(side.ends, other->ends)).second) {
                const Eigen::Vector2d out = i == 1 ? across : -across;
                part.AddGap({(*side.ends)[0], (*side.ends)[1], (*side.ends)[2], (*other->ends)[0], (*other->ends)[1],
                             (*other->ends)[2]},
                            {out.x(), out.y(), 0});
            }
    }
}

// Nothing says where a part is that hangs on nothing. What was drawn about the origin stays there, and anything else
// grows from what is nearest to it, as a plate does from its corner.
void SketchSystem::KeepPlace(const SketchSolver& part)
{
    std::array<std::vector<Variable>, 3> axes;
    for (const auto& [geometry, numbers] : m_numbers)
        if (numbers.count > 1 && !part.IsFixed(numbers.first))
            for (size_t axis = 0; axis < numbers.count; ++axis)
                axes[axis].push_back(static_cast<Variable>(numbers.first + axis));
    for (std::vector<Variable>& coordinates : axes) {
        std::ranges::sort(coordinates); // the same each time
        const double way = coordinates.empty() ? 0 : FindWayBack(coordinates);
        if (way == 0 || !AreLoose(coordinates))
            continue;
        const auto move = [&](double by) {
            for (const Variable each : coordinates)
                SetValue(each, GetValue(each) + by);
        };
        move(way);
        if (!HasShape(&part))
            move(-way);
    }
}

double SketchSystem::FindWayBack(const std::vector<Variable>& coordinates) const
{
    const auto atRest = [this](Variable each) { return GetValueAtRest(each); };
    const auto getMiddle = [&](const auto& get) {
        const auto [least, most] = std::ranges::minmax(coordinates | std::views::transform(get));
        return (least + most) / 2;
    };
    if (std::abs(getMiddle(atRest)) < PkGeContext::gTol.equalPoint())
        return -getMiddle([this](Variable each) { return GetValue(each); });
    const Variable nearest =
        *std::ranges::min_element(coordinates, {}, [&](Variable each) { return std::abs(atRest(each)); });
    return atRest(nearest) - GetValue(nearest);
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
