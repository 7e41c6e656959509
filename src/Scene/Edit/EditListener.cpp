/*
 * Turns mouse and keyboard input in a scene view into drags, clicks and dialogs of manipulators. A
 * press arms the listener, a move then starts the interested manipulators, further moves feed
 * them, and the release puts their change requests into one composite for the document. m_isArmed
 * and m_isDragging hold the phase, m_activeManipulators those who take part, and m_last the point
 * and ray from which the next step is measured. QVxStaticEditListener adds a filter that decides
 * which selections count.
 */
#include "Scene/Edit/EditListener.h"

#include "JAx/Util.h"
#include "Jo/DrawTarget.h"
#include "KU/SelectionFilter.h"
#include "KU/SelectionSetMgr.h"
#include "QvSrv/Drag/DragCompositeRequest.h"
#include "Scene/Edit/Resources.h"
#include "Scene/Selector/Resources.h"
#include "Util/UIUtil.h"
#include "VO/Manipulator.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "VOData/GraphicsContext.h"
#include "VOData/Selection.h"
#include "Windows/Input.h"
#include "Windows/Window.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Command/Command.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/DocUtil.h"
#include "ZOUI/MenuContext.h"

BEGIN_MESSAGE_MAP(QVxEditListener, QVxViewObserverTarget)
ON_EVENT(WM_MOUSEMOVE, OnMouseMove)
ON_EVENT(WM_LBUTTONDOWN, OnLButtonDown)
ON_EVENT(WM_LBUTTONUP, OnLButtonUp)
ON_EVENT(WM_LBUTTONDBLCLK, OnMouseLButtonDblClk)
ON_EVENT(YUX_EXTEND_CONTEXT_MENU, OnExtendContextMenu)
ON_EVENT(WM_CHAR, OnChar)
ON_EVENT(WM_MOUSEHOVER, OnMouseHover)
ON_EVENT(WM_CANCELMODE, OnCancelMode)
ON_EVENT(WM_CAPTURECHANGED, OnCaptureChanged)
END_MESSAGE_MAP()

QVxEditListener::QVxEditListener(SmartPtr<ZOxSelectionSet> selectionSet)
    : m_selectionSet(std::move(selectionSet)), m_reselectSet(MakeCounted<ZOxSelectionSet>())
{
}

QVxEditListener::~QVxEditListener()
{
    // The view was given a pointer to this listener for tracking, so that has to end before the
    // object goes.
    EndTracking();
}

void QVxEditListener::SetSelectionSet(SmartPtr<ZOxSelectionSet> selectionSet)
{
    // Comes first, so that a running drag is cancelled while the set it began with is still in
    // place.
    OnTerminate(yux::kCancel);
    m_selectionSet = std::move(selectionSet);
}

// An entry carries the manipulator's selection along as its owner, and stands for the manipulator
// itself in the loops below.
QVxEditListener::Dragged::Dragged(VOxManipulator* manipulator)
    : m_manipulator(manipulator), m_owner(manipulator->GetSelection())
{
}

// --- What the listener works on --------------------------------------------------------------------------------------

namespace {
// The model point under the cursor, and the line along which the user looks at it.
PkGeLine3d GetPickRay(VOxSceneView* view, const PkGePoint3d& point)
{
    const JOxWorldCamera& camera = *view->GetGraphicsContext()->GetCamera();
    // In perspective the line of sight differs from point to point: with the camera at (0, 0, 10)
    // and the point (3, 0, 6) the difference is (3, 0, -4) and the direction (0.6, 0, -0.8).
    // Otherwise one view direction holds for all points.
    const PkGeVector3d direction = camera.GetProjectionType() == JOxCamera::Perspective
                                       ? (point - camera.GetPosition()).normal()
                                       : camera.GetViewDirection();
    return PkGeLine3d(point, direction);
}
} // namespace

