// The pick of a view: from what the cursor reaches to the candidates in their order.
#pragma once

#include "VO/SelectionOptions.h"
#include "VOData/SelectionContext.h"

class ZOxSelectAdjustor;
class ZOxSelectSorter;

struct VOxScenePick
{
    VOxPickVolume volume;                 // in the coordinates of the scene
    ZOxSelectionFilter* filter = nullptr; // null: everything is accepted
    ZOxSelectSorter* sorter = nullptr;    // null: in the order of the scene
    ZOxSelectAdjustor* adjustor = nullptr;
    VOxSelectionOptions options;
    VOxGraphicsContext* graphics = nullptr;

    // Adds what is hit of the node and below it, as the selectors give it.
    void Collect(VOxSceneNode& root, const SmartPtr<ZOxSelectionSet>& candidates) const;
    // Turns all that was collected into the candidates, in their order.
    void Finish(const SmartPtr<ZOxSelectionSet>& candidates) const;
};
