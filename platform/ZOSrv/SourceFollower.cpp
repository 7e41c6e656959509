/*
 * Static objects put themselves into one list when they are constructed and leave it when
 * destroyed; FollowAll walks that list for a document and a rank.
 */
#include "ZOSrv/SourceFollower.h"

#include <algorithm>
#include <vector>

namespace {
std::vector<const ZOxSourceFollower*>& AllSourceFollowers()
{
    static std::vector<const ZOxSourceFollower*>& all =
        *new std::vector<const ZOxSourceFollower*>; // outlives static ones
    return all;
}
} // namespace

ZOxSourceFollower::ZOxSourceFollower(ERank rank, Follow follow) : m_rank(rank), m_follow(follow)
{
    AllSourceFollowers().push_back(this);
}

ZOxSourceFollower::~ZOxSourceFollower()
{
    std::erase(AllSourceFollowers(), this);
}

JAxResult ZOxSourceFollower::FollowAll(ERank rank, ZOxSceneDoc& document)
{
    JAxResult first;
    // Within a rank they run in the order of registration, which C++ leaves open between source
    // files, so none may count on another.
    for (const ZOxSourceFollower* each : AllSourceFollowers())
        if (each->m_rank == rank)
            if (JAxResult result = each->m_follow(document); result.IsError() && first.IsOk())
                first = std::move(result);
    return first;
}
