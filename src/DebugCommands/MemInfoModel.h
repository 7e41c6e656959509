// Where the memory of the process goes: blocks with a name, each with all below it.
#pragma once

#include "Windows/System/Process.h"

#include <map>
#include <memory>

struct MemInfoNode
{
    enum ECategory
    {
        InMemoryPrivate,
        SwappedOutPrivate,
        InMemoryShared,
        SwappedOutShared,
        ReservedShared,
        ReservedPrivate,
        CategoryCount,
    };

    std::wstring name;
    std::vector<std::wstring> attributes; // "name = value"
    uint64_t bytes[CategoryCount]{};
    std::map<std::wstring, std::unique_ptr<MemInfoNode>> children;

    MemInfoNode& GetChild(const std::wstring& childName); // made when there is none
    void AddAttribute(const std::wstring& label, const std::wstring& value);
    uint64_t GetTotal() const;
    uint64_t GetInMemory() const { return bytes[InMemoryPrivate] + bytes[InMemoryShared]; }
    uint64_t GetSwappedOut() const { return bytes[SwappedOutPrivate] + bytes[SwappedOutShared]; }
    uint64_t GetReserved() const { return bytes[ReservedPrivate] + bytes[ReservedShared]; }
};

class MemInfoModel
{
public:
    MemInfoModel();

    void Collect(const ProcessMemory& memory, bool withReserved, bool withShared);
    const MemInfoNode& GetRoot() const { return m_root; }

    bool SaveAsXml(const std::wstring& path) const; // false: it couldn't be written

    static std::wstring WriteInGroups(uint64_t number); // 1,234,567

private:
    void SortOutSegments(uint64_t& heap);
    MemInfoNode& FindBlock(const MemoryRegion& region, const std::vector<MemInfoNode*>& heaps);

    MemInfoNode m_root;
};
