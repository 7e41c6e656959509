// How the tool runs: its sets, its dialog and its picking step.
#include "Command/Measure/MeasureDlgState.h"

#include "Command/Measure/MeasureCmd.h"
#include "Command/Measure/MeasureDisplayListNode.h"
#include "Command/Measure/MeasureRestartBulletin.h"
#include "Command/Measure/MeasureSelState.h"
#include "Command/Measure/Resources.h"
#include "Command/Measure/SceneDocUI.h"
#include "Command/Measure/UIMMeasureDialog.h"
#include "KU/Document.h"
#include "KU/SelectionSetMgr.h"
#include "QvSrv/Measure/Measurement.h"
#include "QvSrv/Mesh/PointCloudSelection.h"
#include "QvSrv/Selection/Part/EdgeSelection.h"
#include "Scene/Mesh/MeshSelInferEngine.h"
#include "Util/UIUtil.h"
#include "VO/SceneView.h"
#include "Windows/Message.h"
#include "WyKernel/UnitManager.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Command/TargetStateResolver.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Resources.h"
#include "ZOUI/Util.h"
#include "tqu/TxnMgr.h"

// All that was picked, in a set that nobody sees. What is no longer there leaves it, and what has changed, also in
// another document, has to be measured again.
class QVxMeasureDlgState::KnownPicks : private ZOxSelectionSetObserver, private TQuTxnObserver
{
public:
    explicit KnownPicks(QVxMeasureDlgState& owner) : m_owner(owner) { m_picks->AddObserver(this); }

    void Remember(const Picks& picks)
    {
        for (const SmartPtr<VOxSelection>* pick : {&picks.first, &picks.second, &picks.vertex})
            if (*pick)
                m_picks->Add(*pick);
        for (const SmartPtr<VOxSelection>& area : picks.areas)
            m_picks->Add(area);
    }
    void Forget() { m_picks->RemoveAll(); }

private:
    void OnLost(SmartPtr<ZOxSelectionSet>) override { m_owner.OnPicksLost(); }

    // An abort, an undo or a redo can change what was picked as well as a commit can, so the four
    // end alike.
    void OnPostCommit(const TQuTxn&) override { Schedule(); }
    void OnPostAbort(uint32_t) override { Schedule(); }
    void OnPostUndo(const TQuTxn&) override { Schedule(); }
    void OnPostRedo(const TQuTxn&) override { Schedule(); }
    void Schedule()
    {
        // The empty test comes first so that the flag stays down when no worker is started. While
        // it is up, further transactions are covered by the waiting worker: three commits in a row
        // lead to one Check.
        if (m_picks->IsEmpty() || std::exchange(m_isScheduled, true))
            return;
        // The worker holds the shared cell rather than the state. OnTerminate and the destructor
        // set its content to null, and a new run makes a new cell, so a late worker finds nothing
        // to do.
        JAxAsyncProvider::StartAsyncWorker([cell = m_owner.m_cell] {
            if (*cell)
                (*cell)->m_knownPicks->Check();
        });
    }
    void Check()
    {
        // Lowered before measuring, so that a transaction from then on schedules another check.
        m_isScheduled = false;
        const auto isThere = [](const SmartPtr<ZOxSelection>& pick) { return pick->IsThere(); };
        // With a pick gone there is nothing to measure between; that case comes in through OnLost.
        if (std::ranges::all_of(m_picks->GetSelections(), isThere))
            m_owner.MeasureAgain();
    }

    QVxMeasureDlgState& m_owner;
    const SmartPtr<ZOxSelectionSet> m_picks = MakeCounted<ZOxSelectionSet>();
    bool m_isScheduled = false;
};

namespace {
constexpr wchar_t kCurrentPicks[] = L"MeasureGeometrySelectionSet";
// OnTerminate removes the sets under the same names. The index ties a name to m_previousSets and
// to a colour.
constexpr const wchar_t* kPreviousPicks[] = {L"PrevMeasureGeometrySelectionSet", L"PrevMeasureGeometrySelectionSet2",
                                             L"PrevMeasureGeometrySelectionSet3"};
} // namespace

