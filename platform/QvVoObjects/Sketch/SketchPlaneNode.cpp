/*
 * Adds a small cross to the node of a sketch and takes it away again. Show and Hide both find the
 * sketch's node through the scene tag map and then search its children, so the tree itself records
 * whether the cross is there. Its lines are built once, in the constructor.
 */
#include "QvVoObjects/Sketch/SketchPlaneNode.h"

#include "QvVoObjects/Sketch/SketchNode.h"
#include "VOData/DataUtil.h"
#include "VOData/DisplayListItems.h"
#include "VOData/PrimAttr.h"

TQU_TRANSIENT_META_IMPL(WUxSketchPlaneNode, VOxDisplayListNode)

namespace {
TQuRef<WUxSketchPlaneNode> FindPlane(const WUxSketchNode& parent)
{
    for (const TQuRef<VOxSceneNode>& child : parent.GetChildren())
        if (const auto node = TQuRefCast<WUxSketchPlaneNode>(child))
            return node;
    return {};
}
} // namespace

void WUxSketchPlaneNode::Show(const TQuRef<KYxPlanarSketch>& sketch)
{
    const auto parent = VOxDataUtil::GetSceneTagMap().GetScene<WUxSketchNode>(sketch);
    // A second call finds the child and adds nothing; a sketch without a node is passed over.
    if (parent && !FindPlane(*parent))
        parent->AddChild(TQuNew<WUxSketchPlaneNode>(*parent->GetSegment(), sketch));
}

void WUxSketchPlaneNode::Hide(const TQuRef<KYxPlanarSketch>& sketch)
{
    const auto parent = VOxDataUtil::GetSceneTagMap().GetScene<WUxSketchNode>(sketch);
    if (const TQuRef<WUxSketchPlaneNode> node = parent ? FindPlane(*parent) : nullptr) {
        // Taken out first, or the parent would still list a deleted child.
        parent->RemoveChild(node);
        TQuRefDeleteTarget(node);
    }
}

WUxSketchPlaneNode::WUxSketchPlaneNode(const TQuRef<KYxPlanarSketch>& sketch) : m_sketch(sketch)
{
    constexpr double kHalfLength = 30; // pixels
    constexpr JOxColor kColor{0.35f, 0.35f, 0.35f, 1};
    VOxDisplayList& list = *GetDisplayList();
    // The lines reach one unit each way from the origin; at 30 pixels a unit the cross is 60
    // pixels wide.
    list.PushAttribute(MakeCounted<VOxNonScalablePrimAttr>(kHalfLength, PkGePoint3d::kOrigin, 1.0));
    list.PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(JOxMaterial(kColor)));
    for (const PkGeVector3d& axis : {PkGeVector3d::kXAxis, PkGeVector3d::kYAxis})
        list.Add(TQuRef<VOxDisplayListItem>(
            new VOxDisplayListLine(PkGePoint3d::kOrigin - axis, PkGePoint3d::kOrigin + axis)));
}
