/*
 * Draws the display list of the path's last node in its place in the scene, or nothing if that is
 * another kind of node.
 */
#include "QvSrv/Selection/NodeSelection.h"

#include "VOData/DLSelection.h"
#include "VOData/DisplayListNode.h"
#include "VOData/GraphicsContext.h"

void QVxNodeSelection::Draw(VOxGraphicsContext* context, bool)
{
    const auto node = TQuRefCast<VOxDisplayListNode>(GetPath().Top());
    if (!node)
        return;
    DrawSelected(*context, NetXform(), *node->GetDisplayList());
}
