// A lightweight assembly doesn't know the geometry that its constraints hold. Who changes one, or a part that it holds,
// hears when it counts.
#include "QvSrv/Assembly/Resources.h"
#include "ZOSrv/App.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/StepFollower.h"
#include "ZOSrv/TranscriptMgr.h"
#include "ZOSrv/Util.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Part/Part.h"

#include <algorithm>
#include <functional>
#include <set>

namespace {
// A null instance shows nothing. An assembly is searched through all its levels, so a constraint
// on a subassembly also counts as holding each part inside it.
bool ShowsPart(const TQuRef<KYxComponentInstance>& instance, const std::wstring& file)
{
    const auto assembly = instance ? TQuRefCast<KYxAssembly>(instance->GetComponent()) : nullptr;
    return instance && (instance->GetFile() == file ||
                        (assembly && std::ranges::any_of(assembly->GetInstances(),
                                                         [&](const auto& each) { return ShowsPart(each, file); })));
}

// Open lightweight assemblies in which a constraint holds the part.
std::vector<const ZOxSceneDoc*> FindHoldersOf(const ZOxSceneDoc& part)
{
    // Instances are compared with the part by file, so its name is brought to the whole path
    // first.
    const std::wstring file = ZOxDocManager::GetWholePath(part.GetPathName());
    std::vector<const ZOxSceneDoc*> holders;
    for (const ZOxSceneDoc* document : ZOxApp::Get()->GetAllDocuments()) {
        const auto assembly =
            document->IsLWResolvedState() ? TQuRefCast<KYxAssembly>(KYxComponent::Of(document->GetTQuDb())) : nullptr;
        if (assembly && std::ranges::any_of(assembly->GetConstraints(), [&](const auto& each) {
                // Either side of a waiting constraint may be the part, or an assembly that
                // contains it.
                return each->IsWaiting() && (ShowsPart(each->GetHolder(), file) || ShowsPart(each->GetMoved(), file));
            }))
            holders.push_back(document);
    }
    const auto isSeen = [](const ZOxSceneDoc* each) { return each->GetFirstViewPosition() != nullptr; };
    // If at least one holder has a view, those without one are dropped. If none has, all stay, so
    // that the message isn't lost: of A with a view and B without, only A is named, but B alone is
    // kept.
    if (std::ranges::any_of(holders, isSeen)) // the others stand in these
        std::erase_if(holders, std::not_fn(isSeen));
    return holders;
}

// Each assembly tells it once: a full one that becomes lightweight again is another document.
ZOxStepFollower::Follow FollowHeldPart(const ZOxSceneDoc& document)
{
    // Serial numbers of the documents already named, kept as long as the process runs. They are
    // entered only when the message is posted, so a step that leaves the bodies alone doesn't use
    // up the one message.
    static std::set<uint64_t> told;
    const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(document.GetTQuDb()));
    // Without a path there is nothing to compare the instances with. A replay doesn't bring the
    // message.
    if (!part || document.GetPathName().empty() || KAxUtil::GetTranscriptMgr()->IsReplaying())
        return {};
    std::vector<const ZOxSceneDoc*> holders = FindHoldersOf(document);
    std::erase_if(holders, [](const ZOxSceneDoc* each) { return told.contains(each->GetSerial()); });
    if (holders.empty())
        return {};
    // The bodies are remembered now, and the returned function compares them with those it finds
    // when it runs. Returning nothing above means that there is nothing to compare for this step.
    return [part, holders, before = part->GetSolidModelerBodies()](ZOxSceneDoc&, const TQuTxn&) {
        if (part->GetSolidModelerBodies() == before)
            return JAxResult();
        for (const ZOxSceneDoc* each : holders) {
            told.insert(each->GetSerial());
            JAxResult(MSG_QV_ASSEMBLY_IS_LIGHTWEIGHT, {each->GetTitle()}).PostResult();
        }
        return JAxResult();
    };
}

// Posts one message at most for a step, however many constraints it concerns. It returns an empty
// result in each case, so the message doesn't make the step fail.
JAxResult TellOfWaiting(const ZOxSceneDoc& document, const TQuTxn& step)
{
    const auto assembly =
        document.IsLWResolvedState() ? TQuRefCast<KYxAssembly>(KYxComponent::Of(document.GetTQuDb())) : nullptr;
    if (!assembly || !assembly->HasChangedConstraints() || KAxUtil::GetTranscriptMgr()->IsReplaying())
        return {};
    const std::vector<TQuRef<TQuIDed>> changed = step.GetObjects();
    const auto isChanged = [&](const TQuRef<KYxNode>& node) { return std::ranges::count(changed, node) > 0; };
    if (std::ranges::any_of(assembly->GetConstraints(), [&](const TQuRef<KYxAssyConstraint>& each) {
            // Being behind isn't enough: the step must have changed the constraint itself or
            // something it depends on. One that fell behind in an earlier step therefore doesn't
            // bring the message again with each unrelated step.
            return each->IsBehind() && (isChanged(each) || std::ranges::any_of(each->GetDependencies(), isChanged));
        }))
        JAxResult(MSG_QV_WAITS_FOR_FULL_ASSEMBLY).PostResult();
    return {};
}

const ZOxStepFollower s_waitingFollower(ZOxStepFollower::ComputesModel, ZOxStepFollower::WithoutPreviews,
                                        &TellOfWaiting);
// Unlike the follower above, this one must know the part as it was before the change. So it is
// given through Begin, and FollowHeldPart returns the function that makes the comparison.
const ZOxStepFollower s_heldPartFollower(ZOxStepFollower::ComputesModel, ZOxStepFollower::WithoutPreviews,
                                         ZOxStepFollower::Begin(&FollowHeldPart));
} // namespace
