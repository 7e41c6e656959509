// An ordered set of selections that is observed and drawn in its own colour.
#pragma once

#include "JOData/Color.h"
#include "KU/Selection.h"
#include "KU/SelectionIndex.h"
#include "KU/SelectionSetObserver.h"

#include <list>

class ZOxSelectionFilter;
class ZOxSelectSorter;

class ZOxSelectionSet : public CountedObj
{
public:
    using List = std::vector<SmartPtr<ZOxSelection>>;

    static constexpr size_t kNoLimit = static_cast<size_t>(-1);

    // Takes what isn't there any more out of every set that exists, whoever keeps it.
    static void ForgetLostOnes();

    ZOxSelectionSet();
    ZOxSelectionSet(const ZOxSelectionSet& other); // its selections, not its observers
    ZOxSelectionSet& operator=(const ZOxSelectionSet&) = delete;

    const List& GetSelections() const { return m_selections; }
    size_t GetCount() const { return m_selections.size(); }
    bool IsEmpty() const { return m_selections.empty(); }
    SmartPtr<ZOxSelection> GetFirst() const { return IsEmpty() ? nullptr : m_selections.front(); }
    SmartPtr<ZOxSelection> GetLast() const { return IsEmpty() ? nullptr : m_selections.back(); }

    // The set's own selection that is equal to the given one, or null.
    SmartPtr<ZOxSelection> Contains(const SmartPtr<ZOxSelection>& selection) const;
    bool Contains(const SmartPtr<ZOxSelectionSet>& selections) const; // all of them; an empty set isn't contained

    // Adding what the set holds already changes nothing. The answer tells whether the set has changed.
    bool Add(const SmartPtr<ZOxSelection>& selection);
    bool Remove(const SmartPtr<ZOxSelection>& selection);
    void RemoveAll();

    void Union(const SmartPtr<ZOxSelectionSet>& selections);
    void Subtract(const SmartPtr<ZOxSelectionSet>& selections);
    void Intersect(const SmartPtr<ZOxSelectionSet>& selections);
    void SetSelections(const SmartPtr<ZOxSelectionSet>& selections);
    void SetSelections(List selections);

    // What a rectangle does to the set: with Shift it adds, with Ctrl each selection changes sides.
    void ExecuteShiftWndSelect(const SmartPtr<ZOxSelectionSet>& selections) { Union(selections); }
    void ExecuteCtrlWndSelect(const SmartPtr<ZOxSelectionSet>& selections);

    // Adds what the filter accepts of the source, as the filter translates it.
    void Populate(const SmartPtr<ZOxSelectionSet>& source, const ZOxSelectionFilter& filter);

    // With a sorter, each selection is added at its place in the order.
    ZOxSelectSorter* GetSelectionSorter() const { return m_sorter; }
    void SetSelectionSorter(ZOxSelectSorter* sorter) { m_sorter = sorter; } // not owned
    // Chooses among equal selections that can be told apart, and leaves the order alone.
    void SetDuplicateSorter(ZOxSelectSorter* sorter) { m_duplicateSorter = sorter; } // not owned

    void SetMaxSize(size_t size) { m_maxSize = size; } // a full set takes no more

    void AddObserver(ZOxSelectionSetObserver* observer); // not owned
    void RemoveObserver(ZOxSelectionSetObserver* observer);

    JOxColor GetColor() const { return m_color; }
    void SetColor(const JOxColor& color) { m_color = color; }
    // Whether the selections are drawn in the set's colour instead of their own.
    bool IsColorOverrideEnabled() const { return m_overridesColor; }
    void SetColorOverrideEnabled(bool enabled) { m_overridesColor = enabled; }
    // Whether the selections are drawn even where the model hides them.
    bool IsAlwaysVisible() const { return m_alwaysVisible; }
    void SetAlwaysVisible(bool visible) { m_alwaysVisible = visible; }

protected:
    ~ZOxSelectionSet() override;

private:
    friend class ZOxSelectionSetObserver;

    const ZOxSelection* FindEqual(const SmartPtr<ZOxSelection>& selection) const;
    size_t PositionOf(const ZOxSelection* selection) const;
    bool Insert(const SmartPtr<ZOxSelection>& selection, SmartPtr<ZOxSelection>& replaced);
    void InsertAt(size_t position, const SmartPtr<ZOxSelection>& selection);
    void EraseAt(size_t position);
    void Append(const SmartPtr<ZOxSelection>& selection) { InsertAt(m_selections.size(), selection); }
    void AddList(const List& selections);
    SmartPtr<ZOxSelectionSet> TakeAll();
    template <class Predicate> SmartPtr<ZOxSelectionSet> TakeWhere(Predicate isTaken);
    template <class Predicate> void RemoveWhere(Predicate isRemoved);
    void RemoveLostOnes();

    SmartPtr<ZOxSelectionSet> KeepAlive();
    template <class Call> void Notify(Call call);

    List m_selections;
    std::vector<uint32_t> m_keys;      // of the selections, in their order
    mutable ZOxSelectionIndex m_index; // only large sets have one
    std::vector<ZOxSelectionSetObserver*> m_observers;
    ZOxSelectSorter* m_sorter = nullptr;
    ZOxSelectSorter* m_duplicateSorter = nullptr;
    size_t m_maxSize = kNoLimit;
    JOxColor m_color{0.1f, 0.45f, 0.9f, 1}; // that of selected objects
    bool m_overridesColor = true;
    bool m_alwaysVisible = false;
    const std::list<ZOxSelectionSet*>::iterator m_place; // among all sets
};
