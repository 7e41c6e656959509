#include "Scene/Work/WorkaxisManipulator.h"

#include "QvSrv/WorkFeature/WorkFeatureResizeReq.h"
#include "QvVoObjects/WorkFeatureNode.h"
#include "Scene/Work/Resources.h"
#include "VOData/PrimAttr.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"

bool QVxWorkaxisStretcher::StartDrag(VOxGraphicsContext*, const PkGeLine3d&)
{
    const SmartPtr<VOxSelection> selection = GetSelection();
    const auto node = TQuRefCast<QVxWorkaxisNode>(selection->GetPath().Top());
    if (!node)
        return false;
    node->GetDisplayBoundary(m_ends[Start], m_ends[End]);
    const PkGeMatrix3d toScene = selection->NetXform();
    m_toAxis = toScene.inverse();

    m_preview = std::make_unique<QVxDragPreview>(toScene);
    VOxDisplayList& list = *m_preview->GetDisplayList();
    QVxWorkaxisNode::BuildDisplayList(list, m_ends[Start], m_ends[End], nullptr, true);
    JOxLineStyle style;
    style.width = 3;
    list.FindItem(QVxWorkaxisNode::Line)->PushAttribute(MakeCounted<VOxLineStylePrimAttr>(style, 1));
    return true;
}

// Both rays meet the same plane through the axis. One that meets none leaves the end where it is.
bool QVxWorkaxisStretcher::Drag(VOxGraphicsContext*, const PkGeLine3d& from, const PkGeLine3d& to)
{
    if (!m_preview)
        return false;
    PkGeLine3d before = from, now = to;
    before.transformBy(m_toAxis);
    now.transformBy(m_toAxis);
    const PkGePlane zxPlane(PkGePoint3d::kOrigin, PkGeVector3d::kZAxis, PkGeVector3d::kXAxis);
    for (const PkGePlane& plane : {PkGePlane::kXYPlane, zxPlane})
        if (PkGePoint3d start, end; before.intersectWith(plane, start)) {
            if (now.intersectWith(plane, end))
                m_ends[m_end].x += end.x - start.x;
            break;
        }
    QVxWorkaxisNode::UpdateDisplayList(*m_preview->GetDisplayList(), m_ends[Start], m_ends[End]);
    m_preview->Redraw();
    return true;
}

bool QVxWorkaxisStretcher::EndDrag(VOxGraphicsContext* context)
{
    const auto node = TQuRefCast<QVxWorkaxisNode>(GetSelection()->GetPath().Top());
    ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
    if (m_preview && node && document) {
        const auto request = MakeCounted<JYxWorkAxisResizeReq>(node->GetWorkaxis(), node->Matrix() * m_ends[Start],
                                                               node->Matrix() * m_ends[End]);
        document->ProcessChangeRequest(*request);
    }
    return CancelDrag(context);
}

bool QVxWorkaxisStretcher::CancelDrag(VOxGraphicsContext*)
{
    m_preview.reset();
    return true;
}

uint32_t QVxWorkaxisStretcher::GetPromptCursor()
{
    return IDC_STRETCH;
}

JAxStringResource QVxWorkaxisStretcher::GetPromptText()
{
    return MSG_STRETCH;
}
