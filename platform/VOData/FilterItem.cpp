/*
 * Narrows a pick to a scene selection before the type filter judges it, and refuses a pick that
 * yields none.
 */
#include "VOData/FilterItem.h"

#include "VOData/Selection.h"

bool VOxTypeFilterItem::Qualify(const SmartPtr<ZOxSelection>& selection)
{
    const SmartPtr<VOxSelection> inScene = VOxToSceneSelection(selection);
    return inScene && Qualify(inScene);
}

bool VOxTypeFilterItem::Qualify(const SmartPtr<VOxSelection>& selection)
{
    // The plain name would call this overload again, without end.
    return ZOxTypeFilterItem::Qualify(selection);
}

VOxEntityFilterItem::VOxEntityFilterItem(const SmartPtr<VOxSelection>& entity, bool accept)
    : ZOxEntityFilterItem(entity, accept)
{
}
