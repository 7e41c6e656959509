// Small services of the scene's data.
#pragma once

#include "VOData/ScenePath.h"
#include "VOData/SceneTagMap.h"

class JOxDrawTarget;

namespace VOxDataUtil {

VOxSceneTagMap& GetSceneTagMap(); // of the process: it serves every document

// From the end of the path up to the node, without the node's own matrix; all the way when it isn't on the path.
PkGeMatrix3d LeafNetXform(const VOxScenePath& path, const TQuRef<VOxSceneNode>& from);

double DeviceToWorldAtPoint(const JOxDrawTarget& target, double pixels, const PkGePoint3d& point);

} // namespace VOxDataUtil
