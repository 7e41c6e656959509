// Turns picked facets of meshes into what the filter asks for: the vertex, midpoint, edge and face that lie there.
#pragma once

#include "Scene/Selector/SelectAdjustor.h"

class VOxSelection;

class QVxMeshSelInferEngine : public QVxSelectionInferEngine
{
public:
    JAxResult InferSelections(SmartPtr<ZOxSelectionSet> candidates) override;

    // The others keep their places.
    static void RemoveSelection(const SmartPtr<ZOxSelectionSet>& set, const SmartPtr<VOxSelection>& selection);
    // Puts the list in the place of the selection. An empty list changes nothing.
    static void ReplaceSelection(const SmartPtr<ZOxSelectionSet>& set, const SmartPtr<VOxSelection>& selection,
                                 const ZOxSelectionSet::List& replacement);
};

namespace QVxSelectAdjustorUtil {
// What every picking step infers. Answers the adjustor.
QVxSelectAdjustor* AddSelectionInferEngines(QVxSelectAdjustor* adjustor);
} // namespace QVxSelectAdjustorUtil
