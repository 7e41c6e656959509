/*
 * Runs the command that places a coordinate system, as a chain of steps: OnActivate builds the
 * placement data, the triad and the first step, OnNextState hands out the step waiting in m_next,
 * and OnChildFinished chooses the one after it from the way a step ended. The steps share the
 * placement data, which the triad is drawn from and the request is made of. Picking the directions
 * for a triad tied to a point is a nested sequence with a state of its own, at the end of the
 * file. Change the placement data first, then update the placement, then the triad node.
 */
#include "Command/UCS/UCSState.h"

#include "Command/UCS/Resources.h"
#include "Command/UCS/UCSExeCtx.h"
#include "Command/UCS/UCSManipulators.h"
#include "Command/UCS/UCSPlacementData.h"
#include "Command/UCS/UCSSelectorStates.h"
#include "KU/SelectionSetMgr.h"
#include "MFC/CmdUI.h"
#include "QvSrv/WorkFeature/UCSRequests.h"
#include "QvVoObjects/Part/PartNode.h"
#include "QvVoObjects/SceneNodeUtil.h"
#include "Scene/Edit/EditListener.h"
#include "Scene/Selector/Resources.h"
#include "VOData/DataUtil.h"
#include "Windows/Input.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/Preferences/ColorScheme.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Command/Command.h"
#include "ZOUI/Command/ContextualCommands.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Command/TargetStateResolver.h"
#include "ZOUI/Frame/View.h"
#include "ZOUI/MenuContext.h"
#include "ZrkYU/Event.h"

#include <numbers>

using Triad = CGUCSTriadNode;
using Reference = KYxUCSOffsetPlacement::EReference;

// The contextual Back command isn't in this map; it arrives through OnContextualCmd and
// OnUpdateContextualCmd.
BEGIN_MESSAGE_MAP(QVxCGUCSState, ZOxComplexState)
ON_COMMAND(ID_UCS_DONE, OnDone)
ON_UPDATE_COMMAND_UI(ID_UCS_DONE, OnUpdateDone)
ON_COMMAND(ID_UCS_CANCEL, OnCancelCommand)
ON_COMMAND(ID_UCS_RELOCATE, OnRelocateTriad)
ON_UPDATE_COMMAND_UI(ID_UCS_RELOCATE, OnUpdateRelocateTriad)
END_MESSAGE_MAP()

namespace {
// The selection set is added to the manager under this name and must be removed under the same
// one.
constexpr wchar_t kTriadSegments[] = L"TriadSegmentSelName";
}

QVxCGUCSState::QVxCGUCSState() = default;
QVxCGUCSState::~QVxCGUCSState() = default;

// --- Life ------------------------------------------------------------------------------------------------------------

YUxEventTarget* QVxCGUCSState::OnActivate()
{
    // The placement data exist from the first activation until OnTerminate, so they tell a return
    // between steps from a new start. Without this test a return would throw away what the user
    // has defined so far.
    if (m_placement) // a step has ended
        return nullptr;
    // OnTerminate leaves the flag as it is; one still set from an earlier run would make
    // OnChildFinished stop after the first step.
    m_isExecuted = false;
    const ZOxSceneDoc* edited = KAxDocUtil::GetServerDocument(GetDocument());
    const TQuRef<KYxComponent> component = KYxComponent::Of(edited->GetTQuDb());
    m_isPart = bool(TQuRefCast<KYxPart>(component));
    auto* context = static_cast<QVxCGUCSExeCtx*>(GetExecutionContext());
    m_placement = std::make_unique<CGUCSPlacementData>(context->GetRequestData(), component);
    m_parent = VOxDataUtil::GetSceneTagMap().GetScene<QVxComponentNode>(component);
    // Reads the origin from the request data, so m_placement has to exist by now.
    m_placementKind = ComputePlacementKind();
    m_dialog = std::make_unique<QVxCGUCSHUD>(GetCommand(), *this);

    m_picks = MakeCounted<ZOxSelectionSet>();
    m_picks->AddObserver(this);

    m_placement->UpdatePlacement();
    CreateTriadNode();
    UpdateTriadNode();
    // An existing coordinate system already has a place, so editing begins with picking a part of
    // the triad; a new one has to be put somewhere first.
    m_next = m_isEditing ? static_cast<ZOxState*>(GetTriadSelector()) : GetTriadInserter();

    m_manipulators.push_back(std::make_unique<CGUCSAxialMoveManipulator>(*this));
    m_manipulators.push_back(std::make_unique<CGUCSAxialRotateManipulator>(*this));
    m_manipulators.push_back(std::make_unique<CGUCSFreeMoveManipulator>(*this));
    // The listener works on the same set that the triad selector gets, so what is picked there is
    // what the manipulators move.
    m_editListener = std::make_unique<QVxEditListener>(GetTriadSegmentSelectionSet());
    for (const std::unique_ptr<CGUCSManipulator>& manipulator : m_manipulators)
        m_editListener->AddSetManipulator(manipulator.get());
    GetCommand()->AddListener(m_editListener.get());
    return nullptr;
}

