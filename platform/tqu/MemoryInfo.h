// How much of the computer's memory the process uses.
#pragma once

#include <cstdint>
#include <optional>

class TQuMemoryInfo
{
public:
    static uint64_t BytesInUse();
    static uint32_t GigaBytes(); // that the computer has

    // In percent of what the computer has.
    static double ExactPercentCapacity();
    static double ExactPercentPooled(uint64_t pooledBytes);
    // Without the bytes that don't count: neither as used, nor as what there is.
    static uint32_t SimplePercentUsed(uint64_t excludedBytes);

    struct Numbers
    {
        uint64_t inUse, capacity;
    };
    static void SetNumbers(std::optional<Numbers> numbers); // instead of the real ones
};
