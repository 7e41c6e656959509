// Picks and what a model stores of them, each made from the other.
#pragma once

#include "VOData/Selection.h"
#include "ky/WorkFeature/WorkReference.h"

class QVxReferenceUtil
{
public:
    // Of the component to which the pick belongs. Empty for points that were picked freely: the model has no name for
    // them.
    static KYxWorkReference MakeReference(const SmartPtr<ZOxSelection>& selection);
    // The newest step that has made it, for instance the hole at whose edge it lies. Empty for what came without one.
    static TQuRef<KYxFeature> FindMaker(const KYxWorkReference& reference);
    // Equal to that of a click where the component of the reference is edited; null when it isn't there any more.
    static SmartPtr<VOxSelection> MakeSelection(const KYxWorkReference& reference);
    // The same in another place of the component, to which the path leads.
    static SmartPtr<VOxSelection> MakeSelection(const KYxWorkReference& reference, VOxScenePath component);
};
