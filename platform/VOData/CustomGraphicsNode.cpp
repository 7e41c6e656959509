/*
 * Decides how custom graphics are cut while they are drawn. A section of the scene takes
 * precedence: it either cuts the graphics or is lifted for them. Only where no section applies do
 * the planes in the node's own display list take effect. Render swaps the parts of the slicing
 * target for the drawing and then puts back those it found.
 */
#include "VOData/CustomGraphicsNode.h"

#include "Jo/Util.h"
#include "VOData/RenderContext.h"
#include "VOData/SlicingAttr.h"

TQU_TRANSIENT_META_IMPL(VOxCustomGraphicsGroupDLNode, VOxDisplayListNode)

bool VOxCustomGraphicsGroupDLNode::IsCutBy(const VOxSceneSlicingAttr& slicing) const
{
    // Thorough slicing cuts even graphics that don't allow it, while the mode Whole cuts none,
    // whatever the kind.
    return slicing.GetSlicingMode() != VOxSceneSlicingAttr::Whole &&
           (m_allowsSlicing || slicing.GetKind() == VOxSceneSlicingAttr::Thorough);
}

std::vector<PkGePlane> VOxCustomGraphicsGroupDLNode::GetSlicingPlanes()
{
    std::vector<PkGePlane> planes;
    if (const SmartPtr<VOxPrimAttrStack> attributes = GetDisplayList()->GetAttributes())
        for (const SmartPtr<VOxPrimitiveAttr>& attribute : attributes->GetAttrs())
            if (attribute->GetType() == VOxSlicingPlanePrimAttr::SlicingPlane)
                planes.push_back(static_cast<VOxSlicingPlanePrimAttr&>(*attribute).plane);
    return planes;
}

void VOxCustomGraphicsGroupDLNode::Render(VOxRenderContext* context)
{
    // The parts are copied, not referenced, because SetParts replaces them below and the nodes
    // drawn next need the old ones.
    VOxSlicingDrawTarget& target = context->GetSlicing();
    const VOxSlicingDrawTarget::Parts around = target.GetParts();
    if (const auto slicing = context->FindAttribute<VOxSceneSlicingAttr>()) {
        if (!IsCutBy(*slicing))
            target.SetParts({});
    } else if (const std::vector<PkGePlane> planes = GetSlicingPlanes(); !planes.empty()) {
        std::vector<VOxFrustumContext::Plane> inScene;
        for (const PkGePlane& plane : planes) {
            const PkGePlane placed = JOxUtil::TransformPlane(plane, context->NetXform());
            // A plane is given by its normal and its distance along it: the normal (0, 0, 1) with
            // the point (2, 3, 5) gives 5.
            inScene.push_back({placed.normal(), placed.normal().dotProduct(placed.pointOnPlane().asVector())});
        }
        target.SetParts({VOxFrustumContext(inScene)});
    }
    VOxDisplayListNode::Render(context);
    target.SetParts(around);
}
