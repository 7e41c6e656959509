#include "ky/EquationSolver.h"

#include "ky/Groups.h"
#include "ky/LeastChange.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <map>
#include <optional>
#include <ranges>
#include <set>

namespace {
constexpr double kTolerance = 1e-10;   // of an equation
constexpr double kDifference = 1e-5;   // for slopes
constexpr double kPulledEase = 0.03;   // of what a hand holds
constexpr double kTrust = 0.2;         // its corrections are at most this part of a step
constexpr int kCorrections = 2;        // of each step
constexpr double kShortestStep = 1e-5; // as a part of the one that would do
constexpr size_t kMostSteps = 200;
constexpr size_t kPatience = 60;   // when so many steps don't halve what is missing, the others wouldn't do either
constexpr double kDamping = 1e-12; // for the largest slope
constexpr int kMostLastSteps = 10;
constexpr int kMostRounds = 10;     // of a cautious change
constexpr double kLittle = 1e-3;    // of the change, in the last round
constexpr double kOutweighs = 10;   // the cheapest wish of a rank costs so much more than any of the one below
constexpr double kLater = 1e-3;     // so much more the first of equal wishes costs than the last
constexpr double kFulfilled = 1e-5; // is missing of a wish, as far as slopes tell
constexpr double kLittleWay = 1e-3; // on a longer one a short line could turn over, and have its length again
} // namespace

// What is missing vanishes evenly along the way, which is the one on which a hand would lead the geometry. Each step is
// the smallest change that would satisfy the equations if they were straight lines. Where they aren't it is made in
// part, so short that what it has missed of the way is little and easily corrected: so it never leaps to another
// solution beside it. Damping helps where some equations say the same.
class kyx::EquationSolver::System
{
public:
    System(const EquationSolver& solver, double caution, const std::vector<Wish>& wishes = {})
        : m_equationCount(solver.m_conditions.size()), m_values(solver.m_values), m_ease(solver.m_ease),
          m_anchors(solver.m_anchors), m_columns(solver.m_values.size(), kFixed), m_caution(caution)
    {
        int free = 0;
        for (size_t i = 0; i < m_columns.size(); ++i)
            if (solver.m_ease[i] > 0)
                m_columns[i] = free++;
        for (const Condition& condition : solver.m_conditions)
            m_conditions.push_back(&condition);
        for (const Wish& wish : wishes)
            m_wishes.push_back(&wish);
        m_slopes.resize(0, free);
        m_missing = Measure(m_values);
    }

    const std::vector<double>& GetValues() const { return m_values; }
    double GetMissing() const { return m_missing.norm(); }
    bool IsSolved() const { return m_missing.size() == 0 || m_missing.lpNorm<Eigen::Infinity>() < kTolerance; }

    // Comes nearer to a solution; false where the way ends.
    bool Step() { return Step(!m_wishes.empty()); }

