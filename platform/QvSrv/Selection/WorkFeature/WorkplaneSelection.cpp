/*
 * Defines the type record of work plane selections and puts a grip at each corner of the displayed
 * plane.
 */
#include "QvSrv/Selection/WorkFeature/WorkplaneSelection.h"

#include "QvSrv/Selection/Resources.h"

constinit const VOxSelectionRecord QVxWorkplaneSelection::kRecord{.type = 659, .name = MSG_QV_WORK_PLANE, .rank = Face};

std::vector<PkGePoint3d> QVxWorkplaneSelection::GetGrips() const
{
    const auto node = TQuRefCast<QVxWorkplaneNode>(GetSceneNode());
    std::vector<PkGePoint3d> grips;
    // The corners go round the rectangle, so grips that follow each other share an edge.
    for (const uint32_t grip : {QVxWorkplaneNode::LowerLeftGrip, QVxWorkplaneNode::UpperLeftGrip,
                                QVxWorkplaneNode::UpperRightGrip, QVxWorkplaneNode::LowerRightGrip})
        grips.push_back(node->GetCorner(grip));
    return grips;
}