SmartPtr<ZOxSelectionSet> QVxEditListener::GetSelectionSet(VOxSceneView* view) const
{
    // The modifier set goes before the listener's own, and that before the command's. The result
    // can be null when there is neither an own set nor a command.
    const SmartPtr<ZOxSelectionSet> modifiers = view->GetDocument()->GetSelectionSetMgr()->GetModifierSelectionSet();
    if (!modifiers->IsEmpty())
        return modifiers;
    if (m_selectionSet)
        return m_selectionSet;
    ZOxCommand* command = view->GetActiveCommand();
    return command ? command->GetSelectionSet() : nullptr;
}

// The first (or last) selection that interests the listener; when none does, the first of all.
SmartPtr<ZOxSelection> QVxEditListener::Choose(const std::vector<SmartPtr<ZOxSelection>>& selections, bool last) const
{
    // Of A, B and C, where B and C are of interest, this gives B, or C when the last is wanted.
    // When none is of interest it gives A, and for an empty list null.
    SmartPtr<ZOxSelection> chosen;
    for (const SmartPtr<ZOxSelection>& selection : selections)
        if (InterestedInSelection(selection) && (last || !chosen))
            chosen = selection;
    return chosen || selections.empty() ? chosen : selections.front();
}

bool QVxEditListener::AllManipulatorsWantReselect() const
{
    // The test for an empty list is needed because all_of is true for an empty range, and each
    // press would then count as a reselection.
    return !m_setManipulators.empty() &&
           std::all_of(m_setManipulators.begin(), m_setManipulators.end(), [](VOxManipulator* manipulator) {
               return manipulator->WantControlClickDragToReselectOriginalItem();
           });
}

// --- Press and drag --------------------------------------------------------------------------------------------------

YUxTargetStatus QVxEditListener::OnLButtonDown(YUxEvent* event)
{
    VOxSceneView* view = VOxSceneUtil::GetView(event);
    if (!view)
        return {};
    // A press while a drag is still running cancels that drag instead of arming another.
    if (m_isArmed && m_isDragging && IsManipulatorActive())
        return OnCancelMode(event);

    m_last.point = VOxSceneUtil::GetPoint3dFromEvent(event);
    m_last.ray = GetPickRay(view, m_last.point);
    // When the manipulators want a reselection, Shift and Ctrl don't matter: what is previewed at
    // the press is kept for BeginDrag, and an empty preview leaves the listener unarmed. Otherwise
    // a press with Shift or Ctrl doesn't arm it, and the moves that follow are passed over.
    if (AllManipulatorsWantReselect()) {
        const SmartPtr<ZOxSelectionSet> preview = view->GetDocument()->GetPreviewSelectionSet();
        m_reselectSet->SetSelections(preview);
        m_isArmed = !preview->IsEmpty();
    } else
        m_isArmed = !(event->wParam & (MK_SHIFT | MK_CONTROL));
    return {};
}

YUxTargetStatus QVxEditListener::OnMouseMove(YUxEvent* event)
{
    VOxSceneView* view = VOxSceneUtil::GetView(event);
    if (!m_isArmed || !view)
        return {};
    if (!event->dragging)
        return yux::kLetGo;
    return m_isDragging ? ContinueDrag(event, view) : BeginDrag(event, view);
}

YUxTargetStatus QVxEditListener::ContinueDrag(YUxEvent* event, VOxSceneView* view)
{
    // Each move restarts the hover time, so a hover is reported only after the cursor has rested.
    if (m_trackingView)
        StartTracking(event);
    const PkGePoint3d point = VOxSceneUtil::GetPoint3dFromEvent(event);
    const PkGeLine3d ray = GetPickRay(view, point);
    if (IsManipulatorActive()) {
        UpdateMouseMoveCursor();
        // The loop walks a copy, because Drag empties m_activeManipulators when a step is refused.
        const std::vector<Dragged> active = m_activeManipulators;
        for (VOxManipulator* manipulator : active)
            if (!Drag(manipulator, view->GetGraphicsContext(), ray, point) || !IsManipulatorActive())
                break;
    }
    if (!m_isDragging)
        return yux::kDone; // the view's events go elsewhere again
    if (DetectLMButtonUp(event))
        return yux::kTake;
    // Set only after all manipulators have had the step, as each measures from the same m_last.
    // For cursor positions 0, 3 and 5 they get the steps 0 to 3 and 3 to 5.
    m_last = {point, ray};
    return {};
}

