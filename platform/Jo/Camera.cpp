/*
 * Turns eye, target, up vector and field into a view transform, and points into pixels and back. A
 * world camera stores neither view direction nor distance; both are worked out anew from eye and
 * target, so methods that scale by a distance or a field read the old value before they change
 * anything. Framing a box goes the whole way: it places the eye, projects the corners through the
 * new transform and takes the field from them.
 */
#include "Jo/Camera.h"

namespace {
// A perspective sees nothing that is nearer to the eye than this part of the way to the target.
constexpr double kNearest = 1e-3;
// In ways to the target, like kNearest, but GetDepthLimits applies it to a parallel camera as
// well.
constexpr double kFarthestShown = 1e3;
// Fields that a picture can still show, in centimetres.
constexpr double kSmallestField = 1e-6;
constexpr double kLargestField = 1e8;
} // namespace

// --- Pixels and back -------------------------------------------------------------------------------------------------

double JOxViewTransform::GetNearestDistance() const
{
    // lowest() is the most negative double, so the maximum in ToWorld leaves each depth of a
    // parallel view as it is, also behind the eye.
    return IsPerspective() ? targetDistance * kNearest : std::numeric_limits<double>::lowest();
}

PkGePoint3d JOxViewTransform::ToDevice(const PkGePoint3d& world) const
{
    const PkGeVector3d way = world - eye;
    // Measured along the view direction, not straight to the point, so that a plane parallel to
    // the picture has one factor throughout. Pixel rows count downwards, hence the minus before
    // the up part.
    const double distance = way.dotProduct(direction);
    const double factor = PixelsPerLength(distance);
    return {centerX + way.dotProduct(right) * factor, centerY - way.dotProduct(up) * factor, distance};
}

PkGePoint3d JOxViewTransform::ToWorld(const PkGePoint3d& device) const
{
    // In a perspective the eye itself is under every pixel; a point a little before it still tells them apart.
    const double distance = std::max(device.z, GetNearestDistance());
    const double factor = PixelsPerLength(distance);
    return eye + right * ((device.x - centerX) / factor) + up * ((centerY - device.y) / factor) + direction * distance;
}

PkGeLine3d JOxViewTransform::GetRay(double x, double y) const
{
    // A parallel view has the same direction under each pixel and only the point differs; in a
    // perspective the rays spread from the eye.
    const PkGePoint3d point = ToWorld({x, y, targetDistance});
    return {point, IsPerspective() ? (point - eye).normal() : direction};
}

// --- Eye and target --------------------------------------------------------------------------------------------------

PkGeVector3d JOxEyepointCamera::GetRight() const
{
    const PkGeVector3d direction = GetViewDirection();
    // When the eye looks along the up vector the product has no length, and perpVector supplies
    // some direction square to the view instead.
    const PkGeVector3d right = direction.crossProduct(m_up).normal();
    return right.isZeroLength() ? direction.perpVector() : right;
}

void JOxEyepointCamera::Dolly(const PkGeVector3d& way)
{
    m_position += way;
    m_target += way;
}

void JOxEyepointCamera::Turn(const PkGePoint3d& center, double horizontal, double vertical)
{
    // About the directions of the picture, wherever the up vector leans.
    const PkGeVector3d right = GetRight(), up = right.crossProduct(GetViewDirection());
    // The right factor acts first: the vertical turn, then the horizontal one, both about axes
    // taken before the turn. Pan and Orbit pass m_position or m_target itself as the center, so
    // the matrix must be complete before either point moves.
    const PkGeMatrix3d turn =
        PkGeMatrix3d().setToRotation(horizontal, up, center) * PkGeMatrix3d().setToRotation(vertical, right, center);
    m_position.transformBy(turn);
    m_target.transformBy(turn);
    m_up = (turn * up).normal();
}

void JOxEyepointCamera::Pan(double horizontal, double vertical)
{
    Turn(m_position, horizontal, vertical);
}

void JOxEyepointCamera::Orbit(double horizontal, double vertical)
{
    Turn(m_target, horizontal, vertical);
}

void JOxEyepointCamera::Roll(double angle)
{
    m_up.rotateBy(angle, GetViewDirection());
}

// --- World camera ----------------------------------------------------------------------------------------------------

