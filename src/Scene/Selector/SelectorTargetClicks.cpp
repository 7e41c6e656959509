// What buttons and keys do to the selection of a picking step.
#include "JAx/ScopedFlag.h"
#include "JAxShared/Util.h"
#include "KU/Document.h"
#include "KU/SelectionFilter.h"
#include "MFC/App.h"
#include "QvSrv/Selection/Part/TSBodyNodeSelection.h"
#include "Scene/Selector/ClickWorker.h"
#include "Scene/Selector/Resources.h"
#include "Scene/Selector/SelectionType.h"
#include "Scene/Selector/SelectorState.h"
#include "Scene/Selector/SelectorTarget.h"
#include "Scene/Selector/SelectorTargetEvent.h"
#include "Scene/Selector/TangencySelStrategy.h"
#include "Util/BrowserFolderUtil.h"
#include "Util/UIUtil.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "VOData/Selection.h"
#include "Windows/Input.h"
#include "ZOSrv/App.h"
#include "ZOSrv/CommandCtx.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Browser/BrowserView.h"
#include "ZOUI/Interaction/UIxUtil.h"
#include "ZOUI/Util.h"

namespace {
// What a pick did to the selection, as events tell it.
enum SelectionMode : int
{
    // These values go out as plain integers in YUxEvent::selectionMode. OnBrowserSelection in
    // SelectorTargetOther.cpp can't see this enum and writes 3 for Replaced by hand, so a new
    // numbering has to be carried over there.
    Unchanged = 0,
    Added = 1,
    Removed = 2,
    Replaced = 3
};
} // namespace

// --- Clicks ----------------------------------------------------------------------------------------------------------

YUxTargetStatus QVxSelectorTarget::OnMouseLButtonDown(YUxEvent* event)
{
    // The press point is noted even for a plain click, because the same press may grow into a
    // rectangle that OnMouseLButtonUp finishes with EndArea.
    m_area.Press(event->Position());
    m_isBrushing = false;
    // Reading the flag also clears it. A highlight hidden by OnExtendContextMenu thus makes one
    // press look for the part again, and later presses are judged by the other conditions alone.
    const bool isShown = !std::exchange(m_hidesHighlight, false);
    // The highlight is reused only while it still fits what is on the screen. Without a candidate,
    // or after a change of view or model, Press would otherwise apply a part that is no longer
    // under the cursor.
    const bool isKnown = isShown && m_candidate && !IsHighlightGone() && !HasViewMoved() && !HasModelChanged();
    if (!isKnown && !ZOxUtil::GetApp()->AreSelectionsDisabled())
        SelectPart(event, false); // the mouse may not have moved since
    return Press(event);
}

// Applies what is highlighted, or keeps it until it is clear that no double click follows.
YUxTargetStatus QVxSelectorTarget::Press(YUxEvent* event)
{
    // The preview set comes first, and the highlight fills it only if it is empty.
    const SmartPtr<ZOxSelectionSet> preview = GetPreviewSet();
    if (preview->IsEmpty() && m_highlight)
        preview->SetSelections(m_highlight);
    // The pick is a set of its own, because the click worker may keep it until the timer fires,
    // while EndPick empties the preview set.
    const auto pick = MakeCounted<ZOxSelectionSet>(*preview);
    for (const SmartPtr<ZOxSelection>& selection : pick->GetSelections())
        selection->SetDisplayAsBoundingBox(false); // the mouse may have come fast

    if (pick->IsEmpty() && !GetModifierSet()->IsEmpty())
        return {}; // a handle under the cursor takes the press
    // Press also serves the end of a brush and, through OnMouseRButtonDown, the right button. The
    // test of the message keeps those from waiting for a second click, so their picks are accepted
    // at once.
    if (event->message == WM_LBUTTONDOWN && m_state->IsDoubleClickable(pick)) {
        // The key flags are stored with the pick, since the user may have let go of Ctrl or Shift
        // by the time the click is accepted.
        m_clickWorker->Prepare(pick, event->wParam);
        return {};
    }
    return _AcceptSelection(pick, event);
}

