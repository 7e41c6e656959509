/*
 * Runs the definition of one interface, from the first pick to the change request. OnActivate
 * builds the dialog, the set of picks and the two steps in the view: picking, and a null state
 * that waits once something is picked. m_pending names the step to start next, and OnChildFinished
 * chooses it by whether m_picks holds anything. An empty m_edited means a new interface; otherwise
 * LoadInterface first fills the dialog, the engine and the picks from the model. ApplyInterface
 * turns all of this into one composite request and then makes ready for another pick.
 */
#include "Command/CompInterface/CompInterfaceDlgState.h"

#include "Command/CompInterface/CompInterfaceDlg.h"
#include "Command/CompInterface/Dialog/Resources.h"
#include "Command/CompInterface/GeomSelectionState.h"
#include "Command/CompInterface/Resources.h"
#include "Command/Navigation/Resources.h"
#include "KU/SelectionSetMgr.h"
#include "QvSrv/WorkFeature/ReferenceUtil.h"
#include "QvSrv/WorkFeature/WorkFeatureResizeReq.h"
#include "Scene/Mesh/MeshSelInferEngine.h"
#include "Scene/Special/InterfaceVisibilityCmd.h"
#include "Util/DialogUtil.h"
#include "ZOSrv/CompositeRequest.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Frame/View.h"
#include "ZOUI/MenuContext.h"
#include "ky/Resources.h"

namespace {
constexpr wchar_t kGeometrySet[] = L"QVxGeomSelectionSet";

// "Mate:1": the interface has it because the user gave it none.
bool IsGivenName(const std::wstring& name)
{
    // For "Mate:1" the colon is at 4 and the text before it, "Mate", is compared with the name of
    // each type. What follows the colon is not looked at, and a name without a colon counts as the
    // user's own.
    const size_t colon = name.find(L':');
    if (colon == std::wstring::npos)
        return false;
    for (uint32_t type = KYxInterfaceUtil::Mate; type <= KYxInterfaceUtil::Composite; ++type)
        if (name.substr(0, colon) == KYxInterfaceUtil::GetTypeName(KYxInterfaceUtil::EConstraintType(type)))
            return true;
    return false;
}
} // namespace

BEGIN_MESSAGE_MAP(QVxCompInterfaceDlgState, QVxGeomSelectionDlgState)
ON_FRAMEWORK_EVENT(DIALOG_FOCUS_CHANGED, OnFocusChanged)
END_MESSAGE_MAP()

QVxCompInterfaceDlgState::QVxCompInterfaceDlgState(QVxGeomSelectionCmd* command,
                                                   const SmartPtr<QVxCompInterfaceSelection>& edited)
    : QVxGeomSelectionDlgState(command)
{
    m_engine = std::make_unique<QVxInferenceEngine>();
    m_engine->SetIsJoinpin(true);
    if (!edited || !edited->GetInterfaceId(m_edited, m_query, true))
        return;
    m_component = edited->GetPath();
    m_component.Pop();
    m_isSuppressed = m_query->IsSuppressed(m_edited);
    if (const std::wstring name = m_query->GetName(m_edited); !IsGivenName(name))
        SetName(name);
    std::vector<std::wstring> matchNames;
    m_query->GetMatchList(m_edited, matchNames);
    SetMatchList(matchNames);
}

QVxCompInterfaceDlgState::~QVxCompInterfaceDlgState() = default;

QVxCompInterfaceDlg* QVxCompInterfaceDlgState::GetInterfaceDialog() const
{
    return static_cast<QVxCompInterfaceDlg*>(GetDialog());
}

// --- Life ------------------------------------------------------------------------------------------------------------

