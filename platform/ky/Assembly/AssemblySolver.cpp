#include "ky/Assembly/AssemblySolver.h"

#include "ky/Sketch/SketchSolver.h"

#include <algorithm>
#include <map>

namespace kyx {

namespace {
constexpr double kTolerance = 1e-9; // between limits
constexpr double kExact = 1e-8;     // nearer nothing can be moved

using Constraint = TQuRef<KYxAssyConstraint>;
using Constraints = AssemblySolver::Constraints;
using Instance = TQuRef<KYxComponentInstance>;

bool CanMove(const Instance& instance)
{
    return instance && !instance->IsGrounded();
}

// The second one, as long as it can.
Instance GetMoving(const Constraint& constraint)
{
    const Instance moved = constraint->GetMoved();
    return CanMove(moved) ? moved : constraint->GetHolder();
}

// Those that have to do with each other, because they move the same components.
std::vector<Constraints> GroupByComponents(const Constraints& constraints)
{
    std::map<Instance, Instance> links; // to another one of the group, and from the last one to itself
    for (const Constraint& constraint : constraints)
        links[GetMoving(constraint)] = GetMoving(constraint);
    const auto findLast = [&](Instance instance) {
        while (links[instance] != instance)
            instance = links[instance];
        return instance;
    };
    for (const Constraint& constraint : constraints)
        if (const Instance holder = constraint->GetHolder(); CanMove(holder) && links.contains(holder))
            links[findLast(holder)] = findLast(GetMoving(constraint));
    std::map<Instance, Constraints> groups;
    for (const Constraint& constraint : constraints)
        groups[findLast(GetMoving(constraint))].push_back(constraint);
    std::vector<Constraints> found;
    for (auto& [last, group] : groups)
        found.push_back(std::move(group));
    return found;
}
} // namespace

AssemblySolver::Constraints AssemblySolver::MoveComponents(const Constraints& constraints, bool mayLose)
{
    const std::vector<Constraints> groups = GroupByComponents(constraints);
    std::vector<const Constraints*> unsolved;
    for (const Constraints& group : groups)
        if (!AssemblySolver(group, false).MoveComponents())
            unsolved.push_back(&group);
    if (unsolved.empty() || AssemblySolver(constraints, true).MoveComponents())
        return {};
    Constraints lost;
    for (const Constraints* group : unsolved) {
        if (!mayLose)
            return *group;
        Constraints kept;
        for (const Constraint& constraint : *group) {
            kept.push_back(constraint);
            if (AssemblySolver(kept, false).MoveComponents())
                continue;
            lost.push_back(constraint);
            kept.pop_back();
        }
    }
    return lost;
}

AssemblySolver::AssemblySolver(const Constraints& constraints, bool movesHolders)
{
    std::set<Instance> moving;
    for (const Constraint& constraint : constraints)
        moving.insert(GetMoving(constraint));
    const auto enter = [&](const Instance& instance) {
        return CanMove(instance) && (movesHolders || moving.contains(instance)) ? Enter(instance) : kAssembly;
    };
    for (const Constraint& constraint : constraints) {
        KYxAssyGeometry first, second;
        if (constraint->IsSuppressed() || !constraint->GetMoved() || !constraint->GetGeometry(first, second))
            continue;
        const size_t ofFirst = enter(constraint->GetHolder()), ofSecond = enter(constraint->GetMoved());
        const bool isReversed = ofSecond == kAssembly;
        m_canRest |= constraint->IsConstrFlagOn(KYxAssyConstraint::RestsAtNominal);
        m_holds.push_back({.holder = isReversed ? ofSecond : ofFirst,
                           .moved = isReversed ? ofFirst : ofSecond,
                           .first = first.TransformedBy(GetPlace(ofFirst).inverse()),
                           .second = second.TransformedBy(GetPlace(ofSecond).inverse()),
                           .resting = constraint->GetRule(true),
                           .free = constraint->GetRule(false),
                           .isReversed = isReversed});
        m_isStuck |= m_holds.back().free.least > m_holds.back().free.most + kTolerance;
        if (m_holds.back().moved != kAssembly)
            continue;
        m_restsAtNominal = false;
        m_isStuck |= !IsKept(m_holds.back());
        m_holds.pop_back();
    }
}

size_t AssemblySolver::Enter(const TQuRef<KYxComponentInstance>& instance)
{
    if (!instance)
        return kAssembly;
    const auto known = std::ranges::find(m_instances, instance);
    if (known != m_instances.end())
        return known - m_instances.begin();
    m_instances.push_back(instance);
    m_places.push_back(instance->GetPosition());
    return m_instances.size() - 1;
}

const PkGeMatrix3d& AssemblySolver::GetPlace(size_t component) const
{
    return component == kAssembly ? PkGeMatrix3d::kIdentity : m_places[component];
}

bool AssemblySolver::MoveComponents()
{
    if (m_isStuck)
        return false;
    const Places before = m_places;
    const auto isFound = [&](bool together) {
        m_places = before;
        if (together ? Repeat(&AssemblySolver::MoveTogether) : Repeat(&AssemblySolver::MoveEach))
            return true;
        m_places = before;
        return !together && FindCommonPlaces();
    };
    for (const bool together : {false, true})
        for (const bool restsAtNominal : {true, false}) {
            m_restsAtNominal = restsAtNominal;
            if (!(restsAtNominal || m_canRest) || !isFound(together))
                continue;
            for (size_t i = 0; i < m_instances.size(); ++i)
                m_instances[i]->SetPosition(m_places[i]);
            return true;
        }
    return false;
}

// --- One after the other ---------------------------------------------------------------------------------------------

std::pair<KYxAssyGeometry, KYxAssyGeometry> AssemblySolver::Locate(const Hold& hold) const
{
    const PkGeMatrix3d &holder = GetPlace(hold.holder), &moved = GetPlace(hold.moved);
    return {hold.first.TransformedBy(hold.isReversed ? moved : holder),
            hold.second.TransformedBy(hold.isReversed ? holder : moved)};
}

std::optional<PkGeMatrix3d> AssemblySolver::FindMove(const Hold& hold) const
{
    const auto [first, second] = Locate(hold);
    const KYxAssyGeometry place = GetRule(hold).FindPlace(first, second);
    if (place.IsAt(second, kExact))
        return std::nullopt;
    PkGeMatrix3d turn, shift;
    if (!place.direction.isEqualTo(second.direction))
        turn = second.direction.rotateTo(place.direction);
    shift.setToTranslation(place.origin - turn * second.origin);
    const PkGeMatrix3d move = shift * turn;
    return hold.isReversed ? move.inverse() : move;
}

bool AssemblySolver::IsKept(const Hold& hold) const
{
    const auto [first, second] = Locate(hold);
    return GetRule(hold).FindPlace(first, second).IsAt(second);
}

bool AssemblySolver::AreKept() const
{
    return std::ranges::all_of(m_holds, [this](const Hold& hold) { return IsKept(hold); });
}

bool AssemblySolver::MoveEach()
{
    bool hasMoved = false;
    for (const Hold& hold : m_holds)
        if (const std::optional<PkGeMatrix3d> move = FindMove(hold)) {
            m_places[hold.moved].preMultBy(*move);
            hasMoved = true;
        }
    return hasMoved;
}

bool AssemblySolver::MoveTogether()
{
    bool hasMoved = false;
    for (const Hold& hold : m_holds) {
        const std::optional<PkGeMatrix3d> move = FindMove(hold);
        if (!move)
            continue;
        hasMoved = true;
        std::vector<const Hold*> kept;
        for (const Hold& other : m_holds)
            if (IsKept(other))
                kept.push_back(&other);
        std::vector<size_t> moved{hold.moved};
        m_places[hold.moved].preMultBy(*move);
        for (size_t i = 0; i < moved.size(); ++i)
            for (const Hold* other : kept) {
                if (other->holder != moved[i] && other->moved != moved[i])
                    continue;
                const size_t left = other->holder == moved[i] ? other->moved : other->holder;
                if (left != kAssembly && left != hold.holder && !std::ranges::count(moved, left) && !IsKept(*other)) {
                    m_places[left].preMultBy(*move);
                    moved.push_back(left);
                }
            }
    }
    return hasMoved;
}

// One constraint may move what another one has placed.
bool AssemblySolver::Repeat(bool (AssemblySolver::*move)())
{
    constexpr int kRounds = 30;
    for (int round = 0; round < kRounds; ++round)
        if (!(this->*move)())
            return true;
    return AreKept();
}

// --- All at once -----------------------------------------------------------------------------------------------------

namespace {
constexpr int kValues = 6; // of a component: a turn about three axes, and a shift

PkGeMatrix3d MakeMove(const double* values, const PkGePoint3d& center)
{
    const PkGeVector3d turn{values[0], values[1], values[2]};
    PkGeMatrix3d move, shift;
    if (turn.length() > 0)
        move.setToRotation(turn.length(), turn, center);
    shift.setToTranslation({values[3], values[4], values[5]});
    return shift * move;
}

// The 24 ways in which a cube fits into its place, the smallest turns first. Every direction is near one of them.
const std::vector<PkGeMatrix3d>& GetTurns()
{
    static const std::vector<PkGeMatrix3d> turns = [] {
        std::vector<std::pair<double, PkGeMatrix3d>> found;
        const PkGeVector3d axes[]{PkGeVector3d::kXAxis,  PkGeVector3d::kYAxis,  PkGeVector3d::kZAxis,
                                  -PkGeVector3d::kXAxis, -PkGeVector3d::kYAxis, -PkGeVector3d::kZAxis};
        for (const PkGeVector3d& x : axes)
            for (const PkGeVector3d& y : axes)
                if (x.isPerpendicularTo(y)) {
                    const PkGeVector3d z = x.crossProduct(y);
                    found.push_back({-(x.x + y.y + z.z), PkGeMatrix3d().setCoordSystem({}, x, y, z)});
                }
        std::ranges::stable_sort(found, {}, [](const auto& each) { return each.first; });
        std::vector<PkGeMatrix3d> sorted;
        for (const auto& [size, turn] : found)
            sorted.push_back(turn);
        return sorted;
    }();
    return turns;
}
} // namespace

// Where constraints must turn a component together, moving it from one to the other never ends. Those move that don't
// stand right, with what is held by them, and only if that doesn't help also what holds them.
bool AssemblySolver::FindCommonPlaces()
{
    const Places before = m_places;
    std::map<size_t, PkGePoint3d> wrong; // where the component is held
    for (const Hold& hold : m_holds)
        if (!IsKept(hold))
            wrong.emplace(hold.moved, hold.GetGrip());
    Components components;
    for (const auto& [component, point] : wrong)
        components.insert(component);

    for (const bool withHolders : {false, true}) {
        const Components linked = GetLinked(components, withHolders);
        if (withHolders && linked == GetLinked(components, false))
            break;
        std::vector<Places> starts;
        for (const PkGeMatrix3d& turn : GetTurns()) {
            m_places = before;
            for (const auto& [component, point] : wrong) {
                PkGeMatrix3d back, there;
                back.setToTranslation(-point.asVector());
                there.setToTranslation(point.asVector());
                m_places[component].postMultBy(there * turn * back);
            }
            MoveEach(); // from an upright pin no small turn leads to one that lies
            const auto isHere = [this](const Places& start) {
                return std::ranges::equal(start, m_places,
                                          [](const auto& one, const auto& other) { return one.isEqualTo(other); });
            };
            if (std::ranges::any_of(starts, isHere))
                continue; // planes turn it back
            starts.push_back(m_places);
            if (Satisfy(linked))
                return true;
        }
    }
    return false;
}

AssemblySolver::Components AssemblySolver::GetLinked(Components components, bool withHolders) const
{
    const auto isHeld = [&](size_t component) {
        return std::ranges::any_of(m_holds, [&](const Hold& hold) { return hold.moved == component; });
    };
    for (size_t count = 0; count != components.size();) {
        count = components.size();
        for (const Hold& hold : m_holds) {
            if (components.contains(hold.holder))
                components.insert(hold.moved);
            if (withHolders && components.contains(hold.moved) && isHeld(hold.holder))
                components.insert(hold.holder);
        }
    }
    return components;
}

bool AssemblySolver::Satisfy(const Components& components)
{
    SketchSolver solver;
    std::map<size_t, std::vector<SketchSolver::Variable>> variables;
    std::map<size_t, PkGePoint3d> centers;
    for (const size_t component : components)
        for (int i = 0; i < kValues; ++i)
            variables[component].push_back(solver.AddVariable(0));
    for (const Hold& hold : m_holds)
        centers.emplace(hold.moved, m_places[hold.moved] * hold.GetGrip());

    for (const Hold& hold : m_holds) {
        std::vector<SketchSolver::Variable> needed;
        const auto add = [&](size_t component) {
            const auto found = variables.find(component);
            if (found == variables.end())
                return false;
            needed.insert(needed.end(), found->second.begin(), found->second.end());
            return true;
        };
        const bool holderMoves = add(hold.holder), isMoved = add(hold.moved);
        if (needed.empty())
            continue;
        const auto measure = [=, rule = GetRule(hold), located = Locate(hold), isReversed = hold.isReversed,
                              holderCenter = centers[hold.holder], center = centers[hold.moved]](const double* values) {
            auto [first, second] = located;
            KYxAssyGeometry &held = isReversed ? second : first, &moved = isReversed ? first : second;
            if (holderMoves)
                held = held.TransformedBy(MakeMove(values, holderCenter));
            if (isMoved)
                moved = moved.TransformedBy(MakeMove(values + (holderMoves ? kValues : 0), center));
            const KYxAssyGeometry place = rule.FindPlace(first, second);
            return std::pair(place.direction - second.direction, place.origin - second.origin);
        };
        for (const auto axis : {&PkGeVector3d::x, &PkGeVector3d::y, &PkGeVector3d::z}) {
            solver.AddEquation(needed, [=](const double* values) { return measure(values).first.*axis; });
            solver.AddEquation(needed, [=](const double* values) { return measure(values).second.*axis; });
        }
    }
    constexpr double kCaution = 1e-5; // a bar that two points hold doesn't roll
    if (!solver.Solve(kCaution, KYxAssyGeometry::kFit))
        return false;
    for (const auto& [component, numbers] : variables)
        m_places[component].preMultBy(MakeMove(solver.GetValues(numbers).data(), centers[component]));
    return AreKept();
}

} // namespace kyx
