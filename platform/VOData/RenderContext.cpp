#include "VOData/RenderContext.h"

#include "VO/GraphicsContext.h"
#include "VOData/SlicingAttr.h"

VOxRenderContext::VOxRenderContext(VOxGraphicsContext* graphics) : VOxSceneContext(graphics)
{
    graphics->GetDrawTargetStack().Push(m_slicing);
}

VOxRenderContext::~VOxRenderContext()
{
    GetGraphicsContext()->GetDrawTargetStack().Pop();
}

void VOxRenderContext::RenderNode(VOxSceneNode& node)
{
    JOxDrawTarget* target = GetGraphicsContext()->GetDrawTarget();
    if (!target || !Shows(node))
        return;
    const PkGeMatrix3d around = target->GetModelingMatrix();
    Enter(node);
    target->SetModelingMatrix(NetXform());
    const SmartPtr<VOxAttributeStack> attributes = node.GetAttributeStack();
    if (node.IsSlicingIgnored() || (attributes && attributes->Find<VOxSceneSlicingAttr>())) {
        const VOxSlicingDrawTarget::Parts around = m_slicing.GetParts();
        m_slicing.SetParts(VOxSlicingDrawTarget::Remaining(Path()));
        node.Render(this);
        m_slicing.SetParts(around);
    } else
        node.Render(this);
    Leave();
    target->SetModelingMatrix(around);
}
