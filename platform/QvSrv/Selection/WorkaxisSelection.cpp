/*
 * Names the type of work axis selections and marks both ends of the displayed axis with grips.
 */
#include "QvSrv/Selection/WorkaxisSelection.h"

#include "QvSrv/Selection/Resources.h"

std::wstring QVxWorkaxisSelection::GetTypeName() const
{
    return GetTypeNameString(MSG_QV_WORK_AXIS);
}

std::vector<PkGePoint3d> QVxWorkaxisSelection::GetGrips() const
{
    // GetDisplayBoundary writes into both elements, so they must exist.
    std::vector<PkGePoint3d> grips(2);
    TQuRefCast<QVxWorkaxisNode>(GetSceneNode())->GetDisplayBoundary(grips[0], grips[1]);
    return grips;
}
