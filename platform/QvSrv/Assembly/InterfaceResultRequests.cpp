#include "QvSrv/Assembly/InterfaceResultRequests.h"

#include "MFC/String.h"
#include "QvSrv/Assembly/Resources.h"
#include "QvSrv/Document/Resources.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Assembly/CompInterface.h"
#include "tqu/TxnMgr.h"

#include <array>
#include <limits>
#include <map>
#include <set>

IMPLEMENT_CHANGE_REQUEST(QVxMatchInterfacesReq, ZOxChangeRequest, L"MatchComponents")
IMPLEMENT_CHANGE_REQUEST(QVxRenameResultRequest, ZOxChangeRequest, L"RenameInterfaceResult")
IMPLEMENT_CHANGE_REQUEST(QVxSuppressResultRequest, ZOxChangeRequest, L"SuppressInterfaceResult")
IMPLEMENT_CHANGE_REQUEST(QVxDeleteResultRequest, ZOxChangeRequest, L"DeleteInterfaceResult")

// --- Matching --------------------------------------------------------------------------------------------------------

QVxMatchInterfacesReq::QVxMatchInterfacesReq(const TQuRef<KYxComponentInstance>& first,
                                             const TQuRef<KYxComponentInstance>& second)
    : ZOxChangeRequest(MSG_QV_MATCH_INTERFACES, TQU_CHANGES_MODEL), m_first(first), m_second(second)
{
}

namespace {
using Matched = KYxAssembly::Matched;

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

// With what the assembly has made of it: looked up once, since many equal holes make thousands of pairs.
struct Candidate
{
    struct Partner
    {
        TQuRef<KYxComponentInstance> instance;
        bool isHollow = false;
    };

    Matched matched;
    std::vector<TQuRef<KYxAssyConstraint>> results;
    std::vector<Partner> partners{};       // whom these hold there
    std::optional<PkGePoint3d> middle{};   // of a hole or a bolt, where that is now
    std::optional<KYxAssyGeometry> face{}; // where that is now
    bool isHollow = false;

    // A plate with a hole over this one leaves room for its bolt, and a bolt for the plate.
    std::vector<TQuRef<KYxComponentInstance>> GetRivalsOf(const Candidate& other) const
    {
        std::vector<TQuRef<KYxComponentInstance>> rivals;
        for (const Partner& each : partners)
            if (!middle || each.isHollow == other.isHollow)
                rivals.push_back(each.instance);
        return rivals;
    }
};

Candidate MakeCandidate(const KYxAssembly& assembly, const Matched& matched)
{
    const auto geometry = KYxAssyGeometry::Find(matched.interface->GetGeometry()->GetReference());
    Candidate candidate{.matched = matched, .results = assembly.GetInterfaceResults(matched)};
    for (const TQuRef<KYxAssyConstraint>& each : candidate.results) {
        const bool isMoved = each->GetMoved() == matched.instance;
        const std::vector<KYxWorkReference>& both = each->GetReferences();
        const auto there = KYxAssyGeometry::Find(isMoved ? both.front() : both.back());
        candidate.partners.push_back({isMoved ? each->GetHolder() : each->GetMoved(), there && there->isHollow});
    }
    if (geometry && !geometry->IsPlane()) {
        candidate.middle = matched.instance->GetPosition() * geometry->origin;
        candidate.isHollow = geometry->isHollow;
    } else if (geometry) {
        candidate.face = geometry->TransformedBy(matched.instance->GetPosition());
    }
    return candidate;
}

std::vector<Candidate> GetCandidates(const KYxAssembly& assembly, const TQuRef<KYxComponentInstance>& instance)
{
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
    return active;
}

struct Pair
{
    Pair(const Candidate& one, const Candidate& other)
        : first(one.matched), second(other.matched), rivals{one.GetRivalsOf(other), other.GetRivalsOf(one)},
          isMade(std::ranges::find_first_of(one.results, other.results) != one.results.end())
    {
        occupants = static_cast<int>((one.middle ? rivals[0].size() : 0) + (other.middle ? rivals[1].size() : 0));
        if (one.middle && other.middle)
            distance = std::llround(one.middle->distanceTo(*other.middle) / KYxAssyGeometry::kFit);
        if (one.face && other.face && one.matched.interface->GetConType() == KYxInterfaceUtil::Mate) {
            quarterTurns = 1 + std::lround(one.face->direction.dotProduct(other.face->direction));
            isBehind = (other.face->origin - one.face->origin).dotProduct(one.face->direction) < 0;
        }
    }

    Matched first, second;
    std::array<std::vector<TQuRef<KYxComponentInstance>>, 2> rivals; // whom the first holds there, and the second
    bool isMade;
    bool isTaken = false;   // by another copy of the part that is to go there
    int used = 0;           // how many of the two, or of their composites, hold something already
    int occupants = 0;      // what was put into the hole, or around the bolt
    long quarterTurns = 0;  // until two faces meet
    bool isBehind = false;  // the second one, seen from the first
    long long distance = 0; // in steps that make a difference

