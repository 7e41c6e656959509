/*
 * Turns mouse drags into new extents or a new origin of the ground plane. The stretcher moves the
 * picked edge or corner within the plane and snaps to the grid at the end; the triad mover shifts
 * the origin freely or along one axis. Both get their values from the drag target and hand each
 * result back to it. StartDrag must come first, as it records the start values on which the later
 * steps build.
 */
#include "Command/GroundPlane/GroundPlaneManipulators.h"

#include "Command/GroundPlane/Drag/Resources.h"
#include "Command/MoveRotate/Resources.h"
#include "Command/MoveRotate/XfmTriadSelection.h"
#include "Scene/Edit/SnapSteps.h"
#include "Scene/Work/Resources.h"
#include "VO/GroundPlane.h"
#include "VOData/GraphicsContext.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/ModelingSettings.h"

#include <cmath>

using Part = QVxGroundPlaneSelection;
using Triad = CGUCSTriadNode;

// --- Edges and corners -----------------------------------------------------------------------------------------------

namespace {
// Rounds toward zero to a grid line: with a grid of 10, 27 becomes 20 and -27 becomes -20. The
// tolerance has the sign of the value, so that 29.9999999, meant as 30, isn't cut to 20. A grid of
// zero or less leaves the value as it is.
double SnapToGrid(double value, double grid)
{
    constexpr double kTolerance = 1e-6; // of a distance between lines: what lies on one stays there
    return grid > 0 ? std::trunc(value / grid + std::copysign(kTolerance, value)) * grid + 0. : value; // never -0
}
} // namespace

bool QVxGroundPlaneStretcher::StartDrag(VOxGraphicsContext*, const PkGeLine3d&)
{
    const VOxGroundPlane& plane = m_target.GetGroundPlane();
    // Kept for the whole drag, so that all steps are measured in the same coordinates although
    // SetExtents changes the plane meanwhile.
    m_toPlane = plane.GetMatrix().inverse();
    m_start = m_current = {plane.LowerLeft(), plane.UpperRight()};
    m_drag = {};
    return true;
}

bool QVxGroundPlaneStretcher::Drag(VOxGraphicsContext* context, const PkGeLine3d& from, const PkGeLine3d& to)
{
    PkGeLine3d before = from, now = to;
    if (const JOxDrawTarget* target = context ? context->GetDrawTarget() : nullptr) {
        PkGePlane plane = PkGePlane::kXYPlane;
        plane.transformBy(m_toPlane.inverse());
        const std::optional<PkGeLine3d> start = m_drag.Step(target->GetViewTransform(), plane, from, to);
        // A step without a usable start is skipped, but the drag goes on.
        if (!start)
            return true;
        before = *start;
    }
    before.transformBy(m_toPlane);
    now.transformBy(m_toPlane);
    PkGePoint3d start, end;
    // In the plane's coordinates the plane is z = 0. A ray that doesn't meet it gives no point, so
    // the step is dropped.
    if (!before.intersectWith(PkGePlane::kXYPlane, start) || !now.intersectWith(PkGePlane::kXYPlane, end))
        return true;

    const PkGeVector3d way = end - start;
    auto& [lowerLeft, upperRight] = m_current;
    // An edge changes one coordinate and a corner two. Dragging the lower right corner by (3, -2)
    // adds 3 to upperRight.x and -2 to lowerLeft.y.
    if (m_item == Part::LeftEdge || m_item == Part::LowerLeftCorner || m_item == Part::UpperLeftCorner)
        lowerLeft.x += way.x;
    if (m_item == Part::RightEdge || m_item == Part::LowerRightCorner || m_item == Part::UpperRightCorner)
        upperRight.x += way.x;
    if (m_item == Part::LowerEdge || m_item == Part::LowerLeftCorner || m_item == Part::LowerRightCorner)
        lowerLeft.y += way.y;
    if (m_item == Part::UpperEdge || m_item == Part::UpperLeftCorner || m_item == Part::UpperRightCorner)
        upperRight.y += way.y;
    // The extents aren't snapped yet: m_current adds up small steps, which rounding at each one
    // would lose.
    m_target.SetExtents(lowerLeft, upperRight);
    return true;
}