// A release means one of three things, tested in this order: a click kept back by Press begins to
// wait, a rectangle selects what it encloses or touches, or a brush applies what is highlighted at
// its end. A click accepted on the press needs no more than the release of the area.
YUxTargetStatus QVxSelectorTarget::OnMouseLButtonUp(YUxEvent* event)
{
    if (ZOxUtil::GetApp()->AreSelectionsDisabled())
        return {};
    if (m_clickWorker->IsReady()) {
        // From here the click is pending: OnTimer accepts it as a single click unless
        // OnMouseLButtonDblClk takes it first.
        m_clickWorker->Activate(event->Position(), event->window->GetSafeHwnd());
        return {};
    }
    if (m_area.IsDrawing())
        return EndArea(event);
    m_area.Release();
    if (!m_isBrushing)
        return {};
    m_isBrushing = false;
    return Press(event);
}

// With an event, Shift and Ctrl are read from its wParam, so the answer fits the moment of the
// message; without one, the keyboard is asked. The space bar is asked of the keyboard in both
// cases, because mouse messages carry no flag for it.
bool QVxSelectorTarget::IsAdditive(const YUxEvent* event) const
{
    if (IsFlagOn(QVxSelectorState::AutoCtrl) || JAxSharedUtil::IsKeyPressed(VK_SPACE))
        return true;
    return event ? event->wParam & (MK_SHIFT | MK_CONTROL)
                 : JAxSharedUtil::IsKeyPressed(VK_SHIFT) || JAxSharedUtil::IsKeyPressed(VK_CONTROL);
}

// Changes the selection first, then tells the state through OnAccept, then lets EndPick decide
// whether the step is over. Example for a static command with A and B selected: picking A without
// keys gives B, A and Added; picking A with Ctrl leaves B and gives Removed; picking C without
// keys leaves C alone and gives Replaced.
YUxTargetStatus QVxSelectorTarget::_AcceptSelection(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event)
{
    InitStatus();
    const SmartPtr<ZOxSelectionSet> selected = m_state->GetSelectionSet();
    const bool isStatic = IsFlagOn(QVxSelectorState::StaticCmd);
    // The mode is written to a copy, so the caller's event stays as it came.
    YUxEvent picked = *event;
    picked.selectionMode = Unchanged;

    // Set until the method returns, and so during OnAccept too: OnBrowserSelection ignores what it
    // hears meanwhile, which would otherwise be handled as a second pick.
    const JAxScopedFlag doingSelect(m_isDoingSelect);
    if (pick->IsEmpty()) {
        m_state->OnClickNowhere(event);
        // While the finish cursor is shown, a click on nothing is meant to end the step in
        // EndPick, so the selection has to survive it.
        if (isStatic && !IsAdditive(event) && !m_isFinishCursorShown)
            selected->RemoveAll();
    } else if (IsAdditive(event)) {
        picked.selectionMode = AddToSelection(pick);
    } else if (isStatic && selected->Contains(pick)) {
        // The order counts: _GetTSplineObjects takes the last selection as the clicked one when
        // there is no candidate.
        selected->Subtract(pick); // moves it to the end
        selected->Union(pick);
        picked.selectionMode = Added;
    } else if (isStatic || IsFlagOn(QVxSelectorState::ReplaceOnPick)) {
        // Only a static command scrolls the browser; other steps that replace their selection
        // leave it where it is.
        if (isStatic)
            AutoscrollSelections(pick);
        selected->SetSelections(pick);
        picked.selectionMode = Replaced;
    } else {
        selected->Union(pick);
        picked.selectionMode = Added;
    }
    return EndPick(m_state->OnAccept(pick, &picked), pick);
}

// Works as a toggle. With A selected, picking A again empties the selection and returns Removed,
// while picking B gives A, B and Added, or B alone and Replaced under ReplaceOnPick.
int QVxSelectorTarget::AddToSelection(const SmartPtr<ZOxSelectionSet>& pick)
{
    const SmartPtr<ZOxSelectionSet> selected = m_state->GetSelectionSet();
    if (selected->Contains(pick)) {
        selected->Subtract(pick);
        return Removed;
    }
    // Tested after the removal above, so that a step which replaces can still drop its pick when
    // it is picked again.
    if (IsFlagOn(QVxSelectorState::ReplaceOnPick)) {
        selected->SetSelections(pick);
        return Replaced;
    }
    selected->Union(pick);
    return Added;
}

