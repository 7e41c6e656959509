/*
 * Passes messages between a value edit, the view and the command's target, and switches between
 * three child states: touching dimensions, measuring and showing dimensions. Messages go through
 * the message map first; relayed events that it leaves go to the target. Touched and measured
 * texts both pass through PutIn(), and where that refuses, the target gets them instead.
 * activeState names the child that is to run: ActivateSubState() sets it on demand,
 * OnChildFinished() when a child has ended, and null means that none follows.
 */
#include "Control/Dimension/RVECController.h"

#include "Control/Dimension/RVECControllerImpl.h"
#include "Control/Dimension/RVECToleranceDlg.h"
#include "Control/ValueEntry/RealEditCtrl.h"
#include "QvVoObjects/ComponentNode.h"
#include "Util/UIUtil.h"
#include "VOData/DataUtil.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/TargetStateResolver.h"
#include "ZOUI/DocUtil.h"

namespace {
constexpr int kDimensionsChanged = 2; // what views are told when another step begins

void HideDimensions(const ZOxSceneDoc* document)
{
    const TQuRef<KYxComponent> component = document ? KYxComponent::Of(document->GetTQuDb()) : nullptr;
    if (!component)
        return;
    // The component may have no scene node, and the node no dimensions; in both cases nothing is
    // done.
    const auto node = VOxDataUtil::GetSceneTagMap().GetScene<QVxComponentNode>(component);
    if (node && node->GetFeatureDimNode())
        node->ShowDimensions({});
}
} // namespace

// --- The messages ----------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(RVECControllerImpl, CCmdTarget)
ON_FRAMEWORK_EVENT(RVEC_PARAMETER_TOUCHED, OnParameterTouched)
ON_FRAMEWORK_EVENT(RVEC_MEASURE, OnMeasure)
ON_FRAMEWORK_EVENT(RVEC_MEASURED, OnMeasured)
ON_FRAMEWORK_EVENT(RVEC_MEASURE_ENDED, OnMeasureEnded)
ON_FRAMEWORK_EVENT(RVEC_SHOW_DIMENSIONS, OnShowDimensions)
ON_FRAMEWORK_EVENT(RVEC_TOLERANCE, OnTolerance)
ON_FRAMEWORK_EVENT(RVEC_TEXT_CHANGED, OnTextChanged)
ON_FRAMEWORK_EVENT(RVEC_DESTROYED, OnEditDestroyed)
ON_FRAMEWORK_EVENT(RVEC_LOCK_SELECTION, OnLockSelection)
ON_FRAMEWORK_EVENT(RVEC_CLICK_IN_VIEW, GiveFocusBack)
END_MESSAGE_MAP()

RVECControllerImpl::RVECControllerImpl(QVxRVECController& owner, bool deletesDimensions, QVxSelectorState* aggregated)
    : owner(owner), touchState(*this, aggregated), deletesDimensions(deletesDimensions)
{
    // Its results come back as RVEC_MEASURED and RVEC_MEASURE_ENDED, which the message map above
    // takes.
    if (measureState)
        measureState->SetNotifyTarget(this);
}

RVECControllerImpl::~RVECControllerImpl()
{
    // The edit isn't owned and may live on, so it must not keep a pointer to this object.
    SetEdit(nullptr);
}

BOOL RVECControllerImpl::OnCmdMsg(UINT id, int code, void* data, AFX_CMDHANDLERINFO* info)
{
    if (CCmdTarget::OnCmdMsg(id, code, data, info))
        return TRUE;
    // With info set, the caller only asks who would handle the message. Such a question isn't
    // passed on, and neither is an ordinary command.
    return code == CN_RELAYED_EVENT && !info && TellTarget(id, data);
}

// Goes straight to the target and not through this object's message map. A handler can therefore
// pass on the very message it is handling without being called again. The result is FALSE when
// there is no target.
BOOL RVECControllerImpl::TellTarget(UINT id, void* data)
{
    return target && target->OnCmdMsg(id, CN_RELAYED_EVENT, data, nullptr);
}

void RVECControllerImpl::SetEdit(QVxRealEditCtrlBase* newEdit)
{
    // If someone else has become the old edit's notify target in the meantime, that connection is
    // left alone.
    if (edit && edit != newEdit && edit->GetNotifyTarget() == this)
        edit->SetNotifyTarget(nullptr);
    edit = newEdit;
    if (!edit)
        return;
    edit->SetNotifyTarget(this);
    // PutIn() falls back on this text when it is given an empty one. An edit without a window has
    // no selection to remember.
    m_cachedText = edit->IsCreated() ? edit->GetSelectedString() : CString();
}

