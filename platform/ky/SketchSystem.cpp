#include "ky/SketchSystem.h"

#include "ky/RigidSetInstance2.h"

namespace kyx {

SketchSystem::Point SketchSystem::Of(const KYxPoint2& point)
{
    const auto [entry, isNew] = m_first.try_emplace(&point);
    if (isNew) {
        entry->second = AddVariable(point.GetPosition().x);
        AddVariable(point.GetPosition().y);
        if (point.IsGeomFlagOn(KYxGeometry2::Projected))
            for (const Variable variable : {entry->second, entry->second + 1})
                Fix(variable);
    }
    return {entry->second, entry->second + 1};
}

SketchSystem::Variable SketchSystem::RadiusOf(const KYxArc2& arc)
{
    const auto [entry, isNew] = m_first.try_emplace(&arc);
    if (isNew) {
        entry->second = AddVariable(arc.GetRadius());
        if (arc.IsGeomFlagOn(KYxGeometry2::Projected))
            Fix(entry->second);
    }
    return entry->second;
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
