#include "ky/Sketch/SketchSolver.h"

#define EIGEN_MPL2_ONLY
#include <Eigen/Sparse>

#include <algorithm>
#include <cmath>

namespace {
constexpr double kTolerance = 1e-10;
constexpr double kDifference = 1e-5; // for slopes
constexpr double kPulledEase = 0.03;
constexpr size_t kMostSteps = 200;
constexpr size_t kPatience = 20; // when so many steps don't halve what is missing, the others wouldn't do either
constexpr double kLeastDamping = 1e-12, kMostDamping = 1e6; // for the largest slope
} // namespace

// Each step is the smallest change that would satisfy the equations if they were straight lines. Damping shortens it
// where they aren't, and where some equations say the same.
class kyx::SketchSolver::System
{
public:
    System(const SketchSolver& solver, double caution)
        : m_conditions(solver.m_conditions), m_values(solver.m_values), m_ease(solver.m_ease),
          m_columns(solver.m_values.size(), kFixed), m_caution(caution)
    {
        int free = 0;
        for (size_t i = 0; i < m_columns.size(); ++i)
            if (solver.m_ease[i] > 0)
                m_columns[i] = free++;
        m_slopes.resize(static_cast<int>(m_conditions.size()), free);
        m_missing = Measure(m_values);
    }

    const std::vector<double>& GetValues() const { return m_values; }
    double GetMissing() const { return m_missing.norm(); }
    bool IsSolved() const { return m_missing.size() == 0 || m_missing.lpNorm<Eigen::Infinity>() < kTolerance; }

    // Comes nearer to a solution; false when it can't.
    bool Step()
    {
        FindSlopes();
        const Eigen::SparseMatrix<double> square = m_slopes * m_slopes.transpose();
        const double scale = std::max(square.diagonal().maxCoeff(), kDifference);
        Eigen::SparseMatrix<double> one(square.rows(), square.cols());
        one.setIdentity();
        m_damping = std::max(m_damping, m_caution * std::min(m_missing.norm(), 1.0));
        for (; m_damping <= kMostDamping; m_damping *= 10) {
            const Eigen::SimplicialLDLT<Eigen::SparseMatrix<double>> inverse(square + one * (m_damping * scale));
            if (inverse.info() != Eigen::Success)
                continue;
            const Eigen::VectorXd change = m_slopes.transpose() * inverse.solve(m_missing);
            std::vector<double> values = m_values;
            for (size_t i = 0; i < values.size(); ++i)
                if (m_columns[i] != kFixed)
                    values[i] -= change[m_columns[i]] * m_ease[i];
            const Eigen::VectorXd missing = Measure(values);
            // As good as the last digit allows is good enough.
            if (!(missing.squaredNorm() < m_missing.squaredNorm()))
                continue;
            m_values = std::move(values);
            m_missing = missing;
            m_damping = std::max(m_damping / 100, kLeastDamping);
            return true;
        }
        return false;
    }

private:
    static constexpr int kFixed = -1;

    double Measure(const Condition& condition, const std::vector<double>& values)
    {
        m_arguments.clear();
        for (const Variable variable : condition.variables)
            m_arguments.push_back(values[variable]);
        return condition.missing(m_arguments.data());
    }

    Eigen::VectorXd Measure(const std::vector<double>& values)
    {
        Eigen::VectorXd missing(m_conditions.size());
        for (size_t i = 0; i < m_conditions.size(); ++i)
            missing[i] = Measure(m_conditions[i], values);
        return missing;
    }

    void FindSlopes()
    {
        std::vector<Eigen::Triplet<double>> slopes;
        for (size_t row = 0; row < m_conditions.size(); ++row) {
            const Condition& condition = m_conditions[row];
            Measure(condition, m_values); // which leaves the arguments
            for (size_t i = 0; i < condition.variables.size(); ++i) {
                const int column = m_columns[condition.variables[i]];
                if (column == kFixed)
                    continue;
                const double value = m_arguments[i];
                m_arguments[i] = value + kDifference;
                const double above = condition.missing(m_arguments.data());
                m_arguments[i] = value - kDifference;
                const double below = condition.missing(m_arguments.data());
                m_arguments[i] = value;
                slopes.emplace_back(static_cast<int>(row), column,
                                    (above - below) / (2 * kDifference) * m_ease[condition.variables[i]]);
            }
        }
        m_slopes.setFromTriplets(slopes.begin(), slopes.end());
    }

    const std::vector<Condition>& m_conditions;
    std::vector<double> m_values;
    const std::vector<double>& m_ease;
    std::vector<int> m_columns; // of the slopes
    Eigen::SparseMatrix<double> m_slopes;
    Eigen::VectorXd m_missing;
    std::vector<double> m_arguments;
    const double m_caution;
    double m_damping = kLeastDamping;
};

namespace kyx {

SketchSolver::Variable SketchSolver::AddVariable(double value)
{
    m_values.push_back(value);
    m_ease.push_back(1);
    return static_cast<Variable>(m_values.size() - 1);
}

void SketchSolver::Pull(Variable variable, double place)
{
    if (m_ease[variable] == 0)
        return;
    m_values[variable] = place;
    m_ease[variable] = kPulledEase;
}

void SketchSolver::AddEquation(std::vector<Variable> variables, Equation missing)
{
    m_conditions.push_back({std::move(variables), std::move(missing)});
}

bool SketchSolver::Solve(double caution, double enough)
{
    System system(*this, caution);
    std::vector<double> missing; // before each step
    for (size_t step = 0; step < kMostSteps && !system.IsSolved(); ++step) {
        missing.push_back(system.GetMissing());
        const bool isStuck = step >= kPatience && missing[step] > missing[step - kPatience] / 2;
        if (isStuck || !system.Step())
            break;
    }
    if (!system.IsSolved() && system.GetMissing() > enough)
        return false;
    m_values = system.GetValues();
    return true;
}

} // namespace kyx
