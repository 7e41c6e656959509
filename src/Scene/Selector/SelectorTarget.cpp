// The target's life, and what happens while the mouse moves.
#include "Scene/Selector/SelectorTarget.h"

#include "JAx/Message.h"
#include "JAxShared/Util.h"
#include "Jo/Camera.h"
#include "KU/Document.h"
#include "KU/SelectionSetMgr.h"
#include "MFC/CmdUI.h"
#include "QvSrv/Selection/Sketch/SketchRigidSetInstSelection.h"
#include "Scene/Selector/ClickWorker.h"
#include "Scene/Selector/DisplayObserver.h"
#include "Scene/Selector/ExactPick.h"
#include "Scene/Selector/FrontFace.h"
#include "Scene/Selector/InputSelection.h"
#include "Scene/Selector/Resources.h"
#include "Scene/Selector/SelectOther.h"
#include "Scene/Selector/SelectSorter.h"
#include "Scene/Selector/SelectorState.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "VO/SelectionController.h"
#include "VO/SelectionOptions.h"
#include "VOData/GraphicsContext.h"
#include "VOData/Selection.h"
#include "Windows/Input.h"
#include "ZOSrv/App.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Command/Command.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Frame/StatusBar.h"
#include "ZOUI/Util.h"

// Keeps highlighted what a click would take while the mouse moves over the graphics view. Moves
// and hovers lead to SelectPart, which records the pick point, collects candidates with
// FindCandidates, lets SearchCandidates choose among them with the state's help, and passes the
// outcome to ShowHighlight or ShowNothing. Between events the result lives in m_candidate,
// m_highlight and the active document's preview set, which others can change as well. The recorded
// camera and request cookie tell a later hover whether that pick still holds.
BEGIN_MESSAGE_MAP(QVxSelectorTarget, QVxViewObserverTarget)
ON_EVENT(WM_MOUSEMOVE, OnMouseMove)
ON_EVENT(WM_LBUTTONDOWN, OnMouseLButtonDown)
ON_EVENT(WM_LBUTTONUP, OnMouseLButtonUp)
ON_EVENT(WM_RBUTTONDOWN, OnMouseRButtonDown)
ON_EVENT(WM_LBUTTONDBLCLK, OnMouseLButtonDblClk)
ON_EVENT(WM_MOUSEHOVER, OnMouseHover)
ON_EVENT(WM_MOUSELEAVE, OnMouseLeave)
ON_EVENT(WM_KEYDOWN, OnKeyDown)
ON_EVENT(WM_KEYUP, OnKeyUp)
ON_EVENT(WM_CANCELMODE, OnCancelMode)
ON_EVENT(WM_TIMER, OnTimer)
ON_EVENT(WM_SETFOCUS, OnSelectorSetFocus)
ON_EVENT(YUX_EXTEND_CONTEXT_MENU, OnExtendContextMenu)
ON_EVENT(YUX_GET_STATUS_TEXT, OnGetStatusText)
ON_EVENT(YUX_GET_CURSOR, OnGetCursor)
ON_EVENT(YUX_CHANGE_NOTIFY, OnChangeNotify)
ON_EVENT(YUX_OUTSIDE_SELECTION, OnBrowserSelection)
ON_COMMAND(ID_SELECT_OTHER, OnAnother)
ON_UPDATE_COMMAND_UI(ID_SELECT_OTHER, OnUpdateAnother)
ON_UPDATE_COMMAND_UI(ID_SELECT_ENTER, OnUpdateEnter)
ON_COMMAND(ID_SELECT_TANGENT, OnTangency)
ON_UPDATE_COMMAND_UI(ID_SELECT_TANGENT, OnUpdateTangency)
END_MESSAGE_MAP()

QVxSelectorTarget::QVxSelectorTarget(QVxSelectorState* state)
    : m_state(state), m_clickWorker(std::make_unique<QVxDoubleClickWorker>()), m_others(state)
{
}

// The state may have been given another target by now, and that one must stay. The link is cut
// only when it still leads here.
QVxSelectorTarget::~QVxSelectorTarget()
{
    if (m_state && m_state->GetTarget() == this)
        m_state->SetTarget(nullptr, false);
}

// --- Life ------------------------------------------------------------------------------------------------------------

YUxTargetStatus QVxSelectorTarget::OnActivate()
{
    // The preview set belongs to the document and not to the target, so it may still hold what
    // somebody else highlighted.
    GetPreviewSet()->RemoveAll();
    InitStatus();
    SetCursorShape(GetCursorShape());
    m_area.Release();
    if (IsFlagOn(QVxSelectorState::AreaSelect))
        m_area.Show();
    return QVxViewObserverTarget::OnActivate();
}

