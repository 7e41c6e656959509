/*
 * Works out what a step of the history does to the bodies of a part, and keeps later steps in line
 * with it. Change collects the bodies as they were before the step, lets Cut or Join alter them
 * for one work after the other, and stores the outcome as one own body and a list of others.
 * SetBodies then enters the step in the histories of those bodies and renews the dependencies of
 * later steps. The own result may still be unevaluated at that point, so Finish has to follow: it
 * reports faults and notes whether anything was cut.
 */
#include "ky/Part/BodyFeature.h"

#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Shape.h"
#include "Vy-Qoj/Structure.h"
#include "Vy-Qoj/Topology.h"
#include "ky/Part/Part.h"
#include "ky/Part/Suppression.h"
#include "ky/Resources.h"
#include "ky/Sketch/PlanarSketch.h"
#include "ky/Sketch/SketchGround.h"
#include "ky/WorkFeature/WorkReference.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxBodyFeature, KYxFeature)

KYxBodyFeature::KYxBodyFeature() = default;

std::vector<TQuRef<KYxBody>> KYxBodyFeature::GetOutputBodies() const
{
    std::vector<TQuRef<KYxBody>> bodies;
    // Free places among the others are left out, so positions here don't match those of m_others.
    // The own body comes last, even when it is null.
    std::ranges::copy_if(m_others, std::back_inserter(bodies), [](const TQuRef<KYxBody>& each) { return bool(each); });
    bodies.push_back(m_body);
    return bodies;
}

KYxBodyResult::Ptr KYxBodyFeature::GetResultOf(const KYxBody& body) const
{
    if (m_body.Get().get() == &body)
        return m_result;
    // Results belong to the others by index. The lists can differ in length for a while, as Move
    // changes the bodies without touching the results.
    for (size_t i = 0; i < std::min(m_others.size(), m_otherResults->size()); ++i)
        if (m_others[i].get() == &body)
            return m_otherResults.Get()[i];
    return nullptr;
}

// Puts back a result that is known already. Nobody is told of it, so it must be what later steps
// were computed from.
void KYxBodyFeature::Restore(const KYxBody& body, const VYxBODY& result)
{
    const auto known = std::make_shared<const KYxBodyResult>(result);
    if (m_body.Get().get() == &body) {
        m_result = known;
        return;
    }
    std::vector<KYxBodyResult::Ptr> others = m_otherResults;
    // Brought to the length of m_others first, so that the index of a body is also that of its
    // result.
    others.resize(m_others.size());
    for (size_t i = 0; i < others.size(); ++i)
        if (m_others[i].get() == &body)
            others[i] = known;
    m_otherResults = others;
}

void KYxBodyFeature::WorkOn(const TQuRef<KYxBody>& body)
{
    m_body = body;
    m_madeFor = body;
    // Appended at the end, which keeps the list in order only if no step on that body is later
    // than this one.
    body->m_modifiers.push_back(TQuRef<KYxFeature>(this));
}