YUxEventTarget* QVxCompInterfaceDlgState::OnActivate()
{
    QVxGeomSelectionDlgState::OnActivate();
    // Activated again after ApplyInterface, the state still has its dialog, picks and observers; a
    // second round would add the observers twice.
    if (GetDialog())
        return nullptr;
    const TQuRef<KYxComponent> component = KYxComponent::Of(GetDocument()->GetTQuDb());
    SetDialog(std::make_unique<QVxCompInterfaceDlg>(this, component->GetFragment()));
    // OnInitDialog reads the edit mode, so it is set before CreateDialogWindow.
    GetDialog()->SetEditMode(IsInEditMode());

    // The set must exist before the window: InitControls asks HasGeometry while the window is
    // being created.
    m_picks = GetSelectionSetMgr()->Add(kGeometrySet);
    m_picks->AddObserver(GetGeomSelSetObserver());
    m_picks->AddObserver(&m_lossObserver);
    m_engine->Reset(m_picks, nullptr, nullptr, KYxAssyTypes::Mate);
    // Loaded before the window too, because OnInitDialog copies the values of the state into the
    // controls.
    if (IsInEditMode())
        LoadInterface();

    const auto adjustor = std::make_shared<QVxGeomSelectionAdjustor>(m_engine.get());
    QVxSelectAdjustorUtil::AddSelectionInferEngines(adjustor.get());
    m_picking = std::make_unique<QVxGeomSelectionState>(m_command, m_picks, m_engine.get(), 0, adjustor);
    m_nullState = std::make_unique<QVxGeomSelectionNullState>(*this);

    GetDialog()->CreateDialogWindow();
    GetDialog()->ShowWindow(SW_SHOW);
    // The button can be found only once the window exists, so the synchronizer is the last of
    // these observers to join.
    auto* const button = static_cast<QVxSelectButton*>(GetDialog()->GetDlgItem(IDC_GEOM_SELECT_1));
    m_synchronizer = std::make_unique<QVxSelectButtonSyncronizer>(m_picks, button);
    m_picks->AddObserver(m_synchronizer.get());
    InitRVECStates();
    m_pending = m_picking.get();
    return nullptr;
}

void QVxCompInterfaceDlgState::OnTerminate(int64_t reason)
{
    // Set first: emptying the picks and ending the children below must not start another pick.
    // PickAnew and OnChildFinished both return at once when they see it.
    m_isClosing = true;
    if (m_picks) {
        // The loss observer leaves before the set is emptied, so the emptying is not taken for a
        // loss in the model. The other two leave afterwards.
        m_picks->RemoveObserver(&m_lossObserver);
        m_picks->RemoveAll();
        m_picks->RemoveObserver(m_synchronizer.get());
        m_picks->RemoveObserver(GetGeomSelSetObserver());
        GetSelectionSetMgr()->Remove(kGeometrySet, m_picks);
    }
    m_synchronizer.reset();
    m_picking.reset();
    m_nullState.reset();
    QVxGeomSelectionDlgState::OnTerminate(reason);
}

// --- What the user edits ---------------------------------------------------------------------------------------------

SmartPtr<VOxSelection> QVxCompInterfaceDlgState::MakePick() const
{
    const auto geometry = TQuRefCast<KYxInterfaceGeometry>(m_query->GetGeometry(m_edited));
    const SmartPtr<VOxSelection> pick =
        geometry ? QVxReferenceUtil::MakeSelection(geometry->GetReference(), m_component) : nullptr;
    PkGePoint3d point;
    // The stored point goes through the inverse of ToComponent before it is set on the pick. If
    // that transform were a shift of 10 along x, a stored x of 12 would become 2.
    if (pick && m_query->GetSelectionPoint(m_edited, point))
        pick->SetClosestPoint(QVxInferenceEngine::ToComponent(pick).inverse() * point);
    return pick;
}

