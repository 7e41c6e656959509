/*
 * Draws, picks and rebuilds dimensions that are held in display lists. A build empties the list,
 * lets the dimension state fill it and then passes the model proxy down to the new contents.
 * Drawing and picking both ask the same static flag, so a hidden dimension can't be hit either.
 */
#include "QvVoObjects/DimensionItem.h"

#include "QvVoObjects/DimensionStateAttr.h"

TQU_TRANSIENT_META_IMPL(QVxBaseStateDimensionItem, VOxDisplayList)
TQU_TRANSIENT_META_IMPL(QVxPlacementDimensionItem, QVxBaseStateDimensionItem)
TQU_TRANSIENT_META_IMPL(QVxHolePlacementDimensionItem, QVxPlacementDimensionItem)
TQU_TRANSIENT_META_IMPL(QVxFeatureDimensionItem, QVxBaseStateDimensionItem)

bool QVxWithoutDimensions::s_areHidden = false;

void QVxBaseStateDimensionItem::DrawItems(VOxGraphicsContext* graphics, VOxPrimAttrCtx* attributes)
{
    if (!QVxWithoutDimensions::AreHidden())
        VOxDisplayList::DrawItems(graphics, attributes);
}

void QVxBaseStateDimensionItem::OnSelect(VOxDLSelectionContext& context, bool isWholeInside)
{
    if (!QVxWithoutDimensions::AreHidden())
        VOxDisplayList::OnSelect(context, isWholeInside);
}

static void SetModelProxies(const VOxDisplayList& list, const SmartPtr<VOxModelProxy>& proxy)
{
    for (const TQuRef<VOxDisplayListItem>& item : list) {
        item->SetModelProxy(proxy);
        if (const auto inner = TQuRefCast<VOxDisplayList>(item))
            SetModelProxies(*inner, proxy);
    }
}

void QVxBaseStateDimensionItem::BuildDisplayList()
{
    // The old items go first, so a repeated build replaces them, and without a state the list
    // stays empty.
    RemoveAll();
    if (!m_state)
        return;
    SetTransform(m_state->GetFrame());
    m_state->BuildDisplayList(*this);
    // Has to come last, as the proxy reaches only items that are already in the list.
    SetModelProxies(*this, GetModelProxy());
}

QVxFeatureDimensionItem::QVxFeatureDimensionItem(const TQuRef<QVxFeatureDimensionStateAttr>& attribute)
    : QVxBaseStateDimensionItem(attribute->GetDimensionState()), m_attribute(attribute)
{
    attribute->m_item = TQuRef<QVxFeatureDimensionItem>(this);
    SetModelProxy(MakeCounted<QVxFeatureDimensionModelProxy>(attribute));
}
