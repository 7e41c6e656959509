// The dimensions of a space sketch in the scene. Each lies in the plane of what it measures and its text.
#pragma once

#include "QvVoObjects/DimensionStateAttr.h"

class J4xSketch3dNode;

void AddSketchDimensions(J4xSketch3dNode& node);
