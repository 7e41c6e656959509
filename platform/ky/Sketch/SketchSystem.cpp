#include "ky/Sketch/SketchSystem.h"

#include "ky/Sketch/RigidSetInstance2.h"
#include "ky/Sketch3d/Curve3.h"

#include <algorithm>

namespace kyx {

SketchSystem::SpacePoint SketchSystem::Of(const KYxPoint3& point)
{
    const auto [found, isNew] = m_firstInSpace.try_emplace(&point);
    if (isNew) {
        const PkGePoint3d place = point.GetPoint();
        found->second = AddVariable(place.x);
        AddVariable(place.y);
        AddVariable(place.z);
        if (point.IsGeomFlagOn(KYxGeometry3::Projected))
            for (const Variable variable : {found->second, found->second + 1, found->second + 2})
                Fix(variable);
    }
    return {found->second, found->second + 1, found->second + 2};
}

SketchSystem::Point SketchSystem::Of(const KYxPoint2& point)
{
    const auto [entry, isNew] = m_first.try_emplace(&point);
    if (isNew) {
        entry->second = AddVariable(point.GetPosition().x);
        AddVariable(point.GetPosition().y);
        // A block hangs at its insertion point wherever it is shown.
        const auto block = TQuRefCast<KYxSketchRigidSetDef>(point.GetPlanarSketch());
        if (point.IsGeomFlagOn(KYxGeometry2::Projected) || (block && block->GetInsertPoint().get() == &point))
            for (const Variable variable : {entry->second, entry->second + 1})
                Fix(variable);
    }
    return {entry->second, entry->second + 1};
}

template <class Geometry, class Curve>
SketchSystem::Variable SketchSystem::FindRadius(std::unordered_map<const Geometry*, Variable>& known,
                                                const Curve& curve)
{
    const auto [entry, isNew] = known.try_emplace(&curve);
    if (isNew) {
        entry->second = AddVariable(curve.GetRadius());
        m_radii.push_back(entry->second);
        if (curve.IsGeomFlagOn(Geometry::Projected))
            Fix(entry->second);
    }
    return entry->second;
}

SketchSystem::Variable SketchSystem::RadiusOf(const KYxArc2& arc)
{
    return FindRadius(m_first, arc);
}

SketchSystem::Variable SketchSystem::RadiusOf(const KYxCircle3& circle)
{
    return FindRadius(m_firstInSpace, circle);
}

bool SketchSystem::AreApart(const std::vector<std::pair<Variable, Variable>>& ends) const
{
    return std::ranges::any_of(ends, [&](const auto& each) {
        return std::abs(GetValue(each.second) - GetValue(each.first)) > PkGeContext::gTol.equalPoint();
    });
}

bool SketchSystem::HasShape() const
{
    const double tolerance = PkGeContext::gTol.equalPoint();
    const auto isThere = [&](Variable radius) { return GetValue(radius) > tolerance; };
    const auto isKept = [&](const auto& limit) { return limit.second(GetValues(limit.first).data()) > -tolerance; };
    return std::ranges::all_of(m_radii, isThere) &&
           std::ranges::all_of(m_ends, [&](const auto& ends) { return AreApart(ends); }) &&
           std::ranges::all_of(m_limits, isKept);
}

SketchSystem::Variable SketchSystem::AngleOf(const KYxRigidSetInstance2& instance)
{
    const auto [entry, isNew] = m_first.try_emplace(&instance);
    if (isNew)
        entry->second = AddVariable(instance.GetAngle());
    return entry->second;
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
