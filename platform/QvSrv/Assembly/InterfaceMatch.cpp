#include "QvSrv/Assembly/InterfaceMatch.h"

#include "MFC/String.h"
#include "QvSrv/Assembly/BodyCorner.h"
#include "QvSrv/Assembly/FaceOutline.h"
#include "WyKernel/Births.h"
#include "ky/Assembly/AssyRule.h"
#include "ky/Assembly/CompInterface.h"
#include "ky/Component/MassProperties.h"
#include "ky/Sketch/ByEye.h"

#include <array>
#include <limits>
#include <map>
#include <set>
#include <span>

namespace {
using Matched = KYxAssembly::Matched;

// --- What can match --------------------------------------------------------------------------------------------------

bool IsActive(const KYxCompInterfaceConstraint& interface)
{
    return !interface.IsComposite() && !interface.IsSuppressed();
}

// By which partners find it.
std::vector<std::wstring> GetMatchNames(const KYxCompInterfaceConstraint& interface)
{
    return interface.GetMatchNames().empty() ? std::vector{interface.GetName()} : interface.GetMatchNames();
}

// Letters match in either case.
bool ShareName(const KYxCompInterfaceConstraint& first, const KYxCompInterfaceConstraint& second)
{
    const std::vector<std::wstring> others = GetMatchNames(second);
    return std::ranges::any_of(GetMatchNames(first), [&](const std::wstring& name) {
        return std::ranges::any_of(others,
                                   [&](const std::wstring& other) { return CString(name).CompareNoCase(other) == 0; });
    });
}

std::vector<KYxCompInterfaceConstraint::Ref> GetActive(const KYxComponent& component)
{
    std::vector<KYxCompInterfaceConstraint::Ref> active;
    for (const KYxCompInterfaceConstraint::Ref& each : KYxCompInterfaceConstraint::GetAll(component)) {
        std::vector<KYxCompInterfaceConstraint::Ref> interfaces = each->GetMembers();
        interfaces.push_back(each);
        for (const KYxCompInterfaceConstraint::Ref& interface : interfaces)
            if (IsActive(*interface) && !(each->IsComposite() && each->IsSuppressed()))
                active.push_back(interface);
    }
    return active;
}

// Of its box; nothing when it has only surfaces.
double GetFill(const KYxComponent& component)
{
    const BBox box = component.GetBoundingBox();
    const PkGeVector3d size = box.Max() - box.Min();
    const double volume = kyx::MeasureMass(component).volume;
    return volume > 0 ? volume / (size.x * size.y * size.z) : 0;
}

// Two sizes of one part are equal, too: the files were once the same, and one has all interfaces of the other; or only
// one plate is thicker, and theirs lie in line. The interfaces of a cover and its housing look at each other, or the
// housing is hollow.
bool AreEqual(const TQuRef<KYxComponent>& one, const TQuRef<KYxComponent>& other)
{
    if (!one || !other || one == other)
        return one == other;
    struct Interface
    {
        uint32_t id;
        JAxGUID birth; // older files have none
        KYxAssyGeometry geometry;
    };
    const auto getAll = [](const KYxComponent& component) {
        std::vector<Interface> all;
        for (const KYxCompInterfaceConstraint::Ref& each : GetActive(component))
            all.push_back({each->GetNodeId(), KYxBirths::Get(*component.GetFragment(), each->GetNodeId()),
                           KYxAssyGeometry::Find(each->GetGeometry()->GetReference()).value_or(KYxAssyGeometry())});
        return all;
    };
    std::vector<Interface> fewer = getAll(*one), more = getAll(*other);
    if (fewer.size() > more.size())
        std::swap(fewer, more);
    const auto hasAll = [&](const auto& areEqual) {
        return !fewer.empty() && std::ranges::all_of(fewer, [&](const Interface& a) {
            return std::ranges::any_of(more, [&](const Interface& b) {
                return a.geometry.direction.dotProduct(b.geometry.direction) >= 0 && areEqual(a, b);
            });
        });
    };
    const auto areSame = [](const Interface& a, const Interface& b) {
        return a.id == b.id && a.birth == b.birth && a.birth != JAxGUID();
    };
    const auto areInLine = [](const Interface& a, const Interface& b) {
        const PkGeVector3d &axis = a.geometry.direction, way = b.geometry.origin - a.geometry.origin;
        return (way - axis * way.dotProduct(axis)).length() <= KYxAssyGeometry::kFit;
    };
    const auto isOnlyThicker = [&] {
        const BBox box = one->GetBoundingBox(), otherBox = other->GetBoundingBox();
        const PkGeVector3d growth = (box.Max() - box.Min()) - (otherBox.Max() - otherBox.Min());
        const auto isNone = [](double difference) { return std::abs(difference) <= KYxAssyGeometry::kFit; };
        return isNone(growth.x) + isNone(growth.y) + isNone(growth.z) > 1 && isNone(GetFill(*one) - GetFill(*other));
    };
    return hasAll(areSame) || (fewer.size() == more.size() && hasAll(areInLine) && isOnlyThicker());
}

// With what the assembly has made of it: looked up once, since many equal holes make thousands of pairs.
struct Candidate
{
    Matched matched;
    std::vector<TQuRef<KYxAssyConstraint>> results;
    std::vector<bool> areHollow{};             // the partners that these hold there
    std::optional<KYxAssyGeometry> geometry{}; // where it is now
    QVxBodyCorner corner{};                    // of a straight edge too; a face has only its own normal
    QVxFaceOutline outline{};                  // of a face
    bool isClicked = false;

