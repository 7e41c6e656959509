// Finds what a pick hits of a cached node, and hands it to those who make selections of it.
#pragma once

#include "VOData/CachedGraphicsSceneNode.h"

class VOxCachedGraphicsSceneNodeSelector : public VOxCacheGraphicsSelectorBase
{
public:
    // Without faces or edges nothing of cached graphics can be picked, whatever else the filter accepts.
    bool OnSelectFilterTest(ZOxSelectionFilter* filter, const VOxScenePath& path) override;
    bool OnSelection(SmartPtr<VOxSelection>& selection, VOxSelectionContextBase& context) override;
};