void QVxCGUCSState::OnTerminate(int64_t)
{
    // The listener was given plain pointers to the manipulators, and the command one to the
    // listener. So it is taken off the command first, then destroyed, and the manipulators go
    // last.
    if (m_editListener)
        GetCommand()->RemoveListener(m_editListener.get());
    m_editListener.reset();
    m_manipulators.clear();
    // Needs m_parent to take the node out of the scene, so it comes before m_parent is cleared.
    RemoveTriadNode();
    m_inserter.reset();
    m_selector.reset();
    m_dirPointSelector.reset();
    m_associativePlacement.reset();
    m_next = m_previous = m_current = nullptr;
    // The manager holds the set by name beyond this state's own pointer, so it is emptied and
    // removed there as well.
    if (const SmartPtr<ZOxSelectionSet> segments = std::exchange(m_triadSegments, nullptr)) {
        segments->RemoveAll();
        GetSelectionSetMgr()->Remove(kTriadSegments, segments);
    }
    m_picks = nullptr;
    m_dialog.reset();
    // From here on OnActivate counts as a new start again.
    m_placement.reset();
    m_parent = nullptr;
    m_lockedFields = 0;
}

// --- Steps -----------------------------------------------------------------------------------------------------------

CGUCSTriadInserterState* QVxCGUCSState::GetTriadInserter()
{
    // Steps are created when first asked for and then kept until OnTerminate, so comparing a step
    // with the member pointer tells which one it is.
    if (!m_inserter)
        m_inserter = std::make_unique<CGUCSTriadInserterState>(this);
    return m_inserter.get();
}

CGUCSTriadSelectorState* QVxCGUCSState::GetTriadSelector()
{
    if (!m_selector)
        m_selector = std::make_unique<CGUCSTriadSelectorState>(this, GetTriadSegmentSelectionSet());
    return m_selector.get();
}

CGUCSDirPointSelectorState* QVxCGUCSState::GetDirPointSelector()
{
    if (!m_dirPointSelector)
        m_dirPointSelector = std::make_unique<CGUCSDirPointSelectorState>(this);
    return m_dirPointSelector.get();
}

CGUCSAssociativePlacementState* QVxCGUCSState::GetAssociativePlacementState()
{
    if (!m_associativePlacement)
        m_associativePlacement = std::make_unique<CGUCSAssociativePlacementState>(*this);
    return m_associativePlacement.get();
}

ZOxState* QVxCGUCSState::GetActiveStep() const
{
    // The associative placement is a sequence, not a selector; what picks at that moment is the
    // step inside it. The selection set and the filter below are therefore those of the inner
    // step.
    return m_current && m_current == m_associativePlacement.get() ? m_associativePlacement->GetCurrentStep()
                                                                  : m_current;
}

SmartPtr<ZOxSelectionSet> QVxCGUCSState::GetSelectionSet() const
{
    // Null while no step runs or when the active one isn't a selector.
    const auto* selector = dynamic_cast<const QVxSelectorState*>(GetActiveStep());
    return selector ? selector->GetSelectionSet() : nullptr;
}

ZOxSelectionFilter* QVxCGUCSState::GetSelectionFilter() const
{
    const auto* selector = dynamic_cast<const QVxSelectorState*>(GetActiveStep());
    return selector ? selector->GetFilter() : nullptr;
}

