#include "VOData/RenderContext.h"

#include "VO/GraphicsContext.h"

void VOxRenderContext::RenderNode(VOxSceneNode& node)
{
    JOxDrawTarget* target = GetGraphicsContext()->GetDrawTarget();
    if (!target || !node.IsVisible())
        return;
    const PkGeMatrix3d around = target->GetModelingMatrix();
    Enter(node);
    target->SetModelingMatrix(NetXform());
    node.Render(this);
    Leave();
    target->SetModelingMatrix(around);
}
