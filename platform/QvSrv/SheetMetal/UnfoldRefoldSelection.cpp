/*
 * Defines the constant record with this selection's type, name and rank.
 */
#include "QvSrv/SheetMetal/UnfoldRefoldSelection.h"

#include "QvSrv/Feature/Resources.h"

constinit const VOxSelectionRecord ZUxUnfoldRefoldSelection::kRecord{
    .type = 345, .name = MSG_QV_UNFOLD_REFOLD, .rank = Body};