// The dimension of a component can be edited from its assembly too.
const ZOxSceneDoc* RVECControllerImpl::FindNamedDocument() const
{
    const ZOxSceneDoc* document = edit ? KAxDocUtil::DocumentOf(edit->GetFragment()) : nullptr;
    return document ? document : KAxDocUtil::GetActiveServerDocument();
}

void RVECControllerImpl::OnEditDestroyed()
{
    // The target is told while GetRVEC() still returns the edit; afterwards nothing here may touch
    // it.
    TellTarget(RVEC_DESTROYED);
    edit = nullptr;
}

// --- Texts from outside ----------------------------------------------------------------------------------------------

bool RVECControllerImpl::PutIn(const std::wstring& text)
{
    // False leaves the text undelivered, and the caller offers it to the target.
    if (usesAlternateTarget || !edit || !edit->IsCreated())
        return false;
    // An empty text takes back an earlier one: if "25" was selected when the edit was attached,
    // "25" is put in again. A disabled edit keeps its text, but this still counts as delivered.
    if (edit->IsWindowEnabled_Base())
        edit->ReplaceSel_Base(text.empty() ? m_cachedText : CString(text), true);
    // Read after the replacement, so that GetCachedDimValue() belongs to the new text.
    edit->GetValueAsReal(cachedValue);
    return true;
}

void RVECControllerImpl::OnParameterTouched(QVxRVECPickData* pick)
{
    // A read-only edit in a dialog swallows the touch: the target doesn't hear of it either.
    const auto* dialogEdit = dynamic_cast<const QVxRealEditCtrl*>(edit);
    if (dialogEdit && dialogEdit->IsCreated() && dialogEdit->IsReadOnly())
        return;
    if (!PutIn(pick->text))
        TellTarget(RVEC_PARAMETER_TOUCHED, pick);
    else if (!pick->text.empty() && pick->kind == QVxRVECPickData::kTouchedDimension)
        QVxUIUtil::SetRVECFocus(edit, true, false);
    // Tested again, since there may have been no edit from the start, or the target may have
    // exchanged it during the call.
    if (edit)
        edit->OnEndCtxCmd();
}

// Other texts come while the view has the focus.
void RVECControllerImpl::OnTextChanged(void* change)
{
    TellTarget(RVEC_TEXT_CHANGED, change);
    // Without the middle test, an edit that has no window would match when no window has the
    // focus, as both handles are null.
    if (edit && edit->GetWindow_Base() && edit->GetWindow_Base() == ::GetFocus())
        owner.OnTyped();
}

// --- Measuring -------------------------------------------------------------------------------------------------------

void RVECControllerImpl::OnMeasure(const QVxSendRVECData* request)
{
    if (!measureState)
        return;
    // An edit for angles asks for an angle only while the type is MeasureByValue, which is 0. With
    // MeasureArea set, 3 is passed on even for such an edit. Across documents the kind of edit
    // isn't considered at all.
    const bool isForAngle = request && request->kind == QVxRealEditCtrlBase::Angle && !measuresAcrossDocuments;
    measureState->SetDistAngle(isForAngle && !measureType ? QVxRVECController::MeasureAngle : measureType);
    if (measuresAcrossDocuments) {
        measureState->StartInFrontDocument();
    } else {
        // Measuring runs as a child of this controller, so the controller must be active. The
        // target gets one chance to start it; if it is still inactive after that, the request is
        // dropped.
        if (!owner.IsActive())
            TellTarget(RVEC_CONTROLLER_WANTED, edit);
        if (!owner.IsActive())
            return;
        // A measurement that is already running goes on instead of being cancelled and begun anew.
        if (activeState != measureState.get())
            owner.ActivateSubState(measureState.get(), yux::kCancel);
    }
    // Reached only when measuring has really started; OnMeasureEnded() makes the matching call.
    if (edit)
        edit->OnBeginCtxCmd();
    TellTarget(RVEC_MEASURE_STARTED);
}

void RVECControllerImpl::OnMeasured(QVxReceiveRVECData* answer)
{
    const bool isForEdit = !usesAlternateTarget && edit && edit->IsCreated();
    // A measurement without a result leaves the edit as it is. Where there is no edit to fill, the
    // answer goes on, so that the target learns of it.
    if (isForEdit && !answer->isReceived)
        return;
    if (PutIn(answer->text))
        QVxUIUtil::SetRVECFocus(edit, true, false);
    else
        TellTarget(RVEC_MEASURED_FOR_TARGET, answer);
}

void RVECControllerImpl::OnMeasureEnded()
{
    if (usesAlternateTarget)
        TellTarget(RVEC_MEASURE_ENDED);
    if (edit)
        edit->OnEndCtxCmd();
}

