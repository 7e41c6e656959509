#include "tqu/TxnTest.h"

#include "tqu/TxnMgr.h"

#include <malloc.h>
#include <map>

namespace {
struct Block
{
    size_t size;
    const TQuSegment* segment;
};
std::map<uintptr_t, Block> blocks; // by their starts
} // namespace

const TQuSegment* TQuTest::OwningSegment(uintptr_t address)
{
    auto next = blocks.upper_bound(address);
    if (next == blocks.begin())
        return nullptr;
    const auto& [start, block] = *--next;
    return address - start < block.size ? block.segment : nullptr;
}

void TQuTest::SetOwningSegment(uintptr_t start, size_t size, const TQuSegment* segment)
{
    if (segment)
        blocks[start] = {size, segment};
    else
        blocks.erase(start);
}

size_t TQuTxnTest::GetBulletinBytes()
{
    size_t bytes = 0;
    for (const auto& txns : {TQuTxnMgr::GetDoneTxns(), TQuTxnMgr::GetUndoneTxns()})
        for (const TQuTxn* txn : txns)
            bytes += GetBytes(*txn);
    return bytes;
}

size_t TQuTxnTest::GetBytes(const TQuTxn& txn)
{
    size_t bytes = 0;
    for (const auto& bulletin : txn.m_bulletins) {
        bytes += malloc_usable_size(dynamic_cast<void*>(bulletin.get()));
        if (const auto* inner = dynamic_cast<const TQuTxn*>(bulletin.get()))
            bytes += GetBytes(*inner);
    }
    return bytes;
}