    bool IsFace() const { return geometry && geometry->IsPlane(); }
    bool IsEdge() const { return geometry && !IsFace() && !corner.normals.empty(); } // a straight one, or a corner
    bool IsRound() const { return geometry && corner.normals.empty(); }              // a hole, a bolt or their axis
    bool IsHollow() const { return geometry && geometry->isHollow; }
    // A plate with a hole over this one leaves room for its bolt, and a bolt for the plate.
    ptrdiff_t CountRivalsOf(const Candidate& other) const
    {
        return IsRound() ? std::ranges::count(areHollow, other.IsHollow()) : 0;
    }
};

Candidate MakeCandidate(const KYxAssembly& assembly, const Matched& matched)
{
    const KYxWorkReference& reference = matched.interface->GetGeometry()->GetReference();
    const auto geometry = KYxAssyGeometry::Find(reference);
    Candidate candidate{.matched = matched, .results = assembly.GetInterfaceResults(matched)};
    for (const TQuRef<KYxAssyConstraint>& each : candidate.results) {
        const std::vector<KYxWorkReference>& both = each->GetReferences();
        const auto there = KYxAssyGeometry::Find(each->GetMoved() == matched.instance ? both.front() : both.back());
        candidate.areHollow.push_back(there && there->isHollow);
    }
    if (geometry) {
        const PkGeMatrix3d& position = matched.instance->GetPosition();
        candidate.geometry = geometry->TransformedBy(position);
        if (matched.interface->IsFlipped())
            candidate.geometry->direction.negate();
        if (geometry->IsPlane()) {
            candidate.corner.normals = {candidate.geometry->direction};
            candidate.outline = QVxFaceOutline::Find(reference).TransformedBy(position);
        } else if (geometry->kind & (KYxInterfaceUtil::Line | KYxInterfaceUtil::Point))
            candidate.corner = QVxBodyCorner::Find(reference, geometry->origin).TransformedBy(position);
    }
    return candidate;
}

bool IsClicked(const Candidate& candidate, const QVxInterfaceMatch::Pick& pick)
{
    const KYxCompInterfaceConstraint::Ref& interface = candidate.matched.interface;
    if (pick.interface)
        return pick.interface == interface || pick.interface == interface->GetComposite();
    if (!pick.point || !candidate.IsRound() || !candidate.IsHollow())
        return false;
    const PkGeVector3d way = pick.instance->GetPosition() * *pick.point - candidate.geometry->origin;
    const PkGeVector3d& axis = candidate.geometry->direction;
    const double nearby = kyx::byEye::kPixels * pick.instance->GetOwnBounds().Diagonal();
    return (way - axis * way.dotProduct(axis)).length() <= candidate.geometry->radius + nearby;
}

std::vector<Candidate> GetCandidates(const KYxAssembly& assembly, const QVxInterfaceMatch::Pick& pick)
{
    const TQuRef<KYxComponentInstance>& instance = pick.instance;
    std::vector<Candidate> active;
    const TQuRef<KYxComponent> component = instance && !instance->IsSuppressed() ? instance->GetComponent() : nullptr;
    if (!component)
        return active;
    for (const KYxCompInterfaceConstraint::Ref& interface : GetActive(*component))
        active.push_back(MakeCandidate(assembly, {instance, interface}));
    for (Candidate& each : active)
        each.isClicked = IsClicked(each, pick);
    return active;
}

// --- Pairs -----------------------------------------------------------------------------------------------------------

// Or nearly, since the ends of boards are drawn by eye, and a row of them leans more and more. Points look nowhere.
bool LookAlike(const PkGeVector3d& one, const PkGeVector3d& other)
{
    return one.dotProduct(other) >= -kyx::byEye::kFacing * one.length() * other.length();
}

// Where a component comes when several pairs hold it together. The smaller is better, first things first.
struct Place
{
    bool isTaken = false;    // by a component in which this one would lie
    bool isApart = true;     // it only meets its partner at an edge, or is flush with it
    bool missesHole = false; // though with a turn all find others
    bool turnsAway = false;  // from a face, or a hole, that it could meet as it lies
    bool turnsOver = false;  // to meet an equal part, whose interface is there for others
    // These two only where it has inserts as well as axes:
    long long widths = 0; // of its hole, by which that was put beside this one
    bool isLoose = false; // it can still go along this axis
    long long way = 0;    // in steps that make a difference

    auto operator<=>(const Place&) const = default;
};
constexpr Place kNone{.isTaken = true, .turnsAway = true}; // as long as no better one is found

struct Pair
{
    Pair(const Candidate& one, const Candidate& other, bool movesFirst)
        : first(one.matched), second(other.matched),
          isMade(std::ranges::find_first_of(one.results, other.results) != one.results.end()),
          areHeld(!one.results.empty() && !other.results.empty()), meeting(FindMeeting(one, other)),
          clicked(one.isClicked + other.isClicked), occupants(one.CountRivalsOf(other) + other.CountRivalsOf(one))
    {
        if (meeting != Meeting::Unknown)
            FindGoal(one, other, movesFirst);
    }

    enum class Meeting : uint8_t
    {
        Unknown,
        Round, // one goes around the other
        Faces,
        Edges,
        EdgeOnFace,
    };

