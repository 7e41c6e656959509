#include "QvSrv/Assembly/InterfaceMatch.h"

#include "MFC/String.h"
#include "QvSrv/Assembly/BodyCorner.h"
#include "QvSrv/Assembly/FaceOutline.h"
#include "WyKernel/Births.h"
#include "ky/Assembly/AssyRule.h"
#include "ky/Assembly/CompInterface.h"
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

bool HasEqual(const KYxFragment& part, const KYxCompInterfaceConstraint& interface)
{
    const uint32_t id = interface.GetNodeId();
    return part.GetNode(id) && KYxBirths::Get(part, id) == KYxBirths::Get(*interface.GetFragment(), id);
}

// Or of two sizes of a family.
bool AreOfEqualParts(const KYxCompInterfaceConstraint& first, const KYxCompInterfaceConstraint& second)
{
    return HasEqual(*first.GetFragment(), second) && HasEqual(*second.GetFragment(), first);
}

// With what the assembly has made of it: looked up once, since many equal holes make thousands of pairs.
struct Candidate
{
    struct Partner
    {
        TQuRef<KYxComponentInstance> instance;
        bool isHollow = false;
        bool isFlush = false; // which covers no face
    };

    Matched matched;
    std::vector<TQuRef<KYxAssyConstraint>> results;
    std::vector<Partner> partners{};           // whom these hold there
    std::optional<KYxAssyGeometry> geometry{}; // where it is now
    QVxBodyCorner corner{};                    // of a straight edge too; a face has only its own normal
    QVxFaceOutline outline{};                  // of a face
    bool isClicked = false;

    bool IsFace() const { return geometry && geometry->IsPlane(); }
    bool IsEdge() const { return geometry && !IsFace() && !corner.normals.empty(); } // a straight one, or a corner
    bool IsRound() const { return geometry && corner.normals.empty(); }              // a hole, a bolt or their axis
    bool IsHollow() const { return geometry && geometry->isHollow; }
    // A plate with a hole over this one leaves room for its bolt, and a bolt for the plate.
    std::vector<TQuRef<KYxComponentInstance>> GetRivalsOf(const Candidate& other) const
    {
        std::vector<TQuRef<KYxComponentInstance>> rivals;
        for (const Partner& each : partners)
            if (IsRound() ? each.isHollow == other.IsHollow() : IsEdge() || !each.isFlush)
                rivals.push_back(each.instance);
        return rivals;
    }
};

