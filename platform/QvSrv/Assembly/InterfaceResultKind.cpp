// What came of interfaces by which components were put together. Other constraints aren't shown.
#include "QvSrv/Selection/CompInterfaceSelection.h"
#include "QvVoObjects/ObjectKind.h"
#include "QvVoObjects/PathUtil.h"
#include "ky/Assembly/Assembly.h"

namespace {
bool IsShownConstraint(const KYxNode& object)
{
    return static_cast<const KYxAssyConstraint&>(object).IsInterfaceResult();
}

std::vector<TQuRef<KYxNode>> ListInterfaceResults(const KYxComponent& component)
{
    std::vector<TQuRef<KYxNode>> results;
    if (const auto* assembly = dynamic_cast<const KYxAssembly*>(&component))
        for (const TQuRef<KYxAssyConstraint>& each : assembly->GetConstraints())
            if (each->IsInterfaceResult())
                results.push_back(each);
    return results;
}

SmartPtr<ZOxSelection> SelectInterfaceResult(const TQuRef<KYxNode>& object, VOxScenePath path)
{
    return QVxPathUtil::PushNodeOf<QVxInterfaceResultNode>(object, path)
               ? QVxInterfaceResultSelectUtil::CreateSelection(TQuRefCast<KYxAssyConstraint>(object), path, {})
               : nullptr;
}

const QVxKindOf<KYxAssyConstraint> s_interfaceResults({
    .isThere = &IsShownConstraint,
    .newSceneNode = &QVxNewSceneNode<QVxInterfaceResultNode, KYxAssyConstraint>,
    .updateSceneNode = &QVxUpdateSceneNode<QVxInterfaceResultNode>,
    .followsModel = true,
    .list = &ListInterfaceResults,
    .rank = 1,
    .select = &SelectInterfaceResult,
});
} // namespace
