// On which layer something of a drawing lies, whoever decides that.
#pragma once

#include "KU/LayerStyle.h"
#include "Windows/SmartPtr.h"

class ZExLayerStyleAbstract : public CountedObj
{
public:
    virtual TQuRef<KUxLayerStyle> GetLayer() const = 0; // may be empty
};