YUxTargetStatus QVxEditListener::BeginDrag(YUxEvent* event, VOxSceneView* view)
{
    const SmartPtr<ZOxSelectionSet> selections = GetSelectionSet(view);
    if (view->GetDocument()->IsReadOnly() || !selections)
        return yux::kLetGo;
    if (AllManipulatorsWantReselect()) {
        // What was previewed at the press joins the selection before the test for an empty one, so
        // a drag can begin on an item that wasn't selected. The set is then emptied, so that it is
        // added once.
        selections->Union(m_reselectSet);
        m_reselectSet->RemoveAll();
    }
    if (selections->IsEmpty())
        return yux::kLetGo;

    VOxGraphicsContext* context = view->GetGraphicsContext();
    bool isExclusive = false;
    for (VOxManipulator* manipulator : Manipulators(m_setManipulators)) {
        if (!manipulator->InterestedInSelectionSet(selections, m_last.point))
            continue;
        // An exclusive manipulator that comes first drags alone. When A has started and B is
        // exclusive, B is left out and the loop ends; since isExclusive stays true, the
        // manipulators of the single selections aren't asked either, and A goes on with those
        // started before it.
        isExclusive = manipulator->IsExclusiveManipulator();
        if (isExclusive && IsManipulatorActive())
            break; // it can't join the others
        // StartDrag has by then cancelled the manipulators that had already started, so nothing is
        // left to undo here.
        if (!StartDrag(manipulator, context))
            return yux::kCancel;
        if (isExclusive)
            break;
    }
    if (!isExclusive)
        for (const SmartPtr<ZOxSelection>& selection : ZOxSelectionSet::List(selections->GetSelections())) {
            const auto scene = DynamicCast<VOxSelection>(selection);
            if (!scene || !InterestedInSelection(selection))
                continue;
            if (VOxManipulator* manipulator = scene->GetManipulator(); manipulator && !StartDrag(manipulator, context))
                return yux::kCancel;
        }

    // The button may have come up while the manipulators were starting. This has to be asked
    // before the drag is set up, since the release that follows will end it.
    if (DetectLMButtonUp(event))
        return yux::kTake;
    if (!IsManipulatorActive())
        return yux::kLetGo;
    m_isDragging = true;
    UpdateMouseMoveCursor();
    StartTracking(event);
    context->SetIsAnimating(true);
    return yux::kTake;
}

bool QVxEditListener::StartDrag(VOxManipulator* manipulator, VOxGraphicsContext* context)
{
    // Other commands end, but not the one in which the user drags.
    ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
    ZOxCommand* command = document ? document->UI()->GetActiveCommand() : nullptr;
    if (!command || command->GetEventContext() != GetContext())
        ZOxDocUtil::CancelDynamicCommands(document);
    // The ray is offered first, and the point only when the ray is refused. Both are still those
    // of the press, so the way the cursor went before the drag began is part of the first step.
    if (manipulator->StartDrag(context, m_last.ray) || manipulator->StartDrag(context, m_last.point)) {
        m_activeManipulators.emplace_back(manipulator);
        return true;
    }
    // One refusal ends the attempt for all: those already started are cancelled, and without
    // m_isArmed further moves do nothing until the next press.
    CancelManipulators(context);
    m_isArmed = false;
    SetCursorShape(0);
    SetStatusText(0);
    return false;
}

