// What came of interfaces by which components were put together. The browser has other constraints only while they are
// to be repaired, and the scene never shows them.
#include "QvSrv/Selection/Assembly/CompInterfaceSelection.h"
#include "QvVoObjects/ObjectKind.h"
#include "QvVoObjects/PathUtil.h"
#include "ky/Assembly/Assembly.h"

namespace {
std::vector<TQuRef<KYxNode>> ListConstraints(const KYxComponent& component)
{
    std::vector<TQuRef<KYxNode>> listed;
    if (const auto* assembly = dynamic_cast<const KYxAssembly*>(&component))
        for (const TQuRef<KYxAssyConstraint>& each : assembly->GetConstraints())
            if (each->IsInterfaceResult() || each->HasLostGeometry())
                listed.push_back(each);
    return listed;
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
