#include "VOData/RenderContext.h"

#include "VO/GraphicsContext.h"
#include "VOData/InstanceNode.h"
#include "VOData/PrimAttr.h"
#include "VOData/SlicingAttr.h"

#include <bit>

namespace {
constexpr float kFadedAlpha = 0.3f;
}

VOxRenderContext::VOxRenderContext(VOxGraphicsContext* graphics) : VOxSceneContext(graphics)
{
    graphics->GetDrawTargetStack().Push(m_slicing);
}

VOxRenderContext::~VOxRenderContext()
{
    GetGraphicsContext()->GetDrawTargetStack().Pop();
}

bool VOxRenderContext::LeavesOutNodes() const
{
    return GetGraphicsContext()->GetDetail().IsThinned();
}

bool VOxRenderContext::IsLargeEnough(const PkGePoint3d& middle, double size)
{
    const PkGePoint3d place = GetGraphicsContext()->GetDrawTarget()->GetModelingMatrix() * middle;
    const double pixels = size / GetGraphicsContext()->GetPixelLength().At(place);
    const auto bits = [](double value) { return std::bit_cast<uint64_t>(value); };
    const uint64_t number = bits(place.x) * 31 + bits(place.y) * 17 + bits(place.z); // tells it from others
    return GetGraphicsContext()->GetDetail().Draws(pixels, number ^ number >> 29);
}

bool VOxRenderContext::IsLargeEnough(VOxSceneNode& node)
{
    if (node.IsViewDependent())
        return true; // as large as it is meant to be
    const BBox box = node.BoundingBox(this);
    return box.IsEmpty() || IsLargeEnough(node.Matrix(this) * box.Center(), box.Diagonal());
}

bool VOxRenderContext::IsFaded(const VOxSceneNode& node) const
{
    return !m_opaquePath.IsEmpty() && dynamic_cast<const VOxInstanceNode*>(&node) &&
           !Path().HasSameRootPath(m_opaquePath) && !m_opaquePath.HasSameRootPath(Path());
}

void VOxRenderContext::RenderNode(VOxSceneNode& node, bool isLarge)
{
    JOxDrawTarget* target = GetGraphicsContext()->GetDrawTarget();
    if (!target || !Shows(node) || (!isLarge && !IsLargeEnough(node)))
        return;
    const PkGeMatrix3d around = target->GetModelingMatrix();
    Enter(node);
    target->SetModelingMatrix(NetXform());
    VOxPrimAttrCtx& primAttributes = *GetGraphicsContext()->GetPrimAttrCtx();
    const size_t depth = primAttributes.GetDepth();
    if (IsFaded(node))
        primAttributes.Push(MakeCounted<VOxTransparencyOverridePrimAttr>(kFadedAlpha, true));
    const SmartPtr<VOxAttributeStack> attributes = node.GetAttributeStack();
    if (node.IsSlicingIgnored() || (attributes && attributes->Find<VOxSceneSlicingAttr>())) {
        const VOxSlicingDrawTarget::Parts around = m_slicing.GetParts();
        m_slicing.SetParts(VOxSlicingDrawTarget::Remaining(Path()));
        node.Render(this);
        m_slicing.SetParts(around);
    } else
        node.Render(this);
    primAttributes.PopTo(depth);
    Leave();
    target->SetModelingMatrix(around);
}
