/*
 * Keeps selections in order, with their hash keys beside them, and tells observers what has
 * changed. Additions pass through Insert, which settles duplicates, the size limit and the place
 * in the order; bulk removals take everything out and put back what stays. Observers are called
 * only when the set has its new content, so they may read or change it. Every set also enters
 * itself in one list of all sets, through which lost selections are first noted and later removed
 * wherever they are held.
 */
#include "KU/SelectionSet.h"

#include "KU/LostSelections.h"
#include "KU/SelectSorter.h"
#include "KU/SelectionFilter.h"

#include <set>

namespace {
constexpr size_t kSmallSet = 16; // up to this size a look at every selection is quicker than an index

std::list<ZOxSelectionSet*>& GetAllSets()
{
    static auto* const sets = new std::list<ZOxSelectionSet*>; // there are some still when the program ends
    return *sets;
}

bool IsLost(const SmartPtr<ZOxSelection>& selection)
{
    return !selection->IsThere();
}

std::set<const ZOxSelection*> s_lostOnes; // only compared: each stands in a set still, or doesn't matter
} // namespace

ZOxSelectionSet::ZOxSelectionSet() : m_place(GetAllSets().insert(GetAllSets().end(), this)) {}

// The sorters stay behind as well, and so does the index, which the copy builds for itself when a
// search needs it.
ZOxSelectionSet::ZOxSelectionSet(const ZOxSelectionSet& other)
    : CountedObj(other), m_selections(other.m_selections), m_keys(other.m_keys), m_maxSize(other.m_maxSize),
      m_color(other.m_color), m_overridesColor(other.m_overridesColor), m_alwaysVisible(other.m_alwaysVisible),
      m_place(GetAllSets().insert(GetAllSets().end(), this))
{
}

ZOxSelectionSet::~ZOxSelectionSet()
{
    // Leaves the list first, so that nothing an observer sets off below can reach this set through
    // it.
    GetAllSets().erase(m_place);
    // Starts from the front each time, because an observer that is told may take others off the
    // list.
    while (!m_observers.empty()) {
        ZOxSelectionSetObserver* observer = m_observers.front();
        RemoveObserver(observer);
        observer->OnSetDeleted();
    }
}

// Keys only narrow the search and IsEqual decides. A key of 0 on either side rules nothing out, so
// such selections are compared whatever the other key is.
const ZOxSelection* ZOxSelectionSet::FindEqual(const SmartPtr<ZOxSelection>& selection) const
{
    if (!selection)
        return nullptr;
    const uint32_t key = selection->HashKey();
    if (m_selections.size() <= kSmallSet || !key) {
        for (size_t i = 0; i < m_selections.size(); ++i)
            if ((m_keys[i] == key || !m_keys[i] || !key) && m_selections[i]->IsEqual(selection))
                return m_selections[i].get();
        return nullptr;
    }
    // Built by the first search that needs it, for instance in a set of 17. From then on InsertAt
    // and EraseAt keep it up to date, even if the set becomes small again.
    if (m_index.IsEmpty())
        for (size_t i = 0; i < m_selections.size(); ++i)
            m_index.Add(m_keys[i], m_selections[i].get());
    const auto isEqual = [&](const ZOxSelection& each) { return each.IsEqual(selection); };
    const ZOxSelection* found = m_index.Find(key, isEqual);
    // Selections filed under 0 may equal one with any key, so they are tried too.
    return found ? found : m_index.Find(0, isEqual);
}

SmartPtr<ZOxSelection> ZOxSelectionSet::Contains(const SmartPtr<ZOxSelection>& selection) const
{
    return const_cast<ZOxSelection*>(FindEqual(selection));
}

bool ZOxSelectionSet::Contains(const SmartPtr<ZOxSelectionSet>& selections) const
{
    return selections && !selections->IsEmpty() &&
           std::all_of(selections->m_selections.begin(), selections->m_selections.end(),
                       [&](const SmartPtr<ZOxSelection>& selection) { return FindEqual(selection) != nullptr; });
}

