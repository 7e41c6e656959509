/*
 * Keeps the features of a part by chrono id and its bodies by node id. Entering a feature names
 * it, files it in the history and marks it as changed; Update then computes the marked ones until
 * no mark is left. Rolling back only rewrites the lists of modifiers of the bodies, and
 * GetStopNode reads the place where the part stands back from these lists.
 */
#include "ky/Part.h"

#include "Vy-Qoj/Geometry.h"
#include "ky/Body.h"
#include "ky/OriginGeometry.h"
#include "ky/UCS.h"
#include "tqu/ValueImpl.h"

#include <algorithm>
#include <map>

TQU_META_IMPL(KYxPart, KYxComponent)

KYxPart::KYxPart() = default;

TQuRef<KYxPart> KYxPart::Create(TQuDatabase& database)
{
    const auto part = TQuNew<KYxPart>(database.MainSegment());
    part->KYxComponent::Create();
    part->CreateOrigin();
    return part;
}

void KYxPart::CreateOrigin()
{
    // The ids count up from the first fixed one, and GetOriginFeatures looks the origin up by the
    // same ids.
    uint32_t id = TQuSegment::kFirstFixedId;
    KYxFragment& fragment = *GetFragment();
    kyx::ForEachOfOrigin({}, [&]<class Feature>(const wchar_t* name, const PkGeEntity3d& geometry) {
        fragment.NewFixed<Feature>(id++)->MakeOrigin(name, geometry);
    });
    // Until the user wants to see them.
    SetHiddenKinds(KYX_ORIGIN_PLANES | KYX_ORIGIN_AXES | KYX_ORIGIN_POINT | KYX_UCS_PLANES | KYX_UCS_AXES |
                   KYX_UCS_POINTS);
}

void KYxPart::Enter(KYxFeature& feature, const std::wstring& kind)
{
    // The chrono id is the key of the history and of the marks, so it must be settled before a
    // feature is entered.
    feature.SetName(NewName(kind));
    m_features.Set(feature.GetChronoId(), TQuRef<KYxFeature>(&feature));
    MarkChanged(feature);
}

TQuRef<KYxBody> KYxPart::NewBody()
{
    const TQuRef<KYxBody> body = GetFragment()->New<KYxBody>();
    body->SetName(NewName(L"Solid"));
    m_bodies.Set(body->GetNodeId(), body);
    return body;
}

std::wstring KYxPart::NewName(const std::wstring& kind)
{
    const uint32_t* last = m_lastNumbers.Find(kind);
    // Counts on from the last number given for this kind, without a look at the names in use:
    // after Solid1 and Solid2 comes Solid3, even if Solid2 is gone.
    const uint32_t number = last ? *last + 1 : 1;
    m_lastNumbers.Set(kind, number);
    return kind + std::to_wstring(number);
}

void KYxPart::MarkChanged(const KYxFeature& feature)
{
    m_changed.insert(feature.GetChronoId());
}

JAxResult KYxPart::Update()
{
    // A feature marks only later ones, so none is computed twice.
    while (!m_changed.empty()) {
        const TQuRef<KYxFeature>* feature = m_features.Find(*m_changed.begin());
        // The mark goes before Compute runs, so that marks set during it stay for later rounds.
        m_changed.erase(m_changed.begin());
        if (!feature || !*feature)
            continue;
        if (const JAxResult error = (*feature)->Compute(); error.IsError()) {
            m_changed.clear();
            return error;
        }
    }
    return {};
}

void KYxPart::OnLoaded()
{
    KYxComponent::OnLoaded();
    // Must come before the loop, which computes just those features that still have no result.
    m_savedResults.Restore();
    for (const TQuRef<KYxFeature>& feature : GetAllFeatures())
        if (!feature->GetResult())
            feature->Compute(); // it could be computed when the file was written
    // Marks set while loading are dropped, or the next Update would compute these features again.
    m_changed.clear();
    if (GetOriginFeatures().empty()) // the file is older
        CreateOrigin();
}