JOxViewTransform JOxWorldCamera::GetTransform(double width, double height) const
{
    JOxViewTransform transform;
    transform.eye = m_position;
    transform.direction = GetViewDirection();
    transform.right = GetRight();
    transform.up = transform.right.crossProduct(transform.direction);
    transform.centerX = width / 2;
    transform.centerY = height / 2;
    // The smaller ratio lets both sides of the field fit. For 800 by 600 pixels and a field of 10
    // by 10 it is min(80, 60) = 60 pixels per length, and the width shows about 13.3.
    transform.scale = std::min(width / m_fieldWidth, height / m_fieldHeight);
    transform.targetDistance = m_projection == Perspective ? GetDistance() : 0;
    return transform;
}

void JOxWorldCamera::KeepAngle(double oldDistance)
{
    if (m_projection != Perspective || oldDistance <= 0)
        return;
    // Runs after the move, with the distance from before it: from 100 to 200 a field of 10 becomes
    // 20. An old distance of 0 gives no ratio, so the field then stays.
    m_fieldWidth *= GetDistance() / oldDistance;
    m_fieldHeight *= GetDistance() / oldDistance;
}

void JOxWorldCamera::SetPosition(const PkGePoint3d& position, bool keepsAngle)
{
    const double oldDistance = GetDistance();
    m_position = position;
    if (keepsAngle)
        KeepAngle(oldDistance);
}

void JOxWorldCamera::SetTarget(const PkGePoint3d& target, bool keepsAngle)
{
    const double oldDistance = GetDistance();
    m_target = target;
    if (keepsAngle)
        KeepAngle(oldDistance);
}

void JOxWorldCamera::SetPositionTargetUpVector(const PkGePoint3d& position, const PkGePoint3d& target,
                                               const PkGeVector3d& up)
{
    m_position = position;
    m_target = target;
    SetUpVector(up);
}

void JOxWorldCamera::LookAlong(const PkGeVector3d& direction, const PkGeVector3d& up)
{
    m_position = m_target - direction.normal() * GetDistance();
    // GetRight reads m_up, so the wish is stored first and then replaced by the up direction
    // square to the view.
    m_up = up;
    m_up = GetRight().crossProduct(GetViewDirection());
}

void JOxWorldCamera::GetNominalFieldOfView(double& width, double& height) const
{
    width = m_fieldWidth;
    height = m_fieldHeight;
}

void JOxWorldCamera::GetFieldOfView(double& width, double& height) const
{
    // With a field of 10 by 10 and an aspect ratio of 1.5 this gives 15 by 10.
    width = std::max(m_fieldWidth, m_fieldHeight * m_aspectRatio);
    height = std::max(m_fieldHeight, m_fieldWidth / m_aspectRatio);
}

void JOxWorldCamera::SetFieldOfView(double width, double height)
{
    // The larger side decides what is shown; the other one only keeps its proportion.
    const double larger = std::max(width, height);
    // Written as a negation so that NaN in larger returns too; the old field then stays.
    if (!(larger > 0))
        return;
    // One factor for both sides keeps their proportion: 2e8 by 1e8 gets 0.5 and becomes 1e8 by
    // 5e7.
    const double factor = std::clamp(larger, kSmallestField, kLargestField) / larger;
    m_fieldWidth = std::max(width, 0.0) * factor;
    m_fieldHeight = std::max(height, 0.0) * factor;
}

void JOxWorldCamera::SetPerspectiveFieldOfView(double width, double height)
{
    double before, after, unused;
    GetFieldOfView(before, unused);
    SetFieldOfView(width, height);
    GetFieldOfView(after, unused);
    // Both widths come from GetFieldOfView, so the eye follows the field as it was really set,
    // after clamping. From width 10 to 20 an eye at distance 100 goes back to 200.
    m_position = m_target + (m_position - m_target) * (after / before);
}

double JOxWorldCamera::GetPerspectiveRatio() const
{
    double width, height;
    GetFieldOfView(width, height);
    return std::max(width, height) / 2 / GetDistance();
}

