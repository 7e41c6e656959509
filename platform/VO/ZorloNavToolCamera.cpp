// The navigation tool's work on the camera, and on the views that documents keep.
#include "KU/LocalStylesManager.h"
#include "KU/SelectionSet.h"
#include "VO/NavigationDialogs.h"
#include "VO/SceneView.h"
#include "VO/ZoomSceneUtil.h"
#include "VO/ZorloNavTool.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"

// --- Camera operations -----------------------------------------------------------------------------------------------

void VOxZorloNavTool::BeginOwnDrag(int operation, CPoint point)
{
    // GetCenterOf reads this flag, so it has to be set before DoACBeginOperation: with it an orbit
    // or look turns about the model's middle unless a locked centre or pivot is set, and no model
    // point is searched for behind the tool.
    m_isOwnDrag = true;
    m_view.RememberCameraChangeBegin();
    m_view.BeginInteractive();
    DoACBeginOperation(operation, point.x, point.y, false, false);
}

void VOxZorloNavTool::EndOwnDrag()
{
    // Passing m_operation itself makes the match in DoACEndOperation succeed. UpdateProjection
    // runs in there, so a change of projection still falls between RememberCameraChangeBegin and
    // RememberCameraChangeEnd. If the operation is over already, the calls below still close what
    // BeginOwnDrag opened.
    DoACEndOperation(m_operation, false, false);
    m_isOwnDrag = false;
    m_view.RememberCameraChangeEnd();
    m_view.EndInteractive();
    m_view.InvalidateView(ZOX_UPDATE_SCENE, false);
}

PkGePoint3d VOxZorloNavTool::GetModelCenter() const
{
    // An empty scene has no middle, so the camera's target stands in for it.
    const BBox box = VOxZoomSceneUtil::GetSceneExtent(&m_view, m_view.GetSceneRoot());
    return box.IsEmpty() ? m_view.GetGraphicsContext()->GetCamera()->GetTarget() : box.Center();
}

std::optional<PkGePoint3d> VOxZorloNavTool::FindModelPoint(CPoint point) const
{
    const VOxGraphicsContext& context = *m_view.GetGraphicsContext();
    PkGePoint3d found;
    if (!m_selector || !context.GetDrawTarget())
        return {};
    // Only the direction is taken from the ray through the pixel; the search starts at the view's
    // own point before it.
    const JOxViewTransform view = context.GetCamera().GetTransform(context.GetWidth(), context.GetHeight());
    const PkGeVector3d direction = view.GetRay(point.x, point.y).direction();
    return m_selector->Select(&m_view, m_view.GetPointBefore(point), direction, found) ? std::optional(found)
                                                                                       : std::nullopt;
}

PkGePoint3d VOxZorloNavTool::GetCenterOf(int operation, CPoint point, bool isMiddleButton) const
{
    // Zooming heeds neither the locked centre nor the pivot. With the option off, or no model
    // point under the cursor, it goes to the camera's target.
    if (operation == Zoom) {
        const bool isToCursor =
            VOxDisplayPreferences::GetDisplayPreferences()->GetViewCommandOption(VOxDisplayPreferences::ZoomToCursor);
        const auto found = isToCursor ? FindModelPoint(point) : std::nullopt;
        return found.value_or(m_view.GetGraphicsContext()->GetCamera()->GetTarget());
    }
    // Pan, Roll and the rest get a default point. For Orbit and Look the first match below wins:
    // locked centre, pivot, then what depends on how the drag began.
    if (operation != Orbit && operation != Look)
        return {};
    if (m_lockedCenter)
        return *m_lockedCenter;
    if (m_pivot)
        return *m_pivot;
    if (!m_isOwnDrag && !isMiddleButton) // a command turns the view about its middle
        return m_view.GetGraphicsContext()->GetCamera()->GetTarget();
    // What lies behind a tool isn't meant, and looking for it takes time.
    if (!m_isOwnDrag && !m_usesOptimizedOrbit)
        if (const auto found = FindModelPoint(point))
            return *found;
    // Reached by drags on the tools, by optimized orbits with the middle button, and when the
    // search hit nothing.
    return GetModelCenter();
}

int VOxZorloNavTool::GetCurrentOperation() const
{
    return m_operation;
}