// m_candidate is kept. As m_isHighlighted stays on while the preview set is emptied here,
// IsHighlightGone answers true afterwards, and the next pick highlights the same candidate anew.
void QVxSelectorTarget::OnSuspend()
{
    QVxSelectOther::Get().CloseAll();
    m_others.EndPreview();
    GetPreviewSet()->RemoveAll();
    QVxViewObserverTarget::OnSuspend();
}

// Ends also what OnSuspend leaves alone: the click worker, the area, the brushing and the
// remembered candidate.
void QVxSelectorTarget::OnTerminate(int64_t reason)
{
    QVxSelectOther::Get().CloseAll();
    m_others.EndPreview();
    m_clickWorker->Terminate();
    m_area.Release();
    m_isBrushing = false;
    InitStatus();
    SetCursorShape(0);
    QVxViewObserverTarget::OnTerminate(reason);
    ForgetHighlight();
    m_area.Hide();
}

// --- Small answers ---------------------------------------------------------------------------------------------------

UINT QVxSelectorTarget::GetStatusText() const
{
    return m_state->GetStatusText();
}

int QVxSelectorTarget::GetContextMenu() const
{
    return m_state->GetContextMenu();
}

// Under AreaSelect the area's observer takes the place of the state's. Code that needs the state's
// own observer must ask the state.
VOxSceneViewObserver* QVxSelectorTarget::GetViewObserver()
{
    return IsFlagOn(QVxSelectorState::AreaSelect) ? m_area.GetViewObserver() : m_state->GetViewObserver();
}

// The set is a new one, so a caller may change it without touching the step's selection.
SmartPtr<ZOxSelectionSet> QVxSelectorTarget::GetInputSelectionSet() const
{
    const auto input = MakeCounted<ZOxSelectionSet>();
    if (m_candidate)
        input->Add(m_candidate);
    input->Union(m_state->GetSelectionSet());
    return input;
}

ZOxStatusBar* QVxSelectorTarget::GetStatusBar() const
{
    return ZOxUtil::GetStatusBar();
}

// The active document's set, shared with whoever else previews something there. It can be emptied
// behind the target's back, which is why IsHighlightGone exists.
SmartPtr<ZOxSelectionSet> QVxSelectorTarget::GetPreviewSet() const
{
    return GetActiveDocument()->GetPreviewSelectionSet();
}

SmartPtr<ZOxSelectionSet> QVxSelectorTarget::GetModifierSet() const
{
    return GetActiveDocument()->GetSelectionSetMgr()->GetModifierSelectionSet();
}

bool QVxSelectorTarget::IsFlagOn(uint32_t flags) const
{
    return m_state->IsFlagOn(flags);
}

void QVxSelectorTarget::InitStatus()
{
    m_state->InitStatus();
}

bool QVxSelectorTarget::IsFinished() const
{
    return m_state->IsFinished();
}

bool QVxSelectorTarget::IsEscapeBack() const
{
    return m_state->IsEscapeBack();
}

// The refusal is tested first, so it wins over AllowNone and over a finished state.
bool QVxSelectorTarget::IsEnterAllowed() const
{
    if (IsFlagOn(QVxSelectorState::StaticCmd | QVxSelectorState::NoEnter))
        return false;
    return IsFlagOn(QVxSelectorState::AllowNone) || IsFinished();
}

bool QVxSelectorTarget::Is3DView(VOxSceneView* view) const
{
    // No view at all counts as 3D; a view that isn't 3D never does.
    if (!view || !view->Is3dView())
        return !view;
    // In a sketch that is edited, what lies under the cursor is meant as in a drawing.
    ZOxSceneDoc* document = KAxDocUtil::GetServerDocument(GetDocument());
    // While a sketch is edited, the answer changes with the highlight: a 3D view counts as one as
    // long as nothing is previewed, and stops doing so once something is.
    return !document || !document->FindActiveContext(ZOxSceneDoc::ECommandContext::Sketch) ||
           GetPreviewSet()->IsEmpty();
}

// Asks the state and not GetViewObserver, which would answer with the area's observer under
// AreaSelect. A state without an observer, or with one of another kind, is left alone, since both
// casts then give null.
void QVxSelectorTarget::SetUserObjectToViewObserver()
{
    VOxSceneViewObserver* observer = m_state->GetViewObserver();
    if (auto* display = dynamic_cast<QVxDisplayObserver*>(observer))
        display->SetUserObject(m_state->GetUserObj());
    else if (auto* displayList = dynamic_cast<VOxDLViewObserver*>(observer))
        displayList->SetDisplayList(m_state->GetVOxUserObj());
}