    // Gives round values their last digits. After a way that wasn't straight some of the wishes that held may
    // contradict each other. Those that were given up have no say in that: a side that has to lean would get short,
    // since its end is nearer to its place then.
    void Finish()
    {
        for (int step = 0; step < kMostLastSteps && m_corrected > 10 * kTolerance; ++step) {
            std::erase_if(m_wishes, [this](const Wish* each) { return m_givenUp.contains(each); });
            if (m_wishes.empty() || !Step(true))
                break;
        }
        Step(false);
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
    bool Step(bool byWishes)
    {
        if (byWishes && !HoldWishes())
            return false;
        m_corrected = 0;
        const bool hasGone = Approach();
        for (int i = 0; byWishes && hasGone && !IsSolved() && i < kMostLastSteps; ++i)
            if (!Approach())
                break;
        // Sides that are a hair off leave no place for a plate that is drawn along two of them later. The last digits
        // say nothing of how straight the way was.
        const double corrected = m_corrected;
        if (byWishes && IsSolved())
            Approach();
        m_corrected = corrected;
        m_conditions.resize(m_equationCount);
        m_missing = Measure(m_values);
        return hasGone;
    }

    bool Approach()
    {
        FindSlopes();
        const Inverse inverse = Invert(std::max(kDamping, m_caution * std::min(m_missing.norm(), 1.0)));
        if (inverse.info() != Eigen::Success)
            return false;
        const Eigen::VectorXd change = FindChange(inverse, m_missing);
        for (double part = 1; part > kShortestStep; part /= 2)
            if (const std::optional<double> corrected = Go(change * part, inverse)) {
                m_corrected += *corrected + (m_corrected == 0 ? 0 : part * change.norm());
                return true;
            }
        return false;
    }

    // By which the costs of each rank are multiplied, so that it outweighs those below.
    std::map<int, double> GetFactors() const
    {
        std::map<int, std::pair<double, double>> ranks; // the least and the highest cost
        for (const Wish* wish : m_wishes) {
            auto& [least, most] = ranks.try_emplace(wish->rank, wish->cost, wish->cost).first->second;
            least = std::min(least, wish->cost);
            most = std::max(most, wish->cost);
        }
        std::map<int, double> factors;
        double highest = 0;
        for (const auto& [rank, costs] : ranks) {
            factors[rank] = highest == 0 ? 1 : kOutweighs * highest / costs.first;
            highest = factors[rank] * costs.second;
        }
        return factors;
    }

    Eigen::VectorXd FindLeastChange(Wishes wishes) const
    {
        Matrix equations = m_slopes;
        for (const Variable anchor : m_anchors)
            for (Matrix* slopes : {&equations, &wishes.slopes})
                slopes->prune([column = m_columns[anchor]](auto, auto each, auto) { return each != column; });
        return kyx::FindLeastChange(equations, -m_missing, wishes);
    }

    // The change that costs least fulfils some of the wishes. On the way there they are equations, too.
    bool HoldWishes()
    {
        FindSlopes();
        const int count = static_cast<int>(m_wishes.size());
        Wishes all{{count, m_slopes.cols()}, Eigen::VectorXd(count), Eigen::VectorXd(count), Eigen::VectorXd(count)};
        std::vector<Eigen::Triplet<double>> slopes;
        const std::map<int, double> factors = GetFactors();
        for (int i = 0; i < count; ++i) {
            const Wish& wish = *m_wishes[i];
            AddSlopes(wish.condition, i, slopes);
            all.values[i] = Measure(wish.condition, m_values);
            all.below[i] = wish.cost * factors.at(wish.rank) * (1 + kLater * (count - i) / count);
            all.above[i] = wish.isFloor ? 0 : all.below[i];
        }
        all.slopes.setFromTriplets(slopes.begin(), slopes.end());
        const Eigen::VectorXd change = FindLeastChange(all);
        if (change.size() == 0)
            return false;
        const Eigen::VectorXd left = all.values + all.slopes * change;
        std::vector<int> fulfilled;
        m_givenUp.clear();
        for (int i = 0; i < count; ++i)
            if (std::abs(left[i]) < kFulfilled)
                fulfilled.push_back(i);
            else if (!m_wishes[i]->isFloor)
                m_givenUp.insert(m_wishes[i]);
        std::ranges::stable_sort(fulfilled, std::greater(), [&](int each) { return all.below[each]; });
        Directions known;
        for (const Rows rows = m_slopes; const int row : std::views::iota(0, static_cast<int>(rows.rows())))
            known.Add(rows.row(row).transpose());
        for (const Rows rows = all.slopes; const int each : fulfilled)
            if (known.Add(rows.row(each).transpose()))
                m_conditions.push_back(&m_wishes[each]->condition);
        m_missing = Measure(m_values);
        return true;
    }

    // Of slopes that say nothing new the most important ones come first.
    class Directions
    {
    public:
        bool Add(Eigen::VectorXd slope) // false when it hardly leads out of those before
        {
            constexpr double kNew = 2e-3;
            const double length = slope.norm();
            if (static_cast<Eigen::Index>(m_all.size()) == slope.size())
                return false;
            for (const Eigen::VectorXd& each : m_all)
                slope -= slope.dot(each) * each;
            if (!(slope.norm() > kNew * length))
                return false;
            m_all.push_back(slope.normalized());
            return true;
        }

    private:
        std::vector<Eigen::VectorXd> m_all; // square to each other
    };
    using Rows = Eigen::SparseMatrix<double, Eigen::RowMajor>;

    static constexpr int kFixed = -1;
    using Matrix = Eigen::SparseMatrix<double>;
    using Inverse = Eigen::SparseLU<Matrix>; // damping alone is no pivot

    // Of the equations for the smallest change and, below them, for what is missing.
    Inverse Invert(double damping) const
    {
        const int free = static_cast<int>(m_slopes.cols()), rows = static_cast<int>(m_slopes.rows());
        std::vector<Eigen::Triplet<double>> entries;
        std::vector<double> squares(rows + 1, kDifference);
        for (int column = 0; column < free; ++column) {
            entries.emplace_back(column, column, 1);
            for (Eigen::SparseMatrix<double>::InnerIterator slope(m_slopes, column); slope; ++slope) {
                const int row = static_cast<int>(slope.row());
                entries.emplace_back(free + row, column, slope.value());
                entries.emplace_back(column, free + row, slope.value());
                squares[row] += slope.value() * slope.value();
            }
        }
        const double largest = *std::ranges::max_element(squares);
        for (int row = 0; row < rows; ++row)
            entries.emplace_back(free + row, free + row, -damping * largest);
        Matrix all(free + rows, free + rows);
        all.setFromTriplets(entries.begin(), entries.end());
        return Inverse(all);
    }

    // The smallest change, to be taken off the values.
    //
    // What has to change much for little is damped most, and a linkage stalls there. So a cautious change is made in
    // rounds: they soon have all of it, but hardly more of what came of inexact slopes.
    Eigen::VectorXd FindChange(const Inverse& inverse, const Eigen::VectorXd& missing) const
    {
        const auto columns = m_slopes.cols();
        Eigen::VectorXd sides = Eigen::VectorXd::Zero(columns + missing.size());
        sides.tail(missing.size()) = missing;
        Eigen::VectorXd found = inverse.solve(sides).head(columns);
        for (int round = 0; m_caution > 0 && round < kMostRounds; ++round) {
            sides.tail(missing.size()) = missing - m_slopes * found;
            const Eigen::VectorXd more = inverse.solve(sides).head(columns);
            found += more;
            if (!(more.norm() > kLittle * found.norm()))
                break;
        }
        return found;
    }

    void TakeOff(std::vector<double>& values, const Eigen::VectorXd& change) const
    {
        for (size_t variable = 0; variable < values.size(); ++variable)
            if (m_columns[variable] != kFixed)
                values[variable] -= change[m_columns[variable]] * m_ease[variable];
    }

    // By how much the change was corrected; none, with the values as before, when it leads beside the way.
    std::optional<double> Go(Eigen::VectorXd change, const Inverse& inverse)
    {
        const Eigen::VectorXd foreseen = m_missing - m_slopes * change;
        const double most = kTrust * change.norm() + 10 * kTolerance; // the last digits may be off
        std::vector<double> values = m_values;
        Eigen::VectorXd missing;
        double corrected = 0;
        for (int i = 0;; ++i) {
            TakeOff(values, change);
            missing = Measure(values);
            if (i == kCorrections)
                break;
            change = FindChange(inverse, missing - foreseen);
            corrected += change.norm();
            if (!(corrected < most))
                return {};
        }
        const bool isGood = !m_wishes.empty() && missing.lpNorm<Eigen::Infinity>() < kTolerance;
        if (!isGood && !(missing.squaredNorm() < m_missing.squaredNorm()))
            return {};
        m_values = std::move(values);
        m_missing = missing;
        return corrected;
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
            missing[i] = Measure(*m_conditions[i], values);
        return missing;
    }

    void FindSlopes()
    {
        std::vector<Eigen::Triplet<double>> slopes;
        m_slopes.resize(static_cast<int>(m_conditions.size()), m_slopes.cols());
        for (size_t row = 0; row < m_conditions.size(); ++row)
            AddSlopes(*m_conditions[row], static_cast<int>(row), slopes);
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

    std::vector<const Wish*> m_wishes;          // that have a say
    std::set<const Wish*> m_givenUp;            // by the last change that was found for them
    std::vector<const Condition*> m_conditions; // the equations, and behind them the wishes that hold during a step
    size_t m_equationCount;
    std::vector<double> m_values;
    const std::vector<double>& m_ease;
    const std::set<Variable>& m_anchors;
    std::vector<int> m_columns; // of the slopes
    Eigen::SparseMatrix<double> m_slopes;
    Eigen::VectorXd m_missing;
    std::vector<double> m_arguments;
    double m_corrected = 0; // since the wishes were chosen
    double m_caution;
};

namespace kyx {

EquationSolver::Variable EquationSolver::AddVariable(double value)
{
    m_values.push_back(value);
    m_ease.push_back(1);
    return static_cast<Variable>(m_values.size() - 1);
}

EquationSolver::Variable EquationSolver::AddAngle(double reach)
{
    const Variable angle = AddVariable(0);
    m_ease[angle] = 1 / reach;
    return angle;
}

void EquationSolver::Pull(Variable variable, double place)
{
    if (m_ease[variable] == 0)
        return;
    m_values[variable] = place;
    m_ease[variable] = kPulledEase;
}

void EquationSolver::AddEquation(std::vector<Variable> variables, Equation missing)
{
    m_conditions.push_back({std::move(variables), std::move(missing)});
}

bool EquationSolver::IsSolved() const
{
    return System(*this, 0).IsSolved();
}

std::vector<EquationSolver> EquationSolver::Divide(const std::vector<std::vector<Variable>>& groups,
                                                   const std::vector<Variable>& toChange, bool withSolved) const
{
    Groups joined(m_values.size());
    const auto getFirst = [&](const auto& variables) { // that can move, or else any
        const auto free = std::ranges::find_if(variables, [&](Variable each) { return !IsFixed(each); });
        return free == std::end(variables) ? variables[0] : *free;
    };
    const auto join = [&](const auto& variables) {
        for (const Variable variable : variables)
            if (!IsFixed(variable))
                joined.Join(variable, getFirst(variables));
    };
    for (const Condition& condition : m_conditions)
        join(condition.variables);
    std::ranges::for_each(groups, join);

    std::map<Variable, EquationSolver> parts;
    for (const Condition& condition : m_conditions)
        if (withSolved || !(std::abs(condition.missing(GetValues(condition.variables).data())) < kTolerance))
            parts[joined.Find(getFirst(condition.variables))];
    for (const Variable variable : toChange)
        if (!IsFixed(variable))
            parts[joined.Find(variable)];
    for (const Condition& condition : m_conditions)
        if (const auto part = parts.find(joined.Find(getFirst(condition.variables))); part != parts.end())
            part->second.m_conditions.push_back(condition);
    std::vector<EquationSolver> unsolved;
    for (auto& [leader, part] : parts) {
        part.m_values = m_values;
        for (Variable variable = 0; variable < m_values.size(); ++variable)
            part.m_ease.push_back(joined.Find(variable) == leader ? m_ease[variable] : 0);
        unsolved.push_back(std::move(part));
    }
    return unsolved;
}

bool EquationSolver::Solve(double caution, double enough)
{
    System system(*this, caution);
    return Solve(system, enough);
}

bool EquationSolver::SolveByWishes(double caution)
{
    System system(*this, caution, m_wishes);
    return !m_wishes.empty() && Solve(system, 0);
}

bool EquationSolver::GiveUp(int rank, const EquationSolver& solved)
{
    return std::erase_if(m_wishes, [&](const auto& wish) {
               const auto& [variables, missing] = wish.condition;
               return wish.rank == rank && !wish.isFloor &&
                      std::abs(missing(solved.GetValues(variables).data())) > kFulfilled;
           }) > 0;
}

std::vector<EquationSolver::Unfulfilled> EquationSolver::FindUnfulfilled() const
{
    std::vector<Unfulfilled> found;
    for (const auto& [condition, rank, cost, isFloor, rule] : m_wishes)
        if (const double missing = condition.missing(GetValues(condition.variables).data());
            std::abs(missing) > kFulfilled && !isFloor)
            found.push_back({condition.variables, missing, rule});
    return found;
}

bool EquationSolver::Solve(System& system, double enough)
{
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
    system.Finish();
    m_values = system.GetValues();
    return true;
}

auto EquationSolver::StaysWith(const std::vector<Variable>& variables) const
{
    std::vector<double> moved(m_values.size());
    for (const Variable variable : variables)
        moved[variable] = kLittleWay;
    return [this, moved = std::move(moved)](const Condition& condition) {
        std::vector<double> values = GetValues(condition.variables);
        const double before = condition.missing(values.data());
        for (size_t i = 0; i < values.size(); ++i)
            values[i] += moved[condition.variables[i]];
        return std::abs(condition.missing(values.data()) - before) < kTolerance;
    };
}

bool EquationSolver::AreLoose(const std::vector<Variable>& variables) const
{
    const auto stays = StaysWith(variables);
    return std::ranges::all_of(m_conditions, stays) &&
           std::ranges::all_of(m_wishes, [&](const Wish& wish) { return stays(wish.condition); });
}

std::vector<EquationSolver::Variable> EquationSolver::FindBound(const std::vector<Variable>& variables) const
{
    const auto stays = StaysWith(variables);
    std::vector<Variable> bound;
    for (const Condition& condition : m_conditions)
        if (!stays(condition))
            bound.insert(bound.end(), condition.variables.begin(), condition.variables.end());
    return bound;
}

bool EquationSolver::CanChange(const std::vector<Variable>& variables, const Equation& value) const
{
    return System(*this, 0).CanChange({variables, value});
}

} // namespace kyx