// Moves the steps to the body, together with later ones that can't stay behind: those that stand
// on their faces, repeat them, or use a sketch that stands on them. The set is complete before
// anything is changed, as the tests compare with the bodies that the steps had.
void KYxBodyFeature::Move(const std::vector<TQuRef<KYxFeature>>& steps, const TQuRef<KYxBody>& body)
{
    std::map<uint32_t, TQuRef<KYxBody>> moved; // by their numbers, with the bodies that they have changed
    const auto isOfMoved = [&](const KYxWorkReference& reference) {
        return std::ranges::any_of(vyx::get_features(reference.entity), [&](uint32_t maker) {
            // The name alone isn't enough: the reference must also point to the body that the
            // moved step worked on.
            const auto found = moved.find(maker);
            return found != moved.end() && found->second == reference.node;
        });
    };
    const auto standsOnMoved = [&](KYxFeature& step) {
        bool stands = false;
        // Used only to look at the references; the callback takes them as const and changes none.
        step.ChangeReferences([&](const KYxWorkReference& reference) { stands |= isOfMoved(reference); });
        return stands;
    };
    const auto isOutlineOnMoved = [&](const TQuRef<KYxNode>& source) {
        const auto sketch = TQuRefCast<KYxPlanarSketch>(source);
        return sketch && standsOnMoved(*sketch);
    };
    const TQuRef<KYxPart> part = body->GetPart();
    const std::vector<TQuRef<KYxFeature>> history = part->GetAllFeatures();
    for (const TQuRef<KYxFeature>& each : history) {
        const auto solid = TQuRefCast<KYxBodyFeature>(each);
        // A step that makes a body stays with it, and one that is on the target body already needs
        // no move.
        if (!solid || !solid->m_body || solid->m_body == body || solid->MakesBody())
            continue;
        const auto isRepeated = [&](const auto& other) { return solid->Uses(*part->GetFeature(other.first)); };
        // Tested against what has been collected so far, so a chain is followed link by link: if 4
        // is moved and 6 stands on 4, then 8, which stands on 6, comes along too.
        if (!std::ranges::count(steps, each) && !standsOnMoved(*each) && std::ranges::none_of(moved, isRepeated) &&
            std::ranges::none_of(each->GetDependencies(), isOutlineOnMoved))
            continue;
        moved[each->GetNodeId()] = solid->m_body;
    }

    // Goes through the whole history, since steps that stay where they are may also refer to faces
    // that move.
    for (const TQuRef<KYxFeature>& each : history)
        each->ChangeReferences([&](KYxWorkReference& reference) {
            if (isOfMoved(reference))
                reference.node = body;
        });
    for (const auto& [id, before] : moved) {
        const auto solid = TQuRefCast<KYxBodyFeature>(part->GetFeature(id));
        std::vector<TQuRef<KYxBody>> others = solid->m_others;
        // The two bodies trade places, so none is listed twice: own A with others {B, C}, moved to
        // B, becomes own B with others {A, C}.
        std::ranges::replace(others, body, before);
        solid->SetBodies(body, others);
        solid->m_madeFor = body;
        part->MarkChanged(*solid);
    }
}

// A body whose maker goes is still kept if an earlier join has taken in another body that
// survives. Say step 1 makes A, step 2 makes B and step 3 joins B to A: without step 1, step 3 can
// still go on with B, so A isn't lost. When a step is given, only joins before it count, and it
// has to reach the other body.
bool KYxBodyFeature::IsLostWithout(const KYxBody& body, const std::set<TQuRef<KYxFeature>>& gone,
                                   const KYxBodyFeature* step)
{
    const bool hasLostMaker = std::ranges::any_of(gone, [&](const TQuRef<KYxFeature>& feature) {
        const auto maker = TQuRefCast<KYxBodyFeature>(feature);
        return maker && maker->MakesBody() && maker->GetOutputBody().get() == &body;
    });
    return hasLostMaker && std::ranges::none_of(body.GetModifiers(), [&](const TQuRef<KYxFeature>& each) {
               const auto joiner = TQuRefCast<KYxBodyFeature>(each);
               if (!joiner || (step && joiner->GetChronoId() >= step->GetChronoId()) || !joiner->GetResultOf(body))
                   return false;
               return std::ranges::any_of(joiner->GetOutputBodies(), [&](const TQuRef<KYxBody>& other) {
                   // Finds a body that was there before the join and has no result after it, which
                   // means that the join has used it up.
                   const KYxBodyResult::Ptr before =
                       other && !joiner->GetResultOf(*other) ? other->GetResultBefore(*joiner) : nullptr;
                   // The recursion ends because it looks only at joins before this one, so each
                   // level is earlier in the history.
                   return before && (!step || step->Reaches(*before)) && !IsLostWithout(*other, gone, joiner.get());
               });
           });
}

bool KYxBodyFeature::IsLostWithout(const std::set<TQuRef<KYxFeature>>& gone) const
{
    // One surviving body is enough to keep the step. An empty own body counts as not lost.
    return std::ranges::all_of(GetOutputBodies(),
                               [&](const TQuRef<KYxBody>& body) { return body && IsLostWithout(*body, gone, this); });
}

// Without a history the bodies could still be seen, and would be gone once the part is saved.
bool KYxBodyFeature::IsWhole() const
{
    const TQuRef<KYxComponent> component = KYxFeature::IsWhole() ? KYxComponent::Of(*this) : nullptr;
    return component && component->CountFeatures() > 0;
}

