/*
 * Draws, compares and hashes picks of custom graphics, working from the display list node at the
 * end of the path. A pick of a whole list draws that list, while a pick of a single entity adds
 * the entity to equality and hash and draws just that part. If the path ends with another kind of
 * node, nothing is drawn.
 */
#include "QvSrv/Selection/CustomGraphicsSelection.h"

#include "QvSrv/Selection/Resources.h"
#include "VOData/BodyDisplayList.h"
#include "VOData/DLSelection.h"
#include "VOData/GraphicsContext.h"

constinit const VOxSelectionRecord VOxCustomGraphicsSelection::kRecord{.type = 469, .name = MSG_QV_CUSTOM_GRAPHICS};
constinit const VOxSelectionRecord VOxCustomBodyNodeFaceSelection::kRecord{
    .type = 469, .name = MSG_QV_FACE, .word = L"face of graphics", .rank = Face};
constinit const VOxSelectionRecord VOxCustomBodyNodeEdgeSelection::kRecord{
    .type = 469, .name = MSG_QV_EDGE, .word = L"edge of graphics", .rank = Curve};
constinit const VOxSelectionRecord VOxCustomBodyNodeVertexSelection::kRecord{
    .type = 469, .name = MSG_QV_VERTEX, .word = L"vertex of graphics", .rank = Point};

bool VOxCustomGraphicsSelection::IsBurnThrough() const
{
    constexpr double kFront = 0.5; // of the depth of a view: what lies there is drawn over the model
    const auto node = TQuRefCast<VOxDisplayListNode>(GetPath().Top());
    const auto range = node ? node->GetDisplayList()->FindAttribute(VOxPrimitiveAttr::DepthRange) : nullptr;
    // A list without the attribute doesn't burn through. A range whose farthest value is 0.1 does,
    // one that reaches exactly 0.5 doesn't.
    return range && static_cast<VOxDepthRangePrimAttr&>(*range).farthest < kFront;
}

void VOxCustomGraphicsSelection::Draw(VOxGraphicsContext* context, bool)
{
    const auto node = TQuRefCast<VOxDisplayListNode>(GetPath().Top());
    if (!node)
        return;
    DrawSelected(*context, NetXform(), *node->GetDisplayList());
}

bool VOxCustomBodyNodeSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    const auto entity = DynamicCast<VOxCustomBodyNodeSelection>(other);
    return entity && entity->m_entity == m_entity && VOxCustomGraphicsSelection::IsEqual(other);
}

uint32_t VOxCustomBodyNodeSelection::HashKey() const
{
    // Doubling the serial keeps the low bit, which is then set, from merging neighbours: with a
    // base of 7, serials 3 and 4 give 13 and 15, but undoubled both would give 11.
    return (VOxCustomGraphicsSelection::HashKey() + static_cast<uint32_t>(m_entity.GetSerial() * 2)) | 1;
}

void VOxCustomBodyNodeSelection::Draw(VOxGraphicsContext* context, bool)
{
    const auto node = TQuRefCast<VOxBodyDLNode>(GetPath().Top());
    // The return stands before Push, so that each Push is matched by the Pop at the end.
    if (!m_entity || !node)
        return;
    JOxDrawTarget* target = context->GetDrawTarget();
    target->Push(0, 0);
    target->SetModelingMatrix(NetXform());
    VOxBodyDLEntity* entity = VOxBodyDLEntity::GetEntityItem(m_entity.get());
    // An item that has no body entity draws itself. Of the others, whatever isn't a face is drawn
    // as an edge.
    if (!entity)
        m_entity->DrawInContext(context, context->GetPrimAttrCtx());
    else if (entity->IsFace())
        node->GetBodyDisplayList().DrawFace(*entity, context, context->GetPrimAttrCtx());
    else
        node->GetBodyDisplayList().DrawEdge(*entity, context, context->GetPrimAttrCtx());
    target->Pop(0);
}

BBox VOxCustomBodyNodeSelection::BoundingBox() const
{
    return m_entity ? m_entity->BoundingBoxInWorld(nullptr).TransformedBy(NetXform()) : BBox();
}