bool QVxEditListener::Drag(VOxManipulator* manipulator, VOxGraphicsContext* context, const PkGeLine3d& ray,
                           const PkGePoint3d& point)
{
    // Pending is set by a hover that wants to start a drag. The first step after it becomes the
    // origin, at distance 0, and is held back like those that follow until the cursor is 50 pixels
    // away: 49 is held back, 50 passes and switches the threshold off.
    if (m_threshold == Threshold::Pending) {
        m_thresholdOrigin = point;
        m_threshold = Threshold::Running;
    }
    if (m_threshold == Threshold::Running) {
        constexpr double kThreshold = 50; // pixels
        const JOxDrawTarget* target = context->GetDrawTarget();
        // A step held back counts as accepted, so the caller moves m_last on. With the cursor at
        // 48 and then at 55 pixels, the manipulator gets the step from 48 to 55, not the one from
        // the origin.
        if (target && target->WorldToDevice(m_thresholdOrigin.distanceTo(point), 0) < kThreshold)
            return true;
        m_threshold = Threshold::Off;
    }
    if (manipulator->Drag(context, m_last.ray, ray) || manipulator->Drag(context, m_last.point, point))
        return true;

    // Nobody wants the step: the drag ends where it is.
    for (VOxManipulator* active : std::exchange(m_activeManipulators, {})) {
        // The list is already empty when these calls run, so whatever they set off finds no active
        // manipulator. No change request is collected on this way out.
        active->EndDrag(context);
        active->PostRequest(context);
    }
    m_isDragging = m_isArmed = false;
    FinishInteraction();
    return false;
}

YUxTargetStatus QVxEditListener::OnLButtonUp(YUxEvent* event)
{
    if (AllManipulatorsWantReselect())
        m_reselectSet->RemoveAll();
    m_isArmed = false;
    VOxSceneView* view = VOxSceneUtil::GetView(event);
    // Without a drag the release is a click. The flag is cleared before anything else runs, so
    // that a termination set off by the requests doesn't cancel manipulators that have finished.
    if (!std::exchange(m_isDragging, false))
        return view ? Click(event, view) : YUxTargetStatus();
    ReleaseCaptureView();
    return view ? EndDrag(event, view) : YUxTargetStatus();
}

YUxTargetStatus QVxEditListener::EndDrag(YUxEvent* event, VOxSceneView* view)
{
    view->GetGraphicsContext()->SetIsAnimating(false);
    m_last.point = VOxSceneUtil::GetPoint3dFromEvent(event);
    m_last.ray = GetPickRay(view, m_last.point);
    // The list is handed over and emptied before the document changes, for the same reason as the
    // flag in OnLButtonUp.
    ExecuteRequests(view, std::exchange(m_activeManipulators, {}));
    FinishInteraction();
    return yux::kDone;
}

// What all manipulators changed together is one undo step.
void QVxEditListener::ExecuteRequests(VOxSceneView* view, const std::vector<Dragged>& manipulators)
{
    VOxGraphicsContext* context = view->GetGraphicsContext();
    const auto composite = MakeCounted<QVxDragCompositeRequest>();
    ZOxSceneDoc* document = nullptr;
    for (VOxManipulator* manipulator : manipulators) {
        // The drag ends before the request is asked for, so that the request can cover the last
        // step.
        manipulator->EndDrag(context);
        SmartPtr<ZOxChangeRequest> request;
        // An extended manipulator is asked first and may name another document through the
        // pointer. There is one pointer for all, so the last document named receives the whole
        // composite; when none is named, it goes to the view's.
        if (IVOxExtendedManipulator* extended = manipulator->ExtendedManipulator())
            request = extended->GetRequest(&document);
        if (!request)
            request = manipulator->GetRequest();
        if (request)
            composite->AddRequest(request);
    }
    if (!composite->IsEmpty())
        if (ZOxSceneDoc* target = document ? document : view->GetDocument())
            target->ProcessChangeRequest(*composite);
    // A second loop, so that each manipulator is called after the changes of all have been
    // processed, and also when there was no request.
    for (VOxManipulator* manipulator : manipulators)
        manipulator->PostRequest(context);
}

