/*
 * Stacks change requests on the scene document as previews: the model position at the bottom, then
 * one or two that the command needs first, then the preview itself. PrepareModel lays the bottom
 * and notes which faces are coloured; Generate puts the rest on top and replaces just the
 * uppermost where it can. Undoing goes from the top down, and the flags tell whether the uppermost
 * transaction is still open. When another change comes in between, the previewer calls TakeBack
 * and MakeAgain, which clear the stack and build it again from the remembered position.
 */
#include "Command/Input/Panel/PreviewRequest.h"

#include "Command/Input/Panel/Resources.h"
#include "Command/Parameters/PreviewParameterMarker.h"
#include "JAx/Util.h"
#include "QvSrv/Document/RollbackReq.h"
#include "QvVoObjects/Part/BodyNode.h"
#include "QvVoObjects/Part/FaceColorAttr.h"
#include "Vy-Qoj/Topology.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/Part.h"

#include <iostream>

// While one exists, the interactor's own graphics are out of the scene, which is about to change.
class WAxPreviewRequest::DetachedArtifacts
{
public:
    // Works by scope: the destructor also runs on early returns, so a failed preview gets the
    // graphics back too. It must be made before the first transaction is touched.
    explicit DetachedArtifacts(WAxIPreviewRequestSupport& owner) : m_owner(owner)
    {
        m_owner.InvalidateGraphicsUIArtifacts();
        m_owner.DetachGraphicsUIArtifacts();
    }
    DetachedArtifacts(const DetachedArtifacts&) = delete;
    DetachedArtifacts& operator=(const DetachedArtifacts&) = delete;
    ~DetachedArtifacts()
    {
        m_owner.ReattachGraphicsUIArtifacts();
        m_owner.UpdateGlyphs();
        m_owner.UpdateViews();
    }

private:
    WAxIPreviewRequestSupport& m_owner;
};

WAxPreviewRequest::~WAxPreviewRequest()
{
    Reset();
}

SmartPtr<ZOxChangeRequest> WAxPreviewRequest::GetRequest(PreviewType type) const
{
    switch (type) {
    case ModelPosition:
        return m_modelPosition;
    case PrePreview:
        return m_prePreview;
    case Preview:
        return m_preview;
    case SecondPrePreview:
        return m_secondPrePreview;
    case Final:
        break;
    }
    return nullptr;
}

// --- The preview ----------------------------------------------------------------------------------------------------

bool WAxPreviewRequest::Generate()
{
    if (!m_owner.SceneDoc())
        return m_hasError;
    const DetachedArtifacts detached(m_owner);
    RemoveResult();
    // After a good preview only the uppermost request is made anew, so a value that changes ten
    // times runs the base once. After an error the base is kept in direct mode alone; otherwise it
    // is built again. A suspended preview still counts as shown and keeps its base.
    const bool keepsBase = m_prePreview && (m_hasError ? m_isDirect : m_isShown);
    if (!keepsBase && !GenerateBase())
        return m_hasError;

    m_isSuspended = false;
    m_preview = m_owner.DoCreateRequest(Preview);
    if (!m_preview) {
        std::cerr << "Failed to create preview request\n";
        AbortRequests();
        return m_hasError;
    }
    // True means failure, for this flag and for the result of Generate. A failed preview counts as
    // shown, but it stays stale until one succeeds.
    m_hasError = PreviewRequest(*m_preview).IsError();
    m_isShown = true;
    if (!m_hasError)
        m_isStale = false;
    return m_hasError;
}

bool WAxPreviewRequest::GenerateBase()
{
    AbortRequests(); // a failed try has left its own
    m_prePreview = m_owner.DoCreateRequest(PrePreview);
    if (!m_prePreview) {
        std::cerr << "Failed to create pre-preview request\n";
        return false;
    }
    JAxResult result = PreviewRequest(*m_prePreview);
    if (result.IsOk())
        m_secondPrePreview = m_owner.DoCreateRequest(SecondPrePreview);
    // The second request is optional. When the owner makes none, the result of the first one
    // decides.
    if (m_secondPrePreview)
        result = PreviewRequest(*m_secondPrePreview);
    if (result.IsOk())
        return true;
    AbortRequests();
    // Has to follow AbortRequests, which clears the flag.
    m_hasError = true;
    return false;
}

