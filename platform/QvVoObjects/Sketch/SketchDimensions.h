// The dimensions of a plane sketch in the scene.
#pragma once

#include "QvVoObjects/DimensionStateAttr.h"

class WUxSketchNode;

void AddSketchDimensions(WUxSketchNode& node);
