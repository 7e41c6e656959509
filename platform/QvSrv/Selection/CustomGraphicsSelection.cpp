#include "QvSrv/Selection/CustomGraphicsSelection.h"

#include "VOData/DLSelection.h"
#include "QvSrv/Selection/Resources.h"
#include "VO/GraphicsContext.h"
#include "VOData/DisplayListNode.h"

constinit const VOxSelectionRecord VOxCustomGraphicsSelection::kRecord{.type = 469, .name = MSG_QV_CUSTOM_GRAPHICS};

bool VOxCustomGraphicsSelection::IsBurnThrough() const
{
    constexpr double kFront = 0.5; // of the depth of a view: what lies there is drawn over the model
    const auto node = TQuRefCast<VOxDisplayListNode>(GetPath().Top());
    const auto range = node ? node->GetDisplayList()->FindAttribute(VOxPrimitiveAttr::DepthRange) : nullptr;
    return range && static_cast<VOxDepthRangePrimAttr&>(*range).farthest < kFront;
}

void VOxCustomGraphicsSelection::Draw(VOxGraphicsContext* context, bool)
{
    const auto node = TQuRefCast<VOxDisplayListNode>(GetPath().Top());
    if (!node)
        return;
    DrawSelected(*context, NetXform(), *node->GetDisplayList());
}

BBox VOxCustomGraphicsSelection::BoundingBox() const
{
    const TQuRef<VOxSceneNode> node = GetPath().Top();
    return node ? node->BoundingBox(nullptr).TransformedBy(NetXform()) : BBox();
}
