// A lightweight assembly doesn't know the geometry that its constraints hold. Who changes one hears when it counts.
#include "QvSrv/Assembly/Resources.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/StepFollower.h"
#include "ZOSrv/TranscriptMgr.h"
#include "ZOSrv/Util.h"
#include "ky/Assembly/Assembly.h"

#include <algorithm>

namespace {
JAxResult TellOfWaiting(const ZOxSceneDoc& document, const TQuTxn& step)
{
    const auto assembly =
        document.IsLWResolvedState() ? TQuRefCast<KYxAssembly>(KYxComponent::Of(document.GetTQuDb())) : nullptr;
    if (!assembly || !assembly->HasChangedConstraints() || KAxUtil::GetTranscriptMgr()->IsReplaying())
        return {};
    const std::vector<TQuRef<TQuIDed>> changed = step.GetObjects();
    const auto isChanged = [&](const TQuRef<KYxNode>& node) { return std::ranges::count(changed, node) > 0; };
    if (std::ranges::any_of(assembly->GetConstraints(), [&](const TQuRef<KYxAssyConstraint>& each) {
            return each->IsBehind() && (isChanged(each) || std::ranges::any_of(each->GetDependencies(), isChanged));
        }))
        JAxResult(MSG_QV_WAITS_FOR_FULL_ASSEMBLY).PostResult();
    return {};
}

const ZOxStepFollower waitingFollower(ZOxStepFollower::ComputesModel, ZOxStepFollower::WithoutPreviews, &TellOfWaiting);
} // namespace
