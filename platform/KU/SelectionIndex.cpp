/*
 * Keeps the table behind the lookup by key. Add makes room first, so that half the places stay
 * free and every search ends at a free one.
 */
#include "KU/SelectionIndex.h"

#include <algorithm>
#include <bit>

void ZOxSelectionIndex::Add(uint32_t key, const ZOxSelection* selection)
{
    if (2 * (m_usedCount + 1) > m_entries.size())
        Grow();
    Put({selection, key, true});
}

void ZOxSelectionIndex::Put(const Entry& entry)
{
    size_t place = GetPlace(entry.key);
    while (m_entries[place].isUsed)
        place = GetNext(place);
    m_entries[place] = entry;
    ++m_usedCount;
}

void ZOxSelectionIndex::Grow()
{
    const std::vector<Entry> before = std::move(m_entries);
    const size_t count =
        std::count_if(before.begin(), before.end(), [](const Entry& entry) { return entry.selection; });
    // When a 33rd entry joins 32 living ones, this gives 128 places and a shift of 57, which
    // leaves 7 bits.
    m_entries = std::vector<Entry>(std::bit_ceil(std::max<size_t>(64, 4 * count)));
    m_shift = 64 - std::countr_zero(m_entries.size());
    // Removed entries are left behind here, so the table may come out no larger than before.
    m_usedCount = 0;
    for (const Entry& entry : before)
        if (entry.selection)
            Put(entry);
}

void ZOxSelectionIndex::Remove(uint32_t key, const ZOxSelection* selection)
{
    if (IsEmpty())
        return;
    for (size_t i = GetPlace(key); m_entries[i].isUsed; i = GetNext(i))
        if (m_entries[i].selection == selection) {
            m_entries[i].selection = nullptr;
            return;
        }
}