bool QVxCGUCSState::IsOwnStep(const ZOxState* step)
{
    // The getters create what doesn't exist yet, so asking about a foreign step brings all four
    // steps into being. A null step is ruled out first.
    return step && (step == GetTriadInserter() || step == GetTriadSelector() || step == GetDirPointSelector() ||
                    step == GetAssociativePlacementState());
}

void QVxCGUCSState::SetNextStep(ZOxState* step, int64_t code)
{
    // A step of this state is left in m_next and this state is activated again, which then hands
    // it out through OnNextState. A foreign step is passed to the resolver directly and m_next
    // stays as it was. While this state is inactive, an own step is just noted and a foreign one
    // is dropped.
    const bool isOwn = IsOwnStep(step);
    if (isOwn)
        m_next = step;
    if (IsActive())
        GetResolver()->ReActivate(isOwn ? this : step, code);
}

ZOxState* QVxCGUCSState::OnNextState(ZOxState*)
{
    // The step before is remembered so that cancelling the triad inserter can return to it. Taking
    // m_next out leaves it null, so a step isn't handed out twice unless OnChildFinished or
    // SetNextStep sets it again.
    m_previous = m_current;
    m_current = std::exchange(m_next, nullptr);
    if (m_triad) {
        // m_current must already be the new step here: the triad is a preview while the inserter
        // runs, and a rebuilt node derives its look from m_current.
        m_triad->SetIsPreview(m_current && m_current == m_inserter.get());
        if (m_triad->Dirty())
            RebuildTriadNode();
    }
    return m_current;
}

void QVxCGUCSState::GoToTriadSelector()
{
    // The old selection and hot zone go before the node is rebuilt. If the inserter has just
    // finished, m_current still points to it and the new node starts as a preview; OnNextState
    // corrects that once the selector is current.
    GetTriadSegmentSelectionSet()->RemoveAll();
    SetActiveHotZone(Triad::None, Triad::NoKind, {});
    RebuildTriadNode();
    m_next = GetTriadSelector();
}

void QVxCGUCSState::OnChildFinished(ZOxState* child, int64_t reason)
{
    // Once the request has been executed, the end of a step must neither choose another step nor
    // execute again, whatever its reason. OnDone relies on this, as it executes first and
    // terminates the context afterwards.
    if (m_isExecuted) {
        m_next = nullptr;
        return;
    }
    // Reasons not tested for in a branch leave m_next alone, so a step that SetNextStep has put
    // there, as Back and Relocate do, is kept.
    const bool isDone = reason == yux::kDone, isCancelled = reason == yux::kCancel;
    if (child == m_inserter.get()) {
        // Relocating from the triad selector and then cancelling leads back to the selector. If
        // the inserter was the first step, m_previous is null and no step follows.
        if (isCancelled)
            m_next = m_previous;
        else if (isDone) {
            m_placementKind = ComputePlacementKind();
            if (m_placementKind == Free)
                return GoToTriadSelector();
            // The origin now sits on a point of the model. Offsets, angles and directions belonged
            // to the earlier place, so they are dropped and the directions are picked from the
            // start.
            m_placement->ClearOffsetsAndAngles();
            for (const Reference reference : {Reference::XDirection, Reference::YDirection, Reference::ZDirection})
                m_placement->GetRequestData().SetReference(reference, {});
            m_next = GetAssociativePlacementState();
        }
    } else if (child == m_selector.get()) {
        if (isCancelled)
            m_next = nullptr;
        else if (reason == yux::kReplaced)
            GoToTriadSelector();
        else if (isDone)
            switch (m_placement->GetActiveKind()) {
            // The part picked decides what follows: none ends the chain, the origin places the
            // triad anew, a point asks for a direction, and the other kinds return to picking a
            // part.
            case Triad::NoKind:
                m_next = nullptr;
                break;
            case Triad::OriginKind:
                m_next = GetTriadInserter();
                break;
            case Triad::PointKind:
                m_next = GetDirPointSelector();
                break;
            default:
                GoToTriadSelector();
            }
    } else if (child == m_dirPointSelector.get()) {
        if (isDone || isCancelled)
            GoToTriadSelector();
    } else if (child == m_associativePlacement.get()) {
        // A cancel doesn't reach ExecuteIfComplete, so nothing is executed then.
        if (isCancelled || (isDone && ExecuteIfComplete()))
            m_next = nullptr;
    }
}

