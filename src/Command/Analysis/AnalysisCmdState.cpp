/*
 * Runs one analysis command: sets up the picking states, fills the selection set from earlier
 * selections or from the stored analysis, opens the dialog and finally turns the picks into a
 * change request. The dialog drives it by starting and stopping picking, and its confirm, cancel
 * and apply notifications arrive through the message map. m_nextState names the child state that
 * is to run: waiting, picking faces or picking an axis. In CE and CRE the result is only displayed
 * and is removed in OnTerminate; elsewhere it is stored in the document. OnTerminate takes down
 * what OnActivate built, and the order there matters.
 */
#include "Command/Analysis/AnalysisCmdState.h"

#include "Command/Analysis/AnalysisDlg.h"
#include "Command/Analysis/AnalysisSelState.h"
#include "Command/Analysis/Resources.h"
#include "Control/Common/DialogKeys.h"
#include "JAx/Message.h"
#include "QvSrv/Analysis/AnalysisCommon.h"
#include "QvSrv/Analysis/AnalysisRequests.h"
#include "QvSrv/Collector/FaceSelection.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "QvSrv/Selection/Part/FeatureSelection.h"
#include "QvSrv/Selection/WorkFeature/WorkplaneSelection.h"
#include "QvSrv/WorkFeature/ReferenceUtil.h"
#include "QvVoObjects/Part/PieceBesideModel.h"
#include "Scene/Edit/EditListener.h"
#include "Scene/Part/Collector/GeometryFilter.h"
#include "Scene/Part/EdgeFilter.h"
#include "Scene/Part/FaceFilter.h"
#include "Scene/Work/WorkFeatureFilter.h"
#include "Vy-Qoj/Topology.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/Preferences/ColorScheme.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Command/Command.h"
#include "ZOUI/Command/EventTarget.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Command/TargetStateResolver.h"
#include "ZOUI/Frame/View.h"
#include "ZOUI/Resources.h"

#include <map>

// --- Kinds -----------------------------------------------------------------------------------------------------------

namespace {
// The map is a local static because kinds register from constructors in other sources, whose order
// at start-up is undefined. Being complete before the first kind's constructor ends, it also
// outlives kinds with static storage, so their destructors can still erase from it.
std::map<QVxATData::ATTYPE, const QVxATKind*>& AnalysisKinds()
{
    static std::map<QVxATData::ATTYPE, const QVxATKind*> kinds;
    return kinds;
}

const ZOxColorScheme& SelectColors()
{
    return *KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme();
}
} // namespace

QVxATKind::QVxATKind(QVxATData::ATTYPE type, MakeDialog makeDialog, MakePicking makePicking)
    : type(type), makeDialog(std::move(makeDialog)), makePicking(std::move(makePicking))
{
    // There is one entry per type: a second kind registered for the same type replaces the first.
    AnalysisKinds()[type] = this;
}

QVxATKind::~QVxATKind()
{
    AnalysisKinds().erase(type);
}

// Gives null for a type that nobody registered. MakePicking then falls back to the usual picking
// state, and GetDialog gives null, which ends the command in OnActivate.
const QVxATKind* QVxATKind::Find(QVxATData::ATTYPE type)
{
    const auto found = AnalysisKinds().find(type);
    return found == AnalysisKinds().end() ? nullptr : found->second;
}

// --- While nothing is picked -----------------------------------------------------------------------------------------

class QVxATCmdState::WaitingState : public ZOxTargetState
{
public:
    explicit WaitingState(QVxATCmdState& owner) : m_target(owner) {}
    YUxEventTarget* OnActivate() override { return &m_target; }

private:
    // Picks nothing, but keeps the keyboard working: while the view has the focus, keys pressed
    // there are passed on to the dialog through OnKeyInView.
    class Target : public ZOxDocEventTarget
    {
        DECLARE_MESSAGE_MAP()

