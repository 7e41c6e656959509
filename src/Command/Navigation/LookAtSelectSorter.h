// What is about as near as others goes by its kind: a face comes before its edges, since one can look at it better.
#pragma once

#include "Scene/Selector/SelectSorter.h"

class QVxLookAtSelectSorter : public QVxSelectSorter
{
public:
    void Sort(SmartPtr<ZOxSelectionSet> candidates) override;
    bool Compare(const SmartPtr<ZOxSelection>& a, const SmartPtr<ZOxSelection>& b) const override;
};
