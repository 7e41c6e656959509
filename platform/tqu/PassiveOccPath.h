// The ids of the component instances that lead from a document down to one occurrence: the form in which paths through
// assemblies are saved, and that holds while the components aren't loaded.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

class YAZxPassiveOccPath
{
public:
    YAZxPassiveOccPath() = default;
    explicit YAZxPassiveOccPath(std::vector<uint32_t> instanceIds) : m_instanceIds(std::move(instanceIds)) {}

    const std::vector<uint32_t>& GetInstanceIds() const { return m_instanceIds; }
    bool IsEmpty() const { return m_instanceIds.empty(); }

    std::wstring MakePassiveKey() const // "12:3"
    {
        std::wstring key;
        for (const uint32_t id : m_instanceIds)
            key += (key.empty() ? L"" : L":") + std::to_wstring(id);
        return key;
    }

    bool operator==(const YAZxPassiveOccPath&) const = default;

private:
    template <class Archive> friend void TQuFields(Archive& archive, YAZxPassiveOccPath& path)
    {
        archive(path.m_instanceIds);
    }

    std::vector<uint32_t> m_instanceIds;
};
