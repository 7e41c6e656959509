#include "Vy-Qoj/FreeList.h"

#include <malloc.h>

// The kernel has no lists of its own here: it shares those of the process.
uint64_t vyx::FreeListMemory()
{
    return mallinfo2().arena;
}

uint64_t vyx::FreeListAllocatedMemory()
{
    return mallinfo2().uordblks;
}