bool KYxBodyFeature::HasLostSource() const
{
    if (m_hasCutNothing)
        return true;
    // A body knows only steps that are computed, and so not what makes it behind the end of the part.
    return kyx::IsComputed(*this) && std::ranges::all_of(GetOutputBodies(), [](const TQuRef<KYxBody>& body) {
               return body && body->HasLostMaker();
           });
}

void KYxBodyFeature::FollowHistory()
{
    std::vector<TQuRef<KYxNode>> dependencies = GetDependencies(), last;
    for (const TQuRef<KYxBody>& body : GetOutputBodies())
        if (const TQuRef<KYxFeature> feature = body ? body->GetLastModifierBefore(*this) : nullptr)
            last.push_back(feature);
    // Drops a body feature that is neither the last step before this one on some output body nor
    // used by it. Dependencies of other kinds, such as sketches, stay. If step 2 no longer changes
    // the body of steps 1 and 3, then 3 exchanges 2 for 1.
    std::erase_if(dependencies, [&](const TQuRef<KYxNode>& each) {
        const auto other = TQuRefCast<KYxBodyFeature>(each);
        return other && !std::ranges::count(last, each) && !Uses(*other);
    });
    for (const TQuRef<KYxNode>& each : last)
        if (!std::ranges::count(dependencies, each))
            dependencies.push_back(each);
    SetDependencies(dependencies);
}

TQuRef<KYxBody> KYxBodyFeature::FindBodyAt(const KYxPart& part, const VYxBODY& solid, const TQuRef<KYxBody>& below)
{
    std::vector<TQuRef<KYxBody>> bodies = part.GetBodies();
    std::erase_if(bodies, [](const TQuRef<KYxBody>& each) { return !each->GetGeometry(); });
    // A single candidate is taken however far away it is, and also the first of several if there
    // is no solid to measure from.
    if (bodies.size() < 2 || !solid)
        return bodies.empty() ? nullptr : bodies.front();
    const VYxShape whole(solid), middle(PkGePosition3d(vyx::get_entity_box(solid).Center()));
    const auto measure = [&](const TQuRef<KYxBody>& body) {
        const VYxShape shape(body->GetGeometry());
        const auto distanceTo = [&](const VYxShape& other) { // rounding makes no difference
            const auto distance = shape.GetMinDistance(other);
            return std::llround((distance ? distance->value : vyx::get_largest_size()) / vyx::get_resabs());
        };
        // Compared from left to right: the distance to the solid, then whether it is the body
        // below, then the distance to the middle of the solid's box. False sorts before true, so
        // of two bodies that both touch at 0 the one below wins. Distances are whole multiples of
        // the resolution, or noise would decide before the other criteria could.
        return std::tuple(distanceTo(whole), body != below, distanceTo(middle));
    };
    return *std::ranges::min_element(bodies, {}, measure);
}

VYxBODY KYxBodyFeature::GetTarget() const
{
    return m_body ? m_body->GetGeometryBefore(*this) : VYxBODY();
}

void KYxBodyFeature::SetResult(const VYxBODY& result)
{
    m_result = result ? std::make_shared<const KYxBodyResult>(result) : nullptr;
    TellDependents();
    TellThoseInReach();
}

// --- Changing bodies -------------------------------------------------------------------------------------------------

struct KYxBodyFeature::Target
{
    TQuRef<KYxBody> body;
    // Both begin as the same pointer, so comparing them later tells whether a work has replaced
    // the result. The default of the second needs the first to be declared before it.
    KYxBodyResult::Ptr before, now = before; // null: it isn't there
    bool isChanged = false;                  // known of its own body only when the feature has finished
    bool isMet = false;                      // by what is joined
};

