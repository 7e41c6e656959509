#include "QvSrv/WorkFeature/OriginUtil.h"

#include "QvVoObjects/ComponentNode.h"
#include "QvVoObjects/SceneNodeUtil.h"
#include "VOData/DataUtil.h"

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
    for (const TQuRef<KYxGeometry3>& feature : node->GetComponent()->GetOriginFeatures())
        if (const auto shown = VOxDataUtil::GetSceneTagMap().GetScene<QVxWorkFeatureNode>(feature))
            found.emplace_back(shown);
    return found;
}

void QVxOriginUtil::MakeOriginGeometriesVisible(bool visible, const std::vector<QVxOriginGeometryData>& geometries,
                                                const QVxPickedOriginGeometries& picked, const VOxScenePath& path)
{
    for (const QVxOriginGeometryData& each : geometries) {
        const TQuRef<QVxWorkFeatureNode>& node = each.GetFullGfxSceneNode();
        if (!node || each.IsExcluded())
            continue;
        if (visible) {
            VOxScenePath whole = path;
            whole.Push(node);
            QVxSceneNodeUtil::MakeNodeOccurenceVisible(*node, whole);
        } else {
            QVxSceneNodeUtil::RemoveOccurenceVisibilityAttribute(*node);
        }
        node->ShowFitted(visible || picked.contains(node->GetFeature()));
        node->Invalidate(false, VOxSceneNode::Attributes | VOxSceneNode::Bounds);
    }
}
