// Objects with which something is wrong, as the user has them in the document in front.
#pragma once

#include "KU/Selection.h"
#include "VOData/ScenePath.h"

struct QVxPatientUtil
{
    static bool IsHealthy(const TQuRef<TQuIDed>& object); // what isn't there any more, too

    // Down to the component to which the object belongs, where that is edited; otherwise in its own document.
    static VOxScenePath GetComponentPath(const TQuRef<TQuIDed>& object);
    static SmartPtr<ZOxSelection> MakeSelection(const TQuRef<TQuIDed>& object); // null when it can't be selected
};
