// The rubber band of a rectangle that the user draws over the view, in pixels.
#pragma once

#include "Scene/Selector/SelTransientObj.h"

class QVxZoomTransientObj : public QVxSelTransientObj
{
};
