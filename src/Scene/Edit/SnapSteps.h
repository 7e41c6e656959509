// The steps to which drags in the scene snap: those of the document's settings, or else the usual ones.
#pragma once

#include "tqu/Ref.h"

#include <numbers>

class KYxModelingSettings;
class ZOxSceneDoc;

struct QVxSnapSteps
{
    double distance = 0.05;
    double angle = std::numbers::pi / 36;
};

// In a close view the distance is finer: a part of a watch is smaller than half a millimetre.
QVxSnapSteps GetUsualSnapSteps();
// Where lengths are in inches the usual distance is a round one there.
QVxSnapSteps GetSnapSteps(const TQuRef<KYxModelingSettings>& settings, const QVxSnapSteps& usual);
QVxSnapSteps GetSnapSteps(const ZOxSceneDoc* document);
