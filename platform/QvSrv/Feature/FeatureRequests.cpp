/*
 * Change requests for the history of a part: patterns, groups of features, bodies taken from other
 * parts, and the end marker. The two that need other files load them in ValidateInputs and keep
 * the parts in members, so _Execute depends on that having run. Deriving records with each body
 * its file, model state and source body; updating finds the collectors by that file and leaves the
 * comparison to QVxDerivedBodies. Importing records nothing of the kind, so its bodies don't
 * follow.
 */
#include "QvSrv/Feature/FeatureRequests.h"

#include "JAxShared/Util.h"
#include "QvSrv/Document/Resources.h"
#include "QvSrv/Family/MemberRenewal.h"
#include "QvSrv/Feature/DerivedBodies.h"
#include "QvSrv/Feature/Resources.h"
#include "Vy-Qoj/Topology.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Representation.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/Resources.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ky/Browser/BrowserOrder.h"
#include "ky/Part/BaseSolidFeature.h"
#include "ky/Part/ClientFeature.h"
#include "ky/Part/DerivedPartUtil.h"
#include "ky/Part/MeshFeature.h"
#include "ky/Part/Part.h"
#include "ky/Part/Suppression.h"

IMPLEMENT_CHANGE_REQUEST(QVxPatternReq, ZOxChangeRequest, L"Pattern")
IMPLEMENT_CHANGE_REQUEST(QVxGroupFeaturesReq, ZOxChangeRequest, L"GroupFeatures")
IMPLEMENT_CHANGE_REQUEST(QVxDeleteFolderReq, ZOxChangeRequest, L"DeleteFolder")
IMPLEMENT_CHANGE_REQUEST(QVxTakeOverBodiesReq, ZOxChangeRequest, L"TakeOverBodies")
IMPLEMENT_CHANGE_REQUEST(QVxUpdateDerivedReq, ZOxChangeRequest, L"UpdateDerived")
IMPLEMENT_CHANGE_REQUEST(QVxMoveEndReq, ZOxChangeRequest, L"MoveEnd")

// --- Patterns --------------------------------------------------------------------------------------------------------

QVxPatternReq::QVxPatternReq(KYxPattern::Definition definition)
    : ZOxChangeRequest(MSG_QV_PATTERN, TQU_CHANGES_MODEL), m_definition(std::move(definition))
{
}

void QVxPatternReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Features", m_definition.features);
    // The direction is exchanged as a point, the one that it reaches from the origin, and turned
    // back into a vector afterwards.
    PkGePoint3d direction = PkGePoint3d::kOrigin + m_definition.direction;
    arguments(L"Direction", direction);
    m_definition.direction = direction.asVector();
    arguments(L"Count", m_definition.count);
    arguments(L"Distance", m_definition.distance);
}

JAxResult QVxPatternReq::_Execute(ZOxSceneDoc* document)
{
    const TQuRef<KYxPart> part = KYxPart::Of(document->GetTQuDb());
    return part ? KYxPattern::Create(part, m_definition) : JAxResult(MSG_QV_NO_PART);
}

// --- What holds features ---------------------------------------------------------------------------------------------

QVxGroupFeaturesReq::QVxGroupFeaturesReq(EGroup group, std::vector<TQuRef<KYxFeature>> features)
    : ZOxChangeRequest(MSG_QV_GROUP_FEATURES, TQU_CHANGES_MODEL), m_group(group), m_features(std::move(features))
{
}

void QVxGroupFeaturesReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Group", m_group);
    arguments(L"Features", m_features);
}

JAxResult QVxGroupFeaturesReq::_Execute(ZOxSceneDoc* document)
{
    const TQuRef<KYxComponent> component = KYxComponent::Of(document->GetTQuDb());
    // All features are checked before anything is made, so a missing one, or one of another
    // component, leaves the document as it was.
    for (const TQuRef<KYxFeature>& feature : m_features)
        if (!feature || KYxComponent::Of(*feature) != component)
            return JAxResult(MSG_QV_OBJECT_GONE);
    // An empty list passes the loop above and is stopped here, before an empty group is made.
    if (!component || m_features.empty())
        return JAxResult(MSG_QV_NOTHING_TO_GROUP);
    // A client feature is made together with its members by its own Create; the other two groups
    // are created empty and filled below.
    if (m_group == ClientFeature)
        return KYxClientFeature::Create(component, {m_features.begin(), m_features.end()});
    TQuRef<KYxBrowserCollector> group;
    if (m_group == Composite)
        group = component->NewFeature<KYxCompositeFeature>(L"Composite");
    else
        group = component->NewFeature<KYxUserBrowserFolder>(L"Folder");
    for (const TQuRef<KYxFeature>& feature : m_features)
        group->Add(feature);
    return component->Update();
}

QVxDeleteFolderReq::QVxDeleteFolderReq(const TQuRef<KYxBrowserCollector>& folder)
    : ZOxChangeRequest(MSG_QV_DELETE, TQU_CHANGES_MODEL), m_folder(folder)
{
}

void QVxDeleteFolderReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Folder", m_folder);
}

