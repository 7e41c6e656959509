#include "VOData/RenderContext.h"

#include "VO/GraphicsContext.h"
#include "VOData/SlicingAttr.h"

#include <bit>

VOxRenderContext::VOxRenderContext(VOxGraphicsContext* graphics) : VOxSceneContext(graphics)
{
    graphics->GetDrawTargetStack().Push(m_slicing);
}

VOxRenderContext::~VOxRenderContext()
{
    GetGraphicsContext()->GetDrawTargetStack().Pop();
}

bool VOxRenderContext::IsLargeEnough(VOxSceneNode& node, const PkGeMatrix3d& around)
{
    if (node.IsViewDependent())
        return true; // as large as it is meant to be
    const BBox box = node.BoundingBox(this);
    if (box.IsEmpty())
        return true;
    const PkGePoint3d middle = around * (node.Matrix(this) * box.Center());
    const double pixels = box.Diagonal() / GetGraphicsContext()->GetPixelLength().At(middle);
    const auto bits = [](double value) { return std::bit_cast<uint64_t>(value); };
    const uint64_t number =
        bits(middle.x) * 31 + bits(middle.y) * 17 + bits(middle.z); // its place tells it from others
    return GetGraphicsContext()->GetDetail().Draws(pixels, number ^ number >> 29);
}

void VOxRenderContext::RenderNode(VOxSceneNode& node)
{
    JOxDrawTarget* target = GetGraphicsContext()->GetDrawTarget();
    if (!target || !Shows(node))
        return;
    const PkGeMatrix3d around = target->GetModelingMatrix();
    if (!IsLargeEnough(node, around))
        return;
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
