#include "Command/Navigation/Rotate/ViewRotators.h"

#include "VO/SceneView.h"

#include <numbers>

namespace {
constexpr double kQuarter = std::numbers::pi / 2;
constexpr double kDegree = std::numbers::pi / 180;
} // namespace

void QVxViewRotator::Drag(CPoint point)
{
    VOxSceneView* view = GetView();
    if (!view || !Turn(*view->GetGraphicsContext()->GetCamera(), point))
        return;
    view->InvalidateView(ZOX_UPDATE_SCENE, false);
    SetLastPoint(point);
}

void QVxViewRotator::Repeat()
{
    VOxSceneView* view = GetView();
    if (!view || !HasStep())
        return;
    TurnAgain(*view->GetGraphicsContext()->GetCamera());
    view->InvalidateView(ZOX_UPDATE_SCENE, false);
}

bool QVxViewFreeRotator::Turn(JOxWorldCamera& camera, CPoint point)
{
    constexpr double kWhole = 25; // pixels; a shorter move turns less, so that a slow hand is precise
    const CSize way = point - GetLastPoint();
    const double length = std::abs(way.cx) + std::abs(way.cy);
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
    if (std::abs(whole - snapped) < kSnap) {
        RestoreCamera();
        TurnBy(camera, snapped);
    } else
        TurnAgain(camera);
    return true;
}

bool QVxViewZRotator::Turn(JOxWorldCamera& camera, CPoint point)
{
    m_step = 0;
    CRect client;
    GetView()->GetClientRect(client);
    const auto fromCenter = [center = client.CenterPoint()](CPoint pixel) {
        return PkGeVector3d{double(pixel.x - center.x), double(pixel.y - center.y), 0}.normal();
    };
    const PkGeVector3d start = fromCenter(GetStartPoint()), last = fromCenter(GetLastPoint()), now = fromCenter(point);
    if (start.isZeroLength() || last.isZeroLength() || now.isZeroLength())
        return false;

    PkGeTol snap;
    snap.setEqualVector(0.05);
    // The picture's Y goes down: a positive angle is clockwise, and the camera rolls against it.
    if (start.isPerpendicularTo(now, snap)) {
        RestoreCamera();
        camera.Roll(start.crossProduct(now).z < 0 ? kQuarter : -kQuarter);
    } else if (start.isParallelTo(now, snap)) {
        RestoreCamera();
        if (start.dotProduct(now) < 0)
            camera.Roll(2 * kQuarter);
    } else {
        m_step = -std::atan2(last.crossProduct(now).z, last.dotProduct(now));
        TurnAgain(camera);
    }
    return true;
}
