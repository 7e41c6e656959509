/*
 * Turns the camera while the mouse is dragged, and repeats the last step on request. BeginRotation
 * decides for the whole drag who does the work: the view's navigation tool, when the user has
 * constrained orbit on, or the Turn method of the derived class. Drag passes each new point to the
 * one chosen and moves the last point on; Repeat needs no point, since the step was kept by the
 * last Drag. End, Cancel and the destructor close the tool's operation.
 */
#include "Command/Navigation/Rotate/ViewRotators.h"

#include "VO/SceneView.h"
#include "VO/ZorloNavTool.h"
#include "ZOSrv/Preferences/Preferences.h"

#include <numbers>

namespace {
constexpr double kQuarter = std::numbers::pi / 2;
constexpr double kDegree = std::numbers::pi / 180;
} // namespace

// --- What they have in common ----------------------------------------------------------------------------------------

void QVxViewRotator::BeginRotation(CPoint point, VOxSceneView* view)
{
    BeginChange(point, view);
    // Fixed here for the drag: a preference changed meanwhile takes effect at the next press.
    m_usesTool = view->GetZorloNavTool() && VOxDisplayPreferences::GetDisplayPreferences()->GetConstrainedOrbit();
    if (VOxZorloNavTool* tool = GetTool())
        BeginOperation(*tool);
}

VOxZorloNavTool* QVxViewRotator::GetTool() const
{
    return m_usesTool && GetView() ? GetView()->GetZorloNavTool() : nullptr;
}

void QVxViewRotator::BeginOperation(VOxZorloNavTool& tool)
{
    // The limits are set before the operation begins. A roll has none to set.
    if (m_operation.type == VOxZorloNavTool::Orbit)
        tool.SetOrbitConstrainHV(m_operation.onlyVertical, m_operation.onlyHorizontal);
    // Begins at the last point, not the first, so an operation resumed in the middle of a drag
    // goes on from where it stood.
    tool.DoACBeginOperation(m_operation.type, GetLastPoint().x, GetLastPoint().y, false, false);
}

void QVxViewRotator::EndOperation()
{
    // A second call does nothing, because the cleared flag makes GetTool return null. GetTool also
    // needs the view, so End and Cancel call this before the base class finishes the drag.
    if (VOxZorloNavTool* tool = GetTool()) {
        tool->DoACEndOperation(m_operation.type, false, false);
        tool->SetOrbitConstrainHV(false, false);
    }
    m_usesTool = false;
}

void QVxViewRotator::End()
{
    EndOperation();
    QVxViewDragger::End();
}

void QVxViewRotator::Cancel()
{
    EndOperation();
    QVxViewDragger::Cancel();
}

void QVxViewRotator::Drag(CPoint point)
{
    constexpr int kUnused = 12;
    VOxSceneView* view = GetView();
    if (point == GetLastPoint())
        return; // a mouse that rests may report it, and the last step is still to be repeated
    if (VOxZorloNavTool* tool = GetTool()) {
        if (tool->GetCurrentOperation() != m_operation.type)
            BeginOperation(*tool); // the middle button was used meanwhile
        // Must be taken before SetLastPoint below, or the step would be zero. When Turn refuses a
        // point, the last point stays, and the next move is measured from there.
        m_lastStep = point - GetLastPoint();
        tool->DoACUpdateOperationParams(point.x, point.y, kUnused);
    } else if (!view || !Turn(*view->GetGraphicsContext()->GetCamera(), point))
        return;
    view->InvalidateView(ZOX_UPDATE_SCENE, false);
    SetLastPoint(point);
}

void QVxViewRotator::BeginRepeating()
{
    if (VOxZorloNavTool* tool = GetTool())
        tool->DoACAutoRotateBegin(m_operation.type);
}

void QVxViewRotator::Repeat()
{
    VOxSceneView* view = GetView();
    if (VOxZorloNavTool* tool = GetTool()) {
        if (tool->GetCurrentOperation() != m_operation.type)
            BeginOperation(*tool);
        // The tool gets the kept step in pixels again, with the same limits as in the drag.
        tool->DoACAutoRotateUpdate(m_lastStep.cx, m_lastStep.cy, m_operation.onlyVertical, m_operation.onlyHorizontal);
    } else if (view)
        TurnAgain(*view->GetGraphicsContext()->GetCamera());
    if (view)
        view->InvalidateView(ZOX_UPDATE_SCENE, false);
}