// Does more than UpdateGraphics alone, as the view is invalidated too. The mouse moves need it
// when the modifier set has changed, not for a mere change of highlight.
void QVxSelectorTarget::UpdateSelectionGraphics()
{
    UpdateGraphics(true);
    if (VOxSceneView* view = GetGraphicsView())
        view->InvalidateView(ZOX_UPDATE_SELECTION, true);
}

void QVxSelectorTarget::Redraw(bool withSelections)
{
    SetUserObjectToViewObserver();
    if (withSelections)
        UpdateSelectionGraphics();
    else
        UpdateGraphics(true);
}

// Clears only the target's own memory. What is in the preview set stays there until the caller
// empties it.
void QVxSelectorTarget::ForgetHighlight()
{
    m_candidate = nullptr;
    m_highlight = nullptr;
    m_isHighlighted = false;
}

// The state may show more of the candidate than its highlight.
void QVxSelectorTarget::EndHighlight(YUxEvent* event)
{
    // Has to be found out before ForgetHighlight, which drops m_highlight. The state hears of an
    // empty set only when something was shown, so repeated calls over nothing don't disturb it
    // again.
    const bool wasShown = m_highlight || !GetPreviewSet()->IsEmpty();
    ForgetHighlight();
    GetPreviewSet()->RemoveAll();
    if (wasShown)
        m_state->OnChangeSelect(MakeCounted<ZOxSelectionSet>(), event);
}

YUxTargetStatus QVxSelectorTarget::OnGetCursor(YUxEvent* event)
{
    return GetState() == Active ? QVxViewObserverTarget::OnGetCursor(event) : YUxTargetStatus();
}

// A state with its own string has it written straight to pane 0, and the base class isn't asked.
// ShowCoordinates writes to the same pane, so the later of the two is what the user reads.
YUxTargetStatus QVxSelectorTarget::OnGetStatusText(YUxEvent* event)
{
    if (GetState() != Active)
        return {};
    if (!m_state->UseStatusStr())
        return QVxViewObserverTarget::OnGetStatusText(event);
    if (ZOxStatusBar* statusBar = GetStatusBar())
        statusBar->SetPaneText(0, m_state->GetStatusStr());
    return {};
}

void QVxSelectorTarget::OnUpdateEnter(CCmdUI* ui)
{
    const bool isOffered = !m_state->GetSelectionSet()->IsEmpty() || IsFlagOn(QVxSelectorState::AllowNone);
    // When nothing is offered, the empty text removes a prompt that was left from before.
    if (ZOxStatusBar* statusBar = GetStatusBar())
        statusBar->SetIDText(ID_SELECT_ENTER,
                             isOffered ? JAxUtil::LoadJAxMessage(MSG_ENTER_TO_FINISH) : std::wstring());
}

// --- Mouse moves -----------------------------------------------------------------------------------------------------

namespace {
// The last move over any view: how fast the mouse is doesn't depend on who asks.
struct LastMove
{
    // Before the first measured move the counter is 0, so the time that seems to have passed is
    // very long and that move counts as slow.
    CPoint position;
    int64_t counter = 0;
} s_lastMove;
} // namespace

YUxTargetStatus QVxSelectorTarget::OnMouseMove(YUxEvent* event)
{
    if (ZOxUtil::GetApp()->AreSelectionsDisabled())
        return {};
    // Must come before IsFastMove and SelectPart, as either may start a new tracking, which would
    // be ended at once otherwise. So each move starts the wait for a hover afresh.
    StopTracking(event);
    return SelectPart(event, IsFastMove(event));
}