    Matched first, second;
    bool isMade;
    bool areHeld; // both already, but perhaps by others
    Meeting meeting;
    int clicked;
    ptrdiff_t occupants;                  // what was put into the hole, or around the bolt
    std::optional<KYxAssyGeometry> now{}; // that of the one that moves, unless it only says a direction
    KYxAssyGeometry goal{};               // where it comes
    // Of the one that moves, as it is now, and of its partner.
    std::array<QVxFaceOutline, 2> outlines{}; // only of faces that lie on each other
    std::array<QVxBodyCorner, 2> corners{};   // only at edges
    Place place{};                            // the best one to which the pair leads along with others

    KYxInterfaceUtil::EConstraintType GetType() const { return second.interface->GetConType(); } // both have it
    bool Holds() const { return KYxInterfaceUtil::Holds(GetType()); }
    bool IsFlush() const { return GetType() == KYxInterfaceUtil::Flush; }
    bool IsInsert() const { return GetType() == KYxInterfaceUtil::Insert; }
    bool IsAtHole() const { return meeting == Meeting::Round && now; }
    bool IsAtEdge() const { return meeting == Meeting::Edges || meeting == Meeting::EdgeOnFace; }
    // Of faces that lie on each other once it has moved.
    bool MeetsAfter(const PkGeMatrix3d& move) const
    {
        const QVxFaceOutline there = outlines.front().TransformedBy(move);
        const PkGeVector3d side = goal.direction.perpVector();
        return !there.IsApartFrom(outlines.back(), side) &&
               !there.IsApartFrom(outlines.back(), goal.direction.crossProduct(side));
    }
    PkGeVector3d GetSlideAfter(const PkGeMatrix3d& move) const // until they do
    {
        const QVxFaceOutline there = outlines.front().TransformedBy(move);
        const PkGeVector3d side = goal.direction.perpVector(), other = goal.direction.crossProduct(side);
        return side * there.GetWayOnto(outlines.back(), side) + other * there.GetWayOnto(outlines.back(), other);
    }
    bool LiesInPartnerAfter(const PkGeMatrix3d& move) const
    {
        return IsAtEdge() && corners.front().TransformedBy(move).Overlaps(corners.back());
    }
    // Two boards that meet at an edge, but could as well at others, leave those to others: to meet there too, one would
    // have to turn about the first edge until it lies on its partner.
    bool TurnsOverFrom(const Pair& made) const
    {
        if (!made.IsAtEdge() || !now || !made.now || !ShareName(*made.first.interface, *second.interface))
            return false;
        const auto seenFromThere = [&](const PkGePoint3d& point) {
            const PkGeVector3d between = point - made.now->origin;
            return between - now->direction * between.dotProduct(now->direction);
        };
        const PkGeVector3d way = seenFromThere(now->origin);
        return !way.isZeroLength() && way.dotProduct(seenFromThere(goal.origin)) < KYxAssyGeometry::kFit;
    }
    bool TellsWay() const { return now && (IsInsert() || meeting == Meeting::Faces); }
    bool TurnsOver() const { return !isMade && TellsWay() && LookAlike(now->direction, -goal.direction); }
    bool BelongsTo(const Pair& other) const // the same two composites have both
    {
        const auto isSame = [](const Matched& a, const Matched& b) {
            return a.interface->GetComposite() && a.interface->GetComposite() == b.interface->GetComposite();
        };
        return Holds() && other.Holds() && isSame(first, other.first) && isSame(second, other.second);
    }
    bool IsOfComposites() const { return first.interface->GetComposite() && second.interface->GetComposite(); }
    bool SharesInterface(const Pair& other) const
    {
        return first.interface == other.first.interface || second.interface == other.second.interface;
    }

private:
    static Meeting FindMeeting(const Candidate& one, const Candidate& other)
    {
        if (!one.geometry || !other.geometry)
            return Meeting::Unknown;
        const int faces = one.IsFace() + other.IsFace();
        if (one.IsRound() || other.IsRound())
            return faces ? Meeting::Unknown : Meeting::Round;
        return faces == 2 ? Meeting::Faces : faces ? Meeting::EdgeOnFace : Meeting::Edges;
    }

