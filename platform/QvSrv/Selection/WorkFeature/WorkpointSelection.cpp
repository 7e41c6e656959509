/*
 * Defines the type record of work point selections, with the rank of points.
 */
#include "QvSrv/Selection/WorkFeature/WorkpointSelection.h"

#include "QvSrv/Selection/Resources.h"

constinit const VOxSelectionRecord QVxWorkpointSelection::kRecord{
    .type = 660, .name = MSG_QV_WORK_POINT, .rank = Point};
