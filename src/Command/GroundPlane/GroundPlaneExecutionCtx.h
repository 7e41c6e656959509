// What is edited of the ground plane while its command runs. For other modules.
#pragma once

#include "KU/SceneOptions.h"
#include "ZOUI/Command/CmdExeCtx.h"
#include "tqu/Ref.h"

class QVxGroundPlaneEditingNode;
class VOxGroundPlane;

// The dialog state fills it, and owns what it names.
struct QVxGroundPlaneData
{
    GroundPlaneSetting* settings = nullptr;
    TQuRef<QVxGroundPlaneEditingNode> editingNode;
    VOxGroundPlane* groundPlane = nullptr;
};

class QVxGroundPlaneExecutionCtx : public ZOxStateCmdExeCtx
{
public:
    using ZOxStateCmdExeCtx::ZOxStateCmdExeCtx;

    QVxGroundPlaneData& GetData() { return m_data; }

private:
    QVxGroundPlaneData m_data;
};
