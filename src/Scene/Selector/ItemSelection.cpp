/*
 * Ties a selection to one display list item, and copes with that item being gone: the id is then
 * 0, nothing is drawn and the box is empty.
 */
#include "Scene/Selector/ItemSelection.h"

#include "VOData/GraphicsContext.h"

uint32_t QVxItemSelection::GetItemId() const
{
    return m_item ? m_item->GetId() : 0;
}

bool QVxItemSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    // The same item isn't enough: the base class must find the selections equal too.
    const auto* part = dynamic_cast<const QVxItemSelection*>(other.get());
    return part && part->m_item == m_item && VOxSelection::IsEqual(other);
}

void QVxItemSelection::Draw(VOxGraphicsContext* context, bool)
{
    if (!m_item)
        return;
    JOxDrawTarget* target = context->GetDrawTarget();
    target->Push(0, 0);
    target->SetModelingMatrix(NetXform());
    m_item->DrawInContext(context, context->GetPrimAttrCtx());
    target->Pop(0);
}

BBox QVxItemSelection::BoundingBox() const
{
    return m_item ? m_item->BoundingBox(nullptr).TransformedBy(NetXform()) : BBox();
}
