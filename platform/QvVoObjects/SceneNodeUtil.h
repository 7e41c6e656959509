// What commands do with nodes that they add to the scene or point out in it.
#pragma once

#include "VOData/ScenePath.h"

class QVxSceneNodeUtil
{
public:
    // From then on the node shows at the end of that path, even when it is hidden otherwise, and nowhere else.
    static void MakeNodeOccurenceVisible(VOxSceneNode& node, const VOxScenePath& path);
    static void RemoveOccurenceVisibilityAttribute(VOxSceneNode& node); // it shows as before
};
