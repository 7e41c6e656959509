/*
 * Draws a spline handle as a single line, read afresh from the handle on each update; without a
 * handle the list stays empty.
 */
#include "QvVoObjects/Sketch3d/SplineHandleNode.h"

#include "VOData/DisplayListItems.h"

TQU_TRANSIENT_META_IMPL(SplineHandleNode, VOxDisplayListNode)

void SplineHandleNode::SetHandle(const TQuRef<KYxHandle3>& handle, bool isStartTip)
{
    m_handle = handle;
    m_isStartTip = isStartTip;
    Update();
}

void SplineHandleNode::Update()
{
    ClearDisplayList();
    if (!m_handle)
        return;
    const PkGeLineSeg3d line = m_handle->GetLine();
    GetDisplayList()->Add(TQuRef<VOxDisplayListItem>(new VOxDisplayListLine(line.startPoint(), line.endPoint())));
}