// Answers whether the pick may be a rough one, and when it may, also starts the short tracking
// after which the full pick follows. A caller that gets true must not start another hover.
bool QVxSelectorTarget::IsFastMove(YUxEvent* event)
{
    VOxSceneView* view = VOxSceneUtil::GetView(event);
    // Only the current graphics view can say that it doesn't highlight. With no view, or with
    // another one, highlighting is assumed.
    const bool isHighlighting = !view || view != GetGraphicsView() || view->GetEnablePrehighlight();
    if (!(IsFlagOn(QVxSelectorState::VelocitySelect) && isHighlighting) && !QVxSelectOther::Get().IsActive())
        return false;

    // The frequency doesn't change while the system runs, so it is asked for once.
    static const int64_t frequency = [] {
        int64_t value = 1;
        QueryPerformanceFrequency(&value);
        return value;
    }();
    int64_t now = 0;
    QueryPerformanceCounter(&now);
    // Whole milliseconds, rounded down: at 10,000,000 counts a second, 85,000 counts make 8.
    const int64_t milliseconds = (now - s_lastMove.counter) * 1000 / frequency;
    const CSize way = event->Position() - s_lastMove.position;
    // Stored before the tolerance is looked at, so that slow moves too become the start of the
    // next measurement.
    s_lastMove = {event->Position(), now};

    const int tolerance =
        KAxUtil::GetPreferences()->GetSelectionPreferences()->GetVelocityTolerance(); // pixels a second
    // At a tolerance of 500 and 8 milliseconds, 4 pixels are allowed: a move by (3, 4) is 5 pixels
    // long and fast. In 10 milliseconds 5 are allowed, and the same move is slow. Within the same
    // millisecond any change of place is fast. A tolerance of 0 or less turns the test off.
    if (tolerance <= 0 || std::hypot(way.cx, way.cy) <= double(tolerance) * milliseconds / 1000)
        return false;

    constexpr UINT kRest = 100; // after which the pick is made in full
    TrackMouse(event, kRest);
    // With both off, OnMouseHover goes to SelectPart with isFast false, and the full highlight
    // replaces the bounding box.
    m_hoverShowsSelectOther = m_isHoverIgnored = false;
    return true;
}

void QVxSelectorTarget::TrackMouse(YUxEvent* event, UINT milliseconds)
{
    if (ZOxView* view = GetView(event)) {
        view->StartMouseTracking(this, milliseconds);
        m_isTracking = true;
    }
}

// The flag is cleared even when the event has no view, so a tracking is ended at most once.
void QVxSelectorTarget::StopTracking(YUxEvent* event)
{
    if (!std::exchange(m_isTracking, false))
        return;
    if (ZOxView* view = GetView(event))
        view->EndMouseTracking(this);
}

void QVxSelectorTarget::StartHover(YUxEvent* event)
{
    // A handle under the cursor explains itself; nobody wants to choose among what lies behind it.
    const bool isOnHandle = WAxSelection::InstancesExist();
    // The default delay holds on a handle and for states that ask for it; otherwise the user's
    // preference decides.
    const UINT time = isOnHandle || m_state->GetUseDefaultMouseHover()
                          ? ZOxUtil::GetDefaultHoverDelay()
                          : KAxUtil::GetPreferences()->GetSelectionPreferences()->GetHoverTimeMilliSeconds();
    if (!isOnHandle && m_isSelectOtherDisabled)
        return;
    TrackMouse(event, time);
    m_hoverShowsSelectOther = !isOnHandle;
    // On a handle the hover is tracked all the same, but OnMouseHover then does nothing with it.
    m_isHoverIgnored = isOnHandle;
}

YUxTargetStatus QVxSelectorTarget::OnMouseHover(YUxEvent* event)
{
    // The hover has come, so the next move has no tracking to end.
    m_isTracking = false;
    if (GetState() != Active || m_isHoverIgnored)
        return {};
    // Select Other may list only what the last pick found. If the wheel has zoomed since, the
    // camera differs, so SelectPart picks again and its StartHover begins another wait, after
    // which the list can still come.
    const bool isPicked = m_hoverShowsSelectOther && !HasViewMoved() && !HasModelChanged();
    return isPicked ? ProcessSelectOtherHover(event) : SelectPart(event, false);
}

YUxTargetStatus QVxSelectorTarget::OnMouseLeave(YUxEvent* event)
{
    if (ZOxUtil::GetApp()->AreSelectionsDisabled())
        return {};
    POINT cursor;
    GetCursorPos(&cursor);
    CWnd* under = CWnd::WindowFromPoint(cursor);
    // The mouse also leaves a window when it enters one of its children. The cursor is still over
    // the view then, and the highlight stays.
    if (under && event->window && event->window->IsChild(under))
        return {};
    // Another view of the same document also keeps the highlight.
    if (auto* view = dynamic_cast<ZOxView*>(under);
        view && GetView(event) && view->GetDocument() == GetView(event)->GetDocument())
        return {};
    if (QVxSelectOther::Get().IsActive()) // it goes on to highlight what it lists
        return {};

    m_others.EndPreview();
    EndHighlight(event);
    UpdateGraphics(true);
    return {};
}