// --- What is defined -------------------------------------------------------------------------------------------------

QVxCGUCSState::EPlacement QVxCGUCSState::ComputePlacementKind() const
{
    // The origin alone decides: directions without an origin point still count as Free.
    return m_placement->GetRequestData().GetReference(Reference::Origin).GetPoint() ? Associative : Free;
}

bool QVxCGUCSState::IsDefinitionComplete() const
{
    // A free placement needs no points at all. A kind that is neither of the two is incomplete.
    if (m_placementKind != Associative)
        return m_placementKind == Free;
    const KYxUCSOffsetPlacement::Points points = m_placement->GetRequestData().GetPoints();
    const bool hasX = bool(points[Reference::XDirection]), hasY = bool(points[Reference::YDirection]);
    // With an origin, either both X and Y are given or no direction at all. Origin alone is
    // complete, and so is origin with X and Y; origin with just X, or with just Z, is not.
    return points[Reference::Origin] && ((hasX && hasY) || (!hasX && !hasY && !points[Reference::ZDirection]));
}

bool QVxCGUCSState::ExecuteIfComplete()
{
    if (!IsDefinitionComplete())
        return false;
    // Set before the request runs, so it holds even if the document refuses the change. True
    // therefore means that the request was attempted, not that it succeeded.
    m_isExecuted = true;
    ExecuteRequest();
    return true;
}

// The document tells the user when the change fails.
void QVxCGUCSState::ExecuteRequest()
{
    // The triad goes in any case, also when an unchanged edit returns early below.
    RemoveTriadNode();
    const QVxCGUCSRequestData& data = m_placement->GetRequestData();
    if (m_isEditing && !data.HasChanged()) // one that has lost its corner for a while would lose it for good
        return;
    // The cast gives both branches a common type; without it the conditional expression wouldn't
    // compile.
    const SmartPtr<QVxCGUCSRequest> request = m_isEditing
                                                  ? SmartPtr<QVxCGUCSRequest>(MakeCounted<QVxCGUCSEditRequest>(&data))
                                                  : MakeCounted<QVxCGUCSRequest>(&data);
    if (GetDocument()->ProcessChangeRequest(*request).IsOk())
        UpdateViews(ZOX_UPDATE_SCENE);
}

void QVxCGUCSState::KeepPick(const SmartPtr<ZOxSelectionSet>& pick)
{
    m_picks->Union(pick);
}

// Another window has taken points away: they are picked anew, and with the origin all of them.
void QVxCGUCSState::OnLost(SmartPtr<ZOxSelectionSet>)
{
    QVxCGUCSRequestData& data = m_placement->GetRequestData();
    const auto isLost = [&](Reference reference) { return data.GetReference(reference).IsLost(data.GetUCS().get()); };
    constexpr Reference kDirections[] = {Reference::XDirection, Reference::YDirection, Reference::ZDirection};
    // Kept in a variable because ClearReferences below wipes what isLost looks at, while the
    // choice of the next step still depends on it.
    const bool isOriginLost = isLost(Reference::Origin);
    if (!isOriginLost && std::ranges::none_of(kDirections, isLost))
        return; // others were picked since
    if (isOriginLost)
        data.ClearReferences();
    for (const Reference reference : kDirections)
        if (isLost(reference))
            data.SetReference(reference, {});
    m_placementKind = ComputePlacementKind();
    m_placement->UpdatePlacement();
    // The associative placement starts at X if X is missing, otherwise at Y. So if X was lost and
    // Y kept, the user picks X and then Y again.
    SetNextStep(isOriginLost ? static_cast<ZOxState*>(GetTriadInserter()) : GetAssociativePlacementState(), yux::kNext);
}

void QVxCGUCSState::RemoveLastReference()
{
    QVxCGUCSRequestData& data = m_placement->GetRequestData();
    // Takes away one reference per call, the latest in picking order. With origin, X and Y set,
    // the first call drops Y, the second X, the third the origin, which makes the placement free
    // and returns to the inserter. Z isn't considered, and with none of the three set nothing
    // happens.
    for (const Reference reference : {Reference::YDirection, Reference::XDirection, Reference::Origin}) {
        if (!data.GetReference(reference).GetPoint())
            continue;
        data.SetReference(reference, {});
        if (reference == Reference::Origin) {
            m_placementKind = ComputePlacementKind();
            return SetNextStep(GetTriadInserter(), yux::kNext);
        }
        return SetNextStep(GetAssociativePlacementState(), yux::kNext);
    }
}

