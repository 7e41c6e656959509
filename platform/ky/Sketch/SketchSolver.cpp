#include "ky/Sketch/SketchSolver.h"

#define EIGEN_MPL2_ONLY
#include <Eigen/Sparse>

#include <algorithm>
#include <cmath>

namespace {
constexpr double kTolerance = 1e-10;
constexpr double kDifference = 1e-5; // for slopes
constexpr double kPulledEase = 0.03;
constexpr double kTrust = 0.1;         // how far a step may lead beside the way
constexpr double kShortestStep = 1e-5; // as a part of the one that would do
constexpr size_t kMostSteps = 200;
constexpr size_t kPatience = 60;   // when so many steps don't halve what is missing, the others wouldn't do either
constexpr double kDamping = 1e-12; // for the largest slope
} // namespace

// Each step is the smallest change that would satisfy the equations if they were straight lines. Where they aren't it
// is made in part. So all that is missing vanishes evenly, and the way there is the one that a hand would lead the
// geometry. Damping helps where some equations say the same.
class kyx::SketchSolver::System
{
public:
    System(const SketchSolver& solver, double caution)
        : m_conditions(solver.m_conditions), m_curves(solver.m_curves), m_values(solver.m_values),
          m_ease(solver.m_ease), m_columns(solver.m_values.size(), kFixed), m_caution(caution)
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
        for (double part = 1; part > kShortestStep; part /= 2) {
            std::vector<double> values = m_values;
            for (size_t i = 0; i < values.size(); ++i)
                if (m_columns[i] != kFixed)
                    values[i] -= change[m_columns[i]] * m_ease[i] * part;
            const Eigen::VectorXd missing = Measure(values);
            // What the slopes didn't foresee, as the change that would make it good. As good as the last digit allows
            // is good enough.
            const Eigen::VectorXd surprise = missing - m_missing + m_slopes * change * part,
                                  aside = m_slopes.transpose() * inverse.solve(surprise);
            if (missing.squaredNorm() < m_missing.squaredNorm() &&
                aside.norm() < kTrust * part * change.norm() + 10 * kTolerance && LeadsCurves(values)) {
                m_values = std::move(values);
                m_missing = missing;
                return true;
            }
        }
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

    // No curve has turned by more than a right angle, unless it was just reversed.
    bool LeadsCurves(const std::vector<double>& values) const
    {
        constexpr double kReversed = 1e-6;
        return std::ranges::all_of(m_curves, [&](const auto& ends) {
            double product = 0, before = 0, now = 0;
            for (const auto& [start, end] : ends) {
                const double from = m_values[end] - m_values[start], to = values[end] - values[start];
                product += from * to;
                before += from * from;
                now += to * to;
            }
            return product > 0 || product < (kReversed - 1) * std::sqrt(before * now);
        });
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
    const std::vector<std::vector<std::pair<Variable, Variable>>>& m_curves;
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

bool SketchSolver::Solve(double caution)
{
    System system(*this, caution);
    if (system.IsSolved())
        return true;
    std::vector<double> missing; // before each step
    for (size_t step = 0; step < kMostSteps && !system.IsSolved(); ++step) {
        missing.push_back(system.GetMissing());
        if (step >= kPatience && missing[step] > missing[step - kPatience] / 2)
            return false;
        if (!system.Step())
            return false;
    }
    if (!system.IsSolved())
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