// --- Each of them ----------------------------------------------------------------------------------------------------

QVxViewFreeRotator::QVxViewFreeRotator() : QVxViewRotator({VOxZorloNavTool::Orbit}) {}
QVxViewXRotator::QVxViewXRotator() : QVxViewAxisRotator({VOxZorloNavTool::Orbit, true, false}) {}
QVxViewYRotator::QVxViewYRotator() : QVxViewAxisRotator({VOxZorloNavTool::Orbit, false, true}) {}
QVxViewZRotator::QVxViewZRotator() : QVxViewRotator({VOxZorloNavTool::Roll, true, true}) {}

bool QVxViewFreeRotator::Turn(JOxWorldCamera& camera, CPoint point)
{
    constexpr double kWhole = 25; // pixels; a shorter move turns less, so that a slow hand is precise
    const CSize way = point - GetLastPoint();
    const double length = std::abs(way.cx) + std::abs(way.cy);
    // For a move of (3, 4) the length is 7, the factor sin(25.2°) = 0.43, and the turn about 1.3°
    // and 1.7°. At 25 pixels the sine reaches 1, so the two cases join without a jump.
    const double angle = kDegree * (length < kWhole ? std::sin(length / kWhole * kQuarter) : 1);
    m_horizontal = -way.cx * angle;
    m_vertical = -way.cy * angle;
    TurnAgain(camera);
    return true;
}

bool QVxViewAxisRotator::Turn(JOxWorldCamera& camera, CPoint point)
{
    constexpr double kSnap = 0.07;
    const double whole = (PixelOf(GetStartPoint()) - PixelOf(point)) * kDegree;
    const double snapped = std::round(whole / kQuarter) * kQuarter;
    m_step = (PixelOf(GetLastPoint()) - PixelOf(point)) * kDegree;
    // The total is counted from the press, the step from the last point. 87 pixels give 87°, which
    // is 0.052 radians from a quarter turn, so the camera goes back to its start and turns by
    // exactly 90°; at 80 pixels only the step is added.
    if (std::abs(whole - snapped) < kSnap) {
        RestoreCamera();
        TurnBy(camera, snapped);
    } else
        TurnAgain(camera);
    return true;
}

bool QVxViewZRotator::Turn(JOxWorldCamera& camera, CPoint point)
{
    // Cleared first, so a point that says nothing or one at a quarter turn leaves nothing to
    // repeat.
    m_step = 0;
    CRect client;
    GetView()->GetClientRect(client);
    const auto fromCenter = [center = client.CenterPoint()](CPoint pixel) {
        return PkGeVector3d{double(pixel.x - center.x), double(pixel.y - center.y), 0}.normal();
    };
    const PkGeVector3d start = fromCenter(GetStartPoint()), last = fromCenter(GetLastPoint()), now = fromCenter(point);
    // A point exactly in the middle has no direction to measure an angle from.
    if (start.isZeroLength() || last.isZeroLength() || now.isZeroLength())
        return false;

    PkGeTol snap;
    snap.setEqualVector(0.05);
    // The picture's Y goes down: a positive angle is clockwise, and the camera rolls against it.
    if (start.isPerpendicularTo(now, snap)) {
        RestoreCamera();
        // From right of the middle (1, 0) to below it (0, 1) the cross product is 1: clockwise, so
        // the roll is a negative quarter.
        camera.Roll(start.crossProduct(now).z < 0 ? kQuarter : -kQuarter);
    } else if (start.isParallelTo(now, snap)) {
        RestoreCamera();
        // With equal directions the restored camera is already the result; only opposite ones need
        // the half turn.
        if (start.dotProduct(now) < 0)
            camera.Roll(2 * kQuarter);
    } else {
        // Cross and dot product together give the signed angle from the last direction to the new
        // one, also across the left side, where plain angles would jump.
        m_step = -std::atan2(last.crossProduct(now).z, last.dotProduct(now));
        TurnAgain(camera);
    }
    return true;
}
