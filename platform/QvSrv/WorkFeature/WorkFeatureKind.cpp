// Work planes, axes and points, also those of the origin and of coordinate systems. They are as large as the component.
#include "QvQeObjects/NodeEntry.h"
#include "QvQeObjects/Resources.h"
#include "QvVoObjects/ObjectKind.h"
#include "QvVoObjects/WorkFeature/WorkFeatureNode.h"

namespace {
bool IsNotSketched(const KYxNode& object) // what is drawn in a space sketch belongs to that
{
    return !static_cast<const KYxGeometry3&>(object).IsSketched();
}

TQuRef<VOxSceneNode> NewWorkFeatureNode(TQuSegment& segment, const TQuRef<KYxNode>& object)
{
    return QVxWorkFeatureNode::Create(segment, KYxComponent::Of(*object), TQuRefCast<KYxGeometry3>(object));
}

uint32_t GetSwitchOfWorkFeature(const KYxNode& object)
{
    const auto& feature = static_cast<const KYxGeometry3&>(object);
    const bool isOrigin = feature.IsOfOrigin(), isOfSystem = feature.HasState(KYxGeometry3::OfOrigin);
    if (dynamic_cast<const KYxPlane*>(&feature))
        return isOrigin ? KYX_ORIGIN_PLANES : isOfSystem ? KYX_UCS_PLANES : KYX_USER_PLANES;
    if (dynamic_cast<const KYxLine3*>(&feature))
        return isOrigin ? KYX_ORIGIN_AXES : isOfSystem ? KYX_UCS_AXES : KYX_USER_AXES;
    return isOrigin ? KYX_ORIGIN_POINT : isOfSystem ? KYX_UCS_POINTS : KYX_USER_POINTS;
}

const QVxKindOf<KYxGeometry3> s_workFeatures({
    .isThere = &IsNotSketched,
    .newSceneNode = &NewWorkFeatureNode,
    .updateSceneNode = &QVxUpdateSceneNode<QVxWorkFeatureNode>,
    .getSwitches = &GetSwitchOfWorkFeature,
    .followsModel = true,
    .newEntry = &QVxNewEntry<QVxCGEntry>,
    .filter = MSG_QV_FILTER_WORK_FEATURES,
});
} // namespace