    public:
        explicit Target(QVxATCmdState& owner) : m_owner(owner) {}

        YUxTargetStatus OnActivate() override
        {
            SetStatusText(0);
            return ZOxDocEventTarget::OnActivate();
        }
        // The prompt of whoever could pick before goes.
        YUxTargetStatus OnGetStatusText(YUxEvent*) override
        {
            SetStatusText(0);
            return {};
        }
        // Not an override: it is reached only through the ON_EVENT entry in the message map below.
        YUxTargetStatus OnKeyDown(YUxEvent* event)
        {
            m_owner.OnKeyInView(event->wParam);
            return {};
        }

    private:
        QVxATCmdState& m_owner;
    };

    Target m_target;
};

BEGIN_MESSAGE_MAP(QVxATCmdState::WaitingState::Target, ZOxDocEventTarget)
ON_EVENT(WM_KEYDOWN, OnKeyDown)
END_MESSAGE_MAP()

// --- From the start to the end ---------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxATCmdState, ZOxComplexState)
ON_FRAMEWORK_EVENT(DIALOG_CONFIRMED, OnConfirmed)
ON_FRAMEWORK_EVENT(DIALOG_CANCELLED, OnCancelled)
ON_FRAMEWORK_EVENT(ID_APPLY, OnApply)
END_MESSAGE_MAP()

QVxATCmdState::QVxATCmdState() = default;
// Defined here and not in the header, because the unique_ptr members point to types that the
// header only declares, and deleting them needs the full types.
QVxATCmdState::~QVxATCmdState() = default;

// Builds everything the command needs, once. The order counts: the dialog reads the selection set
// and sets a filter on m_picking while it is being created, so the picking states and the loaded
// picks must be there before GetDialog is called.
YUxEventTarget* QVxATCmdState::OnActivate()
{
    // A further activation of a started command changes nothing and leaves m_nextState in force.
    // Without data or component nothing is built, and as m_isStarted stays false, OnTerminate has
    // nothing to take down.
    if (m_isStarted || !m_data || !m_data->GetComponent())
        return nullptr;
    m_keepsGeometry = false;
    m_selections = GetSelectionSetMgr()->Add(kSelSetName);
    m_committed = MakeCounted<ZOxSelectionSet>();
    m_inert = std::make_unique<WaitingState>(*this);
    // Waiting is the default. It is set before the dialog is made, because the dialog may call
    // StartFacePicking during its creation, and that choice must not be overwritten afterwards.
    m_nextState = m_inert.get();
    MakePicking();
    if (m_data->GetATType() == QVxATData::Draft)
        MakeAxisPicking();
    LoadPreSelection();
    LoadStoredPicks();
    if (GetDialog())
        ShowDialog(true);
    else
        m_nextState = nullptr; // which ends the command
    // Set last, so that SetNextState only notes the state while the dialog is being created and
    // doesn't reactivate a half-built command. It is set without a dialog too, since OnTerminate
    // must clean up then as well.
    m_isStarted = true;
    return nullptr;
}

void QVxATCmdState::MakePicking()
{
    const bool isSection = m_data->GetATType() == QVxATData::CrossSection;
    const QVxATKind* kind = QVxATKind::Find(m_data->GetATType());
    m_picking = kind && kind->makePicking ? kind->makePicking(*this, *m_data, m_selections)
                                          : std::make_unique<QVxATSelState>(*m_data, m_selections, nullptr);
    // A picking state that came with its own filter keeps it; m_filter then stays null until
    // SetFaceFilter is called.
    if (!m_picking->GetFilter()) {
        auto filter = std::make_unique<ZOxSelectionFilter>();
        if (QVxATCommon::IsInCE(GetDocument()))
            filter->Add(MakeCounted<YOxFaceFilter>());
        else
            filter->Add(MakeCounted<QIxFaceFilter>(QIxFaceFilter::AnyFace | QIxFaceFilter::SurfaceBodies |
                                                   QIxFaceFilter::CompositeBodies));
        SetFaceFilter(std::move(filter));
    }
    if (isSection) {
        // The command gets a plain pointer to the listener, which stays owned here. That is why
        // OnTerminate removes it from the command before deleting it.
        m_editListener = std::make_unique<QVxEditListener>(m_selections);
        GetCommand()->AddListener(m_editListener.get());
    }
}