// Keeps selections, keys and index in step, and checks neither for duplicates nor for the limit.
// That is left to Insert, or to callers of Append whose selections are known to be distinct.
void ZOxSelectionSet::InsertAt(size_t position, const SmartPtr<ZOxSelection>& selection)
{
    const uint32_t key = selection->HashKey();
    m_selections.insert(m_selections.begin() + position, selection);
    m_keys.insert(m_keys.begin() + position, key);
    if (!m_index.IsEmpty())
        m_index.Add(key, selection.get());
}

void ZOxSelectionSet::EraseAt(size_t position)
{
    // Comes first, while the key and the pointer can still be read at this position.
    m_index.Remove(m_keys[position], m_selections[position].get());
    m_selections.erase(m_selections.begin() + position);
    m_keys.erase(m_keys.begin() + position);
}

// Looks for the very same object, not an equal one. The callers pass what FindEqual returned, so
// it is there.
size_t ZOxSelectionSet::PositionOf(const ZOxSelection* selection) const
{
    return std::find(m_selections.begin(), m_selections.end(), selection) - m_selections.begin();
}

bool ZOxSelectionSet::Insert(const SmartPtr<ZOxSelection>& selection, SmartPtr<ZOxSelection>& replaced)
{
    if (!selection)
        return false;
    // An equal selection gives way only if both allow the comparison and the sorter puts the new
    // one ahead. This works in a full set too, since the count stays the same.
    if (const ZOxSelection* equal = FindEqual(selection)) {
        const size_t position = PositionOf(equal);
        const SmartPtr<ZOxSelection>& old = m_selections[position];
        const ZOxSelectSorter* sorter = m_duplicateSorter ? m_duplicateSorter : m_sorter;
        if (old == selection || !sorter || !old->AllowSorterToDistinguishEqualSelections() ||
            !selection->AllowSorterToDistinguishEqualSelections() || !sorter->Compare(selection, old))
            return false;
        // Copied before the erasure, because old refers to an element of the vector that is about
        // to change.
        replaced = old;
        EraseAt(position);
    } else if (m_selections.size() >= m_maxSize)
        return false;

    // Walks back from the end past all that the new one precedes. With ranks 1, 3, 3, 5 a new 3
    // passes the 5 and goes to position 3, behind its equals in rank.
    size_t position = m_selections.size();
    if (m_sorter)
        while (position && m_sorter->Compare(selection, m_selections[position - 1]))
            --position;
    InsertAt(position, selection);
    return true;
}

// Null while nobody counts the set, as in its destructor: a counted pointer made then would
// release it again when it goes.
SmartPtr<ZOxSelectionSet> ZOxSelectionSet::KeepAlive()
{
    return GetRefCount() ? this : nullptr;
}

template <class Call> void ZOxSelectionSet::Notify(Call call)
{
    // What is told may end observers, and release the set itself.
    const SmartPtr<ZOxSelectionSet> alive = KeepAlive();
    // Works on a copy, since a call may change the list. An observer removed meanwhile is skipped,
    // and one added meanwhile isn't told of this change.
    const std::vector<ZOxSelectionSetObserver*> observers = m_observers;
    for (ZOxSelectionSetObserver* observer : observers)
        if (std::find(m_observers.begin(), m_observers.end(), observer) != m_observers.end())
            call(*observer);
}

bool ZOxSelectionSet::Add(const SmartPtr<ZOxSelection>& selection)
{
    const SmartPtr<ZOxSelection> added = selection; // the caller's may be changed by what is told
    SmartPtr<ZOxSelection> replaced;
    if (!Insert(added, replaced))
        return false;
    // Notify holds the set only for its own duration, and there may be two calls.
    const SmartPtr<ZOxSelectionSet> alive = KeepAlive();
    if (replaced)
        Notify([&](ZOxSelectionSetObserver& observer) { observer.OnRemove(replaced); });
    Notify([&](ZOxSelectionSetObserver& observer) { observer.OnAdd(added); });
    return true;
}