void QVxCompInterfaceDlgState::LoadInterface()
{
    const KYxInterfaceId& id = m_edited;
    const auto load = [](const TQuRef<KYxReal>& parameter, const auto& keepParameter, const auto& keepText) {
        if (parameter)
            keepParameter(parameter);
        keepText(parameter ? parameter->GetEquation() : std::wstring());
    };
    QVxGeomSelectionDlg& dialog = *GetDialog();
    load(
        m_query->GetNominalParameter(id), [&](const auto& parameter) { dialog.SetModifier(parameter); },
        [&](const std::wstring& text) { SetModifier(text); });
    load(
        m_query->GetMinimumParameter(id), [&](const auto& parameter) { dialog.SetMinLimit(parameter); },
        [&](const std::wstring& text) { SetMinLimit(text); });
    load(
        m_query->GetMaximumParameter(id), [&](const auto& parameter) { dialog.SetMaxLimit(parameter); },
        [&](const std::wstring& text) { SetMaxLimit(text); });
    SetUseNominal(m_query->UsesNominal(id));
    SetUseMinLimit(m_query->UsesMinimum(id));
    SetUseMaxLimit(m_query->UsesMaximum(id));

    const KYxInterfaceUtil::EConstraintType type = m_query->GetConstraintType(id);
    // For a composite nothing is converted, and the engine keeps the Mate given to Reset in
    // OnActivate.
    if (type < KYxInterfaceUtil::Composite) {
        const EType edited = KYxInterfaceUtil::ToConstraintType(type);
        m_engine->SetConstraintType(edited);
        dialog.SetEditingConstraintType(edited);
    }
    FlipVectorSelection(0, m_query->IsFlipped(id));
    // One flag serves several types: outside for Tangent, opposed for Insert, and the reverse of
    // forward for motion, where a flag of true gives SetForwardMotionSolution(false). Flush needs
    // no flag, since it is itself the mate that is not opposed.
    const bool isSecond = m_query->GetSolutionFlag(id);
    if (type == KYxInterfaceUtil::Flush)
        m_engine->SetMateOpposedSolution(false);
    else if (type == KYxInterfaceUtil::Tangent)
        SetOutsideSolution(isSecond);
    else if (type == KYxInterfaceUtil::Insert)
        SetOpposedInsertSolution(isSecond);
    else if (type >= KYxInterfaceUtil::Rotation)
        SetForwardMotionSolution(!isSecond);

    if (const SmartPtr<VOxSelection> pick = MakePick())
        m_picks->Add(pick);
}

// --- The steps in the view -------------------------------------------------------------------------------------------

ZOxState* QVxCompInterfaceDlgState::OnPreviousState(ZOxState*)
{
    m_pending = m_picking.get();
    return ActivatePending();
}

void QVxCompInterfaceDlgState::OnChildFinished(ZOxState* child, int64_t reason)
{
    // Replaced means that this state switched the child itself, as PickAnew does, so no next step
    // is to be chosen here.
    if (m_isClosing || reason == yux::kReplaced)
        return;
    // Escape in a step that is not a controller is handed on as a key, and the same step is set to
    // run again.
    if (reason == yux::kCancel && !IsController(child)) {
        OnKeyInView(VK_ESCAPE);
        m_pending = child;
        return;
    }
    const bool isPicked = HasGeometry();
    m_pending = isPicked ? static_cast<ZOxState*>(m_nullState.get()) : m_picking.get();
    if (child == m_picking.get())
        GetInterfaceDialog()->OnGeomSelectionFinished();
    else
        GetDialog()->SetGeomButtonDownStates(!isPicked, false, false);
}

SmartPtr<ZOxSelectionSet> QVxCompInterfaceDlgState::GetGeomSelectionSet() const
{
    return GetGeomSelectionState() ? m_picks : nullptr;
}

ZOxSelectionFilter* QVxCompInterfaceDlgState::GetGeomSelectionFilter() const
{
    return GetGeomSelectionState() ? m_picking->GetFilter() : nullptr;
}

QVxGeomSelectionState* QVxCompInterfaceDlgState::GetGeomSelectionState() const
{
    // A picking state that exists but is not the active child counts as none, which also makes
    // GetGeomSelectionSet and GetGeomSelectionFilter return null outside picking.
    return m_active && m_active == m_picking.get() ? m_picking.get() : nullptr;
}

void QVxCompInterfaceDlgState::PickAnew()
{
    if (m_isClosing || !m_picking)
        return;
    GetDialog()->OnSelectionsChanged(false);
    GetDialog()->SetGeomButtonDownStates(true, false, false);
    // Passing kReplaced keeps OnChildFinished from choosing a next step for the child that ends
    // here.
    ActivateSubState(m_picking.get(), yux::kReplaced);
}

// The button that picks lets go of what was picked.
int QVxCompInterfaceDlgState::OnFocusChanged(const QVxDialogFocusChangeData* change)
{
    if (change->GetNewFocus() == IDC_GEOM_SELECT_1 && m_picks) {
        // Emptied first, so that the refresh in PickAnew finds no geometry and disables OK and
        // Apply.
        m_picks->RemoveAll();
        PickAnew();
    }
    return 0;
}

