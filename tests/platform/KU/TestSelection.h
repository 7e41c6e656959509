// Selections of numbers: equal when the number is, whatever their rank.
#pragma once

#include "KU/SelectSorter.h"
#include "KU/SelectionSet.h"

// Rank plays no part in equality; it only gives RankSorter something to order by, and sorters may
// tell equal selections apart only where it isn't 0.
class NumberSelection : public ZOxSelection
{
public:
    explicit NumberSelection(int number, int rank = 0) : number(number), rank(rank) {}

    bool IsEqual(const SmartPtr<ZOxSelection>& other) const override
    {
        // The cast gives null for a selection of a foreign type, which is then unequal. An
        // OtherSelection passes the cast, so it equals a NumberSelection with the same number.
        const auto selection = DynamicCast<NumberSelection>(other);
        return selection && selection->number == number;
    }
    bool AllowSorterToDistinguishEqualSelections() const override { return rank != 0; }
    // Depends on the number alone, so equal selections have equal hashes. Different ones can
    // collide on purpose: 1 and 8 both give 1.
    uint32_t HashKey() const override { return number % 7; } // 0 for some
    std::wstring GetTypeName() const override { return L"Number"; }
    int32_t GetSelectionType() const override { return 77; }

    const int number, rank;
};

class OtherSelection : public NumberSelection
{
public:
    using NumberSelection::NumberSelection;
    int32_t GetSelectionType() const override { return 78; }
    // Answers to the type of its base class as well as to its own.
    bool IsKindOf(int32_t type) const override { return type == 78 || type == 77; }
};

class RankSorter : public ZOxSelectSorter
{
public:
    void Sort(SmartPtr<ZOxSelectionSet>) override {}
    bool Compare(const SmartPtr<ZOxSelection>& first, const SmartPtr<ZOxSelection>& second) const override
    {
        // Both must be NumberSelections, since the casts aren't checked for null.
        return DynamicCast<NumberSelection>(first)->rank < DynamicCast<NumberSelection>(second)->rank;
    }
};

inline SmartPtr<ZOxSelection> Number(int number, int rank = 0)
{
    return new NumberSelection(number, rank);
}

inline SmartPtr<ZOxSelectionSet> SetOf(const std::vector<int>& numbers)
{
    auto set = MakeCounted<ZOxSelectionSet>();
    for (const int number : numbers)
        set->Add(Number(number));
    return set;
}

inline std::vector<int> NumbersOf(const SmartPtr<ZOxSelectionSet>& set)
{
    std::vector<int> numbers;
    for (const SmartPtr<ZOxSelection>& selection : set->GetSelections())
        numbers.push_back(DynamicCast<NumberSelection>(selection)->number);
    return numbers;
}