    void FindGoal(const Candidate& one, const Candidate& other, bool movesFirst)
    {
        const KYxInterfaceUtil::EConstraintType type = GetType();
        if (type != KYxInterfaceUtil::Mate && type != KYxInterfaceUtil::Flush && type != KYxInterfaceUtil::Insert)
            return;
        const KYxCompInterfaceConstraint& wanted = *second.interface;
        KYxAssyRule rule = KYxAssyRule::OfInterfaces(type, wanted.IsSecondSolution());
        // What looks the same way is behind its partner when that is in front of it.
        const double sign = movesFirst && rule.facing == KYxAssyRule::Facing::Same ? -1 : 1;
        const auto [least, most] = wanted.GetRange();
        std::tie(rule.least, rule.most) = std::minmax({least * sign, most * sign});
        const Candidate &moved = movesFirst ? one : other, &holder = movesFirst ? other : one;
        now = moved.geometry;
        place = kNone;
        goal = rule.FindPlace(*holder.geometry, *now);
        if (meeting == Meeting::Faces && type == KYxInterfaceUtil::Mate)
            outlines = {moved.outline, holder.outline};
        if (IsAtEdge())
            corners = {moved.corner, holder.corner};
    }
};
using Match = std::vector<Pair>; // composites match in all that they have in common, everything else by itself

std::vector<Pair> FindPairs(const std::vector<Candidate>& firsts, const std::vector<Candidate>& seconds,
                            bool movesFirst)
{
    std::vector<Pair> pairs;
    for (const Candidate& second : seconds)
        for (const Candidate& first : firsts) {
            const KYxCompInterfaceConstraint &one = *first.matched.interface, &other = *second.matched.interface;
            if (one.GetConType() == other.GetConType() && ShareName(one, other))
                pairs.emplace_back(first, second, movesFirst);
        }
    return pairs;
}

std::vector<Match> Combine(std::vector<Pair> pairs)
{
    std::ranges::stable_partition(pairs, &Pair::isMade); // which have their partners in the composite
    std::vector<Match> matches;
    for (const Pair& pair : pairs) {
        const auto together =
            !pair.IsOfComposites()
                ? matches.end()
                : std::ranges::find_if(matches, [&](const Match& match) { return match.front().BelongsTo(pair); });
        if (together == matches.end())
            matches.push_back({pair});
        else if (std::ranges::none_of(*together, [&](const Pair& each) { return each.SharesInterface(pair); }))
            together->push_back(pair);
    }
    return matches;
}

// --- Places ----------------------------------------------------------------------------------------------------------

// A click makes one pair, but which one depends on the whole place to which it leads along with others.
class PlaceFinder
{
public:
    PlaceFinder(const KYxAssembly& assembly, const TQuRef<KYxComponentInstance>& first,
                const TQuRef<KYxComponentInstance>& second)
    {
        std::set<TQuRef<KYxComponentInstance>> held; // by others than these two
        for (const TQuRef<KYxAssyConstraint>& each : assembly.GetConstraints()) {
            const std::set both{each->GetHolder(), each->GetMoved()};
            if (!each->IsSuppressed() && both != std::set{first, second})
                held.insert(both.begin(), both.end());
        }
        m_movesFirst = held.contains(second) && !held.contains(first);
        const TQuRef<KYxComponentInstance>& moved = m_movesFirst ? first : second;
        const TQuRef<KYxComponentInstance>& holder = m_movesFirst ? second : first;
        m_holder = {holder->GetOwnBounds(), holder->GetPosition()};
        m_moved = {moved->GetOwnBounds(), moved->GetPosition()};
        m_component = moved->GetComponent();
        m_isEqual = AreEqual(m_component, holder->GetComponent());
        if (m_moved.bounds.IsEmpty()) // it has only work features
            m_moved.bounds.Extend(PkGePoint3d());
        if (!held.contains(moved))
            for (const TQuRef<KYxComponentInstance>& each : held)
                if (each && each != first && each != second)
                    m_others.push_back({{each->GetOwnBounds(), each->GetPosition()}, each->GetComponent()});
    }

    bool MovesFirst() const { return m_movesFirst; }
    void FindPlaces(std::vector<Pair>& pairs)
    {
        for (Pair& pair : pairs) {
            m_all.push_back(&pair);
            if (pair.isMade && CanJoin(pair))
                m_together.push_back(&pair);
        }
        std::ranges::copy_if(m_all, std::back_inserter(m_asItLies), [&](Pair* each) { return CanFollow(*each, {}); });
        Extend(m_asItLies); // first, since there may be too many
        Extend(m_all);
        for (Pair& pair : pairs)
            if (pair.IsAtEdge() && pair.now) { // which tells the place by itself
                m_together = {&pair};
                Rate();
            }
        RateHoles(pairs);
    }
    void FindPlace(Match& composite)
    {
        m_together.clear();
        for (Pair& pair : composite) {
            pair.place = kNone;
            if (pair.now)
                m_together.push_back(&pair);
        }
        Rate();
    }

private:
    static constexpr size_t kMostPlaces = 50000; // of hundreds of equal faces, so that nobody waits

    using Body = KYxAssyBody;
    struct Other : Body
    {
        TQuRef<KYxComponent> component;
    };

    const KYxCompInterfaceConstraint::Ref& GetPartner(const Pair& pair) const
    {
        return (m_movesFirst ? pair.second : pair.first).interface;
    }

    using PairsOfHoles = std::map<KYxCompInterfaceConstraint::Ref, std::vector<Pair*>>;

    static const KYxAssyGeometry& GetNow(const Pair& pair) { return *pair.now; }
    static const KYxAssyGeometry& GetGoal(const Pair& pair) { return pair.goal; }
    static double GetX(const Pair* pair) { return pair->goal.origin.x; }

    // By the place at a hole, or by that where the farthest one, which tells best how to turn, meets another, too.
    void RateHoles(std::vector<Pair>& pairs)
    {
        std::vector<Pair*> made; // that hold it already
        bool hasInsert = false, hasAxis = false;
        for (Pair& pair : pairs)
            if (pair.IsAtHole()) {
                m_holes[(m_movesFirst ? pair.first : pair.second).interface].push_back(&pair);
                m_partners[GetPartner(pair)].push_back(&pair);
                if (pair.isMade)
                    made.push_back(&pair);
                (pair.IsInsert() ? hasInsert : hasAxis) = true;
            }
        for (auto& [hole, others] : m_holes)
            std::ranges::sort(others, {}, &GetX);
        m_isCrosswise = !m_isEqual && !AreInRow() && !CanStay(made) && CanMeetAll(made);
        for (auto& [hole, others] : m_holes)
            for (Pair* pair : others) {
                m_together = made;
                m_together.push_back(pair);
                pair->place = GetPlaceAround(*pair);
                if (made.empty())
                    for (Pair* other : FindFarthest(*pair)) {
                        m_together = {other, pair};
                        pair->place = std::min(pair->place, GetPlaceAround(*pair));
                    }
                if (hasInsert && hasAxis) {
                    pair->place.widths = CountWidths(*pair);
                    pair->place.isLoose = !pair->IsInsert();
                }
            }
    }

