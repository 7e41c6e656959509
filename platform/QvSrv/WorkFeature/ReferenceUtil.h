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
    // As a pick would give it; null when it isn't there any more. The path leads to the component of the reference.
    static SmartPtr<VOxSelection> MakeSelection(const KYxWorkReference& reference, VOxScenePath component);
};
