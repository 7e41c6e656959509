#include "ky/Sketch/SketchSolver.h"

#define EIGEN_MPL2_ONLY
#include <Eigen/Sparse>

#include <algorithm>
#include <cmath>
#include <map>
#include <numeric>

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
constexpr int kMostRounds = 10;    // of a cautious change
constexpr double kLittle = 1e-3;   // of the change, in the last round
constexpr double kLoose = 1e-4;    // of places, beside ways that are held
constexpr double kChoosing = 1e5;  // so much stiffer are ways while those are chosen: places have no say there
constexpr double kTurning = 1e4;   // so much more than another length a way minds another direction
constexpr double kTurningUpright = 1e5;
constexpr double kSameDirection = 0.9999; // the cosine between them
constexpr double kGivingWay = 1e-5;       // of the largest change: from there on a way gives way the more easily
constexpr double kDecision = 1.2;         // above 1, so that the choice is soon made
constexpr int kMostChoices = 60;
constexpr double kLeastChange = 1e-4; // of the largest one, by which a way isn't held
constexpr double kLeastLeft = 0.2;    // of its length, after each round
constexpr double kLost = 1e-3;        // of its length
constexpr double kNoChange = 1e-7;
constexpr double kSameChange = 1e-6; // for the largest one
constexpr size_t kMostLastSteps = 50;
} // namespace

// What is missing vanishes evenly along the way, which is the one on which a hand would lead the geometry. Each step is
// the smallest change that would satisfy the equations if they were straight lines. Where they aren't it is made in
// part, so short that what it has missed of the way is little and easily corrected: so it never leaps to another
// solution beside it. Damping helps where some equations say the same.
//
// With ways, what is smallest isn't the change of this step but what has changed since they were at rest. Which of them
// give way is chosen first, in rounds: what has changed more than others gives way more easily in the next one, until
// all but a few are as they were. To turn costs by far the most, so what is straight and square stays so.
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
    void KeepWays(const std::vector<Way>& ways, const std::vector<double>& rests)
    {
        m_ways = ways;
        m_places = kLoose;
        m_rests = m_anchors = rests;
        ChooseHeldWays();
    }
    // One that has to turn may get ever shorter instead.
    bool HasLostWay() const
    {
        for (size_t i = 0; i < m_ways.size(); ++i)
            if (!IsAlike(i) && GetLength(i, m_values) < kLost * GetLength(i, m_rests))
                return true;
        return false;
    }
    bool IsSolved() const { return m_missing.size() == 0 || m_missing.lpNorm<Eigen::Infinity>() < kTolerance; }

    // Comes nearer to a solution; false where the way ends.
    bool Step()
    {
        FindSlopes();
        const Inverse inverse = Invert(std::max(kDamping, m_caution * std::min(m_missing.norm(), 1.0)));
        if (inverse.info() != Eigen::Success)
            return false;
        const Eigen::VectorXd found = Solve(inverse, m_missing, FindPull(m_values));
        m_forces = found.tail(m_slopes.rows());
        for (double part = 1; part > kShortestStep; part /= 2)
            if (Go(found.head(m_slopes.cols()) * part, inverse))
                return true;
        return false;
    }

    // Gives round values their last digits.
    void Finish()
    {
        std::vector<double> before;
        const auto isSame = [](double a, double b) { return std::abs(a - b) < kTolerance; };
        for (size_t step = 0; step < kMostLastSteps && !std::ranges::equal(before, m_values, isSame); ++step) {
            before = m_values;
            Step();
            if (m_ways.empty())
                return;
        }
        for (int step = 0; step < 2; ++step) { // the places have chosen, and would only bend the ways
            m_anchors = m_values;
            Step();
        }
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
            left -= FindChange(Invert(kDamping), m_slopes * slope);
        constexpr double kNothing = 1e-4;
        return left.norm() > kNothing * slope.norm();
    }

