// The commands that make work axes.
//
// The general command takes whatever one of the registered builders can use. Each of the others knows one method: it
// has a prompt and builders of its own.
#pragma once

#include "Command/WorkFeature/CGMethod.h"

class QVxCGAxisTool : public QVxCGTool
{
    DECLARE_DYNCREATE(QVxCGAxisTool)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxCGAxisTool(const TQuRef<KYxComponent>& component = {});

    void UpdateStatusText() override { SetPrompt(MSG_CG_PICK_FOR_AXIS); }
    UINT GetToolCursor() const override { return IDC_CG_AXIS_CURSOR; }
    bool CanAddAxisCommand() const override { return false; }
};

class QVxCGAxisCommand : public QVxCGCommand
{
    DECLARE_DYNAMIC(QVxCGAxisCommand)
    DECLARE_MESSAGE_MAP()

public:
    QVxCGAxisCommand(ZOxSceneDoc* document, const TQuRef<KYxComponent>& component);
};

QVX_CG_DECLARE_METHOD(QVxCGLineAxisCommand, QVxCGAxisCommand);       // on a line
QVX_CG_DECLARE_METHOD(QVxCGPointLineAxisCommand, QVxCGAxisCommand);  // through a point, parallel to a line
QVX_CG_DECLARE_METHOD(QVxCGTwoPlaneAxisCommand, QVxCGAxisCommand);   // where two planes meet
QVX_CG_DECLARE_METHOD(QVxCGPlanePointAxisCommand, QVxCGAxisCommand); // through a point, at a right angle to a plane or
                                                                     // surface; or a line, projected onto a plane
QVX_CG_DECLARE_METHOD(QVxCGEdgeCenterAxisCommand, QVxCGAxisCommand); // through the centre of a round edge
QVX_CG_DECLARE_METHOD(QVxCGCylindricalFaceAxisCommand, QVxCGAxisCommand); // of a face of revolution
QVX_CG_DECLARE_METHOD(QVxCGTwoPointAxisCommand, QVxCGAxisCommand);        // through two points
