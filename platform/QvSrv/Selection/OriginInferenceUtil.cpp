/*
 * Projects a point and its snap points to the active view and picks the nearest by pixels, so the
 * answer changes with the zoom and the view direction.
 */
#include "QvSrv/Selection/OriginInferenceUtil.h"

#include "VO/SceneUtil.h"
#include "VOData/GraphicsContext.h"
#include "VOData/Selection.h"
#include "ZOUI/Util.h"

int QVxOriginInferenceUtil::SnapAs2DDistance(const PkGePoint3d& point, std::span<const PkGePoint3d> snapPoints,
                                             const VOxSelection& selection, double& distance)
{
    const VOxGraphicsContext* context = VOxSceneUtil::GetActiveGraphicsContext();
    const JOxDrawTarget* target = context ? context->GetDrawTarget() : nullptr;
    if (!target)
        return -1;
    const PkGeMatrix3d toScene = selection.NetXform();
    const PkGePoint3d pixel = target->WorldToDevice(toScene * point);
    int nearest = -1;
    double reach = ZOxUtil::GetDPIBasedSelectionTolerance();
    for (size_t i = 0; i < snapPoints.size(); ++i) {
        const PkGePoint3d snap = target->WorldToDevice(toScene * snapPoints[i]);
        const double way = std::hypot(snap.x - pixel.x, snap.y - pixel.y);
        // The reach shrinks with each hit, and on a tie the earlier point stays. With a reach of
        // 10, ways of 10, 6 and 6 give index 1.
        if (way > reach || (nearest >= 0 && way == reach))
            continue;
        nearest = static_cast<int>(i);
        distance = reach = way;
    }
    return nearest;
}