// The view took the focus: what is typed next is still for the value.
void RVECControllerImpl::GiveFocusBack()
{
    const bool canType = edit && edit->IsCreated() && edit->IsWindowEnabled_Base();
    // The target comes first when texts go to it or the edit can't take the focus. If it doesn't
    // handle the click, a usable edit still gets the focus, even with the alternate target in use.
    if ((usesAlternateTarget || !canType) && TellTarget(RVEC_CLICK_IN_VIEW))
        return;
    if (canType)
        edit->SetFocus_Base();
}

void RVECControllerImpl::OnShowDimensions()
{
    if (edit)
        edit->OnBeginCtxCmd();
    // As for measuring, the target may start the controller now; otherwise no child is switched.
    if (!owner.IsActive())
        TellTarget(RVEC_CONTROLLER_WANTED, edit);
    if (!owner.IsActive())
        return;
    if (activeState != &showState)
        owner.ActivateSubState(&showState, yux::kCancel);
    TellTarget(RVEC_SHOW_DIMENSIONS);
}

void RVECControllerImpl::OnTolerance()
{
    if (edit && edit->GetToleranceRequest()) {
        // Only a confirmed dialog has changed the tolerance; after Cancel the edit has nothing to
        // take over.
        if (QVxRVECToleranceDlg::EditTolerance(*edit))
            edit->SyncToleranceValues();
        edit->SetFocus_Base();
    }
    // Sent even when there was no tolerance to edit and no dialog appeared.
    TellTarget(RVEC_TOLERANCE_CLOSED);
}

// --- The state -------------------------------------------------------------------------------------------------------

QVxRVECController::QVxRVECController(bool deleteFeatureDimNode, QVxSelectorState* aggregated)
    : m_impl(std::make_unique<RVECControllerImpl>(*this, deleteFeatureDimNode, aggregated))
{
}

// Defined here because the header only declares RVECControllerImpl, and unique_ptr needs the whole
// type to delete it.
QVxRVECController::~QVxRVECController() = default;

YUxEventTarget* QVxRVECController::OnActivate()
{
    // A child that ActivateSubState() chose beforehand takes precedence over the initial one.
    if (!m_impl->activeState)
        m_impl->activeState = m_impl->initialState;
    return nullptr;
}

ZOxState* QVxRVECController::OnNextState(ZOxState*)
{
    // The child that has just finished doesn't matter here. If activeState still names it, it is
    // run once more, which is how touching goes on from one dimension to the next.
    return m_impl->activeState;
}

void QVxRVECController::OnChildFinished(ZOxState* child, int64_t)
{
    // A child that ActivateSubState() replaced ends when activeState already names its successor,
    // and must not overwrite that choice.
    if (child != m_impl->activeState)
        return;
    if (child == m_impl->measureState.get() || child == &m_impl->showState)
        m_impl->GiveFocusBack();
    const TouchDimState& touch = m_impl->touchState;
    // After measuring, the controller ends if one result is enough, and otherwise returns to
    // touching. Showing dimensions leads to touching in either case, as the user still has to pick
    // one. Touching itself ends when it is joined with a selector of the command, or when it is
    // finished and one touch was enough.
    if (child == m_impl->measureState.get() && m_impl->finishesOnSatisfied)
        m_impl->activeState = nullptr;
    else if (child != &touch)
        m_impl->activeState = &m_impl->touchState;
    else if (touch.GetAggregatedSelectorState() || (m_impl->finishesOnSatisfied && touch.IsFinished()))
        m_impl->activeState = nullptr;
}

void QVxRVECController::OnTerminate(int64_t)
{
    // This measuring was started in the front document and not as a child, so it has to be ended
    // separately.
    if (m_impl->measuresAcrossDocuments && m_impl->measureState)
        m_impl->measureState->EndInFrontDocument();
    // The next activation then begins with the initial state again.
    m_impl->activeState = nullptr;
    m_impl->TellTarget(RVEC_CONTROLLER_ENDED);
    if (m_impl->deletesDimensions)
        HideDimensions(GetDocument());
}

void QVxRVECController::ActivateSubState(ZOxState* state, int64_t reason)
{
    // Has to be set before ReActivate(), because OnNextState() and OnChildFinished() go by it.
    // Without a resolver the choice is just remembered.
    m_impl->activeState = state ? state : m_impl->initialState;
    UpdateViews(kDimensionsChanged);
    if (ZOxTargetStateResolver* resolver = GetResolver())
        resolver->ReActivate(this, reason);
}

void QVxRVECController::OnTyped()
{
    const ZOxState* search = m_impl->activeState;
    // The test for null matters when nobody can measure: a missing active state would otherwise
    // equal the missing measure state. Touching is left alone, since it goes together with typing.
    if (IsActive() && search && (search == m_impl->measureState.get() || search == &m_impl->showState))
        ActivateSubState(&m_impl->touchState, yux::kCancel);
}

