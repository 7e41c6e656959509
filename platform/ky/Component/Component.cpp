/*
 * Keeps a component's features by their place in the history and computes those that have changed.
 * New features enter before the end marker, and each change of a feature is noted by its place in
 * m_changed. Update takes the noted places one after another, computes their features, and then
 * brings up to date what depends on the whole model. Transaction bulletins keep m_changed right
 * through undo and redo. m_features and the place that each feature remembers must agree, so both
 * are written together.
 */
#include "ky/Component/Component.h"

#include "Vy-Qoj/UserInterrupter.h"
#include "ky/Assembly/CompInterfaceQuery.h"
#include "ky/Component/DimensionSettings.h"
#include "ky/Component/MassProperties.h"
#include "ky/Component/MassTexts.h"
#include "ky/Component/ModelingSettings.h"
#include "ky/Component/NominalSizes.h"
#include "ky/Parameters/ParamUtil.h"
#include "ky/Part/BodyFeature.h"
#include "ky/Part/ClientFeature.h"
#include "ky/Part/FaceMap.h"
#include "ky/Part/Part.h"
#include "ky/Part/Suppression.h"
#include "ky/Resources.h"
#include "ky/Sketch/PlanarSketch.h"
#include "ky/Sketch3d/Sketch3d.h"
#include "ky/WorkFeature/OriginGeometry.h"
#include "ky/WorkFeature/UCS.h"
#include "tqu/DumpProfile.h"
#include "tqu/TxnMgr.h"
#include "tqu/ValueImpl.h"

#include <algorithm>
#include <ranges>

TQU_META_IMPL(KYxComponent, KYxDesignUnit)

static constexpr uint32_t kCountOfOrigin = 7; // planes, axes and the point

class KYxComponent::Interface : public QOxComponent, public TQuInterface
{
public:
    explicit Interface(KYxComponent& component)
        : TQuInterface(*component.GetSegment()->GetDatabase(), JAxGuidForQOxComponent), m_component(&component),
          m_clientFeatures(*component.GetSegment()->GetDatabase()),
          m_interfaces(*component.GetSegment()->GetDatabase()),
          m_interfaceManager(*component.GetSegment()->GetDatabase()), m_massProp(kyx::MakeMassProp(component))
    {
        // Only a part gets this one; in an assembly it stays empty.
        if (dynamic_cast<KYxPart*>(&component))
            m_part.emplace(*component.GetSegment()->GetDatabase());
    }

    TQuRef<KYxComponent> GetComponent() const override { return m_component; }

private:
    TQuRef<KYxComponent> m_component;
    KYxClientFeatureInterface m_clientFeatures;
    KYxCompInterfaceQuery m_interfaces;
    KYxCompInterfaceManager m_interfaceManager;
    std::unique_ptr<QOxMassProp> m_massProp;
    std::optional<KYxPartInterface> m_part;
};

KYxComponent::KYxComponent() = default;
KYxComponent::~KYxComponent() = default;

TQuRef<KYxComponent> KYxComponent::Of(const TQuDatabase& database)
{
    return database.MainSegment().FindFirst<KYxComponent>();
}

TQuRef<KYxComponent> KYxComponent::Of(const KYxNode& node)
{
    // The way from a node to its component leads through the owner of its fragment. A node without
    // a fragment, or in one that something else owns, gives an empty reference.
    const TQuRef<KYxFragment> fragment = node.GetFragment();
    return fragment ? TQuRefCast<KYxComponent>(fragment->GetOwner()) : nullptr;
}

void KYxComponent::Create()
{
    TQuSegment& segment = *GetSegment();
    const auto units = TQuNew<KYxUnitManager>(segment);
    SetFragment(TQuNew<KYxFragment>(segment, TQuRef<TQuIDed>(this), units));
    TQuNew<KYxModelingSettings>(segment);
    TQuNew<KYxDimensionSettings>(segment);
    m_interface = std::make_unique<Interface>(*this);
    // The origin comes last because its nodes are made in the fragment that was set above.
    CreateOrigin();
}

