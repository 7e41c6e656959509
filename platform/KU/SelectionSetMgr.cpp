/*
 * Gathers a document's selection sets and passes their changes on to one callback. The same
 * observer is attached to the four fixed sets and to each registered one. Registrations stand in a
 * list that may hold a name or a set more than once. Remove and RemoveAll take entries out of it
 * first, then Forget stops observing a set that is found nowhere else.
 */
#include "KU/SelectionSetMgr.h"

// Calling an empty std::function would throw, so a lambda that does nothing takes its place.
ZOxSelectionSetMgr::ZOxSelectionSetMgr(std::function<void()> onChange)
    : m_observer(onChange ? std::move(onChange) : [] {}), m_preSelection(MakeCounted<ZOxSelectionSet>()),
      m_preview(MakeCounted<ZOxSelectionSet>()), m_modifier(MakeCounted<ZOxSelectionSet>()),
      m_draw(MakeCounted<ZOxSelectionSet>())
{
    m_preview->SetColor({0.95f, 0.4f, 0.1f, 1});
    m_modifier->SetColor({0.95f, 0.4f, 0.1f, 1});
    for (const SmartPtr<ZOxSelectionSet>& set : GetSelectionSets())
        set->AddObserver(&m_observer);
}

std::vector<ZOxSelectionSetMgr::Named>::iterator ZOxSelectionSetMgr::Find(const std::wstring& name,
                                                                          const SmartPtr<ZOxSelectionSet>& set)
{
    // Searches from the end, so the latest registration wins: of A, B, A it finds the third.
    // base() points one past the match, hence std::prev.
    const auto found = std::find_if(m_named.rbegin(), m_named.rend(), [&](const Named& named) {
        return named.name == name && (!set || named.set == set);
    });
    return found == m_named.rend() ? m_named.end() : std::prev(found.base());
}

SmartPtr<ZOxSelectionSet> ZOxSelectionSetMgr::Add(const std::wstring& name, SmartPtr<ZOxSelectionSet> set)
{
    if (!set)
        set = MakeCounted<ZOxSelectionSet>();
    m_named.push_back({name, set});
    set->AddObserver(&m_observer);
    if (!set->IsEmpty())
        m_observer.Tell();
    return set;
}

void ZOxSelectionSetMgr::Remove(const std::wstring& name, const SmartPtr<ZOxSelectionSet>& set)
{
    const auto found = Find(name, set);
    if (found == m_named.end())
        return;
    // Keeps the set alive past erase, which destroys the entry that found points to.
    const SmartPtr<ZOxSelectionSet> removed = found->set;
    m_named.erase(found);
    Forget(removed);
}

void ZOxSelectionSetMgr::RemoveAll()
{
    // The list is emptied before the loop; otherwise Forget would find the sets still registered
    // and go on observing them.
    for (const Named& named : std::exchange(m_named, {}))
        Forget(named.set);
}

void ZOxSelectionSetMgr::Forget(const SmartPtr<ZOxSelectionSet>& set)
{
    const auto all = GetSelectionSets();
    if (std::find(all.begin(), all.end(), set) != all.end())
        return;
    set->RemoveObserver(&m_observer);
    if (!set->IsEmpty())
        m_observer.Tell();
}

SmartPtr<ZOxSelectionSet> ZOxSelectionSetMgr::Get(const std::wstring& name, bool create)
{
    if (const auto found = Find(name, nullptr); found != m_named.end())
        return found->set;
    return create ? Add(name) : nullptr;
}

std::vector<SmartPtr<ZOxSelectionSet>> ZOxSelectionSetMgr::GetSelectionSets() const
{
    std::vector<SmartPtr<ZOxSelectionSet>> sets{m_preview, m_preSelection, m_draw, m_modifier};
    for (const Named& named : m_named)
        sets.push_back(named.set);
    return sets;
}