private:
    static constexpr int kFixed = -1;
    using Matrix = Eigen::SparseMatrix<double>;
    using Inverse = Eigen::SparseLU<Matrix>;            // damping alone is no pivot
    using QuickInverse = Eigen::SimplicialLDLT<Matrix>; // but does for stiff ways

    // Of the equations for the smallest change and, below them, for what is missing.
    template <class Kind = Inverse> Kind Invert(double damping) const
    {
        const int free = static_cast<int>(m_slopes.cols()), rows = static_cast<int>(m_slopes.rows());
        std::vector<Eigen::Triplet<double>> entries;
        std::vector<double> squares(rows + 1, kDifference);
        for (int column = 0; column < free; ++column) {
            entries.emplace_back(column, column, m_places);
            for (Eigen::SparseMatrix<double>::InnerIterator slope(m_slopes, column); slope; ++slope) {
                const int row = static_cast<int>(slope.row());
                entries.emplace_back(free + row, column, slope.value());
                entries.emplace_back(column, free + row, slope.value());
                squares[row] += slope.value() * slope.value();
            }
        }
        for (size_t i = 0; i < m_ways.size(); ++i)
            for (int from = 0; from < 6; ++from)
                for (int to = 0; to < 6; ++to) {
                    const int row = m_columns[m_ways[i].ends[from]], column = m_columns[m_ways[i].ends[to]];
                    const double stiffness = m_stiffness[i](from % 3, to % 3);
                    if (row != kFixed && column != kFixed && stiffness != 0)
                        entries.emplace_back(row, column, from / 3 == to / 3 ? stiffness : -stiffness);
                }
        const double largest = *std::ranges::max_element(squares);
        for (int row = 0; row < rows; ++row)
            entries.emplace_back(free + row, free + row, -damping * largest);
        Matrix all(free + rows, free + rows);
        all.setFromTriplets(entries.begin(), entries.end());
        return Kind(all);
    }

    // The smallest change, to be taken off the values, and below it the forces with which the equations then hold
    // against the pull. That leads back to the shape at rest.
    //
    // What has to change much for little is damped most, and a linkage stalls there. So a cautious change is made in
    // rounds: they soon have all of it, but hardly more of what came of inexact slopes.
    template <class Kind>
    Eigen::VectorXd Solve(const Kind& inverse, const Eigen::VectorXd& missing, const Eigen::VectorXd& pull) const
    {
        Eigen::VectorXd sides(pull.size() + missing.size());
        sides << pull, missing;
        Eigen::VectorXd found = inverse.solve(sides);
        const auto columns = m_slopes.cols();
        for (int round = 0; m_caution > 0 && round < kMostRounds; ++round) {
            sides << Eigen::VectorXd::Zero(columns), missing - m_slopes * found.head(columns);
            const Eigen::VectorXd more = inverse.solve(sides);
            found += more;
            if (!(more.head(columns).norm() > kLittle * found.head(columns).norm()))
                break;
        }
        return found;
    }

    Eigen::VectorXd FindChange(const Inverse& inverse, const Eigen::VectorXd& missing) const
    {
        return Solve(inverse, missing, Eigen::VectorXd::Zero(m_slopes.cols())).head(m_slopes.cols());
    }

    Eigen::VectorXd FindPull(const std::vector<double>& values) const
    {
        Eigen::VectorXd pull = Eigen::VectorXd::Zero(m_slopes.cols());
        if (m_ways.empty())
            return pull;
        const auto add = [&](Variable variable, double force) {
            if (m_columns[variable] != kFixed)
                pull[m_columns[variable]] += force;
        };
        for (size_t variable = 0; variable < m_values.size(); ++variable)
            add(static_cast<Variable>(variable), m_places * (values[variable] - m_anchors[variable]));
        for (size_t i = 0; i < m_ways.size(); ++i) {
            const Eigen::Vector3d force = m_stiffness[i] * (GetWay(i, values) - m_goals[i]);
            for (const int axis : {0, 1, 2}) {
                add(m_ways[i].ends[axis], -force[axis]);
                add(m_ways[i].ends[axis + 3], force[axis]);
            }
        }
        return pull;
    }

    Eigen::Vector3d GetWay(size_t i, const std::vector<double>& values) const
    {
        const auto [x, y, z, endX, endY, endZ] = m_ways[i].ends;
        return {values[endX] - values[x], values[endY] - values[y], values[endZ] - values[z]};
    }

    // Since it was at rest. Of what has turned the length changes in the direction that it has now: so it gets no
    // shorter by turning.
    Eigen::Vector3d GetChange(size_t i, const std::vector<double>& values) const
    {
        const Eigen::Vector3d way = GetWay(i, values), rest = GetWay(i, m_rests);
        if (!IsTurned(i, values))
            return way - rest;
        const Eigen::Vector3d now = way.normalized(), before = rest.normalized();
        return (way.norm() - rest.norm()) * now + way.norm() * (before.dot(now) * now - before);
    }

    bool IsTurned(size_t i, const std::vector<double>& values) const
    {
        return !IsAlike(i) && !IsGap(i) &&
               GetWay(i, values).normalized().dot(GetWay(i, m_rests).normalized()) < kSameDirection;
    }

    struct Change // of a way since it was at rest
    {
        double along = 0, across = 0;
    };

    bool IsAlike(size_t i) const { return m_ways[i].size > 0; } // in all directions
    bool IsGap(size_t i) const { return m_ways[i].across != std::array<double, 3>(); }

    Eigen::Vector3d GetDirection(size_t i, const std::vector<double>& values) const
    {
        const auto [x, y, z] = m_ways[i].across;
        return IsGap(i) ? Eigen::Vector3d(x, y, z) : GetWay(i, IsTurned(i, values) ? values : m_rests).normalized();
    }

    double GetLength(size_t i, const std::vector<double>& values) const
    {
        return std::max(std::abs(GetWay(i, values).dot(GetDirection(i, values))), kDifference);
    }

    Change Split(size_t i, const std::vector<double>& values) const
    {
        const Eigen::Vector3d all = GetChange(i, values), direction = GetDirection(i, values);
        const double along = all.dot(direction);
        if (IsAlike(i))
            return {all.norm(), all.norm()};
        const double across = IsGap(i) ? 0 : (all - along * direction).norm();
        return {std::abs(along), across * GetLength(i, m_rests) / GetLength(i, values)};
    }

    void SetStiffness(size_t i, double along, double across)
    {
        const Eigen::Vector3d direction = GetDirection(i, m_values);
        if (IsGap(i))
            across = 0;
        m_stiffness[i] = across * Eigen::Matrix3d::Identity() + (along - across) * direction * direction.transpose();
    }

    // The more a way changes, the easier it gives way in the next round: so only those change in the end that have to.
    // The shorter it gets the less it does, so that it never vanishes.
    void SetStiffness(size_t i, const Change& change, double largest)
    {
        const auto hold = [&](double size) { return kChoosing / std::pow(1 + size / largest / kGivingWay, kDecision); };
        if (IsAlike(i)) {
            const double all = hold(change.along) / m_ways[i].size;
            SetStiffness(i, all, all);
            return;
        }
        const double length = GetLength(i, m_rests), left = GetLength(i, m_values);
        const double turning = IsUpright(i) ? kTurningUpright : kTurning;
        SetStiffness(i, hold(change.along) / std::min(length, left),
                     turning * hold(change.across) * length / (left * left));
    }

    bool IsUpright(size_t i) const // or level
    {
        return GetDirection(i, m_rests).cwiseAbs().maxCoeff() > kSameDirection;
    }

    // As much of the change as leaves each way some of its length.
    double FindPart(const Eigen::VectorXd& change) const
    {
        std::vector<double> values = m_values;
        TakeOff(values, change);
        double part = 1;
        for (size_t i = 0; i < m_ways.size(); ++i) {
            const Eigen::Vector3d direction = GetDirection(i, m_values);
            const double before = GetWay(i, m_values).dot(direction), after = GetWay(i, values).dot(direction);
            if (!IsAlike(i) && before > 0 && after < kLeastLeft * before)
                part = std::min(part, (1 - kLeastLeft) * before / (before - after));
        }
        return part;
    }

    // What gets another length still keeps its direction.
    void ChooseHeldWays()
    {
        std::vector<Change> changes(m_ways.size());
        double largest = 1;
        m_stiffness.resize(m_ways.size());
        m_goals.resize(m_ways.size());
        for (int choice = 0; choice < kMostChoices; ++choice) {
            for (size_t i = 0; i < m_ways.size(); ++i) {
                SetStiffness(i, changes[i], largest);
                m_goals[i] = GetWay(i, m_values) - GetChange(i, m_values);
            }
            FindSlopes();
            const auto inverse = Invert<QuickInverse>(kDamping);
            if (inverse.info() != Eigen::Success)
                break;
            const Eigen::VectorXd change = Solve(inverse, m_missing, FindPull(m_values)).head(m_slopes.cols());
            const double part = FindPart(change);
            TakeOff(m_values, part * change);
            m_missing = Measure(m_values);
            const std::vector<Change> before = changes;
            largest = kNoChange;
            for (size_t i = 0; i < m_ways.size(); ++i) {
                changes[i] = Split(i, m_values);
                largest = std::max({largest, changes[i].along, changes[i].across});
            }
            const auto isSame = [&](const Change& a, const Change& b) {
                return std::max(std::abs(a.along - b.along), std::abs(a.across - b.across)) <= kSameChange * largest;
            };
            if (part == 1 && (largest == kNoChange || std::ranges::equal(before, changes, isSame)))
                break;
        }
        m_anchors = m_values;
        const auto isHeld = [&](double change) { return largest == kNoChange || change <= kLeastChange * largest; };
        for (size_t i = 0; i < m_ways.size(); ++i) {
            const bool isTurned = !isHeld(changes[i].across);
            SetStiffness(i, isTurned || !isHeld(changes[i].along) ? 0 : 1, isTurned ? 0 : 1);
            m_goals[i] = GetWay(i, m_rests);
        }
    }

    void TakeOff(std::vector<double>& values, const Eigen::VectorXd& change) const
    {
        for (size_t variable = 0; variable < values.size(); ++variable)
            if (m_columns[variable] != kFixed)
                values[variable] -= change[m_columns[variable]] * m_ease[variable];
    }

    // False, with the values as before, when the change leads beside the way.
    bool Go(Eigen::VectorXd change, const Inverse& inverse)
    {
        Eigen::VectorXd taken = change;
        const Eigen::VectorXd foreseen = m_missing - m_slopes * change;
        std::vector<double> values = m_values;
        Eigen::VectorXd missing;
        for (int i = 0;; ++i) {
            TakeOff(values, change);
            missing = Measure(values);
            if (i == kCorrections)
                break;
            const Eigen::VectorXd correction = FindChange(inverse, missing - foreseen);
            if (!(correction.norm() < kTrust * change.norm() + 10 * kTolerance)) // the last digits may be off
                return false;
            change = correction;
            taken += change;
        }
        // As good as the last digit allows is good enough. What is solved may still come nearer to its shape: against
        // the pull, but for what the equations' own last digits are worth there.
        const auto isNearer = [&] {
            return taken.norm() < kTolerance ||
                   taken.dot(FindPull(values) + FindPull(m_values)) > 2 * m_forces.dot(m_missing - missing);
        };
        const bool isBetter = !m_ways.empty() && IsSolved()
                                  ? missing.lpNorm<Eigen::Infinity>() < kTolerance && isNearer()
                                  : missing.squaredNorm() < m_missing.squaredNorm();
        if (!isBetter)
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
    Eigen::VectorXd m_forces; // of the equations, at the end of the step
    std::vector<double> m_arguments;
    const double m_caution;

    std::vector<Way> m_ways;
    std::vector<Eigen::Matrix3d> m_stiffness; // of each way
    std::vector<Eigen::Vector3d> m_goals;     // to which they are pulled
    std::vector<double> m_rests;
    std::vector<double> m_anchors; // to which places are pulled
    double m_places = 1;           // their stiffness
};

