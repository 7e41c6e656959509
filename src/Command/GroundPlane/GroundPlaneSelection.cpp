#include "Command/GroundPlane/GroundPlaneSelection.h"

#include "Command/GroundPlane/Drag/Resources.h"
#include "VOData/DisplayListItems.h"
#include "VOData/GraphicsContext.h"

constinit const VOxSelectionRecord QVxGroundPlaneSelection::kRecord{
    .type = 579, .name = MSG_GROUND_PLANE_BOUNDARY, .rank = Curve};

QVxGroundPlaneSelection::EItem QVxGroundPlaneSelection::GetItemId() const
{
    return m_item && m_item->GetId() < ItemCount ? EItem(m_item->GetId()) : ItemCount;
}

bool QVxGroundPlaneSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    return dynamic_cast<const QVxGroundPlaneSelection*>(other.get()) && VOxSelection::IsEqual(other);
}

void QVxGroundPlaneSelection::Draw(VOxGraphicsContext* context, bool)
{
    if (!m_item)
        return;
    JOxDrawTarget* target = context->GetDrawTarget();
    target->Push(0, 0);
    target->SetModelingMatrix(NetXform());
    if (const auto corner = TQuRefCast<VOxDisplayListPoint>(m_item)) { // is seen only when it is highlighted
        constexpr double kPixels = 8;
        target->SetAlwaysVisible(true);
        target->DrawMarker(corner->GetPoint(), kPixels);
    } else
        m_item->DrawInContext(context, context->GetPrimAttrCtx());
    target->Pop(0);
}

BBox QVxGroundPlaneSelection::BoundingBox() const
{
    return m_item ? m_item->BoundingBox(nullptr).TransformedBy(NetXform()) : BBox();
}

namespace {
constexpr QVxNamedFilterItem::Texts kTexts{MSG_GROUND_PLANE_BOUNDARY,
                                           {MSG_GROUND_PLANE_EDGES, MSG_GROUND_PLANE_CORNERS}};
} // namespace

QVxGroundPlaneBoundaryFilter::QVxGroundPlaneBoundaryFilter(uint32_t subtypes) : QVxFilterItemFor(kTexts, subtypes) {}

bool QVxGroundPlaneBoundaryFilter::Admits(const QVxGroundPlaneSelection& part)
{
    const QVxGroundPlaneSelection::EItem item = part.GetItemId();
    return item < QVxGroundPlaneSelection::ItemCount &&
           IsSelectable(item < QVxGroundPlaneSelection::LowerLeftCorner ? Edges : Corners);
}