    // Of the component with fewer holes, since others of the larger one may find none.
    struct Fewer
    {
        const PairsOfHoles& holes;
        const KYxAssyGeometry& (*getGeometry)(const Pair&);
    };
    Fewer GetFewer() const
    {
        return m_partners.size() < m_holes.size() ? Fewer{m_partners, &GetGoal} : Fewer{m_holes, &GetNow};
    }

    // Those of the farthest hole on the same side that can be made along with this one.
    std::vector<Pair*> FindFarthest(const Pair& pair) const
    {
        const Fewer fewer = GetFewer();
        const auto getWay = [&](const auto& each) {
            const KYxAssyGeometry &one = fewer.getGeometry(pair), &other = fewer.getGeometry(*each.second.front());
            return LookAlike(one.direction, other.direction) ? one.origin.distanceTo(other.origin) : 0;
        };
        const auto farthest = std::ranges::max_element(fewer.holes, {}, getWay);
        const double way = getWay(*farthest);
        std::vector<Pair*> found;
        if (way > KYxAssyGeometry::kFit)
            std::ranges::copy_if(farthest->second, std::back_inserter(found), [&](const Pair* other) {
                return std::abs(other->goal.origin.distanceTo(pair.goal.origin) -
                                other->now->origin.distanceTo(pair.now->origin)) <= KYxAssyGeometry::kFit;
            });
        return found;
    }

    // A hole of the component, once that has moved, one of the others that are there for it.
    static bool MeetsOther(const PkGeMatrix3d& move, const std::vector<Pair*>& others, ptrdiff_t occupants)
    {
        constexpr double kPlay = 0.1; // of its radius, which a bolt may have in it
        const double play = kPlay * others.front()->now->radius;
        const PkGePoint3d origin = move * others.front()->now->origin;
        for (auto each = std::ranges::lower_bound(others, origin.x - play, {}, &GetX);
             each != others.end() && GetX(*each) <= origin.x + play; ++each)
            if (((*each)->isMade || (*each)->occupants <= occupants) && origin.distanceTo((*each)->goal.origin) <= play)
                return true;
        return false;
    }

    // On the same side as those of a pair.
    struct Holes
    {
        int own = 0, others = 0, met = 0;

        bool AreAllMet() const { return met == std::min(own, others); }
    };
    Holes CountHoles(const Pair& pair) const
    {
        const PkGeMatrix3d move = FindMove();
        Holes holes;
        for (const auto& [hole, others] : m_holes)
            if (LookAlike(others.front()->now->direction, pair.now->direction)) {
                ++holes.own;
                holes.met += MeetsOther(move, others, pair.occupants);
            }
        for (const auto& [hole, others] : m_partners)
            holes.others += LookAlike(others.front()->goal.direction, pair.goal.direction);
        return holes;
    }

    // Without a turn. Two holes are enough for a plate that was put across a beam with more of them, and four where
    // both have as many.
    bool CanStay(const std::vector<Pair*>& made)
    {
        return std::ranges::any_of(m_holes, [&](const auto& hole) {
            return std::ranges::any_of(hole.second, [&](Pair* pair) {
                m_together = made.empty() ? std::vector{pair} : made;
                const Holes holes = CountHoles(*pair);
                return holes.AreAllMet() || holes.met > (holes.own == holes.others ? 3 : 1);
            });
        });
    }
    // Of at least three: a bracket with two on each side may hang on one of them.
    bool CanMeetAll(const std::vector<Pair*>& made)
    {
        const auto meetsAll = [&](const Pair& pair) {
            const Holes holes = CountHoles(pair);
            return holes.met > 2 && holes.AreAllMet();
        };
        return std::ranges::any_of(m_holes, [&](const auto& hole) {
            return std::ranges::any_of(hole.second, [&](Pair* pair) {
                m_together = made;
                m_together.push_back(pair);
                return !made.empty() ? meetsAll(*pair) : std::ranges::any_of(FindFarthest(*pair), [&](Pair* other) {
                    m_together = {other, pair};
                    return meetsAll(*pair);
                });
            });
        });
    }
    // Seen along the first one.
    bool AreInRow() const
    {
        const Fewer fewer = GetFewer();
        PkGeVector3d row;
        return std::ranges::all_of(fewer.holes, [&](const auto& hole) {
            const KYxAssyGeometry &first = fewer.getGeometry(*fewer.holes.begin()->second.front()),
                                  &other = fewer.getGeometry(*hole.second.front());
            const PkGeVector3d way = first.direction.crossProduct(other.origin - first.origin);
            if (row.isZeroLength())
                row = way;
            return way.crossProduct(row).length() <= kyx::byEye::kRow * way.length() * row.length();
        });
    }

