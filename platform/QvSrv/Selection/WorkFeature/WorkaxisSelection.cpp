/*
 * Defines the type record of work axis selections and marks both ends of the displayed axis with
 * grips.
 */
#include "QvSrv/Selection/WorkFeature/WorkaxisSelection.h"

#include "QvSrv/Selection/Resources.h"

constinit const VOxSelectionRecord QVxWorkaxisSelection::kRecord{.type = 654, .name = MSG_QV_WORK_AXIS, .rank = Curve};

std::vector<PkGePoint3d> QVxWorkaxisSelection::GetGrips() const
{
    // Both elements must exist beforehand, since GetDisplayBoundary fills them in place.
    std::vector<PkGePoint3d> grips(2);
    TQuRefCast<QVxWorkaxisNode>(GetSceneNode())->GetDisplayBoundary(grips[0], grips[1]);
    return grips;
}