// Called for drafts only. For other kinds m_axisPicking and m_draftAxis stay null, which
// StartAxisPicking and OnTerminate check.
void QVxATCmdState::MakeAxisPicking()
{
    m_draftAxis = GetSelectionSetMgr()->Add(kDraftAxisSelSetName);
    m_acceptedDraftAxis = MakeCounted<ZOxSelectionSet>();
    m_axisPicking = std::make_unique<QVxATDraftAxisSelState>(*this, m_draftAxis, nullptr);
    constexpr uint32_t kAnyBody = QIxFaceFilter::SurfaceBodies | QIxFaceFilter::CompositeBodies;
    auto filter = std::make_unique<ZOxSelectionFilter>();
    filter->Add(MakeCounted<QIxEdgeFilter>(QIxEdgeFilter::Line | QIxEdgeFilter::SurfaceBodies |
                                           QIxEdgeFilter::SurfaceBodiesAmongOthers));
    filter->Add(MakeCounted<QVxWorkaxisFilter>());
    filter->Add(MakeCounted<QIxFaceFilter>(QIxFaceFilter::Plane | QIxFaceFilter::Cylinder | QIxFaceFilter::Cone |
                                           QIxFaceFilter::Torus | kAnyBody));
    filter->Add(MakeCounted<QVxWorkplaneFilter>());
    // In CE the filters added above are dropped and YOx filters take their place, so a change to
    // what may serve as an axis has to be made in both lists.
    if (QVxATCommon::IsInCE(GetDocument())) {
        filter->Clear();
        filter->Add(MakeCounted<YOxEdgeFilter>(YOxEdgeFilter::Line | YOxEdgeFilter::SolidBodies |
                                               YOxEdgeFilter::SurfaceBodies | YOxEdgeFilter::WireBodies));
        // Spheres are left out because they have no axis of their own that could give a direction.
        filter->Add(
            MakeCounted<YOxFaceFilter>(YOxFaceFilter::Any & ~(YOxFaceFilter::Sphere | YOxFaceFilter::OtherFace)));
    }
    UseFilter(*m_axisPicking, m_axisFilter, std::move(filter));
}

// The picking state receives a plain pointer, while the filter itself is owned by the member
// passed as used. The new filter is handed over before the assignment deletes the old one, so the
// picking state isn't left with a pointer to a deleted filter.
void QVxATCmdState::UseFilter(QVxSelectorState& picking, std::unique_ptr<ZOxSelectionFilter>& used,
                              std::unique_ptr<ZOxSelectionFilter> filter)
{
    if (ZOxEditContext* context = GetEditContext())
        context->CompleteFilter(filter.get());
    picking.SetFilter(filter.get());
    used = std::move(filter);
}

void QVxATCmdState::SetFaceFilter(std::unique_ptr<ZOxSelectionFilter> filter)
{
    UseFilter(*m_picking, m_filter, std::move(filter));
}

