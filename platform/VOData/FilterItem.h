// Filter items for what is picked in the scene.
#pragma once

#include "KU/FilterItem.h"

class VOxSelection;

class VOxTypeFilterItem : public ZOxTypeFilterItem
{
public:
    using ZOxTypeFilterItem::ZOxTypeFilterItem;

    bool Qualify(const SmartPtr<ZOxSelection>& selection) override; // hands scene selections on to the other
    virtual bool Qualify(const SmartPtr<VOxSelection>& selection);
};

// Restricts picks to what lies below a node of the scene, or (accept off) keeps them from it.
class VOxEntityFilterItem : public ZOxEntityFilterItem
{
public:
    VOxEntityFilterItem(const SmartPtr<VOxSelection>& entity, bool accept);
};
