// Turns picked facets of meshes into what the filter asks for: the vertex, midpoint, edge and face that lie there.
#pragma once

#include "Scene/Selector/SelectAdjustor.h"

class VOxSelection;

class QVxMeshSelInferEngine : public QVxSelectionInferEngine
{
public:
    // Round edges and faces as a whole, unless the caller finds them by himself.
    explicit QVxMeshSelInferEngine(bool findsRounds = true) : m_findsRounds(findsRounds) {}

    JAxResult InferSelections(SmartPtr<ZOxSelectionSet> candidates) override;

    // The others keep their places.
    static void RemoveSelection(const SmartPtr<ZOxSelectionSet>& set, const SmartPtr<VOxSelection>& selection);
    // Puts the list in the place of the selection. An empty list changes nothing.
    static void ReplaceSelection(const SmartPtr<ZOxSelectionSet>& set, const SmartPtr<VOxSelection>& selection,
                                 const ZOxSelectionSet::List& replacement);

private:
    bool m_findsRounds;
};

namespace QVxSelectAdjustorUtil {
// What every picking step infers. Answers the adjustor.
QVxSelectAdjustor* AddSelectionInferEngines(QVxSelectAdjustor* adjustor, bool findsRounds = true);
} // namespace QVxSelectAdjustorUtil
