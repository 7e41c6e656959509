// The commands that make work points.
//
// The general command takes whatever one of the registered builders can use. Each of the others knows one method: it
// has a prompt and builders of its own.
#pragma once

#include "Command/WorkFeature/CGMethod.h"

class QVxCGPointTool : public QVxCGTool
{
    DECLARE_DYNCREATE(QVxCGPointTool)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxCGPointTool(const TQuRef<KYxComponent>& component = {});

    void UpdateStatusText() override { SetPrompt(MSG_CG_PICK_FOR_POINT); }
    UINT GetToolCursor() const override { return IDC_CG_POINT_CURSOR; }
    bool CanAddPointCommand() const override { return false; }
};

class QVxCGPointCommand : public QVxCGCommand
{
    DECLARE_DYNAMIC(QVxCGPointCommand)
    DECLARE_MESSAGE_MAP()

public:
    QVxCGPointCommand(ZOxSceneDoc* document, const TQuRef<KYxComponent>& component);
};

QVX_CG_DECLARE_METHOD(QVxCGPointPointCommand, QVxCGPointCommand);      // on a vertex or midpoint
QVX_CG_DECLARE_METHOD(QVxCGThreePlanePointCommand, QVxCGPointCommand); // where three planes meet
QVX_CG_DECLARE_METHOD(QVxCGTwoLinePointCommand, QVxCGPointCommand);    // where two lines meet
QVX_CG_DECLARE_METHOD(QVxCGCurveSurfacePointCommand,
                      QVxCGPointCommand); // where a line meets a surface, or a curve a plane
QVX_CG_DECLARE_METHOD(QVxCGLoopCenterPointCommand, QVxCGPointCommand); // in the middle of a closed chain of edges
QVX_CG_DECLARE_METHOD(QVxCGTorusPointCommand, QVxCGPointCommand);      // in the centre of a torus
QVX_CG_DECLARE_METHOD(QVxCGSpherePointCommand, QVxCGPointCommand);     // in the centre of a sphere
QVX_CG_DECLARE_METHOD(QVxCGPointCloudPointCommand, QVxCGPointCommand); // on a point of a point cloud