    // Seen along the axis, it covers its partner, from no farther off than it is long.
    bool LiesBefore(const PkGeVector3d& axis) const
    {
        const std::array sides{PkGeVector3d::kXAxis, PkGeVector3d::kYAxis, PkGeVector3d::kZAxis};
        const BBox partner = SeeFrom(m_moved, m_holder);
        for (int i = 0; i < 3; ++i) {
            const PkGeVector3d side = m_moved.position * sides[i];
            const bool isAlong = LookAlike(side, axis) || LookAlike(side, -axis);
            if (isAlong ? -GetCommon(m_moved.bounds, partner, i) > m_moved.bounds.Diagonal()
                        : AreBeside(m_moved.bounds, partner, i))
                return false;
        }
        return true;
    }

    static double GetWayBeside(const KYxAssyGeometry& axis, const KYxAssyGeometry& other)
    {
        return axis.direction.crossProduct(other.origin - axis.origin).length();
    }
    // What it has in line, as the seat and the neck of a screw, counts as wide as the widest of that.
    long long CountWidths(const Pair& pair) const
    {
        double radius = std::max(kyx::byEye::kPixels * m_moved.bounds.Diagonal(), KYxAssyGeometry::kFit);
        for (const auto& [hole, others] : m_holes)
            if (GetWayBeside(*pair.now, *others.front()->now) <= KYxAssyGeometry::kFit)
                radius = std::max(radius, others.front()->now->radius);
        return static_cast<long long>((GetWayBeside(pair.goal, *pair.now) - KYxAssyGeometry::kFit) / (2 * radius));
    }

    // Each of its holes there that finds no other makes the way longer, by half of its share of the length. What was
    // only put aside belongs to all that it can meet.
    Place GetPlaceAround(const Pair& pair) const
    {
        const Holes holes = CountHoles(pair);
        const PkGeVector3d size = m_moved.bounds.Max() - m_moved.bounds.Min();
        const double length = std::max({size.x, size.y, size.z});
        const bool liesBefore = LiesBefore(pair.goal.direction);
        Place place = GetPlaceAfter(FindMove(), &pair, liesBefore ? pair.goal.direction : PkGeVector3d());
        place.way += CountSteps(length * (holes.own - holes.met) / (liesBefore ? 2 * holes.own : 1));
        place.missesHole = m_isCrosswise && !holes.AreAllMet();
        const auto fits = [](const Pair* each) { return LooksThere(*each, {}); };
        place.turnsAway |= !fits(&pair) && std::ranges::any_of(m_partners.at(GetPartner(pair)), fits);
        return place;
    }

    bool CanJoin(const Pair& pair) const
    {
        return pair.meeting == Pair::Meeting::Faces && pair.now && m_together.size() < 3 &&
               std::ranges::none_of(
                   m_together,
                   [&](const Pair* each) {
                       const PkGeVector3d &one = each->now->direction, &other = pair.now->direction;
                       return each->SharesInterface(pair) || LookAlike(one, other) || LookAlike(one, -other);
                   });
    }

    // How far it goes straight, and its corners beside that: along the axis before which it lies, or else all the way,
    // so that turns also count from afar.
    static double GetWay(const Body& from, const Body& to, const PkGeVector3d& axis)
    {
        const PkGePoint3d middle = from.bounds.Center();
        const PkGeVector3d way = to.position * middle - from.position * middle,
                           straight = axis.isZeroLength() ? way : axis * way.dotProduct(axis);
        double beside = 0;
        for (const double x : {from.bounds.Min().x, from.bounds.Max().x})
            for (const double y : {from.bounds.Min().y, from.bounds.Max().y})
                for (const double z : {from.bounds.Min().z, from.bounds.Max().z}) {
                    const PkGePoint3d corner(x, y, z);
                    beside += (to.position * corner - from.position * corner - straight).length() / 8;
                }
        return straight.length() + beside;
    }
    static long long CountSteps(double way) { return std::llround(way / KYxAssyGeometry::kFit); }

    // Until the faces of the pair lie on each other, as far as the others let it.
    PkGeVector3d GetSlide(const Pair& pair, const PkGeMatrix3d& move) const
    {
        PkGeVector3d slide = m_together.size() < 3 ? pair.GetSlideAfter(move) : PkGeVector3d();
        for (const Pair* other : m_together)
            if (other != &pair) {
                const PkGeVector3d free = pair.goal.direction.crossProduct(other->goal.direction).normal();
                slide = free * slide.dotProduct(free);
            }
        return slide;
    }
    // What is made already is meant as it is.
    bool CanMeet() const
    {
        PkGeMatrix3d move = FindMove(), shift;
        for (const Pair* each : m_together)
            move.preMultBy(shift.setToTranslation(GetSlide(*each, move)));
        return std::ranges::all_of(m_together,
                                   [&](const Pair* each) { return each->isMade || each->MeetsAfter(move); });
    }
    static bool LooksThere(const Pair& pair, const PkGeMatrix3d& move)
    {
        return LookAlike(move * pair.now->direction, pair.goal.direction);
    }
    bool CanFollow(Pair& pair, const PkGeMatrix3d& move)
    {
        if (pair.isMade || !CanJoin(pair) || !LooksThere(pair, move))
            return false;
        m_together.push_back(&pair);
        const bool meet = CanMeet();
        m_together.pop_back();
        return meet;
    }

