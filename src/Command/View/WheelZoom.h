// Zooming with the mouse wheel. Turns that follow each other quickly are one change of the camera.
#pragma once

#include "MFC/Rect.h"

class VOxSceneView;

// `delta` is 120 for a notch away from the user. The model point under the cursor stays there, if the user wants so.
void ZoomByWheel(VOxSceneView& view, int delta, CPoint cursor);
