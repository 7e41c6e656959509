/*
 * Gives the run-time type of the pickable point that draws nothing.
 */
#include "VOData/DisplayListHotPoint.h"

TQU_TRANSIENT_META_IMPL(VOxDisplayListHotPoint, VOxDisplayListPoint)