// The state has heard of the pick: whether the step is done now.
YUxTargetStatus QVxSelectorTarget::EndPick(YUxTargetStatus status, const SmartPtr<ZOxSelectionSet>& pick)
{
    // Only kContinue is open to change here; any other answer of the state is passed on as it is.
    if (status == yux::kContinue) {
        // A click on nothing ends the step just as Enter does in OnKeyUp: SetFinished first, then
        // kDone.
        if (m_isFinishCursorShown && pick->IsEmpty() && IsFinished()) {
            m_state->SetFinished();
            status = yux::kDone;
        } else if (IsFlagOn(QVxSelectorState::SelectOne) && !m_state->GetSelectionSet()->IsEmpty())
            status = yux::kDone;
    }
    GetPreviewSet()->RemoveAll();
    ForgetHighlight();
    return status;
}

// Shows the pick in the browser if the preferences allow it and the document type lies below
// DrawingDocument. Several selections are scrolled to only if each is an annotation dimension or
// symbol: three dimensions bring the first into view, a dimension together with anything else does
// nothing.
void QVxSelectorTarget::AutoscrollSelections(const SmartPtr<ZOxSelectionSet>& pick)
{
    const auto hasNeighboursInBrowser = [](const SmartPtr<ZOxSelection>& selection) {
        return selection->IsKindOf(QVxSelectionType::AnnotationDimension) ||
               selection->IsKindOf(QVxSelectionType::AnnotationSymbol);
    };
    const ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
    if (pick->IsEmpty() || !document || document->GetDocumentType() >= QOxDocument::DrawingDocument ||
        !KAxUtil::GetPreferences()->GetWindowPreferences()->GetAllowAutoscrollInBrowser() ||
        (pick->GetCount() > 1 && !std::ranges::all_of(pick->GetSelections(), hasNeighboursInBrowser)))
        return;
    if (ZOxBrowserView* browser = QVxBrowserFolderUtil::GetBrowserView(document))
        browser->EnsureVisibleItem(QVxBrowserFolderUtil::GetSelectionsPath(pick->GetFirst()));
}

YUxTargetStatus QVxSelectorTarget::OnMouseRButtonDown(YUxEvent* event)
{
    if (const QOxUIxUtil* util = QOxUIxUtil::Get())
        util->RefreshHoverMiniToolbar(m_state->GetDocument()); // it would stand beside the context menu
    VOxSceneView* view = VOxSceneUtil::GetView(event);
    // Other steps, and a press with Shift held, leave the selection alone.
    if (!IsFlagOn(QVxSelectorState::StaticCmd) || event->wParam & MK_SHIFT || !view)
        return {};
    // What lies under the cursor becomes the selection before the context menu asks for it.
    const size_t count = m_state->GetSelectionSet()->GetCount();
    // With nothing selected, the right button picks like the left one. A single selection is
    // picked anew only in a view that isn't 3D, and two or more are kept, so that the menu can act
    // on all of them.
    return count == 0 || (count == 1 && !Is3DView(view)) ? OnMouseLButtonDown(event) : YUxTargetStatus();
}

// --- Double clicks ---------------------------------------------------------------------------------------------------

SmartPtr<ZOxSelectionSet> QVxSelectorTarget::TakePendingClick()
{
    // Fetched before the worker is stopped. Once it is stopped, neither the timer nor a double
    // click should find the click again.
    const SmartPtr<ZOxSelectionSet> pending = m_clickWorker->GetNewSelectionSet();
    m_clickWorker->Terminate();
    // Callers ask the result whether it is empty without testing for null, so an empty set stands
    // in for a missing one.
    return pending ? pending : MakeCounted<ZOxSelectionSet>();
}

// No second click has come. The keys mean what they meant when the button went down.
YUxTargetStatus QVxSelectorTarget::AcceptPendingClick(YUxEvent* event)
{
    YUxEvent click = *event;
    // The timer's own wParam is the timer's id, whose bits IsAdditive would take for keys. The
    // stored keys are read before TakePendingClick stops the worker.
    click.wParam = m_clickWorker->GetKeys();
    return _AcceptSelection(TakePendingClick(), &click);
}