void QVxRVECController::RedisplayDimensionsforWAx(const SmartPtr<ZOxSelectionSet>& feature)
{
    // The switch comes first, so that a running controller is already showing dimensions when the
    // feature arrives. An inactive one accepts the feature without a switch.
    if (IsActive())
        ActivateSubState(&m_impl->showState, yux::kCancel);
    m_impl->showState.OnAccept(feature, nullptr);
}

// --- Settings --------------------------------------------------------------------------------------------------------

CWnd* QVxRVECController::GetDialogBesideView() const
{
    const HWND edit = GetRVEC() ? GetRVEC()->GetWindow_Base() : nullptr;
    // Gives only a CWnd that already exists for the parent window; without an edit, or for a
    // parent that MFC doesn't know, the result is null.
    return CWnd::FromHandlePermanent(GetAncestor(edit, GA_PARENT));
}

QVxRealEditCtrlBase* QVxRVECController::GetRVEC() const
{
    return m_impl->edit;
}

void QVxRVECController::SetRVEC(QVxRealEditCtrlBase* edit)
{
    m_impl->SetEdit(edit);
}

void QVxRVECController::SetNonRVECTarget(CCmdTarget* target)
{
    m_impl->target = target;
}

bool QVxRVECController::UseAlternateTarget() const
{
    return m_impl->usesAlternateTarget;
}

void QVxRVECController::UseAlternateTarget(bool use)
{
    m_impl->usesAlternateTarget = use;
}

CCmdTarget* QVxRVECController::GetMessageTarget() const
{
    return m_impl.get();
}

void QVxRVECController::SetInitialState(EInitialState state)
{
    // Measuring is ignored when nobody can measure, and the former choice stays. A child that is
    // already running isn't replaced.
    if (state == TouchDimension)
        m_impl->initialState = &m_impl->touchState;
    else if (state == Measure && m_impl->measureState)
        m_impl->initialState = m_impl->measureState.get();
    else if (state == ShowDimensions)
        m_impl->initialState = &m_impl->showState;
}

void QVxRVECController::SetMeasureType(EMeasureType type)
{
    m_impl->measureType = type;
}

void QVxRVECController::SetMeasureFullPrecisionDiameter(bool isFullPrecision)
{
    if (m_impl->measureState)
        m_impl->measureState->SetMeasureFullPrecisionDiameter(isFullPrecision);
}

void QVxRVECController::SetMeasureCrossDoc(bool isAcross)
{
    m_impl->measuresAcrossDocuments = isAcross;
}

void QVxRVECController::SetFinishOnSatisfied(bool finish)
{
    // Needed in both places: the controller ends by it after a measurement, and the touch state
    // after a touch.
    m_impl->finishesOnSatisfied = finish;
    m_impl->touchState.SetFinishOnSatisfied(finish);
}

void QVxRVECController::SetAggregatedSelectorState(QVxSelectorState* state)
{
    m_impl->touchState.SetAggregatedSelectorState(state);
}

void QVxRVECController::SetDefaultPromptCallback(std::function<CString()> callback)
{
    m_impl->touchState.SetDefaultPromptCallback(std::move(callback));
}

const SmartPtr<ZOxFilterItem>& QVxRVECController::SpecialFilterItem() const
{
    return m_impl->touchState.specialFilterItem;
}

void QVxRVECController::SpecialFilterItem(SmartPtr<ZOxFilterItem> item)
{
    m_impl->touchState.specialFilterItem = std::move(item);
}

const SmartPtr<ZOxSelectionSet>& QVxRVECController::ExcludeSelectionSet() const
{
    return m_impl->touchState.excludeSelectionSet;
}

void QVxRVECController::ExcludeSelectionSet(SmartPtr<ZOxSelectionSet> selections)
{
    m_impl->touchState.excludeSelectionSet = std::move(selections);
}

bool QVxRVECController::AddTouchHandler(QVxRVECTouchHandler* handler)
{
    return m_impl->touchState.AddTouchHandler(handler);
}

double QVxRVECController::GetCachedDimValue() const
{
    return m_impl->cachedValue;
}

void QVxRVECController::ResetCachedDimValue()
{
    // The largest number stands for "no value yet", as it does before the first text.
    m_impl->cachedValue = std::numeric_limits<double>::max();
}

ZOxSelectionFilter* QVxRVECController::ActiveFilter() const
{
    // Null when no child is active or the active one isn't a selector; ActiveSelectionSet() goes
    // the same way.
    const auto* selector = dynamic_cast<QVxSelectorState*>(m_impl->activeState);
    return selector ? selector->GetFilter() : nullptr;
}

SmartPtr<ZOxSelectionSet> QVxRVECController::ActiveSelectionSet() const
{
    const auto* selector = dynamic_cast<QVxSelectorState*>(m_impl->activeState);
    return selector ? selector->GetSelectionSet() : nullptr;
}
