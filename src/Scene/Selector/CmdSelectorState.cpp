/*
 * Makes an area obey the rules of a single click: the filter of the step is added before the area
 * is searched, and afterwards each hit goes through OnSelect as if it had been clicked.
 */
#include "Scene/Selector/CmdSelectorState.h"

#include "KU/SelectionFilter.h"
#include "VOData/Selection.h"

void QVxCmdSelectorState::AddAreaSelectFilters(ZOxSelectionFilter& filter)
{
    const ZOxSelectionFilter* own = GetFilter();
    if (!own)
        return;
    for (size_t i = 0; i < own->GetTypeCount(); ++i)
        filter.Add(own->GetTypeFilterItem(i));
    for (size_t i = 0; i < own->GetEntityCount(); ++i)
        filter.Add(own->GetEntityFilterItem(i));
    for (size_t i = 0; i < own->GetNotEntityCount(); ++i)
        filter.Add(own->GetNotEntityFilterItem(i));
}

void QVxCmdSelectorState::FilterAreaSelection(const SmartPtr<ZOxSelectionSet>& selections)
{
    // A copy, since the set is emptied and filled again with what OnSelect puts out.
    const ZOxSelectionSet::List found = selections->GetSelections();
    selections->RemoveAll();
    const auto highlight = MakeCounted<ZOxSelectionSet>();
    for (const SmartPtr<ZOxSelection>& selection : found)
        if (const auto candidate = DynamicCast<VOxSelection>(selection)) {
            // The set is used for all candidates, so it must not carry over the result of the one
            // before.
            highlight->RemoveAll();
            OnSelect(candidate, highlight);
            selections->Union(highlight);
        }
}
