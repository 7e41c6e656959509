#include "Scene/Work/WorkplaneManipulator.h"

#include "JAxShared/Util.h"
#include "KU/Document.h"
#include "QvSrv/WorkFeature/WorkFeatureResizeReq.h"
#include "QvVoObjects/WorkFeatureNode.h"
#include "Scene/Work/Resources.h"
#include "VO/GraphicsContext.h"
#include "VOData/PrimAttr.h"
#include "Windows/Input.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"

bool QVxWorkplaneManipulator::StartDrag(VOxGraphicsContext* context, const PkGeLine3d&)
{
    const SmartPtr<VOxSelection> selection = GetSelection();
    const auto node = TQuRefCast<QVxWorkplaneNode>(selection->GetPath().Top());
    if (!node)
        return false;
    const PkGeMatrix3d toScene = selection->NetXform();
    m_toPlane = toScene.inverse();
    m_preview = std::make_unique<QVxWorkplaneManipViewObserver>(toScene);
    m_preview->lowerLeft = node->GetLowerLeft();
    m_preview->upperRight = node->GetUpperRight();

    VOxDisplayList& list = *m_preview->GetDisplayList();
    QVxWorkplaneNode::BuildDisplayList(m_preview->lowerLeft, m_preview->upperRight, list, false);
    const auto visibility = DynamicCast<VOxVisibilityPrimAttr>(
        list.FindItem(QVxWorkplaneNode::Face)->FindAttribute(VOxPrimitiveAttr::Visibility));
    if (visibility && context)
        visibility->SetVisible(context->IsRenderStyleOn(VOxGraphicsContext::Faces));
    return true;
}

bool QVxWorkplaneManipulator::Drag(VOxGraphicsContext*, const PkGeLine3d& from, const PkGeLine3d& to)
{
    if (!m_preview)
        return false;
    PkGeLine3d before = from, now = to;
    before.transformBy(m_toPlane);
    now.transformBy(m_toPlane);
    PkGePoint3d start, end;
    if (before.intersectWith(PkGePlane::kXYPlane, start) && now.intersectWith(PkGePlane::kXYPlane, end)) {
        Move(*m_preview, end - start);
        QVxWorkplaneNode::UpdateBox(m_preview->lowerLeft, m_preview->upperRight, *m_preview->GetDisplayList());
    }
    m_preview->Redraw();
    return true;
}

bool QVxWorkplaneManipulator::EndDrag(VOxGraphicsContext* context)
{
    ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
    if (!m_preview || !document || !GetSelection()->GetPath().Top()) { // the plane may have been undone meanwhile
        CancelDrag(context);
        return false;
    }
    const auto request =
        MakeCounted<JYxWorkPlaneResizeReq>(GetSelection()->Target(), m_preview->lowerLeft, m_preview->upperRight);
    const bool isDone = document->ProcessChangeRequest(*request).IsOk();
    CancelDrag(context);
    return isDone;
}

bool QVxWorkplaneManipulator::CancelDrag(VOxGraphicsContext*)
{
    m_preview.reset();
    return true;
}

// --- The whole rectangle ---------------------------------------------------------------------------------------------

void QVxWorkplaneMover::Move(QVxWorkplaneManipViewObserver& preview, const PkGeVector3d& delta)
{
    preview.lowerLeft += delta;
    preview.upperRight += delta;
}

uint32_t QVxWorkplaneMover::GetPromptCursor()
{
    return IDC_MOVE_WORK_PLANE;
}

JAxStringResource QVxWorkplaneMover::GetPromptText()
{
    return MSG_MOVE_WORK_PLANE;
}

// --- A corner --------------------------------------------------------------------------------------------------------

bool QVxWorkplaneStretcher::StartDrag(VOxGraphicsContext* context, const PkGeLine3d& ray)
{
    const ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
    m_isSymmetric = document && (document->GetDocumentType() == QOxDocument::AssemblyDocument ||
                                 JAxSharedUtil::IsKeyPressed(VK_MENU));
    return QVxWorkplaneManipulator::StartDrag(context, ray);
}

void QVxWorkplaneStretcher::Move(QVxWorkplaneManipViewObserver& preview, const PkGeVector3d& delta)
{
    const bool isLeft = m_corner == QVxWorkplaneNode::LowerLeftGrip || m_corner == QVxWorkplaneNode::UpperLeftGrip;
    const bool isLower = m_corner == QVxWorkplaneNode::LowerLeftGrip || m_corner == QVxWorkplaneNode::LowerRightGrip;
    (isLeft ? preview.lowerLeft : preview.upperRight).x += delta.x;
    (isLower ? preview.lowerLeft : preview.upperRight).y += delta.y;
    if (m_isSymmetric) {
        (isLeft ? preview.upperRight : preview.lowerLeft).x -= delta.x;
        (isLower ? preview.upperRight : preview.lowerLeft).y -= delta.y;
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
