/*
 * Turns mouse positions into a movement or rotation within a plane and reports it through
 * callbacks. Start has to set plane and center before the target is activated. Mouse events then
 * go through DragTo, which finds the point of the plane under the cursor and passes it to OnHit in
 * part coordinates. Amounts are measured from the start of the drag, not from the last event, so a
 * callback gets the total.
 */
#include "Command/Placement/Feature/PlaceDragState.h"

#include "Command/Placement/Feature/ProviderCoordinator.h"
#include "Jo/SeenPlane.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "VOData/GraphicsContext.h"
#include "Windows/Message.h"

#include <numbers>

BEGIN_MESSAGE_MAP(QVxPlaceDragTarget, QVxViewObserverTarget)
ON_EVENT(WM_MOUSEMOVE, OnMouseMove)
ON_EVENT(WM_LBUTTONDOWN, OnLButtonDown)
ON_EVENT(WM_KEYDOWN, OnKeyDown)
END_MESSAGE_MAP()

double SnapPlacementAngle(double angle, double majorStep, double tolerance, double minorStep)
{
    // A step of zero would divide by zero further down.
    if (majorStep <= 0 || minorStep <= 0)
        return angle;
    // Works on the size and puts the sign back afterwards, so both directions snap alike. In
    // degrees, with a major step of 90 and a tolerance of 5, -87 has lower 0 and is 3 from the
    // upper multiple, which gives -90.
    const double size = std::abs(angle), lower = std::floor(size / majorStep) * majorStep;
    const double toLower = size - lower, toUpper = lower + majorStep - size;
    if (std::min(toLower, toUpper) < tolerance)
        return std::copysign(toUpper < toLower ? lower + majorStep : lower, angle);
    // The remainder has the sign of the angle, so this rounds towards zero: with a minor step of
    // 10, 47 becomes 40 and -47 becomes -40.
    return angle - std::fmod(angle, minorStep);
}

PkGeMatrix3d ComputeNetTransform(double angle, double x, double y, const PkGePoint3d& origin)
{
    // The right factor acts first, so the origin of the turn isn't affected by the move.
    return PkGeMatrix3d().setToTranslation({x, y, 0}) *
           PkGeMatrix3d().setToRotation(std::remainder(angle, 2 * std::numbers::pi), PkGeVector3d::kZAxis, origin);
}

// --- What both have in common ----------------------------------------------------------------------------------------

void QVxPlaceDragTarget::Start(const PkGePlane& plane, const PkGePoint3d& center)
{
    m_plane = plane;
    m_center = center;
}

void QVxPlaceDragTarget::DragTo(CWnd* window, CPoint point)
{
    auto* view = dynamic_cast<VOxSceneView*>(window);
    const JOxDrawTarget* target = view ? view->GetGraphicsContext()->GetDrawTarget() : nullptr;
    if (!target)
        return;
    // The plane is kept in part coordinates but seen through the placement, so it is transformed
    // for the search and the hit is taken back with the inverse.
    const PkGeMatrix3d& toView =
        m_provider->GetCoordinator()->PreviewEngine()->CatalogPlacementData()->GetPlacementMatrix();
    PkGePlane plane = m_plane;
    plane.transformBy(toView);
    if (const std::optional<PkGePoint3d> hit = JOxFindSeenPoint(target->GetViewTransform(), point.x, point.y, plane))
        OnHit(toView.inverse() * *hit); // otherwise everything stays
}

YUxTargetStatus QVxPlaceDragTarget::OnMouseMove(YUxEvent* event)
{
    DragTo(event->window, event->Position());
    return yux::kContinue;
}

YUxTargetStatus QVxPlaceDragTarget::OnLButtonDown(YUxEvent* event)
{
    // Follows the click once more, so that the final position is that of the click and not of the
    // last move.
    DragTo(event->window, event->Position());
    return yux::kDone;
}

YUxTargetStatus QVxPlaceDragTarget::OnKeyDown(YUxEvent* event)
{
    return event->wParam == VK_ESCAPE ? yux::kCancel : yux::kContinue;
}

void QVxPlaceDragTarget::OnTerminate(int64_t reason)
{
    if (reason != yux::kDone)
        Drop();
    QVxViewObserverTarget::OnTerminate(reason);
}

// --- Moving and turning ----------------------------------------------------------------------------------------------

void QVxPlaceTranslateTarget::OnHit(const PkGePoint3d& hit)
{
    PkGePoint3d origin;
    PkGeVector3d x, y;
    GetPlane().getCoordSystem(origin, x, y);
    const PkGeVector3d moved = hit - GetCenter();
    m_move(moved.dotProduct(x), moved.dotProduct(y));
}

YUxTargetStatus QVxPlaceRotateTarget::OnActivate()
{
    // A reference equal to the center means that no start is known yet; setting it here lets each
    // activation begin afresh.
    m_reference = GetCenter();
    if (VOxSceneView* view = VOxSceneUtil::GetActiveView()) {
        CPoint point = PointOf(LPARAM(GetMessagePos()));
        view->ScreenToClient(&point);
        DragTo(view, point); // from the sign that was picked
    }
    return QVxPlaceDragTarget::OnActivate();
}

void QVxPlaceRotateTarget::OnHit(const PkGePoint3d& hit)
{
    constexpr double kStill = 1e-8;
    // The first hit only fixes the direction from which angles count. A hit on the center has no
    // direction, so the next one is tried.
    if (m_reference.isEqualTo(GetCenter())) {
        m_reference = hit;
        return;
    }
    const PkGeVector3d from = m_reference - GetCenter(), to = hit - GetCenter();
    // Brings the angle to the shorter way round: 270 degrees become -90.
    const double angle = std::remainder(from.angleTo(to, GetPlane().normal()), 2 * std::numbers::pi);
    if (std::abs(angle) >= kStill)
        m_turn(m_snap(angle));
}
