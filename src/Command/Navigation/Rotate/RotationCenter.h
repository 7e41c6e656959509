// The point about which the user turns the view.
#pragma once

#include "MFC/Rect.h"

class VOxSceneView;

// What the view shows at the pixel becomes the camera's target. Where it shows nothing, the place comes to the middle.
void SetRotationCenter(VOxSceneView& view, CPoint pixel);
