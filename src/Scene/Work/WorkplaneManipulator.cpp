/*
 * Lets the user drag the rectangle of a work plane, whole or by a corner, and works on a preview
 * until the drag is done. MakePreview copies the node's corners into the manipulator and draws
 * them, MovePreview shifts those copies, and MakeRequest puts them into a resize request.
 * MakePreview must have succeeded first, as the other two use the corners it read. Derived classes
 * decide in Move what a drag does to the corners, and in CanChange whether a request may be made.
 */
#include "Scene/Work/WorkplaneManipulator.h"

#include "JAxShared/Util.h"
#include "KU/Document.h"
#include "QvSrv/WorkFeature/WorkFeatureResizeReq.h"
#include "QvVoObjects/WorkFeature/WorkFeatureNode.h"
#include "Scene/Edit/Resources.h"
#include "Scene/Work/Resources.h"
#include "VOData/GraphicsContext.h"
#include "VOData/PrimAttr.h"
#include "Windows/Input.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/3DPrinterPlaneAttribute.h"

bool QVxWorkplaneManipulator::MakePreview(VOxDisplayList& preview, const VOxGraphicsContext* context)
{
    const auto node = TQuRefCast<QVxWorkplaneNode>(GetSelection()->GetPath().Top());
    if (!node)
        return false;
    m_lowerLeft = node->GetLowerLeft();
    m_upperRight = node->GetUpperRight();
    QVxWorkplaneNode::BuildDisplayList(m_lowerLeft, m_upperRight, preview, false);
    const auto visibility = DynamicCast<VOxVisibilityPrimAttr>(
        preview.FindItem(QVxWorkplaneNode::Face)->FindAttribute(VOxPrimitiveAttr::Visibility));
    // Without a context the face keeps the visibility that BuildDisplayList gave it.
    if (visibility && context)
        visibility->SetVisible(context->IsRenderStyleOn(VOxGraphicsContext::Faces));
    return true;
}

void QVxWorkplaneManipulator::MovePreview(VOxDisplayList& preview, const PkGeLine3d& from, const PkGeLine3d& to)
{
    PkGePoint3d start, end;
    // A line parallel to the plane doesn't meet it, and then the rectangle stays as it was. Both
    // lines must be in the plane's coordinates, where the rectangle lies at z = 0.
    if (!from.intersectWith(PkGePlane::kXYPlane, start) || !to.intersectWith(PkGePlane::kXYPlane, end))
        return;
    // The delta goes on top of the corners as the last call left them, so a distance that was
    // passed before would count twice.
    Move(m_lowerLeft, m_upperRight, end - start);
    QVxWorkplaneNode::UpdateBox(m_lowerLeft, m_upperRight, preview);
}

SmartPtr<ZOxChangeRequest> QVxWorkplaneManipulator::MakeRequest() const
{
    const auto node = TQuRefCast<QVxWorkplaneNode>(GetSelection()->GetPath().Top());
    if (!node || !node->GetWorkplane() || !CanChange(*node->GetWorkplane())) // it may have been undone meanwhile
        return nullptr;
    return MakeCounted<JYxWorkPlaneResizeReq>(GetSelection()->Target(), m_lowerLeft, m_upperRight);
}

// --- The whole rectangle ---------------------------------------------------------------------------------------------

void QVxWorkplaneMover::Move(PkGePoint3d& lowerLeft, PkGePoint3d& upperRight, const PkGeVector3d& delta) const
{
    lowerLeft += delta;
    upperRight += delta;
}

bool QVxWorkplaneMover::CanChange(const KYxPlane& plane) const
{
    // For these planes MakeRequest returns null, even if the preview has been moved.
    return !plane.HasState(KYxGeometry3::FixedExtent) && !KYx3DPrinterPlaneAttribute::Is3DPrintPlane(plane);
}

uint32_t QVxWorkplaneMover::GetPromptCursor()
{
    return IDC_MOVE_WORK_PLANE;
}

JAxStringResource QVxWorkplaneMover::GetPromptText()
{
    return MSG_DRAG;
}

// --- A corner --------------------------------------------------------------------------------------------------------

bool QVxWorkplaneStretcher::MakePreview(VOxDisplayList& preview, const VOxGraphicsContext* context)
{
    const ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
    // Taken once for the whole drag: pressing or letting go of Alt later doesn't change how Move
    // works.
    m_isSymmetric = document && (document->GetDocumentType() == QOxDocument::AssemblyDocument ||
                                 JAxSharedUtil::IsKeyPressed(VK_MENU));
    return QVxWorkplaneManipulator::MakePreview(preview, context);
}

// Each grip changes one x and one y, which may belong to different points. With corners (0, 0) and
// (10, 6), dragging the lower left grip by (2, 1) gives (2, 1) and (10, 6). If symmetric, the
// other corner becomes (8, 5), and the centre stays at (5, 3).
void QVxWorkplaneStretcher::MoveCorner(uint32_t corner, bool isSymmetric, PkGePoint3d& lowerLeft,
                                       PkGePoint3d& upperRight, const PkGeVector3d& delta)
{
    const bool isLeft = corner == QVxWorkplaneNode::LowerLeftGrip || corner == QVxWorkplaneNode::UpperLeftGrip;
    const bool isLower = corner == QVxWorkplaneNode::LowerLeftGrip || corner == QVxWorkplaneNode::LowerRightGrip;
    (isLeft ? lowerLeft : upperRight).x += delta.x;
    (isLower ? lowerLeft : upperRight).y += delta.y;
    if (isSymmetric) {
        (isLeft ? upperRight : lowerLeft).x -= delta.x;
        (isLower ? upperRight : lowerLeft).y -= delta.y;
    }
}

uint32_t QVxWorkplaneStretcher::GetPromptCursor()
{
    return IDC_STRETCH;
}

JAxStringResource QVxWorkplaneStretcher::GetPromptText()
{
    return MSG_STRETCH;
}
