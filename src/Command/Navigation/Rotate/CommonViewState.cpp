/*
 * Turns clicks on a glass cube into camera moves and keeps the prompt and cursor in step with what
 * lies under the mouse. Activation registers a named selection set and attaches the observer that
 * was given the cube, and termination undoes both. OnSelect, OnChangeSelect and OnNoSelect only
 * give feedback. OnAccept works out a new camera on a copy, through Turn for an arc and LookFrom
 * for any other cube item, and has the view animate to it. The step then goes on until a click on
 * nothing outside the square, or OnDone, cancels it.
 */
#include "Command/Navigation/Rotate/CommonViewState.h"

#include "Command/Navigation/Resources.h"
#include "Command/Navigation/Rotate/CVSelection.h"
#include "Command/Navigation/Rotate/CVSquare.h"
#include "Command/Navigation/Rotate/Resources.h"
#include "KU/SelectionSetMgr.h"
#include "MFC/CmdUI.h"
#include "Request/NamedViewRequests.h"
#include "Scene/Selector/SelectSorter.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Resources.h"

BEGIN_MESSAGE_MAP(QVxCommonViewState, QVxSelectorState)
ON_COMMAND(ID_DONE, OnDone)
ON_COMMAND(ID_SET_COMMON_VIEW_AS_HOME, OnSetHomeView)
ON_UPDATE_COMMAND_UI(ID_SET_COMMON_VIEW_AS_HOME, OnUpdateSetHomeView)
END_MESSAGE_MAP()

namespace {
// OnActivate adds the set under this name and OnTerminate removes it by the same name.
constexpr wchar_t kSelectionSet[] = L"CommonViewSelectionSet";

// Without a view everything is inside.
bool IsOutsideSquare(const YUxEvent* event)
{
    // With no context or no draw target the result is false, so a click on nothing then leaves the
    // step running.
    VOxGraphicsContext* context = VOxSceneUtil::GetEventGraphicsContext(event);
    const JOxDrawTarget* target = context ? context->GetDrawTarget() : nullptr;
    return target && !QVxCVSquare::GetRect(*target).PtInRect(event->Position());
}

// The largest dot product wins, and on a tie the axis that comes first in the list: (1, 1, 0)
// gives (1, 0, 0).
PkGeVector3d FindNearestAxis(const PkGeVector3d& vector)
{
    constexpr PkGeVector3d kAxes[] = {{1, 0, 0}, {0, 1, 0}, {0, 0, 1}, {-1, 0, 0}, {0, -1, 0}, {0, 0, -1}};
    return *std::ranges::max_element(kAxes, {}, [&](const PkGeVector3d& axis) { return axis.dotProduct(vector); });
}

// The direction points from the target to the viewer, hence the minus before the view direction.
// It must have length 1, because it is scaled by the camera's distance below.
void LookFrom(JOxWorldCamera& camera, PkGeVector3d direction)
{
    const PkGeVector3d old = -camera.GetViewDirection(), oldUp = camera.GetUpVector();
    // Whoever is there already wants to see the other side.
    PkGeVector3d corner;
    // Seen from (0, 0, 1) with (0, 1, 0) up, a click on (0, 0, 1) leads to (0, 0, -1). If the
    // camera is there but tilted, the direction is kept, and the click only straightens the up
    // vector.
    if (direction.isCodirectionalTo(old) && (QVxCommonViewPreviewNode::IsAxisAlignedPair(old, oldUp) ||
                                             QVxCommonViewPreviewNode::FindCornerDirection(old, corner)))
        direction.negate();

    // What was up stays up, as nearly as an axis can be. Of two that are as near, the one that faces the viewer.
    PkGeVector3d up = FindNearestAxis(oldUp + direction * 1e-6);
    // An up vector along the line of sight would leave the roll undefined, so the old one is
    // carried along by the rotation between the two directions. From (0, -1, 0) with (0, 0, 1) up,
    // going to (0, 0, 1) makes (0, 1, 0) the new up.
    if (up.isParallelTo(direction))
        up = FindNearestAxis(old.rotateTo(direction) * oldUp);
    camera.SetPosition(camera.GetTarget() + direction * camera.GetDistance(), true);
    camera.SetUpVector(up);
}

// The axis runs through the target, so the target stays where it is and the camera keeps its
// distance from it.
void Turn(JOxWorldCamera& camera, const PkGeVector3d& axis, double angle)
{
    const PkGeMatrix3d turn = PkGeMatrix3d().setToRotation(angle, axis, camera.GetTarget());
    // Worked out before the position is set, so that it is the old up vector that gets turned.
    const PkGeVector3d up = turn * camera.GetUpVector();
    camera.SetPosition(turn * camera.GetPosition(), true);
    camera.SetUpVector(up);
}
} // namespace

QVxCommonViewState::QVxCommonViewState()
{
    m_cubeFilter.Add(MakeCounted<QVxCVFilter>(1));
    SetFilter(&m_cubeFilter);
    SetSorter(new QVxSelectSorter, true); // the arrow in front covers the one behind
    // OnAccept reads just the first item of a pick.
    SetFlags(SelectOne | NoExternalSel);
}

// --- Life ------------------------------------------------------------------------------------------------------------

YUxEventTarget* QVxCommonViewState::OnActivate()
{
    SetSelectionSet(GetSelectionSetMgr()->Add(kSelectionSet));
    Show(MSG_COMMON_VIEW, IDC_COMMON_VIEW);
    SetContextMenu(IDM_COMMON_VIEW);
    // The observer is built with the cube, so the cube has to come first. Later activations find
    // both and only attach again.
    if (!m_cube) {
        m_cube = TQuOwned(new QVxCommonViewPreviewNode);
        m_observer = std::make_unique<QVxCVObserver>(m_cube);
    }
    m_observer->Attach();
    return QVxSelectorState::OnActivate();
}

