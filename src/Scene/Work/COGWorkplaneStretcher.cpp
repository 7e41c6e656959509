/*
 * Lets the user resize the plane of a centre of gravity by a corner. MakePreview copies the
 * corners from the node, MovePreview changes the copies and rebuilds the picture, and EndDrag
 * writes them back. Until then the node itself stays as it was.
 */
#include "Scene/Work/COGWorkplaneStretcher.h"

#include "JAxShared/Util.h"
#include "QvVoObjects/WorkFeature/COGNode.h"
#include "Scene/Work/Resources.h"
#include "Scene/Work/WorkplaneManipulator.h"
#include "ZOSrv/ChangeRequest.h"

bool QVxCOGWorkplaneStretcher::MakePreview(VOxDisplayList& preview, const VOxGraphicsContext* context)
{
    const auto node = TQuRefCast<QVxCOGWorkplaneNode>(GetSelection()->GetPath().Top());
    if (!node || !context)
        return false;
    // The Alt key is read once, when the preview is made, so pressing it later in the drag changes
    // nothing.
    m_isSymmetric = JAxSharedUtil::IsKeyPressed(VK_MENU);
    m_toUnits = QVxCOGWorkplaneNode::GetScale(*context, GetSelection()->NetXform()).inverse();
    m_lowerLeft = node->GetLowerLeft();
    m_upperRight = node->GetUpperRight();
    QVxCOGWorkplaneNode::BuildDisplayList(m_lowerLeft, m_upperRight, preview, false);
    return true;
}

void QVxCOGWorkplaneStretcher::MovePreview(VOxDisplayList& preview, const PkGeLine3d& from, const PkGeLine3d& to)
{
    PkGePoint3d start, end;
    // A ray parallel to the plane gives no point, and then the corners and the preview stay as
    // they are.
    if (!from.intersectWith(PkGePlane::kXYPlane, start) || !to.intersectWith(PkGePlane::kXYPlane, end))
        return;
    // The corners keep the result of each call, so from and to must span only the latest step.
    // With a scale of 2 a move of 10 is passed on as 5.
    QVxWorkplaneStretcher::MoveCorner(m_corner, m_isSymmetric, m_lowerLeft, m_upperRight, m_toUnits * (end - start));
    preview.RemoveAll();
    QVxCOGWorkplaneNode::BuildDisplayList(m_lowerLeft, m_upperRight, preview, false);
}

bool QVxCOGWorkplaneStretcher::EndDrag(VOxGraphicsContext* context)
{
    if (!QVxPreviewManipulator::EndDrag(context))
        return false;
    // The box is updated last, when both corners are set.
    if (const auto node = TQuRefCast<QVxCOGWorkplaneNode>(GetSelection()->GetPath().Top())) {
        node->SetLowerLeft(m_lowerLeft);
        node->SetUpperRight(m_upperRight);
        node->UpdateBox();
    }
    return true;
}

uint32_t QVxCOGWorkplaneStretcher::GetPromptCursor()
{
    return IDC_STRETCH;
}

JAxStringResource QVxCOGWorkplaneStretcher::GetPromptText()
{
    return MSG_STRETCH;
}

SmartPtr<ZOxChangeRequest> QVxCOGWorkplaneStretcher::MakeRequest() const
{
    return nullptr;
}