// What the user has selected before is meant, unless he edits an analysis: then that is selected.
void QVxATCmdState::LoadPreSelection()
{
    if (!m_data->GetStoredName().empty())
        return;
    const bool isSection = m_data->GetATType() == QVxATData::CrossSection;
    const bool isInCE = QVxATCommon::IsInCE(GetDocument()), isCurvature = m_data->GetATType() == QVxATData::Curvature;
    const ZOxSelectionSet::List selected = GetPreSelectionSet()->GetSelections();
    for (const SmartPtr<ZOxSelection>& selection : selected) {
        if (isInCE) {
            if (selection->IsA<YOxFaceSelection>() || (isCurvature && selection->IsA<YOxEdgeSelection>()))
                m_selections->Add(selection);
            else
                QVxATCommon::AddGroupSelection(*m_selections, DynamicCast<VOxSelection>(selection), isCurvature);
            continue;
        }
        const auto face = DynamicCast<QIxFaceSelection>(selection);
        const auto picked = DynamicCast<VOxSelection>(selection);
        const auto feature = DynamicCast<QIxFeatureSelection>(selection);
        const bool isOfBodies = feature && !feature->Feature()->GetOutputBodies().empty(); // sketches have no faces
        // A cross section takes planar faces only: a cylindrical face or a feature is passed over.
        // The other kinds take any face, and features that have output bodies. Either way the
        // selection must lie within the scope of the edit context.
        if ((face ? !isSection || face->IsPlanarFace() : !isSection && isOfBodies) &&
            GetEditContext()->IsInScope(picked->GetPath()))
            m_selections->Add(selection);
    }
    if (!isInCE)
        GetPreSelectionSet()->RemoveAll(); // its colour would hide what the analysis shows
}

void QVxATCmdState::LoadStoredPicks()
{
    const bool isSection = m_data->GetATType() == QVxATData::CrossSection;
    const bool isEdit = !m_data->GetStoredName().empty();
    // An analysis stored without faces and features is one of the whole body, as TakePicks leaves
    // both lists empty in that case. A new analysis isn't touched, since there empty lists only
    // mean that nothing has been picked yet.
    if (isEdit && !isSection && m_data->GetFaces().empty() && m_data->GetFeatures().empty())
        m_data->SetWholeBody(true);
    if (!m_data->IsWholeBody()) {
        const VOxScenePath path = m_data->GetScenePath();
        // A reference for which no selection can be made is skipped: if one of three stored faces
        // gives null, two are selected.
        for (const KYxWorkReference& face : m_data->GetFaces())
            if (const SmartPtr<VOxSelection> selection = QVxReferenceUtil::MakeSelection(face))
                m_selections->Add(selection);
        // Stored features carry no point at which they were picked, so a default point is passed.
        // Null references are left out.
        for (const TQuRef<KYxFeature>& feature : m_data->GetFeatures())
            if (feature)
                m_selections->Add(MakeCounted<QIxFeatureSelection>(feature, path, PkGePoint3d()));
    }
    // Called for a whole body too, when no picks were added.
    m_picking->OnStoredPicksLoaded();
}

// Takes everything down in reverse dependence: whatever holds a plain pointer or a reference goes
// before the thing it refers to.
void QVxATCmdState::OnTerminate(int64_t reason)
{
    // Cleared first, so that Apply, OK, Cancel and SetNextState do nothing if they are called
    // during the teardown, and a second termination returns early.
    const bool wasStarted = std::exchange(m_isStarted, false);
    m_nextState = nullptr;
    m_isFacePickingOn = m_isAxisPickingOn = false;
    if (!wasStarted)
        return;

    if (m_editListener) {
        ZOxCommand* command = GetCommand();
        // A drag that is still going on is cancelled while the listener is still known to the
        // command.
        if (m_editListener->IsStateActive())
            command->TerminateListener(yux::kCancel);
        command->RemoveListener(m_editListener.get());
        m_editListener.reset();
    }
    // The observer was made with a reference to the dialog, so it has to leave the selection set
    // before the dialog is deleted.
    if (m_observer)
        m_selections->RemoveObserver(m_observer.get());
    m_observer.reset();
    // The window is destroyed while the dialog object is still whole. Left to the CWnd destructor,
    // the handlers of the derived classes would no longer be called.
    if (m_dialog && m_dialog->m_hWnd)
        m_dialog->DestroyWindow();
    m_dialog.reset();

    // Nothing was stored here, so the display is removed. What was analysed during the command
    // becomes the user's selection again.
    if (QVxATCommon::IsInCE(GetDocument()) || QVxATCommon::IsInCRE(GetDocument())) {
        QVxATCommon::ClearATCEAttribute(*m_data);
        QVxATCommon::RemoveCurvatureNode(*m_data);
        GetPreSelectionSet()->SetSelections(m_committed);
    }
    // The picking states go before the filters, to which they were given plain pointers.
    m_picking.reset();
    m_axisPicking.reset();
    m_inert.reset();
    m_filter.reset();
    m_axisFilter.reset();
    if (ZOxSelectionSetMgr* sets = GetSelectionSetMgr()) {
        sets->Remove(kSelSetName, m_selections);
        if (m_draftAxis)
            sets->Remove(kDraftAxisSelSetName, m_draftAxis);
    }
    m_selections = m_committed = m_draftAxis = m_acceptedDraftAxis = nullptr;
    UpdateViews(ZOX_UPDATE_SCENE);
}

