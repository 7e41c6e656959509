/*
 * Works out how much of the computer's physical memory the process takes, from two byte counts
 * that are read anew at each call unless SetNumbers has put fixed ones in their place.
 */
#include "tqu/MemoryInfo.h"

#include "Windows/System/Process.h"

#include <algorithm>
#include <cmath>
#include <unistd.h>

namespace {
std::optional<TQuMemoryInfo::Numbers> s_chosenNumbers;

TQuMemoryInfo::Numbers GetMemoryNumbers()
{
    if (s_chosenNumbers)
        return *s_chosenNumbers;
    return {GetWorkingSetSize(), uint64_t(sysconf(_SC_PHYS_PAGES)) * uint64_t(sysconf(_SC_PAGESIZE))};
}

double PercentOf(uint64_t part, uint64_t whole)
{
    return whole ? 100.0 * double(part) / double(whole) : 0;
}
} // namespace

void TQuMemoryInfo::SetNumbers(std::optional<Numbers> numbers)
{
    s_chosenNumbers = numbers;
}

uint64_t TQuMemoryInfo::BytesInUse()
{
    return GetMemoryNumbers().inUse;
}

uint32_t TQuMemoryInfo::GigaBytes()
{
    // Half a GiB is added so that the shift rounds to the nearest: 15.6 GiB gives 16.
    return uint32_t((GetMemoryNumbers().capacity + (uint64_t(1) << 29)) >> 30);
}

double TQuMemoryInfo::ExactPercentCapacity()
{
    return PercentOf(GetMemoryNumbers().inUse, GetMemoryNumbers().capacity);
}

double TQuMemoryInfo::ExactPercentPooled(uint64_t pooledBytes)
{
    return PercentOf(pooledBytes, GetMemoryNumbers().capacity);
}

uint32_t TQuMemoryInfo::SimplePercentUsed(uint64_t excludedBytes)
{
    const auto [inUse, capacity] = GetMemoryNumbers();
    // Held to both numbers, so that neither subtraction wraps below zero. With 6 in use of 16 and
    // 4 excluded, 2 of 12 make 17 percent.
    const uint64_t excluded = std::min({excludedBytes, inUse, capacity});
    return uint32_t(std::lround(PercentOf(inUse - excluded, capacity - excluded)));
}