// --- Values and keys -------------------------------------------------------------------------------------------------

void QVxCGUCSState::ShowDragAngle(double angle)
{
    // Turns the upper half of a full turn into a negative angle, in radians: 3π/2 is shown as
    // −π/2, while π stays π. At most one turn is taken off, and negative angles pass unchanged.
    m_dialog->ShowAngle(angle > std::numbers::pi ? angle - 2 * std::numbers::pi : angle);
}

// Where the fields show offsets the text is the offset itself; otherwise it says how much further.
void QVxCGUCSState::ApplyTyped(const QVxCGUCSDialog::TypedValue& typed, const CString& text)
{
    // The inserter's fields show offsets, and so does a zone whose axis is aligned with its
    // reference. With 12 in such a field, typing 5 makes the offset 5; in another field 5 means 5
    // further.
    const bool showsOffsets = m_current && m_current == m_inserter.get();
    if (showsOffsets || m_placement->IsAxisAlignedWithReference(typed.zone))
        m_placement->SetValueExpression(text, typed.zone);
    else
        m_placement->ApplyValueText(text, typed.zone);
    m_placement->UpdatePlacement();
    UpdateTriadNode();
}

bool QVxCGUCSState::OnValueCommitted(const ZOxHeadsUpDisplayEditField& field, const CString& text)
{
    // A text the user hasn't touched is accepted but not applied, or leaving a field would move
    // the triad by a value nobody typed.
    if (m_dialog->IsUntouched(field, text))
        return true;
    const std::optional<QVxCGUCSDialog::TypedValue> typed = m_dialog->ParseFieldValue(field, text);
    if (typed)
        ApplyTyped(*typed, text);
    return typed.has_value();
}

bool QVxCGUCSState::OnValueChanged(const ZOxHeadsUpDisplayEditField& field, const CString& text)
{
    // Applies the value while the user is still typing. Text that can't be parsed is passed over
    // here; on commit it is reported by a false result.
    if (!field.HasError())
        OnValueCommitted(field, text);
    return true;
}

int QVxCGUCSState::ClassifyKey(const YUxEvent& event) const
{
    // Press and release are classified alike, so a caller can match the two.
    if (event.message != WM_KEYDOWN && event.message != WM_KEYUP)
        return yux::kContinue;
    if (event.wParam == VK_ESCAPE)
        return yux::kCancel;
    // During the associative placement Enter means nothing here and the key goes on; Esc cancels
    // in any step.
    const bool takesEnter = m_current && m_current != m_associativePlacement.get();
    return event.wParam == VK_RETURN && takesEnter ? yux::kDone : yux::kContinue;
}

bool QVxCGUCSState::FilterKey(const MSG* message, const ZOxHeadsUpDisplayEditField* field) const
{
    // Backspace counts here unless a field is being edited, where it is needed for the text. Of
    // the other keys Esc alone gives true; Enter doesn't.
    if (message->message == WM_KEYDOWN && message->wParam == VK_BACK)
        return !field || !field->IsInEdit();
    YUxEvent event;
    event.message = message->message;
    event.wParam = message->wParam;
    return ClassifyKey(event) == yux::kCancel;
}

// --- The triad -------------------------------------------------------------------------------------------------------

void QVxCGUCSState::SetActiveHotZone(Triad::EHotZone zone, Triad::EKind kind, Triad::EAxisType axis)
{
    m_placement->SetActiveHotZone(zone, kind, axis);
}

void QVxCGUCSState::EndHotZoneEdit()
{
    // In the associative placement the set is left as it is.
    if (IsPicking())
        GetTriadSegmentSelectionSet()->RemoveAll();
    UpdateTriadNode();
}

void QVxCGUCSState::ExitHotZone(bool isBack)
{
    EndHotZoneEdit();
    if (!isBack)
        return;
    // The zone is cleared before the step changes. With kReplaced, a running triad selector ends
    // in GoToTriadSelector and so begins afresh.
    SetActiveHotZone(Triad::None, Triad::NoKind, {});
    SetNextStep(GetTriadSelector(), yux::kReplaced);
}

