/*
 * Registered followers stand in one list sorted by rank. A Step, made before the request, lets
 * them look at the document and collects the functions they return; its Finish then calls these in
 * the same order, with the current transaction.
 */
#include "ZOSrv/StepFollower.h"

#include <algorithm>

namespace {
std::vector<const ZOxStepFollower*>& AllStepFollowers() // by rank
{
    static std::vector<const ZOxStepFollower*>& all = *new std::vector<const ZOxStepFollower*>; // outlives static ones
    return all;
}
} // namespace

ZOxStepFollower::ZOxStepFollower(ERank rank, EPreviews previews, Begin begin)
    : m_rank(rank), m_previews(previews), m_begin(std::move(begin))
{
    std::vector<const ZOxStepFollower*>& all = AllStepFollowers();
    // upper_bound puts a newcomer behind those of its own rank: a new 1 in 0, 1, 2 gives 0, 1, 1,
    // 2.
    all.insert(std::ranges::upper_bound(all, rank, {}, [](const ZOxStepFollower* each) { return each->m_rank; }), this);
}

ZOxStepFollower::ZOxStepFollower(ERank rank, EPreviews previews, Follow follow)
    : ZOxStepFollower(rank, previews, Begin([follow = std::move(follow)](const ZOxSceneDoc&) { return follow; }))
{
}

ZOxStepFollower::~ZOxStepFollower()
{
    std::erase(AllStepFollowers(), this);
}

ZOxStepFollower::Step::Step(ZOxSceneDoc& document) : m_document(document)
{
    const bool isPreview = TQuTxnMgr::IsMakingPreview();
    for (const ZOxStepFollower* each : AllStepFollowers())
        if (!isPreview || each->m_previews == InPreviews)
            if (Follow follow = each->m_begin(document))
                m_followers.push_back(std::move(follow));
}

JAxResult ZOxStepFollower::Step::Finish() const
{
    // The first error ends the loop, so later ranks don't compute from a step that is refused.
    for (const Follow& follow : m_followers)
        if (JAxResult result = follow(m_document, *TQuTxnMgr::GetCurrentTxn()); result.IsError())
            return result;
    return {};
}
