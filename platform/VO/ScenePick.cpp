/*
 * Picks in two steps. Collect walks the scene and adds what the volume hits; Finish translates,
 * sorts, cuts and adjusts, in that order. Others may add candidates between the two, so Finish
 * must come after them all.
 */
#include "VO/ScenePick.h"

#include "KU/SelectAdjustor.h"
#include "KU/SelectSorter.h"
#include "KU/SelectionFilter.h"

void VOxScenePick::Collect(VOxSceneNode& root, const SmartPtr<ZOxSelectionSet>& candidates) const
{
    ZOxSelectionFilter everything;
    // Set only meanwhile, as the candidates may outlive the pick and its sorter.
    candidates->SetDuplicateSorter(sorter);
    VOxSelectionContextBase(graphics, volume, filter ? filter : &everything, candidates).SelectNode(root, false);
    candidates->SetDuplicateSorter(nullptr);
}

void VOxScenePick::Finish(const SmartPtr<ZOxSelectionSet>& candidates) const
{
    if (filter && filter->GetEntityCount()) {
        ZOxSelectionSet::List translated = candidates->GetSelections();
        for (SmartPtr<ZOxSelection>& selection : translated)
            selection = filter->Translate(selection);
        candidates->SetDuplicateSorter(sorter); // several may have become the same, which lies where it is seen first
        candidates->SetSelections(std::move(translated));
        candidates->SetDuplicateSorter(nullptr);
    }
    if (sorter)
        sorter->Sort(candidates);
    // Depth counts from 0: with depth 2, five sorted candidates are cut to three. A reversed list
    // stays whole.
    if (options.isSorted && !options.isReverse && candidates->GetCount() > size_t(options.depth) + 1) {
        ZOxSelectionSet::List nearest = candidates->GetSelections();
        nearest.resize(size_t(options.depth) + 1);
        candidates->SetSelections(std::move(nearest));
    }
    if (adjustor)
        adjustor->Adjust(candidates);
}
