// Extends a selection: a face by the faces tangent to it, an edge by the chain that it belongs to.
#pragma once

#include "KU/SelectionSet.h"

class QVxTangecySelStrategy
{
public:
    virtual ~QVxTangecySelStrategy() = default;

    virtual bool
    Qualified(const SmartPtr<ZOxSelectionSet>& selections) const; // whether there may be something to extend
    virtual SmartPtr<ZOxSelectionSet> Execute(const SmartPtr<ZOxSelectionSet>& selections) const;
};
