/*
 * Brings what a part has taken over into line with the part it came from. The source is found
 * through the first derived body, in the model state recorded with it, and then each child of the
 * collector is compared with its counterpart and changed where needed. Names of what has no
 * counterpart are collected on the way and reported together at the end, so one lost body doesn't
 * stop the others. The follower at the end does this for all such collectors of a document.
 */
#include "QvSrv/Feature/DerivedBodies.h"

#include "QvSrv/Feature/Resources.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Representation.h"
#include "ZOSrv/Resources.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/SourceFollower.h"
#include "ZOSrv/Util.h"
#include "ky/Browser/BrowserCollector.h"
#include "ky/Part/BaseSolidFeature.h"
#include "ky/Part/DerivedPartUtil.h"
#include "ky/Part/Part.h"

namespace {
// Compares the numbers of vertices and faces, the volume, and the vertices one by one in their
// order. The counts come first, so that volumes are worked out only when those agree.
bool AreAlike(const VYxBODY& body, const VYxBODY& other)
{
    const std::vector<VYxVERTEX> vertices = vyx::get_all_vertices(body), others = vyx::get_all_vertices(other);
    // The tolerance is relative above 1 and absolute below: a volume of 1000000 may differ by
    // 0.001, one of 0.5 by 0.000000001.
    const auto isSame = [](double a, double b) { return std::abs(a - b) <= 1e-9 * std::max(1.0, std::abs(a)); };
    return vertices.size() == others.size() && vyx::get_all_faces(body).size() == vyx::get_all_faces(other).size() &&
           isSame(vyx::get_mass_properties(body).volume, vyx::get_mass_properties(other).volume) &&
           std::ranges::equal(vertices, others, [](const VYxVERTEX& a, const VYxVERTEX& b) {
               return vyx::get_position(a).isEqualTo(vyx::get_position(b));
           });
}

// The other part in the state in which it was taken over; empty when that state is gone.
JAxResult FindSource(const KYxSourceLink& link, ZOxSceneDoc& original, TQuRef<KYxPart>& source)
{
    const uint32_t id = link.GetSourceState();
    const TQuRef<ZOxModelState> state = ZOxModelState::Find(original, id);
    // No error here: the source stays empty, by which Follow knows that the state is gone. The id
    // 0 stands for the primary state, which is looked up by its name instead.
    if (!state && id)
        return {};
    const std::wstring name = state ? state->GetName() : ZOxModelState::GetPrimaryName(original);
    ZOxSceneDoc* shown = nullptr;
    const JAxResult result = KAxUtil::GetDocManager()->FindInModelState(original, name, shown);
    source = shown ? TQuRefCast<KYxPart>(KYxComponent::Of(shown->GetTQuDb())) : nullptr;
    return result.IsOk() ? result : JAxResult(MSG_ZO_MODEL_STATE_LOST, {original.GetTitle(), name, result.GetString()});
}

void AddName(std::wstring& names, const std::wstring& name)
{
    names += (names.empty() ? L"" : L", ") + name;
}

// The bodies of the other part that aren't taken over.
std::vector<TQuRef<KYxBody>> FindOthers(const KYxDerivedOccDataCollector& derived, const KYxPart& source)
{
    // A copy, as the bodies that have a feature here are struck from it.
    std::vector<TQuRef<KYxBody>> others = source.GetBodies();
    for (const TQuRef<KYxNode>& child : derived.GetChildren())
        if (const auto feature = TQuRefCast<KYxBaseSolidFeature>(child))
            std::erase(others, feature->FindSourceBody(*source.GetFragment()));
    // The callers look for the faces of these bodies, so each must have geometry.
    std::erase_if(others, [](const TQuRef<KYxBody>& body) { return !body->GetGeometry(); });
    return others;
}

// Whether the body is still there. Pieces that aren't in it any more are named.
bool FollowBody(KYxBaseSolidFeature& feature, const KYxDerivedOccDataCollector& derived, const TQuRef<KYxPart>& source,
                JAxResult& error, std::wstring& pieces)
{
    const TQuRef<KYxBody> body = source ? feature.FindSourceBody(*source->GetFragment()) : nullptr;
    const VYxBODY geometry = body ? body->GetGeometry() : VYxBODY();
    // A body that hasn't changed is left alone. Without a source, a body or its geometry the
    // answer is false, and Follow counts the body as lost.
    if (!geometry || AreAlike(feature.GetGeometry(), geometry))
        return bool(geometry);
    // This has to be done before the geometry is set, as it asks which untaken bodies have faces
    // in the old one. Those whose faces are missing from the new one are the pieces: when a body
    // is split and only one half is followed, the other half is named.
    std::vector<TQuRef<KYxBody>> gone = FindOthers(derived, *source);
    std::erase_if(gone, [&](const auto& each) { return !feature.HasFacesOf(each->GetGeometry()); });
    error = feature.SetGeometry(geometry);
    for (const TQuRef<KYxBody>& each : gone)
        if (!feature.HasFacesOf(each->GetGeometry()))
            AddName(pieces, each->GetName());
    return true;
}

// The same for a plane, an axis or a point.
bool FollowWork(const KYxDerivedOccDataCollector& derived, KYxGeometry3& work, const TQuRef<KYxPart>& source)
{
    const TQuRef<KYxGeometry3> followed = source ? derived.FindSourceOf(work, *source) : nullptr;
    if (!followed)
        return false;
    KYxDerivedPartUtil::Follow(work, *followed);
    return true;
}
} // namespace

