// What belongs together, directly or by others: numbers from 0.
#pragma once

#include <cstddef>
#include <map>
#include <numeric>
#include <vector>

namespace kyx {

class Groups
{
public:
    explicit Groups(size_t count) : m_parents(count) { std::iota(m_parents.begin(), m_parents.end(), 0); }
    size_t Find(size_t item) // the one that stands for its group
    {
        while (m_parents[item] != item)
            item = m_parents[item] = m_parents[m_parents[item]];
        return item;
    }
    void Join(size_t one, size_t other) { m_parents[Find(one)] = Find(other); }
    template <class Item> std::vector<std::vector<Item>> GetAll() // of more than one
    {
        std::map<size_t, std::vector<Item>> groups;
        for (size_t each = 0; each < m_parents.size(); ++each)
            groups[Find(each)].push_back(static_cast<Item>(each));
        std::vector<std::vector<Item>> all;
        for (auto& [leader, group] : groups)
            if (group.size() > 1)
                all.push_back(std::move(group));
        return all;
    }

private:
    std::vector<size_t> m_parents;
};

} // namespace kyx