namespace {
bool AreInReach(std::span<const VYxBODY> tools, const KYxBodyResult& result)
{
    // Compares boxes only, to spare costly operations: a miss is certain, a hit still has to be
    // checked on the solids.
    const BBox reach = result.GetReach();
    return std::ranges::any_of(tools,
                               [&](const VYxBODY& tool) { return !vyx::AreApart(vyx::get_entity_box(tool), reach); });
}

bool HaveCommonSpace(const VYxBODY& body, std::span<const VYxBODY> tools)
{
    return std::ranges::any_of(
        tools, [&](const VYxBODY& tool) { return bool(vyx::combine(body, tool, vyx::BooleanOp::Intersect)); });
}

// They share space, or touch with faces.
bool MakeOne(const VYxBODY& body, std::span<const VYxBODY> tools)
{
    return std::ranges::any_of(tools, [&](const VYxBODY& tool) {
        // Counts lumps: a body and a tool of one lump each give one when they meet, and 1 < 2;
        // apart they remain two, and 2 < 2 fails. If they can't be united, sharing space decides.
        const VYxBODY united = vyx::combine(body, tool, vyx::BooleanOp::Unite);
        return united ? vyx::get_lumps(united).size() < vyx::get_lumps(body).size() + vyx::get_lumps(tool).size()
                      : HaveCommonSpace(body, {&tool, 1});
    });
}
} // namespace

// Its own body, those in their places, and then all others that are there.
std::vector<KYxBodyFeature::Target> KYxBodyFeature::FindTargets() const
{
    // The order matters to Change: the own body is at 0, and place i - 1 of m_others is at i.
    // Empty places are added too, or those behind them would shift.
    std::vector<Target> targets;
    const auto add = [&](const TQuRef<KYxBody>& body) {
        targets.push_back({.body = body, .before = body ? body->GetResultBefore(*this) : nullptr});
    };
    add(m_body);
    if (!m_changesAll)
        return targets;
    for (const TQuRef<KYxBody>& body : m_others)
        add(body);
    // The first body is added even when it has no result before this step, so that Join can find
    // it and follow it to what it was joined to.
    for (const TQuRef<KYxBody>& body : GetPart()->GetBodies())
        if (!std::ranges::count(targets, body, &Target::body) &&
            (body == GetFirstBody() || body->GetResultBefore(*this)))
            add(body);
    return targets;
}

JAxResult KYxBodyFeature::MakeTools(const Work& work, const VYxBODY& ground, std::vector<VYxBODY>& tools,
                                    BBox& reach) const
{
    tools = work.makeTools(ground);
    // An empty body among the tools is an error, while an empty list passes. The reach is only
    // extended, so over several works it comes to cover the tools of all of them.
    if (!std::ranges::all_of(tools, [](const VYxBODY& tool) { return bool(tool); }))
        return JAxResult(MSG_KY_NO_SUCH_SHAPE, {GetName()});
    for (const VYxBODY& tool : tools)
        reach.Extend(vyx::get_entity_box(tool));
    return {};
}

JAxResult KYxBodyFeature::Cut(std::vector<Target>& targets, const Work& work, BBox& reach) const
{
    std::vector<VYxBODY> tools;
    // After an earlier computation has moved the step to another body, the first one is tried
    // again. It becomes the own body only if the tools really share space with it; otherwise they
    // are dropped and made anew below from the own body.
    const auto home = std::ranges::find(targets, GetFirstBody(), &Target::body);
    if (home != targets.begin() && home != targets.end() && home->now) { // it was none for a while, or out of reach
        const VYxBODY ground = home->now->Get();
        if (const JAxResult error = MakeTools(work, ground, tools, reach); error.IsError())
            return error;
        if (AreInReach(tools, *home->now) && HaveCommonSpace(ground, tools))
            std::swap(targets.front(), *home);
        else
            tools.clear();
    }
    for (Target& target : targets) {
        const VYxBODY ground = target.now ? target.now->GetFor(work.operation) : VYxBODY();
        if (!ground)
            continue;
        // Made once, from the first body that is there, and then used on all the others, so every
        // body is cut by the same tools.
        if (tools.empty())
            if (const JAxResult error = MakeTools(work, ground, tools, reach); error.IsError())
                return error;
        // Only a subtraction may skip what is out of reach. An intersection also changes a body
        // that lies apart from the tools, as nothing of it is kept.
        if (work.operation == vyx::BooleanOp::Subtract && !AreInReach(tools, *target.now))
            continue;
        const auto next = std::make_shared<const KYxBodyResult>(target.now, tools, work.operation);
        // The own result is stored without being evaluated, which Finish does later. The others
        // are evaluated right here, because only those that have really changed may be recorded.
        if (&target == &targets.front()) {
            target.now = next;
            continue;
        }
        vyx::BooleanFault fault;
        // A failure stops the step only if the tools share space with that body.
        if (!next->Get(&fault) && HaveCommonSpace(target.now->Get(), tools))
            return Explain(fault);
        if (next->HasCut()) {
            target.now = next;
            target.isChanged = true;
        }
    }
    return {};
}

