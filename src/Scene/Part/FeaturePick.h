// Finds the features that a pick on a part means.
#pragma once

#include "Vy-Qoj/Entity.h"
#include "tqu/Ref.h"

#include <vector>

class KYxFeature;
class KYxPart;
class QIxBodyNode;
class VOxDLSelectionContext;

// The features that made the face, or the faces of the edge, and those that changed its outline and are hit too. The
// last of the history comes first.
std::vector<TQuRef<KYxFeature>> FindPickedFeatures(const KYxPart& part, QIxBodyNode& node, const VYxENTITY& entity,
                                                   const VOxDLSelectionContext& context);
