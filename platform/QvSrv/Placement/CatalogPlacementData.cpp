/*
 * Ties together the part being edited, which is reached through the view document, the template's
 * own document, in which the preview is computed, and the interface context with the user's input.
 * Initialize comes first, as it sets the documents, the source part and the preview's nodes;
 * Uninitialize ends the work. In between, SetBase and UpdateTarget change only the template's
 * copy, while Commit checks the inputs and sends one change request to the document of the edited
 * part.
 */
#include "QvSrv/Placement/CatalogPlacementData.h"

#include "QvSrv/Placement/PlacementRequests.h"
#include "QvSrv/Placement/Resources.h"
#include "QvSrv/Placement/TooformUtil.h"
#include "QvVoObjects/CatalogNode.h"
#include "QvVoObjects/Part/CustomBodyNode.h"
#include "QvVoObjects/Part/PartNode.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Resources.h"

QVxCatalogPlacementData::QVxCatalogPlacementData(QVxPlacementInterfaceCtx* interfaceCtx, QVxSpecCatalogType type)
    : m_interfaceCtx(interfaceCtx), m_type(type)
{
}

QVxCatalogPlacementData::~QVxCatalogPlacementData() = default;

TQuRef<KYxPart> QVxCatalogPlacementData::GetTarget() const
{
    // Null before Initialize and after Uninitialize, and also when the document's component is no
    // part, so callers have to check.
    return m_sceneDocument ? TQuRefCast<KYxPart>(KYxComponent::Of(m_sceneDocument->GetTQuDb())) : nullptr;
}

TQuRef<KYxTemplateFeature> QVxCatalogPlacementData::GetFeature() const
{
    return m_interfaceCtx ? m_interfaceCtx->GetFeature() : nullptr;
}

void QVxCatalogPlacementData::Initialize(ZOxSceneDoc* viewDocument, ZOxSceneDoc* sceneDocument,
                                         QVxPlacementCommandType commandType, const VYxBODY& body,
                                         const TQuRef<KYxFeature>& feature, const PkGeMatrix3d& matrix)
{
    m_viewDocument = viewDocument;
    m_sceneDocument = sceneDocument;
    m_dataCtx = {};
    m_dataCtx.commandType = commandType;
    if (const ZOxSceneDoc* edited = KAxDocUtil::GetServerDocument(viewDocument))
        m_dataCtx.sourcePart = TQuRefCast<KYxPart>(KYxComponent::Of(edited->GetTQuDb()));
    m_body = body;
    m_placedFeature = TQuRefCast<KYxTemplateFeature>(feature);
    m_placementMatrix = matrix;
    const TQuRef<KYxPart> target = GetTarget();
    if (!target)
        return;

    FollowStyles();

    TQuSegment& segment = sceneDocument->GetTQuDb().TransientSegment();
    const auto catalog = TQuNew<QIxCatalogIntermediateNode>(segment);
    const auto alone = TQuNew<QIxCatalogFeatureNode>(segment);
    // These are the template's bodies as they are now, before SetBase gives it another body to
    // work on. Their node starts hidden.
    for (const VYxBODY& each : target->GetSolidModelerBodies())
        alone->AddChild(TQuNew<VOxCustomBodyNode>(segment, each, false));
    alone->SetVisible(false);
    const TQuRef<VOxSceneNode> part = QVxComponentNode::GetNodeOf(target);
    // The part's node leaves the root before it goes below the new group, so that it doesn't hang
    // in the scene twice.
    sceneDocument->GetSceneRoot()->RemoveChild(part);
    catalog->AddChild(alone);
    catalog->AddChild(part);
    sceneDocument->GetSceneRoot()->AddChild(catalog);
    m_sceneNode = catalog;
}

// What the part has by its styles, such as the thickness of the sheet, is the template's too.
void QVxCatalogPlacementData::FollowStyles() const
{
    for (const auto& [id, each] : GetTarget()->GetFragment()->GetVariables()) {
        const auto own = TQuRefCast<KYxReal>(each);
        const auto real = own && own->IsDocumentParameter() && GetSourcePart()
                              ? TQuRefCast<KYxReal>(GetSourcePart()->GetFragment()->FindVariable(own->GetName()))
                              : nullptr;
        // Both must be document parameters of the same name. If the source part has 2 for one and
        // the template 1, the template gets 2; a parameter that the source part lacks keeps the
        // template's value.
        if (real && real->IsDocumentParameter())
            own->SetValue(real->GetNominalValue());
    }
}

