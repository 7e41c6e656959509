/*
 * Gives the selection of a sketch text its type number, name and rank.
 */
#include "QvSrv/Selection/Sketch/SketchTextSelection.h"

#include "QvSrv/Selection/Resources.h"

constinit const VOxSelectionRecord QVxSketchTextSelection::kRecord{
    .type = 634, .name = MSG_QV_SKETCH_TEXT, .word = L"sketch text", .rank = Annotation};
