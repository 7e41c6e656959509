/*
 * Asks for a number through a value entry controller that lives from OnActivate to OnTerminate,
 * and highlights the dimension which the number drives. The step ends when the controller
 * finishes, when a placement sign is clicked, or when Esc cancels the command. The last two come
 * from inside the controller's own event handling, so they are queued and carried out afterwards.
 * The dimension is either a constraint in a sketch, which is merely recoloured, or a dimension of
 * the feature, for which a node of its own is built and rebuilt.
 */
#include "Command/Placement/Feature/RealProvider.h"

#include "Command/Placement/Feature/GeometryProviders.h"
#include "Command/Placement/Feature/ProviderCoordinator.h"
#include "Command/Placement/Feature/Resources.h"
#include "Control/ValueEntry/RealEditCtrl.h"
#include "Control/ValueEntry/ValueDelivery.h"
#include "QvSrv/Placement/TooformUtil.h"
#include "VOData/DataUtil.h"
#include "VOData/PrimAttr.h"
#include "ZOUI/Command/TargetStateResolver.h"

BEGIN_MESSAGE_MAP(QVxRealProvider, QVxInterfaceProvider)
ON_FRAMEWORK_EVENT(PLACEMENT_EDIT_ENTERED, OnEditEntered)
ON_FRAMEWORK_EVENT(RVEC_KEY_IN_VIEW, OnKeyInView)
ON_FRAMEWORK_EVENT(RVEC_SHOW_DIMENSIONS, OnShowDimensions)
ON_FRAMEWORK_EVENT(RVEC_DIMENSIONS_SHOWN, OnDimensionsShown)
END_MESSAGE_MAP()

class QVxRealProvider::SignHandler : public QVxRVECTouchHandler
{
public:
    explicit SignHandler(QVxRealProvider& owner) : m_owner(owner) {}

    void AddFilters(ZOxSelectionFilter& filter) override
    {
        // Lets the placement signs be picked beside what the controller accepts for itself.
        filter.Add(MakeCounted<QVxTRHintPreviewSelectFilterItem>());
    }
    std::wstring GetParameterName(const SmartPtr<ZOxSelection>& pick, TQuRef<KYxReal>&) override
    {
        // The question for a name serves as the notice of a click. A sign stands for no parameter,
        // so the name stays empty whatever was picked.
        if (pick->IsA<QVxTRHintPreviewSelection>())
            m_owner.OnSignPicked(pick);
        return {};
    }
    UINT GetCursorId(const SmartPtr<ZOxSelection>& pick) override
    {
        return pick->IsA<QVxTRHintPreviewSelection>() ? UINT(IDC_PLACEMENT_PICK_CURSOR) : 0;
    }
    uint32_t GetPromptMessage(const SmartPtr<ZOxSelection>&) override { return 0; }

private:
    QVxRealProvider& m_owner;
};

QVxRealProvider::~QVxRealProvider() = default;

YUxEventTarget* QVxRealProvider::OnActivate()
{
    // An activation while the step is still running keeps the controller and a sign already
    // picked.
    if (!m_valueEntry) {
        // A sign left from the last run would make OnNextState end the new one at once.
        m_pickedSign = nullptr;
        m_valueEntry = std::make_unique<QVxRVECController>();
        m_valueEntry->AddTouchHandler(new SignHandler(*this));
        m_valueEntry->SetNonRVECTarget(this);
        // The callback holds this, and the controller that keeps it is a member, so it can't
        // outlive the provider.
        m_valueEntry->SetDefaultPromptCallback([this] { return CString(GetElementCtx()->Prompt()); });
    }
    SetElementActive(true);
    Highlight(true);
    return nullptr;
}

void QVxRealProvider::OnTerminate(int64_t)
{
    // Queued workers take the missing controller as the sign that the step is over. The picked
    // sign is kept, so GetExtraSelection can still give it to the command afterwards.
    m_valueEntry = nullptr;
    SetElementActive(false);
    Highlight(false);
}

ZOxState* QVxRealProvider::OnNextState(ZOxState* finished)
{
    // At first nothing has finished and the controller is returned. Once it comes back as the
    // finished state, or a sign was picked, null ends the step.
    return m_pickedSign || (finished && finished == m_valueEntry.get()) ? nullptr : m_valueEntry.get();
}

// The picking goes on until the click has been dealt with.
void QVxRealProvider::OnSignPicked(const SmartPtr<ZOxSelection>& sign)
{
    // Stored before the worker is queued, because OnNextState and GetExtraSelection read it when
    // the step is activated again.
    m_pickedSign = sign;
    JAxAsyncProvider::StartAsyncWorker(
        [this] {
            // The step may have ended between the click and this call, and then there is nothing
            // left to activate.
            if (m_valueEntry && GetResolver())
                GetResolver()->ReActivate(this, yux::kDone);
        },
        {this});
}

// Esc is meant for the command.
void QVxRealProvider::OnKeyInView(YUxEvent* event)
{
    if (event->wParam != VK_ESCAPE)
        return;
    // Queued for the same reason as a picked sign: ending the step destroys the controller, which
    // may still be handling this key.
    JAxAsyncProvider::StartAsyncWorker(
        [this] {
            if (m_valueEntry && GetResolver())
                GetResolver()->TerminateActiveContext(yux::kCancel);
        },
        {this});
}