void QVxCommonViewState::OnTerminate(int64_t reason)
{
    GetSelectionSetMgr()->Remove(kSelectionSet);
    GetPreviewSelectionSet()->RemoveAll();
    // Relies on an earlier OnActivate, which creates the observer.
    m_observer->Detach();
    QVxSelectorState::OnTerminate(reason);
    // Comes last, so the base class still has the selection set while it terminates.
    SetSelectionSet(nullptr);
}

void QVxCommonViewState::OnDone()
{
    GetActiveDocument()->UI()->TerminateActiveContext(yux::kCancel);
}

// --- What lies under the cursor --------------------------------------------------------------------------------------

void QVxCommonViewState::Show(UINT message, UINT cursor)
{
    SetStatusText(message);
    SetCursorShape(cursor);
}

YUxTargetStatus QVxCommonViewState::OnSelect(const SmartPtr<VOxSelection>& candidate,
                                             const SmartPtr<ZOxSelectionSet>& highlight)
{
    const VOxSceneView* view = VOxSceneUtil::GetActiveView();
    const auto* item = dynamic_cast<const QVxCVSelection*>(candidate.get());
    if (item && view && QVxCommonViewPreviewNode::IsRotationSelection(SmartPtr<ZOxSelection>(candidate))) {
        // The camera turns by the angle, so the model seems to turn against it.
        const JOxWorldCamera& camera = *VOxSceneUtil::GetActiveGraphicsContext()->GetCamera();
        // The axis points towards the viewer when it runs against the view direction. Looking
        // along (0, 0, -1), an arc about (0, 0, 1) with a positive angle turns the camera
        // anticlockwise, so the clockwise prompt appears. If either the axis or the sign of the
        // angle is reversed, the prompt changes; if both are, it stays.
        const bool facesViewer = item->GetDirection().dotProduct(camera.GetViewDirection()) <= 0;
        if ((item->GetRotationAngle() > 0) == facesViewer)
            Show(MSG_COMMON_VIEW_CLOCKWISE, IDC_COMMON_VIEW_CLOCKWISE);
        else
            Show(MSG_COMMON_VIEW_ANTICLOCKWISE, IDC_COMMON_VIEW_ANTICLOCKWISE);
    } else
        Show(MSG_COMMON_VIEW, IDC_COMMON_VIEW);
    highlight->Add(SmartPtr<ZOxSelection>(candidate));
    return {};
}

void QVxCommonViewState::OnChangeSelect(const SmartPtr<ZOxSelectionSet>& highlight, YUxEvent*)
{
    // Takes back the prompt of an arc once nothing is highlighted.
    if (highlight->IsEmpty())
        Show(MSG_COMMON_VIEW, IDC_COMMON_VIEW);
}

bool QVxCommonViewState::OnNoSelect(YUxEvent* event)
{
    // The same test decides in OnAccept whether a click on nothing ends the step, so this cursor
    // announces what such a click will do.
    Show(MSG_COMMON_VIEW, IsOutsideSquare(event) ? IDC_ROTATE_END : IDC_COMMON_VIEW);
    return false;
}

// --- Clicks ----------------------------------------------------------------------------------------------------------

YUxTargetStatus QVxCommonViewState::OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event)
{
    if (pick->IsEmpty())
        return IsOutsideSquare(event) ? yux::kCancel : yux::kContinue;

    // This pointer keeps the item alive when the selection set is emptied below.
    const SmartPtr<ZOxSelection> picked = pick->GetFirst();
    GetSelectionSet()->RemoveAll(); // the step goes on
    VOxSceneView* view = VOxSceneUtil::GetView(event);
    const auto* item = dynamic_cast<const QVxCVSelection*>(picked.get());
    if (!view || !item)
        return {};
    // Has to come before the move, while the view still has the camera from before the click.
    view->RememberCurrentCamera();
    const JOxWorldCamera before = *view->GetGraphicsContext()->GetCamera();
    JOxWorldCamera camera = before;
    // LookFrom needs length 1: at a distance of 10, an unscaled (1, 1, 0) would put the camera
    // about 14.1 away.
    const PkGeVector3d direction = item->GetDirection().normal();
    if (QVxCommonViewPreviewNode::IsRotationSelection(picked))
        Turn(camera, direction, item->GetRotationAngle());
    else
        LookFrom(camera, direction);
    view->AnimateCameraTransition(before, camera);
    return {};
}

// --- Home view -------------------------------------------------------------------------------------------------------

// The view cube's own command for it waits until no other command runs.
void QVxCommonViewState::OnSetHomeView()
{
    // Without an active view nothing happens. The change goes through a request to the document
    // that owns the view.
    if (VOxSceneView* view = VOxSceneUtil::GetActiveView())
        view->GetDocument()->ProcessChangeRequest(
            *MakeCounted<QVxSetViewHomeReq>(view->GetGraphicsContext()->GetCamera(), true));
}

void QVxCommonViewState::OnUpdateSetHomeView(CCmdUI* ui)
{
    VOxGraphicsContext* context = VOxSceneUtil::GetActiveGraphicsContext();
    PkGeVector3d corner;
    // Only a view from a corner of the cube can become the home view. The corner itself is not
    // used here, just whether one was found.
    ui->Enable(context &&
               QVxCommonViewPreviewNode::FindCornerDirection(-context->GetCamera()->GetViewDirection(), corner));
}