BEGIN_MESSAGE_MAP(QVxMeasureDlgState, QVxUIMDialogState)
ON_FRAMEWORK_EVENT(DIALOG_CONFIRMED, OnDialogCommit)
ON_FRAMEWORK_EVENT(DIALOG_CANCELLED, OnDialogCancel)
ON_COMMAND(ID_DONE, OnDone)
ON_COMMAND(ID_MEASURE_RESTART, OnMeasureRestart)
END_MESSAGE_MAP()

QVxMeasureDlgState::QVxMeasureDlgState(QVxMeasureCmdState* owner, QVxUIMCommand* command)
    : QVxUIMDialogState(command), m_owner(owner), m_renderObserver(std::make_unique<QVxMeasureRenderObserver>(*this))
{
}

QVxMeasureDlgState::~QVxMeasureDlgState()
{
    // Bulletins and waiting workers can outlive the state, and both hold a way back to it that has
    // to be cut here, also when a run was not terminated.
    DetachBulletins();
    if (m_cell)
        *m_cell = nullptr;
}

// --- What it does now ------------------------------------------------------------------------------------------------

void QVxMeasureDlgState::SetDistAngle(uint32_t mode)
{
    // Kept here as well, since a mode can be chosen before a run; OnActivate gives it to the
    // measurement.
    m_mode = mode;
    if (m_measurement)
        m_measurement->SetDistAngle(QVxMeasurement::EDistAngleType(mode));
}

bool QVxMeasureDlgState::IsDistance() const
{
    return QVxMeasurement::IsDistance(QVxMeasurement::EDistAngleType(m_mode));
}

bool QVxMeasureDlgState::GetDialogUse() const
{
    return m_owner->GetDialogUse();
}

ZOxSelectionFilter* QVxMeasureDlgState::GetSelectionFilter() const
{
    return m_selectionState ? m_selectionState->GetFilter() : nullptr;
}

bool QVxMeasureDlgState::PreviousSelectionIsPoint() const
{
    return m_picks.vertex || (m_picks.first && QVxGeometry(m_picks.GetLast()).IsPoint());
}

bool QVxMeasureDlgState::PreviousSelectionIsCurve() const
{
    return m_picks.first && QVxGeometry(m_picks.GetLast()).IsCurve();
}

bool QVxMeasureDlgState::PreviousSelectionIsLinear() const
{
    return m_picks.first && QVxGeometry(m_picks.GetLast()).IsLinear();
}

bool QVxMeasureDlgState::PreviousSelectionIsParallel(const SmartPtr<VOxSelection>& selection) const
{
    return m_picks.GetLast() && QVxGeometry(m_picks.GetLast()).IsParallelTo(selection);
}

// Picks of views that show different things can't be compared, and count as equal.
bool QVxMeasureDlgState::PreviousSelectionIsEqual(const SmartPtr<VOxSelection>& selection) const
{
    const SmartPtr<VOxSelection>& last = m_picks.GetLast();
    return m_picks.first &&
           (last->IsEqual(selection) || last->SpecialDisplayFilter() != selection->SpecialDisplayFilter());
}

// Areas and lengths stand alone: the same face may be measured again.
bool QVxMeasureDlgState::IsPickedAgain(const SmartPtr<VOxSelection>& selection) const
{
    return (IsDistance() || m_mode == QVxMeasurement::Angle) && PreviousSelectionIsEqual(selection);
}

bool QVxMeasureDlgState::PreviousSelectionIsPointCloudType2() const
{
    const auto cloud = DynamicCast<QVxPointCloudSelection>(m_picks.first ? m_picks.GetLast() : nullptr);
    return cloud && cloud->GetFilterType() == QVxPointCloudBaseNode::CloudPlane;
}

bool QVxMeasureDlgState::SelectionIsFullCircle(const SmartPtr<VOxSelection>& selection) const
{
    return QVxGeometry(selection).IsFullCircle();
}

// --- The user's choices ----------------------------------------------------------------------------------------------

void QVxMeasureDlgState::OnDistance()
{
    if (m_dialog)
        m_dialog->OnFaceEdgePriority();
}

void QVxMeasureDlgState::OnPartPriority()
{
    if (m_dialog)
        m_dialog->OnPartPriority();
}

void QVxMeasureDlgState::OnComponentPriority()
{
    if (m_dialog)
        m_dialog->OnComponentPriority();
}

void QVxMeasureDlgState::UpdateCursor()
{
    if (m_selectionState)
        m_selectionState->ShowCursor(true);
}

