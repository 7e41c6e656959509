// How many of the candidates under the cursor a pick collects.
#pragma once

#include <cstdint>

struct VOxSelectionOptions
{
    uint32_t depth = 0;     // of a sorted pick: the number of the last candidate that is wanted, counted from 0
    bool isSorted = false;  // only the nearest ones, up to that number; otherwise all
    bool isReverse = false; // all of them even so
    bool isExact = false;

    // Settings of the scene: candidates are fetched one by one, as Select Other goes on to them.
    static bool UseSortedSelection();
    static bool UseReverseSortedSelection();

    // --- For other modules
    static void SetUseSortedSelection(bool use);
    static void SetUseReverseSortedSelection(bool use);
};