// Does what a double click on the browser entry does, unless it isn't clear which entry is meant.
bool QVxSelectorTarget::_ActivateSingleSelection(const SmartPtr<ZOxSelection>& selection)
{
    if (!selection->CanActivateViaBrowser())
        return false;
    std::vector<QExAbsPath> paths;
    for (const JAxHierPath* path : selection->GetAllHierPaths(typeid(QExAbsPath)))
        if (path->IsValid())
            paths.push_back(static_cast<const QExAbsPath&>(*path));
    // One selection may have several paths. If their entries all share one object, the first path
    // is activated; with two different objects, or no valid path, the answer is false and the
    // double click goes on.
    const auto object = [](const QExAbsPath& path) { return path.Entry()->GetObject(); };
    if (paths.empty() ||
        !std::ranges::all_of(paths, [&](const QExAbsPath& path) { return object(path) == object(paths[0]); }))
        return false;
    const TQuRef<QExEntry> entry = paths.front().Entry();
    return entry->Activate(paths.front());
}

static bool IsEditingTSpline(ZOxSceneDoc* document)
{
    // The context belongs to the document being edited, which need not be the one passed in. No
    // context counts as not editing.
    const QVxCommandCtx* context =
        KAxDocUtil::GetEditingDocument(document)->GetCommandContext(ZOxSceneDoc::ECommandContext::TSpline, false);
    return context && context->IsActive();
}

// Extends a double click by the kind of part: an edge goes to GetTSplineLoop, a face to
// GetTSplineFaces, a vertex to GetTSplineVertices. Any other kind leaves the selection as it is.
void QVxSelectorTarget::_GetTSplineObjects(YUxEvent* event)
{
    // The first of the two clicks has taken the candidate into the selection.
    const auto current = MakeCounted<ZOxSelectionSet>(*m_state->GetSelectionSet());
    const SmartPtr<VOxSelection> clicked = m_candidate ? m_candidate : VOxToSceneSelection(current->GetLast());
    if (!clicked)
        return;
    if (clicked->IsA<QVxTSEdgeSelection>())
        QVxUIUtil::GetTSplineLoop(m_state, clicked, *current, event);
    else if (clicked->IsA<QVxTSFaceSelection>())
        QVxUIUtil::GetTSplineFaces(m_state, clicked, *current, event);
    else if (clicked->IsA<QVxTSVertexSelection>())
        QVxUIUtil::GetTSplineVertices(m_state, clicked, *current, event);
}

// Windows sends this in place of the second press, so the first click has already gone through
// press and release. It is then either accepted or still pending in the click worker.
YUxTargetStatus QVxSelectorTarget::OnMouseLButtonDblClk(YUxEvent* event)
{
    if (IsFlagOn(QVxSelectorState::StaticCmd)) {
        XSelectorTargetEvent targetEvent(KAxApp::Get(), XSelectorTargetEvent::DoubleClick);
        targetEvent.position = event->Position();
        targetEvent.Notify();
        // An observer's answer ends everything here, including the tangent command and the state's
        // OnDoubleClick.
        if (targetEvent.isHandled)
            return {};
        const SmartPtr<ZOxSelectionSet> selected = m_state->GetSelectionSet();
        if (IsEditingTSpline(GetDocument()))
            _GetTSplineObjects(event);
        else if (selected->GetCount() == 1 && _ActivateSingleSelection(selected->GetFirst()))
            return {};
    }
    // The command is posted, not sent, so it runs only after this handler has returned.
    if (IsFlagOn(QVxSelectorState::TangencySelect) && m_state->GetSelectStrategy()->Qualified(GetInputSelectionSet()))
        GetGraphicsView()->PostMessage(WM_COMMAND, ID_SELECT_TANGENT);
    // Taking the pending click also stops the worker; otherwise OnTimer would accept the same pick
    // once more as a single click.
    if (m_clickWorker->IsActive())
        m_state->OnDoubleClick(TakePendingClick(), event);
    return {};
}

YUxTargetStatus QVxSelectorTarget::OnTimer(YUxEvent* event)
{
    // A timer message already in the queue can still arrive after its timer was stopped, so the id
    // alone is not enough.
    if (!m_clickWorker->IsActive() || event->wParam != m_clickWorker->GetTimerId())
        return {};
    return AcceptPendingClick(event);
}

