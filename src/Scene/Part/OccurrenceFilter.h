// Admits components of assemblies, as they are picked in the model browser.
#pragma once

#include "QvSrv/Selection/Assembly/OccurrenceSelection.h"
#include "Scene/Selector/FilterItem.h"

class WOxOccurrenceFilter : public QVxFilterItemFor<WOxOccurrenceSelection>
{
public:
    explicit WOxOccurrenceFilter(uint32_t subtypes = 0);

protected:
    bool Admits(const WOxOccurrenceSelection& selection) override { return bool(selection.GetInstance()); }
};