YUxTargetStatus QVxEditListener::Click(YUxEvent* event, VOxSceneView* view)
{
    const PkGePoint3d point = VOxSceneUtil::GetPoint3dFromEvent(event);
    const PkGeLine3d ray = GetPickRay(view, point);
    const SmartPtr<ZOxSelectionSet> selections = GetSelectionSet(view);
    bool takesAll = false;
    // The manipulators are asked in order until one takes the click. It then decides through
    // takesAll whether the result is kStopOffering or kDone; when nobody takes the click, the
    // status is empty.
    for (VOxManipulator* manipulator : Manipulators(m_setManipulators)) {
        IVOxExtendedManipulator* extended = manipulator->ExtendedManipulator();
        if (!extended || !manipulator->InterestedInSelectionSet(selections, point) ||
            !extended->OnClick(view->GetGraphicsContext(), ray, &takesAll))
            continue;
        m_last = {point, ray};
        m_activeManipulators.clear();
        FinishInteraction();
        return takesAll ? yux::kStopOffering : yux::kDone;
    }
    return {};
}

// --- Other input -----------------------------------------------------------------------------------------------------

YUxTargetStatus QVxEditListener::OnMouseLButtonDblClk(YUxEvent* event)
{
    VOxSceneView* view = VOxSceneUtil::GetView(event);
    if (!view)
        return {};
    PkGePoint3d point = VOxSceneUtil::GetPoint3dFromEvent(event);
    const SmartPtr<ZOxSelectionSet> selections = GetSelectionSet(view);
    if (selections && !selections->IsEmpty()) {
        // The last selection of interest gets the double click. With A, B and C all of interest, C
        // is chosen; without Shift or Ctrl it is also all that stays selected.
        const SmartPtr<ZOxSelection> chosen = Choose(selections->GetSelections(), true);
        if (!(event->wParam & (MK_SHIFT | MK_CONTROL)))
            selections->SetSelections(ZOxSelectionSet::List{chosen});
        const auto scene = DynamicCast<VOxSelection>(chosen);
        if (VOxManipulator* manipulator = scene ? scene->GetManipulator() : nullptr) {
            manipulator->StartDialog(view->GetGraphicsContext(), &point);
            SetCursorShape(0);
            SetStatusText(0);
        }
    }
    // Read only now, because StartDialog gets the address of the point and may have changed it.
    m_last.point = point;
    return {};
}

YUxTargetStatus QVxEditListener::OnExtendContextMenu(YUxEvent* event)
{
    VOxSceneView* view = VOxSceneUtil::GetView(event);
    const SmartPtr<ZOxSelectionSet> selections = view ? GetSelectionSet(view) : nullptr;
    if (!selections || selections->IsEmpty())
        return {};
    // Takes the first selection of interest, where a double click takes the last.
    const auto scene = DynamicCast<VOxSelection>(Choose(selections->GetSelections(), false));
    if (VOxManipulator* manipulator = scene ? scene->GetManipulator() : nullptr) {
        manipulator->OnExtendContextMenu(reinterpret_cast<ZOxMenuContext*>(event->lParam));
        SetStatusText(0);
    }
    // A menu opened during a drag takes the mouse capture away. The handle kept here lets
    // OnCaptureChanged fetch it back, until ReleaseCaptureView clears it.
    if (m_isDragging)
        m_captureView = view->GetSafeHwnd();
    return {};
}

YUxTargetStatus QVxEditListener::OnChar(YUxEvent* event)
{
    // Each manipulator is offered the character, even after one has taken it; the last to take it
    // sets the cursor.
    for (VOxManipulator* manipulator : Manipulators(m_setManipulators))
        if (manipulator->ProcessChar(event->wParam, event->lParam))
            SetCursorShape(manipulator->GetPromptCursor());
    return {};
}

