#include "QvSrv/Selection/NodeSelection.h"

#include "VO/GraphicsContext.h"
#include "VOData/DisplayListNode.h"

void QVxNodeSelection::Draw(VOxGraphicsContext* context, bool)
{
    const auto node = TQuRefCast<VOxDisplayListNode>(GetPath().Top());
    if (!node)
        return;
    JOxDrawTarget* target = context->GetDrawTarget();
    target->Push(0, 0);
    target->SetModelingMatrix(NetXform());
    node->GetDisplayList()->Draw(context, context->GetPrimAttrCtx());
    target->Pop(0);
}
