// What commands do with nodes that they add to the scene or point out in it.
#pragma once

#include "VOData/ScenePath.h"

class QVxSceneNodeUtil
{
public:
    // From then on the node shows at the end of that path, even when it is hidden otherwise, and nowhere else.
    static void MakeNodeOccurenceVisible(VOxSceneNode& node, const VOxScenePath& path);
    // For what a command adds to the component that is edited at the end of the path. That one may stand in other
    // places too; without a path it is edited by itself.
    static void ShowOnlyWhereEdited(const TQuRef<VOxSceneNode>& node, VOxScenePath edited);
    static void RemoveOccurenceVisibilityAttribute(VOxSceneNode& node); // it shows as before
};
