// The constraints between components. The scene shows those that came of interfaces.
#include "QvSrv/Selection/Assembly/CompInterfaceSelection.h"
#include "QvVoObjects/ObjectKind.h"
#include "QvVoObjects/PathUtil.h"
#include "ky/Assembly/Assembly.h"

namespace {
std::vector<TQuRef<KYxNode>> ListConstraints(const KYxComponent& component)
{
    const auto* assembly = dynamic_cast<const KYxAssembly*>(&component);
    const auto constraints = assembly ? assembly->GetConstraints() : std::vector<TQuRef<KYxAssyConstraint>>();
    return {constraints.begin(), constraints.end()};
}

SmartPtr<ZOxSelection> SelectConstraint(const TQuRef<KYxNode>& object, VOxScenePath path)
{
    return QVxPathUtil::PushNodeOf<QVxInterfaceResultNode>(object, path)
               ? QVxInterfaceResultSelectUtil::CreateSelection(TQuRefCast<KYxAssyConstraint>(object), path, {})
               : nullptr;
}

const QVxKindOf<KYxAssyConstraint> s_constraints({
    .newSceneNode = &QVxNewSceneNode<QVxInterfaceResultNode, KYxAssyConstraint>,
    .updateSceneNode = &QVxUpdateSceneNode<QVxInterfaceResultNode>,
    .followsModel = true,
    .list = &ListConstraints,
    .rank = 1,
    .select = &SelectConstraint,
});
} // namespace