    bool Holds() const { return KYxInterfaceUtil::Holds(first.interface->GetConType()); }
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
};
using Match = std::vector<Pair>; // composites match in all that they have in common, everything else by itself

// Motions hold nothing, and a hole takes no more bolts than the others have. Of equal ones the larger is better.
std::pair<int, ptrdiff_t> GetRank(const Match& match)
{
    if (!match.front().Holds())
        return {std::numeric_limits<int>::max(), 0};
    return {std::ranges::max(match, {}, &Pair::occupants).occupants, -std::ssize(match)};
}

// Composites can share faces: what one holds, it holds with all of its own.
int CountUsed(const Match& match)
{
    int used = 0;
    for (size_t side = 0; side < 2; ++side)
        used += std::ranges::any_of(match.front().rivals[side], [&](const TQuRef<KYxComponentInstance>& rival) {
            return std::ranges::all_of(match, [&](const Pair& each) {
                return std::ranges::find(each.rivals[side], rival) != each.rivals[side].end();
            });
        });
    return used;
}

// The other copies of a component that have their place: three of these hold each.
std::set<TQuRef<KYxComponentInstance>> FindSettled(const std::vector<Candidate>& holders, const Matched& copy)
{
    std::map<TQuRef<KYxComponentInstance>, std::set<TQuRef<KYxAssyConstraint>>> holds;
    for (const Candidate& each : holders)
        for (size_t i = 0; i < each.results.size(); ++i)
            if (const TQuRef<KYxComponentInstance>& other = each.partners[i].instance;
                other && other != copy.instance && other->GetComponent() == copy.instance->GetComponent())
                holds[other].insert(each.results[i]);
    std::set<TQuRef<KYxComponentInstance>> settled;
    for (const auto& [other, results] : holds)
        if (results.size() >= 3)
            settled.insert(other);
    return settled;
}

void FindTaken(std::vector<Pair>& pairs, const std::vector<Candidate>& firsts, const std::vector<Candidate>& seconds)
{
    if (pairs.empty())
        return;
    const std::array settled{FindSettled(firsts, pairs.front().second), FindSettled(seconds, pairs.front().first)};
    for (Pair& pair : pairs)
        for (size_t side = 0; side < 2; ++side)
            pair.isTaken |= std::ranges::any_of(pair.rivals[side], [&](const TQuRef<KYxComponentInstance>& rival) {
                return settled[side].count(rival) != 0;
            });
}

// Of equal ones for the same interface that goes first whose faces hold nothing yet: a shelf's second side to its other
// end. Then it is the face before which the component stands, and that which turns it least, or the nearest hole. What
// is held already hardly turns. Where another copy of the part has its place, and with composites, which say the whole
// place, the free one goes first whatever it is for.
void PreferFreeAndNear(std::vector<Match>& matches, bool isHeld)
{
    const auto getWay = [&](const Match& match) {
        const Pair& pair = match.front();
        return std::tuple(isHeld ? pair.quarterTurns : 0, pair.used, pair.isBehind, pair.quarterTurns, pair.distance);
    };
    for (auto match = matches.begin(); match != matches.end(); ++match) {
        auto best = match;
        bool isRelated = true; // by interfaces that they share
        for (auto other = match + 1; other != matches.end(); ++other) {
            if (GetRank(*other) != GetRank(*match))
                continue;
            if (other->front().SharesInterface(match->front()) ||
                (isRelated && other->front().SharesInterface(best->front()))) {
                if (getWay(*other) < getWay(*best))
                    best = other;
            } else if ((match->front().isTaken ||
                        (other->front().IsOfComposites() && match->front().IsOfComposites())) &&
                       other->front().used < best->front().used) {
                best = other;
                isRelated = false;
            }
        }
        std::rotate(match, best, best + 1);
    }
}

std::vector<Match> FindMatches(const std::vector<Candidate>& firsts, const std::vector<Candidate>& seconds)
{
    std::vector<Pair> pairs;
    std::multiset<KYxCompInterfaceConstraint::Ref> ofFirst, ofSecond;
    for (const Candidate& second : seconds)
        for (const Candidate& first : firsts) {
            const KYxCompInterfaceConstraint &one = *first.matched.interface, &other = *second.matched.interface;
            if (one.GetConType() != other.GetConType() || !ShareName(one, other))
                continue;
            pairs.emplace_back(first, second);
            ofFirst.insert(first.matched.interface);
            ofSecond.insert(second.matched.interface);
        }
    FindTaken(pairs, firsts, seconds);
    // A leg was put at the hole that is meant. Where both have several, as flanges do, they belong together in order.
    for (Pair& pair : pairs)
        if (ofFirst.count(pair.first.interface) > 1 && ofSecond.count(pair.second.interface) > 1)
            pair.distance = 0;
    std::ranges::stable_partition(pairs, &Pair::isMade); // which have their partners in the composite
    std::vector<Match> matches;
    for (const Pair& pair : pairs) {
        const auto together =
            std::ranges::find_if(matches, [&](const Match& match) { return match.front().BelongsTo(pair); });
        if (together == matches.end())
            matches.push_back({pair});
        else if (std::ranges::none_of(*together, [&](const Pair& each) { return each.SharesInterface(pair); }))
            together->push_back(pair);
    }
    for (Match& match : matches)
        std::erase_if(match, [](const Pair& pair) { return pair.isMade; });
    std::erase_if(matches, [](const Match& match) { return match.empty(); });
    for (Match& match : matches)
        match.front().used = CountUsed(match);
    std::ranges::stable_sort(matches, {}, GetRank);
    const auto isHeld = [](const Candidate& each) { return !each.results.empty(); };
    PreferFreeAndNear(matches, std::ranges::any_of(seconds, isHeld));
    return matches;
}

JAxResult Make(KYxAssembly& assembly, const Match& match)
{
    for (const Pair& pair : match) {
        for (const Matched& each : {pair.first, pair.second})
            if (!each.interface->HasGeometry())
                return JAxResult(MSG_QV_MATCH_LOST, {each.interface->GetName(), each.instance->GetName()});
        if (const JAxResult error = assembly.NewInterfaceResult(pair.first, pair.second); error.IsError())
            return error;
    }
    return {};
}
} // namespace

