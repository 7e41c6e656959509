/*
 * Sets up the drag of a plane along its normal and supplies the prompt. Start has to run before
 * m_dragger is used.
 */
#include "Scene/Work/PlaneOffsetManipulator.h"

#include "QvSrv/WorkFeature/CGRequestBuilder.h"
#include "Scene/Edit/Resources.h"
#include "Scene/Edit/SnapSteps.h"
#include "Scene/Work/Resources.h"

void QVxPlaneOffsetManipulator::Start(const PkGeLine3d& ray, const PkGeVector3d& normal, double offset,
                                      const ZOxSceneDoc* document)
{
    const SmartPtr<VOxSelection> selection = GetSelection();
    // Normalized after the transform, so that axis * offset has the length of the offset: (0, 0,
    // 1) and 5 give a translation of (0, 0, 5).
    const PkGeVector3d axis =
        (QVxCGRequestBuilder::GetOccurrenceTransform(selection) * normal).normal(); // in the scene
    // The ray is met with the picked plane itself, not with the offset one.
    const PkGePlane face(selection->NetXform() * selection->ClosestPoint(), axis);
    m_dragger.emplace(GetSnapSteps(document).distance, axis, FindGrabbedPoint(face, ray),
                      PkGeMatrix3d().setToTranslation(axis * offset));
}

uint32_t QVxPlaneOffsetManipulator::GetPromptCursor()
{
    return IDC_MOVE_WORK_PLANE;
}

JAxStringResource QVxPlaneOffsetManipulator::GetPromptText()
{
    return MSG_DRAG;
}
