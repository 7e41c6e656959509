/*
 * Keeps the loops found for each sketch and searches only when a sketch isn't in the list yet.
 * Closed and open loops have separate lists, which are emptied together, also after each commit,
 * abort, undo or redo.
 */
#include "ky/Sketch/LoopCache.h"

#include <algorithm>

JAxResult KYxLoopCache::Get(Known& known, Find find, const TQuRef<KYxPlanarSketch>& sketch, Loops& loops)
{
    auto found = std::ranges::find(known, sketch, &Known::value_type::first);
    if (found == known.end()) {
        Loops made;
        // The search fills a list of its own, so a failure leaves no entry behind and the next
        // call tries again.
        if (const JAxResult error = find(sketch, made); error.IsError())
            return error;
        found = known.emplace(known.end(), sketch, std::move(made));
    }
    loops.insert(loops.end(), found->second.begin(), found->second.end());
    return JAxResult::Ok();
}

JAxResult KYxLoopCache::GetClosed(const TQuRef<KYxPlanarSketch>& sketch, Loops& loops)
{
    return Get(m_closed, &KYxProfileUtil::GetLoopsInSketch, sketch, loops);
}

JAxResult KYxLoopCache::GetOpen(const TQuRef<KYxPlanarSketch>& sketch, Loops& loops)
{
    return Get(m_open, &KYxProfileUtil::GetOpenLoopsInSketch, sketch, loops);
}

void KYxLoopCache::Clear()
{
    m_closed.clear();
    m_open.clear();
}