JAxResult WAxPreviewRequest::PreviewRequest(ZOxChangeRequest& request)
{
    const JAxScopedPrompterDisabler withoutQuestions;
    const QVxPreviewParameterMarker marker;
    return m_owner.SceneDoc()->PreviewChangeRequest(request, m_previewer);
}

void WAxPreviewRequest::RemoveResult()
{
    // Suspend has already ended the transaction, so there is nothing left to remove. The request
    // itself stays in m_preview either way, where GetRequest still finds it.
    if (!m_preview || m_isSuspended)
        return;
    // The owner is told while the result is still in the model, and not at all about a preview
    // that failed.
    if (!m_hasError)
        m_owner.PreRemovePreviewResult();
    m_preview->AbortTxn();
}

// The last one first: it lies in the transactions of the others.
void WAxPreviewRequest::AbortRequests()
{
    // Remove and TakeBack come here after RemoveResult, so AbortTxn gets a second call on the same
    // preview and must bear it. The model position isn't touched.
    for (SmartPtr<ZOxChangeRequest>* request : {&m_preview, &m_secondPrePreview, &m_prePreview}) {
        if (*request)
            (*request)->AbortTxn();
        request->reset();
    }
    m_isShown = m_hasError = m_isSuspended = false;
}

void WAxPreviewRequest::Remove()
{
    // Cleared even when there is nothing to remove, or MakeAgain would bring back a preview that
    // was removed after TakeBack.
    m_wasShown = false;
    if (!m_preview && !m_prePreview)
        return;
    const DetachedArtifacts detached(m_owner);
    RemoveResult();
    AbortRequests();
    m_isStale = true;
}

void WAxPreviewRequest::Suspend()
{
    if (!m_isShown || !m_preview)
        return;
    const DetachedArtifacts detached(m_owner);
    RemoveResult();
    m_isSuspended = true;
}

void WAxPreviewRequest::TakeBack()
{
    const DetachedArtifacts detached(m_owner);
    // Must be worked out before AbortRequests clears both flags. The position in m_position is
    // kept for MakeAgain.
    m_wasShown = m_isShown && !m_isSuspended;
    RemoveResult();
    AbortRequests();
    if (m_modelPosition)
        m_modelPosition->AbortTxn();
    m_isStale = true;
}

void WAxPreviewRequest::MakeAgain()
{
    // PrepareModel begins with Reset, which clears m_wasShown and m_position. So the flag is taken
    // out first, and the position is passed as a copy: a reference to the member would be empty by
    // the time it is used.
    const bool wasShown = std::exchange(m_wasShown, false);
    if (m_position)
        PrepareModel(TQuRef<TQuIDed>(m_position));
    if (wasShown)
        m_owner.UpdatePreview();
}

// --- The model below it ---------------------------------------------------------------------------------------------

JAxResult WAxPreviewRequest::PrepareModel(const TQuRef<TQuIDed>& modelPosition)
{
    Reset();
    ZOxSceneDoc* document = m_owner.SceneDoc();
    if (!document)
        return JAxResult(MSG_PREVIEW_NO_DOCUMENT);

    const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(document->GetTQuDb()));
    // Brings the part up to date before it is rolled back. When that fails, no position is set and
    // nothing has been recorded.
    if (!m_isDirect && part && modelPosition && part->NeedRecomputeForRollback())
        if (const JAxResult error = part->Update(); error.IsError())
            return error;
    // Has to happen before the rollback, while the faces are still those that carry the colours.
    RecordColoredFaces();
    if (!modelPosition)
        return JAxResult::Ok();

    // What isn't a feature stands where the history ends at present.
    m_modelPosition = MakeCounted<RollbackReq>(TQuRefCast<KYxFeature>(modelPosition));
    // Only this way is the position remembered, so MakeAgain does nothing to the model in direct
    // mode, where the document processes the request without the previewer.
    if (!m_isDirect) {
        m_position = modelPosition;
        return PreviewRequest(*m_modelPosition);
    }
    const JAxScopedPrompterDisabler withoutQuestions;
    return document->ProcessChangeRequest(*m_modelPosition);
}

void WAxPreviewRequest::Reset()
{
    m_coloredFaces.clear();
    m_position = {};
    m_wasShown = false;
    AbortRequests();
    // Comes after AbortRequests, because the other transactions lie in this one.
    if (m_modelPosition)
        m_modelPosition->AbortTxn();
    m_modelPosition.reset();
}

// --- Colours of faces -----------------------------------------------------------------------------------------------

