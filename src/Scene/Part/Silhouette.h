// Finds the outline of a curved face on which a pick lies, for who works in a sketch and wants to project it.
#pragma once

#include "Vy-Qoj/Entity.h"
#include "Windows/SmartPtr.h"

class KYxSilhoutteEdgeHelper;
class VOxSelectionContextBase;
struct PkGePoint3d;

// The outline in the direction of the active sketch. Null when the pick is on none, or no sketch is edited.
SmartPtr<KYxSilhoutteEdgeHelper> FindSilhouette(const VYxFACE& face, const VOxSelectionContextBase& context,
                                                const PkGePoint3d& picked);
