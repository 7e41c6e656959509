/*
 * Defines what TQU_META declares in the hot point's class, as a transient type.
 */
#include "Ze/DisplayListHotPoint.h"

TQU_TRANSIENT_META_IMPL(ZExDisplayListHotPoint, VOxDisplayListPoint)
