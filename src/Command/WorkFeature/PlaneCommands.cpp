/*
 * Registers the plane tool with its builders and sets up one command for each way to make a work
 * plane. The constructor of QVxCGPlaneCommand makes the tool and gives it the general settings; a
 * special command then calls InitTool again with its own prompt and flags and names its own
 * builders. Options that it does not touch keep the value from the general command, so the order
 * of these two steps matters.
 */
#include "Command/WorkFeature/PlaneCommands.h"

#include "MFC/CmdUI.h"
#include "QvSrv/WorkFeature/CGRequestBuilders.h"

// --- The tool --------------------------------------------------------------------------------------------------------

IMPLEMENT_DYNCREATE(QVxCGPlaneTool, QVxCGTool)

BEGIN_MESSAGE_MAP(QVxCGPlaneTool, QVxCGTool)
END_MESSAGE_MAP()

namespace {
// A constant at namespace scope, so the tool is registered during static initialisation.
// PlanarFacePlaneReqBuilder and PointCloudPlaneReqBuilder are not in the list; in this file only
// the commands for planar faces and point clouds bring them in.
const QVxCGToolRegistration
    planeTool(RUNTIME_CLASS(QVxCGPlaneTool), {ID_CG_PLANE, ID_CG_CREATE_PLANE},
              {RUNTIME_CLASS(ThreePointPlaneReqBuilder), RUNTIME_CLASS(TwoLinePlaneReqBuilder),
               RUNTIME_CLASS(PointLinePlaneReqBuilder), RUNTIME_CLASS(PointPlanePlaneReqBuilder),
               RUNTIME_CLASS(LinePlanePlaneReqBuilder), RUNTIME_CLASS(PlaneSurfacePlaneReqBuilder),
               RUNTIME_CLASS(LineSurfacePlaneReqBuilder), RUNTIME_CLASS(PointCurvePlaneReqBuilder),
               RUNTIME_CLASS(TwoPlanePlaneReqBuilder), RUNTIME_CLASS(PointSurfacePlaneReqBuilder),
               RUNTIME_CLASS(TorusMidPlaneReqBuilder)});
}

// The default argument in the header lets this serve as the default constructor too, which
// IMPLEMENT_DYNCREATE needs to make the tool from its runtime class.
QVxCGPlaneTool::QVxCGPlaneTool(const TQuRef<KYxComponent>& component) : QVxCGTool(component) {}

// --- The commands ----------------------------------------------------------------------------------------------------

IMPLEMENT_DYNAMIC(QVxCGPlaneCommand, QVxCGCommand)

BEGIN_MESSAGE_MAP(QVxCGPlaneCommand, QVxCGCommand)
ON_COMMAND(ID_CG_PLANE, OnCommand)
ON_UPDATE_COMMAND_UI(ID_CG_PLANE, OnUpdateCGCommand)
END_MESSAGE_MAP()

QVxCGPlaneCommand::QVxCGPlaneCommand(ZOxSceneDoc* document, const TQuRef<KYxComponent>& component)
    : QVxCGCommand(document, std::make_unique<QVxCGPlaneTool>(component))
{
    InitTool(MSG_CG_PICK_FOR_PLANE, true, true, false);
    // The derived commands start with this on. Of those here, only QVxCGLinePlanePlaneCommand
    // turns it off again.
    GetTool()->GetOptions().supportPlaneOffset = true;
}

QVX_CG_METHOD(QVxCGPointPlanePlaneCommand, QVxCGPlaneCommand, ID_CG_PLANE_PARALLEL_THROUGH_POINT)
{
    InitTool(MSG_CG_PICK_POINT_AND_PLANE, true, false, true);
    AddOverrideRequestBuilder(RUNTIME_CLASS(PointPlanePlaneReqBuilder));
}

// Written out in full because two menu ids lead to the same OnCommand, and because both share an
// update handler that has to tell them apart.
IMPLEMENT_DYNAMIC(QVxCGMidplanePlaneCommand, QVxCGPlaneCommand)

BEGIN_MESSAGE_MAP(QVxCGMidplanePlaneCommand, QVxCGPlaneCommand)
ON_COMMAND(ID_CG_MIDPLANE, OnCommand)
ON_COMMAND(ID_CG_MIDPLANE_IN_ASSEMBLY, OnCommand)
ON_UPDATE_COMMAND_UI(ID_CG_MIDPLANE, OnUpdateMidplane)
ON_UPDATE_COMMAND_UI(ID_CG_MIDPLANE_IN_ASSEMBLY, OnUpdateMidplane)
END_MESSAGE_MAP()

QVxCGMidplanePlaneCommand::QVxCGMidplanePlaneCommand(ZOxSceneDoc* document, const TQuRef<KYxComponent>& component)
    : QVxCGPlaneCommand(document, component)
{
    // The base constructor has already called InitTool for the general prompt. This call has to
    // come later, so that its settings are the ones that stay.
    InitTool(MSG_CG_PICK_PLANES_TO_HALVE, false, false, true);
    AddOverrideRequestBuilder(RUNTIME_CLASS(TwoPlanePlaneReqBuilder));
}

QVX_CG_METHOD(QVxCGTorusPlaneCommand, QVxCGPlaneCommand, ID_CG_PLANE_IN_TORUS)
{
    InitTool(MSG_CG_PICK_TORUS, false, false, false);
    AddOverrideRequestBuilder(RUNTIME_CLASS(TorusMidPlaneReqBuilder));
}