void QVxCatalogPlacementData::Uninitialize()
{
    if (m_sceneNode) {
        // GetTarget needs m_sceneDocument, so this has to run before the pointers are cleared
        // below. The part's node is taken out first so that the group is destroyed without it.
        m_sceneNode->RemoveChild(QVxComponentNode::GetNodeOf(GetTarget()));
        m_sceneDocument->GetSceneRoot()->RemoveChild(m_sceneNode);
        m_sceneNode->Destroy();
    }
    m_sceneNode = {};
    m_viewDocument = m_sceneDocument = nullptr;
    m_dataCtx = {};
    m_body = {};
    m_placedFeature = {};
}

// --- What the preview works on ---------------------------------------------------------------------------------------

VYxBODY QVxCatalogPlacementData::ReferenceBody(const TQuRef<KYxBody>& body) const
{
    const std::vector<TQuRef<KYxFeature>> steps =
        m_placedFeature ? m_placedFeature->GetFeatures() : std::vector<TQuRef<KYxFeature>>();
    if (!body)
        return {};
    // An edited feature must not see its own result, so its base is the body before the first of
    // its steps. Without such steps the present body serves.
    return steps.empty() ? body->GetGeometry() : body->GetGeometryBefore(*steps.front());
}

namespace {
TQuRef<KYxBody> BodyOfTemplate(const TQuRef<KYxPart>& target)
{
    for (const TQuRef<KYxBody>& each : target ? target->GetBodies() : std::vector<TQuRef<KYxBody>>())
        if (each->HasState(KYxBody::OfTemplate))
            return each;
    return {};
}
} // namespace

void QVxCatalogPlacementData::SetBase(const VYxBODY& body)
{
    // Only the body with the OfTemplate state takes a base; a target without one is left as it is.
    if (const TQuRef<KYxBody> changed = BodyOfTemplate(GetTarget()))
        changed->SetBase(body);
}

JAxResult QVxCatalogPlacementData::UpdateTarget()
{
    const TQuRef<KYxPart> target = GetTarget();
    const JAxResult result = target ? target->Update() : JAxResult();
    // Looked up after the update, and also when that failed, so that the context names the body
    // which the target has now.
    m_dataCtx.body = BodyOfTemplate(target);
    return result;
}

// --- What comes of it ------------------------------------------------------------------------------------------------

JAxResult QVxCatalogPlacementData::ValidateInputs() const
{
    if (!m_interfaceCtx || !GetSourcePart())
        return JAxResult(MSG_KY_NOTHING_FOR_TEMPLATE);
    // The first element that lacks its input ends the check, and its prompt tells the user which
    // one it is.
    for (const auto& element : m_interfaceCtx->Elements())
        if (!element->IsSatisfied())
            return JAxResult(MSG_KY_NO_TEMPLATE_PICK, {element->Prompt()});
    return {};
}

JAxResult QVxPunchToolPlacementData::ValidateInputs() const
{
    const bool hasPicked = m_centerPoints && !m_centerPoints->IsEmpty();
    if (!hasPicked && !GetPlacedFeature()) // which has its own
        return JAxResult(MSG_QV_NO_CENTER_POINTS);
    return QVxCatalogPlacementData::ValidateInputs();
}

JAxResult QVxCatalogPlacementData::Commit()
{
    if (const JAxResult error = ValidateInputs(); error.IsError()) {
        error.PostResult();
        return error;
    }
    const std::vector<KYxTemplateValue> values = m_interfaceCtx->GetValues();
    // An edited feature that only has the values of a size keeps them as they are written.
    const TQuRef<KYxTemplateArg> arg = GetFeature()->GetTableArg();
    const auto sizes = arg ? TQu::FindAttribute<KYxTemplateTableArgAttr>(*arg) : nullptr;
    // The size goes along only if the table's attribute stands on the row that is chosen now: with
    // row 3 and DefRow 3 the request gets 3, with DefRow 2 or no attribute it gets 0.
    const int row = m_interfaceCtx->GetSize(), size = sizes && sizes->DefRow() == row ? row : 0;
    // Equal values aren't enough, as the chosen size may differ. If both agree, no request is sent
    // and the part gets no undo step.
    if (m_placedFeature && values == m_placedFeature->GetValues() && row == QVxTooformUtil::FindSize(*m_placedFeature))
        return {}; // nothing has changed
    SmartPtr<QVxPlaceTemplateReqBase> request;
    if (m_placedFeature)
        request = MakeCounted<QVxEditTemplateReq>(m_placedFeature, values, size);
    else
        request = MakeCounted<QVxPlaceTemplateReq>(m_sceneDocument->GetPathName(), values,
                                                   m_interfaceCtx->GetUserSelectedBody(), size);
    const JAxResult result = KAxDocUtil::GetServerDocument(m_viewDocument)->ProcessChangeRequest(*request);
    // After a success the next Commit edits this feature instead of placing a second one. After a
    // failure the old reference stays, so the same call can be tried again.
    if (result.IsOk())
        m_placedFeature = request->GetFeature();
    return result;
}