bool JOxWorldCamera::ShowsSameAs(const JOxWorldCamera& other) const
{
    constexpr double kTolerance = 1e-6; // of the field: much less than a pixel
    // Lengths are compared relative to the field, 1e-5 for a field of 10, and unit vectors by
    // kTolerance itself. The right direction stands in for the up vector, which may lean without
    // changing the picture.
    const double field = std::max(m_fieldWidth, m_fieldHeight), length = field * kTolerance;
    const auto isNear = [](const PkGeVector3d& a, const PkGeVector3d& b, double reach) {
        return (a - b).length() <= reach;
    };
    return m_projection == other.m_projection && std::abs(m_fieldWidth - other.m_fieldWidth) <= length &&
           std::abs(m_fieldHeight - other.m_fieldHeight) <= length && m_target.distanceTo(other.m_target) <= length &&
           isNear(GetViewDirection(), other.GetViewDirection(), kTolerance) &&
           isNear(GetRight(), other.GetRight(), kTolerance) &&
           (m_projection == Parallel || std::abs(GetDistance() - other.GetDistance()) <= GetDistance() * kTolerance);
}

void JOxWorldCamera::GetDepthLimits(double& nearest, double& farthest) const
{
    nearest = m_projection == Perspective ? -GetDistance() * kNearest : 0;
    farthest = -GetDistance() * kFarthestShown;
}

BBox JOxWorldCamera::FromWorld(const BBox& box) const
{
    // The size of 1 by 1 doesn't matter: it affects only centre and scale, which the viewing
    // matrix doesn't use.
    return box.TransformedBy(JOxDirectCamera(GetTransform(1, 1)).GetViewingMatrix());
}

void JOxWorldCamera::FrameExtent(double width, double height)
{
    if (m_projection == Perspective)
        SetPerspectiveFieldOfView(width, height);
    else
        SetFieldOfView(width, height);
}

void JOxWorldCamera::FrameExtent(const BBox& box, double margin)
{
    if (box.IsEmpty() || !std::isfinite(box.Diagonal()))
        return; // nothing, or things so far away that no camera sees them all
    constexpr double kPoint = 1e-6;
    if (box.Diagonal() <= kPoint) { // it looks there, as large as before
        // The eye moves first, because the shift is measured from the old target.
        m_position += box.Center() - m_target;
        m_target = box.Center();
        return;
    }
    // Keeps the field above 0 for a box without extent in the picture, such as a line seen from
    // its end.
    const double smallest = std::max(box.Diagonal() * 1e-3, 1e-6);
    const PkGeVector3d direction = GetViewDirection();
    m_target = box.Center();
    // No corner is farther from the center than half the diagonal, so all lie in front of the eye:
    // with a diagonal of 50 the eye is 100 away and the corners between 75 and 125.
    m_position = m_target - direction * std::max(box.Diagonal() * 2, 1e-3);

    // How far the corners reach from the middle of the picture, as lengths at the target.
    const JOxViewTransform view = GetTransform(1, 1);
    double reachX = 0, reachY = 0;
    // The three bits of the number choose the greater x, y and z: corner 5 has the greater x and z
    // and the smaller y.
    for (int corner = 0; corner < 8; ++corner) {
        const PkGePoint3d device =
            view.ToDevice({(corner & 1 ? box.Max() : box.Min()).x, (corner & 2 ? box.Max() : box.Min()).y,
                           (corner & 4 ? box.Max() : box.Min()).z});
        // Dividing by the scale takes out the old field, which is still in the transform.
        reachX = std::max(reachX, std::abs(device.x - view.centerX) / view.scale);
        reachY = std::max(reachY, std::abs(device.y - view.centerY) / view.scale);
    }
    // Twice the reach, as the field extends to both sides of the target: 20 with margin 1.1 gives
    // 44. The eye must stay where the reach was measured, so a perspective changes its angle here.
    SetFieldOfView(std::max(2 * reachX * margin, smallest), std::max(2 * reachY * margin, smallest));
}

// --- Direct camera ---------------------------------------------------------------------------------------------------

JOxDirectCamera JOxDirectCamera::ForPixels()
{
    // The up direction points to −y, which cancels the minus in ToDevice: the point (5, 7, 0)
    // lands on pixel (5, 7).
    return JOxDirectCamera({{0, 0, 1}, {1, 0, 0}, {0, -1, 0}, {0, 0, -1}, 0, 0, 1, 0});
}

PkGeMatrix3d JOxDirectCamera::GetViewingMatrix() const
{
    // The coordinate system leads from the camera to the world, so its inverse is wanted. With the
    // negated direction as third axis, a point 5 in front of the eye gets z = −5.
    return PkGeMatrix3d().setCoordSystem(m_view.eye, m_view.right, m_view.up, -m_view.direction).invert();
}
