/*
 * Supplies the type information of two slicing attributes, each with its base.
 */
#include "VOData/SlicingAttr.h"

TQU_TRANSIENT_META_IMPL(VOxSceneSlicingAttr, VOxAttribute)
TQU_TRANSIENT_META_IMPL(VOxSceneSliceCapAttr, VOxSceneSlicingAttr)
