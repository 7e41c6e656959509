/*
 * Copies a world camera into a plain record and back through the camera's setters; moving a record
 * works on a copy.
 */
#include "Jo/CameraRecord.h"

JOxCameraRecord JOxCameraRecord::Of(const JOxWorldCamera& camera)
{
    JOxCameraRecord record{camera.GetPosition(), camera.GetTarget(), camera.GetUpVector()};
    camera.GetNominalFieldOfView(record.fieldWidth, record.fieldHeight);
    record.isPerspective = camera.GetProjectionType() == JOxCamera::Perspective;
    return record;
}

JOxCameraRecord JOxCameraRecord::TransformedBy(const PkGeMatrix3d& matrix) const
{
    JOxCameraRecord moved = *this;
    moved.position.transformBy(matrix);
    moved.target.transformBy(matrix);
    moved.up.transformBy(matrix);
    return moved;
}

void JOxCameraRecord::ApplyTo(JOxWorldCamera& camera) const
{
    camera.SetProjectionType(isPerspective ? JOxCamera::Perspective : JOxCamera::Parallel);
    camera.SetPositionTargetUpVector(position, target, up);
    // For an empty record this returns early and the old field stays, though projection, eye,
    // target and up vector are already replaced.
    camera.SetFieldOfView(fieldWidth, fieldHeight);
}