// --- Rectangles ------------------------------------------------------------------------------------------------------

YUxTargetStatus QVxSelectorTarget::EndArea(YUxEvent* event)
{
    const CWaitCursor wait;
    VOxSceneView* view = VOxSceneUtil::GetView(event);
    SmartPtr<ZOxSelectionSet> candidates;
    // A rectangle selects only if the button is released in this target's own view. Elsewhere the
    // candidates stay null, and the rectangle merely disappears.
    if (view && view == GetGraphicsView()) {
        ZOxSelectionFilter filter;
        m_state->AddAreaSelectFilters(filter);
        candidates = m_area.Select(*view, event->Position(), filter);
    }
    // Released only after Select has used it, and whether or not anything was found.
    m_area.Release();
    UpdateGraphics(true);
    SetCursorShape(m_state->GetCursorShape());

    const bool isShift = event->wParam & MK_SHIFT;
    const bool isCtrl = IsFlagOn(QVxSelectorState::AutoCtrl) || event->wParam & MK_CONTROL;
    // With Shift, even an empty rectangle is passed on. Without it, an empty one leaves the
    // selection untouched instead of clearing it.
    return candidates && (isShift || !candidates->IsEmpty()) ? AcceptAreaSelection(isShift, isCtrl, event, candidates)
                                                             : YUxTargetStatus();
}

YUxTargetStatus QVxSelectorTarget::AcceptAreaSelection(bool isShift, bool isCtrl, YUxEvent* event,
                                                       const SmartPtr<ZOxSelectionSet>& candidates)
{
    ZOxSelectionFilter filter;
    m_state->AddAreaSelectFilters(filter);
    const auto area = MakeCounted<ZOxSelectionSet>();
    area->Populate(candidates, filter);
    m_state->FilterAreaSelection(area);

    YUxEvent picked = *event;
    picked.selectionMode = Unchanged;
    const SmartPtr<ZOxSelectionSet> selected = m_state->GetSelectionSet();
    const JAxScopedFlag doingSelect(m_isDoingSelect);
    // Shift is tested first and so wins when both keys are held.
    if (isShift)
        selected->ExecuteShiftWndSelect(area);
    else if (isCtrl)
        selected->ExecuteCtrlWndSelect(area);
    else {
        AutoscrollSelections(area);
        selected->SetSelections(area);
        picked.selectionMode = Replaced;
    }
    m_state->OnAccept(area, &picked);
    return {};
}

// The rectangle goes, and selects nothing.
YUxTargetStatus QVxSelectorTarget::OnCancelMode(YUxEvent*)
{
    // OnKeyDown comes here too, for Escape during a rectangle.
    if (!m_area.IsDrawing())
        return {};
    m_area.Release();
    UpdateGraphics(true);
    SetCursorShape(m_state->GetCursorShape());
    return {};
}

// --- Keys ------------------------------------------------------------------------------------------------------------

// Shift changes what a click would do, so the highlight is found anew.
void QVxSelectorTarget::PostMouseMove(YUxEvent* event)
{
    ZOxView* view = GetView(event);
    if (!view)
        return;
    POINT cursor;
    GetCursorPos(&cursor);
    view->ScreenToClient(&cursor);
    // The move is posted, so the key is dealt with first, and in client coordinates, which is what
    // WM_MOUSEMOVE carries.
    view->PostMessage(WM_MOUSEMOVE, 0, MAKELPARAM(cursor.x, cursor.y));
}

YUxTargetStatus QVxSelectorTarget::OnKeyDown(YUxEvent* event)
{
    // Leaves before m_isEscDownSeen is set. The release of this Escape therefore counts as foreign
    // in OnKeyUp and doesn't take the step back as well.
    if (event->wParam == VK_ESCAPE && m_area.IsDrawing())
        return OnCancelMode(event);
    if (event->wParam == VK_ESCAPE) {
        m_isEscDownSeen = true;
        // A static command has no step to go back to, so Escape empties its selection on the
        // press. Dropping the candidate makes the next press look for the part anew.
        if (IsFlagOn(QVxSelectorState::StaticCmd)) {
            m_state->GetSelectionSet()->RemoveAll();
            YUxEvent emptied = *event;
            emptied.selectionMode = Replaced;
            m_state->OnAccept(MakeCounted<ZOxSelectionSet>(), &emptied);
            InitStatus();
            m_candidate = nullptr;
        }
    }
    if (event->wParam == VK_RETURN)
        m_isEnterDownSeen = true;
    if (event->wParam == VK_SHIFT)
        PostMouseMove(event);
    return m_state->OnKeyDown(event);
}

