// The model browser's entry of a weld.
#pragma once

#include "Fusari/WeldFeature.h"
#include "QvQeObjects/NodeEntry.h"

class QVxWeldEntry : public QVxNodeEntry
{
    TQU_META(QVxWeldEntry)

public:
    using QVxNodeEntry::QVxNodeEntry;

    TQuRef<KYxWeldFeature> GetWeld() const { return TQuRefCast<KYxWeldFeature>(GetNode()); }
    JAxStringResource GetFilter() const override; // the user wants to see those with a symbol, or those without one
};