    // To places where no other face can follow without a turn.
    void Extend(std::span<Pair* const> rest)
    {
        ++m_tried;
        const PkGeMatrix3d move = FindMove();
        if (std::ranges::any_of(m_together, [&](const Pair* each) { return !LooksThere(*each, move); }))
            return;
        if (std::ranges::none_of(m_all, [&](Pair* each) { return CanFollow(*each, move); }))
            Rate();
        for (size_t i = 0; i < rest.size() && m_tried < kMostPlaces; ++i)
            if (!rest[i]->isMade && CanJoin(*rest[i])) {
                m_together.push_back(rest[i]);
                Extend(rest.subspan(i + 1));
                m_together.pop_back();
            }
    }

    // Tells the pairs to which place they lead together.
    void Rate()
    {
        const Place place = GetPlaceAfter(FindMove());
        for (Pair* each : m_together)
            each->place = std::min(each->place, place);
    }

    bool TurnsAboutMiddle(const Pair& hole) const
    {
        const PkGeVector3d way = m_moved.position * m_moved.bounds.Center() - hole.now->origin,
                           &axis = hole.now->direction;
        return (way - axis * way.dotProduct(axis)).length() <= KYxAssyGeometry::kFit;
    }
    // What has legs, or is bent, fills less than half of its box.
    bool LeavesRoom(const TQuRef<KYxComponent>& component) const
    {
        const auto [found, isNew] = m_leaveRoom.emplace(component, false);
        if (isNew && component) {
            const double fill = GetFill(*component);
            found->second = fill > 0 && fill < 0.5;
        }
        return found->second;
    }
    // What turns about its middle is mostly round, and doesn't fill its box either: gears mesh, and bottles stand
    // close. A chair that lies before its holes comes there though it reaches under a table.
    bool IsTaken(const Body& there, const Pair* hole, bool liesBefore) const
    {
        constexpr double kRoom = 0.25;
        const bool isRound = hole && TurnsAboutMiddle(*hole);
        return std::ranges::any_of(m_others, [&](const Other& other) {
            if (!Collide(there, other, 0))
                return false;
            const bool hasRoom = isRound || (liesBefore && (LeavesRoom(m_component) || LeavesRoom(other.component)));
            return !hasRoom || Collide(there, other, kRoom);
        });
    }

    Place GetPlaceAfter(const PkGeMatrix3d& move, const Pair* hole = nullptr, const PkGeVector3d& before = {}) const
    {
        Body there{m_moved.bounds, move * m_moved.position};
        double way = GetWay(m_moved, there, before);
        for (const Pair* each : m_together) {
            PkGeMatrix3d shift;
            there.position = shift.setToTranslation(GetSlide(*each, move)) * there.position;
            if (!each->isMade)
                way += each->GetSlideAfter(move).length(); // also where the others don't let it
        }
        const auto liesInPartner = [&](const Pair* each) { return each->LiesInPartnerAfter(move); };
        const auto turnsAway = [&](const Pair* each) { return CanJoin(*each) && !LooksThere(*each, move); };
        const auto meetsAtEdge = [&](const Pair* each) { return each->IsAtEdge() && IsApart(there); };
        return {
            .isTaken = std::ranges::any_of(m_together, liesInPartner) || IsTaken(there, hole, !before.isZeroLength()),
            .isApart = std::ranges::all_of(m_together, &Pair::IsFlush) || std::ranges::any_of(m_together, meetsAtEdge),
            .turnsAway = std::ranges::any_of(m_asItLies, turnsAway),
            .turnsOver = m_isEqual && std::ranges::any_of(m_together, &Pair::TurnsOver),
            .way = CountSteps(way + GetDepth(there))};
    }

    // By which it lies in its partner.
    double GetDepth(const Body& there) const
    {
        const BBox partner = SeeFrom(there, m_holder);
        double least = there.bounds.Diagonal();
        for (int axis = 0; axis < 3; ++axis)
            least =
                std::min(least, AreBeside(there.bounds, partner, axis) ? 0 : GetCommon(there.bounds, partner, axis));
        return least;
    }

    // In the coordinates of the one. What leans a little has a larger box, and may reach as far beyond its place: so
    // much less of it counts.
    static BBox SeeFrom(const Body& one, const Body& other)
    {
        static const double kMostLean = std::sqrt(1 - kyx::byEye::kFacing * kyx::byEye::kFacing);
        const PkGeMatrix3d toOne = one.position.inverse() * other.position;
        const BBox box = other.bounds.TransformedBy(toOne);
        if (box.IsEmpty())
            return box;
        const PkGePoint3d none;
        PkGePoint3d lean;
        for (const PkGeVector3d& side : {PkGeVector3d::kXAxis, PkGeVector3d::kYAxis, PkGeVector3d::kZAxis}) {
            const PkGePoint3d way = none + toOne * side;
            for (int axis = 0; axis < 3; ++axis)
                if (std::abs(way[axis]) < kMostLean)
                    lean[axis] += std::abs(way[axis]) * (other.bounds.Max() - other.bounds.Min()).dotProduct(side);
        }
        return {box.Min() + (lean - none), box.Max() - (lean - none)};
    }

    static double GetCommon(const BBox& one, const BBox& other, int axis) // negative when they are apart
    {
        return std::min(one.Max()[axis], other.Max()[axis]) - std::max(one.Min()[axis], other.Min()[axis]);
    }
    // Or nearly.
    static bool AreBeside(const BBox& one, const BBox& other, int axis)
    {
        const double shorter = std::min(GetCommon(one, one, axis), GetCommon(other, other, axis));
        return GetCommon(one, other, axis) < std::max(KYxAssyGeometry::kFit, kyx::byEye::kPlace * shorter);
    }