bool ZOxSelectionSet::Remove(const SmartPtr<ZOxSelection>& selection)
{
    const ZOxSelection* equal = FindEqual(selection);
    if (!equal)
        return false;
    const size_t position = PositionOf(equal);
    // The set's own object, which may differ from the equal one passed in. It is held here so that
    // observers can still use it.
    const SmartPtr<ZOxSelection> removed = m_selections[position];
    EraseAt(position);
    Notify([&](ZOxSelectionSetObserver& observer) { observer.OnRemove(removed); });
    return true;
}

void ZOxSelectionSet::RemoveAll()
{
    if (IsEmpty())
        return;
    const SmartPtr<ZOxSelectionSet> removed = TakeAll();
    Notify([&](ZOxSelectionSetObserver& observer) { observer.OnRemove(removed); });
}

// Inserts everything before it tells anyone, so that observers get one call for the whole list.
void ZOxSelectionSet::AddList(const List& selections)
{
    const auto added = MakeCounted<ZOxSelectionSet>();
    for (const SmartPtr<ZOxSelection>& selection : selections) {
        SmartPtr<ZOxSelection> replaced;
        if (Insert(selection, replaced) && !m_observers.empty())
            added->Append(selection);
    }
    if (!added->IsEmpty())
        Notify([&](ZOxSelectionSetObserver& observer) { observer.OnAdd(added); });
}

void ZOxSelectionSet::Union(const SmartPtr<ZOxSelectionSet>& selections)
{
    // The set itself is left out, as AddList would walk through the vector that Insert changes.
    if (selections && selections != this)
        AddList(selections->m_selections);
}

void ZOxSelectionSet::Populate(const SmartPtr<ZOxSelectionSet>& source, const ZOxSelectionFilter& filter)
{
    if (!source)
        return;
    // Gathered first, so the source may be this very set.
    List accepted;
    for (const SmartPtr<ZOxSelection>& selection : source->m_selections)
        if (filter.Qualify(selection))
            accepted.push_back(filter.Translate(selection));
    AddList(accepted);
}

void ZOxSelectionSet::Subtract(const SmartPtr<ZOxSelectionSet>& selections)
{
    // TakeWhere empties the set before it asks its predicate, so a search in the set itself would
    // miss what is to go.
    if (selections == this)
        RemoveAll();
    else if (selections && !selections->IsEmpty())
        RemoveWhere([&](const SmartPtr<ZOxSelection>& selection) { return selections->FindEqual(selection); });
}

void ZOxSelectionSet::Intersect(const SmartPtr<ZOxSelectionSet>& selections)
{
    // No set counts as an empty one: nothing is common to both, and everything goes.
    if (!selections)
        RemoveAll();
    else
        RemoveWhere([&](const SmartPtr<ZOxSelection>& selection) { return !selections->FindEqual(selection); });
}

template <class Predicate> SmartPtr<ZOxSelectionSet> ZOxSelectionSet::TakeWhere(Predicate isTaken)
{
    const auto taken = MakeCounted<ZOxSelectionSet>();
    const SmartPtr<ZOxSelectionSet> all = TakeAll(); // built up again, which is quicker than erasing one by one
    // Both parts keep their order. Append will do, since these selections have passed Insert
    // before.
    for (const SmartPtr<ZOxSelection>& selection : all->m_selections)
        (isTaken(selection) ? *taken : *this).Append(selection);
    return taken;
}

template <class Predicate> void ZOxSelectionSet::RemoveWhere(Predicate isRemoved)
{
    const SmartPtr<ZOxSelectionSet> removed = TakeWhere(isRemoved);
    if (!removed->IsEmpty())
        Notify([&](ZOxSelectionSetObserver& observer) { observer.OnRemove(removed); });
}

// First of two steps: this only notes what is lost at the moment, and ForgetLostOnes removes it
// later.
void NoteLostSelections()
{
    for (const ZOxSelectionSet* set : GetAllSets())
        for (const SmartPtr<ZOxSelection>& selection : set->GetSelections())
            if (IsLost(selection))
                s_lostOnes.insert(selection.get());
}

