// Numbers that belong together, directly or by others.
#pragma once

#include <cstdint>
#include <map>
#include <numeric>
#include <vector>

namespace kyx {

class Groups
{
public:
    explicit Groups(size_t count) : m_leaders(count) { std::iota(m_leaders.begin(), m_leaders.end(), 0U); }

    uint32_t Find(uint32_t one) // the same for all of a group
    {
        while (m_leaders[one] != one)
            one = m_leaders[one] = m_leaders[m_leaders[one]];
        return one;
    }
    void Join(uint32_t one, uint32_t other) { m_leaders[Find(one)] = Find(other); }
    std::vector<std::vector<uint32_t>> GetAll() // of more than one
    {
        std::map<uint32_t, std::vector<uint32_t>> groups;
        for (uint32_t each = 0; each < m_leaders.size(); ++each)
            groups[Find(each)].push_back(each);
        std::vector<std::vector<uint32_t>> all;
        for (auto& [leader, group] : groups)
            if (group.size() > 1)
                all.push_back(std::move(group));
        return all;
    }

private:
    std::vector<uint32_t> m_leaders;
};

} // namespace kyx
