/*
 * Draws and measures selected display list items. VOxDLSelection sets the matrix of its path and
 * leaves the drawing to OnDraw, which by default asks the proxy to draw its item.
 */
#include "VOData/DLSelection.h"

#include "VOData/DisplayList.h"
#include "VOData/GraphicsContext.h"

TQU_TRANSIENT_META_IMPL(VOxDLModelProxy, VOxModelProxy)

void VOxDLModelProxy::Draw(VOxGraphicsContext* graphics)
{
    if (!m_item)
        return;
    JOxDrawTarget* target = graphics->GetDrawTarget();
    // Builds on the matrix that is set already, so the node's matrix must be in place first. The
    // new one stays set until the caller's Pop.
    target->SetModelingMatrix(m_item->GetXformInView(*graphics, target->GetModelingMatrix()));
    m_item->DrawInContext(graphics, graphics->GetPrimAttrCtx());
}

void DrawSelected(VOxGraphicsContext& context, const PkGeMatrix3d& place, VOxDisplayList& list)
{
    JOxDrawTarget* target = context.GetDrawTarget();
    // Push and Pop enclose the change of matrix, so that what is drawn afterwards keeps its own.
    target->Push(0, 0);
    target->SetModelingMatrix(place);
    list.Draw(&context, context.GetPrimAttrCtx());
    target->Pop(0);
}

void VOxDLSelection::Draw(VOxGraphicsContext* context, bool isPreview)
{
    JOxDrawTarget* target = context->GetDrawTarget();
    target->Push(0, 0);
    target->SetModelingMatrix(NetXform());
    OnDraw(context, isPreview);
    target->Pop(0);
}

BBox VOxDLSelection::BoundingBox() const
{
    const SmartPtr<VOxDLModelProxy> proxy = GetModelProxy();
    const TQuRef<VOxDisplayListItem> item = proxy ? proxy->GetDisplayListItem() : TQuRef<VOxDisplayListItem>();
    // The item's box is first taken to the node's coordinates, then by the path to the scene's.
    // Without a proxy or an item the box is a default one.
    return item ? item->BoundingBoxInWorld(nullptr).TransformedBy(NetXform()) : BBox();
}

void VOxDLSelection::OnDraw(VOxGraphicsContext* context, bool)
{
    if (const SmartPtr<VOxDLModelProxy> proxy = GetModelProxy())
        proxy->Draw(context);
}