bool KYxComponent::IsWhole() const
{
    // The map and m_place say the same thing twice, and a file in which they differ isn't whole.
    // Entries whose feature is gone are allowed.
    const auto isInPlace = [](const auto& each) { return !each.second || each.second->m_place == each.first; };
    const TQuDatabase& database = *GetSegment()->GetDatabase();
    return KYxDesignUnit::IsWhole() && KYxModelingSettings::Of(database) && KYxDimensionSettings::Of(database) &&
           GetOriginFeatures().size() == kCountOfOrigin && std::ranges::all_of(m_features.Get(), isInPlace);
}

void KYxComponent::OnLoaded()
{
    KYxDesignUnit::OnLoaded();
    m_interface = std::make_unique<Interface>(*this);
}

void KYxComponent::CreateOrigin()
{
    // The seven get consecutive fixed ids from here on, by which GetOriginFeatures finds them
    // again. Their number has to match kCountOfOrigin, or IsWhole fails.
    uint32_t id = TQuSegment::kFirstFixedId;
    KYxFragment& fragment = *GetFragment();
    kyx::ForEachOfOrigin({}, [&]<class Feature>(const wchar_t* name, const PkGeEntity3d& geometry) {
        fragment.NewFixed<Feature>(id++)->MakeOrigin(name, geometry);
    });
    // Until the user wants to see them.
    SetHiddenKinds(KYX_ORIGIN_PLANES | KYX_ORIGIN_AXES | KYX_ORIGIN_POINT | KYX_UCS_PLANES | KYX_UCS_AXES |
                   KYX_UCS_POINTS);
}

void KYxComponent::Enter(KYxFeature& feature, const std::wstring& kind)
{
    feature.KYxNode::Rename(NewName(kind)); // what it makes has no names yet
    // The place must be set before the feature is marked, since m_changed notes places and not
    // features.
    SetPlace(MakePlace(), TQuRef<KYxFeature>(&feature));
    MarkChanged(feature);
}

// Frees the place right before the first truncated step, or gives the one after the last. With A,
// B at 1, 2 and truncated X, Y at 3, 4, Y moves to 5 and X to 4, and the result is 3. X is still
// entered at 3 as well until the caller puts its feature there, which it must do at once.
uint32_t KYxComponent::MakePlace()
{
    const auto& features = m_features.Get();
    uint32_t place = features.empty() ? 1 : features.rbegin()->first + 1;
    for (auto each = features.rbegin(); each != features.rend() && (!each->second || each->second->IsTruncated());
         ++each)
        if (each->second)
            place = each->first;
    // What stands behind the end marker moves on.
    uint32_t last = place;
    // Stops at the first gap, so that steps beyond it needn't move.
    while (m_features.contains(last))
        ++last;
    // From the back to the front, or a step would be overwritten before it has moved on.
    for (; last > place; --last)
        SetPlace(last, *m_features.Find(last - 1));
    return place;
}

void KYxComponent::SetPlace(uint32_t place, const TQuRef<KYxFeature>& feature)
{
    m_features.Set(place, feature);
    if (feature)
        feature->m_place = place;
}

void KYxComponent::SetHistory(const std::vector<TQuRef<KYxFeature>>& order)
{
    // The places in use are dealt out anew, gaps included. With A, B, C at 1, 2, 4 and the order
    // C, A, B, C gets 1, A gets 2 and B gets 4. They are collected first because SetPlace changes
    // them. The order must hold every present feature exactly once.
    std::vector<uint32_t> places;
    for (const TQuRef<KYxFeature>& feature : GetAllFeatures())
        places.push_back(feature->m_place);
    for (size_t i = 0; i < order.size(); ++i)
        if (order[i]->m_place != places[i])
            SetPlace(places[i], order[i]);
}

