// Shows the handles of the spline that the user works on, and hides those of others.
#pragma once

#include "KU/SelectionSet.h"

class ZOxSceneDoc;

namespace QVxSplineHandles {

void OnAccept(ZOxSceneDoc& document, const ZOxSelectionSet::List& selected, bool isPickEmpty);
void OnHover(ZOxSceneDoc& document, const ZOxSelectionSet& selected, const ZOxSelectionSet& candidates);

} // namespace QVxSplineHandles
