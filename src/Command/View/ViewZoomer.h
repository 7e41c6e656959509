// Zooming by moving the mouse up and down.
#pragma once

#include "Command/View/ViewDragger.h"

class VOxGraphicsContext;

class QVxViewZoomer : public QVxViewDragger
{
public:
    void Drag(CPoint point) override; // a pixel changes the field by a hundredth
};

UINT GetZoomCursor(); // tells in which direction the view gets nearer

// Changes the camera's field by so many percent, at most to half of it. The preferences say whether positive amounts
// show more or less. In a perspective the eye moves, Ctrl takes the target along, and Shift changes the angle instead.
void ZoomCamera(VOxGraphicsContext& context, double percent);