namespace {
// What the body, which is none any more when the history has come to the feature, was joined to.
TQuRef<KYxBody> FindWhole(const KYxBody& part, const KYxFeature& before)
{
    TQuRef<KYxBody> whole;
    // Follows joins until it comes to a body that is there. If step 4 joined C to B and step 6
    // joined B to A, the way from C before step 9 leads over B to A. It gives up when there is no
    // earlier step, or when that step leads back to the same body.
    for (const KYxBody* body = &part; !body->GetResultBefore(before); body = whole.get()) {
        const TQuRef<KYxFeature> joiner = body->GetLastModifierBefore(before);
        whole = joiner ? joiner->GetOutputBody() : nullptr;
        if (!whole || whole.get() == body)
            return {};
    }
    return whole;
}
} // namespace

// All that the tools meet become one: the body that it was made for, or else the first of them. When they meet none, it
// stays with the former. So the same values give the same bodies, whatever was tried between.
JAxResult KYxBodyFeature::Join(std::vector<Target>& targets, const Work& work, BBox& reach) const
{
    const VYxBODY ground = targets.front().now ? targets.front().now->GetFor(work.operation) : VYxBODY();
    std::vector<VYxBODY> tools;
    if (const JAxResult error = MakeTools(work, ground, tools, reach); error.IsError())
        return error;
    const auto isMet = [&](const Target& target) {
        return target.now && AreInReach(tools, *target.now) && MakeOne(target.now->Get(), tools);
    };
    const auto home = std::ranges::find(targets, GetFirstBody(), &Target::body);
    // Pointers into the targets stay valid here because nothing is added to the vector; the swap
    // below exchanges contents, not places.
    Target* keeper = home == targets.end() ? &targets.front() : &*home; // that body may be gone
    Target* first = nullptr;
    for (Target& target : targets) {
        target.isMet = &target != keeper && isMet(target);
        // The lowest node id is chosen rather than the first place, as places depend on earlier
        // computations.
        if (target.isMet && (!first || target.body->GetNodeId() < first->body->GetNodeId()))
            first = &target;
    }
    // Made for body 5 and meeting only 3 and 8, the step goes to 3 and joins 8 to it. Had the
    // tools met 5 as well, 5 would be kept and take in both.
    if (first && !isMet(*keeper))
        keeper = first;
    // Comes into play only when the tools have met no body that is there, since otherwise the
    // keeper has a result by now.
    if (!keeper->now && keeper->body) // an earlier step has joined it to another one
        if (const auto whole = std::ranges::find(targets, FindWhole(*keeper->body, *this), &Target::body);
            whole != targets.end())
            keeper = &*whole;
    Target& own = targets.front();
    // The former own body moves to the place of the keeper. The others may be gathered only after
    // this, as their pointers would mean different bodies otherwise.
    std::swap(own, *keeper);
    // With no body to keep, there is nothing that the tools could be joined to.
    if (!own.now)
        return {};
    own.now = std::make_shared<const KYxBodyResult>(own.now, tools, work.operation);
    std::vector<Target*> others;
    for (Target& other : std::span(targets).subspan(1))
        if (other.isMet)
            others.push_back(&other);
    std::ranges::sort(others, {}, [](const Target* other) { return other->body->GetNodeId(); });
    // Joined one at a time, so that a failure can name the two bodies that don't become one. An
    // interruption says nothing about them and is reported as such.
    for (Target* other : others) {
        vyx::BooleanFault fault;
        if (!own.now->Get(&fault))
            return Explain(fault);
        const auto whole =
            std::make_shared<const KYxBodyResult>(own.now, std::vector{other->now->Get()}, work.operation);
        if (!whole->Get(&fault))
            return fault == vyx::BooleanFault::Interrupted
                       ? Explain(fault)
                       : JAxResult(MSG_KY_NOT_ONE_BODY, {GetName(), own.body->GetName(), other->body->GetName()});
        own.now = whole;
        // Marked as changed but without a result: the body is recorded as one that is gone after
        // this step.
        other->now = nullptr;
        other->isChanged = true;
    }
    return {};
}