// --- A run -----------------------------------------------------------------------------------------------------------

YUxEventTarget* QVxMeasureDlgState::OnActivate()
{
    // End sets the flag before it reactivates the resolver; an activation that comes from there
    // must not build a new run.
    if (m_isEnding)
        return nullptr;
    // Kept for the run, because OnTerminate has to take the sets out of this same document,
    // whichever is active by then.
    m_document = GetActiveDocument();
    if (QVxSceneDocUI* ui = QVxSceneDocUI::GetUIfromDoc(m_document))
        ui->ClearLoopCaches();
    m_documentFlagA = m_document->GetDocumentType() == QOxDocument::DrawingDocument;
    m_documentFlagB = m_document->IsLWResolvedState();
    // An activation makes a new measurement, so mode and units are set again, while the sets, the
    // picking step and the dialog are made once a run by Initialise. That comes after, because it
    // writes the decimals into the measurement.
    m_measurement = std::make_unique<QVxMeasurement>(m_documentFlagA, m_documentFlagB);
    m_measurement->SetDistAngle(QVxMeasurement::EDistAngleType(m_mode));
    m_measurement->SetUnitManager(KYxUnitManager::Of(KAxDocUtil::GetServerDocument(m_document)->GetTQuDb()));
    if (!m_isInitialised)
        Initialise();
    if (m_preSelectionStatus == PreSelNotEvaluated)
        m_preSelectionStatus = PreSelReset;
    return nullptr;
}

void QVxMeasureDlgState::Initialise()
{
    m_isInitialised = m_isFresh = true;
    m_isValueSent = false;
    // Shared with workers and the adjuster in place of a bare pointer, and emptied when the run
    // ends.
    m_cell = std::make_shared<QVxMeasureDlgState*>(this);
    m_knownPicks = std::make_unique<KnownPicks>(*this);
    CreateSelectionSets();

    const auto adjuster = std::make_shared<QVxMeasureSelAdjuster>(m_cell);
    QVxSelectAdjustorUtil::AddSelectionInferEngines(adjuster.get(), false);
    uint32_t flags = QVxSelectorState::SelectOne | QVxSelectorState::AutoCtrl | QVxSelectorState::EnterToCommit;
    // A value edit starts from new picks and doesn't take what was selected.
    if (GetDialogUse())
        flags |= QVxSelectorState::UsePreSelection;
    m_selectionState = std::make_unique<QVxMeasureSelState>(this, m_currentSet, adjuster, flags);
    m_nextChild = m_selectionState.get();

    if (GetDialogUse()) {
        m_dialog = std::make_unique<QVxUIMMeasureDialog>(this);
        m_dialog->Create();
        m_measurement->SetDecimals(QVxUIMMeasureDialog::HasDecimals());
    }
    // Without a scene view the run goes on, but with no graphics and no keys led to the field.
    m_view = dynamic_cast<VOxSceneView*>(ZOxUtil::GetActiveView());
    if (!m_view)
        return;
    m_view->AddTransientObserver(m_renderObserver.get());
    if (!GetDialogUse())
        m_keys = QVxUIUtil::LeadKeysToField();
}

void QVxMeasureDlgState::CreateSelectionSets()
{
    ZOxSelectionSetMgr& sets = *m_document->GetSelectionSetMgr();
    m_currentSet = sets.Add(kCurrentPicks);
    const ZOxColorScheme& scheme = *KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme();
    const JOxColor colors[] = {scheme.GetPrimarySelectColor(), scheme.GetSecondarySelectColor(),
                               scheme.GetTertiarySelectColor()};
    // Index 0 gets the primary colour, 1 the secondary, 2 the tertiary; HighlightPicks counts on
    // this order.
    for (size_t i = 0; i < std::size(colors); ++i) {
        m_previousSets[i] = sets.Add(kPreviousPicks[i]);
        m_previousSets[i]->SetColor(colors[i]);
        m_previousSets[i]->SetColorOverrideEnabled(false);
    }
}

