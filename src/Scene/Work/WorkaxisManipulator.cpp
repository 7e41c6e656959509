/*
 * Lets the user drag one end of a work axis. MakePreview takes both ends from the node,
 * MovePreview shifts the dragged one along x, the direction of the axis in the node's coordinates,
 * and MakeRequest turns the result into a resize request.
 */
#include "Scene/Work/WorkaxisManipulator.h"

#include "QvSrv/WorkFeature/WorkFeatureResizeReq.h"
#include "QvVoObjects/WorkFeature/WorkFeatureNode.h"
#include "Scene/Work/Resources.h"
#include "VOData/PrimAttr.h"

bool QVxWorkaxisStretcher::MakePreview(VOxDisplayList& preview, const VOxGraphicsContext*)
{
    const auto node = TQuRefCast<QVxWorkaxisNode>(GetSelection()->GetPath().Top());
    if (!node)
        return false;
    node->GetDisplayBoundary(m_ends[Start], m_ends[End]);
    QVxWorkaxisNode::BuildDisplayList(preview, m_ends[Start], m_ends[End], nullptr, true);
    JOxLineStyle style;
    style.width = 3;
    // A width of 3 sets the line of the preview apart.
    preview.FindItem(QVxWorkaxisNode::Line)->PushAttribute(MakeCounted<VOxLineStylePrimAttr>(style, 1));
    return true;
}

// Both rays meet the same plane through the axis. One that meets none leaves the end where it is.
void QVxWorkaxisStretcher::MovePreview(VOxDisplayList& preview, const PkGeLine3d& from, const PkGeLine3d& to)
{
    const PkGePlane zxPlane(PkGePoint3d::kOrigin, PkGeVector3d::kZAxis, PkGeVector3d::kXAxis);
    // The second plane serves when the ray runs parallel to the first.
    for (const PkGePlane& plane : {PkGePlane::kXYPlane, zxPlane})
        if (PkGePoint3d start, end; from.intersectWith(plane, start)) {
            // Only x counts, so the end can't leave the axis. From x = 2 to x = 5 it moves by 3,
            // added to what earlier calls gave.
            if (to.intersectWith(plane, end))
                m_ends[m_end].x += end.x - start.x;
            // Without this the second plane would move the end again.
            break;
        }
    QVxWorkaxisNode::UpdateDisplayList(preview, m_ends[Start], m_ends[End]);
}

SmartPtr<ZOxChangeRequest> QVxWorkaxisStretcher::MakeRequest() const
{
    const auto node = TQuRefCast<QVxWorkaxisNode>(GetSelection()->GetPath().Top());
    // An axis with a fixed extent gives no request, so its size stays.
    if (!node || !node->GetWorkaxis() || node->GetWorkaxis()->HasState(KYxGeometry3::FixedExtent))
        return nullptr;
    // The ends are in the node's coordinates, and its matrix takes them out of these for the
    // request.
    return MakeCounted<JYxWorkAxisResizeReq>(node->GetWorkaxis(), node->Matrix() * m_ends[Start],
                                             node->Matrix() * m_ends[End]);
}

uint32_t QVxWorkaxisStretcher::GetPromptCursor()
{
    return IDC_STRETCH;
}

JAxStringResource QVxWorkaxisStretcher::GetPromptText()
{
    return MSG_STRETCH;
}