void VOxZorloNavTool::DoACBeginOperation(int operation, int x, int y, bool isMiddleButton, bool)
{
    const CPoint point(x, y);
    const bool isUpright = VOxDisplayPreferences::GetDisplayPreferences()->GetConstrainedOrbit();
    // Without constrained orbit a default vector is handed over in place of the document's up
    // direction.
    m_motion.SetUprightAxis(isUpright ? GetDirections().up : PkGeVector3d());
    m_motion.Begin(point, GetCenterOf(operation, point, isMiddleButton));
    m_operation = operation;
}

void VOxZorloNavTool::DoACUpdateOperationParams(int x, int y, int)
{
    const CPoint point(x, y);
    // Center, Rewind and NoOperation have no drag step; they leave through the default case
    // without a redraw.
    switch (m_operation) {
    case Pan:
        m_motion.Pan(point);
        break;
    case Orbit:
        m_motion.Orbit(point);
        break;
    case Zoom:
        m_motion.Zoom(point);
        break;
    case Look:
        m_motion.Look(point);
        break;
    case Roll:
        m_motion.Roll(point);
        break;
    default:
        return;
    }
    m_view.InvalidateView(ZOX_UPDATE_SCENE, false);
}

void VOxZorloNavTool::DoACEndOperation(int operation, bool, bool)
{
    // An end that doesn't match the running operation is ignored, so it can't stop another one.
    // NoOperation needs its own test, since it would match whenever nothing runs.
    if (m_operation != operation || operation == NoOperation)
        return;
    m_operation = NoOperation;
    UpdateProjection();
}

void VOxZorloNavTool::ClearAllOps()
{
    // The press is forgotten in any case, but only a drag that began on a tool is ended; one begun
    // through DoACBeginOperation directly goes on.
    m_pressed = {};
    if (m_isOwnDrag)
        EndOwnDrag();
}

// The operation has ended with its drag; what it did goes on.
void VOxZorloNavTool::DoACAutoRotateBegin(int operation)
{
    // The motion isn't begun anew, so it keeps the state that the drag left, which RollOn and Turn
    // build on.
    m_operation = operation;
}

void VOxZorloNavTool::DoACAutoRotateUpdate(double horizontal, double vertical, bool onlyVertical, bool onlyHorizontal)
{
    // A step of (4, 3) turns by (0, 3) with onlyVertical, by (4, 0) with onlyHorizontal and by (4,
    // 3) with neither. With both, the step is not used and the last roll is repeated.
    if (onlyVertical && onlyHorizontal)
        m_motion.RollOn();
    else
        m_motion.Turn(onlyVertical ? 0 : horizontal, onlyHorizontal ? 0 : vertical);
    m_view.InvalidateView(ZOX_UPDATE_SCENE, false);
}

void VOxZorloNavTool::SetOrbitConstrainHV(bool onlyVertical, bool onlyHorizontal)
{
    m_motion.Constrain(onlyVertical, onlyHorizontal);
}

void VOxZorloNavTool::SetUseOptimizedOrbit(bool use)
{
    m_usesOptimizedOrbit = use;
}

void VOxZorloNavTool::SetPivotPoint(const PkGePoint3d& point)
{
    // Stays until OnRestoreSceneCenter or OnZoomAll drops it; a locked centre goes before it.
    m_pivot = point;
}

void VOxZorloNavTool::SetActiveTool(int tool)
{
    if (std::exchange(m_activeTool, tool) != tool)
        InvalidateTools(); // the pivot point shows only with its tool
}

// --- Views of the document -------------------------------------------------------------------------------------------

KUxViewDirections VOxZorloNavTool::GetDirections() const
{
    const ZOxSceneDoc* document = m_view.GetDocument();
    const KUxLocalStylesManager* styles = document ? KUxStyles::Of(document->GetTQuDb()) : nullptr;
    if (!styles)
        return {};
    return {styles->GetFrontView(), styles->GetUpView(), styles->GetIsoVec(), styles->GetIsoUpVec()};
}

void VOxZorloNavTool::MoveTo(JOxWorldCamera camera)
{
    // The starting camera is copied and the history told before the animation begins, so that both
    // have the view that is being left.
    const JOxWorldCamera before = *m_view.GetGraphicsContext()->GetCamera();
    m_view.RememberCurrentCamera();
    m_view.AnimateCameraTransition(before, camera);
}

