#include "ky/Assembly/AssemblySolver.h"

#include "ky/Sketch/SketchSolver.h"

#include <algorithm>
#include <map>

namespace kyx {

AssemblySolver::AssemblySolver(const std::vector<TQuRef<KYxAssyConstraint>>& constraints)
{
    for (const TQuRef<KYxAssyConstraint>& constraint : constraints) {
        KYxAssyGeometry first, second;
        if (constraint->IsSuppressed() || !constraint->GetMoved() || !constraint->GetGeometry(first, second))
            continue;
        const size_t holder = Enter(constraint->GetHolder()), moved = Enter(constraint->GetMoved());
        m_canRest |= constraint->IsConstrFlagOn(KYxAssyConstraint::RestsAtNominal);
        m_holds.push_back({.holder = holder,
                           .moved = moved,
                           .first = first.TransformedBy(GetPlace(holder).inverse()),
                           .second = second.TransformedBy(GetPlace(moved).inverse()),
                           .resting = constraint->GetRule(true),
                           .free = constraint->GetRule(false)});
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

bool AssemblySolver::IsFixed(size_t component) const
{
    return component == kAssembly || m_instances[component]->IsGrounded();
}

const PkGeMatrix3d& AssemblySolver::GetPlace(size_t component) const
{
    return component == kAssembly ? PkGeMatrix3d::kIdentity : m_places[component];
}

bool AssemblySolver::MoveComponents()
{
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

std::optional<AssemblySolver::Move> AssemblySolver::FindMove(const Hold& hold) const
{
    const KYxAssyGeometry second = hold.second.TransformedBy(GetPlace(hold.moved));
    const KYxAssyGeometry place = (m_restsAtNominal ? hold.resting : hold.free)
                                      .FindPlace(hold.first.TransformedBy(GetPlace(hold.holder)), second);
    if (place.IsAt(second))
        return std::nullopt;
    PkGeMatrix3d turn, shift;
    if (!place.direction.isEqualTo(second.direction))
        turn = second.direction.rotateTo(place.direction);
    shift.setToTranslation(place.origin - turn * second.origin);
    const PkGeMatrix3d way = shift * turn;
    return IsFixed(hold.moved) ? Move{hold.holder, way.inverse()} : Move{hold.moved, way};
}

bool AssemblySolver::MoveEach()
{
    bool hasMoved = false;
    for (const Hold& hold : m_holds)
        if (const std::optional<Move> move = FindMove(hold)) {
            if (!IsFixed(move->component))
                m_places[move->component].preMultBy(move->way);
            hasMoved = true;
        }
    return hasMoved;
}

bool AssemblySolver::MoveTogether()
{
    bool hasMoved = false;
    for (const Hold& hold : m_holds) {
        const std::optional<Move> move = FindMove(hold);
        if (!move)
            continue;
        hasMoved = true;
        if (IsFixed(move->component))
            continue;
        const size_t stays = move->component == hold.moved ? hold.holder : hold.moved;
        std::vector<const Hold*> kept;
        for (const Hold& other : m_holds)
            if (IsKept(other))
                kept.push_back(&other);
        std::vector<size_t> moved{move->component};
        m_places[move->component].preMultBy(move->way);
        for (size_t i = 0; i < moved.size(); ++i)
            for (const Hold* other : kept) {
                if (other->holder != moved[i] && other->moved != moved[i])
                    continue;
                const size_t left = other->holder == moved[i] ? other->moved : other->holder;
                if (!IsFixed(left) && left != stays && !std::ranges::count(moved, left) && !IsKept(*other)) {
                    m_places[left].preMultBy(move->way);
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
    return false;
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
        if (const std::optional<Move> move = FindMove(hold); move && !IsFixed(move->component))
            wrong.emplace(move->component, (move->component == hold.moved ? hold.second : hold.first).origin);
    Components components;
    for (const auto& [component, point] : wrong)
        components.insert(component);

    for (const bool withHolders : {false, true}) {
        const Components linked = GetLinked(components, withHolders);
        if (withHolders && linked == GetLinked(components, false))
            break;
        for (const PkGeMatrix3d& turn : GetTurns()) {
            m_places = before;
            for (const auto& [component, point] : wrong) {
                PkGeMatrix3d back, there;
                back.setToTranslation(-point.asVector());
                there.setToTranslation(point.asVector());
                m_places[component].postMultBy(there * turn * back);
            }
            MoveEach(); // from an upright pin no small turn leads to one that lies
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
            if (components.contains(hold.holder) && !IsFixed(hold.moved))
                components.insert(hold.moved);
            if (withHolders && components.contains(hold.moved) && !IsFixed(hold.holder) && isHeld(hold.holder))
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
        centers.emplace(hold.moved, m_places[hold.moved] * hold.second.origin);
    for (const Hold& hold : m_holds)
        centers.emplace(hold.holder, GetPlace(hold.holder) * hold.first.origin);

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
        const KYxAssyRule& rule = m_restsAtNominal ? hold.resting : hold.free;
        const KYxAssyGeometry first = hold.first.TransformedBy(GetPlace(hold.holder)),
                              second = hold.second.TransformedBy(GetPlace(hold.moved));
        const auto measure = [=, holderCenter = centers[hold.holder],
                              center = centers[hold.moved]](const double* values) {
            const KYxAssyGeometry held =
                isMoved ? second.TransformedBy(MakeMove(values + (holderMoves ? kValues : 0), center)) : second;
            const KYxAssyGeometry place =
                rule.FindPlace(holderMoves ? first.TransformedBy(MakeMove(values, holderCenter)) : first, held);
            return std::pair(place.direction - held.direction, place.origin - held.origin);
        };
        for (const auto axis : {&PkGeVector3d::x, &PkGeVector3d::y, &PkGeVector3d::z}) {
            solver.AddEquation(needed, [=](const double* values) { return measure(values).first.*axis; });
            solver.AddEquation(needed, [=](const double* values) { return measure(values).second.*axis; });
        }
    }
    if (!solver.Solve())
        return false;
    for (const auto& [component, numbers] : variables)
        m_places[component].preMultBy(MakeMove(solver.GetValues(numbers).data(), centers[component]));
    return std::ranges::all_of(m_holds, [this](const Hold& hold) { return IsKept(hold); });
}

} // namespace kyx