JAxResult QVxDerivedBodies::Follow(KYxDerivedOccDataCollector& derived, JAxResult* pieces)
{
    // The first derived body speaks for the whole collector: its document and state are used for
    // all children.
    const TQuRef<KYxBaseSolidFeature> first = derived.GetDerivedFeature();
    ZOxSceneDoc* const original = first ? KAxDocUtil::DocumentOf(first->GetSourceUnit()) : nullptr;
    if (!original)
        return {}; // the file is missing, which Recover lists
    TQuRef<KYxPart> source;
    if (const JAxResult error = FindSource(*first, *original, source); error.IsError())
        return error;
    JAxResult error;
    std::wstring lost, gone;
    for (const TQuRef<KYxNode>& child : derived.GetChildren()) {
        const auto feature = TQuRefCast<KYxBaseSolidFeature>(child);
        const auto work = TQuRefCast<KYxGeometry3>(child);
        // A child that is neither a body nor work geometry is passed over. When the source is
        // empty, each body and each work object fails here and is named.
        if (feature ? FollowBody(*feature, derived, source, error, gone) : !work || FollowWork(derived, *work, source))
            continue;
        // The name of the body is preferred; that of the child is used when it has none.
        const TQuRef<KYxBody> body = feature ? feature->GetOutputBody() : nullptr;
        AddName(lost, body ? body->GetName() : child->GetName());
    }
    const std::wstring title = KAxDocUtil::DocumentOf(&derived)->GetTitle();
    // Told apart from the result, so the caller hears of the pieces even when an error is
    // returned.
    if (pieces && !gone.empty())
        *pieces = JAxResult(MSG_QV_PIECES_NOT_TAKEN, {title, original->GetTitle(), gone});
    if (error.IsError() || lost.empty())
        return error;
    // The two messages have ids of their own, by which QVxUpdateDerivedReq knows that the rest has
    // followed.
    return JAxResult(source ? MSG_ZO_SOURCE_LACKS : MSG_ZO_SOURCE_STATE_GONE, {title, original->GetTitle(), lost});
}

// Being static, it registers itself when the program starts. It goes on after an error, so that
// each collector gets its turn, and returns the first one; pieces are reported only when there was
// no error.
static const ZOxSourceFollower s_derivedBodies(ZOxSourceFollower::TakesValues, [](ZOxSceneDoc& document) {
    JAxResult first, pieces;
    if (const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(document.GetTQuDb())))
        for (const TQuRef<KYxFeature>& feature : part->GetAllFeatures())
            if (const auto derived = TQuRefCast<KYxDerivedOccDataCollector>(feature))
                if (JAxResult error = QVxDerivedBodies::Follow(*derived, &pieces); error.IsError() && first.IsOk())
                    first = std::move(error);
    return first.IsError() ? first : pieces;
});