YUxTargetStatus QVxSelectorTarget::OnKeyUp(YUxEvent* event)
{
    const bool isEsc = event->wParam == VK_ESCAPE;
    // A key whose press this target didn't see has ended something else already, such as Select Other.
    const bool isForeignEsc = isEsc && !std::exchange(m_isEscDownSeen, false);
    // The flag is read and cleared only if the key is Enter, so releasing another key in between
    // doesn't lose it.
    const bool isOwnEnter = event->wParam == VK_RETURN && std::exchange(m_isEnterDownSeen, false);
    // Comes after both flags were taken back, so no press is remembered into a later release.
    if (IsFlagOn(QVxSelectorState::StaticCmd))
        return {};
    if (isEsc && !isForeignEsc && IsEscapeBack())
        return yux::kBack;
    if (isOwnEnter && IsEnterAllowed()) {
        m_state->SetFinished();
        return yux::kDone;
    }

    const YUxTargetStatus status = m_state->OnKeyUp(event);
    if (status != yux::kContinue)
        return status;
    if (event->wParam == VK_SHIFT)
        PostMouseMove(event);
    // Set on each release that gets this far, with false for ordinary keys, so that an earlier
    // foreign Escape doesn't linger.
    SetIgnoringEsc(isForeignEsc);
    return YUxEventTarget::OnKeyUp(event);
}

// --- Without the mouse -----------------------------------------------------------------------------------------------

void QVxSelectorTarget::PreSelect(const SmartPtr<VOxSelection>& selection)
{
    // Without a selection the set stays empty, which clears the preview.
    const auto highlight = MakeCounted<ZOxSelectionSet>();
    if (selection)
        highlight->Add(selection);
    m_state->SetLastSelectionSet(highlight);
    if (!highlight->IsEmpty() && m_state->OnSameSelect(highlight, nullptr))
        Redraw(false);
    GetPreviewSet()->SetSelections(highlight);
    m_state->OnChangeSelect(highlight, nullptr);
    Redraw(false);
    // With this candidate, OnMouseLButtonDown can take the highlight as known and apply it without
    // a search.
    m_candidate = selection;
}

void QVxSelectorTarget::StopPreSelect(const SmartPtr<VOxSelection>& selection)
{
    if (m_candidate) {
        GetPreviewSet()->RemoveAll();
        Redraw(false);
        m_candidate = nullptr;
    } else if (m_state->OnNoSelect(nullptr))
        Redraw(false);
}

void QVxSelectorTarget::Select(const SmartPtr<VOxSelection>& selection)
{
    ChangeSelection(selection, true);
}

void QVxSelectorTarget::UnSelect(const SmartPtr<VOxSelection>& selection)
{
    ChangeSelection(selection, false);
}

// Unlike a pick, this doesn't toggle or look at ReplaceOnPick: adding what is already selected
// won't remove it. A null selection acts as a click on nothing, which changes no selection but can
// finish the step.
void QVxSelectorTarget::ChangeSelection(const SmartPtr<VOxSelection>& selection, bool add)
{
    const auto change = MakeCounted<ZOxSelectionSet>();
    if (selection) {
        change->Add(selection);
        const JAxScopedFlag doingSelect(m_isDoingSelect);
        if (add)
            m_state->GetSelectionSet()->Union(change);
        else
            m_state->GetSelectionSet()->Subtract(change);
    }
    if (m_state->OnAccept(change, nullptr) == yux::kContinue && m_isFinishCursorShown && change->IsEmpty() &&
        IsFinished())
        m_state->SetFinished();
    InitStatus();
    ForgetHighlight();
    GetPreviewSet()->RemoveAll();
}
