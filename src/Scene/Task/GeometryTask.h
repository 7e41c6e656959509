// What tasks about the bodies of collectors make of the candidates of a pick.
#pragma once

#include "KU/SelectAdjustor.h"
#include "KU/SelectionSet.h"

// Gives the bodies to which the picked faces and edges belong. Edges of wires are left out, and all else too.
class QVxAGBodyTaskAdjustor : public ZOxSelectAdjustor
{
public:
    void Adjust(SmartPtr<ZOxSelectionSet> candidates) override;
};

// Gives the group of the first candidate that has one, or nothing.
class QVxAGGroupTaskAdjustor : public ZOxSelectAdjustor
{
public:
    void Adjust(SmartPtr<ZOxSelectionSet> candidates) override;
};

class QVxAGWireTaskAdjustor : public ZOxSelectAdjustor // for other modules
{
public:
    void Adjust(SmartPtr<ZOxSelectionSet>) override {} // wires are picked as they are
};
