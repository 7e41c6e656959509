// The way between the coordinates of what was picked, of the part that is edited, and of the scene.
#pragma once

#include "QvSrv/Triad/XfmSceneUtil.h"

class QVxTriadSceneUtil
{
public:
    static PkGeMatrix3d GetXformFromEditedPartToRoot() { return QVx3dXfmSceneUtil::GetXformFromEditedPartToRoot(); }
    static PkGeMatrix3d GetXformInEditedPart(const VOxSelection* selection)
    {
        return QVx3dXfmSceneUtil::GetXformFromSelectedPartToEditedPart(selection);
    }

    // --- For other modules
    // From the part or assembly to which the selected object belongs, and not from the object itself.
    static PkGeMatrix3d GetXformToOwningModelNode(const VOxSelection* selection)
    {
        return QVx3dXfmSceneUtil::GetXformFromSelectedPartToRoot(selection);
    }
};