JAxResult KYxBodyFeature::Change(std::span<const Work> works)
{
    // Everything happens on these local targets, so a step that fails leaves the stored results,
    // bodies and reach as they were.
    std::vector<Target> targets = FindTargets();
    BBox reach;
    for (const Work& work : works)
        if (const JAxResult error =
                work.operation == vyx::BooleanOp::Unite ? Join(targets, work, reach) : Cut(targets, work, reach);
            error.IsError())
            return error;
    Target& own = targets.front();
    if (works.size() > 1 && own.now) { // only the last one would say what it has cut
        vyx::BooleanFault fault;
        const VYxBODY body = own.now->Get(&fault);
        if (!body)
            return Explain(fault);
        own.now = std::make_shared<const KYxBodyResult>(body);
    }

    // What wasn't changed before gets the first free place.
    std::vector<Target> others(m_others.size());
    const auto isFree = [](const Target& place) { return !place.body; };
    for (size_t i = 1; i < targets.size(); ++i) {
        if (!targets[i].isChanged)
            continue;
        // A body that had a place keeps it, because the place goes into its names below. A new one
        // becomes the own body if nothing else has changed: with own A untouched and B cut, the
        // step moves to B and keeps no trace of A. Otherwise it takes a free place, or a new one
        // at the end.
        if (i <= m_others.size())
            others[i - 1] = targets[i];
        else if (own.now == own.before && std::ranges::all_of(others, isFree))
            own = targets[i];
        else if (const auto free = std::ranges::find_if(others, isFree); free != others.end())
            *free = targets[i];
        else
            others.push_back(targets[i]);
    }
    // Only free places at the end are dropped. One in the middle stays empty, or the bodies behind
    // it would move up and get other names.
    while (!others.empty() && isFree(others.back()))
        others.pop_back();

    std::vector<TQuRef<KYxBody>> bodies;
    std::vector<KYxBodyResult::Ptr> results;
    for (const Target& other : others) {
        bodies.push_back(other.body);
        const VYxBODY body = other.now ? other.now->Get() : VYxBODY();
        // The body is in the list already, so the numbers begin with 1. Each place passes another
        // number, which tells apart what one step leaves in several bodies.
        results.push_back(
            body ? std::make_shared<const KYxBodyResult>(vyx::name_apart(body, GetNodeId(), uint32_t(bodies.size())))
                 : nullptr);
    }
    m_result = own.now;
    m_otherResults = results;
    SetBodies(own.body, bodies);
    m_reachFrom = reach.Min();
    m_reachTo = reach.Max();
    // Comes after the results and bodies are stored, as the new results decide which later steps
    // are in reach.
    TellDependents();
    TellThoseInReach();
    return {};
}

// What comes later goes on with what the new ones leave, and no longer with what the others left.
void KYxBodyFeature::SetBodies(const TQuRef<KYxBody>& own, const std::vector<TQuRef<KYxBody>>& others)
{
    if (own == m_body && others == m_others.Get())
        return;
    const TQuRef<KYxFeature> self(this);
    const std::vector<TQuRef<KYxBody>> before = GetOutputBodies();
    // A step that none of its bodies lists, such as one behind the end of the part, isn't entered
    // in the new ones either.
    const bool isSeen = std::ranges::any_of(
        before, [&](const TQuRef<KYxBody>& body) { return body && std::ranges::count(body->GetModifiers(), self); });
    // Told before anything changes, as renewed dependencies may cut off steps that have relied on
    // the former bodies.
    TellDependents();
    for (const TQuRef<KYxBody>& body : before)
        if (body && body != own && !std::ranges::count(others, body))
            TellThoseInReachWithout(*body);
    m_body = own;
    m_others = others;
    const std::vector<TQuRef<KYxBody>> after = GetOutputBodies();
    for (const TQuRef<KYxBody>& body : before)
        if (body && !std::ranges::count(after, body))
            body->m_modifiers.Remove(self);
    for (const TQuRef<KYxBody>& body : after)
        if (isSeen && !std::ranges::count(before, body)) {
            const std::vector<TQuRef<KYxFeature>>& modifiers = body->GetModifiers();
            // Inserted before the first later step, or at the end: among chrono ids 2, 5 and 9, a
            // step with 7 goes to index 2. GetLastModifierBefore relies on this order.
            const auto later = std::ranges::find_if(
                modifiers, [&](const TQuRef<KYxFeature>& each) { return each && each->GetChronoId() > GetChronoId(); });
            body->m_modifiers.Insert(size_t(later - modifiers.begin()), self);
        }
    for (const TQuRef<KYxFeature>& each : GetPart()->GetAllFeatures())
        if (each->GetChronoId() >= GetChronoId() && kyx::IsComputed(*each))
            each->FollowHistory();
}