JAxResult QVxDeleteFolderReq::_Execute(ZOxSceneDoc*)
{
    if (!m_folder)
        return JAxResult(MSG_QV_OBJECT_GONE);
    KYxBrowserOrder::DeleteFolder(m_folder);
    return {};
}

// --- Bodies of other parts -------------------------------------------------------------------------------------------

QVxTakeOverBodiesReq::QVxTakeOverBodiesReq(std::wstring file, bool isDerived)
    : ZOxChangeRequest(isDerived ? MSG_QV_DERIVE_PART : MSG_QV_IMPORT_PART, TQU_CHANGES_MODEL), m_file(std::move(file)),
      m_isDerived(isDerived)
{
}

void QVxTakeOverBodiesReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments.File(L"File", m_file);
    arguments(L"Derived", m_isDerived);
}

// Loads the source and makes sure that there is something to take over. It fills m_source, without
// which _Execute gives up.
JAxResult QVxTakeOverBodiesReq::ValidateInputs(ZOxSceneDoc* document)
{
    if (!KYxPart::Of(document->GetTQuDb()))
        return JAxResult(MSG_QV_NO_PART);
    ZOxSceneDoc* source = nullptr;
    if (const JAxResult error = QVxMemberRenewal::Load(m_file, source); error.IsError())
        return error;
    // A part can't take over its own bodies: it would be source and target at once.
    if (source == document)
        return JAxResult(MSG_QV_TAKEN_OVER_BY_ITSELF, {source->GetTitle()});
    // Held in a member because _Execute still reads the source after this method has returned.
    m_keepsOpen = KAxUtil::GetDocManager()->KeepOpen(*source);
    m_source = KYxPart::Of(source->GetTQuDb());
    // Meshes count only for an import, since Derive takes none. A file with nothing but meshes can
    // thus be imported but not derived.
    const bool hasBodies = m_source && (!m_source->GetSolidModelerBodies().empty() ||
                                        (!m_isDerived && !KYxMeshFeature::FindAll(*m_source).empty()));
    return hasBodies ? JAxResult() : JAxResult(MSG_QV_NOTHING_TO_TAKE_OVER, {source->GetTitle()});
}

JAxResult QVxTakeOverBodiesReq::_Execute(ZOxSceneDoc* document)
{
    const TQuRef<KYxPart> part = KYxPart::Of(document->GetTQuDb());
    if (!part || !m_source)
        return JAxResult(MSG_QV_OBJECT_GONE);
    // The whole path is stored with derived bodies, because the update compares it with a whole
    // path again.
    return m_isDerived ? Derive(part, ZOxDocManager::GetWholePath(m_file)) : Import(part);
}

// Copies the bodies and the work geometry under one collector, and records for each where it came
// from.
JAxResult QVxTakeOverBodiesReq::Derive(const TQuRef<KYxPart>& part, const std::wstring& reference) const
{
    const auto all = part->NewFeature<KYxDerivedOccDataCollector>(L"Derived");
    const ZOxSceneDoc& source = *KAxDocUtil::DocumentOf(m_source);
    // The state that is active in the source now is the one to follow later. When none is found, 0
    // is recorded, which FindSource takes for the primary state.
    const TQuRef<ZOxModelState> state = ZOxModelState::Find(source, ZOxModelState::GetActiveName(source));
    for (const TQuRef<KYxBody>& body : m_source->GetBodies()) {
        const VYxBODY geometry = body->GetGeometry();
        // Bodies without geometry have nothing to copy.
        if (!geometry)
            continue;
        TQuRef<KYxBaseSolidFeature> feature;
        if (const JAxResult error = KYxBaseSolidFeature::Create(part, geometry, &feature); error.IsError())
            return error;
        feature->SetSource(reference);
        feature->SetSourceState(state ? state->GetRepID() : 0);
        feature->SetSourceBody(*body);
        // Done for each body feature, after its source is set.
        KAxUtil::GetDocManager()->FollowSource(*feature, *KAxDocUtil::DocumentOf(part), source);
        all->Add(feature);
    }
    // Of the work geometry only what is computed and not part of a sketch is taken.
    for (const TQuRef<KYxFeature>& feature : m_source->GetAllFeatures())
        if (const auto work = TQuRefCast<KYxGeometry3>(feature);
            work && !work->IsSketched() && kyx::IsComputed(*work)) {
            const TQuRef<KYxGeometry3> derived = KYxDerivedPartUtil::Derive(part, *work);
            all->Add(derived);
            // For work geometry the link is kept in the collector, where FollowWork asks for it
            // again; bodies carry theirs themselves.
            all->SetSourceOf(*derived, *work);
        }
    // Only posted, not returned: the bodies are taken over all the same, and the user learns that
    // the meshes are not.
    if (!KYxMeshFeature::FindAll(*m_source).empty())
        JAxResult(MSG_QV_MESHES_NOT_TAKEN, {source.GetTitle()}).PostResult();
    return part->Update();
}

