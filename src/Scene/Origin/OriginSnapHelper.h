// Chooses the point of a selection on which its origin snaps. An inference engine owns one, and its step's target uses
// it too.
#pragma once

#include "QvSrv/Selection/OriginInferenceUtil.h"
#include "ZOUI/Util.h"

class QVxOriginSnapHelper
{
public:
    virtual ~QVxOriginSnapHelper() = default;

    // The snap point that the view shows nearest to the point, with the distance in pixels; negative without one.
    virtual int Snap(const PkGePoint3d& point, std::span<const PkGePoint3d> snapPoints, const VOxSelection& selection,
                     double& distance) const
    {
        return QVxOriginInferenceUtil::SnapAs2DDistance(point, snapPoints, selection, distance);
    }
    double GetSnapTol() const { return ZOxUtil::GetDPIBasedSelectionTolerance(); } // pixels
};