YUxTargetStatus QVxSelectorTarget::OnSelectorSetFocus(YUxEvent* event)
{
    if (GetState() != Active)
        return {};
    VOxSceneView* view = VOxSceneUtil::GetView(event);
    // The state hears of the change before OnSetFocus handles it, and gets the view so far first,
    // then the new one.
    if (view != GetGraphicsView())
        m_state->OnFocusChange(GetGraphicsView(), view);
    return OnSetFocus(event);
}

// --- What lies under the cursor --------------------------------------------------------------------------------------

YUxTargetStatus QVxSelectorTarget::SelectPart(YUxEvent* event, bool isFast)
{
    // While Select Other is open, its preview has to survive the mouse moves.
    if (!QVxSelectOther::Get().IsActive())
        m_others.EndPreview();
    // After a fast move the short tracking is running already. StartHover would replace it with
    // its own wait and put off the full pick.
    if (!isFast)
        StartHover(event);
    VOxSceneView* view = VOxSceneUtil::GetView(event);
    if (!view || view != GetGraphicsView())
        return {};
    // Comes before the test for a rectangle, because it may begin one. While a rectangle is drawn
    // nothing is picked, and the last pick's point and candidate stay as they are.
    StartDragging(event);
    if (m_area.IsDrawing()) {
        m_area.Draw(event->Position(), GetDocument()->GetPreSelectionSet()->GetColor());
        UpdateGraphics(true);
        return {};
    }
    if (!view->GetGraphicsContext()->GetDrawTarget())
        return {};

    // Point, camera and cookie are taken together before the search. FindCandidates and
    // SearchCandidates read the point, and HasViewMoved and HasModelChanged compare with the other
    // two later. The camera is a copy, so it doesn't follow the view.
    m_pickPoint = VOxSceneUtil::GetPoint3dFromEvent(event);
    m_pickCamera = *view->GetGraphicsContext()->GetCamera();
    m_requestCookie = ZOxUtil::GetApp()->GetRequestCookie();
    ShowCoordinates(view);
    // Without highlighting the candidate is forgotten before each pick, so IsSameCandidate can't
    // end the search early and the state is asked about every move.
    if (!view->GetEnablePrehighlight() && !QVxSelectOther::Get().IsActive()) {
        ForgetHighlight();
        GetPreviewSet()->RemoveAll();
        Redraw(ClearModifiers());
    }

    const SmartPtr<ZOxSelectionSet> candidates = FindCandidates(view, isFast);
    SmartPtr<ZOxSelection> modifier;
    m_state->FilterModifierSelections(candidates, modifier);

    const auto highlight = MakeCounted<ZOxSelectionSet>();
    // A modifier that the state singles out goes before all ordinary candidates. The highlight is
    // still empty here, so the modifier shows through the modifier set alone.
    if (modifier) {
        ShowHighlight(DynamicCast<VOxSelection>(modifier), highlight, SetModifier(modifier), event);
        return {};
    }
    if (candidates->IsEmpty()) {
        // The first move off a candidate ends its highlight through ShowHighlight. With
        // m_candidate null and the preview set empty, the next move over nothing passes this test
        // and reaches OnNoSelect.
        if (m_candidate || !GetPreviewSet()->IsEmpty()) { // Esc forgets the candidate, which is still highlighted
            ShowHighlight(nullptr, highlight, false, event);
            return {};
        }
        const bool hadModifiers = ClearModifiers();
        if (m_state->OnNoSelect(event))
            Redraw(false);
        else if (hadModifiers)
            UpdateSelectionGraphics();
        return {};
    }

    // Something lies under the cursor again, so the cursor that promised to finish the step has to
    // go.
    if (std::exchange(m_isFinishCursorShown, false))
        SetCursorShape(GetCursorShape());
    SmartPtr<VOxSelection> found;
    bool isModifierChanged = false;
    YUxTargetStatus status;
    // Unchanged leaves highlight and candidate as they are. The status is filled only when a
    // pending click was accepted on the way; otherwise the default goes back.
    switch (SearchCandidates(candidates, highlight, found, isModifierChanged, event, status)) {
    case Search::Found:
        ShowHighlight(found, highlight, isModifierChanged, event);
        break;
    case Search::Nothing:
        ShowNothing(event);
        break;
    case Search::Unchanged:
        break;
    }
    return status;
}

// Before the first pick there is no camera to compare with, and the answer is no.
bool QVxSelectorTarget::HasViewMoved() const
{
    VOxSceneView* view = m_pickCamera ? GetGraphicsView() : nullptr;
    return view && !(*view->GetGraphicsContext()->GetCamera() == *m_pickCamera);
}

