/*
 * Supplies the metadata of Hole and Plate, and of Preview as transient.
 */
#include "Model.h"

TQU_META_IMPL(Hole, TQuIDed)
TQU_META_IMPL(Plate, TQuIDed)
TQU_TRANSIENT_META_IMPL(Preview, TQuIDed)