std::wstring KYxComponent::NewName(const std::wstring& kind)
{
    // Counting goes on from the last number given for this kind, so the number of a deleted
    // feature isn't used again. If that was 2 and a user has named something with the kind and 3,
    // the new name gets 4.
    const uint32_t* last = m_lastNumbers.Find(kind);
    uint32_t number = last ? *last : 0;
    std::wstring name;
    const auto hasIt = [&](const TQuRef<KYxNode>& node) { return node && node->GetName() == name; };
    do // users and transcripts give names too
        name = kind + std::to_wstring(++number);
    while (std::ranges::any_of(m_features.Get() | std::views::values, hasIt) ||
           std::ranges::any_of(m_followers, hasIt));
    m_lastNumbers.Set(kind, number);
    return name;
}

JAxResult KYxComponent::DeleteFeature(const TQuRef<KYxFeature>& feature)
{
    const JAxResult error = RemoveFeature(feature);
    // Update runs only after the removal has succeeded.
    return error.IsError() ? error : Update();
}

JAxResult KYxComponent::RemoveFeature(const TQuRef<KYxFeature>& feature)
{
    // All that is needed afterwards is read now, since the feature can't be asked once it is
    // deleted.
    const uint32_t place = feature->GetChronoId();
    const std::vector<TQuRef<KYxNode>> parameters = feature->GetDependencies();
    const std::vector<TQuRef<KYxBody>> bodies = feature->GetOutputBodies();
    const TQuRef<KYxClientFeature> owner = KYxClientFeature::GetOwner(*feature);
    feature->TellDependents(); // which find it gone when they are computed
    if (const auto solid = TQuRefCast<KYxBodyFeature>(feature))
        solid->TellThoseInReachWithout();
    // On an error the feature itself stays, though its dependents have already been told.
    if (const JAxResult error = feature->DeleteContents(); error.IsError())
        return error;
    TQuRefDeleteTarget(feature);
    // Only after the deletion, for until then the feature itself still uses these parameters.
    KYxParamUtil::DeleteUnused(parameters);
    if (owner)
        owner->OnElementRemoved();

    // A body goes only when none of the remaining features has it among its output; several may
    // work on the same one.
    const std::vector<TQuRef<KYxFeature>> all = GetAllFeatures();
    for (const TQuRef<KYxBody>& body : bodies)
        if (body && std::ranges::none_of(all, [&](const TQuRef<KYxFeature>& each) {
                return std::ranges::count(each->GetOutputBodies(), body) > 0;
            }))
            TQuRefDeleteTarget(body);
    // Steps before the removed one don't depend on it through the history, so only later ones
    // follow.
    for (const TQuRef<KYxFeature>& each : all)
        if (each->GetChronoId() > place && kyx::IsComputed(*each))
            each->FollowHistory();
    return {};
}

std::vector<TQuRef<KYxFeature>>
KYxComponent::GetLostWithout(std::set<TQuRef<KYxFeature>> gone,
                             const std::function<bool(const TQuRef<KYxFeature>&)>& goesToo) const
{
    // One pass in the order of the history finds chains: if B needs A and C needs B, B joins gone
    // and then C is lost too. When goesToo refuses B, B stays out of gone and C isn't lost on its
    // account. What the caller passed as gone isn't in the result.
    std::vector<TQuRef<KYxFeature>> lost;
    for (const TQuRef<KYxFeature>& each : GetAllFeatures())
        if (!gone.contains(each) && each->IsLostWithout(gone) && (!goesToo || goesToo(each))) {
            lost.push_back(each);
            gone.insert(each);
        }
    return lost;
}

std::vector<TQuRef<KYxFeature>> KYxComponent::GetChanged() const
{
    std::vector<TQuRef<KYxFeature>> features;
    // A noted place may have lost its feature since; it is passed over.
    for (const uint32_t place : m_changed)
        if (const TQuRef<KYxFeature>* feature = m_features.Find(place); feature && *feature)
            features.push_back(*feature);
    return features;
}

// After undo of an update the same steps wait for the next one.
class KYxComponent::ChangeNote : public TQuTxnBulletin
{
public:
    ChangeNote(KYxComponent& component, uint32_t place, bool isChanged)
        : TQuTxnBulletin(nullptr), m_component(&component), m_place(place), m_isChanged(isChanged)
    {
    }

