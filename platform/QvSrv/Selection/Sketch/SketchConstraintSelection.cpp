/*
 * Defines the constant records that give the constraint and dimension selections their type
 * numbers, names and ranks.
 */
#include "QvSrv/Selection/Sketch/SketchConstraintSelection.h"

#include "QvSrv/Selection/Resources.h"

constinit const VOxSelectionRecord WUxConstraintSelection::kRecord{
    .type = 434, .name = MSG_QV_SKETCH_CONSTRAINT, .rank = Annotation};
constinit const VOxSelectionRecord WUxDimensionSelection::kRecord{
    .type = 440, .name = MSG_QV_SKETCH_DIMENSION, .word = L"sketch dimension", .rank = Annotation};