void VOxZorloNavTool::TurnToZone(const VOxViewCube::Zone& zone)
{
    const std::optional<VOxViewCube> cube = GetViewCube();
    if (!cube)
        return;
    const KUxViewDirections directions = GetDirections();
    JOxWorldCamera camera = *m_view.GetGraphicsContext()->GetCamera();
    // Shifting by the way from the target to the locked centre brings that centre into the middle
    // before the camera turns.
    if (m_lockedCenter)
        camera.Dolly(*m_lockedCenter - camera.GetTarget());

    PkGeVector3d up = directions.up;
    // Here the camera looks along the up direction, which therefore can't say what is up on the
    // screen. The front direction does: as it is for zone.up of 1, reversed for -1.
    if (!zone.right && !zone.back) { // from above or below
        up = directions.front * zone.up;
        if (VOxDisplayPreferences::GetDisplayPreferences()->IsViewMinimumRotation()) {
            const PkGeVector3d right = directions.front.crossProduct(directions.up), now = camera.GetUpVector();
            // Picks, of the four quarter turns, the one whose up vector is closest to the present
            // one. The candidates are fixed before the loop starts, so changing up inside doesn't
            // alter them. If the camera's up lies along right, the products are 0 for up and -up
            // and 1 for right, so right wins. The margin keeps the earlier candidate on a tie,
            // such as at 45 degrees.
            for (const PkGeVector3d& other : {-up, right, -right})
                if (now.dotProduct(other) > now.dotProduct(up) + 1e-6)
                    up = other;
        }
    }
    camera.LookAlong(cube->GetDirection(zone), up);
    MoveTo(camera);
}

void VOxZorloNavTool::SetHomeView(ZOxSceneDoc* document, const JOxWorldCamera* camera, bool isFloating, bool)
{
    KUxLocalStylesManager* styles = document ? KUxStyles::Of(document->GetTQuDb()) : nullptr;
    if (!styles || !camera)
        return;
    styles->SetHomeView({JOxCameraRecord::Of(*camera), isFloating});
}

JOxWorldCamera VOxZorloNavTool::SeeModelFrom(const PkGeVector3d& direction, const PkGeVector3d& up) const
{
    VOxGraphicsContext& context = *m_view.GetGraphicsContext();
    // The next step turns the view's own camera, so a copy is kept and put back on return.
    // Otherwise MoveTo would start its animation from the turned camera.
    const JOxWorldCamera now = *context.GetCamera();
    context.GetCamera()->LookAlong(direction, up);
    JOxWorldCamera turned;
    PkGePoint3d target;
    VOxZoomSceneUtil::ComputeZoomAllCamera(&context, VOxZoomSceneUtil::GetWholeExtent(m_view), turned, target);
    return std::exchange(*context.GetCamera(), now);
}

JOxWorldCamera VOxZorloNavTool::GetHomeCamera() const
{
    const ZOxSceneDoc* document = m_view.GetDocument();
    const KUxLocalStylesManager* styles = document ? KUxStyles::Of(document->GetTQuDb()) : nullptr;
    const std::optional<KUxHomeView> home = styles ? styles->GetHomeView() : std::nullopt;
    if (!home) {
        const KUxViewDirections directions = GetDirections();
        // The iso vector points from the model to the viewer, and is reversed to give the
        // direction of looking.
        return SeeModelFrom(-directions.iso, directions.isoUp);
    }
    // A floating home gives only its direction and up vector; its position isn't restored.
    // Position (0, 0, 10) and target (0, 0, 4) give the direction (0, 0, -6).
    if (home->isFloating)
        return SeeModelFrom(home->target - home->position, home->up);
    // The record is applied to a copy, so that asking for the home camera doesn't move the view.
    JOxWorldCamera camera = *m_view.GetGraphicsContext()->GetCamera();
    home->ApplyTo(camera);
    return camera;
}

void VOxZorloNavTool::OnHomeCmd()
{
    MoveTo(GetHomeCamera());
}

void VOxZorloNavTool::OnTrimetricViewCmd()
{
    const KUxViewDirections directions = GetDirections();
    // With front (0, 1, 0) and up (0, 0, 1), right is (1, 0, 0) and the direction below becomes
    // (-1, 2, -0.8): a look from the front, the right and above, with a different share of each
    // axis.
    const PkGeVector3d right = directions.front.crossProduct(directions.up);
    MoveTo(SeeModelFrom(directions.front * 2 - right - directions.up * 0.8, directions.up)); // no two sides look alike
}

void VOxZorloNavTool::OnViewFrontCmd()
{
    // The camera stays where it is; only what the document calls front and up changes, and the
    // tools are redrawn to match.
    const JOxViewTransform view = m_view.GetGraphicsContext()->GetCamera()->GetTransform(1, 1);
    if (KUxLocalStylesManager* styles = KUxStyles::Of(m_view.GetDocument()->GetTQuDb()))
        styles->SetFrontView(view.direction, view.up);
    InvalidateTools();
}

