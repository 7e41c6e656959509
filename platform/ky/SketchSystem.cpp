/*
 * Turns sketch geometry into numbered variables for the solver and passes on equations over them.
 * Variables are created when an object is first asked for and found again by its address later, so
 * that equations about the same point share its variables. Projected points and radii are fixed as
 * soon as they are created.
 */
#include "ky/SketchSystem.h"

#include "ky/Point3.h"

#include "ky/RigidSetInstance2.h"

namespace kyx {

SketchSystem::SpacePoint SketchSystem::Of(const KYxPoint3& point)
{
    // Only the number of x is stored. The other two are taken as the next ones, so nothing may add
    // a variable between the three calls: if x gets 6, the point is {6, 7, 8}.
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
    // Angles share the map with plane points and radii, under the address of the instance. Unlike
    // those, they aren't fixed here.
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
    // The radius comes last, so with two points the equation finds their coordinates in v[0] to
    // v[3] and the radius in v[4].
    variables.push_back(radius);
    AddEquation(std::move(variables), std::move(missing));
}

} // namespace kyx
