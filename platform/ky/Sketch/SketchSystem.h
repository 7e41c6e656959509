// The equations of one sketch: gives its points and radii their variables.
#pragma once

#include "ky/Sketch/SketchSolver.h"

#include <array>
#include <unordered_map>

class KYxArc2;
class KYxCircle3;
class KYxGeometry2;
class KYxGeometry3;
class KYxPoint2;
class KYxPoint3;
class KYxRigidSetInstance2;

namespace kyx {

class SketchSystem : public SketchSolver
{
public:
    using Point = std::array<Variable, 2>; // x and y
    using SpacePoint = std::array<Variable, 3>;

    Point Of(const KYxPoint2& point);
    SpacePoint Of(const KYxPoint3& point);
    Variable RadiusOf(const KYxArc2& arc);
    Variable RadiusOf(const KYxCircle3& circle); // a whole one; that of an arc follows from its points
    Variable AngleOf(const KYxRigidSetInstance2& instance);

    // Equations between the coordinates of points, in the order in which they are given.
    void Add(std::initializer_list<Point> points, Equation missing);
    // The same, with a radius after them.
    void Add(std::initializer_list<Point> points, Variable radius, Equation missing);

    // The ends of a line or an arc, which may not come together.
    template <class End> void KeepApart(const End& start, const End& end)
    {
        const auto a = Of(start), b = Of(end);
        std::vector<std::pair<Variable, Variable>> ends;
        for (size_t i = 0; i < a.size(); ++i)
            ends.emplace_back(a[i], b[i]);
        if (AreApart(ends))
            m_ends.push_back(std::move(ends));
    }
    // What may not be negative in the end. It doesn't lead the solver there.
    void AddLimit(std::vector<Variable> variables, Equation value)
    {
        m_limits.emplace_back(std::move(variables), std::move(value));
    }
    bool HasShape() const; // no radius, line or arc has vanished, and all limits are kept

private:
    template <class Geometry, class Curve>
    Variable FindRadius(std::unordered_map<const Geometry*, Variable>& known, const Curve& curve);

    std::unordered_map<const KYxGeometry2*, Variable> m_first;
    std::unordered_map<const KYxGeometry3*, Variable> m_firstInSpace;
    bool AreApart(const std::vector<std::pair<Variable, Variable>>& ends) const;

    std::vector<std::pair<std::vector<Variable>, Equation>> m_limits;
    std::vector<Variable> m_radii;
    std::vector<std::vector<std::pair<Variable, Variable>>> m_ends; // each coordinate at both ends
};

} // namespace kyx