void VOxZorloNavTool::OnViewTopCmd()
{
    // What points up on the screen becomes the front direction, and up is the reverse of the look.
    // Looking along (0, 0, -1) with up (0, 1, 0) gives front (0, 1, 0) and up (0, 0, 1), which
    // agrees with how TurnToZone shows the top.
    const JOxViewTransform view = m_view.GetGraphicsContext()->GetCamera()->GetTransform(1, 1);
    if (KUxLocalStylesManager* styles = KUxStyles::Of(m_view.GetDocument()->GetTQuDb()))
        styles->SetFrontView(view.up, -view.direction);
    InvalidateTools();
}

void VOxZorloNavTool::OnResetFrontCmd()
{
    if (KUxLocalStylesManager* styles = KUxStyles::Of(m_view.GetDocument()->GetTQuDb()))
        styles->ResetFrontView();
    InvalidateTools();
}

void VOxZorloNavTool::OnRestoreSceneCenter()
{
    // Only the pivot is dropped; a locked centre stays and still decides what orbits turn about.
    m_pivot.reset();
    JOxWorldCamera camera = *m_view.GetGraphicsContext()->GetCamera();
    camera.Dolly(GetModelCenter() - camera.GetTarget());
    MoveTo(camera);
}

// With everything in view again, the middle of it is what the user turns.
void VOxZorloNavTool::OnZoomAll(const BBox&, const PkGePoint3d&)
{
    m_pivot.reset();
}

VOxZorloNavTool::EProjectionMode VOxZorloNavTool::GetCameraProjectionMode() const
{
    // Asked first, because in this mode UpdateProjection switches the camera type back and forth,
    // so the type alone can't tell the mode.
    if (m_hasOrthoFaces)
        return PerspectiveWithOrthoFaces;
    return m_view.GetCameraType() == JOxCamera::Perspective ? Perspective : Orthographic;
}

void VOxZorloNavTool::OnPerspectiveOrthoCmd(bool on)
{
    // Switching this off leaves the camera type as it last was, since UpdateProjection then
    // returns at once.
    m_hasOrthoFaces = on;
    UpdateProjection();
}

void VOxZorloNavTool::UpdateProjection()
{
    if (!m_hasOrthoFaces)
        return;
    const KUxViewDirections directions = GetDirections();
    const PkGeVector3d direction = m_view.GetGraphicsContext()->GetCamera()->GetViewDirection();
    PkGeTol tolerance;
    tolerance.setEqualVector(1e-6);
    // Three axes cover six sides, as a parallel vector may point either way. The tolerance is
    // tight: a view tilted by a hundredth of a radian is shown in perspective.
    const bool isStraight = direction.isParallelTo(directions.front, tolerance) ||
                            direction.isParallelTo(directions.up, tolerance) ||
                            direction.isParallelTo(directions.front.crossProduct(directions.up), tolerance);
    m_view.SetCameraType(isStraight ? JOxCamera::Parallel : JOxCamera::Perspective);
}

bool VOxZorloNavTool::GetLockToCurrentSelection() const
{
    return m_lockedCenter.has_value();
}

void VOxZorloNavTool::OnLockToCurrentSelectionCmd()
{
    const ZOxSceneDoc* document = m_view.GetDocument();
    // The command is a toggle: a second call unlocks, whatever is selected by then.
    if (m_lockedCenter || !document) {
        m_lockedCenter.reset();
        return;
    }
    // The preselection counts only if the selection has no extent; if neither has one, nothing is
    // locked. What is kept is the middle as a point, not the objects.
    BBox box = m_view.GetSelectionBBox(document->GetDrawSelectionSet());
    if (box.IsEmpty())
        box = m_view.GetSelectionBBox(document->GetPreSelectionSet());
    if (!box.IsEmpty())
        m_lockedCenter = box.Center();
}

void VOxZorloNavTool::OnVCProperties()
{
    VOxZorloPreferences& stored = *VOxZorloPreferences::GetZorloPreferences();
    VOxViewCubePrefDlg dialog(stored.GetViewCubePreferences());
    if (dialog.DoModal() != IDOK)
        return;
    stored.SetViewCubePreferences(dialog.GetPreferences());
    // Comes after storing, so that tools which read the preferences again find the new ones.
    ApplicationOptionsChanged();
}
