// Tells the observers of a document's design unit that its groups of parameters, or what is in them, are others than
// before: also by undo and redo.
#pragma once

#include "tqu/Notifier.h"

constexpr uint32_t KYX_PARAMETER_GROUPS_CHANGED = 12;

void KYxTellParameterGroupsChanged(const TQuIDed& object);

// What groups consist of derives from it.
template <class Base> class KYxPartOfGroups : public Base
{
protected:
    void OnMemberChanged() override { KYxTellParameterGroupsChanged(*this); }
    void OnErased() override { KYxTellParameterGroupsChanged(*this); }
    void OnRestored() override { KYxTellParameterGroupsChanged(*this); }
};
