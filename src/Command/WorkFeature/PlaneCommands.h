// The commands that make work planes.
//
// The general command takes whatever one of the registered builders can use. Each of the others knows one method: it
// has a prompt and builders of its own.
#pragma once

#include "Command/WorkFeature/CGMethod.h"

class QVxCGPlaneTool : public QVxCGTool
{
    DECLARE_DYNCREATE(QVxCGPlaneTool)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxCGPlaneTool(const TQuRef<KYxComponent>& component = {});

    void UpdateStatusText() override { SetPrompt(MSG_CG_PICK_FOR_PLANE); }
    UINT GetToolCursor() const override { return IDC_CG_PLANE_CURSOR; }
    bool CanAddPlaneCommand() const override { return false; }
    bool IsPlaneTool() const override { return true; }
};

class QVxCGPlaneCommand : public QVxCGCommand
{
    DECLARE_DYNAMIC(QVxCGPlaneCommand)
    DECLARE_MESSAGE_MAP()

public:
    QVxCGPlaneCommand(ZOxSceneDoc* document, const TQuRef<KYxComponent>& component);
};

QVX_CG_DECLARE_METHOD(QVxCGPointPlanePlaneCommand, QVxCGPlaneCommand);   // parallel to a plane, through a point
QVX_CG_DECLARE_METHOD(QVxCGTorusPlaneCommand, QVxCGPlaneCommand);        // through the middle of a torus
QVX_CG_DECLARE_METHOD(QVxCGThreePointPlaneCommand, QVxCGPlaneCommand);   // through three points
QVX_CG_DECLARE_METHOD(QVxCGTwoLinePlaneCommand, QVxCGPlaneCommand);      // through two lines
QVX_CG_DECLARE_METHOD(QVxCGLineSurfacePlaneCommand, QVxCGPlaneCommand);  // through a line, touching a surface
QVX_CG_DECLARE_METHOD(QVxCGPointSurfacePlaneCommand, QVxCGPlaneCommand); // touching a surface at a point
QVX_CG_DECLARE_METHOD(QVxCGPlaneSurfacePlaneCommand, QVxCGPlaneCommand); // parallel to a plane, touching a surface
QVX_CG_DECLARE_METHOD(QVxCGPointLinePlaneCommand, QVxCGPlaneCommand);    // through a point, at a right angle to a line
QVX_CG_DECLARE_METHOD(QVxCGPointCurvePlaneCommand,
                      QVxCGPlaneCommand); // at a right angle to a curve, at one of its points
QVX_CG_DECLARE_METHOD(QVxCGPlanarFacePlaneCommand, QVxCGPlaneCommand); // at a distance from a plane
QVX_CG_DECLARE_METHOD(QVxCGLinePlanePlaneCommand, QVxCGPlaneCommand);  // through a line, at an angle to a plane
QVX_CG_DECLARE_METHOD(QVxCGPointCloudPlaneCommand, QVxCGPlaneCommand); // through points of a point cloud

// Halfway between two planes. In parts and in assemblies the command has different ids.
class QVxCGMidplanePlaneCommand : public QVxCGPlaneCommand
{
    DECLARE_DYNAMIC(QVxCGMidplanePlaneCommand)
    DECLARE_MESSAGE_MAP()

public:
    QVxCGMidplanePlaneCommand(ZOxSceneDoc* document, const TQuRef<KYxComponent>& component);

    void OnUpdateMidplane(CCmdUI* ui);
};
