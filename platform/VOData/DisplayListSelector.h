// Turns hits on the items of a display list into selections. Installed on a node, usually by its extension.
#pragma once

#include "VOData/Selection.h"

class VOxDisplayListItem;
class VOxDLSelectionContext;
class ZOxSelectionFilter;

class VOxDisplayListSelector
{
public:
    virtual ~VOxDisplayListSelector() = default;

    // Whether the filter can accept anything of the node at the end of the path.
    virtual bool OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath& path);

    // Whether hits on the edges of a body can lead to anything. When they can't, as in every step that picks only
    // faces, the pick doesn't look at them, and most of its work is saved.
    virtual bool SelectsBodyEdges(ZOxSelectionFilter* /*filter*/) { return true; }

    // Both forms either give a selection that the filter accepts and answer true, or add theirs to the context's set. A
    // selector overrides the form that tells it enough; unless it takes the first, that one leads to the second. The
    // point is in the coordinates of the item and may be moved.
    virtual bool OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item,
                             VOxDLSelectionContext* context, PkGePoint3d& point);
    virtual bool OnSelection(SmartPtr<VOxSelection>* /*selection*/, VOxDisplayListItem* /*item*/,
                             VOxScenePath& /*path*/, ZOxSelectionFilter* /*filter*/, PkGePoint3d& /*point*/)
    {
        return false;
    }
};
