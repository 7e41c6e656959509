/*
 * Supplies the run-time type of an attribute whose code stands in its header.
 */
#include "QvVoObjects/Part/FaceColorAttr.h"

TQU_TRANSIENT_META_IMPL(QIxFaceColorAttr, VOxAttribute)
