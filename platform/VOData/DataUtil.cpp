/*
 * Provides the shared tag map and conversions of coordinates and sizes.
 */
#include "VOData/DataUtil.h"

#include "Jo/DrawTarget.h"

VOxSceneTagMap& VOxDataUtil::GetSceneTagMap()
{
    static VOxSceneTagMap map;
    return map;
}

PkGeMatrix3d VOxDataUtil::LeafNetXform(const VOxScenePath& path, const TQuRef<VOxSceneNode>& from)
{
    VOxScenePath rest;
    // For the path A, B, C, D and the node B, C and D remain. If the node occurs twice, its last
    // place counts.
    for (const TQuRef<VOxSceneNode>& node : path)
        if (node == from)
            rest.Clear();
        else
            rest.Push(node);
    return rest.NetXform();
}

double VOxDataUtil::DeviceToWorldAtPoint(const JOxDrawTarget& target, double pixels, const PkGePoint3d& point)
{
    return target.DeviceToWorld(pixels, target.WorldToDevice(point).z);
}
