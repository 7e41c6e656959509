// How the browser of model states tells the use of memory. It holds until the library goes.
#pragma once

#include <cstdint>

struct MemorySettings
{
    static MemorySettings Read(); // from the switches

    bool isSimple = false;
    bool isOnlyUpdated = false; // a refresh leaves the rest of the browser alone
    uint64_t baseline = 0;      // bytes that don't count
    bool isSimpleExplained = false, isOnlyUpdatedExplained = false;
};

extern MemorySettings s_memorySettings;