Candidate MakeCandidate(const KYxAssembly& assembly, const Matched& matched)
{
    const KYxWorkReference& reference = matched.interface->GetGeometry()->GetReference();
    const auto geometry = KYxAssyGeometry::Find(reference);
    Candidate candidate{.matched = matched, .results = assembly.GetInterfaceResults(matched)};
    for (const TQuRef<KYxAssyConstraint>& each : candidate.results) {
        const bool isMoved = each->GetMoved() == matched.instance;
        const std::vector<KYxWorkReference>& both = each->GetReferences();
        const auto there = KYxAssyGeometry::Find(isMoved ? both.front() : both.back());
        candidate.partners.push_back({.instance = isMoved ? each->GetHolder() : each->GetMoved(),
                                      .isHollow = there && there->isHollow,
                                      .isFlush = each->GetType() == KYxAssyConstraint::Flush});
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
    for (const KYxCompInterfaceConstraint::Ref& each : KYxCompInterfaceConstraint::GetAll(*component)) {
        std::vector<KYxCompInterfaceConstraint::Ref> interfaces = each->GetMembers();
        interfaces.push_back(each);
        for (const KYxCompInterfaceConstraint::Ref& interface : interfaces)
            if (IsActive(*interface) && !(each->IsComposite() && each->IsSuppressed()))
                active.push_back(MakeCandidate(assembly, {instance, interface}));
    }
    for (Candidate& each : active)
        each.isClicked = IsClicked(each, pick);
    return active;
}

// --- Pairs -----------------------------------------------------------------------------------------------------------

long long CountSteps(const PkGePoint3d& one, const PkGePoint3d& other) // that make a difference
{
    return std::llround(one.distanceTo(other) / KYxAssyGeometry::kFit);
}

// Or nearly, since the ends of boards are drawn by eye, and a row of them leans more and more. Points look nowhere.
bool LookAlike(const PkGeVector3d& one, const PkGeVector3d& other)
{
    return one.dotProduct(other) >= -kyx::byEye::kFacing * one.length() * other.length();
}

// Where a component comes when several pairs hold it together. The smaller is better, first things first.
struct Place
{
    bool isTaken = false;     // by a component in which this one would lie
    bool turnsToTwin = false; // it turns over to meet an equal part, whose interface is there for others
    bool turnsToSame = false; // even to the same interface: a flange has its other holes there
    ptrdiff_t lacking = 3;    // faces, until so many hold it
    long turn = 0;            // 4 when a hole or a bolt turns over
    bool isApart = true;      // it only meets its partner at an edge, or has yet to slide there
    bool isBeside = true;     // flush with its partner, without touching it
    ptrdiff_t lonely = 0;     // the less, the more of its holes find others
    long long distance = 0;   // see CountSteps

    auto operator<=>(const Place&) const = default;
};

struct Pair
{
    Pair(const Candidate& one, const Candidate& other, bool movesFirst)
        : first(one.matched), second(other.matched), rivals{one.GetRivalsOf(other), other.GetRivalsOf(one)},
          isMade(std::ranges::find_first_of(one.results, other.results) != one.results.end()),
          meeting(FindMeeting(one, other)), clicked(one.isClicked + other.isClicked)
    {
        occupants = static_cast<int>((one.IsRound() ? rivals[0].size() : 0) + (other.IsRound() ? rivals[1].size() : 0));
        if (meeting == Meeting::Round)
            place = {
                .lacking = 0, .isApart = false, .distance = CountSteps(one.geometry->origin, other.geometry->origin)};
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
    std::array<std::vector<TQuRef<KYxComponentInstance>>, 2> rivals; // whom the first holds there, and the second
    bool isMade;
    Meeting meeting;
    int clicked;
    int occupants = 0;                    // what was put into the hole, or around the bolt
    std::optional<KYxAssyGeometry> now{}; // that of the one that moves, unless it only says a direction
    KYxAssyGeometry goal{};               // where it comes
    // Of the one that moves, as it is now, and of its partner.
    std::array<QVxFaceOutline, 2> outlines{}; // only of faces that lie on each other
    std::array<QVxBodyCorner, 2> corners{};   // only at edges
    Place place{};                            // the best one to which the pair leads along with others

    KYxInterfaceUtil::EConstraintType GetType() const { return second.interface->GetConType(); } // both have it
    bool Holds() const { return KYxInterfaceUtil::Holds(GetType()); }
    bool IsFlush() const { return GetType() == KYxInterfaceUtil::Flush; }
    bool IsAtHole() const { return meeting == Meeting::Round && now; }
    bool IsAtEdge() const { return meeting == Meeting::Edges || meeting == Meeting::EdgeOnFace; }
    bool LiesOnFaceWith(const TQuRef<KYxComponentInstance>& other) const
    {
        const auto haveIt = [&](const auto& those) { return std::ranges::find(those, other) != those.end(); };
        return (GetType() == KYxInterfaceUtil::Mate || IsAtEdge()) && std::ranges::any_of(rivals, haveIt);
    }
    // Its faces come into one plane, but beside each other, and can't slide together since the other pair holds them.
    bool MissesAfter(const PkGeMatrix3d& move, const Pair& other) const
    {
        const PkGeVector3d &normal = goal.direction, &held = other.goal.direction;
        const PkGeVector3d way = held - normal * held.dotProduct(normal);
        return way.length() > KYxAssyGeometry::kFit &&
               outlines.front().TransformedBy(move).IsApartFrom(outlines.back(), way.normal());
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
    bool BelongsTo(const Pair& other) const // the same two composites have both
    {
        const auto isSame = [](const Matched& a, const Matched& b) {
            return a.interface->GetComposite() && a.interface->GetComposite() == b.interface->GetComposite();
        };
        return Holds() && other.Holds() && isSame(first, other.first) && isSame(second, other.second);
    }
    bool TurnsToTwin() const
    {
        return !isMade && now && !now->direction.isZeroLength() && LookAlike(now->direction, -goal.direction) &&
               AreOfEqualParts(*first.interface, *second.interface);
    }
    bool TurnsToSame() const { return first.interface->GetNodeId() == second.interface->GetNodeId() && TurnsToTwin(); }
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
        rule.least = rule.most = wanted.GetNominal() ? wanted.GetNominal()->GetValue() * sign : 0;
        const Candidate &moved = movesFirst ? one : other, &holder = movesFirst ? other : one;
        now = moved.geometry;
        goal = rule.FindPlace(*holder.geometry, *now);
        if (meeting == Meeting::Faces && type == KYxInterfaceUtil::Mate)
            outlines = {moved.outline, holder.outline};
        if (IsAtEdge())
            corners = {moved.corner, holder.corner};
        place.turn = std::lround(2 - 2 * now->direction.dotProduct(goal.direction));
        place.turnsToTwin = TurnsToTwin();
        place.turnsToSame = TurnsToSame();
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
        if (m_moved.bounds.IsEmpty()) // it has only work features
            m_moved.bounds.Extend(PkGePoint3d());
        if (!held.contains(moved))
            for (const TQuRef<KYxComponentInstance>& each : held)
                if (each && each != first && each != second)
                    m_others.push_back({{each->GetOwnBounds(), each->GetPosition()}, each});
    }

    bool MovesFirst() const { return m_movesFirst; }
    void FindPlaces(std::vector<Pair>& pairs)
    {
        RateHoles(pairs);
        for (Pair& pair : pairs)
            if (pair.isMade && CanJoin(pair))
                m_together.push_back(&pair);
        Extend(pairs);
        for (Pair& pair : pairs)
            if (pair.IsAtEdge() && pair.now) { // which tells the place by itself
                m_together = {&pair};
                Rate();
            }
    }
    void FindPlace(Match& composite)
    {
        m_together.clear();
        for (Pair& pair : composite) {
            pair.place = {};
            if (pair.now)
                m_together.push_back(&pair);
        }
        Rate();
    }

private:
    static constexpr double kSamePlace = 0.5;    // also of parts that differ a little, but not of levers that cross
    static constexpr size_t kMostPlaces = 10000; // of hundreds of equal faces, so that nobody waits

    using Body = KYxAssyBody;
    struct Other : Body
    {
        TQuRef<KYxComponentInstance> instance;
    };

    // By the place to which the pair leads alone, or along with one that can follow: of the farthest hole, which tells
    // best how the component has to turn.
    void RateHoles(std::vector<Pair>& pairs) const
    {
        Holes holes;
        std::vector<const Pair*> together; // that hold it already
        for (const Pair& pair : pairs)
            if (pair.IsAtHole()) {
                holes[(m_movesFirst ? pair.first : pair.second).interface].push_back(&pair);
                if (pair.isMade)
                    together.push_back(&pair);
            }
        for (auto& [hole, others] : holes)
            std::ranges::sort(others, {}, &GetX);
        const bool isHeld = !together.empty();
        together.emplace_back();
        for (Pair& pair : pairs) {
            if (!pair.IsAtHole())
                continue;
            together.back() = &pair;
            const Place place = GetPlaceAt(holes, together);
            pair.place.isTaken = place.isTaken;
            pair.place.distance = place.distance;
            if (isHeld)
                continue;
            if (!LiesBefore(pair.goal.direction))
                pair.place.lonely = place.lonely;
            const auto getWay = [&](const auto& hole) {
                return hole.second.front()->now->origin.distanceTo(pair.now->origin);
            };
            const auto farthest = std::ranges::max_element(holes, {}, getWay);
            const double way = getWay(*farthest);
            if (way > KYxAssyGeometry::kFit)
                for (const Pair* other : farthest->second)
                    if (std::abs(other->goal.origin.distanceTo(pair.goal.origin) - way) <= KYxAssyGeometry::kFit)
                        if (const Place turned = GetPlaceAt(holes, {other, &pair}); !turned.isTaken)
                            pair.place.distance = std::min(pair.place.distance, turned.distance);
        }
    }

    using Holes = std::map<KYxCompInterfaceConstraint::Ref, std::vector<const Pair*>>; // with all others, as x grows
    static double GetX(const Pair* pair) { return pair->goal.origin.x; }

    Place GetPlaceAt(const Holes& holes, const std::vector<const Pair*>& together) const
    {
        std::vector<KYxAssyGeometry> from, to;
        for (const Pair* each : together) {
            from.push_back(*each->now);
            to.push_back(each->goal);
        }
        const PkGeMatrix3d move = KYxAssyGeometry::FindMove(m_moved, from, to);
        const Body there{m_moved.bounds, move * m_moved.position};
        const Pair& pair = *together.back();
        const auto meeting = std::ranges::count_if(holes, [&](const auto& hole) {
            const std::vector<const Pair*>& others = hole.second;
            const double radius = others.front()->now->radius;
            const PkGePoint3d origin = move * others.front()->now->origin;
            for (auto each = std::ranges::lower_bound(others, origin.x - radius, {}, &GetX);
                 each != others.end() && GetX(*each) <= origin.x + radius; ++each)
                if (((*each)->isMade || (*each)->occupants <= pair.occupants) &&
                    origin.distanceTo((*each)->goal.origin) <= radius)
                    return true;
            return false;
        });
        Place place;
        place.isTaken = std::ranges::any_of(
            m_others, [&](const Other& other) { return GetCommonPart(there, other) >= kSamePlace; });
        const PkGeVector3d& axis = pair.goal.direction;
        const PkGeVector3d along = axis * (pair.goal.origin - pair.now->origin).dotProduct(axis);
        PkGeMatrix3d shift;
        const Body before{m_moved.bounds, shift.setToTranslation(along) * m_moved.position};
        place.distance = CountSteps(before, there) / std::max<ptrdiff_t>(1, meeting) +
                         std::llround(along.length() / KYxAssyGeometry::kFit);
        place.lonely = -meeting;
        return place;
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

    bool CanJoin(const Pair& pair) const
    {
        return pair.meeting == Pair::Meeting::Faces && pair.now && m_together.size() < 3 &&
               std::ranges::none_of(m_together, [&](const Pair* each) {
                   const PkGeVector3d &one = each->now->direction, &other = pair.now->direction;
                   return each->SharesInterface(pair) || LookAlike(one, other) || LookAlike(one, -other);
               });
    }

    // How far its corners go: one that turns moves, too.
    static long long CountSteps(const Body& from, const Body& to)
    {
        long long steps = 0;
        for (const double x : {from.bounds.Min().x, from.bounds.Max().x})
            for (const double y : {from.bounds.Min().y, from.bounds.Max().y})
                for (const double z : {from.bounds.Min().z, from.bounds.Max().z}) {
                    const PkGePoint3d corner(x, y, z);
                    steps += ::CountSteps(from.position * corner, to.position * corner);
                }
        return steps / 8;
    }

    void Extend(std::span<Pair> rest)
    {
        for (size_t i = 0; i < rest.size() && m_rated < kMostPlaces; ++i)
            if (!rest[i].isMade && CanJoin(rest[i])) {
                m_together.push_back(&rest[i]);
                if (Rate())
                    Extend(rest.subspan(i + 1));
                m_together.pop_back();
            }
    }

    // Tells the pairs to which place they lead together. False when they don't fit together.
    bool Rate()
    {
        ++m_rated;
        const PkGeMatrix3d way = FindMove();
        if (std::ranges::any_of(m_together, [&](const Pair* each) {
                return !LookAlike(way * each->now->direction, each->goal.direction);
            }))
            return false;
        const Place place = GetPlaceAfter(way);
        for (Pair* each : m_together)
            each->place = std::min(each->place, place);
        return true;
    }

    // That hold it. Edges that meet hold it like three, and faces that don't meet not at all.
    ptrdiff_t CountFacesAfter(const PkGeMatrix3d& move) const
    {
        const auto misses = [&](const Pair* pair) {
            return std::ranges::any_of(m_together, [&](const Pair* each) { return pair->MissesAfter(move, *each); });
        };
        return std::ssize(m_together) + 2 * std::ranges::count(m_together, Pair::Meeting::Edges, &Pair::meeting) -
               std::ranges::count_if(m_together, misses);
    }

    Place GetPlaceAfter(const PkGeMatrix3d& move) const
    {
        const Body there{m_moved.bounds, move * m_moved.position};
        Place place{.turnsToTwin = std::ranges::any_of(m_together, &Pair::TurnsToTwin),
                    .turnsToSame = std::ranges::any_of(m_together, &Pair::TurnsToSame),
                    .lacking = std::max<ptrdiff_t>(0, 3 - CountFacesAfter(move)),
                    .isApart = IsApart(there),
                    .isBeside = std::ranges::all_of(m_together, &Pair::IsFlush),
                    .distance = CountSteps(m_moved, there)};
        const auto liesInPartner = [&](const Pair* each) { return each->LiesInPartnerAfter(move); };
        const auto liesIn = [&](const Other& other) {
            const double common = GetCommonPart(there, other);
            const auto liesOnFaceWithIt = [&](const Pair* each) { return each->LiesOnFaceWith(other.instance); };
            if (std::ranges::any_of(m_together, liesOnFaceWithIt))
                return common > 0 || place.isApart; // then it has yet to slide there
            return common >= kSamePlace && place.lacking <= 1;
        };
        place.isTaken = std::ranges::any_of(m_together, liesInPartner) || std::ranges::any_of(m_others, liesIn);
        return place;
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

    // 1 when they fill the same place, 0 when neither lies in the other one.
    static double GetCommonPart(const Body& one, const Body& other)
    {
        const BBox seen = SeeFrom(one, other);
        double least = 1;
        for (int axis = 0; axis < 3; ++axis) {
            const double longer = std::max(GetCommon(one.bounds, one.bounds, axis), GetCommon(seen, seen, axis));
            least = std::min(least, AreBeside(one.bounds, seen, axis) ? 0 : GetCommon(one.bounds, seen, axis) / longer);
        }
        return least;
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
    bool m_movesFirst;           // because others hold the second one
    std::vector<Other> m_others; // that have their places, when what moves has none yet
    std::vector<Pair*> m_together;
    size_t m_rated = 0;
};

// --- The order of matches --------------------------------------------------------------------------------------------

// What was clicked is meant. Motions hold nothing, and a hole takes no more bolts than the others have. Of equal ones
// the larger is better.
std::tuple<int, int, ptrdiff_t> GetRank(const Match& match)
{
    const int clicked = std::ranges::max(match, {}, &Pair::clicked).clicked;
    if (!match.front().Holds())
        return {-clicked, std::numeric_limits<int>::max(), 0};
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
    std::ranges::stable_sort(matches, {},
                             [](const Match& match) { return std::pair(GetRank(match), match.front().place); });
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
        for (const Pair& pair : match)
            found.back().pairs.emplace_back(pair.first, pair.second);
    }
    return found;
}
