// Which of two components moves says ComponentOrder. Those that move are tried in this order, until all constraints
// hold; in brackets what needs it:
// 1. Each alone, once what holds it has its place: shifted, along with one that holds it, or turned (a bolt for its
//    hole, a cover for its second one).
// 2. With the smallest loop in which it hangs, from where that stood on what holds it. What is new there first turns
//    towards its end (the last lever of a lifting table), and values lead the loop as a hand would (a strut that gets
//    longer).
// 3. All that hang together, however they have to turn.
// 4. The same while values at which something only rests give way (two gas struts of one tailgate).
// 5. For something new an angle that held already turns to its other side, too (an arm whose tip is to be held there).
// Where nothing has turned, in each direction the component that was placed first stays, if it can (the shelves of a
// rack).
// In a linkage several places can be right: an arm with its elbow has two. What is new there takes the one to which the
// components have the shortest way, all together. So it doesn't matter in which order they were placed, levers of a
// table don't cross, and what stood right stays. Cylinders adapt themselves to what they move: their way counts little.
// For new values there is Follow.
#include "ky/Assembly/AssemblySolver.h"

#include "ky/EquationSolver.h"
#include "ky/Groups.h"

#include <algorithm>
#include <array>
#include <functional>
#include <limits>
#include <map>
#include <numbers>
#include <numeric>
#include <ranges>
#include <utility>

