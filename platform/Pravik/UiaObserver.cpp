/*
 * Keeps a list of the living observers, which they join when constructed and leave when destroyed,
 * and calls them in that order.
 */
#include "Pravik/UiaObserver.h"

#include <algorithm>
#include <vector>

static std::vector<JEVxUiaObserver*>& Observers()
{
    static std::vector<JEVxUiaObserver*> observers;
    return observers;
}

JEVxUiaObserver::JEVxUiaObserver()
{
    Observers().push_back(this);
}

JEVxUiaObserver::~JEVxUiaObserver()
{
    std::erase(Observers(), this);
}

void JEVxUiaObserver::Notify(bool started)
{
    const std::vector<JEVxUiaObserver*> observers = Observers(); // they may leave meanwhile
    // An observer destroyed by an earlier call is missing from the live list, so its stale pointer
    // is skipped.
    for (JEVxUiaObserver* observer : observers)
        if (std::ranges::find(Observers(), observer) != Observers().end())
            started ? observer->OnReplayingStarted() : observer->OnReplayingStopped();
}
