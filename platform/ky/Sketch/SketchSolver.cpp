#include "ky/Sketch/SketchSolver.h"

#define EIGEN_MPL2_ONLY
#include <Eigen/Sparse>

#include <algorithm>
#include <cmath>

namespace {
constexpr double kTolerance = 1e-10;
constexpr double kDifference = 1e-5; // for slopes
constexpr double kPulledEase = 0.03;
constexpr double kTrust = 0.2;         // a correction is at most this part of what it corrects
constexpr int kCorrections = 2;        // of each step
constexpr double kShortestStep = 1e-5; // as a part of the one that would do
constexpr size_t kMostSteps = 200;
constexpr size_t kPatience = 60;   // when so many steps don't halve what is missing, the others wouldn't do either
constexpr double kDamping = 1e-12; // for the largest slope
} // namespace

// What is missing vanishes evenly along the way, which is the one on which a hand would lead the geometry. Each step is
// the smallest change that would satisfy the equations if they were straight lines. Where they aren't it is made in
// part, so short that what it has missed of the way is little and easily corrected: so it never leaps to another
// solution beside it. Damping helps where some equations say the same.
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

    // Comes nearer to a solution; false where the way ends.
    bool Step()
    {
        FindSlopes();
        const Inverse inverse = Invert(std::max(kDamping, m_caution * std::min(m_missing.norm(), 1.0)));
        if (inverse.info() != Eigen::Success)
            return false;
        const Eigen::VectorXd change = m_slopes.transpose() * inverse.solve(m_missing);
        for (double part = 1; part > kShortestStep; part /= 2)
            if (Go(change * part, inverse))
                return true;
        return false;
    }

    // Whether the slopes of the value say something that those of the equations don't.
    bool CanChange(const Condition& value)
    {
        FindSlopes();
        Eigen::SparseMatrix<double> own(1, m_slopes.cols());
        std::vector<Eigen::Triplet<double>> slopes;
        AddSlopes(value, 0, slopes);
        own.setFromTriplets(slopes.begin(), slopes.end());
        const Eigen::VectorXd slope = own.transpose() * Eigen::VectorXd::Ones(1);
        Eigen::VectorXd left = slope;
        if (m_slopes.rows() > 0)
            left -= m_slopes.transpose() * Invert(kDamping).solve(m_slopes * slope);
        constexpr double kNothing = 1e-4;
        return left.norm() > kNothing * slope.norm();
    }

private:
    static constexpr int kFixed = -1;
    using Inverse = Eigen::SimplicialLDLT<Eigen::SparseMatrix<double>>;

    Inverse Invert(double damping) const
    {
        const Eigen::SparseMatrix<double> square = m_slopes * m_slopes.transpose();
        Eigen::SparseMatrix<double> one(square.rows(), square.cols());
        one.setIdentity();
        return Inverse(square + one * (damping * std::max(square.diagonal().maxCoeff(), kDifference)));
    }

    // False, with the values as before, when the change leads beside the way.
    bool Go(Eigen::VectorXd change, const Inverse& inverse)
    {
        const Eigen::VectorXd foreseen = m_missing - m_slopes * change;
        std::vector<double> values = m_values;
        Eigen::VectorXd missing;
        for (int i = 0;; ++i) {
            for (size_t variable = 0; variable < values.size(); ++variable)
                if (m_columns[variable] != kFixed)
                    values[variable] -= change[m_columns[variable]] * m_ease[variable];
            missing = Measure(values);
            if (i == kCorrections)
                break;
            const Eigen::VectorXd correction = m_slopes.transpose() * inverse.solve(missing - foreseen);
            if (!(correction.norm() < kTrust * change.norm() + 10 * kTolerance)) // the last digits may be off
                return false;
            change = correction;
        }
        // As good as the last digit allows is good enough.
        if (!(missing.squaredNorm() < m_missing.squaredNorm()))
            return false;
        m_values = std::move(values);
        m_missing = missing;
        return true;
    }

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
        for (size_t row = 0; row < m_conditions.size(); ++row)
            AddSlopes(m_conditions[row], static_cast<int>(row), slopes);
        m_slopes.setFromTriplets(slopes.begin(), slopes.end());
    }

    void AddSlopes(const Condition& condition, int row, std::vector<Eigen::Triplet<double>>& slopes)
    {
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
            slopes.emplace_back(row, column, (above - below) / (2 * kDifference) * m_ease[condition.variables[i]]);
        }
    }

    const std::vector<Condition>& m_conditions;
    std::vector<double> m_values;
    const std::vector<double>& m_ease;
    std::vector<int> m_columns; // of the slopes
    Eigen::SparseMatrix<double> m_slopes;
    Eigen::VectorXd m_missing;
    std::vector<double> m_arguments;
    const double m_caution;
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
    if (system.IsSolved())
        return true;
    std::vector<double> missing; // before each step
    for (size_t step = 0; step < kMostSteps && !system.IsSolved(); ++step) {
        missing.push_back(system.GetMissing());
        const bool isStuck = step >= kPatience && missing[step] > missing[step - kPatience] / 2;
        if (isStuck || !system.Step())
            break;
    }
    if (!system.IsSolved() && system.GetMissing() > enough)
        return false;
    system.Step(); // a last one gives round values their last digits
    m_values = system.GetValues();
    return true;
}

bool SketchSolver::CanChange(const std::vector<Variable>& variables, const Equation& value) const
{
    return System(*this, 0).CanChange({variables, value});
}

} // namespace kyx
