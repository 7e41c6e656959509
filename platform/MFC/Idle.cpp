#include "MFC/Idle.h"

#include <algorithm>
#include <vector>

namespace {
std::vector<JAxIdle*>& All()
{
    static std::vector<JAxIdle*>& all = *new std::vector<JAxIdle*>; // outlives static objects that wait for turns
    return all;
}
} // namespace

JAxIdle::JAxIdle()
{
    All().push_back(this);
}

JAxIdle::~JAxIdle()
{
    std::erase(All(), this);
}

bool JAxIdle::GiveTurn(int count)
{
    bool wantsMore = false;
    for (JAxIdle* each : std::vector(All()))
        if (std::find(All().begin(), All().end(), each) != All().end()) // not ended by one before it
            wantsMore = each->OnIdle(count) || wantsMore;
    return wantsMore;
}