// Of the part's features, which the preview would hide.
void QVxRealProvider::OnShowDimensions()
{
    GetCoordinator()->PreviewEngine()->ShowPartForPicking();
}

void QVxRealProvider::OnDimensionsShown()
{
    // Ends what OnShowDimensions began; the two have to come in pairs.
    GetCoordinator()->PreviewEngine()->ShowResultAgain();
}

void QVxRealProvider::OnEditEntered(QVxRealEditCtrl* edit)
{
    // The field may be entered before the step runs or after it, when there is no controller to
    // connect it to.
    if (edit && m_valueEntry)
        m_valueEntry->SetRVEC(edit);
}

// --- Its dimension ---------------------------------------------------------------------------------------------------

bool QVxRealProvider::IsDimensionShown(bool isInPlacement) const
{
    const QVxFeaturePreviewEngine* engine = GetCoordinator()->PreviewEngine();
    // A dimension needs a placement view, an engine, a command that isn't quiet and a parameter,
    // and the template argument must not hide it. The parameter is dereferenced in CreateDisplay
    // and ShowFeatureDimension on the strength of this test.
    return isInPlacement && engine && engine->GetCommandType() != QVX_PLACE_QUIETLY &&
           static_cast<const QVxRealElementMachinery*>(GetElementMachinery())->GetParameter() &&
           !GetElementCtx()->GetTemplateArg()->HasState(KYxTemplateArg::HidesDimension);
}

void QVxRealProvider::CreateDisplay(const TQuRef<VOxDisplayList>&, bool isInPlacement)
{
    if (!IsDimensionShown(isInPlacement))
        return;
    const auto* machinery = static_cast<const QVxRealElementMachinery*>(GetElementMachinery());
    // The constraint is looked for among the direct successors of the parameter. If there is one,
    // the number belongs to a sketch, and the flag for feature dimensions is not looked at.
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
    // UpdateDisplay comes here again for a node that exists, so the old one is taken down before
    // the new one is hung in.
    HideFeatureDimension();
    m_featureDimension = TQuNew<QVxFeatureDimNode>(TQu::TransientSegment());
    engine.GetPartParentNode()->AddChild(m_featureDimension);
    m_featureDimension->SetVisible(engine.GetPartNode()->IsVisible()); // it is one of the result
    const TQuRef<KYxReal> parameter =
        static_cast<const QVxRealElementMachinery*>(GetElementMachinery())->GetParameter();
    // Without a feature, or while the engine shows no dimensions, the node stays empty. It is kept
    // all the same, so that a later UpdateDisplay can fill it.
    const auto feature = QVxTooformUtil::GetNthImmediateSuccessorOfType<KYxFeature>(*parameter);
    if (feature && engine.ShowsDimensions())
        QVxPlaceUtil::ShowDimension(m_featureDimension, feature, parameter);
}

void QVxRealProvider::HideFeatureDimension()
{
    if (!m_featureDimension)
        return;
    // The parent may be gone before this node, which still has to be destroyed.
    if (const auto& parent = GetCoordinator()->PreviewEngine()->GetPartParentNode())
        parent->RemoveChild(m_featureDimension);
    m_featureDimension->Destroy();
    m_featureDimension = {};
}

void QVxRealProvider::UpdateDisplay(const TQuRef<VOxDisplayList>&, bool isInPlacement)
{
    if (!IsDimensionShown(isInPlacement))
        return;
    // Refreshes a node that CreateDisplay has made. It doesn't make the first one.
    if (m_featureDimension)
        ShowFeatureDimension();
    Highlight(IsElementActive());
}

void QVxRealProvider::RemoveDisplay(const TQuRef<VOxDisplayList>&, bool isInPlacement)
{
    // The dimension in a sketch belongs to the sketch's own nodes, so there is nothing of it to
    // take down.
    if (isInPlacement)
        HideFeatureDimension();
}

void QVxRealProvider::Highlight(bool isActive)
{
    // The colour depends on isActive, so the call from OnTerminate gives the dimension its resting
    // colour back.
    const SmartPtr<VOxPrimitiveAttr> color = QVxHintColors::Make(*GetElementCtx(), isActive);
    if (m_featureDimension)
        for (size_t i = 0; i < m_featureDimension->GetDisplayList()->GetCount(); ++i)
            QVxHintColors::Replace(m_featureDimension->GetDisplayList()->GetItemAt(i),
                                   {color, MakeCounted<VOxDepthRangePrimAttr>(0, 0.1)});
    // The sketch may stand in the preview node, in the scene, in both or in neither. Each node
    // found gets the colour on the item that belongs to the constraint.
    if (!m_sketch)
        return;
    // The result shows the sketch too.
    for (const TQuRef<WUxSketchNode>& sketch : {TQuRef<WUxSketchNode>(QVxSketchPreviewNode::Find(m_sketch)),
                                                VOxDataUtil::GetSceneTagMap().GetScene<WUxSketchNode>(m_sketch)})
        if (sketch)
            QVxHintColors::Replace(sketch->LookUp(m_constraint), {color});
}
