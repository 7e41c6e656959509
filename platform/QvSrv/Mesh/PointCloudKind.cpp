// Point clouds that were brought into a part.
#include "QvSrv/Mesh/PointCloudSelection.h"
#include "QvVoObjects/Mesh/PointCloudNode.h"
#include "QvVoObjects/ObjectKind.h"
#include "QvVoObjects/PathUtil.h"

namespace {
TQuRef<VOxSceneNode> NewPointCloudNode(TQuSegment& segment, const TQuRef<KYxNode>& object)
{
    return QVxPointCloudBaseNode::Create(segment, TQuRefCast<KYxPointCloudHolder>(object));
}

SmartPtr<ZOxSelection> SelectPointCloud(const TQuRef<KYxNode>& object, VOxScenePath path)
{
    // The selection needs a path that ends with the node of the cloud. The path is this function's
    // own copy.
    const auto shown = QVxPathUtil::PushNodeOf<QVxPointCloudBaseNode>(object, path);
    // With NodePoint the selection counts as the whole cloud, see IsWholeStep.
    return shown ? MakeCounted<QVxPointCloudSelection>(shown->GetHolder(), path, QVxPointCloudBaseNode::NodePoint,
                                                       shown->GetNodePoint())
                 : nullptr;
}

// Built when the module loads. It ties the holder's class to the two functions above.
const QVxKindOf<KYxPointCloudHolder> s_clouds({.newSceneNode = &NewPointCloudNode, .select = &SelectPointCloud});
} // namespace
