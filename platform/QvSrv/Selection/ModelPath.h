// Where what a document models stands in the scene of the views in which it is edited.
#pragma once

#include "VOData/ScenePath.h"

class ZOxSceneDoc;

VOxScenePath QVxGetPathToModel(ZOxSceneDoc& document); // ends with the node of the component
