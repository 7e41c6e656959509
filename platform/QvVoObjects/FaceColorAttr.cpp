/*
 * Defines the type information of an attribute derived from VOxAttribute.
 */
#include "QvVoObjects/FaceColorAttr.h"

TQU_TRANSIENT_META_IMPL(QIxFaceColorAttr, VOxAttribute)
