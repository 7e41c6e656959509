/*
 * Turns a drag on a picked plane into the offset of a new work plane. The value entry of the tool
 * holds the offset: StartDrag opens it and reads the start value, Drag writes to it, and
 * CancelDrag restores it. Between start and end m_dragger marks a running drag.
 */
#include "Command/WorkFeature/OffsetWorkplaneManipulator.h"

#include "Command/WorkFeature/CGTool.h"
#include "Command/WorkFeature/CGTriadFrame.h"
#include "JAxShared/Util.h"
#include "ZOSrv/SceneDoc.h"

bool QVxOffsetWorkplaneManipulator::StartDrag(VOxGraphicsContext*, const PkGeLine3d& ray)
{
    if (!m_tool || m_tool->IsSectionViewRotation() || !(m_dragWithoutCtrl || JAxSharedUtil::IsKeyPressed(VK_CONTROL)))
        return false;
    const SmartPtr<VOxSelection> selection = GetSelection();
    const std::optional<PkGeVector3d> normal = GetPlaneNormal(selection);
    if (!normal)
        return false;

    // The dialog is the fallback when the mini toolbar can't be built.
    if (!m_tool->GetValueEntry().BuildTriadAndMiniToolbar(true))
        m_tool->GetValueEntry().BuildDialog(selection, false);
    m_tool->GetValueEntry().SetReferencingSelection(selection);
    // Kept for CancelDrag, and 0 if the entry supplies no value.
    m_startOffset = 0;
    m_tool->GetValueEntry().GetValue(m_startOffset);
    m_tool->GetValueEntry().RememberValue();
    m_tool->GetValueEntry().AddPreviewNode(selection, *normal, m_startOffset);
    Start(ray, *normal, m_startOffset, m_tool->GetTargetDocument());
    return true;
}

bool QVxOffsetWorkplaneManipulator::Drag(VOxGraphicsContext*, const PkGeLine3d& from, const PkGeLine3d& to)
{
    if (!m_dragger)
        return false;
    // The entry is only written when SnapDrag reports true, but the event counts as handled either
    // way.
    if (m_dragger->SnapDrag(from, to))
        m_tool->GetValueEntry().SetDistanceInDialog(m_dragger->GetSignedOffset());
    return true;
}

bool QVxOffsetWorkplaneManipulator::EndDrag(VOxGraphicsContext*)
{
    if (!m_dragger)
        return false;
    m_dragger.reset();
    m_wasDragged = true;
    m_tool->GetValueEntry().OnDragEnd();
    return true;
}

bool QVxOffsetWorkplaneManipulator::CancelDrag(VOxGraphicsContext*)
{
    // A drag from 5 to 12 goes back to 5.
    if (m_dragger)
        m_tool->GetValueEntry().SetDistanceInDialog(m_startOffset);
    m_dragger.reset();
    return true;
}
