#include "Command/Placement/Feature/RealProvider.h"

#include "Command/Placement/Feature/GeometryProviders.h"
#include "Command/Placement/Feature/ProviderCoordinator.h"
#include "Control/ValueEntry/RealEditCtrl.h"
#include "QvSrv/Placement/TooformUtil.h"
#include "ZOUI/MainFrame.h"
#include "ZOUI/Util.h"

BEGIN_MESSAGE_MAP(QVxRealProvider, QVxInterfaceProvider)
ON_FRAMEWORK_EVENT(PLACEMENT_EDIT_ENTERED, OnEditEntered)
END_MESSAGE_MAP()

QVxRealProvider::~QVxRealProvider() = default;

YUxEventTarget* QVxRealProvider::OnActivate()
{
    if (!m_valueEntry)
        m_valueEntry = std::make_unique<QVxRVECController>();
    if (ZOxMainFrame* frame = ZOxUtil::GetMainFrameWindow())
        frame->SetMessageText(GetElementCtx()->Prompt());
    SetElementActive(true);
    Highlight(true);
    return nullptr;
}

void QVxRealProvider::OnTerminate(int64_t)
{
    m_valueEntry = nullptr;
    SetElementActive(false);
    Highlight(false);
}

ZOxState* QVxRealProvider::OnNextState(ZOxState* finished)
{
    return finished && finished == m_valueEntry.get() ? nullptr : m_valueEntry.get();
}

void QVxRealProvider::OnEditEntered(QVxRealEditCtrl* edit)
{
    if (edit && m_valueEntry)
        m_valueEntry->SetRVEC(edit);
}

// --- Its dimension ---------------------------------------------------------------------------------------------------

bool QVxRealProvider::IsDimensionShown(bool isInPlacement) const
{
    const QVxFeaturePreviewEngine* engine = GetCoordinator()->PreviewEngine();
    return isInPlacement && engine && engine->GetCommandType() != QVX_PLACE_QUIETLY &&
           static_cast<const QVxRealElementMachinery*>(GetElementMachinery())->GetParameter() &&
           !GetElementCtx()->GetTemplateArg()->HasState(KYxTemplateArg::HidesDimension);
}

void QVxRealProvider::CreateDisplay(const TQuRef<VOxDisplayList>&, bool isInPlacement)
{
    if (!IsDimensionShown(isInPlacement))
        return;
    const auto* machinery = static_cast<const QVxRealElementMachinery*>(GetElementMachinery());
    m_constraint = QVxTooformUtil::GetNthImmediateSuccessorOfType<KYxConstraint2>(*machinery->GetParameter());
    if (m_constraint) {
        if (!m_constraint->GetGeometries().empty())
            m_sketch = m_constraint->GetGeometries().front()->GetPlanarSketch();
    } else if (GetElementCtx()->GetTemplateArg()->HasState(KYxTemplateArg::IsFeatureDimension))
        ShowFeatureDimension();
    Highlight(IsElementActive());
}

void QVxRealProvider::ShowFeatureDimension()
{
    const QVxFeaturePreviewEngine& engine = *GetCoordinator()->PreviewEngine();
    if (!engine.GetPartParentNode() || !engine.GetPartNode())
        return;
    HideFeatureDimension();
    m_featureDimension = TQuNew<QVxFeatureDimNode>(TQu::TransientSegment());
    engine.GetPartParentNode()->AddChild(m_featureDimension);
    const TQuRef<KYxReal> parameter =
        static_cast<const QVxRealElementMachinery*>(GetElementMachinery())->GetParameter();
    const auto feature = QVxTooformUtil::GetNthImmediateSuccessorOfType<KYxFeature>(*parameter);
    if (feature && engine.ShowsDimensions())
        QVxPlaceUtil::ShowDimension(m_featureDimension, feature, parameter);
}

void QVxRealProvider::HideFeatureDimension()
{
    if (!m_featureDimension)
        return;
    if (const auto& parent = GetCoordinator()->PreviewEngine()->GetPartParentNode())
        parent->RemoveChild(m_featureDimension);
    m_featureDimension->Destroy();
    m_featureDimension = {};
}

void QVxRealProvider::UpdateDisplay(const TQuRef<VOxDisplayList>&, bool isInPlacement)
{
    if (!IsDimensionShown(isInPlacement))
        return;
    if (m_featureDimension)
        ShowFeatureDimension();
    Highlight(IsElementActive());
}

void QVxRealProvider::RemoveDisplay(const TQuRef<VOxDisplayList>&, bool isInPlacement)
{
    if (isInPlacement)
        HideFeatureDimension();
}

void QVxRealProvider::Highlight(bool isActive)
{
    const SmartPtr<VOxPrimitiveAttr> color = QVxHintColors::Make(*GetElementCtx(), isActive);
    if (m_featureDimension)
        QVxHintColors::Replace(m_featureDimension->GetDisplayList(), {color});
    if (const TQuRef<QVxSketchPreviewNode> sketch = m_sketch ? QVxSketchPreviewNode::Find(m_sketch) : nullptr)
        QVxHintColors::Replace(sketch->LookUp(m_constraint), {color});
}
