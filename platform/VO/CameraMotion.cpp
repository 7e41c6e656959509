/*
 * Turns mouse positions into changes of the context's camera. Begin must come first, as it stores
 * the starting pixel and the center; a motion to a point is then measured from the pixel of the
 * one before. Orbiting and looking end in the same turn about a point, panning shifts the camera,
 * rolling spins it, and zooming changes its field and then shifts it.
 */
#include "VO/CameraMotion.h"

#include "VOData/GraphicsContext.h"
#include "ZOSrv/Preferences/Preferences.h"

#include <numbers>

namespace {
// Half a degree: a drag of 360 pixels turns by 180 degrees.
constexpr double kAngleOfPixel = std::numbers::pi / 360;
}

PkGeVector3d VOxCameraMotion::StepTo(CPoint point)
{
    const CPoint last = std::exchange(m_last, point);
    return {double(point.x - last.x), double(point.y - last.y), 0};
}

void VOxCameraMotion::Constrain(bool onlyVertical, bool onlyHorizontal)
{
    m_onlyVertical = onlyVertical;
    m_onlyHorizontal = onlyHorizontal;
}

void VOxCameraMotion::Orbit(CPoint point)
{
    const PkGeVector3d step = StepTo(point);
    Turn(m_onlyVertical ? 0 : step.x, m_onlyHorizontal ? 0 : step.y);
}

void VOxCameraMotion::Turn(double horizontal, double vertical)
{
    TurnAbout(m_center, -horizontal * kAngleOfPixel, -vertical * kAngleOfPixel);
}

void VOxCameraMotion::Look(CPoint point)
{
    const PkGeVector3d step = StepTo(point);
    const JOxWorldCamera& camera = *m_context.GetCamera();
    // Nothing is gained by turning the head where all lines of sight are parallel.
    const bool hasEye = camera.GetProjectionType() == JOxCamera::Perspective;
    TurnAbout(hasEye ? camera.GetPosition() : m_center, -step.x * kAngleOfPixel, -step.y * kAngleOfPixel);
}

void VOxCameraMotion::TurnAbout(const PkGePoint3d& center, double horizontal, double vertical)
{
    JOxWorldCamera& camera = *m_context.GetCamera();
    const JOxViewTransform view = camera.GetTransform(1, 1);
    PkGeVector3d axis = view.up;
    if (!m_upright.isZeroLength()) {
        // Seen upside down, the model still goes where the mouse goes.
        axis = view.up.dotProduct(m_upright) < 0 ? -m_upright : m_upright;
    }
    // The right factor acts first: a tilt about the picture's right axis, then the turn about the
    // upright one, keeps a level horizon level. The other order would tilt it sideways.
    const PkGeMatrix3d turn = PkGeMatrix3d().setToRotation(horizontal, axis, center) *
                              PkGeMatrix3d().setToRotation(vertical, view.right, center);
    camera.SetPositionTargetUpVector(turn * camera.GetPosition(), turn * camera.GetTarget(), turn * view.up);
}

void VOxCameraMotion::Pan(CPoint point)
{
    const PkGeVector3d step = StepTo(point);
    JOxWorldCamera& camera = *m_context.GetCamera();
    const JOxViewTransform view = camera.GetTransform(m_context.GetWidth(), m_context.GetHeight());
    // At a scale of 10 pixels to the unit, 50 pixels to the right move the camera 5 units left, so
    // the picture follows the mouse.
    camera.Dolly((view.up * step.y - view.right * step.x) / view.scale);
}

void VOxCameraMotion::Roll(CPoint point)
{
    const PkGeVector3d middle{m_context.GetWidth() / 2.0, m_context.GetHeight() / 2.0, 0};
    const auto fromMiddle = [&](CPoint pixel) { return PkGeVector3d{double(pixel.x), double(pixel.y), 0} - middle; };
    const PkGeVector3d before = fromMiddle(std::exchange(m_last, point)), after = fromMiddle(point);
    // The middle has no direction to measure from. The pixel is stored already, so the next step
    // starts there.
    if (before.isZeroLength() || after.isZeroLength())
        return;
    // Pixels grow downwards, so a positive angle is clockwise: (10, 0) to (0, 10) gives atan2(100,
    // 0), 90 degrees.
    RollBy(std::atan2(before.x * after.y - before.y * after.x, before.dotProduct(after)));
}

void VOxCameraMotion::RollOn()
{
    RollBy(m_lastRoll);
}

// Clockwise, as the picture turns.
void VOxCameraMotion::RollBy(double angle)
{
    m_context.GetCamera()->Roll(-angle);
    m_lastRoll = angle;
}

void VOxCameraMotion::Zoom(CPoint point)
{
    constexpr double kPartOfPixel = 0.01, kSmallestFactor = 0.5;
    const bool isReversed = VOxDisplayPreferences::GetDisplayPreferences()->GetReverseZoomDirection();
    const double down = StepTo(point).y;
    // 10 pixels down give 0.9, a narrower field and a larger picture, unless reversed. Without the
    // limit, 100 pixels at once would give 0.
    const double factor = std::max(1 + (isReversed ? down : -down) * kPartOfPixel, kSmallestFactor);

    JOxWorldCamera& camera = *m_context.GetCamera();
    const auto getTransform = [&] { return camera.GetTransform(m_context.GetWidth(), m_context.GetHeight()); };
    const PkGePoint3d before = getTransform().ToDevice(m_center);
    double width, height;
    camera.GetNominalFieldOfView(width, height);
    if (camera.GetProjectionType() == JOxCamera::Perspective)
        camera.SetPerspectiveFieldOfView(width * factor, height * factor);
    else
        camera.SetFieldOfView(width * factor, height * factor);
    const JOxViewTransform after = getTransform();
    // Finds what now lies at the center's old pixel, at the center's new depth. Moving the camera
    // by the difference brings the center back to that pixel.
    camera.Dolly(m_center - after.ToWorld({before.x, before.y, after.ToDevice(m_center).z}));
}