bool KYxBodyFeature::Reaches(const KYxBodyResult& body) const
{
    // Judged by boxes, so it may say yes to a body that the step doesn't really meet; the step is
    // then computed once more without need.
    return m_changesAll && !vyx::AreApart(body.GetReach(), GetReach());
}

// Others that change all bodies may meet one of these now, and what was drawn at their walls goes along.
void KYxBodyFeature::TellThoseInReach() const
{
    const TQuRef<KYxPart> part = GetPart();
    for (const TQuRef<KYxFeature>& each : part->GetAllFeatures()) {
        if (each->GetChronoId() <= GetChronoId() || !kyx::IsComputed(*each))
            continue;
        if (const auto sketch = TQuRefCast<KYxPlanarSketch>(each); sketch && KYxSketchBorders::AreOfWalls(*sketch))
            part->MarkChanged(*sketch);
        const auto later = TQuRefCast<KYxBodyFeature>(each);
        if (!later || !later->m_changesAll)
            continue;
        const std::vector<TQuRef<KYxBody>> known = later->GetOutputBodies();
        // Bodies that the later step has among its own are passed over: it follows their history
        // by its dependencies. What remains are bodies that it hasn't changed so far but may meet
        // now.
        if (std::ranges::any_of(GetOutputBodies(), [&](const TQuRef<KYxBody>& body) {
                const KYxBodyResult::Ptr result = body ? GetResultOf(*body) : nullptr;
                return result && !std::ranges::count(known, body) && later->Reaches(*result);
            }))
            part->MarkChanged(*later);
    }
}

void KYxBodyFeature::TellThoseInReachWithout(const KYxBody& body) const
{
    // Without this step the body is as the one before has left it, so that one tells the later
    // steps. If none comes before, there is nothing to tell.
    if (const auto last = TQuRefCast<KYxBodyFeature>(body.GetLastModifierBefore(*this)))
        last->TellThoseInReach();
}

void KYxBodyFeature::TellThoseInReachWithout() const
{
    for (const TQuRef<KYxBody>& body : GetOutputBodies())
        if (body)
            TellThoseInReachWithout(*body);
}

JAxResult KYxBodyFeature::Finish()
{
    if (!m_result.Get() || !m_body.Get()) // as damaged files have them
        return {};
    vyx::BooleanFault fault;
    // A result that lies within another one isn't evaluated here, so this step doesn't report its
    // faults.
    if (!m_result.Get()->IsWithinOther() && !m_result.Get()->Get(&fault))
        return Explain(fault);
    // The same pointer means that Cut has passed over the body because the tools were out of its
    // reach.
    const bool isUntouched = m_result.Get() == m_body->GetResultBefore(*this);
    // One changed body among the others is enough to have cut something. HasLostSource reads this
    // flag, so it is current only after Finish.
    m_hasCutNothing = m_others.empty() && (isUntouched || m_result.Get()->HasCutNothing());
    return {};
}

JAxResult KYxBodyFeature::Explain(vyx::BooleanFault fault) const
{
    return JAxResult(fault == vyx::BooleanFault::Interrupted   ? MSG_KY_INTERRUPTED
                     : fault == vyx::BooleanFault::NothingLeft ? MSG_KY_NOTHING_LEFT
                                                               : MSG_KY_NOT_SOLID,
                     {GetName()});
}
