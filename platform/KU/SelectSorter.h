// Puts the candidates of a pick in order: the first one is highlighted and picked.
#pragma once

#include "Windows/SmartPtr.h"

class ZOxSelection;
class ZOxSelectionSet;

class ZOxSelectSorter
{
public:
    virtual ~ZOxSelectSorter() = default;

    // This decides what a click takes, and needn't ask Compare.
    virtual void Sort(SmartPtr<ZOxSelectionSet> candidates) = 0;
    // Whether the first stands before the second: among candidates that are equal, and in sets that have a sorter.
    virtual bool Compare(const SmartPtr<ZOxSelection>& first, const SmartPtr<ZOxSelection>& second) const = 0;
    virtual void SetCacheActive(bool /*active: the same candidates are about to be compared often*/) {}
};