bool QVxCGUCSState::IsPicking() const
{
    // The inserter, the triad selector and the direction point selector count as picking; the
    // associative placement doesn't, although a selector runs inside it.
    return m_current && m_current != m_associativePlacement.get();
}

bool QVxCGUCSState::CanManipulate(const SmartPtr<ZOxSelectionSet>&) const
{
    // While the inserter runs, or before there is a step, the triad can be manipulated as long as
    // no hot zone is active. In the other steps it always can.
    return (m_current && m_current != m_inserter.get()) || !m_placement->GetActiveHotZone();
}

SmartPtr<ZOxSelectionSet> QVxCGUCSState::GetTriadSegmentSelectionSet()
{
    if (!m_triadSegments) {
        m_triadSegments = GetSelectionSetMgr()->Add(kTriadSegments);
        m_triadSegments->SetColor(
            KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme()->GetPrimarySelectColor());
    }
    return m_triadSegments;
}

uint32_t QVxCGUCSState::GetAssociatedSegments() const
{
    const KYxUCSOffsetPlacement::Points points = m_placement->GetRequestData().GetPoints();
    // A bit mask of the parts tied to points of the model. Origin and X, for example, give
    // OriginSphere | DragX | RotateX. Z adds nothing, which matches RemoveLastReference: a mask of
    // 0 disables Back.
    return (points[Reference::Origin] ? uint32_t(Triad::OriginSphere) : 0) |
           (points[Reference::XDirection] ? Triad::DragX | Triad::RotateX : 0) |
           (points[Reference::YDirection] ? Triad::DragY | Triad::RotateY : 0);
}

TQuRef<VOxDisplayListItem> QVxCGUCSState::FindTriadItem(Triad::EHotZone zone) const
{
    return m_triad ? m_triad->GetDisplayList()->FindItem(zone) : nullptr;
}

void QVxCGUCSState::UpdateScene() const
{
    if (const ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument())
        document->UI()->UpdateViews(ZOX_UPDATE_SCENE);
}

void QVxCGUCSState::CreateTriadNode()
{
    // Does nothing if the node exists, so steps can call it just to be sure of one.
    if (m_triad || !m_parent)
        return;
    // On the first activation no step is current yet, and the triad starts as a preview;
    // OnNextState settles the look.
    const bool isPreview = !m_current || m_current == m_inserter.get();
    m_triad = TQuOwned(new CGUCSTriadNode(CGUCSTriadNode::Look{
        .isPreview = isPreview, .selectable = GetSelectableSegments(), .associated = GetAssociatedSegments()}));
    m_parent->AddChild(m_triad);
    m_triadPath = GetEditContext()->GetScenePath();
    // With no path from the edit context, the path is built from the scene root and the parent.
    // The triad must come last, as the path names the occurrence that is made visible.
    if (m_triadPath.IsEmpty()) {
        m_triadPath.Push(GetActiveDocument()->GetSceneRoot());
        m_triadPath.Push(m_parent);
    }
    m_triadPath.Push(m_triad);
    QVxSceneNodeUtil::MakeNodeOccurenceVisible(*m_triad, m_triadPath);
}

void QVxCGUCSState::UpdateTriadNode()
{
    if (!m_triad)
        return;
    m_triad->UpdateDisplayList(m_placement->GetPlacement(), GetAssociatedSegments());
    UpdateScene();
}

void QVxCGUCSState::RemoveTriadNode()
{
    if (!m_triad)
        return;
    // The visibility attribute is taken off while the node is still in the scene.
    QVxSceneNodeUtil::RemoveOccurenceVisibilityAttribute(*m_triad);
    if (m_parent)
        m_parent->RemoveChild(m_triad);
    m_triad.reset();
    UpdateScene();
}

void QVxCGUCSState::RebuildTriadNode()
{
    // The look is passed to the node when it is constructed, so a change of step or selectable
    // parts needs a new node; UpdateTriadNode then gives it the current placement.
    RemoveTriadNode();
    CreateTriadNode();
    UpdateTriadNode();
}

// --- Commands --------------------------------------------------------------------------------------------------------

