#include "VO/ScenePick.h"

#include "KU/SelectAdjustor.h"
#include "KU/SelectSorter.h"
#include "KU/SelectionFilter.h"

void VOxScenePick::Run(VOxSceneNode& root, const SmartPtr<ZOxSelectionSet>& candidates) const
{
    ZOxSelectionFilter everything;
    ZOxSelectionFilter* const accepting = filter ? filter : &everything;

    candidates->SetDuplicateSorter(sorter);
    VOxSelectionContextBase context(graphics, volume, accepting, candidates);
    context.SelectNode(root, false);
    candidates->SetDuplicateSorter(nullptr);

    if (accepting->GetEntityCount()) {
        ZOxSelectionSet::List translated = candidates->GetSelections();
        for (SmartPtr<ZOxSelection>& selection : translated)
            selection = accepting->Translate(selection);
        candidates->SetSelections(std::move(translated));
    }
    if (sorter)
        sorter->Sort(candidates);
    if (options.isSorted && !options.isReverse && candidates->GetCount() > size_t(options.depth) + 1) {
        ZOxSelectionSet::List nearest = candidates->GetSelections();
        nearest.resize(size_t(options.depth) + 1);
        candidates->SetSelections(std::move(nearest));
    }
    if (adjustor)
        adjustor->Adjust(candidates);
}
