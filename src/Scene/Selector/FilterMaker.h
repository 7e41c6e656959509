// Filter items as entries of a table: how to make one anew.
#pragma once

#include "KU/FilterItem.h"

using FilterMaker = SmartPtr<ZOxFilterItem> (*)();

template <class Item, auto... arguments> SmartPtr<ZOxFilterItem> MakeFilter()
{
    return MakeCounted<Item>(arguments...);
}
