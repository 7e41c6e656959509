/*
 * Collects the scene nodes of a component's origin features, and then shows or hides them in one
 * occurrence of that component. Each entry records whether its node was visible when the list was
 * made, so the list has to be made before anything is shown, and the same list has to serve for
 * hiding. Otherwise nodes that were shown only for a while would count as visible before and stay.
 */
#include "QvSrv/WorkFeature/OriginUtil.h"

#include "QvVoObjects/ComponentNode.h"
#include "QvVoObjects/SceneNodeUtil.h"
#include "VOData/DataUtil.h"
#include "ky/WorkFeature/FittedAxis.h"

QVxOriginGeometryData::QVxOriginGeometryData(const TQuRef<QVxWorkFeatureNode>& node)
    : m_node(node), m_isExcluded(node && node->IsVisible())
{
}

std::vector<QVxOriginGeometryData> QVxOriginUtil::GetOriginGeometries(const VOxScenePath& path)
{
    std::vector<QVxOriginGeometryData> found;
    const auto node = TQuRefCast<QVxComponentNode>(path.Top());
    if (!node || !node->GetComponent())
        return found;
    // Features that have no node in the scene are left out, so the list can be shorter than that
    // of the component.
    for (const TQuRef<KYxGeometry3>& feature : node->GetComponent()->GetOriginFeatures())
        if (const auto shown = VOxDataUtil::GetSceneTagMap().GetScene<QVxWorkFeatureNode>(feature))
            found.emplace_back(shown);
    return found;
}

void QVxOriginUtil::ShowFitted(QVxWorkFeatureNode& node, bool isFitted)
{
    const TQuRef<KYxGeometry3> feature = node.GetFeature();
    if (!feature || feature->IsAutoResizable())
        return;
    // Updating the node brings back the display that the model asks for.
    if (!isFitted)
        return node.Update();
    VOxDisplayList& list = *node.GetDisplayList();
    if (const auto plane = TQuRefCast<KYxPlane>(feature)) {
        constexpr double kMargin = 0.1;
        PkGePoint3d lowerLeft, upperRight;
        KYxPlane::Fit(node.GetComponent()->GetBoundingBox(), plane->GetPlane(), kMargin, lowerLeft, upperRight);
        list.RemoveAll();
        QVxWorkplaneNode::BuildDisplayList(lowerLeft, upperRight, list, true, {}, node.GetComponent(), plane);
    } else if (const auto axis = TQuRefCast<KYxLine3>(feature)) {
        // The display list is in the coordinates of the node, so both ends of the fitted segment
        // are taken there by the inverse of its matrix.
        const PkGeMatrix3d toNode = node.Matrix().inverse();
        const PkGeLineSeg3d segment = kyx::GetFittedSegment(*axis);
        QVxWorkaxisNode::UpdateDisplayList(list, toNode * segment.startPoint(), toNode * segment.endPoint());
    }
}

void QVxOriginUtil::MakeOriginGeometriesVisible(bool visible, const std::vector<QVxOriginGeometryData>& geometries,
                                                const QVxPickedOriginGeometries& picked, const VOxScenePath& path)
{
    for (const QVxOriginGeometryData& each : geometries) {
        const TQuRef<QVxWorkFeatureNode>& node = each.GetFullGfxSceneNode();
        if (!node || each.IsExcluded())
            continue;
        if (visible) {
            // A copy for each node, because the path has to end with the node whose occurrence is
            // shown.
            VOxScenePath whole = path;
            whole.Push(node);
            QVxSceneNodeUtil::MakeNodeOccurenceVisible(*node, whole);
        } else {
            QVxSceneNodeUtil::RemoveOccurenceVisibilityAttribute(*node);
        }
        ShowFitted(*node, visible || picked.contains(node->GetFeature()));
        // Visibility and size may both have changed, hence both flags.
        node->Invalidate(false, VOxSceneNode::Attributes | VOxSceneNode::Bounds);
    }
}
