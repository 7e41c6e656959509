// What the kinds of annotations differ in when they are selected.
#pragma once

#include "KU/PathedObject.h"
#include "Scene/Annotation/3daSelection.h"
#include "Windows/Types.h"

struct QVx3daKind
{
    ZEx3daType type;
    KUx::ObjectTypeEnum code; // by which transcripts and programs know it
    UINT dialog;              // the command that opens what is selected
    const std::type_info* selection;
    const std::type_info* base; // of dimensions, or of symbols
    SmartPtr<QVx3daSelection> (*pick)(QVx3DAnnotationNode* node, const VOxScenePath& path, const PkGePoint3d& point);
    QVx3daSelection* (*generate)(QVx3DAnnotationNode* node, const VOxScenePath& path); // nobody holds it yet
    SmartPtr<QVx3daSelection> (*choose)(QVx3DAnnotationNode* node, const QExAbsPath& browserPath);

    static const QVx3daKind* Find(ZEx3daType type); // null when such annotations can't be selected
    static const QVx3daKind* Of(const QVx3DAnnotationNode& node);
};