bool QVxSelectorTarget::HasModelChanged() const
{
    return m_pickCamera && m_requestCookie != ZOxUtil::GetApp()->GetRequestCookie();
}

// The target has put something into the preview set, yet the set is empty.
bool QVxSelectorTarget::IsHighlightGone() const
{
    return m_isHighlighted && GetPreviewSet()->IsEmpty();
}

// A press that goes on as a drag becomes a rectangle or a brush.
void QVxSelectorTarget::StartDragging(YUxEvent* event)
{
    if (!event->dragging)
        return;
    // The state is asked last, when a press is held and the flag is on, so DoAreaSelect isn't
    // called for other drags.
    if (!m_area.IsDrawing() && m_area.IsPressed() && IsFlagOn(QVxSelectorState::AreaSelect) &&
        m_state->DoAreaSelect()) {
        m_area.Begin();
        SetCursorShape(IDC_SELECT_CURSOR);
        m_clickWorker->Terminate();
    }
    if (!m_isBrushing && IsFlagOn(QVxSelectorState::BrushSelect)) {
        m_isBrushing = true;
        m_clickWorker->Terminate();
    }
}

void QVxSelectorTarget::ShowCoordinates(VOxSceneView* view)
{
    if (!KAxUtil::GetPreferences()->GetTranscriptPreferences()->GetShowCoordinates())
        return;
    const double eyeHeight = view->GetGraphicsContext()->GetCamera()->GetPosition().z;
    // The height is given relative to the camera: a point at z 5 seen from z 12 shows -7.
    if (ZOxStatusBar* statusBar = GetStatusBar())
        statusBar->SetPaneText(0, FormatText(L"%f, %f, %f", {m_pickPoint.x, m_pickPoint.y, m_pickPoint.z - eyeHeight}));
}

namespace {
// While a recording runs, its own options replace those of the preferences.
VOxSelectionOptions GetPickOptions(const ZOxSceneDoc& document)
{
    if (VOxSelectionController::Get()->IsRecording())
        return *VOxSelectionController::Get()->GetRecordSelectionOptions();
    const bool isSorted =
        VOxSelectionOptions::UseSortedSelection() && document.GetDocumentType() == QOxDocument::AssemblyDocument;
    const bool isReverse = VOxSelectionOptions::UseReverseSortedSelection();
    constexpr uint32_t kAllDepths = 1'000'000'000;
    // Sorting wins over reverse, but only in assemblies. With both preferences on, an assembly
    // gets 0, true, false and a part gets kAllDepths, true, true. With both off, it is 0, false,
    // false in either.
    return {isReverse && !isSorted ? kAllDepths : 0, isSorted || isReverse, isReverse && !isSorted, false};
}
} // namespace

// What a click takes is decided in this order:
// 1. The state's sorter puts all that lies there in order, and first what its task prefers: QVxSelectSorter::Sort.
// 2. When a face covers the first one, what is seen there goes before it: QVxFrontFace::PutSeenFirst. And what
//    is thin and pointed at goes before bodies whose edges are near: QVxExactPick::PutThinFirst.
// 3. Some kinds go first when they are selected already: SearchCandidates, as all that follows.
// 4. Faces behind the front one are left out: QVxFrontFace::Hides.
// 5. The first candidate of which the state takes something wins: QVxSelectorState::OnSelect.
SmartPtr<ZOxSelectionSet> QVxSelectorTarget::FindCandidates(VOxSceneView* view, bool isFast)
{
    // The sorter works during Select below, so it needs the viewpoint first.
    if (QVxSelectSorter* sorter = m_state->GetSorter())
        sorter->SetViewpoint(m_pickPoint, view->GetToleranceFigurer());

    const auto candidates = MakeCounted<ZOxSelectionSet>();
    view->Select(m_pickPoint, candidates, m_state->GetFilter(), m_state->GetSorter(), m_state->GetAdjustor().get(),
                 GetPickOptions(*GetActiveDocument()));
    QVxFrontFace(*view, m_pickPoint).PutSeenFirst(candidates);
    // Runs last, so what is thin can still go before what PutSeenFirst has brought forward.
    QVxExactPick(*view, m_pickPoint, m_state->GetFilter()).PutThinFirst(candidates);
    if (VOxSelectionController* controller = VOxSelectionController::Get(); controller->IsRecording())
        controller->RecordSelection(m_pickPoint, view->GetToleranceFigurer()); // those two have picked beside it
    // IsSameCandidate looks at this mark later, so that the full pick can replace the box.
    if (isFast)
        for (const SmartPtr<ZOxSelection>& candidate : candidates->GetSelections())
            candidate->SetDisplayAsBoundingBox(true);
    return candidates;
}