namespace {
std::vector<SmartPtr<QIxFaceColorAttr>> GetFaceColors(const TQuRef<VOxSceneNode>& node)
{
    std::vector<SmartPtr<QIxFaceColorAttr>> colors;
    if (const SmartPtr<VOxAttributeStack> attributes = node ? node->GetAttributeStack() : nullptr)
        for (const SmartPtr<VOxAttribute>& attribute : attributes->GetAttributes())
            if (const auto color = DynamicCast<QIxFaceColorAttr>(attribute))
                colors.push_back(color);
    return colors;
}

TQuRef<KYxBody> GetBodyOf(const TQuRef<VOxSceneNode>& node)
{
    const auto bodyNode = TQuRefCast<QIxBodyNode>(node);
    return bodyNode ? bodyNode->GetBody() : TQuRef<KYxBody>();
}

// What has become of the face. Features may have split it.
void AddPresentFaces(const VYxENTITY& before, const VYxBODY& body, std::vector<VYxFACE>& faces)
{
    // Each present face is traced back by its id to an entity of the old body. If a face was split
    // in two, both parts lead to the same old face and both are added. Comparing the features
    // first spares the search for faces that can't match.
    const VYxBODY old = vyx::find_owning_entity(before);
    const uint32_t feature = vyx::get_feature(VYxFACE(before));
    for (const VYxFACE& face : vyx::get_all_faces(body))
        if (vyx::get_feature(face) == feature && vyx::find_entity({&old, 1}, face.GetId()) == before)
            faces.push_back(face);
}
} // namespace

void WAxPreviewRequest::RecordColoredFaces()
{
    for (const SmartPtr<QIxFaceColorAttr>& color : GetFaceColors(m_owner.PreviewAttributeNode({}, false))) {
        const TQuRef<KYxBody> body = GetBodyOf(color->GetPath().Top());
        if (!body)
            continue;
        std::map<int, VYxENTITY>& faces = m_coloredFaces[body->GetObjID()];
        // Holds no entity; the entry just marks the body as coloured. The colours themselves
        // aren't recorded, ApplyRecordedColors reads them from the attributes again.
        if (color->HasBodyColor())
            faces.try_emplace(QIxFaceColorAttr::kWholeBody);
        for (const VYxFACE& face : color->GetFaces())
            faces.try_emplace(int(face.GetIndex()), face);
    }
}

bool WAxPreviewRequest::ApplyRecordedColors(const TQuRef<VOxGroupNode>& preview, const TQuRef<VOxSceneNode>& bodyNode,
                                            bool useBodyNode)
{
    const TQuRef<KYxBody> body = GetBodyOf(bodyNode);
    const auto recorded = body ? m_coloredFaces.find(body->GetObjID()) : m_coloredFaces.end();
    if (recorded == m_coloredFaces.end())
        return false;

    std::vector<TQuRef<QIxBodyNode>> shown;
    bool hasBodies = false;
    if (preview)
        for (const TQuRef<VOxSceneNode>& child : preview->GetChildren())
            if (const auto node = TQuRefCast<QIxBodyNode>(child)) {
                hasBodies = true;
                if (node->GetBody() == body)
                    shown.push_back(node);
            }
    // The node of the body itself stands in only when the preview shows no bodies at all. If it
    // shows others but not this one, nothing gets the colours.
    if (!hasBodies && useBodyNode)
        shown.push_back(TQuRefCast<QIxBodyNode>(bodyNode));

    bool hasApplied = false;
    for (const SmartPtr<QIxFaceColorAttr>& color : GetFaceColors(m_owner.PreviewAttributeNode(bodyNode, useBodyNode)))
        for (const TQuRef<QIxBodyNode>& node : shown) {
            std::vector<VYxFACE> faces;
            for (const VYxFACE& face : color->GetFaces())
                if (const auto found = recorded->second.find(int(face.GetIndex())); found != recorded->second.end())
                    AddPresentFaces(found->second, node->GetModelerBody(), faces);
            // A colour for the whole body is carried over even if none of its faces is found
            // again.
            if (faces.empty() && !color->HasBodyColor())
                continue;
            const auto carried = MakeCounted<QIxFaceColorAttr>(color->GetPath(), std::move(faces), color->GetColor());
            carried->EnableBodyColor(color->HasBodyColor());
            node->PushAttribute(carried);
            hasApplied = true;
        }
    return hasApplied;
}