    void Abort() override { Set(!m_isChanged); }
    void Undo() override { Set(!m_isChanged); }
    void Redo() override { Set(m_isChanged); }

private:
    // Writes m_changed directly and not through NoteChange, so that undo and redo add no bulletins
    // of their own.
    void Set(bool isChanged) const
    {
        if (!m_component) // its document has closed
            return;
        if (isChanged)
            m_component->m_changed.insert(m_place);
        else
            m_component->m_changed.erase(m_place);
    }

    TQuRef<KYxComponent> m_component;
    uint32_t m_place;
    bool m_isChanged;
};

void KYxComponent::NoteChange(uint32_t place, bool isChanged)
{
    // A bulletin is added only when the set really changes. If place 5 is marked already and is
    // marked again, undoing the second mark must not erase the first.
    if (isChanged ? m_changed.insert(place).second : m_changed.erase(place) > 0)
        TQuTxnMgr::AddBulletin(std::make_unique<ChangeNote>(*this, place, isChanged));
}

void KYxComponent::MarkChanged(const KYxFeature& feature)
{
    NoteChange(feature.GetChronoId(), true);
}

namespace {
JAxResult ComputeStep(KYxFeature& feature)
{
    vyx::InterruptibleOperation::SetStep(feature.GetName());
    DumpProfile::Step step(feature, feature.GetName());
    const JAxResult error = feature.Compute();
    // The result is gathered only when the step is being recorded.
    if (step.IsRecorded()) {
        step.SetError(error);
        step.SetResult(feature.GetResult());
    }
    return error;
}

// The last ones first: with these, others may be finished too. But an error is that of the first that has one.
JAxResult Finish(const std::vector<TQuRef<KYxFeature>>& computed)
{
    // Finish may be called twice on a feature: the pass from the back stops at the first failure,
    // and the one from the front then starts over to find the error to report.
    const auto isFinished = [](const TQuRef<KYxFeature>& each) {
        vyx::InterruptibleOperation::SetStep(each->GetName());
        return each->Finish().IsOk();
    };
    if (std::all_of(computed.rbegin(), computed.rend(), isFinished))
        return {};
    for (const TQuRef<KYxFeature>& each : computed)
        if (const JAxResult error = each->Finish(); error.IsError())
            return error;
    return {};
}

// A sketch in space needs nothing of what comes before it, so it follows its values behind the end marker too.
bool IsToCompute(const TQuRef<KYxFeature>& feature)
{
    return kyx::IsComputed(*feature) || (TQuRefCast<KYxSketch3d>(feature) && !kyx::IsSuppressed(*feature));
}

// One in the plane, in which the user draws there, is as it will be when the marker has passed it. That takes the steps
// before it also when only a line was drawn, since that goes with the edge at which it ends.
JAxResult ComputeVisited(const KYxComponent& component)
{
    // Only the first visited sketch counts. The change handed to ChangeStep does nothing; the call
    // is made for the computing around it.
    for (const TQuRef<KYxFeature>& each : component.GetAllFeatures())
        if (const auto sketch = TQuRefCast<KYxPlanarSketch>(each); sketch && sketch->GetVisit() != 0)
            return KYxPart::ChangeStep(sketch, [] { return JAxResult(); });
    return {};
}
} // namespace

