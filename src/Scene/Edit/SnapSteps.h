// The steps to which drags in the scene snap, as the document's settings say.
#pragma once

#include <numbers>

class ZOxSceneDoc;

struct QVxSnapSteps
{
    double distance = 0; // to nothing
    double angle = std::numbers::pi / 36;
};

QVxSnapSteps GetSnapSteps(const ZOxSceneDoc* document); // null, or without settings: the usual ones