// Copies geometry without setting a source, so later changes of the file don't reach it.
JAxResult QVxTakeOverBodiesReq::Import(const TQuRef<KYxPart>& part) const
{
    const auto all = part->NewFeature<KYxImportFileObjectCollector>(L"Import");
    for (const TQuRef<KYxBody>& body : m_source->GetBodies()) {
        const VYxBODY geometry = body->GetGeometry();
        if (!geometry)
            continue;
        TQuRef<KYxBaseSolidFeature> feature;
        if (const JAxResult error = KYxBaseSolidFeature::Create(part, geometry, &feature); error.IsError())
            return error;
        // A solid gets a "Base Solid" collector of its own within the import; other bodies go
        // straight into the import.
        TQuRef<KYxBrowserCollector> holder = all;
        if (vyx::is_SolidBody(geometry)) {
            holder = part->NewFeature<KYxBaseSolidCollector>(L"Base Solid");
            all->Add(holder);
        }
        holder->Add(feature);
    }
    // Meshes aren't among the bodies, so they are copied on their own, by their points and
    // corners.
    for (const TQuRef<KYxMeshFeature>& source : KYxMeshFeature::FindAll(*m_source)) {
        TQuRef<KYxMeshFeature> mesh;
        if (const JAxResult error =
                KYxMeshFeature::Create(part, source->GetMesh().GetPoints(), source->GetMesh().GetAllCorners(), &mesh);
            error.IsError())
            return error;
        all->Add(mesh);
    }
    return part->Update();
}

QVxUpdateDerivedReq::QVxUpdateDerivedReq(std::wstring file)
    : ZOxChangeRequest(MSG_QV_UPDATE_DERIVED, TQU_CHANGES_MODEL), m_file(std::move(file))
{
}

// Finds the collectors to update and loads their sources, so that a file that can't be loaded
// stops the request before anything has changed.
JAxResult QVxUpdateDerivedReq::ValidateInputs(ZOxSceneDoc* document)
{
    const TQuRef<KYxPart> part = KYxPart::Of(document->GetTQuDb());
    if (!part)
        return JAxResult(MSG_QV_NO_PART);
    // Validating again must not list the same collectors twice.
    m_derived.clear();
    for (const TQuRef<KYxFeature>& each : part->GetAllFeatures()) {
        const auto collector = TQuRefCast<KYxDerivedOccDataCollector>(each);
        const TQuRef<KYxBaseSolidFeature> feature = collector ? collector->GetDerivedFeature() : nullptr;
        // Features that aren't such collectors, and collectors without a derived body, are
        // skipped: they name no file.
        if (!feature)
            continue;
        const std::wstring& file = feature->GetSource();
        // Without a file in the request all sources are updated, otherwise only those with the
        // same whole path.
        if (!m_file.empty() && file != ZOxDocManager::GetWholePath(m_file))
            continue;
        ZOxSceneDoc* source = nullptr;
        if (const JAxResult error = QVxMemberRenewal::Load(file, source); error.IsError())
            return error;
        // One for each collector, so that the sources are still there in _Execute.
        m_keepsOpen.push_back(KAxUtil::GetDocManager()->KeepOpen(*source));
        m_derived.emplace_back(collector, KYxPart::Of(source->GetTQuDb()));
    }
    return {};
}

JAxResult QVxUpdateDerivedReq::_Execute(ZOxSceneDoc* document)
{
    for (const auto& [collector, source] : m_derived) {
        // This has to come before Follow, which goes by the document that the features refer to.
        for (const TQuRef<KYxNode>& child : collector->GetChildren())
            if (const auto feature = TQuRefCast<KYxBaseSolidFeature>(child)) // its file may be another one now
                KAxUtil::GetDocManager()->FollowSource(*feature, *document, *KAxDocUtil::DocumentOf(source));
        const JAxResult error = QVxDerivedBodies::Follow(*collector);
        // These two errors only say that some bodies or work objects had no counterpart. Any other
        // one ends the request.
        if (error.IsError() && error.GetId() != MSG_ZO_SOURCE_LACKS && error.GetId() != MSG_ZO_SOURCE_STATE_GONE)
            return error;
        if (error.IsError()) // the rest has followed
            KAxUtil::GetDocManager()->TellLostAfterStep(*document);
    }
    // One update at the end is enough for all collectors.
    return KYxPart::Of(document->GetTQuDb())->Update();
}

// --- The end marker --------------------------------------------------------------------------------------------------

QVxMoveEndReq::QVxMoveEndReq(const TQuRef<KYxFeature>& feature)
    : ZOxChangeRequest(MSG_QV_MOVE_END, TQU_CHANGES_MODEL), m_feature(feature)
{
}

void QVxMoveEndReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Feature", m_feature);
}

JAxResult QVxMoveEndReq::_Execute(ZOxSceneDoc* document)
{
    const TQuRef<KYxPart> part = KYxPart::Of(document->GetTQuDb());
    if (!part)
        return JAxResult(MSG_QV_NO_PART);
    // A feature of another part is refused, but no feature at all is allowed and handed on to
    // MoveEndTo.
    return m_feature && m_feature->GetPart() != part ? JAxResult(MSG_QV_OBJECT_GONE) : part->MoveEndTo(m_feature);
}
