/*
 * Registers the tool that picks the input for a work axis and defines the commands that start it.
 * The general command leaves the choice to the registered builders; the seven others each set a
 * prompt with InitTool and then name the builders for their one method. Together those seven name
 * every builder of the registration exactly once, so a new builder normally needs a place in both.
 */
#include "Command/WorkFeature/AxisCommands.h"

#include "QvSrv/WorkFeature/CGRequestBuilders.h"

// --- The tool --------------------------------------------------------------------------------------------------------

IMPLEMENT_DYNCREATE(QVxCGAxisTool, QVxCGTool)

BEGIN_MESSAGE_MAP(QVxCGAxisTool, QVxCGTool)
END_MESSAGE_MAP()

namespace {
// Nobody refers to this object by name: its constructor does the work, during static
// initialization.
const QVxCGToolRegistration axisTool(RUNTIME_CLASS(QVxCGAxisTool), {ID_CG_AXIS, ID_CG_CREATE_AXIS},
                                     {RUNTIME_CLASS(LinearEdgeAxisReqBuilder), RUNTIME_CLASS(LinearCurveAxisReqBuilder),
                                      RUNTIME_CLASS(LinearCurve3dAxisReqBuilder), RUNTIME_CLASS(TwoPointAxisReqBuilder),
                                      RUNTIME_CLASS(TwoPlaneAxisReqBuilder), RUNTIME_CLASS(RevolvedFaceAxisReqBuilder),
                                      RUNTIME_CLASS(PointPlaneAxisReqBuilder),
                                      RUNTIME_CLASS(PointSurfaceAxisReqBuilder), RUNTIME_CLASS(LinePlaneAxisReqBuilder),
                                      RUNTIME_CLASS(LoopCenterAxisReqBuilder), RUNTIME_CLASS(PointLineAxisReqBuilder)});
}

// With the default argument from the header this is also the default constructor that
// IMPLEMENT_DYNCREATE needs to make the tool from its runtime class.
QVxCGAxisTool::QVxCGAxisTool(const TQuRef<KYxComponent>& component) : QVxCGTool(component) {}

// --- The commands ----------------------------------------------------------------------------------------------------

IMPLEMENT_DYNAMIC(QVxCGAxisCommand, QVxCGCommand)

BEGIN_MESSAGE_MAP(QVxCGAxisCommand, QVxCGCommand)
ON_COMMAND(ID_CG_AXIS, OnCommand)
ON_UPDATE_COMMAND_UI(ID_CG_AXIS, OnUpdateCGCommand)
END_MESSAGE_MAP()

QVxCGAxisCommand::QVxCGAxisCommand(ZOxSceneDoc* document, const TQuRef<KYxComponent>& component)
    : QVxCGCommand(document, std::make_unique<QVxCGAxisTool>(component))
{
    // The same prompt is set in QVxCGAxisTool::UpdateStatusText, so the two have to change
    // together.
    InitTool(MSG_CG_PICK_FOR_AXIS, true, false, true);
}

QVX_CG_METHOD(QVxCGLineAxisCommand, QVxCGAxisCommand, ID_CG_AXIS_ON_LINE)
{
    // In these seven commands the first flag is true where the prompt asks for points, the second
    // where it asks for a line, and the third where it asks for planes.
    InitTool(MSG_CG_PICK_LINE, false, true, false);
    AddOverrideRequestBuilder(RUNTIME_CLASS(LinearEdgeAxisReqBuilder));
    AddOverrideRequestBuilder(RUNTIME_CLASS(LinearCurveAxisReqBuilder));
    AddOverrideRequestBuilder(RUNTIME_CLASS(LinearCurve3dAxisReqBuilder));
}

QVX_CG_METHOD(QVxCGPointLineAxisCommand, QVxCGAxisCommand, ID_CG_AXIS_PARALLEL_THROUGH_POINT)
{
    InitTool(MSG_CG_PICK_POINT_AND_LINE, true, true, false);
    AddOverrideRequestBuilder(RUNTIME_CLASS(PointLineAxisReqBuilder));
}

QVX_CG_METHOD(QVxCGTwoPlaneAxisCommand, QVxCGAxisCommand, ID_CG_AXIS_OF_PLANES)
{
    InitTool(MSG_CG_PICK_TWO_PLANES, false, false, true);
    AddOverrideRequestBuilder(RUNTIME_CLASS(TwoPlaneAxisReqBuilder));
}

QVX_CG_METHOD(QVxCGPlanePointAxisCommand, QVxCGAxisCommand, ID_CG_AXIS_NORMAL_TO_PLANE)
{
    // Three builders share this prompt, since the second pick may be a surface or a line as well.
    InitTool(MSG_CG_PICK_PLANE_AND_POINT, true, false, true);
    AddOverrideRequestBuilder(RUNTIME_CLASS(PointPlaneAxisReqBuilder));
    AddOverrideRequestBuilder(RUNTIME_CLASS(PointSurfaceAxisReqBuilder));
    AddOverrideRequestBuilder(RUNTIME_CLASS(LinePlaneAxisReqBuilder));
}

QVX_CG_METHOD(QVxCGEdgeCenterAxisCommand, QVxCGAxisCommand, ID_CG_AXIS_OF_EDGE)
{
    // All three flags are false here and for the face of revolution: neither prompt asks for a
    // point, line or plane.
    InitTool(MSG_CG_PICK_ROUND_EDGE, false, false, false);
    AddOverrideRequestBuilder(RUNTIME_CLASS(LoopCenterAxisReqBuilder));
}

QVX_CG_METHOD(QVxCGCylindricalFaceAxisCommand, QVxCGAxisCommand, ID_CG_AXIS_OF_FACE)
{
    InitTool(MSG_CG_PICK_REVOLVED_FACE, false, false, false);
    AddOverrideRequestBuilder(RUNTIME_CLASS(RevolvedFaceAxisReqBuilder));
}

QVX_CG_METHOD(QVxCGTwoPointAxisCommand, QVxCGAxisCommand, ID_CG_AXIS_THROUGH_POINTS)
{
    InitTool(MSG_CG_PICK_TWO_POINTS, true, false, false);
    AddOverrideRequestBuilder(RUNTIME_CLASS(TwoPointAxisReqBuilder));
}
