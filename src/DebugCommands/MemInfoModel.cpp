#include "DebugCommands/MemInfoModel.h"

#include "JAxShared/XmlElement.h"
#include "Windows/System/Path.h"
#include "ZOSrv/SegmentStats.h"
#include "tqu/TxnTest.h"

#include <algorithm>
#include <cwctype>
#include <numeric>

// --- Blocks ----------------------------------------------------------------------------------------------------------

MemInfoNode& MemInfoNode::GetChild(const std::wstring& childName)
{
    std::unique_ptr<MemInfoNode>& child = children[childName];
    if (!child) {
        child = std::make_unique<MemInfoNode>();
        child->name = childName;
    }
    return *child;
}

void MemInfoNode::AddAttribute(const std::wstring& label, const std::wstring& value)
{
    attributes.push_back(label + L" = " + value);
}

uint64_t MemInfoNode::GetTotal() const
{
    return std::accumulate(std::begin(bytes), std::end(bytes), uint64_t(0));
}

static void AddChildrenToParents(MemInfoNode& node)
{
    for (const auto& [name, child] : node.children) {
        AddChildrenToParents(*child);
        for (int i = 0; i < MemInfoNode::CategoryCount; ++i)
            node.bytes[i] += child->bytes[i];
    }
}

std::wstring MemInfoModel::WriteInGroups(uint64_t number)
{
    std::wstring text = std::to_wstring(number);
    for (size_t end = text.size(), groups = 0; end > 3 && groups < 2; ++groups)
        text.insert(end -= 3, 1, L',');
    return text;
}

// --- The process -----------------------------------------------------------------------------------------------------

MemInfoModel::MemInfoModel()
{
    m_root.name = L"Zedadaro Process Total";
}

void MemInfoModel::Collect(const ProcessMemory& memory, bool withReserved, bool withShared)
{
    m_root.children.clear();
    m_root.attributes.clear();
    std::ranges::fill(m_root.bytes, 0);
    m_root.AddAttribute(L"Bulletins", WriteInGroups(TQuTxnTest::GetBulletinBytes()));
    for (const wchar_t* kind : {L"_NORMAL", L"_CLIENT", L"_CRT", L"_FREE", L"_IGNORE"})
        m_root.AddAttribute(std::wstring(L"Crt (") + kind + L")", L"0 allocns, 0 bytes");

    std::vector<uint64_t> heapSizes(memory.heaps.size());
    for (const MemoryRegion& region : memory.regions)
        if (region.heap && !region.isReserved)
            heapSizes.at(*region.heap) += region.size;
    std::vector<MemInfoNode*> heaps;
    for (size_t i = 0; i < memory.heaps.size(); ++i) {
        const ProcessMemory::Heap& heap = memory.heaps[i];
        heaps.push_back(&m_root.GetChild(L"Heaps").GetChild(L"Heap " + std::to_wstring(i) +
                                                            (heap.isOfRuntime   ? L" (Crt)"
                                                             : heap.isOfProcess ? L" (Process)"
                                                                                : L"")));
        heaps.back()->AddAttribute(L"Size", WriteInGroups(heapSizes[i]));
    }

    for (const MemoryRegion& region : memory.regions) {
        const bool isPrivate = region.type == MemoryRegion::EType::Private;
        if ((region.isReserved && !withReserved) || (!isPrivate && !withShared))
            continue;
        uint64_t* const bytes = FindBlock(region, heaps).bytes;
        if (region.isReserved) {
            bytes[isPrivate ? MemInfoNode::ReservedPrivate : MemInfoNode::ReservedShared] += region.size;
            continue;
        }
        const size_t inMemory = std::min(region.inMemory, region.size);
        bytes[isPrivate ? MemInfoNode::InMemoryPrivate : MemInfoNode::InMemoryShared] += inMemory;
        bytes[isPrivate ? MemInfoNode::SwappedOutPrivate : MemInfoNode::SwappedOutShared] += region.size - inMemory;
    }
    const auto ofRuntime = std::ranges::find_if(memory.heaps, &ProcessMemory::Heap::isOfRuntime);
    if (ofRuntime != memory.heaps.end())
        SortOutSegments(heaps[size_t(ofRuntime - memory.heaps.begin())]->bytes[MemInfoNode::InMemoryPrivate]);
    AddChildrenToParents(m_root);
}

// What documents have in the heap: each object lies there for itself.
void MemInfoModel::SortOutSegments(uint64_t& heap)
{
    const auto take = [&](const TQuSegmentStats::Usage& segment, const std::wstring& document) {
        const uint64_t bytes = std::min(segment.committed, heap);
        heap -= bytes;
        m_root.GetChild(L"TQu Segments")
            .GetChild(segment.name)
            .GetChild(document)
            .bytes[MemInfoNode::InMemoryPrivate] += bytes;
    };
    for (const TQuSegmentStats::Usage& usage : TQuSegmentStats::GetUsage()) {
        for (const TQuSegmentStats::Usage& segment : usage.segments)
            take(segment, usage.path.empty() ? usage.name : usage.path);
        if (usage.segments.empty())
            take(usage, L"None");
    }
}

MemInfoNode& MemInfoModel::FindBlock(const MemoryRegion& region, const std::vector<MemInfoNode*>& heaps)
{
    if (region.type == MemoryRegion::EType::Image) {
        std::wstring name = FromPath(ToPath(region.file).filename());
        for (wchar_t& c : name)
            c = wchar_t(std::towlower(c));
        return m_root.GetChild(L"Code").GetChild(name);
    }
    if (!region.file.empty())
        return m_root.GetChild(L"Memory Mapped Files").GetChild(region.file);
    return region.heap ? *heaps.at(*region.heap) : m_root.GetChild(L"Other (i.e. Unknown)");
}

// --- The file --------------------------------------------------------------------------------------------------------

static void AddMemoryBlocks(const MemInfoNode& node, KUxXmlElement& root)
{
    KUxXmlElement& block = root.push_back(KUxXmlElement(L"MemoryBlock"));
    block[L"Name"] = node.name;
    block[L"Value"] = MemInfoModel::WriteInGroups(node.GetTotal());
    for (const auto& [name, bytes] : {std::pair(L"InMemory-Committed", node.GetInMemory()),
                                      std::pair(L"InMemory-Private", node.bytes[MemInfoNode::InMemoryPrivate]),
                                      std::pair(L"InMemory-Shared", node.bytes[MemInfoNode::InMemoryShared]),
                                      std::pair(L"SwappedOut-Committed", node.GetSwappedOut()),
                                      std::pair(L"SwappedOut-Private", node.bytes[MemInfoNode::SwappedOutPrivate]),
                                      std::pair(L"SwappedOut-Shared", node.bytes[MemInfoNode::SwappedOutShared]),
                                      std::pair(L"Reserved-NotComitted", node.GetReserved()),
                                      std::pair(L"Reserved-Private", node.bytes[MemInfoNode::ReservedPrivate]),
                                      std::pair(L"Reserved-Shared", node.bytes[MemInfoNode::ReservedShared])})
        block[name] = std::to_wstring(bytes);
    for (const auto& [name, child] : node.children)
        AddMemoryBlocks(*child, root);
}

bool MemInfoModel::SaveAsXml(const std::wstring& path) const
{
    KUxXmlElement root(L"ZedadaroProcess");
    AddMemoryBlocks(m_root, root);
    return root.save(path);
}