    // What is about as large can't lie in each other, not even partly. Smaller parts may, and levers that cross.
    static bool Collide(const Body& one, const Body& other, double least)
    {
        constexpr double kAsLarge = 0.5;
        const BBox seen = SeeFrom(one, other);
        double common = 1;
        for (int axis = 0; axis < 3; ++axis) {
            const auto [shorter, longer] =
                std::minmax({GetCommon(one.bounds, one.bounds, axis), GetCommon(seen, seen, axis)});
            if (AreBeside(one.bounds, seen, axis) || shorter < kAsLarge * longer)
                return false;
            common *= GetCommon(one.bounds, seen, axis) / longer;
        }
        return common > least;
    }

    // Beside its partner in two directions, so that they only meet at an edge.
    bool IsApart(const Body& there) const
    {
        if (there.bounds.Diagonal() == 0 || m_holder.bounds.Diagonal() == 0) // work features meet nobody
            return false;
        const BBox partner = SeeFrom(there, m_holder);
        const auto isBeside = [&](int axis) { return AreBeside(there.bounds, partner, axis); };
        return isBeside(0) + isBeside(1) + isBeside(2) > 1;
    }

    PkGeMatrix3d FindMove() const
    {
        std::vector<KYxAssyGeometry> from, to;
        for (const Pair* each : m_together) {
            from.push_back(*each->now);
            to.push_back(each->goal);
        }
        PkGeMatrix3d move = KYxAssyGeometry::FindMove(m_moved, from, to), shift;
        constexpr int kRounds = 10; // slanted faces need some
        for (int round = 0; round < kRounds; ++round)
            for (size_t i = 0; i < from.size(); ++i) {
                const PkGeVector3d &axis = to[i].direction, way = to[i].origin - move * from[i].origin;
                const PkGeVector3d along = axis * way.dotProduct(axis);
                move.preMultBy(shift.setToTranslation(to[i].IsPlane() ? along : way));
            }
        return move;
    }

    Body m_holder;
    Body m_moved;
    TQuRef<KYxComponent> m_component; // of what moves
    bool m_movesFirst;                // because others hold the second one
    std::vector<Other> m_others;      // that have their places, when what moves has none yet
    PairsOfHoles m_holes;             // of what moves, with all others as x grows
    PairsOfHoles m_partners;          // of its partner
    mutable std::map<TQuRef<KYxComponent>, bool> m_leaveRoom;
    bool m_isEqual;             // to its partner: these are rather put beside each other
    bool m_isCrosswise = false; // all its holes fit, but only with a turn
    std::vector<Pair*> m_all;
    std::vector<Pair*> m_asItLies; // faces that can meet without a turn
    std::vector<Pair*> m_together;
    size_t m_tried = 0;
};

// --- The order of matches --------------------------------------------------------------------------------------------

// What was clicked is meant. Motions hold nothing, and a hole takes no more bolts than the others have. Of equal ones
// the larger is better.
std::tuple<int, ptrdiff_t, ptrdiff_t> GetRank(const Match& match)
{
    const int clicked = std::ranges::max(match, {}, &Pair::clicked).clicked;
    if (!match.front().Holds())
        return {-clicked, std::numeric_limits<ptrdiff_t>::max(), 0};
    return {-clicked, std::ranges::max(match, {}, &Pair::occupants).occupants, -std::ssize(match)};
}

std::vector<Match> FindMatches(const KYxAssembly& assembly, const QVxInterfaceMatch::Pick& first,
                               const QVxInterfaceMatch::Pick& second)
{
    PlaceFinder finder(assembly, first.instance, second.instance);
    std::vector<Pair> pairs =
        FindPairs(GetCandidates(assembly, first), GetCandidates(assembly, second), finder.MovesFirst());
    finder.FindPlaces(pairs);
    std::vector<Match> matches = Combine(pairs);
    for (Match& match : matches) {
        if (match.front().IsOfComposites())
            finder.FindPlace(match);
        std::erase_if(match, [](const Pair& pair) { return pair.isMade; });
    }
    const auto turnsOver = [&](const Pair& pair) {
        return pair.IsAtEdge() &&
               std::ranges::any_of(pairs, [&](const Pair& each) { return each.isMade && pair.TurnsOverFrom(each); });
    };
    std::erase_if(matches, [&](const Match& match) { return match.empty() || std::ranges::any_of(match, turnsOver); });
    std::ranges::stable_sort(matches, {}, [](const Match& match) {
        return std::tuple(GetRank(match), match.front().place, std::ranges::all_of(match, &Pair::areHeld));
    });
    return matches;
}
} // namespace

std::vector<QVxInterfaceMatch> QVxInterfaceMatch::FindAll(const KYxAssembly& assembly, const Pick& first,
                                                          const Pick& second)
{
    std::vector<QVxInterfaceMatch> found;
    if (first.instance == second.instance)
        return found;
    for (const Match& match : FindMatches(assembly, first, second)) {
        found.emplace_back();
        for (const Pair& pair : match) {
            found.back().pairs.emplace_back(pair.first, pair.second);
            if (pair.TellsWay())
                found.back().ways.emplace_back(*pair.now, pair.goal);
        }
    }
    return found;
}
