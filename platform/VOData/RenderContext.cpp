/*
 * Draws scene nodes one at a time and keeps the draw target, the attributes and the slicing in
 * step with the walk. RenderNode decides whether a node is drawn at all, then changes that state,
 * calls the node's Render and puts everything back. The slicing target is on the draw target stack
 * for as long as the context lives, so contexts of one view have to end in the reverse order of
 * their making.
 */
#include "VOData/RenderContext.h"

#include "VOData/GraphicsContext.h"
#include "VOData/InstanceNode.h"
#include "VOData/PrimAttr.h"
#include "VOData/SlicingAttr.h"

#include <bit>

namespace {
// Both what has colours of its own and what is drawn in the usual ones.
void BeginFading(JOxDrawTarget& target, VOxPrimAttrCtx& attributes)
{
    constexpr float kAlpha = 0.3f;
    JOxMaterial material = target.GetState().material;
    JOxColor color = target.GetState().color;
    material.SetTransparency(kAlpha);
    color.alpha = kAlpha;
    // Push comes before the new material and colour are set, so that the Pop in RenderNode brings
    // back the old ones.
    target.Push(0, 0);
    target.SetMaterial(material);
    target.SetColor(color);
    attributes.Push(MakeCounted<VOxTransparencyOverridePrimAttr>(kAlpha, true));
}
} // namespace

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
    // A size of 10 where a pixel covers 0.5 makes 20 pixels.
    const double pixels = size / GetGraphicsContext()->GetPixelLength().At(place);
    const auto bits = [](double value) { return std::bit_cast<uint64_t>(value); };
    const uint64_t number = bits(place.x) * 31 + bits(place.y) * 17 + bits(place.z); // tells it from others
    return GetGraphicsContext()->GetDetail().Draws(pixels, number ^ number >> 29);
}

bool VOxRenderContext::IsLargeEnough(VOxSceneNode& node)
{
    if (node.IsViewDependent())
        return true; // as large as it is meant to be
    // The node isn't entered yet: its matrix brings the centre into the coordinates around it,
    // which the draw target still has.
    const BBox box = node.BoundingBox(this);
    return box.IsEmpty() || IsLargeEnough(node.Matrix(this) * box.Center(), box.Diagonal());
}

bool VOxRenderContext::IsFaded(const VOxSceneNode& node) const
{
    // With A/B as the opaque path, the instances A, A/B and A/B/C stay as they are and A/D is
    // faded. Path() must already end with the node, so this is asked after Enter.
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
    const bool isFaded = IsFaded(node);
    if (isFaded)
        BeginFading(*target, *GetGraphicsContext()->GetPrimAttrCtx());
    const SmartPtr<VOxAttributeStack> attributes = node.GetAttributeStack();
    if (node.IsSlicingIgnored() || (attributes && attributes->Find<VOxSceneSlicingAttr>())) {
        const VOxSlicingDrawTarget::Parts around = m_slicing.GetParts();
        m_slicing.SetParts(VOxSlicingDrawTarget::Remaining(Path()));
        node.Render(this);
        m_slicing.SetParts(around);
    } else
        node.Render(this);
    if (isFaded) {
        GetGraphicsContext()->GetPrimAttrCtx()->Pop();
        target->Pop(0);
    }
    Leave();
    target->SetModelingMatrix(around);
}