// Takes the run down in an order that matters: the selections are cleared while the sets, the
// measurement and the picking step still exist, the graphics go before the view is let go, and the
// cell is emptied after what it gives access to. The owner hears of it last, when a new run can
// begin on this same state.
void QVxMeasureDlgState::OnTerminate(int64_t reason)
{
    QVxUIMDialogState::OnTerminate(reason);
    ClearSelections(reason);
    m_dialog.reset();
    m_keys.reset();
    if (m_displayNode) {
        InvalidateDisplay();
        m_displayNode.reset();
    }
    m_renderObserver->SetSceneRoot({});
    if (VOxSceneView* view = std::exchange(m_view, nullptr))
        view->RemoveTransientObserver(m_renderObserver.get());
    DetachBulletins();

    ZOxSelectionSetMgr& sets = *m_document->GetSelectionSetMgr();
    m_currentSet->RemoveAll();
    sets.Remove(kCurrentPicks, std::exchange(m_currentSet, nullptr));
    for (size_t i = 0; i < std::size(m_previousSets); ++i)
        sets.Remove(kPreviousPicks[i], std::exchange(m_previousSets[i], nullptr));
    m_knownPicks.reset();
    m_selectionState.reset();
    m_measurement.reset();
    if (QVxSceneDocUI* ui = QVxSceneDocUI::GetUIfromDoc(m_document))
        ui->ClearLoopCaches();
    *std::exchange(m_cell, nullptr) = nullptr;
    m_isInitialised = m_isEnding = false;
    m_activeChild = m_nextChild = nullptr;
    m_preSelectionStatus = PreSelNotEvaluated;
    m_owner->NotifyOfMeasureTermination(); // which may start something else
}

// --- Its picking step ------------------------------------------------------------------------------------------------

ZOxState* QVxMeasureDlgState::OnNextState(ZOxState*)
{
    // A child is handed out once. Unless OnChildFinished queues it again, the next call gives null
    // and there is no further step.
    return m_activeChild = std::exchange(m_nextChild, nullptr);
}

ZOxState* QVxMeasureDlgState::OnPreviousState(ZOxState*)
{
    m_activeChild = nullptr;
    return nullptr;
}

void QVxMeasureDlgState::OnChildFinished(ZOxState*, int64_t reason)
{
    // Stays null, which ends the picking, unless a branch below queues the step again.
    m_nextChild = nullptr;
    if (m_isEnding || reason == yux::kCancel)
        return;
    // What was selected can't be measured, so it is dropped and the user starts picking from
    // nothing.
    if (m_preSelectionStatus == PreSelUnusable) {
        m_preSelectionCount = 0;
        m_currentSet->RemoveAll();
        ClearSelections(KeepMeasuring);
        m_nextChild = m_selectionState.get();
    } else if (m_picks.second) {
        if (IsDistance())
            UpdateDistanceResult();
        else if (m_mode == QVxMeasurement::Angle)
            UpdateAngleResult();
        else if (m_mode == QVxMeasurement::LoopLength)
            UpdateLoopResult();
        else
            UpdateAreaResult();
        m_isFresh = false;
        if (m_preSelectionStatus == PreSelReset && GetDialogUse())
            GetPreSelectionSet()->RemoveAll(); // what was selected before would look like a pick
        HighlightPicks();
        // With a dialog the picking goes on after a result. A value edit stops once its value is
        // sent, and picks on as long as none was.
        if (GetDialogUse() || !m_isValueSent)
            m_nextChild = m_selectionState.get();
    }
    // From here on the preselection counts as dealt with.
    m_preSelectionStatus = PreSelReset;
}

void QVxMeasureDlgState::HighlightPicks()
{
    m_currentSet->RemoveAll();
    for (const SmartPtr<ZOxSelectionSet>& set : m_previousSets)
        set->RemoveAll();
    // The vertex of an angle comes first.
    const size_t shift = m_picks.vertex ? 1 : 0;
    // With no vertex, first and second go to sets 0 and 1. With one, the shift moves them to 1 and
    // 2, and the vertex to (2 + 1) % 3 = 0, so it takes the primary colour.
    const SmartPtr<VOxSelection>* picks[] = {&m_picks.first, &m_picks.second, &m_picks.vertex};
    for (size_t i = 0; i < std::size(picks); ++i)
        if (*picks[i]) {
            if (const auto onEdge = DynamicCast<QIxEdgeSelectionBase>(*picks[i]))
                onEdge->SetMarkerStyle(VOxMarkerStyle::Measured);
            m_previousSets[(i + shift) % std::size(m_previousSets)]->Add(*picks[i]);
        }
    RememberPicks();
}