void QVxCompInterfaceDlgState::SetConstraintType(EType type)
{
    m_engine->SetConstraintType(type);
    if (!m_picking)
        return;
    m_picking->SetCursorShape(m_picking->GetCursorShape());
    KAxDocUtil::BringToFront(GetActiveDocument()); // there the picks are judged
    // Revalidating may drop a pick that does not suit the new type. Only that change, from some
    // geometry to none, starts a new pick; a set that was empty before goes on as it was.
    const bool hadGeometry = HasGeometry();
    m_engine->RevalidateSelections();
    m_picking->ResetBasicFilters(false);
    if (hadGeometry && !HasGeometry())
        PickAnew();
}

void QVxCompInterfaceDlgState::EnablePickComponentFirst(bool enable)
{
    m_picking->EnablePickComponentFirst(enable);
}

bool QVxCompInterfaceDlgState::ExtendSceneContextMenu(ZOxMenuContext* menu)
{
    if (!menu || !HasGeometry())
        return false;
    menu->AppendMenuResource(IDM_VIEW_SECTION);
    if (IsInEditMode())
        menu->AppendMenuResource(IDM_FINISH_COMPONENT_INTERFACE);
    else
        ZOxContextualCommands::Get().InsertContextualCommand(0, menu, ZOX_CONTEXTUAL_APPLY);
    return false;
}

// --- The request -----------------------------------------------------------------------------------------------------

void QVxCompInterfaceDlgState::ApplyInterface(JAxResult& result)
{
    QVxJoinpinModifierLimitsData limits{.usesNominal = GetUseNominal(),
                                        .usesMinimum = GetUseMinLimit(),
                                        .minimum = GetMinLimit(),
                                        .usesMaximum = GetUseMaxLimit(),
                                        .maximum = GetMaxLimit()};
    const EType type = GetConstraintType();
    // A directed angle takes no limits either. They are cleared from this local copy, not from the
    // state itself.
    if (!KYxAssyTypes::IsLimitable(type) ||
        (type == KYxAssyTypes::Angle && GetAngleSolution() == QVxGeomUtil::EAngleSolution::Directed))
        limits.Clear();

    KAxDocUtil::BringToFront(GetActiveDocument()); // the user may have looked at another one
    std::vector<std::wstring> matchNames;
    GetMatchList(matchNames);
    // Kept aside, since m_picks is emptied below and must be filled again if the request fails.
    const SmartPtr<ZOxSelection> pick = GetPick();
    const SmartPtr<ZOxChangeRequest> definition =
        m_engine->GetInterfaceRequest(GetModifier(), limits, m_edited, GetName(), matchNames, m_isSuppressed);
    if (!definition) {
        result = JAxResult(MSG_KY_NO_INTERFACE_GEOMETRY);
        return;
    }
    const auto request = MakeCounted<ZOxGenericCompositeRequest>(MSG_DEFINE_INTERFACE, TQU_CHANGES_MODEL);
    std::vector<TQuRef<KYxGeometry3>> origins;
    QVxOriginPreviewHelper::Picks originPicks;
    m_originPreview.GetSelectedGeometries(origins, originPicks);
    if (!origins.empty()) {
        m_originPreview.AutoResizeSelectedGeometries(false);
        m_originPreview.ClearSelectedGeometries();
        request->AddRequest(MakeCounted<JYxWorkGeometryResizeRequest>(origins));
    }
    request->AddRequest(definition);
    GetPreviewSelectionSet()->RemoveAll();
    GetPreSelectionSet()->RemoveAll();
    m_picks->RemoveAll();

    result = GetDocument()->ProcessChangeRequest(*request);
    m_pending = m_picking.get();
    if (result.IsError()) {
        m_picks->Add(pick);
        m_originPreview.AddSelectedGeometries(originPicks);
        m_originPreview.AutoResizeSelectedGeometries(true);
    } else {
        // From here IsInEditMode is false: InitControls below shows the title for a new interface,
        // and the next ApplyInterface defines one instead of changing the old.
        m_edited = {};
        m_query = nullptr;
        QVxInterfaceVisibilityCmd::SetJoinpinVisibility(true); // the user wants to see what he has made
    }
    UpdateViews(ZOX_UPDATE_SCENE);
    GetDialog()->InitControls();
    GetResolver()->ReActivate(this, yux::kReplaced);
}
