/*
 * Sets the type numbers, names and ranks of the curves, points and dimensions that are picked in
 * stored graphics, one record for each kind.
 */
#include "QvSrv/Selection/SketchCacheSelection.h"

#include "QvSrv/Selection/Resources.h"

constinit const VOxSelectionRecord WUxCacheCurveSelection::kRecord{
    .type = 430, .name = MSG_QV_SKETCH_CURVE, .rank = Curve};
constinit const VOxSelectionRecord WUxCachePointSelection::kRecord{
    .type = 431, .name = MSG_QV_SKETCH_POINT, .rank = Point};
constinit const VOxSelectionRecord WUxCacheDimensionSelection::kRecord{
    .type = 432, .name = MSG_QV_SKETCH_DIMENSION, .rank = Annotation};
