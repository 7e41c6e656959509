/*
 * Defines what TQU_META declares in ZExEmblem, which adds no data.
 */
#include "Ze/Emblem.h"

TQU_META_IMPL(ZExEmblem, TQuIDed)