void QVxMeasureDlgState::RememberPicks()
{
    // The picks before these are watched too, and as Remember just adds, the old ones have to go
    // first.
    m_knownPicks->Forget();
    m_knownPicks->Remember(m_picks);
    m_knownPicks->Remember(m_lastPicks);
}

void QVxMeasureDlgState::OnPicksLost()
{
    if (m_dialog)
        m_dialog->Reset();
    else
        ClearSelections(KeepMeasuring);
}

// Puts the picks and what goes with them back to the start of a run; the sets and the dialog stay.
// The reason reaches the filter, which is updated just while the picking step is active.
void QVxMeasureDlgState::ClearSelections(int64_t reason)
{
    m_picks = m_lastPicks = {};
    m_isFresh = true;
    m_isShiftHeld = m_isPointPair = false;
    if (m_measurement)
        m_measurement->SetDistanceReference(QVxMeasurement::CenterToCenter);
    if (m_knownPicks)
        m_knownPicks->Forget();
    if (m_selectionState && m_selectionState->IsActive()) {
        m_selectionState->UpdateFilter(reason);
        m_selectionState->SetStatusText(GetStatusMessage());
    }
    for (const SmartPtr<ZOxSelectionSet>& set : m_previousSets)
        if (set)
            set->RemoveAll();
}

// --- Its end ---------------------------------------------------------------------------------------------------------

void QVxMeasureDlgState::End(int64_t reason)
{
    if (!IsActive())
        return;
    ClearSelections(KeepMeasuring);
    // Has to be up before ReActivate, since OnActivate and OnChildFinished ask it and would
    // otherwise go on with the run.
    m_isEnding = true;
    UpdateViews(ZOX_UPDATE_SELECTION);
    GetResolver()->ReActivate(this, reason);
}

void QVxMeasureDlgState::OnDone()
{
    MVZSetEndData(ZOxMVZ::Ok, true);
    End(yux::kCancel);
}

void QVxMeasureDlgState::OnDialogCommit()
{
    End(yux::kDone);
}

void QVxMeasureDlgState::OnDialogCancel()
{
    End(yux::kCancel);
}

// --- Starting anew ---------------------------------------------------------------------------------------------------

void QVxMeasureDlgState::Restart(bool isByShortcut)
{
    if (!m_dialog)
        return;
    m_dialog->ResetWithRestart();
    MVZSetEndData(ZOxMVZ::Apply, isByShortcut);
    MVZSendEndData();
}

void QVxMeasureDlgState::InvalidateDisplay()
{
    if (m_displayNode)
        m_displayNode->Clear();
    if (m_document)
        m_document->UpdateAllViews();
}

void QVxMeasureDlgState::OnDisplayLost()
{
    // The observer lets go first, so that it does not draw a node that is gone.
    m_renderObserver->SetSceneRoot({});
    m_displayNode.reset();
    // Posted, not called: this comes from the Abort of a bulletin, in the middle of a rollback,
    // and measuring anew has to wait until that is over. The message map leads it to
    // OnMeasureRestart.
    if (ZOxMainFrame* frame = ZOxUtil::GetMainFrameWindow())
        frame->PostMessage(WM_COMMAND, ID_MEASURE_RESTART);
}

void QVxMeasureDlgState::DetachBulletins()
{
    // The member is emptied first, so the loop walks its own list even if a bulletin takes itself
    // out while it is detached.
    for (QVxMeasureRestartBulletin* bulletin : std::exchange(m_bulletins, {}))
        bulletin->Detach();
}

// --- The bulletin ----------------------------------------------------------------------------------------------------

QVxMeasureRestartBulletin::QVxMeasureRestartBulletin(QVxMeasureDlgState* owner, TQuSegment* segment)
    : TQuTxnBulletin(segment), m_owner(owner)
{
    // The owner keeps the bulletin as a plain pointer and the bulletin the owner, so whichever
    // goes first has to tell the other.
    m_owner->AddBulletin(this);
}

QVxMeasureRestartBulletin::~QVxMeasureRestartBulletin()
{
    if (m_owner)
        m_owner->RemoveBulletin(this);
}

void QVxMeasureRestartBulletin::Abort()
{
    // A rolled back transaction takes the graphics with it, so a restart has to make them again,
    // unless the owner has gone.
    if (m_owner)
        m_owner->OnDisplayLost();
}
