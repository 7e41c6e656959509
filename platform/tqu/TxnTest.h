// What developers ask about the memory of databases and transactions.
#pragma once

#include <cstddef>
#include <cstdint>

class TQuSegment;
class TQuTxn;

class TQuTest
{
public:
    // The segment that owns the memory there as a whole. Objects lie on the heap, each for itself, so there is only
    // what somebody has given away as a block.
    static const TQuSegment* OwningSegment(uintptr_t address);
    static void SetOwningSegment(uintptr_t start, size_t size, const TQuSegment* segment); // null: nobody's again
};

class TQuTxnTest
{
public:
    static size_t GetBulletinBytes(); // of all steps that can be undone or redone

private:
    static size_t GetBytes(const TQuTxn& txn);
};
