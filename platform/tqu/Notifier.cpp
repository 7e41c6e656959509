/*
 * Delivers events to the observers that signed up for a subject, which is known by its address
 * alone. Each link is kept twice, as an entry in the subject's list and as a place with that
 * entry's index at the observer, so both sides must change together. While a notification runs,
 * entries are blanked but not removed, which keeps the indexes valid.
 */
#include "tqu/Notifier.h"

#include <algorithm>
#include <unordered_map>
#include <utility>

namespace {

struct Entry
{
    TQuObjectObserver* observer; // null once it was taken off
    uint64_t events;
};

struct Observers
{
    std::vector<Entry> entries;
    size_t erased = 0;
    // A count and not a flag, since an observer may set off another notification of the same
    // subject.
    int notifying = 0;
};

// Shared, because observers may end their subject while they are told about it.
using Registry = std::unordered_map<const void*, std::shared_ptr<Observers>>;

Registry& Subjects()
{
    static Registry& registry = *new Registry; // outlives static observers
    return registry;
}

std::shared_ptr<Observers> ObserversOf(const TQuSubject& subject)
{
    const Registry& registry = Subjects();
    const auto found = registry.find(subject.Address());
    return found == registry.end() ? nullptr : found->second;
}

bool IsDeaf(const TQuObjectObserver& observer)
{
    const auto* const object = dynamic_cast<const TQuIDed*>(&observer);
    return object && !TQuRefBase(object);
}

} // namespace

TQuObjectObserver::~TQuObjectObserver()
{
    // Each call also removes the place from m_places, which ends the loop.
    while (!m_places.empty())
        TQuNotifier::EraseObserverOf(m_places.back().subject, *this);
}

TQuObjectObserver::Place* TQuObjectObserver::FindPlace(const TQuSubject& subject)
{
    const auto found =
        std::find_if(m_places.begin(), m_places.end(), [&](const Place& place) { return place.subject == subject; });
    return found == m_places.end() ? nullptr : &*found;
}

TQuOneObjectObserver::TQuOneObjectObserver(TQuSubject subject, uint64_t events)
{
    TQuNotifier::NotifyOnEventTo(subject, *this, events);
}

bool TQuNotifier::NotifyOf(TQuEvent& event, uint64_t phase)
{
    event.m_isPre = phase & kBeforeChange;
    const std::shared_ptr<Observers> observers = ObserversOf(event.m_subject);
    if (!observers)
        return !event.m_cancelled;

    // Leaves the one bit of this phase: code 3 has bits 6 and 7, and kBeforeChange keeps bit 6.
    const uint64_t bit = TQuEventMask(event.m_code) & phase;
    const size_t count = observers->entries.size(); // who comes now hears the next event
    ++observers->notifying;
    for (size_t i = 0; i < count; ++i) {
        // A copy, because OnEvent may sign up further observers, and the growing vector would move
        // its entries.
        const Entry entry = observers->entries[i];
        if (entry.observer && entry.events & bit && !IsDeaf(*entry.observer) && entry.observer->OnEvent(event))
            break;
    }
    --observers->notifying;
    return !event.m_cancelled;
}

void TQuNotifier::NotifyOnEventTo(TQuSubject subject, TQuObjectObserver& observer, uint64_t events)
{
    if (!subject.Address())
        return;
    std::shared_ptr<Observers>& observers = Subjects()[subject.Address()];
    if (!observers)
        observers = std::make_shared<Observers>();
    // An observer has one entry for each subject: signing up again only adds events and keeps its
    // turn in the order.
    if (const TQuObjectObserver::Place* place = observer.FindPlace(subject)) {
        observers->entries[place->index].events |= events;
        return;
    }
    observer.m_places.push_back({subject, observers->entries.size()});
    observers->entries.push_back({&observer, events});
}

void TQuNotifier::EraseObserverOf(TQuSubject subject, TQuObjectObserver& observer)
{
    const TQuObjectObserver::Place* place = observer.FindPlace(subject);
    if (!place)
        return;
    const std::shared_ptr<Observers> observers = ObserversOf(subject);
    std::vector<Entry>& entries = observers->entries;
    entries[place->index].observer = nullptr;
    observer.m_places.erase(observer.m_places.begin() + (place - observer.m_places.data()));
    // The local pointer keeps the list alive for the lines below, even when the registry drops it
    // here.
    if (++observers->erased == entries.size() && !observers->notifying)
        Subjects().erase(subject.Address());
    // Of ten entries, the fifth removal is the first that goes on to compact the list.
    if (observers->notifying || observers->erased * 2 < entries.size())
        return;

    // Close the gaps only now and then, so that taking off one of many stays cheap.
    std::erase_if(entries, [](const Entry& entry) { return !entry.observer; });
    observers->erased = 0;
    // The entries have moved up, so their observers must learn the new indexes.
    for (size_t i = 0; i < entries.size(); ++i)
        entries[i].observer->FindPlace(subject)->index = i;
}

void TQuNotifier::EraseSubject(TQuSubject subject)
{
    const std::shared_ptr<Observers> observers = ObserversOf(subject);
    if (!observers)
        return;
    // The list leaves the registry first, so an observer that signs up again from its Erased
    // starts a new one. A notification still running on the old list finds its entries blank.
    Subjects().erase(subject.Address());
    for (Entry& entry : observers->entries)
        if (TQuObjectObserver* observer = std::exchange(entry.observer, nullptr)) {
            observer->m_places.erase(observer->m_places.begin() +
                                     (observer->FindPlace(subject) - observer->m_places.data()));
            observer->Erased(subject);
        }
}