std::vector<TQuRef<KYxGeometry3>> KYxPart::GetOriginFeatures() const
{
    constexpr uint32_t kCount = 7;
    std::vector<TQuRef<KYxGeometry3>> features;
    for (uint32_t i = 0; i < kCount; ++i)
        if (const auto feature = TQuRefCast<KYxGeometry3>(GetFragment()->GetNode(TQuSegment::kFirstFixedId + i)))
            features.push_back(feature);
    return features;
}

std::vector<TQuRef<KYxGeometry3>> KYxPart::GetWorkFeatures() const
{
    std::vector<TQuRef<KYxGeometry3>> features = GetOriginFeatures();
    for (const TQuRef<KYxFeature>& feature : GetAllFeatures())
        if (const auto work = TQuRefCast<KYxGeometry3>(feature))
            features.push_back(work);
        else if (const auto system = TQuRefCast<KYxUCS>(feature))
            features.insert(features.end(), system->GetGeometries().begin(), system->GetGeometries().end());
    return features;
}

std::vector<TQuRef<KYxFeature>> KYxPart::GetAllFeatures() const
{
    std::vector<TQuRef<KYxFeature>> features;
    for (const auto& [place, feature] : m_features)
        if (feature)
            features.push_back(feature);
    return features;
}

TQuRef<KYxFeature> KYxPart::GetFeature(uint32_t place) const
{
    const TQuRef<KYxFeature>* feature = m_features.Find(place);
    return feature ? *feature : nullptr;
}

TQuRef<KYxFeature> KYxPart::GetPrevious(const KYxFeature& feature) const
{
    const auto& features = m_features.Get();
    // Steps back before it reads, so the feature itself is not returned, and passes over empty
    // places. With 3, 5 (empty) and 8, the one before 8 is 3.
    for (auto each = features.lower_bound(feature.GetChronoId()); each != features.begin();)
        if ((--each)->second)
            return each->second;
    return {};
}

void KYxPart::RollBackTo(const TQuRef<KYxFeature>& stop)
{
    // For each body, the features before the stop that put it out, in the order of the history.
    // The stop itself is left out: of 1, 2 and 3 with a stop at 2, just 1 remains.
    std::map<TQuRef<KYxBody>, std::vector<TQuRef<KYxFeature>>> modifiers;
    for (const TQuRef<KYxFeature>& feature : GetAllFeatures())
        if (!stop || feature->GetChronoId() < stop->GetChronoId())
            for (const TQuRef<KYxBody>& body : feature->GetOutputBodies())
                modifiers[body].push_back(feature);
    // A body that nothing puts out before the stop gets an empty list from operator[]. Lists that
    // are equal already are not assigned, so unaffected bodies stay untouched.
    for (const TQuRef<KYxBody>& body : GetBodies())
        if (body->m_modifiers.Get() != modifiers[body])
            body->m_modifiers = modifiers[body];
}

TQuRef<KYxFeature> KYxPart::GetStopNode() const
{
    // The first feature that a body of its own doesn't list as a modifier is where the part was
    // rolled back to. Features without bodies leave no such trace and are passed over.
    for (const TQuRef<KYxFeature>& feature : GetAllFeatures())
        for (const TQuRef<KYxBody>& body : feature->GetOutputBodies())
            if (body && std::ranges::find(body->GetModifiers(), feature) == body->GetModifiers().end())
                return feature;
    return {};
}

std::vector<TQuRef<KYxBody>> KYxPart::GetBodies() const
{
    std::vector<TQuRef<KYxBody>> bodies;
    for (const auto& [id, body] : m_bodies)
        if (body)
            bodies.push_back(body);
    return bodies;
}

std::vector<VYxBODY> KYxPart::GetSolidModelerBodies() const
{
    // Bodies without geometry are left out, so places in this list need not match those in
    // GetBodies.
    std::vector<VYxBODY> bodies;
    for (const TQuRef<KYxBody>& body : GetBodies())
        if (VYxBODY geometry = body->GetGeometry())
            bodies.push_back(std::move(geometry));
    return bodies;
}

BBox KYxPart::GetBoundingBox() const
{
    BBox box;
    for (const VYxBODY& body : GetSolidModelerBodies())
        box.Extend(vyx::get_entity_box(body));
    return box;
}
