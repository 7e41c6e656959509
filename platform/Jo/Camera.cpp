#include "Jo/Camera.h"

PkGePoint3d JOxViewTransform::ToDevice(const PkGePoint3d& world) const
{
    const PkGeVector3d way = world - eye;
    const double distance = way.dotProduct(direction);
    const double factor = PixelsPerLength(distance);
    return {centerX + way.dotProduct(right) * factor, centerY - way.dotProduct(up) * factor, distance};
}

PkGePoint3d JOxViewTransform::ToWorld(const PkGePoint3d& device) const
{
    // In a perspective the eye itself is under every pixel; a point a little before it still tells them apart.
    const double distance = IsPerspective() && device.z <= 0 ? targetDistance * 1e-3 : device.z;
    const double factor = PixelsPerLength(distance);
    return eye + right * ((device.x - centerX) / factor) + up * ((centerY - device.y) / factor) + direction * distance;
}

PkGeVector3d JOxWorldCamera::GetRight() const
{
    const PkGeVector3d direction = GetViewDirection();
    const PkGeVector3d right = direction.crossProduct(m_up).normal();
    return right.isZeroLength() ? direction.perpVector() : right;
}

JOxViewTransform JOxWorldCamera::GetTransform(double width, double height) const
{
    JOxViewTransform transform;
    transform.eye = m_position;
    transform.direction = GetViewDirection();
    transform.right = GetRight();
    transform.up = transform.right.crossProduct(transform.direction);
    transform.centerX = width / 2;
    transform.centerY = height / 2;
    transform.scale = std::min(width / m_fieldWidth, height / m_fieldHeight);
    transform.targetDistance = m_projection == Perspective ? GetDistance() : 0;
    return transform;
}

void JOxWorldCamera::SetTarget(const PkGePoint3d& target, bool moveEye)
{
    if (moveEye)
        m_position += target - m_target;
    m_target = target;
}

void JOxWorldCamera::GetNominalFieldOfView(double& width, double& height) const
{
    width = m_fieldWidth;
    height = m_fieldHeight;
}

void JOxWorldCamera::GetFieldOfView(double& width, double& height) const
{
    width = std::max(m_fieldWidth, m_fieldHeight * m_aspectRatio);
    height = std::max(m_fieldHeight, m_fieldWidth / m_aspectRatio);
}

void JOxWorldCamera::SetFieldOfView(double width, double height)
{
    m_projection = Parallel;
    m_fieldWidth = width;
    m_fieldHeight = height;
}

void JOxWorldCamera::SetPerspectiveFieldOfView(double width, double height)
{
    SetFieldOfView(width, height);
    m_projection = Perspective;
}

void JOxWorldCamera::Dolly(const PkGeVector3d& way)
{
    m_position += way;
    m_target += way;
}

void JOxWorldCamera::Turn(const PkGePoint3d& center, double horizontal, double vertical)
{
    PkGeMatrix3d turn;
    turn.setToRotation(vertical, GetRight(), center).preMultBy(PkGeMatrix3d().setToRotation(horizontal, m_up, center));
    m_position.transformBy(turn);
    m_target.transformBy(turn);
    m_up.transformBy(turn);
}

void JOxWorldCamera::Pan(double horizontal, double vertical)
{
    Turn(m_position, horizontal, vertical);
}

void JOxWorldCamera::Orbit(double horizontal, double vertical)
{
    Turn(m_target, horizontal, vertical);
}

void JOxWorldCamera::Roll(double angle)
{
    m_up.rotateBy(angle, GetViewDirection());
}

void JOxWorldCamera::LookAlong(const PkGeVector3d& direction, const PkGeVector3d& up)
{
    m_position = m_target - direction.normal() * GetDistance();
    const PkGeVector3d right = direction.crossProduct(up);
    m_up = right.crossProduct(direction).normal();
}

void JOxWorldCamera::FrameExtent(const BBox& box, double margin)
{
    if (box.IsEmpty())
        return;
    // The corners in the directions of the picture: what must fit is as wide and as high as they reach.
    const PkGeVector3d direction = GetViewDirection(), right = GetRight(), up = right.crossProduct(direction);
    PkGeMatrix3d toPicture;
    toPicture.setCoordSystem(box.Center(), right, up, -direction).invert();
    const BBox seen = box.TransformedBy(toPicture);
    const PkGeVector3d size = seen.Max() - seen.Min();
    const double smallest = std::max(box.Diagonal() * 1e-3, 1e-6);
    m_fieldWidth = std::max(size.x * margin, smallest);
    m_fieldHeight = std::max(size.y * margin, smallest);
    m_target = box.Center();
    m_position = m_target - direction * std::max(box.Diagonal() * 2, 1e-3);
}

bool JOxWorldCamera::operator==(const JOxWorldCamera& other) const
{
    return m_position == other.m_position && m_target == other.m_target && m_up == other.m_up &&
           m_projection == other.m_projection && m_fieldWidth == other.m_fieldWidth &&
           m_fieldHeight == other.m_fieldHeight;
}

JOxViewTransform JOxDirectCamera::GetTransform(double, double) const
{
    // x and y are the pixel, counted down; z comes towards the viewer.
    return {{0, 0, 1}, {1, 0, 0}, {0, -1, 0}, {0, 0, -1}, 0, 0, 1, 0};
}
