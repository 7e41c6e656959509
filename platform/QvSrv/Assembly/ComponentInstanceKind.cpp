// The components of an assembly, each in its place.
#include "QvQeObjects/NodeEntry.h"
#include "QvSrv/Selection/Assembly/OccurrenceSelection.h"
#include "QvVoObjects/Assembly/ComponentInstanceNode.h"
#include "QvVoObjects/ObjectKind.h"
#include "QvVoObjects/PathUtil.h"
#include "ky/Assembly/Assembly.h"

namespace {
// A part has no instances and gives an empty list. The result is built anew because a vector of
// instances does not convert to one of nodes.
std::vector<TQuRef<KYxNode>> ListInstances(const KYxComponent& component)
{
    const auto* assembly = dynamic_cast<const KYxAssembly*>(&component);
    const auto instances = assembly ? assembly->GetInstances() : std::vector<TQuRef<KYxComponentInstance>>();
    return {instances.begin(), instances.end()};
}

// The path comes by value, so the node is added to a copy and the caller's path stays as it was.
// An object that can't be added gives no selection.
SmartPtr<ZOxSelection> SelectInstance(const TQuRef<KYxNode>& object, VOxScenePath path)
{
    return QVxPathUtil::PushNodeOf<WOxComponentInstanceNode>(object, path)
               ? MakeCounted<WOxOccurrenceSelection>(path, PkGePoint3d())
               : nullptr;
}

// Ties instances to their scene node, browser entry and selection.
const QVxKindOf<KYxComponentInstance> s_instances({
    .newSceneNode = &QVxNewSceneNode<WOxComponentInstanceNode, KYxComponentInstance>,
    .updateSceneNode = &QVxUpdateSceneNode<WOxComponentInstanceNode>,
    .list = &ListInstances,
    .newEntry = &QVxNewEntry<WOxCompInstanceEntry>,
    .select = &SelectInstance,
});
} // namespace
