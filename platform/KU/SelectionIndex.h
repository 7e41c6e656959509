// Finds selections by their keys.
#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

class ZOxSelection;

// A table in one piece of memory, since adding to it is most of what a large set costs. Each entry lies at the place
// that its key asks for, or at the next free one.
class ZOxSelectionIndex
{
public:
    bool IsEmpty() const { return !m_usedCount; }
    void Add(uint32_t key, const ZOxSelection* selection);
    void Remove(uint32_t key, const ZOxSelection* selection);

    // The first one under the key for which the predicate holds, or null.
    template <class Predicate> const ZOxSelection* Find(uint32_t key, Predicate predicate) const
    {
        if (IsEmpty())
            return nullptr;
        for (size_t i = GetPlace(key); m_entries[i].isUsed; i = GetNext(i))
            if (m_entries[i].key == key && m_entries[i].selection && predicate(*m_entries[i].selection))
                return m_entries[i].selection;
        return nullptr;
    }

private:
    struct Entry
    {
        const ZOxSelection* selection = nullptr; // null: removed, but what comes behind it is still found
        uint32_t key = 0;
        bool isUsed = false;
    };

    size_t GetPlace(uint32_t key) const { return key * 0x9E3779B97F4A7C15u >> m_shift; }
    size_t GetNext(size_t place) const { return (place + 1) & (m_entries.size() - 1); }
    void Put(const Entry& entry);
    void Grow();

    std::vector<Entry> m_entries; // a power of two, at most half of them used
    size_t m_usedCount = 0;
    int m_shift = 0; // leaves of a scattered key as many bits as a place has
};