JAxResult KYxComponent::Update()
{
    // Read now, because computing empties m_changed.
    const bool hasChanged = !m_changed.empty();
    const vyx::InterruptibleOperation operation;
    DumpProfile::Step step(*this, {}); // known by its document
    step.OmitIfEmpty();
    // A feature marks later ones, and hardly ever a sketch before it. Only in a damaged file that goes on for ever.
    const size_t most = 10 * m_features.size();
    // Runs until no mark is left, including those that steps set meanwhile. A step may thus be
    // computed more than once and then counts each time: with three entries in m_features the
    // limit is 30, and the 31st computation ends with the error.
    const auto compute = [&]() -> JAxResult {
        std::vector<TQuRef<KYxFeature>> computed;
        while (!m_changed.empty()) {
            const uint32_t place = *m_changed.begin();
            const TQuRef<KYxFeature>* feature = m_features.Find(place);
            // The mark goes before the step is computed, so that one set during the computation
            // survives and brings the step up again.
            NoteChange(place, false);
            // Marks of features that are gone or aren't to be computed are dropped here.
            if (!feature || !*feature || !IsToCompute(*feature))
                continue;
            computed.push_back(*feature);
            const JAxResult error = computed.size() > most ? JAxResult(MSG_KY_ENDLESS_HISTORY, {(*feature)->GetName()})
                                                           : ComputeStep(*computed.back());
            if (error.IsError()) {
                // The remaining marks are dropped so that the next update doesn't begin with them.
                // They go through NoteChange, so undo brings them back.
                while (!m_changed.empty())
                    NoteChange(*m_changed.begin(), false);
                const JAxResult earlier = Finish(computed); // may be the reason
                return earlier.IsError() ? earlier : error;
            }
        }
        return Finish(computed);
    };
    if (const JAxResult error = compute(); error.IsError())
        return error;
    // The texts depend on the computed model, and a changed text can mark steps again, hence the
    // second run.
    if (kyx::UpdateMassTexts(*this)) // once, or a text that is a part of the model could change it for ever
        if (const JAxResult error = compute(); error.IsError())
            return error;
    // From here on the model is finished: an error above returns before pieces and followers are
    // moved to it.
    KYxPiecePlaces::Follow(*TQu::DatabaseOf(this));
    for (const TQuRef<KYxFollower>& follower : GetFollowers()) {
        const DumpProfile::Step follow(*follower, follower->GetName());
        follower->Follow();
    }
    GetFragment()->ForgetEdited();
    kyx::TellNominalSizes(*this);
    return hasChanged ? ComputeVisited(*this) : JAxResult();
}

std::vector<TQuRef<KYxGeometry3>> KYxComponent::GetOriginFeatures() const
{
    std::vector<TQuRef<KYxGeometry3>> features;
    // An origin node that is missing or of another type is left out, which IsWhole notices by the
    // count.
    for (uint32_t i = 0; i < kCountOfOrigin; ++i)
        if (const auto feature = TQuRefCast<KYxGeometry3>(GetFragment()->GetNode(TQuSegment::kFirstFixedId + i)))
            features.push_back(feature);
    return features;
}

std::vector<TQuRef<KYxGeometry3>> KYxComponent::GetWorkFeatures() const
{
    // The origin comes first, then the rest in the order of the history, with the geometries of a
    // coordinate system at that system's place.
    std::vector<TQuRef<KYxGeometry3>> features = GetOriginFeatures();
    for (const TQuRef<KYxFeature>& feature : GetAllFeatures())
        if (const auto work = TQuRefCast<KYxGeometry3>(feature))
            features.push_back(work);
        else if (const auto system = TQuRefCast<KYxUCS>(feature))
            features.insert(features.end(), system->GetGeometries().begin(), system->GetGeometries().end());
    return features;
}

std::vector<TQuRef<KYxFeature>> KYxComponent::GetAllFeatures() const
{
    std::vector<TQuRef<KYxFeature>> features;
    // Sorted by place but without the empty entries, so an index in the result isn't a place.
    for (const auto& [place, feature] : m_features)
        if (feature)
            features.push_back(feature);
    return features;
}

TQuRef<KYxFeature> KYxComponent::GetFeature(uint32_t nodeId) const
{
    // The id is that of the node in the fragment, not its place in the history. A node that isn't
    // a feature gives an empty reference.
    return TQuRefCast<KYxFeature>(GetFragment()->GetNode(nodeId));
}

TQuRef<KYxFeature> KYxComponent::GetPrevious(const KYxFeature& feature) const
{
    const auto& features = m_features.Get();
    // Starts at the feature's own place and steps back before reading, so the feature never finds
    // itself. With A at 1, an empty entry at 2 and C at 4, C gets A; A gets an empty reference.
    for (auto each = features.lower_bound(feature.GetChronoId()); each != features.begin();)
        if ((--each)->second)
            return each->second;
    return {};
}
