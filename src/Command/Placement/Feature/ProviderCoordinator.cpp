/*
 * Owns the preview engine of a placement command: makes it for the kind of catalog item, replaces
 * it, takes it down and passes the initialization on to it. The order at the end of an engine's
 * life matters, because its shutdown reaches back into this object. The helpers below collect a
 * feature's output bodies that have geometry, and thin out a dimension node until it shows one
 * parameter.
 */
#include "Command/Placement/Feature/ProviderCoordinator.h"

#include "Command/Placement/Feature/ShownPreviewEngines.h"
#include "QvVoObjects/DimensionItem.h"

QVxProviderCoordinator::QVxProviderCoordinator() = default;

QVxProviderCoordinator::~QVxProviderCoordinator()
{
    // The engine has to go while this object is still whole, since its shutdown comes back here.
    DropEngine();
    TQuNotifier::EraseSubject(this);
}

// The providers take down their signs, for which they ask the engine.
void QVxProviderCoordinator::DropEngine()
{
    // Resetting a unique_ptr clears the pointer before the object is deleted. Left to the engine's
    // destructor, the shutdown would therefore run while PreviewEngine() already returns null.
    if (m_engine)
        m_engine->PreviewShutdown();
    m_engine = nullptr;
}

void QVxProviderCoordinator::CreatePreviewEngine(QVxSpecCatalogType type, QVxPlacementInterfaceCtx* placement)
{
    DropEngine();
    switch (type) {
    case QVX_MINIMAL_PREVIEW:
        m_engine = std::make_unique<QVxMinimalPreviewEngine>(this, placement);
        break;
    case QVX_IDEAL_PREVIEW:
        m_engine = std::make_unique<QVxIdealPreviewEngine>(this, placement);
        break;
    case QVX_PUNCH_TOOL:
        m_engine = std::make_unique<QVxPunchToolPreviewEngine>(this, placement);
        break;
    // A type without a preview still gets an engine, so the forwarding calls need no null test
    // after this.
    default:
        m_engine = std::make_unique<QVxNonPreviewEngine>(this, placement);
    }
}

void QVxProviderCoordinator::SetPreviewEngine(QVxFeaturePreviewEngine* engine)
{
    // Release doesn't delete: a caller that wants the old engine must have fetched it with
    // PreviewEngine() before.
    m_engine.release();
    m_engine.reset(engine);
}

void QVxProviderCoordinator::Initialize(ZOxSceneDoc* viewDocument, ZOxSceneDoc* sceneDocument,
                                        QVxPlacementCommandType commandType, const VYxBODY& body,
                                        const TQuRef<KYxFeature>& feature, const PkGeMatrix3d& matrix, bool isShown)
{
    m_engine->Initialize(viewDocument, sceneDocument, commandType, body, feature, matrix, isShown);
}

// --- Services --------------------------------------------------------------------------------------------------------

void QVxPlaceUtil::GetBodyState(const TQuRef<KYxFeature>& feature, std::vector<TQuRef<KYxBody>>& bodies)
{
    if (!feature)
        return;
    // Bodies are appended, and what the vector held before stays in it.
    for (const TQuRef<KYxBody>& body : feature->GetOutputBodies())
        if (body && body->GetGeometry())
            bodies.push_back(body);
}

void QVxPlaceUtil::GetBodyState(const TQuRef<KYxFeature>& feature, TQuRef<KYxBody>& body)
{
    std::vector<TQuRef<KYxBody>> bodies;
    GetBodyState(feature, bodies);
    // Without such a body the caller's reference keeps its old value.
    if (!bodies.empty())
        body = bodies.front();
}

void QVxPlaceUtil::ShowDimension(const TQuRef<QVxFeatureDimNode>& node, const TQuRef<KYxFeature>& feature,
                                 const TQuRef<KYxReal>& parameter)
{
    node->Show({feature});
    const TQuRef<VOxDisplayList> list = node->GetDisplayList();
    // Backwards, because a removal shifts the items behind it. Items that are no feature
    // dimensions stay.
    for (size_t i = list->GetCount(); i-- > 0;)
        if (const auto item = TQuRefCast<QVxFeatureDimensionItem>(list->GetItemAt(i));
            item && item->GetFeatureDimensionAttr()->GetParameter() != parameter)
            list->Remove(item, true);
}
