// The model browser's entry of a constraint between components.
#pragma once

#include "QvQeObjects/NodeEntry.h"
#include "ky/Assembly/AssyConstraint.h"

class QVxConstraintEntry : public QVxNodeEntry
{
    TQU_META(QVxConstraintEntry)

public:
    using QVxNodeEntry::QVxNodeEntry;

    TQuRef<KYxAssyConstraint> GetConstraint() const { return TQuRefCast<KYxAssyConstraint>(GetObject()); }
    std::wstring GetFault() const override; // its status, if the user wants to see that
};
