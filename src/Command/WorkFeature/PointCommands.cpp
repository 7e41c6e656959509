/*
 * Registers the point tool with its builders and sets up one command for each way to make a work
 * point. QVxCGPointCommand makes the tool with loop picking allowed; each special command runs
 * after that constructor, replaces the prompt and flags through InitTool, corrects the options and
 * names its own builders. What a special command leaves alone, it inherits from the general one.
 */
#include "Command/WorkFeature/PointCommands.h"

#include "QvSrv/WorkFeature/CGRequestBuilders.h"

// --- The tool --------------------------------------------------------------------------------------------------------

IMPLEMENT_DYNCREATE(QVxCGPointTool, QVxCGTool)

BEGIN_MESSAGE_MAP(QVxCGPointTool, QVxCGTool)
END_MESSAGE_MAP()

namespace {
// Registered during static initialisation, as a constant at namespace scope. The builders of the
// special commands below are all in the list except PointCloudPointReqBuilder, which only the
// point cloud command adds.
const QVxCGToolRegistration
    pointTool(RUNTIME_CLASS(QVxCGPointTool), {ID_CG_POINT, ID_CG_CREATE_POINT},
              {RUNTIME_CLASS(ThreePlanePointReqBuilder), RUNTIME_CLASS(LineSurfacePointReqBuilder),
               RUNTIME_CLASS(VertexPointReqBuilder), RUNTIME_CLASS(EdgeMidpointPointReqBuilder),
               RUNTIME_CLASS(SketchCGPointReqBuilder), RUNTIME_CLASS(Sketch3dCGPointReqBuilder),
               RUNTIME_CLASS(TwoLinePointReqBuilder), RUNTIME_CLASS(CurvePlanePointReqBuilder),
               RUNTIME_CLASS(TorusCenterPointReqBuilder), RUNTIME_CLASS(LoopCenterPointReqBuilder),
               RUNTIME_CLASS(SphereCenterPointReqBuilder)});
}

// Also the default constructor, through the default argument in the header; creation from the
// runtime class depends on it.
QVxCGPointTool::QVxCGPointTool(const TQuRef<KYxComponent>& component) : QVxCGTool(component) {}

// --- The commands ----------------------------------------------------------------------------------------------------

IMPLEMENT_DYNAMIC(QVxCGPointCommand, QVxCGCommand)

BEGIN_MESSAGE_MAP(QVxCGPointCommand, QVxCGCommand)
ON_COMMAND(ID_CG_POINT, OnCommand)
ON_UPDATE_COMMAND_UI(ID_CG_POINT, OnUpdateCGCommand)
END_MESSAGE_MAP()

QVxCGPointCommand::QVxCGPointCommand(ZOxSceneDoc* document, const TQuRef<KYxComponent>& component)
    : QVxCGCommand(document, std::make_unique<QVxCGPointTool>(component))
{
    InitTool(MSG_CG_PICK_FOR_POINT, false, true, true);
    // The derived commands inherit this. A new one that has no use for loops must set it to false
    // itself, as all those below do except the loop command.
    GetTool()->GetOptions().supportLoopSelect = true;
}

QVX_CG_METHOD(QVxCGPointPointCommand, QVxCGPointCommand, ID_CG_POINT_ON_POINT)
{
    InitTool(MSG_CG_PICK_POINT, false, false, false);
    GetTool()->GetOptions().supportLoopSelect = false;
    // Four builders, because an existing point can be of several kinds: a point of a flat or a 3D
    // sketch, the middle of an edge, or a vertex.
    AddOverrideRequestBuilder(RUNTIME_CLASS(SketchCGPointReqBuilder));
    AddOverrideRequestBuilder(RUNTIME_CLASS(Sketch3dCGPointReqBuilder));
    AddOverrideRequestBuilder(RUNTIME_CLASS(EdgeMidpointPointReqBuilder));
    AddOverrideRequestBuilder(RUNTIME_CLASS(VertexPointReqBuilder));
}

QVX_CG_METHOD(QVxCGThreePlanePointCommand, QVxCGPointCommand, ID_CG_POINT_OF_PLANES)
{
    InitTool(MSG_CG_PICK_THREE_PLANES, false, false, true);
    GetTool()->GetOptions().supportLoopSelect = false;
    AddOverrideRequestBuilder(RUNTIME_CLASS(ThreePlanePointReqBuilder));
}

QVX_CG_METHOD(QVxCGTwoLinePointCommand, QVxCGPointCommand, ID_CG_POINT_OF_LINES)
{
    InitTool(MSG_CG_PICK_CROSSING_LINES, false, true, false);
    GetTool()->GetOptions().supportLoopSelect = false;
    AddOverrideRequestBuilder(RUNTIME_CLASS(TwoLinePointReqBuilder));
}

QVX_CG_METHOD(QVxCGCurveSurfacePointCommand, QVxCGPointCommand, ID_CG_POINT_OF_CURVE)
{
    InitTool(MSG_CG_PICK_CURVE_AND_SURFACE, false, true, true);
    GetTool()->GetOptions().supportLoopSelect = false;
    // Two pairs are covered, a line with a surface and a curve with a plane, each by its own
    // builder. No builder is named for a general curve with a general surface.
    AddOverrideRequestBuilder(RUNTIME_CLASS(LineSurfacePointReqBuilder));
    AddOverrideRequestBuilder(RUNTIME_CLASS(CurvePlanePointReqBuilder));
}

QVX_CG_METHOD(QVxCGLoopCenterPointCommand, QVxCGPointCommand, ID_CG_POINT_IN_LOOP)
{
    InitTool(MSG_CG_PICK_LOOP, false, false, false);
    // Loop picking is on from the start here, and not just possible. That is why supportLoopSelect
    // is left at the true of the base constructor.
    GetTool()->GetOptions().initialLoopSelectMode = true;
    AddOverrideRequestBuilder(RUNTIME_CLASS(LoopCenterPointReqBuilder));
}

QVX_CG_METHOD(QVxCGTorusPointCommand, QVxCGPointCommand, ID_CG_POINT_IN_TORUS)
{
    InitTool(MSG_CG_PICK_TORUS_FOR_CENTER, false, false, false);
    GetTool()->GetOptions().supportLoopSelect = false;
    AddOverrideRequestBuilder(RUNTIME_CLASS(TorusCenterPointReqBuilder));
}

QVX_CG_METHOD(QVxCGSpherePointCommand, QVxCGPointCommand, ID_CG_POINT_IN_SPHERE)
{
    InitTool(MSG_CG_PICK_SPHERE, false, false, false);
    GetTool()->GetOptions().supportLoopSelect = false;
    AddOverrideRequestBuilder(RUNTIME_CLASS(SphereCenterPointReqBuilder));
}

QVX_CG_METHOD_ENABLED_BY(QVxCGPointCloudPointCommand, QVxCGPointCommand, ID_CG_POINT_OF_CLOUD, OnUpdatePointCloud)
{
    InitTool(MSG_CG_PICK_CLOUD_POINT, false, false, false);
    GetTool()->GetOptions().supportLoopSelect = false;
    // No other point command sets this option, just as no other one adds the builder below. Loop
    // picking is turned off, so the two do not meet in one command.
    GetTool()->GetOptions().supportPointCloudSelect = true;
    AddOverrideRequestBuilder(RUNTIME_CLASS(PointCloudPointReqBuilder));
}
