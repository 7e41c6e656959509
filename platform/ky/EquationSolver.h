// Finds values that satisfy equations. They are led there from those that they have now on a way without leaps, so that
// nothing changes sides: a triangle isn't turned over because its mirror image has the same sides. Where that way ends
// there may be a solution elsewhere, but none that the user would know again.
//
// Elsewhere what is missing is called the residual, slopes are the Jacobian, and wishes are penalties.
#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <set>
#include <source_location>
#include <utility>
#include <vector>

namespace kyx {

class EquationSolver
{
public:
    using Variable = uint32_t;
    // What is missing, in centimetres or radians, for the values of the equation's variables; 0 when it is satisfied.
    using Equation = std::function<double(const double* values)>;

    Variable AddVariable(double value);
    Variable AddAngle(double reach); // from 0: what lies so far off goes as far as lengths change
    size_t CountVariables() const { return m_values.size(); }
    double GetValue(Variable variable) const { return m_values[variable]; }
    std::vector<double> GetValues(const std::vector<Variable>& variables) const
    {
        std::vector<double> values;
        for (const Variable variable : variables)
            values.push_back(m_values[variable]);
        return values;
    }
    const std::vector<double>& GetValues() const { return m_values; } // of all variables
    void SetValue(Variable variable, double value) { m_values[variable] = value; }
    void SetValues(std::vector<double> values) { m_values = std::move(values); }
    void Fix(Variable variable) { m_ease[variable] = 0; } // it keeps its value
    // Moves the value towards the place, unless it is fixed, and lets others give way rather than this one.
    void Pull(Variable variable, double place);

    void AddEquation(std::vector<Variable> variables, Equation missing);
    // Something that is to stay 0, or a floor, which only mustn't go below.
    void AddWish(std::vector<Variable> variables, Equation value, int rank, double cost, bool isFloor = false,
                 std::source_location rule = std::source_location::current())
    {
        m_wishes.push_back({{std::move(variables), std::move(value)}, rank, cost, isFloor, rule});
    }

    bool IsSolved() const;
    // What has nothing to do with each other and isn't solved yet, or all that has equations, and what has one of the
    // variables that are to change: each part with its own equations alone. Everything else is fixed there. Variables
    // of one group belong together.
    std::vector<EquationSolver> Divide(const std::vector<std::vector<Variable>>& groups,
                                       const std::vector<Variable>& toChange = {}, bool withSolved = false) const;
    bool IsFixed(Variable variable) const { return m_ease[variable] == 0; }
    // False, with the values as before, when no way leads to a solution. Equations that follow from others are
    // no harm, but may throw what is free about, since no slope is exact: caution damps that, and costs a few steps.
    // Where they contradict each other by no more than is enough, the values are as near as they can be.
    bool Solve(double caution = 0, double enough = 0);
    // The same, but what the equations leave open goes by the wishes: as few as possible aren't fulfilled, and rather
    // those of a lower rank, or that cost less for each unit. The others hold like equations. False also when there are
    // none.
    bool SolveByWishes(double caution = 0);
    // It stays while the wishes are chosen: of what can slide as a whole, or the last digits would lead that for miles.
    void Anchor(Variable variable) { m_anchors.insert(variable); }
    // Wishes of that rank that aren't fulfilled in the solution have no say any more; false when all are.
    bool GiveUp(int rank, const EquationSolver& solved);
    struct Unfulfilled
    {
        std::vector<Variable> variables;
        double missing;
        std::source_location rule; // that wished it
    };
    std::vector<Unfulfilled> FindUnfulfilled() const; // with the values that there are now
    // Whether all of these can change by as much, and no equation or wish is another one then.
    bool AreLoose(const std::vector<Variable>& variables) const;
    // Those of the equations that are others then.
    std::vector<Variable> FindBound(const std::vector<Variable>& variables) const;
    // Whether something can have another value while the equations hold, or follows from them.
    bool CanChange(const std::vector<Variable>& variables, const Equation& value) const;

private:
    class System;

    struct Condition
    {
        std::vector<Variable> variables;
        Equation missing;
    };

    struct Wish
    {
        Condition condition;
        int rank;
        double cost;
        bool isFloor;
        std::source_location rule; // that wishes it
    };

    bool Solve(System& system, double enough);
    auto StaysWith(const std::vector<Variable>& variables) const; // a condition, when these change by as much

    std::vector<double> m_values;
    std::vector<double> m_ease; // with which each changes: 1, or 0 when it is fixed
    std::vector<Condition> m_conditions;
    std::vector<Wish> m_wishes;
    std::set<Variable> m_anchors;
};

} // namespace kyx