YUxTargetStatus QVxEditListener::OnMouseHover(YUxEvent* event)
{
    VOxSceneView* view = VOxSceneUtil::GetView(event);
    if (!view)
        return {};
    // Outside a drag, hovering matters only while there is a modifier set. Manipulators are asked
    // until one accepts, and interest in hovering is enough, even without interest in the
    // selections.
    if (!view->GetDocument()->GetSelectionSetMgr()->GetModifierSelectionSet()->IsEmpty()) {
        const PkGePoint3d point = VOxSceneUtil::GetPoint3dFromEvent(event);
        const SmartPtr<ZOxSelectionSet> selections = GetSelectionSet(view);
        for (VOxManipulator* manipulator : Manipulators(m_setManipulators)) {
            IVOxExtendedManipulator* extended = manipulator->ExtendedManipulator();
            const bool isInterested =
                manipulator->InterestedInSelectionSet(selections, point) || manipulator->InterestedInHover();
            if (extended && isInterested && extended->OnHover())
                break;
        }
    }
    // What follows concerns a drag, during which m_trackingView names the view that reports
    // hovers.
    if (!m_trackingView)
        return {};

    bool startsDrag = false;
    // A copy, since the calls may change the active list. All are asked, even after one wants a
    // drag.
    for (VOxManipulator* manipulator : std::vector(m_activeManipulators)) {
        bool wantsDrag = false;
        if (!manipulator->HoverDuringDrag(view->GetGraphicsContext(), m_last.point, m_last.ray, &wantsDrag))
            return yux::kCancel;
        startsDrag = startsDrag || wantsDrag;
    }
    if (startsDrag) {
        // The high bit of the key state is set while the button is down, which makes the value
        // negative. From 0 up the button is no longer held, and there is nothing to drag with.
        if (GetAsyncKeyState(VK_LBUTTON) >= 0)
            return yux::kCancel;
        m_threshold = Threshold::Pending;
    }
    // A hover is reported once for each request, so the next one has to be asked for.
    StartTracking(event);
    return {};
}

void QVxEditListener::UpdateMouseMoveCursor()
{
    // Called while at least one manipulator is active, so the other branch means several, which
    // share a general cursor and prompt.
    if (m_activeManipulators.size() == 1) {
        VOxManipulator* manipulator = m_activeManipulators.front();
        SetCursorShape(manipulator->GetPromptCursor());
        SetStatusText(manipulator->GetPromptText().id);
    } else {
        SetCursorShape(IDC_DRAG_SEVERAL);
        SetStatusText(MSG_DRAG);
    }
}

// --- Hover, capture and a release that got lost ----------------------------------------------------------------------

void QVxEditListener::StartTracking(YUxEvent* event)
{
    constexpr int kDebugHoverTime = 26;
    // Static, so a debug time that was once set stays the default for later calls, even when the
    // debug number is 0 again.
    static UINT defaultTime = 500;
    if (const int debugTime = JAxUtil::GetDebugNumber(kDebugHoverTime))
        defaultTime = debugTime;
    const UINT time = KAxUtil::GetPreferences()->GetSelectionPreferences()->GetHoverTimeMilliSeconds();
    if (ZOxView* view = GetView(event)) {
        // A preference of 0 stands for the default: 250 gives 250 milliseconds, and 0 gives 500
        // unless a debug time replaced it.
        view->StartMouseTracking(this, time ? time : defaultTime);
        m_trackingView = view->GetSafeHwnd();
    }
}

void QVxEditListener::EndTracking()
{
    // The handle is cleared whether or not the view still exists; for a closed window the lookup
    // gives null, and only the call is left out.
    if (auto* view = dynamic_cast<ZOxView*>(CWnd::FromHandlePermanent(std::exchange(m_trackingView, nullptr))))
        view->EndMouseTracking(this);
    // The threshold comes from a hover and ends with the tracking, so that it can't hold back the
    // next drag.
    m_threshold = Threshold::Off;
}

bool QVxEditListener::DetectLMButtonUp(YUxEvent* event)
{
    // True tells the caller to return and leave the manipulators as they are: the release still to
    // come leads to EndDrag, which collects their requests, and moves before it are ignored.
    if (!QVxUIUtil::DetectMissedLMButtonUp(event))
        return false;
    m_isDragging = true; // so that the posted release ends it
    m_isArmed = false;
    return true;
}