// --- The dialog ------------------------------------------------------------------------------------------------------

QVxATDialog* QVxATCmdState::GetDialog()
{
    // The dialog is made on the first call and returned by later ones.
    if (m_dialog || !m_data)
        return m_dialog.get();
    const QVxATKind* kind = QVxATKind::Find(m_data->GetATType());
    if (!kind)
        return nullptr;
    m_dialog = kind->makeDialog(*this, *m_data);
    // m_dialog is already set at this point because CreateDlg runs OnInitDialog, which calls back
    // into this state. If the window can't be created, the object is dropped, so that a non-null
    // m_dialog from here means that creation succeeded.
    if (!m_dialog->CreateDlg()) {
        m_dialog.reset();
        return nullptr;
    }
    // Observing starts only after creation. Picks loaded before that are seen by the dialog when
    // it initialises itself.
    m_observer = std::make_unique<QVxATSelectionObserver>(*m_dialog);
    m_selections->AddObserver(m_observer.get());
    return m_dialog.get();
}

CWnd* QVxATCmdState::GetDialogBesideView() const
{
    return m_dialog.get();
}

void QVxATCmdState::ShowDialog(bool isShown)
{
    if (!m_dialog || !m_dialog->m_hWnd)
        return;
    // What isn't stored can only be shown and closed.
    if (QVxATCommon::IsInCE(GetDocument()) || QVxATCommon::IsInCRE(GetDocument())) {
        m_dialog->GetDlgItem(IDOK)->ShowWindow(SW_HIDE);
        m_dialog->SetDlgItemText(IDCANCEL, JAxUtil::LoadJAxMessage(MSG_ANALYSIS_CLOSE));
        // With OK hidden, Enter is to press Apply.
        m_dialog->SetDefID(m_dialog->GetApplyButton());
    }
    m_dialog->ShowWindow(isShown ? SW_SHOW : SW_HIDE);
    if (isShown)
        m_dialog->SetActiveWindow();
}

void QVxATCmdState::RefreshDialog()
{
    // Posted instead of sent, so that the dialog looks at the state after the caller has finished.
    // StartAxisPicking, for instance, reaches this through StopFacePicking before it has set its
    // own flag.
    if (m_dialog && m_dialog->m_hWnd)
        m_dialog->PostMessage(QVxATDialog::kSelectionChanged);
}

void QVxATCmdState::OnKeyInView(WPARAM key)
{
    if (m_dialog && m_dialog->m_hWnd)
        QVxPressDialogButton(*m_dialog, key);
}

// After three faces have been applied the selection set is empty, but the data still has them and
// m_keepsGeometry is set: true. Picking another face clears the flag, and the set alone decides:
// true. If that face is deselected again the answer is false, although the data still lists the
// old three.
bool QVxATCmdState::HasGeometry() const
{
    return (m_selections && !m_selections->IsEmpty()) ||
           (m_keepsGeometry && !(m_data->GetFaces().empty() && m_data->GetFeatures().empty()));
}

