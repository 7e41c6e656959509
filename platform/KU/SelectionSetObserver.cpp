/*
 * Puts off telling observers about bulk changes until the outermost batcher ends. Batchers count
 * their nesting in one shared Batch, where Register queues observers; an observer's destructor
 * takes it out of that queue and of the sets it observes.
 */
#include "KU/SelectionSetObserver.h"

#include "KU/SelectionSet.h"

namespace {
struct Batch
{
    int depth = 0;
    std::vector<ZOxSelectionSetObserver*> observers; // to be told at its end
};

Batch& GetBatch()
{
    static Batch batch;
    return batch;
}
} // namespace

ZOxSelectionSetObserver::~ZOxSelectionSetObserver()
{
    for (ZOxSelectionSet* set : m_sets)
        std::erase(set->m_observers, this);
    // Otherwise the end of the batch would call a destroyed observer.
    std::erase(GetBatch().observers, this);
}

void ZOxSelectionSetObserver::OnLost(SmartPtr<ZOxSelectionSet> selections)
{
    OnRemove(selections);
}

ZOxSelectionBatcher::ZOxSelectionBatcher()
{
    ++GetBatch().depth;
}

ZOxSelectionBatcher::~ZOxSelectionBatcher()
{
    Batch& batch = GetBatch();
    if (--batch.depth)
        return;
    // One after the other, because an observer may end others.
    while (!batch.observers.empty()) {
        // Taken out before the call, so that it may delete itself or register again in OnEndBatch.
        ZOxSelectionSetObserver* observer = batch.observers.front();
        batch.observers.erase(batch.observers.begin());
        observer->OnEndBatch();
    }
}

bool ZOxSelectionBatcher::Batching()
{
    return GetBatch().depth > 0;
}

void ZOxSelectionBatcher::Register(ZOxSelectionSetObserver* observer)
{
    std::vector<ZOxSelectionSetObserver*>& observers = GetBatch().observers;
    if (std::find(observers.begin(), observers.end(), observer) == observers.end())
        observers.push_back(observer);
}