void QVxCGUCSState::OnDone()
{
    // While the definition is incomplete, the command simply goes on.
    if (ExecuteIfComplete())
        KAxDocUtil::GetActiveDocument()->UI()->TerminateActiveContext(yux::kDone);
}

void QVxCGUCSState::OnUpdateDone(CCmdUI* ui)
{
    // The inserter has to be excluded separately: without an origin point the placement is Free
    // and counts as complete before the user has accepted a place.
    ui->Enable(IsDefinitionComplete() && m_current != m_inserter.get());
}

void QVxCGUCSState::OnCancelCommand()
{
    KAxDocUtil::GetActiveDocument()->UI()->TerminateActiveContext(yux::kCancel);
}

void QVxCGUCSState::OnRelocateTriad()
{
    // The references stay as they are for now; OnChildFinished replaces the directions if the
    // inserter ends on a point of the model.
    SetNextStep(GetTriadInserter(), yux::kNext);
}

void QVxCGUCSState::OnUpdateRelocateTriad(CCmdUI* ui)
{
    ui->Enable(m_current != m_inserter.get());
}

void QVxCGUCSState::OnExtendContextMenu(ZOxMenuContext* menuContext)
{
    menuContext->AppendMenuResource(IDM_UCS_DONE);
    ZOxContextualCommands::Get().InsertContextualCommand(UINT(-1), menuContext, ZOX_CONTEXTUAL_BACK);
    menuContext->AppendMenuResource(IDM_UCS_RELOCATE);
    menuContext->AppendMenuResource(IDM_SEPARATOR);
    menuContext->AppendMenuResource(IDM_UCS_CANCEL);
}

bool QVxCGUCSState::OnContextualCmd(UINT id)
{
    if (id != ZOX_CONTEXTUAL_BACK)
        return false;
    RemoveLastReference();
    return true;
}

bool QVxCGUCSState::OnUpdateContextualCmd(UINT id, CCmdUI* ui)
{
    if (id != ZOX_CONTEXTUAL_BACK)
        return false;
    ui->Enable(GetAssociatedSegments() != 0);
    return true;
}

// --- Directions of the axes ------------------------------------------------------------------------------------------

CGUCSAssociativePlacementState::CGUCSAssociativePlacementState(QVxCGUCSState& owner) : m_owner(owner) {}

// Defined here, where the selector's type is complete, as destroying the unique_ptr requires.
CGUCSAssociativePlacementState::~CGUCSAssociativePlacementState() = default;

YUxEventTarget* CGUCSAssociativePlacementState::OnActivate()
{
    if (!m_selector)
        m_selector = std::make_unique<CGUCSAssocDirPointSelectorState>(&m_owner);
    // X comes before Y. If X already has its point, after Back or after a lost Y, the sequence
    // resumes at Y.
    const bool hasX = bool(m_owner.GetPlacementData()->GetRequestData().GetReference(Reference::XDirection).GetPoint());
    m_owner.SetActiveHotZone(hasX ? Triad::PointY : Triad::PointX, Triad::PointKind,
                             hasX ? WAxTriadTypes::YAxis : WAxTriadTypes::XAxis);
    m_next = m_selector.get();
    // Makes sure that there is a node to update; an existing one is kept.
    m_owner.CreateTriadNode();
    m_owner.UpdateTriadNode();
    return nullptr;
}

void CGUCSAssociativePlacementState::OnTerminate(int64_t)
{
    m_next = m_current = nullptr;
    m_selector.reset();
}

void CGUCSAssociativePlacementState::OnChildFinished(ZOxState*, int64_t reason)
{
    // One selector serves both axes, and the active hot zone tells which was picked. It has to be
    // read before it is moved on to Y.
    const bool wasX = m_owner.GetPlacementData()->GetActiveHotZone() == Triad::PointX;
    // After Y, or when the pick ended in any way other than done, no inner step follows and the
    // sequence ends; the owner then decides in its own OnChildFinished whether to execute.
    m_next = nullptr;
    if (reason == yux::kDone && wasX) {
        m_owner.SetActiveHotZone(Triad::PointY, Triad::PointKind, WAxTriadTypes::YAxis);
        m_next = m_selector.get();
    }
    m_owner.UpdateTriadNode();
}
