// Finds the features, and the occurrences of patterns, that a pick on a part means.
#pragma once

#include "Vy-Qoj/Entity.h"
#include "tqu/Ref.h"

#include <vector>

class KYxFeature;
class KYxPattern;
class QIxBodyNode;
class VOxDLSelectionContext;

// The features that made the face, or the faces of the edge, and those that changed its outline and are hit too. The
// last of the history comes first; features of an assembly, which cut the part where it stands, come before them.
std::vector<TQuRef<KYxFeature>> FindPickedFeatures(QIxBodyNode& node, const VYxENTITY& entity,
                                                   const VOxDLSelectionContext& context);

struct QVxPickedOccurrence
{
    TQuRef<KYxPattern> pattern;
    uint32_t occurrence; // 0: what the pattern repeats
};
std::vector<QVxPickedOccurrence> FindPickedOccurrences(QIxBodyNode& node, const VYxFACE& face,
                                                       const VOxDLSelectionContext& context);