namespace kyx {

SketchSolver::Variable SketchSolver::AddVariable(double value, double rest)
{
    m_rests.push_back(rest);
    m_values.push_back(value);
    m_ease.push_back(1);
    return static_cast<Variable>(m_values.size() - 1);
}

void SketchSolver::Pull(Variable variable, double place)
{
    if (m_ease[variable] == 0)
        return;
    m_ways.clear(); // a hand gives it another shape
    m_values[variable] = place;
    m_ease[variable] = kPulledEase;
}

void SketchSolver::AddEquation(std::vector<Variable> variables, Equation missing)
{
    m_conditions.push_back({std::move(variables), std::move(missing)});
}

bool SketchSolver::IsSolved() const
{
    return System(*this, 0).IsSolved();
}

std::vector<SketchSolver> SketchSolver::Divide(const std::vector<std::vector<Variable>>& groups) const
{
    std::vector<Variable> leaders(m_values.size());
    std::iota(leaders.begin(), leaders.end(), Variable());
    const auto find = [&](Variable variable) {
        while (leaders[variable] != variable)
            variable = leaders[variable] = leaders[leaders[variable]];
        return variable;
    };
    const auto getFirst = [&](const auto& variables) { // that can move, or else any
        const auto free = std::ranges::find_if(variables, [&](Variable each) { return !IsFixed(each); });
        return free == std::end(variables) ? variables[0] : *free;
    };
    const auto join = [&](const auto& variables) {
        for (const Variable variable : variables)
            if (!IsFixed(variable))
                leaders[find(variable)] = find(getFirst(variables));
    };
    for (const Condition& condition : m_conditions)
        join(condition.variables);
    for (const Way& way : m_ways)
        join(way.ends);
    std::ranges::for_each(groups, join);

    std::map<Variable, SketchSolver> parts;
    for (const Condition& condition : m_conditions)
        if (!(std::abs(condition.missing(GetValues(condition.variables).data())) < kTolerance))
            parts[find(getFirst(condition.variables))];
    const auto add = [&](const auto& variables, const auto& each, auto member) {
        if (const auto part = parts.find(find(getFirst(variables))); part != parts.end())
            (part->second.*member).push_back(each);
    };
    for (const Condition& condition : m_conditions)
        add(condition.variables, condition, &SketchSolver::m_conditions);
    for (const Way& way : m_ways)
        add(way.ends, way, &SketchSolver::m_ways);
    std::vector<SketchSolver> unsolved;
    for (auto& [leader, part] : parts) {
        part.m_values = m_values;
        part.m_rests = m_rests;
        for (Variable variable = 0; variable < m_values.size(); ++variable)
            part.m_ease.push_back(find(variable) == leader ? m_ease[variable] : 0);
        unsolved.push_back(std::move(part));
    }
    return unsolved;
}

bool SketchSolver::Solve(double caution, double enough)
{
    System system(*this, caution);
    return system.IsSolved() || Solve(system, enough);
}

bool SketchSolver::SolveInShape()
{
    System system(*this, 0);
    if (m_ways.empty() || system.IsSolved())
        return !m_ways.empty();
    system.KeepWays(m_ways, m_rests);
    return !system.HasLostWay() && Solve(system, 0);
}

bool SketchSolver::Solve(System& system, double enough)
{
    std::vector<double> missing; // before each step
    for (size_t step = 0; step < kMostSteps && !system.IsSolved(); ++step) {
        missing.push_back(system.GetMissing());
        const bool isStuck = step >= kPatience && missing[step] > missing[step - kPatience] / 2;
        if (isStuck || !system.Step())
            break;
    }
    if (!system.IsSolved() && system.GetMissing() > enough)
        return false;
    system.Finish();
    m_values = system.GetValues();
    return true;
}

bool SketchSolver::AreLoose(const std::vector<Variable>& variables) const
{
    std::vector<double> moved(m_values.size());
    for (const Variable variable : variables)
        moved[variable] = 1;
    const auto isSameWay = [&](const Way& way) {
        return std::equal(way.ends.begin(), way.ends.begin() + 3, way.ends.begin() + 3,
                          [&](Variable start, Variable end) { return moved[start] == moved[end]; });
    };
    const auto isSameEquation = [&](const Condition& condition) {
        std::vector<double> values = GetValues(condition.variables);
        const double before = condition.missing(values.data());
        for (size_t i = 0; i < values.size(); ++i)
            values[i] += moved[condition.variables[i]];
        return std::abs(condition.missing(values.data()) - before) < kTolerance;
    };
    return std::ranges::all_of(m_ways, isSameWay) && std::ranges::all_of(m_conditions, isSameEquation);
}

bool SketchSolver::CanChange(const std::vector<Variable>& variables, const Equation& value) const
{
    return System(*this, 0).CanChange({variables, value});
}

} // namespace kyx