JAxResult QVxMatchInterfacesReq::_Execute(ZOxSceneDoc* document)
{
    const auto assembly = TQuRefCast<KYxAssembly>(KYxComponent::Of(document->GetTQuDb()));
    if (!assembly)
        return JAxResult(MSG_QV_NO_ASSEMBLY);
    if (!m_first || !m_second)
        return JAxResult(MSG_QV_COMPONENT_GONE);
    for (const TQuRef<KYxComponentInstance>& each : {m_first, m_second})
        if (each->GetOwner() != assembly) {
            const std::wstring owner = KAxDocUtil::DocumentOf(each)->GetTitle();
            return JAxResult(MSG_QV_MATCH_BELOW, {each->GetName(), owner, owner});
        }
    std::vector<Match> matches;
    if (m_first != m_second)
        matches = FindMatches(GetCandidates(*assembly, m_first), GetCandidates(*assembly, m_second));
    if (matches.empty())
        return JAxResult(MSG_QV_NO_MATCHING_INTERFACES, {m_first->GetName(), m_second->GetName()});
    JAxResult reason;
    for (const Match& match : matches) {
        const JAxResult error = TQuTxnMgr::WrapInUnidentifiedTxn([&] { return Make(*assembly, match); });
        if (error.IsOk())
            return error;
        if (reason.IsOk())
            reason = error;
    }
    return reason;
}

void QVxMatchInterfacesReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"First", m_first);
    arguments(L"Second", m_second);
}

// --- Results ---------------------------------------------------------------------------------------------------------

JAxResult QVxInterfaceResultRequest::_Execute(ZOxSceneDoc*)
{
    // An assembly that is edited in another one may be changed by a request to that.
    const auto assembly = m_constraint ? TQuRefCast<KYxAssembly>(KYxComponent::Of(*m_constraint)) : nullptr;
    if (!assembly)
        return JAxResult(MSG_QV_OBJECT_GONE);
    const JAxResult error = Change(*assembly, m_constraint);
    return error.IsError() ? error : assembly->Update();
}

void QVxInterfaceResultRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Result", m_constraint);
}

QVxRenameResultRequest::QVxRenameResultRequest(const TQuRef<KYxAssyConstraint>& constraint, const std::wstring& name)
    : QVxInterfaceResultRequest(MSG_QV_RENAME_INTERFACE_RESULT, constraint), m_name(name)
{
}

JAxResult QVxRenameResultRequest::Change(KYxAssembly&, const TQuRef<KYxAssyConstraint>& constraint)
{
    return m_name.empty() ? JAxResult() : constraint->Rename(m_name);
}

void QVxRenameResultRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    QVxInterfaceResultRequest::ExchangeArguments(arguments);
    arguments(L"Name", m_name);
}

QVxSuppressResultRequest::QVxSuppressResultRequest(const TQuRef<KYxAssyConstraint>& constraint, bool isSuppressed)
    : QVxInterfaceResultRequest(MSG_QV_SUPPRESS_INTERFACE_RESULT, constraint), m_isSuppressed(isSuppressed)
{
}

JAxResult QVxSuppressResultRequest::Change(KYxAssembly&, const TQuRef<KYxAssyConstraint>& constraint)
{
    constraint->SetSuppressed(m_isSuppressed);
    return {};
}

void QVxSuppressResultRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    QVxInterfaceResultRequest::ExchangeArguments(arguments);
    arguments(L"Suppressed", m_isSuppressed);
}

QVxDeleteResultRequest::QVxDeleteResultRequest(const TQuRef<KYxAssyConstraint>& constraint)
    : QVxInterfaceResultRequest(MSG_QV_DELETE_INTERFACE_RESULT, constraint)
{
}

JAxResult QVxDeleteResultRequest::Change(KYxAssembly& assembly, const TQuRef<KYxAssyConstraint>& constraint)
{
    return assembly.Delete(constraint);
}
