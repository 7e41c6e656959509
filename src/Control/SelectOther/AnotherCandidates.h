// What Select Other lets the user choose from: everything that a pick found at one place, in the order of the moment.
#pragma once

#include "Scene/Selector/SelectOther.h"

#include <optional>

// Hears of the choice in place of the selector's view.
class QVxSelectionChangeNotifier
{
public:
    virtual ~QVxSelectionChangeNotifier() = default;
    virtual void OnPreviewed() = 0;
    virtual void OnChosen() = 0;
};

class QVxAnotherCandidates
{
public:
    using List = ZOxSelectionSet::List;

    // The set is shared with whoever picked it: it shows the choice as its first selection.
    explicit QVxAnotherCandidates(SmartPtr<ZOxSelectionSet> set, std::optional<QVxAnotherPickContext> pick = {});

    // As they are listed, whatever is chosen.
    const List& GetEntries() const { return m_entries; }
    static std::wstring GetSelectionName(const SmartPtr<ZOxSelection>& selection);
    std::wstring GetEntryText(size_t entry) const; // "2. Face"
    bool IsListed(size_t entry) const;             // the flat pattern of a part isn't: it looks like the part

    // Makes the entry the first candidate; those before it go to the end. The entries change when the last one of a
    // sorted pick is previewed. False when it was the first one already.
    bool Preview(size_t entry);
    void UpdateSet() const; // to this order, should somebody have changed it

private:
    void TurnTo(size_t position);

    SmartPtr<ZOxSelectionSet> m_set;
    std::optional<QVxAnotherPickContext> m_pick;
    List m_entries;
    List m_order;
};