QVX_CG_METHOD(QVxCGThreePointPlaneCommand, QVxCGPlaneCommand, ID_CG_PLANE_THROUGH_POINTS)
{
    InitTool(MSG_CG_PICK_THREE_POINTS, true, false, false);
    AddOverrideRequestBuilder(RUNTIME_CLASS(ThreePointPlaneReqBuilder));
}

QVX_CG_METHOD(QVxCGTwoLinePlaneCommand, QVxCGPlaneCommand, ID_CG_PLANE_OF_LINES)
{
    InitTool(MSG_CG_PICK_TWO_LINES, false, true, false);
    AddOverrideRequestBuilder(RUNTIME_CLASS(TwoLinePlaneReqBuilder));
}

QVX_CG_METHOD(QVxCGLineSurfacePlaneCommand, QVxCGPlaneCommand, ID_CG_PLANE_TANGENT_THROUGH_LINE)
{
    InitTool(MSG_CG_PICK_LINE_AND_SURFACE, false, true, true);
    AddOverrideRequestBuilder(RUNTIME_CLASS(LineSurfacePlaneReqBuilder));
}

QVX_CG_METHOD(QVxCGPointSurfacePlaneCommand, QVxCGPlaneCommand, ID_CG_PLANE_TANGENT_THROUGH_POINT)
{
    InitTool(MSG_CG_PICK_POINT_AND_SURFACE, true, true, false);
    AddOverrideRequestBuilder(RUNTIME_CLASS(PointSurfacePlaneReqBuilder));
}

QVX_CG_METHOD(QVxCGPlaneSurfacePlaneCommand, QVxCGPlaneCommand, ID_CG_PLANE_TANGENT_PARALLEL)
{
    InitTool(MSG_CG_PICK_PLANE_AND_SURFACE, false, false, true);
    AddOverrideRequestBuilder(RUNTIME_CLASS(PlaneSurfacePlaneReqBuilder));
}

QVX_CG_METHOD(QVxCGPointLinePlaneCommand, QVxCGPlaneCommand, ID_CG_PLANE_NORMAL_TO_LINE)
{
    InitTool(MSG_CG_PICK_LINE_AND_POINT_ON_IT, true, true, false);
    AddOverrideRequestBuilder(RUNTIME_CLASS(PointLinePlaneReqBuilder));
}

QVX_CG_METHOD(QVxCGPointCurvePlaneCommand, QVxCGPlaneCommand, ID_CG_PLANE_NORMAL_TO_CURVE)
{
    InitTool(MSG_CG_PICK_CURVE_AND_POINT_ON_IT, true, true, false);
    // The first builder is the one that QVxCGPointLinePlaneCommand uses as well. With both added,
    // the command takes a straight line as well as a curve.
    AddOverrideRequestBuilder(RUNTIME_CLASS(PointLinePlaneReqBuilder));
    AddOverrideRequestBuilder(RUNTIME_CLASS(PointCurvePlaneReqBuilder));
}

QVX_CG_METHOD(QVxCGPlanarFacePlaneCommand, QVxCGPlaneCommand, ID_CG_OFFSET_PLANE)
{
    // The plane offset stays allowed here, as the base constructor left it; this method depends on
    // a distance.
    InitTool(MSG_CG_PICK_PLANAR_FACE, false, false, true);
    AddOverrideRequestBuilder(RUNTIME_CLASS(PlanarFacePlaneReqBuilder));
}

QVX_CG_METHOD(QVxCGLinePlanePlaneCommand, QVxCGPlaneCommand, ID_CG_ANGLE_PLANE)
{
    InitTool(MSG_CG_PICK_LINE_AND_PLANE, false, true, true);
    // The value that goes with this plane is an angle and not a distance, so the option from the
    // base constructor is taken back.
    GetTool()->GetOptions().supportPlaneOffset = false;
    AddOverrideRequestBuilder(RUNTIME_CLASS(LinePlanePlaneReqBuilder));
}

// The last argument names the handler that decides whether the command is enabled. The other
// methods in this file are declared without one.
QVX_CG_METHOD_ENABLED_BY(QVxCGPointCloudPlaneCommand, QVxCGPlaneCommand, ID_CG_PLANE_OF_CLOUD, OnUpdatePointCloud)
{
    InitTool(MSG_CG_PICK_CLOUD_FOR_PLANE, false, false, false);
    GetTool()->GetOptions().supportPointCloudPlaneSelect = true;
    AddOverrideRequestBuilder(RUNTIME_CLASS(PointCloudPlaneReqBuilder));
}

// Lets just one of the two ids through. In an assembly, ID_CG_MIDPLANE_IN_ASSEMBLY compares true
// with true and goes on to the usual update, while ID_CG_MIDPLANE compares true with false and is
// disabled. In a part it is the other way round. Getting through does not enable the command by
// itself: OnUpdateCGCommand still decides.
void QVxCGMidplanePlaneCommand::OnUpdateMidplane(CCmdUI* ui)
{
    if (GetTool()->IsInAssembly() == (ui->m_nID == ID_CG_MIDPLANE_IN_ASSEMBLY))
        OnUpdateCGCommand(ui);
    else
        ui->Enable(false);
}
