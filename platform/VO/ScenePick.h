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

    // Adds what is hit below the root, and the root itself, to the set.
    void Run(VOxSceneNode& root, const SmartPtr<ZOxSelectionSet>& candidates) const;
};