void ZOxSelectionSet::ForgetLostOnes()
{
    if (s_lostOnes.empty())
        return;
    // Who hears of it may end commands, and with them other sets.
    const std::vector<SmartPtr<ZOxSelectionSet>> sets(GetAllSets().begin(), GetAllSets().end());
    for (const SmartPtr<ZOxSelectionSet>& set : sets)
        set->RemoveLostOnes();
    s_lostOnes.clear();
}

void ZOxSelectionSet::RemoveLostOnes()
{
    const auto isLost = [](const SmartPtr<ZOxSelection>& selection) {
        // Asked again, because a noted selection may have come back since, and a noted address may
        // by now belong to another object.
        return s_lostOnes.contains(selection.get()) && IsLost(selection);
    };
    // Spares a set without losses the rebuilding in TakeWhere.
    if (std::ranges::none_of(m_selections, isLost))
        return;
    const SmartPtr<ZOxSelectionSet> lost = TakeWhere(isLost);
    Notify([&](ZOxSelectionSetObserver& observer) { observer.OnLost(lost); });
}

// Empties the set without telling anyone. The result has no observers and can itself be handed to
// them as the list of what went.
SmartPtr<ZOxSelectionSet> ZOxSelectionSet::TakeAll()
{
    const auto all = MakeCounted<ZOxSelectionSet>();
    all->m_selections.swap(m_selections);
    all->m_keys.swap(m_keys);
    std::swap(all->m_index, m_index);
    return all;
}

void ZOxSelectionSet::SetSelections(const SmartPtr<ZOxSelectionSet>& selections)
{
    SetSelections(selections ? selections->m_selections : List());
}

void ZOxSelectionSet::SetSelections(List selections)
{
    // With A and B before and B and C given, A is told as removed and C as added. B is not
    // mentioned, even if another object now stands for it.
    const SmartPtr<ZOxSelectionSet> before = TakeAll();
    for (const SmartPtr<ZOxSelection>& selection : selections) {
        SmartPtr<ZOxSelection> replaced;
        Insert(selection, replaced);
    }
    if (m_observers.empty())
        return;

    const auto removed = MakeCounted<ZOxSelectionSet>(), added = MakeCounted<ZOxSelectionSet>();
    for (const SmartPtr<ZOxSelection>& selection : before->m_selections)
        if (!FindEqual(selection))
            removed->Append(selection);
    for (const SmartPtr<ZOxSelection>& selection : m_selections)
        if (!before->FindEqual(selection))
            added->Append(selection);

    const SmartPtr<ZOxSelectionSet> alive = KeepAlive();
    // An observer that wants one call gets OnCompositeChange in place of both others, but only if
    // there are both removals and additions.
    const bool replaces = !removed->IsEmpty() && !added->IsEmpty();
    if (!removed->IsEmpty())
        Notify([&](ZOxSelectionSetObserver& observer) {
            if (!replaces || !observer.IsNotifiedOnce())
                observer.OnRemove(removed);
        });
    if (!added->IsEmpty())
        Notify([&](ZOxSelectionSetObserver& observer) {
            if (replaces && observer.IsNotifiedOnce())
                observer.OnCompositeChange();
            else
                observer.OnAdd(added);
        });
}

void ZOxSelectionSet::ExecuteCtrlWndSelect(const SmartPtr<ZOxSelectionSet>& selections)
{
    // With A and B in the set and B and C picked, C is kept aside, B goes and C joins, which
    // leaves A and C. The newcomers must be found before the subtraction, or B would count as one
    // and return.
    const auto added = MakeCounted<ZOxSelectionSet>(*selections);
    added->Subtract(this);
    Subtract(selections);
    Union(added);
}

void ZOxSelectionSet::AddObserver(ZOxSelectionSetObserver* observer)
{
    if (std::find(m_observers.begin(), m_observers.end(), observer) != m_observers.end())
        return;
    m_observers.push_back(observer);
    // Each side knows the other, so the two links are made and broken together.
    observer->m_sets.push_back(this);
}

void ZOxSelectionSet::RemoveObserver(ZOxSelectionSetObserver* observer)
{
    if (std::erase(m_observers, observer))
        std::erase(observer->m_sets, this);
}