namespace kyx {

namespace {
constexpr double kTolerance = 1e-9; // between limits
constexpr double kExact = 1e-8;     // nearer nothing can be moved
constexpr int kRounds = 30;         // one constraint may move what another one has placed
constexpr double kLight = 0.1;      // a cylinder, beside what it moves
constexpr size_t kMostTries = 100;  // of other ways, by how many components have to find their places
constexpr size_t kMostStarts = 48;  // for one component; many have fewer, so that refusals come soon

using Constraint = TQuRef<KYxAssyConstraint>;
using Constraints = AssemblySolver::Constraints;
using Instance = TQuRef<KYxComponentInstance>;

bool Holds(const Constraint& constraint)
{
    KYxAssyGeometry first, second;
    return !constraint->IsSuppressed() && constraint->GetMoved() && constraint->GetGeometry(first, second);
}

// Those that have to do with each other, because they move the same components.
std::vector<Constraints> GroupByComponents(const Constraints& constraints, const ComponentOrder& order)
{
    std::map<Instance, Instance> links; // to another one of the group, and from the last one to itself
    const auto findLast = [&](Instance instance) {
        while (links.emplace(instance, instance).first->second != instance)
            instance = links[instance];
        return instance;
    };
    const auto getMoving = [&](const Constraint& constraint) {
        return order.MovesFirst(*constraint) ? constraint->GetHolder() : constraint->GetMoved();
    };
    for (const Constraint& constraint : constraints)
        if (!order.Stays(constraint->GetHolder()) && !order.Stays(constraint->GetMoved()))
            links[findLast(constraint->GetHolder())] = findLast(constraint->GetMoved());
    std::map<Instance, Constraints> groups;
    for (const Constraint& constraint : constraints)
        groups[findLast(getMoving(constraint))].push_back(constraint);
    std::vector<Constraints> found;
    for (auto& [last, group] : groups)
        found.push_back(std::move(group));
    return found;
}
} // namespace

AssemblySolver::Constraints AssemblySolver::MoveComponents(Constraints constraints, bool mayLose, bool hasNew,
                                                           const PlacesById& rest)
{
    std::erase_if(constraints, [](const Constraint& each) { return !Holds(each); });
    const ComponentOrder order(constraints, hasNew);
    const auto canMove = [&](const Constraints& group, Reach reach = Reach::AllPlaces) {
        if (!rest.empty())
            return Follow(group, order, rest);
        AssemblySolver solver(group, order, reach);
        return solver.FindPlaces() && solver.MoveThere();
    };
    Constraints lost;
    for (const Constraints& group : GroupByComponents(constraints, order)) {
        const auto isAngle = [](const Constraint& each) { return each->GetType() == KYxAssyConstraint::Angle; };
        if (canMove(group) || (hasNew && std::ranges::any_of(group, isAngle) && canMove(group, Reach::OtherSides)))
            continue;
        if (!mayLose)
            return group;
        Constraints kept;
        for (const Constraint& constraint : group) {
            kept.push_back(constraint);
            if (canMove(kept))
                continue;
            lost.push_back(constraint);
            kept.pop_back();
        }
    }
    return lost;
}

// New values move a linkage as a hand would, and the way back leads to where it stood at rest. From a dead centre it
// can go on to either side, so from there it may go the wrong way: then it goes from where it stood at rest. Where that
// was a dead centre itself, as that of a press at its lowest point, either side will do.
bool AssemblySolver::Follow(const Constraints& constraints, const ComponentOrder& order, const PlacesById& rest)
{
    AssemblySolver fromHere(constraints, order, Reach::StraightWays);
    const bool isFound = fromHere.FindPlaces();
    if (isFound && fromHere.LeadsBackTo(rest))
        return fromHere.MoveThere();
    AssemblySolver fromRest(constraints, order, Reach::StraightWays);
    fromRest.StartFrom(rest);
    if (fromRest.FindPlaces())
        return fromRest.MoveThere();
    if (isFound)
        return fromHere.MoveThere();
    AssemblySolver aside(constraints, order, Reach::AllPlaces);
    return aside.FindPlaces() && aside.LeadsBackTo(rest) && aside.MoveThere();
}

AssemblySolver::AssemblySolver(const Constraints& constraints, const ComponentOrder& order, Reach reach)
    : m_order(order), m_reach(reach)
{
    const auto enter = [&](const Instance& instance) { return order.Stays(instance) ? kAssembly : Enter(instance); };
    for (const Constraint& constraint : constraints) {
        KYxAssyGeometry first, second;
        constraint->GetGeometry(first, second);
        if (reach == Reach::OtherSides && constraint->GetType() == KYxAssyConstraint::Angle)
            first.turn = {};
        const KYxAssyRule resting = constraint->GetRule(true), free = constraint->GetRule(constraint->HasNewValue());
        const size_t ofFirst = enter(constraint->GetHolder()), ofSecond = enter(constraint->GetMoved());
        const bool isReversed = order.MovesFirst(*constraint);
        m_holds.push_back({.holder = isReversed ? ofSecond : ofFirst,
                           .moved = isReversed ? ofFirst : ofSecond,
                           .first = first.TransformedBy(GetPlace(ofFirst).inverse()),
                           .second = second.TransformedBy(GetPlace(ofSecond).inverse()),
                           .resting = resting,
                           .free = free,
                           .rests = free.least < resting.least || resting.most < free.most,
                           .isReversed = isReversed,
                           .wasKept = constraint->IsNew(),
                           .isNew = constraint->IsNew()});
        m_isStuck |= free.least > free.most + kTolerance;
        if (m_holds.back().moved != kAssembly)
            continue;
        m_holds.back().rests = false;
        m_isStuck |= !IsKept(m_holds.back());
        m_holds.pop_back();
    }
    m_holdsOf.resize(m_instances.size());
    for (Hold& hold : m_holds) {
        m_holdsOf[hold.moved].push_back(&hold);
        hold.wasKept |= IsKept(hold);
    }
}

size_t AssemblySolver::Enter(const TQuRef<KYxComponentInstance>& instance)
{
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

bool AssemblySolver::FindPlaces()
{
    if (m_isStuck)
        return false;
    const Places before = m_places;
    if (TakeShortestWay(before, MoveInOrder()))
        return true;
    for (const bool wereKept : {false, true})
        for (size_t many = 1; GiveWay(many, wereKept); many *= 2) {
            m_places = before;
            if (MoveInOrder())
                return TakeShortestWay(before, true);
        }
    return false;
}

bool AssemblySolver::MoveThere() const
{
    for (size_t i = 0; i < m_instances.size(); ++i)
        m_instances[i]->SetPosition(m_places[i]);
    return true;
}

void AssemblySolver::PutTo(const PlacesById& rest)
{
    for (size_t i = 0; i < m_instances.size(); ++i)
        if (const auto place = rest.find(m_instances[i]->GetNodeId()); place != rest.end())
            m_places[i] = place->second;
}

void AssemblySolver::StartFrom(const PlacesById& rest)
{
    for (Hold& hold : m_holds)
        if (!hold.rests) {
            const auto [first, second] = Locate(hold);
            hold.resting = hold.free;
            hold.resting.least = hold.resting.most =
                std::max(hold.free.least, std::min(hold.free.most, hold.free.Measure(first, second)));
            hold.rests = hold.free.least < hold.free.most;
        }
    PutTo(rest);
}

bool AssemblySolver::LeadsBackTo(const PlacesById& rest)
{
    const auto stands = [](const PkGeMatrix3d& place, const Instance& instance) {
        return place.isEqualTo(instance->GetPosition());
    };
    if (std::ranges::equal(m_places, m_instances, stands))
        return true;
    const Places found = m_places;
    PutTo(rest);
    std::vector<KYxAssyGeometry> wanted;
    Components held;
    for (const Hold& hold : m_holds) {
        const auto [first, second] = Locate(hold);
        KYxAssyRule& rule = m_onTheWay[&hold] = hold.free;
        rule.least = rule.most = rule.Measure(first, second);
        wanted.push_back(second);
        held.insert(hold.moved);
    }
    m_places = found;
    constexpr double kNear = 1e-3; // the other side is far away
    const bool isBack = Lead(held) && std::ranges::equal(m_holds, wanted, [this](const Hold& hold, const auto& there) {
                            return Locate(hold).second.IsAt(there, kNear);
                        });
    m_onTheWay.clear();
    m_places = found;
    return isBack;
}

// Not everything can rest at its nominal value. So many constraints then hold anything between their limits: first
// those that were held elsewhere before, then the nearest to the component that has found no place, the newest first.
bool AssemblySolver::GiveWay(size_t many, bool wereKept)
{
    std::vector<Hold*> resting;
    std::vector<size_t> near{m_stuck};
    for (size_t i = 0; i < near.size(); ++i)
        for (Hold& hold : m_holds | std::views::reverse) {
            if (hold.moved != near[i] && hold.holder != near[i])
                continue;
            if (hold.rests && hold.wasKept == wereKept && !std::ranges::count(resting, &hold))
                resting.push_back(&hold);
            for (const size_t other : {hold.moved, hold.holder})
                if (other != kAssembly && !std::ranges::count(near, other))
                    near.push_back(other);
        }
    for (Hold* hold : resting | std::views::take(many))
        hold->rests = false;
    return !resting.empty();
}

// --- The shortest way ------------------------------------------------------------------------------------------------

// The only constraint between its components leaves them to turn.
bool AssemblySolver::IsHinge(const Hold& hold) const
{
    const auto joinsBoth = [&](const Hold& other) {
        return std::minmax(other.moved, other.holder) == std::minmax(hold.moved, hold.holder);
    };
    return hold.free.kind == KYxAssyRule::Kind::Insert && std::ranges::count_if(m_holds, joinsBoth) == 1;
}

// A cylinder hangs on one hinge, and the rod that slides in it on another one.
AssemblySolver::Components AssemblySolver::FindCylinders() const
{
    const auto hasOneHinge = [this](size_t component) {
        return std::ranges::count_if(m_holds, [&](const Hold& hold) {
                   return (hold.moved == component || hold.holder == component) && IsHinge(hold);
               }) == 1;
    };
    Components cylinders;
    for (const Hold& hold : m_holds)
        if (hold.free.kind == KYxAssyRule::Kind::Mate && hold.holder != kAssembly && hasOneHinge(hold.moved) &&
            hasOneHinge(hold.holder))
            cylinders.insert({hold.moved, hold.holder});
    return cylinders;
}

AssemblySolver::Components AssemblySolver::GetJoined(size_t component,
                                                     const std::function<bool(const Hold&)>& joins) const
{
    Components joined{component};
    const auto leadsOn = [&](const Hold& hold) {
        return !hold.isNew && joined.contains(hold.moved) != joined.contains(hold.holder) && joins(hold);
    };
    for (auto next = std::ranges::find_if(m_holds, leadsOn); next != m_holds.end();
         next = std::ranges::find_if(m_holds, leadsOn))
        joined.insert({next->moved, next->holder});
    return joined;
}

// Where they stand, and with a piece turned about a hinge: alone, with what is fixed to it, or with all that hangs on
// it. Cylinders come first.
std::vector<AssemblySolver::Places> AssemblySolver::GetStarts() const
{
    const auto isHinge = [this](const Hold& hold) { return !hold.isNew && IsHinge(hold); };
    std::vector<std::pair<const Hold*, Components>> pieces;
    for (const Hold& hinge : m_holds | std::views::filter(isHinge))
        for (const size_t side : {hinge.moved, hinge.holder})
            for (const Components& piece : {Components{side}, GetJoined(side, std::not_fn(isHinge)),
                                            GetJoined(side, [&](const Hold& hold) { return &hold != &hinge; })})
                if (!piece.contains(kAssembly) && !(piece.contains(hinge.moved) && piece.contains(hinge.holder)) &&
                    !std::ranges::count(pieces, std::pair(&hinge, piece)))
                    pieces.emplace_back(&hinge, piece);
    std::ranges::stable_sort(pieces, {}, [this](const auto& each) {
        const auto isNew = [&](const Hold& hold) {
            return hold.isNew && (each.second.contains(hold.moved) || each.second.contains(hold.holder));
        };
        return std::ranges::includes(m_cylinders, each.second) ? 0 : std::ranges::any_of(m_holds, isNew) ? 1 : 2;
    });

    std::vector<Places> starts{m_places};
    for (const auto& [hinge, piece] : pieces)
        for (const double angle : {std::numbers::pi, std::numbers::pi / 2, -std::numbers::pi / 2}) {
            const KYxAssyGeometry axis = Locate(*hinge).second;
            PkGeMatrix3d turn;
            turn.setToRotation(angle, axis.direction, axis.origin);
            starts.push_back(m_places);
            for (const size_t member : piece)
                starts.back()[member].preMultBy(turn);
        }
    return starts;
}

double AssemblySolver::MeasureWay(size_t component) const
{
    const BBox box = m_instances[component]->GetBounds();
    const PkGeMatrix3d move = m_places[component] * m_instances[component]->GetPosition().inverse();
    const double turn = std::acos(std::clamp((move(0, 0) + move(1, 1) + move(2, 2) - 1) / 2, -1.0, 1.0));
    return turn * box.Diagonal() / 2 + box.Center().distanceTo(move * box.Center());
}

double AssemblySolver::MeasureWays() const
{
    double sum = 0;
    for (size_t component = 0; component < m_places.size(); ++component)
        sum += MeasureWay(component) * (m_cylinders.contains(component) ? kLight : 1);
    return sum;
}

// Where something has moved far, other ways are tried, too. What cylinders can do alone moves no others. One that hangs
// on what isn't joined to its new partner yet only reaches out for that: otherwise all of it comes along.
bool AssemblySolver::TakeShortestWay(const Places& before, bool isFound)
{
    m_cylinders = FindCylinders();
    const auto closesLoop = [this](const Hold& hold) {
        return hold.isNew && GetJoined(hold.moved, [](const Hold&) { return true; }).contains(hold.holder);
    };
    const auto isOnCylinder = [this](const Hold& hold) {
        return hold.isNew && (m_cylinders.contains(hold.moved) || m_cylinders.contains(hold.holder));
    };
    const bool hasLoop = std::ranges::any_of(m_holds, closesLoop);
    if (!hasLoop && std::ranges::none_of(m_holds, isOnCylinder))
        return isFound;
    const Places found = std::exchange(m_places, before);
    const std::vector<Places> starts = GetStarts();
    m_places = found;
    if (starts.size() == 1)
        return isFound;

    constexpr double kClearly = 0.9, kNone = std::numeric_limits<double>::infinity();
    double least = isFound ? kClearly * MeasureWays() : kNone;
    Places best = found;
    Components all;
    for (size_t component = 0; component < m_places.size(); ++component)
        if (IsHeld(component))
            all.insert(component);
    const auto go = [&](const Places& start, Freedom freedom) {
        m_places = start;
        const bool isShorter = Satisfy(all, freedom) && MeasureWays() < least;
        if (isShorter) {
            least = MeasureWays();
            best = m_places;
        }
        m_places = best;
        return isShorter;
    };
    const auto leaveOthers = [&] {
        Places start = before;
        for (const size_t component : m_cylinders)
            start[component] = best[component];
        if (!m_cylinders.empty())
            go(start, Freedom::FewestMoves);
    };
    const auto hasMovedFar = [&](size_t component) {
        const double far = hasLoop ? 0.2 * m_instances[component]->GetBounds().Diagonal() : KYxAssyGeometry::kFit;
        return !m_cylinders.contains(component) && MeasureWay(component) > far;
    };
    if (isFound)
        leaveOthers();
    for (const Places& start : starts | std::views::take(kMostTries / all.size())) {
        if (least < kNone && std::ranges::none_of(all, hasMovedFar))
            break;
        if (go(start, Freedom::RatherCylinders))
            leaveOthers();
    }
    if (hasLoop || std::ranges::none_of(all, hasMovedFar))
        return least < kNone;
    m_places = found;
    return isFound;
}

// --- One after the other ---------------------------------------------------------------------------------------------

const KYxAssyRule& AssemblySolver::GetRule(const Hold& hold) const
{
    if (const auto led = m_onTheWay.find(&hold); led != m_onTheWay.end())
        return led->second;
    return hold.rests ? hold.resting : hold.free;
}

std::pair<KYxAssyGeometry, KYxAssyGeometry> AssemblySolver::Locate(const Hold& hold) const
{
    const PkGeMatrix3d &holder = GetPlace(hold.holder), &moved = GetPlace(hold.moved);
    return {hold.first.TransformedBy(hold.isReversed ? moved : holder),
            hold.second.TransformedBy(hold.isReversed ? holder : moved)};
}

// What has lain flat opens around what else holds it. On any other way it might stand on its head beyond 90°.
PkGeVector3d AssemblySolver::FindHinge(const Hold& angle) const
{
    const PkGeVector3d flat = Locate(angle).second.direction;
    for (const Hold* hold : m_holdsOf[angle.moved]) {
        const auto [first, second] = Locate(*hold);
        const PkGeVector3d& axis = second.direction;
        if (GetRule(*hold).kind != KYxAssyRule::Kind::Angle && axis.isPerpendicularTo(flat) && IsKept(*hold))
            return axis.dotProduct(first.direction) < 0 ? -axis : axis;
    }
    return {};
}

std::optional<PkGeMatrix3d> AssemblySolver::FindMove(const Hold& hold) const
{
    auto [first, second] = Locate(hold);
    PkGeVector3d hinge;
    if (GetRule(hold).kind == KYxAssyRule::Kind::Angle && first.direction.isParallelTo(second.direction))
        hinge = FindHinge(hold);
    if (!hinge.isZeroLength())
        first.turn = hinge * (hinge.dotProduct(first.turn) < 0 ? -1 : 1);
    const KYxAssyGeometry place = GetRule(hold).FindPlace(first, second);
    if (place.IsAt(second, kExact))
        return std::nullopt;
    PkGeMatrix3d turn, shift;
    if (!place.direction.isEqualTo(second.direction)) {
        const KYxAssyGeometry& grip = hold.isReversed ? first : second;
        if (hinge.isZeroLength() && !grip.IsPlane()) // a face is held in its middle, so it stays there anyhow
            turn = KYxAssyBody{m_instances[hold.moved]->GetOwnBounds(), GetPlace(hold.moved)}.FindTurn(
                grip.origin, second.direction, place.direction);
        else
            turn = second.direction.rotateTo(place.direction, hinge);
    }
    shift.setToTranslation(place.origin - turn * second.origin);
    const PkGeMatrix3d move = shift * turn;
    return hold.isReversed ? move.inverse() : move;
}

bool AssemblySolver::IsKept(const Hold& hold) const
{
    const auto [first, second] = Locate(hold);
    return GetRule(hold).FindPlace(first, second).IsAt(second);
}

bool AssemblySolver::AreKept(const Components& components) const
{
    return std::ranges::all_of(components, [this](size_t component) {
        return std::ranges::all_of(m_holdsOf[component], [this](const Hold* hold) { return IsKept(*hold); });
    });
}

bool AssemblySolver::MoveInOrder()
{
    const Places before = m_places;
    const std::vector<size_t> order = GetOrder();
    Components tied; // they have found their places together
    m_stuck = kAssembly;
    while (true) {
        auto stuck = std::ranges::find_if(
            order, [&](size_t component) { return !tied.contains(component) && !Place(component, before); });
        if (stuck == order.end()) // what holds a loop can have left it
            stuck = std::ranges::find_if(order, [&](size_t component) { return !AreKept({component}); });
        if (stuck == order.end()) {
            if (!HasTurned(before))
                LetFirstStay(before);
            return true;
        }
        if (m_stuck == kAssembly)
            m_stuck = *stuck;
        const Components closed = CloseLoop(*stuck, tied, before);
        if (closed.empty())
            return false;
        tied.insert(closed.begin(), closed.end());
        for (size_t component = 0; component < before.size(); ++component)
            if (!tied.contains(component))
                m_places[component] = before[component];
    }
}

bool AssemblySolver::HasTurned(const Places& before) const
{
    const auto looksAlike = [](const PkGeMatrix3d& place, const PkGeMatrix3d& old) {
        return std::ranges::all_of(std::array{PkGeVector3d::kXAxis, PkGeVector3d::kYAxis}, [&](const auto& axis) {
            return (place * axis - old * axis).length() <= KYxAssyGeometry::kFit;
        });
    };
    return !std::ranges::equal(m_places, before, looksAlike);
}

std::vector<PkGeVector3d> AssemblySolver::GetDirections() const
{
    std::vector<PkGeVector3d> directions{PkGeVector3d::kXAxis, PkGeVector3d::kYAxis, PkGeVector3d::kZAxis};
    const auto add = [&](const PkGeVector3d& direction) {
        const auto isKnown = [&](const PkGeVector3d& known) { return known.isParallelTo(direction); };
        if (!direction.isZeroLength() && std::ranges::none_of(directions, isKnown))
            directions.push_back(direction.normal());
    };
    for (const Hold& hold : m_holds)
        add(Locate(hold).first.direction);
    const std::vector<PkGeVector3d> held = directions;
    for (const PkGeVector3d& one : held)
        for (const PkGeVector3d& other : held)
            add(one.crossProduct(other));
    return directions;
}

// The sides of a rack don't hold the heights of its shelves: there the first shelf stays, though it follows the sides
// in other directions. What hangs together in a direction, and on nothing that stays, can go back in it.
void AssemblySolver::LetFirstStay(const Places& before)
{
    std::vector<size_t> components(m_instances.size());
    std::iota(components.begin(), components.end(), 0);
    std::ranges::sort(components, [this](size_t one, size_t other) {
        return m_order.IsBefore(m_instances[one], m_instances[other]);
    });
    const size_t assembly = m_instances.size();
    for (const PkGeVector3d& direction : GetDirections()) {
        Groups hanging(assembly + 1);
        for (const Hold& hold : m_holds)
            if (const auto [first, second] = Locate(hold); GetRule(hold).HoldsAlong(direction, first, second))
                hanging.Join(hold.moved, std::min(hold.holder, assembly));
        std::map<size_t, PkGeMatrix3d> back; // by group
        back[hanging.Find(assembly)];
        for (const size_t component : components) {
            const auto [known, isFirst] = back.try_emplace(hanging.Find(component));
            const PkGeVector3d way = before[component].translation() - m_places[component].translation();
            if (isFirst)
                known->second.setToTranslation(direction * way.dotProduct(direction));
            m_places[component].preMultBy(known->second);
        }
    }
}

AssemblySolver::Components AssemblySolver::CloseLoop(size_t stuck, const Components& tied, const Places& before)
{
    const Components tying = WithHolders(tied, kAssembly);
    std::vector<Loop> loops = GetLoopsToClose(stuck, tied, tying);
    const Places apart = m_places;
    const bool hasNew = std::ranges::any_of(m_holds, &Hold::isNew);
    const auto isClosedFromBefore = [&](const Loop& loop) { // from where they stood on what they hang on
        m_places = apart;
        PkGeMatrix3d along;
        if (loop.root != kAssembly)
            along = apart[loop.root] * before[loop.root].inverse();
        for (const size_t member : loop.members)
            m_places[member] = along * before[member];
        if (hasNew)
            for (const size_t member : loop.members)
                Aim(member);
        return Shift(loop.members) || Turn(loop.members, false);
    };
    if (const auto closed = std::ranges::find_if(loops, isClosedFromBefore); closed != loops.end())
        return closed->members;
    if (loops.empty())
        return {};
    Components& all = loops.back().members;
    m_places = apart;
    if (Shift(all) || Turn(all))
        return all;
    // Those that are tied may have found their places already: then the others follow them.
    std::erase_if(all, [&](size_t member) { return tying.contains(member); });
    m_places = apart;
    return !tied.empty() && Turn(all, false) ? all : Components();
}

// What hangs on those that are tied finds its places without them, where it can.
std::vector<AssemblySolver::Loop> AssemblySolver::GetLoopsToClose(size_t stuck, const Components& tied,
                                                                  const Components& tying) const
{
    std::vector<Loop> loops = GetLoops({stuck});
    std::erase_if(loops, [&](const Loop& loop) {
        return loop.members.size() == 1 ||
               std::ranges::any_of(loop.members, [&](size_t member) { return tying.contains(member); });
    });
    if (!tied.empty()) {
        Components together = tied;
        together.insert(stuck);
        std::ranges::copy_if(GetLoops(together), std::back_inserter(loops),
                             [&](const Loop& loop) { return loop.members.size() > tied.size(); });
    }
    return loops;
}

AssemblySolver::Components AssemblySolver::GetBridge(const Hold& end) const
{
    Components bridge = WithHolders({end.moved}, kAssembly);
    for (const size_t other : WithHolders({end.holder}, kAssembly))
        bridge.erase(other);
    return bridge;
}

// Around which the bridge can turn towards its end.
const AssemblySolver::Hold* AssemblySolver::FindFoot(const Components& bridge, const Hold& end) const
{
    for (const size_t member : bridge)
        for (const Hold* foot : m_holdsOf[member])
            if (foot != &end && !bridge.contains(foot->holder) && !foot->second.IsPlane())
                return foot;
    return nullptr;
}

// What gets one more hold comes from anywhere. So it first turns towards that on its foot, as one lifts a prop to the
// lid: otherwise the lid would come down to the prop. Where nothing is new all hang together already, and a link that
// only gets longer would turn its levers past a dead centre that way.
void AssemblySolver::Aim(size_t component)
{
    for (const Hold* end : m_holdsOf[component]) {
        const Components bridge = IsHeld(end->holder) ? GetBridge(*end) : Components();
        const Hold* foot = FindFoot(bridge, *end);
        if (!foot || end->second.IsPlane() || (IsKept(*end) && IsKept(*foot)))
            continue;
        const auto move = [&](const PkGeMatrix3d& by) {
            for (const size_t member : bridge)
                m_places[member].preMultBy(by);
        };
        if (const std::optional<PkGeMatrix3d> toFoot = FindMove(*foot))
            move(*toFoot);
        auto [there, here] = Locate(*end);
        if (end->isReversed)
            std::swap(there, here);
        const PkGeVector3d& axis = here.direction;
        if (!axis.isParallelTo(there.direction))
            return;
        const PkGePoint3d center = m_places[foot->moved] * foot->GetGrip();
        const PkGeVector3d now = axis.crossProduct(here.origin - center),
                           wanted = axis.crossProduct(there.origin - center);
        PkGeMatrix3d turn;
        turn.setToRotation(std::atan2(now.crossProduct(wanted).dotProduct(axis), now.dotProduct(wanted)), axis, center);
        move(turn);
        return;
    }
}

// Those that hold others come before these, and what is near to that which stays before what is far from it.
std::vector<size_t> AssemblySolver::GetOrder() const
{
    std::vector<size_t> order(m_instances.size());
    std::iota(order.begin(), order.end(), 0);
    std::ranges::stable_sort(order, {}, [this](size_t each) { return WithHolders({each}, kAssembly).size(); });
    return order;
}

// What still can be held where it is, or has only to be shifted, isn't turned. Otherwise it rather goes along with one
// that holds it than find a place of its own, which would be another one on the way back.
bool AssemblySolver::Place(size_t component, const Places& before)
{
    const Components alone{component};
    if (Shift(alone))
        return true;
    const PkGeMatrix3d start = m_places[component];
    for (const Hold* hold : m_holdsOf[component])
        if (hold->holder != kAssembly) {
            m_places[component] = m_places[hold->holder] * before[hold->holder].inverse() * start;
            if (Shift(alone))
                return true;
        }
    m_places[component] = start;
    return Turn(alone);
}

AssemblySolver::Components AssemblySolver::WithHolders(Components components, size_t root) const
{
    std::vector<size_t> open(components.begin(), components.end());
    while (!open.empty()) {
        const size_t component = open.back();
        open.pop_back();
        for (const Hold* hold : m_holdsOf[component])
            if (IsHeld(hold->holder) && hold->holder != root && components.insert(hold->holder).second)
                open.push_back(hold->holder);
    }
    return components;
}

std::vector<AssemblySolver::Loop> AssemblySolver::GetLoops(const Components& components) const
{
    const Components all = WithHolders(components, kAssembly);
    std::vector<Loop> loops;
    for (const size_t root : all) {
        if (components.contains(root))
            continue;
        Loop loop{.members = WithHolders(components, root), .root = root};
        if (std::ranges::all_of(loop.members, [this](size_t member) {
                return std::ranges::all_of(m_holdsOf[member],
                                           [this](const Hold* hold) { return IsHeld(hold->holder); });
            }))
            loops.push_back(std::move(loop));
    }
    std::ranges::sort(loops, {}, [](const Loop& loop) { return loop.members.size(); });
    loops.push_back({.members = all, .root = kAssembly});
    return loops;
}

bool AssemblySolver::Shift(const Components& components)
{
    const auto hasToTurn = [this](const Hold* hold) {
        const auto [first, second] = Locate(*hold);
        return (GetRule(*hold).FindPlace(first, second).direction - second.direction).length() > kExact;
    };
    for (const size_t component : components)
        if (std::ranges::any_of(m_holdsOf[component], hasToTurn))
            return false;
    const Places before = m_places;
    if (Approach(components, kRounds))
        return true;
    m_places = before;
    return Satisfy(components, Freedom::Shifts);
}

// On its way to a place where it is turned rightly a component slides along what holds it. So it is shifted anew from
// where it was.
bool AssemblySolver::Turn(const Components& components, bool anyhow)
{
    const Places before = m_places;
    std::map<size_t, PkGePoint3d> grips; // where it is held, by what it has to follow if there is such
    for (const size_t component : components) {
        const std::vector<Hold*>& holds = m_holdsOf[component];
        const auto wrong = std::ranges::find_if(holds, [this](const Hold* hold) { return !IsKept(*hold); });
        grips[component] = (wrong == holds.end() ? holds.front() : *wrong)->GetGrip();
    }
    if (!(components.size() > 1 && Lead(components)) && !(anyhow && FindCommonPlaces(components))) {
        m_places = before;
        return false;
    }
    const Places found = m_places;
    for (const auto& [component, grip] : grips) {
        PkGeMatrix3d back;
        back.setToTranslation(before[component] * grip - m_places[component] * grip);
        m_places[component].preMultBy(back);
    }
    if (!Shift(components))
        m_places = found;
    return true;
}

bool AssemblySolver::Approach(const Components& components, int rounds)
{
    for (int round = 0; round < rounds; ++round) {
        bool hasMoved = false;
        for (const size_t component : components)
            for (const Hold* hold : m_holdsOf[component])
                if (const std::optional<PkGeMatrix3d> move = FindMove(*hold)) {
                    m_places[component].preMultBy(*move);
                    hasMoved = true;
                }
        if (!hasMoved)
            return true;
    }
    return AreKept(components);
}

// --- All at once -----------------------------------------------------------------------------------------------------

namespace {
constexpr int kTurns = 3, kValues = 6; // of a component: a turn about three axes, and a shift

PkGeMatrix3d MakeMove(const double* values, const PkGePoint3d& center, double size)
{
    const PkGeVector3d turn{values[0], values[1], values[2]};
    PkGeMatrix3d move, shift;
    if (turn.length() > 0)
        move.setToRotation(turn.length(), turn, center);
    shift.setToTranslation(PkGeVector3d(values[3], values[4], values[5]) * size);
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

// A linkage follows its values as it would follow a hand: nothing turns over where there is a straight way.
bool AssemblySolver::Lead(const Components& components)
{
    struct Way
    {
        const Hold* hold;
        KYxAssyRule rule;
        double from, to;
    };
    std::vector<Way> ways; // of what isn't kept
    double widest = 0;     // turn
    for (const size_t component : components)
        for (const Hold* hold : m_holdsOf[component]) {
            if (IsKept(*hold))
                continue;
            const KYxAssyRule& rule = GetRule(*hold);
            const auto [first, second] = Locate(*hold);
            const double from = rule.Measure(first, second), to = std::max(rule.least, std::min(rule.most, from));
            ways.push_back({hold, rule, from, to});
            if (rule.kind == KYxAssyRule::Kind::Angle)
                widest = std::max(widest, std::abs(to - from));
        }
    constexpr double kTurnAtOnce = 0.5; // lengths need no such steps, see EquationSolver
    const int steps = 1 + static_cast<int>(widest / kTurnAtOnce);
    const Places before = m_places;
    bool isFound = true;
    for (int step = 1; isFound && step <= steps; ++step) {
        for (const auto& [hold, rule, from, to] : ways) {
            KYxAssyRule& now = m_onTheWay[hold] = rule;
            if (step < steps)
                now.least = now.most = from + (to - from) * step / steps;
        }
        isFound = Satisfy(components, Freedom::Both);
    }
    m_onTheWay.clear();
    if (!isFound)
        m_places = before;
    return isFound;
}

// Where constraints must turn a component together, moving it from one to the other never ends.
bool AssemblySolver::FindCommonPlaces(const Components& components)
{
    const Places before = m_places;
    std::map<size_t, PkGePoint3d> wrong; // where the component is held
    for (const size_t component : components)
        for (const Hold* hold : m_holdsOf[component])
            if (!IsKept(*hold))
                wrong.emplace(component, hold->GetGrip());
    std::vector<Places> starts;
    for (const PkGeMatrix3d& turn : GetTurns()) {
        m_places = before;
        for (const auto& [component, point] : wrong) {
            PkGeMatrix3d back, there;
            back.setToTranslation(-point.asVector());
            there.setToTranslation(point.asVector());
            m_places[component].postMultBy(there * turn * back);
        }
        Approach(components, 1); // from an upright pin no small turn leads to one that lies
        const auto isHere = [this](const Places& start) {
            return std::ranges::equal(start, m_places,
                                      [](const auto& one, const auto& other) { return one.isEqualTo(other); });
        };
        if (std::ranges::any_of(starts, isHere))
            continue; // planes turn it back
        if (starts.size() * components.size() > kMostStarts)
            return false;
        starts.push_back(m_places);
        if (Satisfy(components, Freedom::Turns) && Satisfy(components, Freedom::Shifts))
            return true;
        m_places = starts.back();
        if (Satisfy(components, Freedom::Both))
            return true;
        if (m_reach == Reach::StraightWays)
            return false;
    }
    return false;
}

// How far from each other they are held. With shifts measured by that, turns count alike for watches and for cranes.
double AssemblySolver::GetSize(const Components& components) const
{
    double size = 0;
    const auto reach = [&](size_t component, const PkGePoint3d& point) {
        size = std::max(size, point.distanceTo(m_holdsOf[component].front()->GetGrip()));
    };
    for (const size_t component : components)
        for (const Hold* hold : m_holdsOf[component]) {
            reach(component, hold->GetGrip());
            if (components.contains(hold->holder))
                reach(hold->holder, hold->GetGripOfHolder());
        }
    return size > KYxAssyGeometry::kFit ? size : 1;
}

bool AssemblySolver::Satisfy(const Components& components, Freedom freedom)
{
    EquationSolver solver;
    std::map<size_t, std::vector<EquationSolver::Variable>> variables;
    std::map<size_t, PkGePoint3d> centers;
    for (const size_t component : components) {
        for (int i = 0; i < kValues; ++i) {
            variables[component].push_back(solver.AddVariable(0));
            if (freedom == (i < kTurns ? Freedom::Shifts : Freedom::Turns))
                solver.Fix(variables[component].back());
        }
        centers[component] = m_places[component] * m_holdsOf[component].front()->GetGrip();
        if (m_holdsOf[component].size() > 1 && AreKept({component})) // a table on levers rather rises than tilts
            for (int i = 0; i < kTurns; ++i)
                solver.Pull(variables[component][i], 0);
        const bool isLight = m_cylinders.contains(component);
        for (const EquationSolver::Variable variable : variables[component])
            if (freedom == Freedom::FewestMoves)
                solver.AddWish({variable}, [](const double* values) { return *values; }, 0, isLight ? kLight : 1);
            else if (freedom == Freedom::RatherCylinders && !isLight && !m_cylinders.empty())
                solver.Pull(variable, 0);
    }
    const double size = GetSize(components);
    for (const size_t component : components)
        for (const Hold* hold : m_holdsOf[component]) {
            std::vector<EquationSolver::Variable> needed = variables[component];
            const bool holderMoves = components.contains(hold->holder);
            if (holderMoves)
                needed.insert(needed.end(), variables[hold->holder].begin(), variables[hold->holder].end());
            const auto measure = [=, rule = GetRule(*hold), located = Locate(*hold), isReversed = hold->isReversed,
                                  holderCenter = centers[hold->holder],
                                  center = centers[component]](const double* values) {
                auto [first, second] = located;
                KYxAssyGeometry& moved = isReversed ? first : second;
                moved = moved.TransformedBy(MakeMove(values, center, size));
                if (holderMoves) // as seen from there, since both may turn together while something is missing
                    moved = moved.TransformedBy(MakeMove(values + kValues, holderCenter, size).inverse());
                const KYxAssyGeometry place = rule.FindPlace(first, second);
                return std::pair(place.direction - second.direction, (place.origin - second.origin) / size);
            };
            for (const auto axis : {&PkGeVector3d::x, &PkGeVector3d::y, &PkGeVector3d::z}) {
                if (freedom != Freedom::Shifts)
                    solver.AddEquation(needed, [=](const double* values) { return measure(values).first.*axis; });
                if (freedom != Freedom::Turns)
                    solver.AddEquation(needed, [=](const double* values) { return measure(values).second.*axis; });
            }
        }
    constexpr double kCaution = 1e-5; // a bar that two points hold doesn't roll
    if (!(freedom == Freedom::FewestMoves && solver.SolveByWishes()) &&
        !solver.Solve(kCaution, KYxAssyGeometry::kFit / std::min(size, 1.0)))
        return false;
    for (const auto& [component, numbers] : variables)
        m_places[component].preMultBy(MakeMove(solver.GetValues(numbers).data(), centers[component], size));
    return freedom == Freedom::Turns || AreKept(components);
}

} // namespace kyx
