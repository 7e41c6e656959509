// Drawings that lie under the model.
#include "QvVoObjects/ObjectKind.h"
#include "QvVoObjects/PelmEntityNode.h"

namespace {
TQuRef<VOxSceneNode> NewUnderlayNode(TQuSegment& segment, const TQuRef<KYxNode>& object)
{
    // The cast relies on the registration below, which ties this function to
    // KYxKdrUnderlayGenerator, so the object has to be one of those.
    return TQuNew<QVxPelmEntityNode>(segment, QVxPelmEntityNode::Underlay, TQuRefCast<KYxKdrUnderlayGenerator>(object));
}

const QVxKindOf<KYxKdrUnderlayGenerator> s_underlays({
    .newSceneNode = &NewUnderlayNode,
    .updateSceneNode = &QVxUpdateSceneNode<QVxPelmEntityNode>,
});
} // namespace