void QVxATCmdState::OnPicksChanged()
{
    // An empty set leaves the flag alone, because emptying the set after a successful commit must
    // not discard the geometry that was just committed.
    if (!m_selections->IsEmpty())
        m_keepsGeometry = false;
}

void QVxATCmdState::SetSliceOffset(double offset)
{
    if (m_dialog)
        m_dialog->SetSliceOffset(offset);
}

SmartPtr<QVxWorkplaneSelection> QVxATCmdState::MakeWorkplaneSelection(const SmartPtr<QVxWorkplaneProxy>& plane,
                                                                      const VOxScenePath& path,
                                                                      const PkGePoint3d& point)
{
    return MakeCounted<QVxWorkplaneSelection>(plane, path, point);
}

// --- Picking ---------------------------------------------------------------------------------------------------------

QVxSelectorState* QVxATCmdState::GetCurrentPicking() const
{
    if (m_isAxisPickingOn)
        return m_axisPicking.get();
    return m_isFacePickingOn ? m_picking.get() : nullptr;
}

void QVxATCmdState::SetNextState(ZOxState* state, int64_t reason)
{
    // The new state is noted in any case. Nothing more happens if it was already the next one and
    // is active, or is null; the same state is restarted if it has become inactive in the
    // meantime.
    if (std::exchange(m_nextState, state) == state && (!state || state->IsActive()))
        return;
    if (!m_isStarted)
        return;
    UpdateViews(ZOX_UPDATE_SELECTION);
    if (ZOxTargetStateResolver* resolver = GetResolver())
        resolver->ReActivate(this, reason);
}

// Face and axis picking exclude each other, so the flag of the axis is cleared here, and
// StartAxisPicking in turn stops the picking of faces.
void QVxATCmdState::StartFacePicking()
{
    m_isAxisPickingOn = false;
    m_isFacePickingOn = true;
    m_selections->SetColor(SelectColors().GetPrimarySelectColor());
    SetNextState(m_picking.get(), yux::kReplaced);
    RefreshDialog();
}

void QVxATCmdState::StopFacePicking()
{
    m_selections->SetColor(SelectColors().GetSecondarySelectColor());
    // Waiting is chosen only if faces were being picked. Otherwise this call, which the commit
    // makes in any case, would break off a running axis step. The colour changes regardless.
    if (std::exchange(m_isFacePickingOn, false))
        SetNextState(m_inert.get(), yux::kReplaced);
    RefreshDialog();
}

void QVxATCmdState::StartAxisPicking()
{
    if (!m_axisPicking)
        return;
    StopFacePicking();
    m_isAxisPickingOn = true;
    m_axisPicking->SetStatusText(MSG_ANALYSIS_PICK_DIRECTION);
    SetNextState(m_axisPicking.get(), yux::kReplaced);
}

void QVxATCmdState::StopAxisPicking()
{
    if (std::exchange(m_isAxisPickingOn, false))
        SetNextState(m_inert.get(), yux::kReplaced);
    RefreshDialog();
}

// A step that has ended by itself is followed by waiting.
void QVxATCmdState::OnChildFinished(ZOxState* child, int64_t)
{
    // When SetNextState replaces a step, m_nextState already names the successor. The end of the
    // old step must then be ignored, or it would clear the flags that belong to the new one.
    if (child != m_nextState || child == m_inert.get())
        return;
    m_nextState = m_inert.get();
    m_isFacePickingOn = m_isAxisPickingOn = false;
    RefreshDialog();
}

// --- Storing ---------------------------------------------------------------------------------------------------------

