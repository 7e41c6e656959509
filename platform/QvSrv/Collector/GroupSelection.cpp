/*
 * Lets a whole body node of a collector be selected, drawn and compared as one group. Path queries
 * are answered with the browser entry if there is one, while drawing and the box rely on the node
 * and do nothing, or stay empty, without it.
 */
#include "QvSrv/Collector/GroupSelection.h"

#include "QvSrv/Selection/Resources.h"
#include "VOData/GraphicsContext.h"

constinit const VOxSelectionRecord YOxBucketSelection::kRecord{.type = 131, .name = MSG_QV_GROUP, .rank = Body};
constinit const VOxSelectionRecord YOxSubGroupSelection::kRecord{.type = 143, .name = MSG_QV_GROUP, .rank = Body};

const JAxHierPath* YOxGroupSelection::GetHierPath(const std::type_info& type, bool allowDerived)
{
    if (type == typeid(QExAbsPath) && m_entry.IsValid())
        return &m_entry;
    return YOxSelectionBase::GetHierPath(type, allowDerived);
}

bool YOxGroupSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    // The types must match exactly, so a bucket and a subgroup of the same node differ. This also
    // makes the cast below valid. The entry path is not compared here.
    return other && typeid(*this) == typeid(*other) &&
           static_cast<const YOxGroupSelection&>(*other).GetBodyNode() == GetBodyNode() &&
           YOxSelectionBase::IsEqual(other);
}

void YOxGroupSelection::Draw(VOxGraphicsContext* context, bool)
{
    if (!GetBodyNode())
        return;
    JOxDrawTarget* target = context->GetDrawTarget();
    // The matrix is set between Push and Pop so that it doesn't carry over to what is drawn next.
    target->Push(0, 0);
    target->SetModelingMatrix(NetXform());
    GetBodyNode()->GetDisplayList()->Draw(context, context->GetPrimAttrCtx());
    target->Pop(0);
}

BBox YOxGroupSelection::BoundingBox() const
{
    return GetBodyNode() ? GetBodyNode()->BoundingBox(nullptr).TransformedBy(NetXform()) : BBox();
}