QVxSelectorTarget::Search QVxSelectorTarget::SearchCandidates(const SmartPtr<ZOxSelectionSet>& candidates,
                                                              const SmartPtr<ZOxSelectionSet>& highlight,
                                                              SmartPtr<VOxSelection>& found, bool& isModifierChanged,
                                                              YUxEvent* event, YUxTargetStatus& status)
{
    // A type of selections that another module brings. They are better taken when they are selected already.
    constexpr int32_t kPreferredWhenSelected = 287;
    std::vector<SmartPtr<VOxSelection>> ordered;
    for (const SmartPtr<ZOxSelection>& candidate : candidates->GetSelections())
        if (const auto scene = DynamicCast<VOxSelection>(candidate))
            ordered.push_back(scene);
    // Both groups keep their order: of A, B and C, where only B is of that kind and selected, come
    // B, A, C.
    std::stable_partition(ordered.begin(), ordered.end(), [&](const SmartPtr<VOxSelection>& candidate) {
        return candidate->IsKindOf(kPreferredWhenSelected) &&
               m_state->GetSelectionSet()->Contains(SmartPtr<ZOxSelection>(candidate));
    });

    QVxFrontFace front(*GetGraphicsView(), m_pickPoint);
    // Starts anew with each search, and is turned on by the first face that is skipped. Faces
    // behind the winner aren't looked at.
    m_others.SetHidden(false);
    for (const SmartPtr<VOxSelection>& candidate : ordered) {
        if (front.Hides(*candidate, m_state->PicksHiddenEdges())) {
            m_others.SetHidden(true);
            continue;
        }
        if (IsSameCandidate(candidate)) {
            if (m_clickWorker->IsIdle()) // a click means the place where the mouse is, unless it has come already
                m_candidate->SetClosestPoint(candidate->ClosestPoint());
            if (m_state->OnSameSelect(candidates, event))
                Redraw(false);
            return Search::Unchanged;
        }
        // The click was waiting for a second one when another candidate came under the cursor. It
        // is accepted before that candidate can replace the highlight it was meant for.
        if (!m_clickWorker->IsIdle()) { // the mouse has moved on: it was a single click
            status = AcceptPendingClick(event);
            return Search::Unchanged;
        }
        if (candidate->IsModifier()) {
            isModifierChanged = SetModifier(candidate);
            found = candidate;
            highlight->RemoveAll();
            return Search::Found;
        }

        // A candidate that was turned down before may have left its highlight in the set.
        highlight->RemoveAll();
        m_state->OnSelect(candidate, highlight);
        // With this flag the search doesn't go on to what lies behind a candidate that the state
        // takes nothing of.
        if (highlight->IsEmpty() && IsFlagOn(QVxSelectorState::StopOnEmptySelect))
            return Search::Nothing;
        found = candidate;
        // Such a step takes the highlight without asking IsWanted, unless the state wants an inner
        // entity this time.
        if (IsFlagOn(QVxSelectorState::StaticCmd) && !m_state->GetSelectInnerEntity())
            return Search::Found;
        // The wish for an inner entity holds for one candidate and must not carry over to the
        // next.
        m_state->SetSelectInnerEntity(false);
        bool stops = false;
        if (IsWanted(highlight, stops))
            return Search::Found;
        // What is selected already lies in front, and nothing behind it may be taken instead. The
        // present highlight stays.
        if (stops)
            return Search::Unchanged;
        m_candidate = candidate;
    }
    return Search::Nothing;
}

bool QVxSelectorTarget::IsSameCandidate(const SmartPtr<VOxSelection>& candidate) const
{
    // When somebody else has removed the highlight, an equal candidate must count as new, or it
    // would stay dark until the mouse had been elsewhere.
    if (!m_candidate || !m_candidate->IsEqual(candidate) || IsHighlightGone())
        return false;
    // For steps that care where an entity is picked, a new closest point on the same entity is a
    // new candidate.
    if (IsFlagOn(QVxSelectorState::SamePickPoint) && !m_candidate->ClosestPoint().isEqualTo(candidate->ClosestPoint()))
        return false;
    if (!m_excludesManipulators && candidate->ExcludeManipulatorFromIsEqual() &&
        m_candidate->GetManipulator() != candidate->GetManipulator())
        return false;
    // Two picks of one block can be equal and still mean different geometry inside it.
    const auto block = DynamicCast<QVxSketchRigidSetInstSelection>(candidate);
    const auto before = DynamicCast<QVxSketchRigidSetInstSelection>(m_candidate);
    if (block && before && block->GetSelectedInstanceGeom() != before->GetSelectedInstanceGeom())
        return false;
    // A box followed by a full pick is not the same, so the full highlight gets drawn. A full
    // highlight followed by a box is the same and isn't made rougher. Two boxes are the same too.
    return !m_candidate->IsDisplayedAsBoundingBox() || candidate->IsDisplayedAsBoundingBox();
}