void QVxEditListener::ReleaseCaptureView()
{
    // The handle is cleared before ReleaseCapture, which sends WM_CAPTURECHANGED at once;
    // OnCaptureChanged would otherwise take the capture back. Capture that another window holds by
    // now is left alone.
    const HWND view = std::exchange(m_captureView, nullptr);
    if (view && GetCapture() == view)
        ReleaseCapture();
}

YUxTargetStatus QVxEditListener::OnCaptureChanged(YUxEvent* event)
{
    // The message names the window that gains the capture. Without a kept handle IsWindow is
    // false, and the change is accepted.
    const HWND next = reinterpret_cast<HWND>(event->lParam);
    if (m_isDragging && IsWindow(m_captureView) && next != m_captureView)
        SetCapture(m_captureView);
    return {};
}

YUxTargetStatus QVxEditListener::OnCancelMode(YUxEvent* event)
{
    ReleaseCaptureView();
    OnTerminate(yux::kCancel);
    return yux::kCancel;
}

// --- Life ------------------------------------------------------------------------------------------------------------

YUxTargetStatus QVxEditListener::OnActivate()
{
    constexpr UINT kArrow = 32512;
    SetCursorShape(kArrow);
    SetStatusText(MSG_SELECT_OBJECTS);
    return QVxViewObserverTarget::OnActivate();
}

void QVxEditListener::CancelManipulators(VOxGraphicsContext* context)
{
    // The list is emptied first, so that calls back into the listener find nothing to cancel
    // twice. The context may be null, as OnSuspend and OnTerminate pass null when no view is
    // active.
    for (VOxManipulator* manipulator : std::exchange(m_activeManipulators, {}))
        manipulator->CancelDrag(context);
    m_isDragging = false;
}

void QVxEditListener::FinishInteraction()
{
    SetCursorShape(0);
    SetStatusText(0);
    EndTracking();
}

void QVxEditListener::OnSuspend()
{
    // A drag isn't resumed after a suspension: it is cancelled, and its hover tracking ends with
    // it.
    if (m_isDragging) {
        VOxSceneView* view = VOxSceneUtil::GetActiveView();
        CancelManipulators(view ? view->GetGraphicsContext() : nullptr);
        EndTracking();
    }
    QVxViewObserverTarget::OnSuspend();
}

void QVxEditListener::OnTerminate(int64_t reason)
{
    // Cancelling and letting go break the drag off, so the manipulators are told through
    // CancelDrag. With kDone the entries are just dropped, without that call. The base class hears
    // of the end for any reason.
    if (m_isDragging && (reason == yux::kCancel || reason == yux::kLetGo)) {
        VOxSceneView* view = VOxSceneUtil::GetActiveView();
        CancelManipulators(view ? view->GetGraphicsContext() : nullptr);
        m_isArmed = false;
        FinishInteraction();
    } else if (m_isDragging && reason == yux::kDone) {
        m_activeManipulators.clear();
        m_isDragging = false;
    }
    QVxViewObserverTarget::OnTerminate(reason);
}

// --- With a filter of its own ----------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxStaticEditListener, QVxEditListener)
ON_EVENT(YUX_EXTEND_CONTEXT_MENU, OnExtendContextMenu)
ON_EVENT(WM_LBUTTONDBLCLK, OnMouseLButtonDblClk)
END_MESSAGE_MAP()

QVxStaticEditListener::QVxStaticEditListener(std::unique_ptr<ZOxSelectionFilter> filter,
                                             SmartPtr<ZOxSelectionSet> selectionSet)
    : QVxEditListener(std::move(selectionSet)), m_filter(std::move(filter))
{
}

QVxStaticEditListener::~QVxStaticEditListener() = default;

// Holds from the next question on; manipulators already dragging stay active.
void QVxStaticEditListener::SetFilter(std::unique_ptr<ZOxSelectionFilter> filter)
{
    m_filter = std::move(filter);
}

bool QVxStaticEditListener::InterestedInSelection(const SmartPtr<ZOxSelection>& selection) const
{
    // Without a filter no selection is of interest, so no selection's own manipulator joins a
    // drag, while Choose still falls back on the first selection.
    return m_filter && m_filter->Qualify(selection);
}
