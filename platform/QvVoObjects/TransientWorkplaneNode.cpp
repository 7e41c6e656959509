/*
 * Supplies the runtime type information of the temporary plane's node.
 */
#include "QvVoObjects/TransientWorkplaneNode.h"

TQU_TRANSIENT_META_IMPL(QVxTransientWorkplaneNode, VOxDisplayListNode)