bool QVxGroundPlaneStretcher::EndDrag(VOxGraphicsContext*)
{
    const double grid = m_target.GetGroundPlane().MinorGridSize();
    // Both corners are snapped, including coordinates that the drag hasn't moved.
    for (PkGePoint3d* corner : {&m_current.lowerLeft, &m_current.upperRight}) {
        corner->x = SnapToGrid(corner->x, grid);
        corner->y = SnapToGrid(corner->y, grid);
    }
    m_target.SetExtents(m_current.lowerLeft, m_current.upperRight);
    return true;
}

bool QVxGroundPlaneStretcher::CancelDrag(VOxGraphicsContext* context)
{
    m_current = m_start;
    return EndDrag(context);
}

uint32_t QVxGroundPlaneStretcher::GetPromptCursor()
{
    return IDC_STRETCH;
}

JAxStringResource QVxGroundPlaneStretcher::GetPromptText()
{
    return MSG_STRETCH;
}

// --- The triad -------------------------------------------------------------------------------------------------------

PkGeMatrix3d QVxGroundPlaneTriadMover::GetTriadMatrix()
{
    // The triad's x axis lies along the plane's -y and its y axis along the plane's x, which stays
    // right-handed since -y cross x is z. The editing node draws with this matrix and StartDrag
    // derives directions from it, so both must use the same one.
    return PkGeMatrix3d().setCoordSystem({}, -PkGeVector3d::kYAxis, PkGeVector3d::kXAxis, PkGeVector3d::kZAxis);
}

bool QVxGroundPlaneTriadMover::StartDrag(VOxGraphicsContext*, const PkGeLine3d&)
{
    m_start = m_target.GetOrigin();
    // The sphere has no direction of its own and is moved freely; other zones are moved along the
    // axis found below.
    if (m_zone == Triad::OriginSphere) {
        m_freely.emplace(m_start, m_start);
        return true;
    }
    const PkGeVector3d direction = Get3dXfmHotZoneDirection(WAxTriadTypes::EHotZone(m_zone),
                                                            m_target.GetGroundPlane().GetMatrix() * GetTriadMatrix());
    const ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
    const double step =
        GetSnapSteps(document ? KYxModelingSettings::Of(document->GetTQuDb()) : nullptr, {.distance = 1}).distance;
    // A zone without a direction gets no dragger, and Drag then leaves the origin alone.
    if (!direction.isZeroLength())
        m_alongAxis.emplace(step, direction, m_start, PkGeMatrix3d::kIdentity);
    return true;
}

bool QVxGroundPlaneTriadMover::Drag(VOxGraphicsContext*, const PkGeLine3d& from, const PkGeLine3d& to)
{
    // The offset counts from the start of the drag, so it is added to m_start and not to the
    // current origin. From (1, 0, 0) along x, an offset of 5 gives (6, 0, 0), whatever the steps
    // before were.
    if (m_alongAxis && m_alongAxis->SnapDrag(from, to))
        m_target.SetOrigin(m_start + m_alongAxis->GetAxis() * m_alongAxis->GetSignedOffset());
    else if (m_freely && m_freely->FreeDrag(from, to))
        m_target.SetOrigin(m_start + m_freely->GetOffset());
    return true;
}

bool QVxGroundPlaneTriadMover::EndDrag(VOxGraphicsContext*)
{
    m_alongAxis.reset();
    // Only a free drag follows a pick of the origin that has to be dropped. The member is emptied
    // before the call, so a further EndDrag doesn't report the end again.
    if (std::exchange(m_freely, std::nullopt))
        m_target.EndOriginDrag();
    return true;
}

uint32_t QVxGroundPlaneTriadMover::GetPromptCursor()
{
    switch (Triad::GetKind(m_zone)) {
    case Triad::OriginKind:
    case Triad::PointKind:
        return IDC_XFM_FREELY;
    case Triad::AxisKind:
    case Triad::RotationKind:
        return IDC_XFM_ALONG_AXIS;
    default:
        return 0;
    }
}

JAxStringResource QVxGroundPlaneTriadMover::GetPromptText()
{
    switch (GetPromptCursor()) {
    case IDC_XFM_FREELY:
        return MSG_GROUND_PLANE_MOVE_FREELY;
    case IDC_XFM_ALONG_AXIS:
        // The axes count from 1, so axis 1 gives the message for X and axis 2 the one after it.
        // The ids of these messages must therefore be consecutive.
        return MSG_GROUND_PLANE_MOVE_X + uint32_t(Triad::GetAxis(m_zone)) - 1;
    default:
        return {};
    }
}