namespace {
// Replaces a feature by the faces of its output bodies: two bodies with 6 and 4 faces lead to 10
// calls of AddFace. Null bodies are skipped.
void AddFacesOfBodies(QVxATData& data, const KYxFeature& feature)
{
    for (const TQuRef<KYxBody>& body : feature.GetOutputBodies())
        if (body)
            for (const VYxFACE& face : vyx::get_all_faces(body->GetGeometry()))
                data.AddFace({.node = body, .entity = face.GetId()});
}
} // namespace

// Without new picks the stored geometry stays.
void QVxATCmdState::TakePicks()
{
    // The old geometry survives in one case only: not the whole body, committed before, and
    // nothing picked since. On the first commit m_keepsGeometry is false, so the lists are rebuilt
    // from the selection set, which for an edited analysis includes the loaded stored picks.
    if (m_data->IsWholeBody() || !m_keepsGeometry || !m_selections->IsEmpty()) {
        m_data->ClearFaces();
        m_data->ClearFeatures();
    }
    if (m_data->IsWholeBody())
        return;
    // Features are stored as such, except in CRE, where their faces are listed. Pieces are stored
    // by name without a node. Anything else must yield a reference with a node, or it is skipped.
    for (const SmartPtr<ZOxSelection>& selection : m_selections->GetSelections())
        if (const auto feature = DynamicCast<QIxFeatureSelection>(selection)) {
            if (QVxATCommon::IsInCRE(GetDocument()))
                AddFacesOfBodies(*m_data, *feature->Feature());
            else
                m_data->AddFeature(feature->Feature());
        } else if (const auto piece = DynamicCast<YOxBodyNodeSelection>(selection))
            m_data->AddFace({.entity = QVxPieceBesideModel::GetName(piece->GetEntity())});
        else if (const KYxWorkReference reference = QVxReferenceUtil::MakeReference(selection); reference.node)
            m_data->AddFace(reference);
}

// Where nothing is stored, the analysis is shown until the command ends.
JAxResult QVxATCmdState::ShowAnalysis()
{
    const bool isInCE = QVxATCommon::IsInCE(GetDocument());
    // The display of the previous Apply is cleared before the new one is requested.
    QVxATCommon::ClearATCEAttribute(*m_data);
    QVxATCommon::RemoveCurvatureNode(*m_data);
    // m_committed gathers the picks of all commits, for OnTerminate to select at the end: face A
    // applied first and face B later gives both. Choosing the whole body starts the collection
    // anew.
    if (m_data->IsWholeBody())
        m_committed->RemoveAll();
    m_committed->Union(m_selections);
    GetPreviewSelectionSet()->RemoveAll();
    GetActiveDocument()->GetDrawSelectionSet()->RemoveAll();

    // Both request types are named explicitly at each call because they can't be deduced from the
    // data. The conversion in the first branch gives the conditional expression a common type.
    const auto process = [&]<class InCE, class InCRE>(const auto& data) {
        const SmartPtr<ZOxChangeRequest> request =
            isInCE ? SmartPtr<ZOxChangeRequest>(MakeCounted<InCE>(data)) : MakeCounted<InCRE>(data);
        return GetDocument()->ProcessNoTxnRequest(*request);
    };
    if (const auto* zebra = dynamic_cast<const QVxATZebraData*>(m_data))
        return process.operator()<QVxATZebraInCERequest, QVxATZebraInCRERequest>(*zebra);
    if (const auto* draft = dynamic_cast<const QVxATDraftData*>(m_data))
        return process.operator()<QVxATDraftInCERequest, QVxATDraftInCRERequest>(*draft);
    if (const auto* gaussian = dynamic_cast<const QVxATGaussianData*>(m_data))
        return process.operator()<QVxATGaussianInCERequest, QVxATGaussianInCRERequest>(*gaussian);
    if (const auto* curvature = dynamic_cast<const QVxATCurvatureData*>(m_data))
        return process.operator()<QVxATCurvatureInCERequest, QVxATCurvatureInCRERequest>(*curvature);
    return {};
}