// Whether a candidate's highlight is taken. With Space held, only what is selected already is.
bool QVxSelectorTarget::IsWanted(const SmartPtr<ZOxSelectionSet>& highlight, bool& stops) const
{
    const bool isSpace = JAxSharedUtil::IsKeyPressed(VK_SPACE);
    const bool isModified = IsFlagOn(QVxSelectorState::AutoCtrl) || JAxSharedUtil::IsKeyPressed(VK_SHIFT) ||
                            JAxSharedUtil::IsKeyPressed(VK_CONTROL);
    const bool isSelected = m_state->GetSelectionSet()->Contains(highlight);
    // Without a key, what is selected already either stops the search or is taken under
    // HighlightSelected; failing both, the search goes on behind it. With Shift, Ctrl or AutoCtrl
    // it is wanted like anything else. Outside this branch stops isn't written, so the caller has
    // to set it to false first.
    if (isSelected && !isModified && !isSpace) {
        stops = IsFlagOn(QVxSelectorState::AllowReselect) || m_isBrushing;
        return !stops && IsFlagOn(QVxSelectorState::HighlightSelected);
    }
    if (isSpace && !isSelected)
        return false;
    return !highlight->IsEmpty();
}

// The candidate is forgotten too, so coming back to the same thing highlights it again.
void QVxSelectorTarget::ShowNothing(YUxEvent* event)
{
    EndHighlight(event);
    if (ClearModifiers())
        UpdateSelectionGraphics();
    else
        Redraw(false);
}

void QVxSelectorTarget::ShowHighlight(const SmartPtr<VOxSelection>& found, SmartPtr<ZOxSelectionSet> highlight,
                                      bool isModifierChanged, YUxEvent* event)
{
    // Modifiers stay only as long as what was found is a modifier itself.
    if (!isModifierChanged && !(found && found->IsModifier()))
        isModifierChanged = ClearModifiers();

    VOxSceneView* view = GetGraphicsView();
    const bool isHighlighting = view && view->GetEnablePrehighlight();
    // A brush gathers: after passing A and then B, both are in the highlight. This must happen
    // before the preview set is filled, or only B would be shown.
    if (m_isBrushing && m_highlight)
        highlight->Union(m_highlight);
    if (isHighlighting)
        GetPreviewSet()->SetSelections(highlight);
    // Kept when the preview set doesn't hold the highlight, and while brushing for the next union.
    // EndHighlight therefore has to ask both places.
    m_highlight = !isHighlighting || m_isBrushing ? highlight : nullptr;
    m_isHighlighted = isHighlighting && !highlight->IsEmpty();

    // Comes before the user object is handed on, so that what the state changes in this call
    // reaches its observer.
    m_state->OnChangeSelect(highlight, event);
    SetUserObjectToViewObserver();
    if (isModifierChanged)
        UpdateSelectionGraphics();
    else if (isHighlighting || QVxSelectOther::Get().IsActive())
        UpdateGraphics(true);
    // Set last: during OnChangeSelect the target still has the former candidate. Null clears it.
    m_candidate = found;
}

bool QVxSelectorTarget::SetModifier(const SmartPtr<ZOxSelection>& modifier)
{
    const SmartPtr<ZOxSelectionSet> modifiers = GetModifierSet();
    // Already the only modifier, so no redraw is needed. If there are two and this is one of them,
    // the other is dropped and the answer is true.
    if (modifiers->GetCount() == 1 && modifiers->Contains(modifier))
        return false;
    modifiers->SetSelections(ZOxSelectionSet::List{modifier});
    return true;
}

bool QVxSelectorTarget::ClearModifiers()
{
    const SmartPtr<ZOxSelectionSet> modifiers = GetModifierSet();
    if (modifiers->IsEmpty())
        return false;
    modifiers->RemoveAll();
    return true;
}
