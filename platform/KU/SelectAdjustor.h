// Changes the candidates of a pick before the picking step sees them, for instance into a larger object.
#pragma once

#include "Windows/SmartPtr.h"

class ZOxSelectionSet;

class ZOxSelectAdjustor
{
public:
    virtual ~ZOxSelectAdjustor() = default;

    virtual void Adjust(SmartPtr<ZOxSelectionSet> candidates) = 0;
};