JAxResult QVxATCmdState::StoreAnalysis()
{
    if (!QVxATCommon::GetAT(GetDocument(), m_data->GetStoredName()))
        m_data->SetStoredName({}); // the user has undone or deleted it meanwhile: it is a new one again
    SmartPtr<ZOxChangeRequest> request;
    // The casts rely on GetATType matching the class of the data. A new type needs its own case
    // here, as the request is dereferenced below.
    switch (m_data->GetATType()) {
    case QVxATData::Zebra:
        request = MakeCounted<QVxATZebraRequest>(static_cast<const QVxATZebraData*>(m_data));
        break;
    case QVxATData::Draft:
        request = MakeCounted<QVxATDraftRequest>(static_cast<const QVxATDraftData*>(m_data));
        break;
    case QVxATData::Curvature:
        request = MakeCounted<QVxATCurvatureRequest>(static_cast<const QVxATCurvatureData*>(m_data));
        break;
    case QVxATData::Gaussian:
        request = MakeCounted<QVxATGaussianRequest>(static_cast<const QVxATGaussianData*>(m_data));
        break;
    case QVxATData::CrossSection:
        request = MakeCounted<QVxATCrossSectionRequest>(static_cast<const QVxATCrossSectionData*>(m_data));
        break;
    }
    return GetDocument()->ProcessChangeRequest(*request);
}

// Shared by Apply and OK. Picking ends first, then the picks go into the data, from which the
// request is made.
JAxResult QVxATCmdState::CommitAnalysis()
{
    KAxDocUtil::BringToFront(GetActiveDocument()); // the user may have looked at another one
    StopFacePicking();
    StopAxisPicking();
    TakePicks();
    const bool isStored = !QVxATCommon::IsInCE(GetDocument()) && !QVxATCommon::IsInCRE(GetDocument());
    const JAxResult result = isStored ? StoreAnalysis() : ShowAnalysis();
    // Only success empties the selection set; after a failure the picks remain for another try.
    // The flag is set after RemoveAll, and from then on HasGeometry and TakePicks go by the
    // geometry in the data.
    if (result.IsOk()) {
        m_selections->RemoveAll();
        m_keepsGeometry = true;
    }
    return result;
}

bool QVxATCmdState::ApplyAnalysis()
{
    if (!m_isStarted)
        return false;
    const bool isStored = CommitAnalysis().IsOk();
    if (isStored) {
        // The next Apply then finds this analysis under its present name and treats it as an edit,
        // even if the user has renamed it in the dialog.
        m_data->SetStoredName(m_data->GetName());
        m_dialog->SetModified(false);
        // The focus moves away from Apply before the posted refresh disables that button; a
        // disabled control that kept the focus would leave the keyboard without effect.
        m_dialog->GetDlgItem(IDCANCEL)->SetFocus();
    }
    UpdateViews(ZOX_UPDATE_SCENE);
    RefreshDialog();
    return isStored;
}

bool QVxATCmdState::FinishAnalysis()
{
    if (!m_isStarted)
        return false;
    if (CommitAnalysis().IsError()) { // the user knows why, and can correct it
        m_dialog->StayOpen();
        return false;
    }
    // Ends the command and with it this state, whose OnTerminate deletes the dialog. Neither may
    // be used after this call.
    End(yux::kDone);
    return true;
}

// Makes no change request, so an analysis that Apply has already stored stays in the document.
bool QVxATCmdState::CancelAnalysis()
{
    if (!m_isStarted)
        return false;
    GetPreviewSelectionSet()->RemoveAll();
    // In CE the selection was left alone at the start, and OnTerminate replaces it with the
    // committed picks.
    if (!QVxATCommon::IsInCE(GetDocument()))
        GetPreSelectionSet()->RemoveAll();
    End(yux::kCancel);
    return true;
}

void QVxATCmdState::End(int64_t reason)
{
    GetCommand()->GetEventContext()->Finish(reason); // and with it this state
}
