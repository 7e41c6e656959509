// Finds values that satisfy equations. They are led there from those that they have now on a way without leaps, so that
// nothing changes sides: a triangle isn't turned over because its mirror image has the same sides. Where that way ends
// there may be a solution elsewhere, but none that the user would know again.
#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <vector>

namespace kyx {

class SketchSolver
{
public:
    using Variable = uint32_t;
    // What is missing, in centimetres or radians, for the values of the equation's variables; 0 when it is satisfied.
    using Equation = std::function<double(const double* values)>;

    Variable AddVariable(double value) { return AddVariable(value, value); }
    Variable AddVariable(double value, double rest); // which it had in the shape that SolveInShape keeps
    double GetValue(Variable variable) const { return m_values[variable]; }
    std::vector<double> GetValues(const std::vector<Variable>& variables) const
    {
        std::vector<double> values;
        for (const Variable variable : variables)
            values.push_back(m_values[variable]);
        return values;
    }
    void SetValue(Variable variable, double value) { m_values[variable] = value; }
    void Fix(Variable variable) { m_ease[variable] = 0; } // it keeps its value
    // Moves the value towards the place, unless it is fixed, and lets others give way rather than this one.
    void Pull(Variable variable, double place);

    void AddEquation(std::vector<Variable> variables, Equation missing);
    // From one point to another: x, y and z of the first, then of the second. It rather gets another length than
    // another direction, and a long one changes rather than a short one. With a size it changes as one of that length
    // would, and in all directions alike.
    using Ends = std::array<Variable, 6>;
    void AddWay(const Ends& ends, double size = 0) { m_ways.push_back({ends, size, {}}); }
    // The same between two sides that face each other: only how far they are apart counts, across them.
    void AddGap(const Ends& ends, const std::array<double, 3>& across) { m_ways.push_back({ends, 0, across}); }
    double GetValueAtRest(Variable variable) const { return m_rests[variable]; }

    bool IsSolved() const;
    // What has nothing to do with each other and isn't solved yet, each part with its own equations and ways alone.
    // Everything else is fixed there. Variables of one group belong together.
    std::vector<SketchSolver> Divide(const std::vector<std::vector<Variable>>& groups) const;
    bool IsFixed(Variable variable) const { return m_ease[variable] == 0; }
    // False, with the values as before, when no way leads to a solution. Equations that follow from others are
    // no harm, but may throw what is free about, since no slope is exact: caution damps that, and costs a few steps.
    // Where they contradict each other by no more than is enough, the values are as near as they can be.
    bool Solve(double caution = 0, double enough = 0);
    // The same, but what the equations leave open is as it was at rest: as few ways as possible have another length or
    // direction, rather long ones than short ones. So values that come back bring the shape back. False also when there
    // are no ways.
    bool SolveInShape();
    // Whether all of these can change by as much, and no equation or way is another one then.
    bool AreLoose(const std::vector<Variable>& variables) const;
    // Whether something can have another value while the equations hold, or follows from them.
    bool CanChange(const std::vector<Variable>& variables, const Equation& value) const;

private:
    class System;

    struct Condition
    {
        std::vector<Variable> variables;
        Equation missing;
    };

    struct Way
    {
        Ends ends;
        double size;
        std::array<double, 3> across; // of a gap
    };

    bool Solve(System& system, double enough);

    std::vector<double> m_values;
    std::vector<double> m_rests;
    std::vector<double> m_ease; // with which each changes: 1, or 0 when it is fixed
    std::vector<Condition> m_conditions;
    std::vector<Way> m_ways;
};

} // namespace kyx
