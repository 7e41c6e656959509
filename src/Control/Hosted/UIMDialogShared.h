// What panels ask of documents and views.
#pragma once

#include "Pravik/PresetUnits.h"

struct PkGePoint3d;
class ZOxSceneDoc;

struct QVxUIMDialogShared
{
    static JEVxBuiltInPresetUnits GetDocumentPresetUnits(const ZOxSceneDoc* document); // none without a document
};

// Where on the screen the point of the model stands, kept so far inside the active view that a field fits there. The
// point is in the coordinates of the part that is edited. Both are 0 when no view shows the document.
void ComputeHUDScreenPosition(double& vertical, double& horizontal, ZOxSceneDoc* document,
                              const PkGePoint3d& modelPoint);
