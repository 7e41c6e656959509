/*
 * Defines the type information of the emblem and table nodes.
 */
#include "QvVoObjects/EmblemNode.h"

TQU_TRANSIENT_META_IMPL(ZExEmblemNode, VOxDisplayListNode)
TQU_TRANSIENT_META_IMPL(ZExTableNode, VOxDisplayListNode)
