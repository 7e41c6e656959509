// Numbers that belong together, since pairs of them do.
#pragma once

#include <cstdint>
#include <numeric>
#include <vector>

class VYxGroups
{
public:
    explicit VYxGroups(size_t count) : m_next(count) { std::iota(m_next.begin(), m_next.end(), 0); }

    void Join(uint32_t one, uint32_t other) { m_next[Find(one)] = Find(other); }

    // The one that stands for its group.
    uint32_t Find(uint32_t number)
    {
        while (m_next[number] != number)
            number = m_next[number] = m_next[m_next[number]];
        return number;
    }

private:
    std::vector<uint32_t> m_next; // itself where the way ends
};
